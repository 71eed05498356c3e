#pragma once

#include "assets/asset_manager.h"
#include "core/ioo.h"

// The way to the bundles for the game's systems and the scripts.
// Unfinished.
class ResourceManager final : public engine::Component {
 public:
    engine::Ref<CAssetManager> AssetBundleMng;

    void Start() override { AssetBundleMng = Ioo::AssetBundleManager(); }
};
