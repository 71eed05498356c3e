#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "core/tools/utility_tools.h"
#include "engine/base/value.h"
#include "engine/objects/scene_object.h"

struct AltaInfo;
struct CSSkillLvUp;
struct CSSkillName;
struct RoleDateInfo;
struct SSkillDate;
struct SSkillMain;
struct TxtInfo;
namespace engine {
class BasicSprite;
class Label;
class LuaTable;
}  // namespace engine

// What the scripts need that Lua does not have. Bad arguments are errors of the caller, unless said otherwise.
class Util {
    using Object = engine::Ref<engine::SceneObject>;
    using Transform = engine::Ref<engine::Transform>;

 public:
    // The whole number of a number or a numeric text; nil is 0.
    static int Int(const engine::Value& value);
    static int64_t Long(const engine::Value& value);
    // With two decimal places.
    static float Float(const engine::Value& value);

    // A random number below the upper bound.
    static int Random(int min, int max);
    // A random number up to the upper bound.
    static float Random(float min, float max);

    // The text behind the last "_".
    static std::string Uid(const std::string& uid);
    // Milliseconds since 1970 on the server's clock.
    static int64_t GetTime();
    static std::string GetIPStrFromUint(uint32_t address);
    // Made of digits and numbers of any script; false for no text.
    static bool IsNumeric(const std::string& text);
    // Made of nothing but the digits 0 to 9. No text at all is an error.
    static bool IsNumber(const std::optional<std::string>& text);
    // The parts between colons.
    static std::string GetSplitStringByOne(const std::string& text);
    static std::string GetSplitStringByTwo(const std::string& text);
    static std::string GetSplitStringByThead(const std::string& text);
    // Narrow characters count 1, wide ones 2.
    static int GetStringWidth(const std::string& text);

    static void Log(const std::string& text);
    static void LogWarning(const std::string& text);
    static void LogError(const std::string& text);
    static void LuaLog(const std::string& text);

    // Base64.
    static std::string Encode(const std::string& text);
    static std::string Decode(const std::string& text);
    static std::string HashToMD5Hex(const std::string& text);
    static std::string md5(const std::string& text) { return HashToMD5Hex(text); }
    static std::string md5file(const std::string& path);
    // Gzip, as Base64.
    static std::string Compress(const std::string& text);
    static std::string Decompress(const std::string& text);
    static void CompressFile(const std::string& from, const std::string& to);
    static std::string DecompressFile(const std::string& path);
    static std::string GetFileText(const std::string& path);

    // The run's preferences, by user.
    static std::string GetKey(const std::string& key);
    static int GetInt(const std::string& key);
    static bool HasKey(const std::string& key);
    static void SetInt(const std::string& key, int value);
    static std::string GetString(const std::string& key);
    static void SetString(const std::string& key, const std::string& value);
    static void RemoveData(const std::string& key);

    // The object below this one with the path of names; null when there is none.
    static Object Child(const Object& object, const std::string& path);
    static Object Child(const Transform& transform, const std::string& path);
    // The object below this one's parent with the path of names.
    static Object Peer(const Object& object, const std::string& path);
    static Object Peer(const Transform& transform, const std::string& path);
    // The component at the path. From a component the path must lead somewhere.
    template <class T>
    static engine::Ref<T> Get(const Object& object, const std::string& path) {
        auto child = object ? object->Find(path) : nullptr;
        return child ? child->Get<T>() : nullptr;
    }
    template <class T>
    static engine::Ref<T> Get(const Transform& transform, const std::string& path) {
        return transform ? Get<T>(Object(&transform->Host()), path) : nullptr;
    }
    template <class T>
    static engine::Ref<T> Get(const engine::Ref<engine::Component>& component, const std::string& path) {
        return component->Host().Find(path)->Get<T>();
    }
    // Null without an object.
    template <class T>
    static engine::Ref<T> Add(const Object& object) {
        return object ? object->Add<T>() : nullptr;
    }
    template <class T>
    static engine::Ref<T> Add(const Transform& transform) {
        return transform ? transform->Host().Add<T>() : nullptr;
    }
    // Destroys the children at once.
    static void ClearChild(const Transform& transform);
    // Whether the table, or the object in it, is missing or gone.
    static bool IsNull(const std::shared_ptr<engine::LuaTable>& table);

    static bool NetAvailable() { return UtilityTools::NetAvailable(); }
    static bool IsWifi() { return UtilityTools::IsWifi(); }
    static bool Is4GNet() { return UtilityTools::Is4GNet(); }
    static void PhoneVibrate();
    // No text leaves the clipboard as it is.
    static void CopyToClipboard(const std::string& text);
    static std::string PasteFromClipboard();

    // Frees the resources that nothing refers to.
    static void ClearMemory();
    static void Vibrate() {}

    // An unknown mode changes nothing.
    static void SetLabelOverflow(const engine::Ref<engine::Label>& label, int overflow);
    static void SetSpriteFlip(const engine::Ref<engine::BasicSprite>& sprite, int flip);

    // Rows of the tables; null when there is none.
    static std::shared_ptr<RoleDateInfo> GetRoleData(int id);
    static std::shared_ptr<TxtInfo> GetTxtData(int id);
    static std::shared_ptr<SSkillMain> GetSkillMainData(int id);
    static std::shared_ptr<CSSkillName> GetSkillNameData(int id);
    static std::shared_ptr<CSSkillLvUp> GetSkillLvUpData(int id, int level);
    static std::shared_ptr<SSkillDate> GetSkillDateData(int id);
    static std::shared_ptr<AltaInfo> GetAltaInfoData(int id);
};
