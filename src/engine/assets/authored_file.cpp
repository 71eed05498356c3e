#include "engine/assets/authored_file.h"

#include <nlohmann/json.hpp>

#include "engine/log/log.h"

namespace engine {

void AuthoredFile::ReadFields(const ClassInfo& info, void* object, const Json& members) {
    std::string place = m_Place;
    for (const auto& [name, value] : members.items()) {
        if (name == "class" || name == "enabled") continue;
        m_Place = place + info.Name + "." + name;
        if (!AuthorField(info, object, name, value, *this)) Complain("a field of the class");
    }
    m_Place = place;
}

Ref<Object> AuthoredFile::Resolve(const std::string& reference, const std::type_info& wanted) {
    return m_File.Load(reference, AssetType::Of(wanted));
}

void AuthoredFile::Complain(const std::string& expected) {
    LogError(m_File.Path + ": " + m_Place + ": expected " + expected);
}

}  // namespace engine
