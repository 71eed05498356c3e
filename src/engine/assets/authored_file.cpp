#include "engine/assets/authored_file.h"

#include <nlohmann/json.hpp>

#include "engine/assets/asset_store.h"
#include "engine/log/log.h"

namespace engine {

void AuthoredFile::ReadFields(const ClassInfo& info, void* object, const Json& members) {
    std::string place = m_Place;
    for (const auto& [name, value] : members.items()) {
        if (name == "class" || name == "enabled") continue;
        m_Place = place + info.Name + "." + name;
        try {
            if (!AuthorField(info, object, name, value, *this)) Complain("a field of the class");
        } catch (const std::exception& error) {
            // The setter refuses the value, or is not up to an object that is still being read.
            LogError(m_File.Path + ": " + m_Place + ": " + error.what());
        }
    }
    m_Place = place;
}

Ref<Object> AuthoredFile::Resolve(const std::string& reference, const std::type_info& wanted) {
    Known& known = m_Known[{reference, &wanted}];
    m_IsToldAlready = known.MissingWith == Single<AssetStore>().Opened();
    if (known.Asset || m_IsToldAlready) return known.Asset;
    known.Asset = m_File.Load(reference, AssetType::Of(wanted));
    if (!known.Asset) known.MissingWith = Single<AssetStore>().Opened();
    return known.Asset;
}

void AuthoredFile::Complain(const std::string& expected) {
    if (!std::exchange(m_IsToldAlready, false)) LogError(m_File.Path + ": " + m_Place + ": expected " + expected);
}

}  // namespace engine
