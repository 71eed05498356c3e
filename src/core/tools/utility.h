#pragma once

#include <cstdint>
#include <cstring>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/objects/scene_object.h"

// Copies of templates below a parent, places on the screen, lists as text, and records as bytes.
class Utility {
    using Object = engine::Ref<engine::SceneObject>;
    using Parent = engine::Ref<engine::Transform>;

 public:
    // The instance has the template's local position and scale.
    static Object Instantiate(const Object& prefab, const Parent& parent);
    static Object Instantiate(const Object& prefab, const Parent& parent, const std::string& name);
    static Object Instantiate(const Object& prefab, const Parent& parent, float x, float y, float z);
    // The template at a path of the built-in content; none there throws.
    template <class... A>
    static Object Instantiate(const std::string& path, const Parent& parent, const A&... nameOrPosition) {
        return Instantiate(LoadTemplate(path), parent, nameOrPosition...);
    }

    // Inactive children stay.
    static void ClearItem(const engine::Ref<engine::Transform>& transform);
    // Keeps its local placement.
    static void MoveGameObject(const Object& object, const Parent& parent);

    // Between places on the screen and places seen from its centre.
    static engine::Vector2 ScreenToCamera(float x, float y);
    static engine::Vector2 CameraToScreen(float x, float y);

    // "1,2,3"; a text that doesn't begin with three numbers gives the zero vector.
    static engine::Vector3 str2Vector3(const std::string& text);
    // Empty fields are left out, in a list of numbers also those that are none.
    static std::vector<std::string> str2StringList(const std::string& text);
    static std::vector<int> str2IntList(const std::string& text);
    static std::string IntList2str(const std::vector<int>& list);
    // Whether the list has all numbers of the text.
    static bool Contains(const std::vector<int>& list, const std::string& text);
    // Takes out the first occurrence of each.
    static void Remove(std::vector<int>& list, const std::string& text);

    static std::string GetMD5Hash(const std::string& text);

    // Returns the record's size. The buffer must have room for it.
    template <class Record>
    static int ConvertStructToBytes(const Record& record, std::vector<uint8_t>& buffer, int startIndex) {
        static_assert(std::is_trivially_copyable_v<Record>);
        std::memcpy(RoomIn(buffer, startIndex, sizeof record), &record, sizeof record);
        return int(sizeof record);
    }
    // The record is all zero when there are too few bytes.
    template <class Record>
    static Record ConvertBytesToStruct(const std::vector<uint8_t>& bytes) {
        static_assert(std::is_trivially_copyable_v<Record>);
        Record record{};
        if (bytes.size() >= sizeof record) std::memcpy(&record, bytes.data(), sizeof record);
        return record;
    }

 private:
    static Object LoadTemplate(const std::string& path);
    // Throws when there is too little.
    static void* RoomIn(std::vector<uint8_t>& buffer, int startIndex, size_t size);
};
