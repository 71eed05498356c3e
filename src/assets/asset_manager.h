#pragma once

#include <string>

#include "core/logger.h"
#include "engine/assets/asset_store.h"

// Loads what the game needs out of its bundles, and else out of what the application was built with.
// Unfinished.
class CAssetManager final : public engine::Component {
 public:
    // By path; what follows the first dot does not count. Null, and an error, when it can't be loaded.
    template <class T>
    engine::Ref<T> Load(const std::string& path) {
        engine::Ref<T> asset = engine::LoadBuiltIn<T>(path.substr(0, path.find('.')));
        if (!asset) Logger::LogError(fmt::format("Load {} Is Error!!!!!!", path));
        return asset;
    }
    // Gives back one use of what came by this path. Null does no harm.
    void UnloadAsset(const std::string& /*path*/, const engine::Ref<engine::Object>& /*asset*/) {}
};
