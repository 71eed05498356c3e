// Files in which people write down objects and records as JSON.
#pragma once

#include <map>
#include <string>

#include "engine/assets/asset_kinds.h"
#include "engine/base/json_fwd.h"
#include "engine/members/class_info.h"

namespace engine {

// What does not fit is logged with its file and place, and the rest is read.
class AuthoredFile : public Authoring {
 public:
    explicit AuthoredFile(const AssetFile& file) : m_File(file) {}

    // Sets a field for each member of the JSON object, "class" and "enabled" left out.
    void ReadFields(const ClassInfo& info, void* object, const Json& members);

    // The reference is the path of an asset.
    Ref<Object> Resolve(const std::string& reference, const std::type_info& wanted) override;
    void Complain(const std::string& expected) override;

 protected:
    const AssetFile& m_File;
    std::string m_Place;  // what is being read, for complaints

 private:
    struct Known {
        Ref<Object> Asset;
        int MissingWith = 0;  // see AssetStore::Opened
    };
    // Many objects of a scene refer to the same assets, which may lie in any of hundreds of bundles.
    std::map<std::pair<std::string, const std::type_info*>, Known> m_Known;
    // The next complaint is about an asset that is known to be missing: the first who refers to it has said so.
    bool m_IsToldAlready = false;
};

}  // namespace engine
