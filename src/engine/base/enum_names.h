// The names of an enumeration's values.
#pragma once

#include <cstdint>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <vector>

namespace engine {

class EnumNames {
 public:
    struct Entry {
        std::string Name;
        int64_t Value;
    };

    // The names as they stand in the source, with commas between them.
    template <class E>
    EnumNames(const char* type, const char* names, std::initializer_list<E> values)
        : EnumNames(type, names, std::vector<int64_t>(Numbers(values))) {}
    EnumNames(const char* type, const char* names, const std::vector<int64_t>& values);

    const std::string& Type() const { return m_Type; }
    const std::vector<Entry>& Entries() const { return m_Entries; }
    bool IsDefined(int64_t value) const { return m_ByValue.contains(value); }
    // The number as text when the value has no name; the first name when it has several.
    std::string Name(int64_t value) const;
    // An exact-case name, or a number.
    std::optional<int64_t> Parse(std::string_view text) const;

 private:
    template <class E>
    static std::vector<int64_t> Numbers(std::initializer_list<E> values) {
        std::vector<int64_t> numbers;
        for (E value : values) numbers.push_back(int64_t(value));
        return numbers;
    }

    std::string m_Type;
    std::vector<Entry> m_Entries;
    std::unordered_map<int64_t, size_t> m_ByValue;
    std::unordered_map<std::string, size_t> m_ByName;
};

// The table of an enumeration, null when it has none.
template <class E>
const EnumNames* FindEnumNames() {
    if constexpr (requires { EnumNamesOf(E()); })
        return &EnumNamesOf(E());
    else
        return nullptr;
}

template <class E>
std::string EnumName(E value) {
    return EnumNamesOf(value).Name(int64_t(value));
}
template <class E>
std::optional<E> ParseEnum(std::string_view text) {
    auto value = EnumNamesOf(E()).Parse(text);
    return value ? std::optional<E>(E(*value)) : std::nullopt;
}
template <class E>
bool IsDefinedEnum(E value) {
    return EnumNamesOf(value).IsDefined(int64_t(value));
}

}  // namespace engine

// ENUM_NAMES(CampType, Neutral, Friend, Foe): right behind the enumeration, or behind the class that holds it.
#define ENUM_NAMES(Enum, ...)                                                                                  \
    inline const ::engine::EnumNames& EnumNamesOf(Enum) {                                                      \
        using enum Enum;                                                                                       \
        static const ::engine::EnumNames names(#Enum, #__VA_ARGS__, std::initializer_list<Enum>{__VA_ARGS__}); \
        return names;                                                                                          \
    }
