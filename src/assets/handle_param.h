#pragma once

#include <memory>
#include <string>

#include "engine/base/callback.h"
#include "engine/base/value.h"
#include "engine/objects/object.h"

// The answer to loads and builds: what was loaded or built, which may be null, and the caller's own value.
using ResCallBackHandle = engine::Callback<const engine::Ref<engine::Object>&, const engine::Value&>;

// What travels with the request for an asset or an instance, and comes back with the answer.
struct CHandleParam {
    std::string AssetName;
    // The caller's own value, for its callback.
    engine::Value SystemObj;
    ResCallBackHandle CallBackH;
    // The place of the new instance in the world.
    engine::Vector3 position;
    engine::Quaternion rotation;
    // What the caller wants to change: a renderer, a texture, a parent ...
    engine::Ref<engine::Object> EngineObject;
    // The kind of a preload.
    int resourcesType = 0;
    int PlayerWingID = 0;
};

// The answer of ResourceManager::LoadResource, with the caller's record.
using LoadResObjHandle = engine::Callback<const engine::Ref<engine::Object>&, const std::shared_ptr<CHandleParam>&>;
