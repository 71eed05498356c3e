// One value of any kind, for everything that passes mixed types.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <variant>
#include <vector>

#include "engine/base/enum_names.h"
#include "engine/base/ref.h"
#include "engine/maths/vectors.h"

namespace engine {

class ClassInfo;
class LuaValue;
class Object;

// Thrown where a value cannot be read as what is asked for.
struct ConversionError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// A shared record: what keeps it alive, and its described class.
struct Record {
    std::shared_ptr<void> Pointer;
    const ClassInfo* Class = nullptr;

    friend bool operator==(const Record& a, const Record& b) { return a.Pointer == b.Pointer; }
};

// A value of an enumeration, with the names of its kind where there are any.
struct EnumValue {
    int64_t Number = 0;
    const EnumNames* Names = nullptr;

    friend bool operator==(const EnumValue& a, const EnumValue& b) { return a.Number == b.Number; }
};

// The described class of a record type; the member tables supply it.
template <class T>
ClassInfo& ClassOf();
// The pointer as its own class, or as the asked base class; null when it is neither.
void* CastRecord(const Record& record, const ClassInfo& to);
// The record in a text: the name of its class, or what the class says of it.
std::string RecordText(const Record& record);

class Value {
 public:
    using List = std::vector<Value>;
    using Variant = std::variant<std::monostate, bool, int8_t, int16_t, int32_t, int64_t, uint8_t, uint16_t, uint32_t,
                                 uint64_t, float, double, std::string, Vector2, Vector3, Vector4, Quaternion, Color,
                                 EnumValue, Ref<Object>, Record, std::shared_ptr<LuaValue>, List>;

    // What copies, moves or destroys the variant is not inline: half of all files would compile its long code.
    Value();
    ~Value();
    Value(const Value& other);
    Value(Value&& other) noexcept;
    Value& operator=(const Value& other);
    Value& operator=(Value&& other) noexcept;

    Value(std::nullptr_t);
    template <class T>
    requires std::is_arithmetic_v<T> Value(T value) : m_Data(Plain(value)) {}
    template <class T>
    requires std::is_enum_v<T> Value(T value) : Value(EnumValue{int64_t(value), FindEnumNames<T>()}) {}
    Value(const char* text);
    Value(std::string text);
    Value(std::string_view text);
    Value(const std::optional<std::string>& text);
    Value(Vector2 value);
    Value(const Vector3& value);
    Value(const Vector4& value);
    Value(const Quaternion& value);
    Value(const Color& value);
    Value(const Ref<Object>& object);
    template <class T>
    requires std::is_convertible_v<T*, Object*> Value(const Ref<T>& object) : Value(Ref<Object>(object)) {}
    template <class T>
    requires std::is_convertible_v<T*, Object*> Value(T* object) : Value(Ref<Object>(object)) {}
    template <class T>
    requires(!std::is_convertible_v<T*, LuaValue*>) Value(const std::shared_ptr<T>& record)
        : Value(Record{std::const_pointer_cast<std::remove_const_t<T>>(record), &ClassOf<std::remove_const_t<T>>()}) {}
    Value(const std::shared_ptr<LuaValue>& value);
    template <class T>
    requires std::is_convertible_v<T*, LuaValue*> Value(const std::shared_ptr<T>& value)
        : Value(std::shared_ptr<LuaValue>(value)) {}
    Value(List list);
    explicit Value(const EnumValue& value);
    // An empty record gives nil.
    Value(Record record);

    // Nil, or an object that is gone.
    bool IsNil() const;
    bool IsNumber() const { return m_Data.index() >= 2 && m_Data.index() <= 11; }
    bool IsText() const { return Is<std::string>(); }
    // Exactly this kind, integers of another width excluded.
    template <class T>
    bool Is() const {
        return std::holds_alternative<T>(m_Data);
    }
    // The value when it is exactly of this kind, else the default.
    template <class T>
    T Get(T otherwise = {}) const {
        auto* value = std::get_if<T>(&m_Data);
        return value ? *value : otherwise;
    }
    template <class T>
    Ref<T> GetObject() const {
        return Ref<T>(dynamic_cast<T*>(Get<Ref<Object>>().get()));
    }
    template <class T>
    std::shared_ptr<T> GetRecord() const {
        auto* record = std::get_if<Record>(&m_Data);
        void* pointer = record ? CastRecord(*record, ClassOf<T>()) : nullptr;
        return pointer ? std::shared_ptr<T>(record->Pointer, static_cast<T*>(pointer)) : nullptr;
    }

    // Conversions by content: nil is 0, false and "". What does not fit throws a ConversionError.
    bool ToBool() const;
    int32_t ToInt() const;
    int64_t ToInt64() const;
    float ToFloat() const;
    double ToDouble() const;
    std::string ToText() const;

    const Variant& Data() const { return m_Data; }

    // By value; objects and records by identity, Lua values by raw equality.
    friend bool operator==(const Value& a, const Value& b);

 private:
    template <class T>
    static constexpr auto Plain(T value) {
        if constexpr (std::is_same_v<T, bool> || std::is_floating_point_v<T>)
            return value;
        else if constexpr (sizeof(T) == 1)
            return std::conditional_t<std::is_signed_v<T>, int8_t, uint8_t>(value);
        else if constexpr (sizeof(T) == 2)
            return std::conditional_t<std::is_signed_v<T>, int16_t, uint16_t>(value);
        else if constexpr (sizeof(T) == 4)
            return std::conditional_t<std::is_signed_v<T>, int32_t, uint32_t>(value);
        else
            return std::conditional_t<std::is_signed_v<T>, int64_t, uint64_t>(value);
    }

    Variant m_Data;
};

}  // namespace engine
