#include "engine/base/value.h"

#include <cmath>

#include <fmt/format.h>

#include "engine/base/text.h"
#include "engine/lua/lua_value.h"
#include "engine/members/class_info.h"
#include "engine/objects/object.h"

namespace engine {

namespace {

[[noreturn]] void Refuse(const Value& value, const char* wanted) {
    throw ConversionError(fmt::format("\"{}\" cannot be read as {}", value.ToText(), wanted));
}

// Calls read(number) when the value is a bool, a number or an enumeration value.
template <class Read>
bool VisitNumber(const Value& value, const Read& read) {
    return std::visit(
        [&](const auto& data) {
            using T = std::decay_t<decltype(data)>;
            if constexpr (std::is_arithmetic_v<T>)
                return read(data), true;
            else if constexpr (std::is_same_v<T, EnumValue>)
                return read(data.Number), true;
            else
                return false;
        },
        value.Data());
}

// The shortest text that reads back to the same number, without an exponent for the usual sizes.
template <class Number>
std::string NumberText(Number number) {
    if constexpr (std::is_floating_point_v<Number>) {
        if (std::isnan(number)) return "NaN";
        if (std::isinf(number)) return number > 0 ? "Infinity" : "-Infinity";
    }
    return fmt::format("{}", number);
}

std::string Components(std::initializer_list<float> values) {
    std::string text = "(";
    for (float value : values) text += fmt::format("{}{:.1f}", text.size() > 1 ? ", " : "", value);
    return text + ")";
}

struct Text {
    std::string operator()(std::monostate) const { return ""; }
    std::string operator()(bool value) const { return value ? "True" : "False"; }
    std::string operator()(int8_t value) const { return std::to_string(value); }
    std::string operator()(uint8_t value) const { return std::to_string(value); }
    std::string operator()(const std::string& value) const { return value; }
    std::string operator()(Vector2 v) const { return Components({v.x, v.y}); }
    std::string operator()(const Vector3& v) const { return Components({v.x, v.y, v.z}); }
    std::string operator()(const Vector4& v) const { return Components({v.x, v.y, v.z, v.w}); }
    std::string operator()(const Quaternion& q) const { return Components({q.x, q.y, q.z, q.w}); }
    std::string operator()(const Color& c) const {
        return fmt::format("RGBA({:.3f}, {:.3f}, {:.3f}, {:.3f})", c.r, c.g, c.b, c.a);
    }
    std::string operator()(const EnumValue& value) const {
        return value.Names ? value.Names->Name(value.Number) : std::to_string(value.Number);
    }
    std::string operator()(const Ref<Object>& object) const { return object ? object->Describe() : "null"; }
    std::string operator()(const Record& record) const { return RecordText(record); }
    std::string operator()(const std::shared_ptr<LuaValue>& value) const { return value->ToText(); }
    std::string operator()(const Value::List& list) const {
        std::string text;
        for (const Value& value : list) text += (text.empty() ? "" : ", ") + value.ToText();
        return text;
    }
    template <class Number>
    std::string operator()(Number value) const {
        return NumberText(value);
    }
};

}  // namespace

Value::Value() = default;
Value::~Value() = default;
Value::Value(const Value& other) = default;
Value::Value(Value&& other) noexcept = default;
Value& Value::operator=(const Value& other) = default;
Value& Value::operator=(Value&& other) noexcept = default;

Value::Value(std::nullptr_t) {}
Value::Value(const char* text) {
    if (text) m_Data = std::string(text);
}
Value::Value(std::string text) : m_Data(std::move(text)) {}
Value::Value(std::string_view text) : m_Data(std::string(text)) {}
Value::Value(const std::optional<std::string>& text) {
    if (text) m_Data = *text;
}
Value::Value(Vector2 value) : m_Data(value) {}
Value::Value(const Vector3& value) : m_Data(value) {}
Value::Value(const Vector4& value) : m_Data(value) {}
Value::Value(const Quaternion& value) : m_Data(value) {}
Value::Value(const Color& value) : m_Data(value) {}
Value::Value(const Ref<Object>& object) : m_Data(object) {}
Value::Value(const std::shared_ptr<LuaValue>& value) {
    if (value) m_Data = value;
}
Value::Value(List list) : m_Data(std::move(list)) {}
Value::Value(const EnumValue& value) : m_Data(value) {}
Value::Value(Record record) {
    if (record.Pointer) m_Data = std::move(record);
}

bool Value::IsNil() const {
    if (auto* object = std::get_if<Ref<Object>>(&m_Data)) return !*object;
    return m_Data.index() == 0;
}

bool Value::ToBool() const {
    if (IsNil()) return false;
    bool result = false;
    if (VisitNumber(*this, [&](auto number) { result = number != 0; })) return result;
    if (auto* text = std::get_if<std::string>(&m_Data)) {
        std::string word = Trim(*text);
        if (word == "True" || word == "true") return true;
        if (word == "False" || word == "false") return false;
    }
    Refuse(*this, "a truth value");
}

int32_t Value::ToInt() const {
    int64_t number = ToInt64();
    // Numbers are cut, but a text says what it means.
    if (IsText() && number != int32_t(number)) Refuse(*this, "a whole number of 32 bits");
    return int32_t(number);
}

int64_t Value::ToInt64() const {
    if (IsNil()) return 0;
    int64_t result = 0;
    auto read = [&](auto number) {
        if constexpr (std::is_floating_point_v<decltype(number)>) {
            result = std::abs(number) < 9.2e18 ? int64_t(number) : 0;
        } else {
            result = int64_t(number);
        }
    };
    if (VisitNumber(*this, read)) return result;
    if (auto* text = std::get_if<std::string>(&m_Data); text && ReadNumber(*text, result)) return result;
    Refuse(*this, "a whole number");
}

double Value::ToDouble() const {
    if (IsNil()) return 0;
    double result = 0;
    if (VisitNumber(*this, [&](auto number) { result = double(number); })) return result;
    if (auto* text = std::get_if<std::string>(&m_Data); text && ReadNumber(*text, result)) return result;
    Refuse(*this, "a number");
}

float Value::ToFloat() const {
    float number = float(ToDouble());
    if (IsText() && std::isinf(number)) Refuse(*this, "a number of single precision");
    return number;
}

std::string Value::ToText() const {
    return std::visit(Text(), m_Data);
}

// Boxed integers are the same when their values are.
static bool AreSame(const Record& a, const Record& b) {
    if (a == b) return true;
    auto* toInteger = a.Class && a.Class == b.Class ? a.Class->ToInteger : nullptr;
    return toInteger && toInteger(a.Pointer.get()) == toInteger(b.Pointer.get());
}

bool operator==(const Value& a, const Value& b) {
    if (a.IsNil() || b.IsNil()) return a.IsNil() && b.IsNil();
    if (a.m_Data.index() != b.m_Data.index()) {
        bool equal = false;
        auto compare = [&](auto x, auto y) {
            if constexpr (std::is_same_v<decltype(x), bool> || std::is_same_v<decltype(y), bool>)
                return;
            else if constexpr (std::is_integral_v<decltype(x)> && std::is_integral_v<decltype(y)>)
                equal = std::cmp_equal(x, y);
            else
                equal = double(x) == double(y);
        };
        VisitNumber(a, [&](auto x) { VisitNumber(b, [&](auto y) { compare(x, y); }); });
        return equal;
    }
    if (auto* value = std::get_if<std::shared_ptr<LuaValue>>(&a.m_Data)) {
        return (*value)->RawEquals(**std::get_if<std::shared_ptr<LuaValue>>(&b.m_Data));
    }
    if (auto* record = std::get_if<Record>(&a.m_Data)) return AreSame(*record, *std::get_if<Record>(&b.m_Data));
    return a.m_Data == b.m_Data;
}

}  // namespace engine
