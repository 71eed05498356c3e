// Enums whose values have names at run time: for scripts, tables and texts.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

// NAMED_ENUM(ECampType, None, Friend = 1, Enemy); stands where an enum would, outside or inside a class. Its values are
// reached as ECampType::Friend only, and turn into int by themselves. No comma may stand inside a value.
#define NAMED_ENUM(Enum, ...)                                                              \
    struct Enum##Scope {                                                                   \
        enum Enum : int { __VA_ARGS__ };                                                   \
        friend const ::engine::EnumNames& EnumNamesOf(Enum) {                              \
            auto countValues = [] { [[maybe_unused]] ::engine::EnumCounter __VA_ARGS__; }; \
            static const ::engine::EnumNames names(#Enum, #__VA_ARGS__, countValues);      \
            return names;                                                                  \
        }                                                                                  \
    };                                                                                     \
    using Enum = Enum##Scope::Enum

namespace engine {

class EnumNames {
 public:
    struct Entry {
        std::string_view Name;
        int64_t Value;
    };

    EnumNames(std::string_view type, std::string_view list, void (*countValues)());

    std::string_view Type() const { return m_Type; }
    // In the order of the enum.
    const std::vector<Entry>& Entries() const { return m_Entries; }

    bool IsDefined(int64_t value) const { return m_ByValue.contains(value); }
    // The number, for a value without a name; the first name, for one with several.
    std::string Name(int64_t value) const;
    // The text is a name in its exact case, or a number.
    std::optional<int64_t> Parse(std::string_view text) const;

 private:
    std::string_view m_Type;
    std::vector<Entry> m_Entries;
    std::unordered_map<int64_t, std::string_view> m_ByValue;
    std::unordered_map<std::string_view, int64_t> m_ByName;
};

// An enum's list of values, read as a declaration of variables of this type, counts itself as the compiler counts it.
struct EnumCounter {
    int64_t Value;

    EnumCounter();
    EnumCounter(int64_t value);
    EnumCounter(const EnumCounter& other) : EnumCounter(other.Value) {}
    operator int64_t() const { return Value; }
};

template <class E>
concept NamedEnum = requires(E value) {
    EnumNamesOf(value);
};

// Null for an enum without names.
template <class E>
const EnumNames* FindEnumNames() {
    if constexpr (NamedEnum<E>)
        return &EnumNamesOf(E());
    else
        return nullptr;
}

template <NamedEnum E>
std::string EnumName(E value) {
    return EnumNamesOf(value).Name(value);
}
template <NamedEnum E>
std::optional<E> ParseEnum(std::string_view text) {
    auto value = EnumNamesOf(E()).Parse(text);
    return value ? std::optional(static_cast<E>(*value)) : std::nullopt;
}
template <NamedEnum E>
bool IsDefinedEnum(E value) {
    return EnumNamesOf(value).IsDefined(value);
}

}  // namespace engine
