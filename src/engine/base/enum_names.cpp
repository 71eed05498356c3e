/*
 * Pairs the names of an enum with their numbers at run time. The constructor runs countValues,
 * whose EnumCounter variables push their values to s_Counted, and walks the list's text in step
 * with them to fill the tables for Name and Parse. The names are views into that text, which must
 * outlive the object.
 */
#include "engine/base/enum_names.h"

#include <stdexcept>

#include "engine/base/text.h"

namespace engine {

// The values of the enum that is being counted.
static thread_local std::vector<int64_t> s_Counted;

// A value without a number follows the one before it: None, Friend = 5, Enemy count as 0, 5, 6.
EnumCounter::EnumCounter() : EnumCounter(s_Counted.empty() ? 0 : s_Counted.back() + 1) {}
EnumCounter::EnumCounter(int64_t value) : Value(value) {
    s_Counted.push_back(value);
}

EnumNames::EnumNames(std::string_view type, std::string_view list, void (*countValues)()) : m_Type(type) {
    s_Counted.clear();
    countValues();
    size_t next = 0;
    for (int64_t value : s_Counted) {
        size_t start = list.find_first_not_of(", ", next);
        std::string_view name = list.substr(start, list.find_first_of(",= ", start) - start);
        next = list.find(',', start);
        m_Entries.push_back({name, value});
        m_ByName.emplace(name, value);
        m_ByValue.emplace(value, name);
    }
    // The last value must end the list. A = F(1, 2), B has two values but three pieces, so a comma
    // is left.
    if (next != list.npos) throw std::logic_error(fmt::format("a value of {} holds a comma", type));
}

std::string EnumNames::Name(int64_t value) const {
    auto found = m_ByValue.find(value);
    return found == m_ByValue.end() ? std::to_string(value) : std::string(found->second);
}

std::optional<int64_t> EnumNames::Parse(std::string_view text) const {
    if (auto found = m_ByName.find(text); found != m_ByName.end()) return found->second;
    return TryParse<int>(text);
}

}  // namespace engine
