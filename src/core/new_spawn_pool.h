#pragma once

#include <string>

#include "assets/handle_param.h"
#include "engine/objects/scene_object.h"
#include "tables/records/load_order_info.h"

// Hands out copies of templates, and takes them back to hand them out again.
// Unfinished.
class CNewSpawnPool : public engine::Referable {
 public:
    using LOAD_RESOURCES_TYPE = CLoadOrderInfo::LOAD_RESOURCES_TYPE;

    CNewSpawnPool(const std::string& szPoolName, LOAD_RESOURCES_TYPE type)
        : poolName(szPoolName), m_ResoureType(type) {}

    const std::string poolName;
    // The folder of its templates.
    std::string AssetPath;

    // The callback gets the copy, or null when there is no such template, and the caller's own value: inside the call
    // when the template is loaded.
    void BuildObj(const std::string& /*szAssetName*/, const ResCallBackHandle& /*hCB*/,
                  const engine::Value& /*paramObjs*/) {}
    void BuildObj(const std::string& /*szAssetName*/, const ResCallBackHandle& /*hCB*/,
                  const engine::Value& /*paramObjs*/, const engine::Vector3& /*pos*/,
                  const engine::Quaternion& /*rotation*/) {}
    // What it did not hand out is left alone.
    void ReleaseObj(const engine::Ref<engine::SceneObject>& /*instance*/) {}

 private:
    LOAD_RESOURCES_TYPE m_ResoureType;
};
