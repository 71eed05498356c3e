#include "core/tools/util.h"

#include <cmath>

#include "core/constants.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "core/time_manager.h"
#include "engine/assets/asset_store.h"
#include "engine/base/codecs.h"
#include "engine/base/integers.h"
#include "engine/base/ref.h"
#include "engine/base/regex.h"
#include "engine/base/text.h"
#include "engine/device/device.h"
#include "engine/device/java_bridge.h"
#include "engine/files/file.h"
#include "engine/lua/lua_value.h"
#include "engine/preferences/preferences.h"
#include "engine/widgets/basic_sprite.h"
#include "engine/widgets/label.h"
#include "tables/find.h"
#include "tables/records/alta_info.h"
#include "tables/records/role_date_info.h"
#include "tables/records/skill_date.h"
#include "tables/records/skill_main.h"
#include "tables/records/skill_name.h"
#include "tables/records/txt_info.h"

using engine::Value;

namespace {

// A number rounded to an integer, halves to the even one.
template <class Integer>
Integer RoundTo(const Value& value) {
    if (value.IsNil()) return 0;
    if (value.IsText()) return engine::Parse<Integer>(value.Get<std::string>());
    if (!value.IsNumber()) throw engine::ConversionError("expected a number, found " + value.ToText());
    if (!value.Is<float>() && !value.Is<double>()) {
        if (std::in_range<Integer>(value.ToInt64())) return Integer(value.ToInt64());
    } else {
        double number = std::nearbyint(value.ToDouble()), limit = std::ldexp(1.0, int(sizeof(Integer)) * 8 - 1);
        if (number >= -limit && number < limit) return Integer(number);
    }
    throw engine::ConversionError(value.ToText() + " is too large");
}

std::string Field(const std::string& text, size_t index) {
    std::vector<std::string> fields = engine::Split(text, ':');
    if (index < fields.size()) return fields[index];
    throw std::out_of_range(fmt::format("expected {} parts between colons, found \"{}\"", index + 1, text));
}

engine::Preferences& Settings() {
    return engine::Single<engine::Preferences>();
}

}  // namespace

int Util::Int(const Value& value) {
    return RoundTo<int>(value);
}

int64_t Util::Long(const Value& value) {
    return RoundTo<int64_t>(value);
}

float Util::Float(const Value& value) {
    return float(engine::RoundToPlaces(double(value.ToFloat()), 2));
}

int Util::Random(int min, int max) {
    return engine::App::Get().Random.Range(min, max);
}

float Util::Random(float min, float max) {
    return engine::App::Get().Random.Range(min, max);
}

std::string Util::Uid(const std::string& uid) {
    return uid.substr(uid.rfind('_') + 1);
}

int64_t Util::GetTime() {
    return Ioo::TimerManager()->GetCurrentMilliSeconds();
}

std::string Util::GetIPStrFromUint(uint32_t address) {
    return fmt::format("{}.{}.{}.{}", address >> 24, address >> 16 & 255, address >> 8 & 255, address & 255);
}

bool Util::IsNumeric(const std::string& text) {
    return engine::Regex("^\\p{N}+\\z").IsMatch(text);
}

bool Util::IsNumber(const std::optional<std::string>& text) {
    return engine::Need(text).find_first_not_of("0123456789") == text->npos;
}

std::string Util::GetSplitStringByOne(const std::string& text) {
    return Field(text, 0);
}

std::string Util::GetSplitStringByTwo(const std::string& text) {
    return Field(text, 1);
}

std::string Util::GetSplitStringByThead(const std::string& text) {
    return Field(text, 2);
}

int Util::GetStringWidth(const std::string& text) {
    int width = 0;
    for (char16_t unit : engine::ToUtf16(text)) width += unit <= 0xFF ? 1 : 2;
    return width;
}

void Util::Log(const std::string& text) {
    Logger::Log(text);
}

void Util::LogWarning(const std::string& text) {
    Logger::LogWarning(text);
}

void Util::LogError(const std::string& text) {
    Logger::LogError(text);
}

void Util::LuaLog(const std::string& text) {
    Logger::Log("<color=#FFED00>Lua->" + text + "</color>");
}

std::string Util::Encode(const std::string& text) {
    return engine::EncodeBase64(text);
}

std::string Util::Decode(const std::string& text) {
    return engine::ValidText(engine::DecodeBase64(text));
}

std::string Util::HashToMD5Hex(const std::string& text) {
    return engine::LowerHex(engine::Md5(text));
}

std::string Util::md5file(const std::string& path) {
    try {
        return engine::LowerHex(engine::Md5OfFile(path));
    } catch (const std::exception& exception) {
        throw std::runtime_error(std::string("md5file() fail, error:") + exception.what());
    }
}

