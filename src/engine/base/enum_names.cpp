#include "engine/base/enum_names.h"

#include <charconv>

namespace engine {

EnumNames::EnumNames(const char* type, const char* names, const std::vector<int64_t>& values) : m_Type(type) {
    if (size_t colon = m_Type.rfind(':'); colon != std::string::npos) m_Type.erase(0, colon + 1);
    std::string_view rest = names;
    for (int64_t value : values) {
        size_t comma = rest.find(',');
        std::string_view name = rest.substr(0, comma);
        rest = comma == std::string_view::npos ? std::string_view() : rest.substr(comma + 1);
        name.remove_prefix(std::min(name.find_first_not_of(" \t\n\\"), name.size()));
        name = name.substr(0, name.find_last_not_of(" \t\n\\") + 1);
        m_ByValue.try_emplace(value, m_Entries.size());
        m_ByName.try_emplace(std::string(name), m_Entries.size());
        m_Entries.push_back({std::string(name), value});
    }
}

std::string EnumNames::Name(int64_t value) const {
    auto found = m_ByValue.find(value);
    return found == m_ByValue.end() ? std::to_string(value) : m_Entries[found->second].Name;
}

std::optional<int64_t> EnumNames::Parse(std::string_view text) const {
    if (auto found = m_ByName.find(std::string(text)); found != m_ByName.end()) return m_Entries[found->second].Value;
    int64_t value = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(value) : std::nullopt;
}

}  // namespace engine
