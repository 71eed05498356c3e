// Data assets: described classes whose objects are written down in files.
#pragma once

#include "engine/assets/asset.h"

namespace engine {

// A class of data derives from Asset, is described, and has a default constructor. Its file, with the suffix ".asset",
// is JSON: {"class": "BulletLib", "Speed": 12, ...}.

// A copy of all described fields, with lists and records of its own. It outlives the bundle of the original.
Ref<Asset> CopyAsset(const Ref<Asset>& asset);
template <class T>
Ref<T> CopyAsset(const Ref<T>& asset) {
    return static_cast<T*>(CopyAsset(Ref<Asset>(asset)).get());
}

}  // namespace engine