std::string Util::Compress(const std::string& text) {
    return engine::EncodeBase64(engine::Gzip(text));
}

std::string Util::Decompress(const std::string& text) {
    std::string bytes;
    try {
        bytes = engine::DecodeBase64(text);
    } catch (const std::exception&) {
        engine::LogError("Decompress---->>>>" + text);
        throw;
    }
    return engine::ValidText(engine::Gunzip(bytes));
}

void Util::CompressFile(const std::string& from, const std::string& to) {
    engine::GzipFile(from, to);
}

std::string Util::DecompressFile(const std::string& path) {
    return engine::ValidText(engine::GunzipFile(path));
}

std::string Util::GetFileText(const std::string& path) {
    return engine::File::ReadText(path);
}

std::string Util::GetKey(const std::string& key) {
    return Const::Instance().AppPrefix + Const::Instance().UserId + "_" + key;
}

int Util::GetInt(const std::string& key) {
    return Settings().GetInt(GetKey(key));
}

bool Util::HasKey(const std::string& key) {
    return Settings().Has(GetKey(key));
}

void Util::SetInt(const std::string& key, int value) {
    Settings().SetInt(GetKey(key), value);
}

std::string Util::GetString(const std::string& key) {
    return Settings().GetText(GetKey(key));
}

void Util::SetString(const std::string& key, const std::string& value) {
    Settings().SetText(GetKey(key), value);
}

void Util::RemoveData(const std::string& key) {
    Settings().Delete(GetKey(key));
}

Util::Object Util::Child(const Object& object, const std::string& path) {
    return object->Find(path);
}

Util::Object Util::Child(const Transform& transform, const std::string& path) {
    return transform->Host().Find(path);
}

Util::Object Util::Peer(const Object& object, const std::string& path) {
    return Peer(Transform(&object->Placement()), path);
}

Util::Object Util::Peer(const Transform& transform, const std::string& path) {
    Transform parent = transform->Parent();
    return parent ? parent->Host().Find(path) : nullptr;
}

void Util::ClearChild(const Transform& transform) {
    if (!transform) return;
    for (int i = transform->ChildCount(); i-- > 0;) {
        if (auto child = transform->Child(i)) engine::DestroyNow(&child->Host());
    }
}

bool Util::IsNull(const std::shared_ptr<engine::LuaTable>& table) {
    if (!table) return true;
    Value first = table->Get(1);
    return first.IsNil() || first == Value("null");
}

void Util::PhoneVibrate() {
    engine::Single<engine::Device>().Vibrate();
}

static engine::Value CallDeviceTools(const std::string& method, const engine::JavaArguments& arguments = {}) {
    auto tools = engine::Single<engine::Java>().Bridge->FindClass("com.dovrelle.kwtn.SDKTools");
    return tools->CallStatic(method, arguments);
}

void Util::CopyToClipboard(const std::string& text) {
    if (text.empty()) return;
    engine::Single<engine::Device>().SetClipboardText(text);
    CallDeviceTools("SetClipboardData", {text});
}

std::string Util::PasteFromClipboard() {
    // Only a phone has these tools.
    std::string text = CallDeviceTools("GetClipboardData").ToText();
    return text.empty() ? engine::Single<engine::Device>().ClipboardText() : text;
}

void Util::ClearMemory() {
    engine::UnloadUnusedAssets();
}

void Util::SetLabelOverflow(const engine::Ref<engine::Label>& label, int overflow) {
    auto mode = static_cast<engine::Overflow>(overflow);
    if (engine::IsDefinedEnum(mode)) label->SetOverflow(mode);
}

void Util::SetSpriteFlip(const engine::Ref<engine::BasicSprite>& sprite, int flip) {
    auto mode = static_cast<engine::Flip>(flip);
    if (sprite && engine::IsDefinedEnum(mode)) sprite->SetFlip(mode);
}

std::shared_ptr<RoleDateInfo> Util::GetRoleData(int id) {
    return Row<RoleDateInfo>(id);
}

std::shared_ptr<TxtInfo> Util::GetTxtData(int id) {
    return Row<TxtInfo>(id);
}

std::shared_ptr<SSkillMain> Util::GetSkillMainData(int id) {
    return Row<SSkillMain>(id);
}

std::shared_ptr<CSSkillName> Util::GetSkillNameData(int id) {
    return Row<CSSkillName>(id);
}

std::shared_ptr<CSSkillLvUp> Util::GetSkillLvUpData(int id, int level) {
    return Row<CSSkillLvUp>(engine::Parse<int>(fmt::format("{}{:03}", id, level)));
}

std::shared_ptr<SSkillDate> Util::GetSkillDateData(int id) {
    return Row<SSkillDate>(id);
}

std::shared_ptr<AltaInfo> Util::GetAltaInfoData(int id) {
    return Row<AltaInfo>(id);
}
