// How pictures, shaders, materials and models are read from their files.
#pragma once

#include "engine/assets/asset_kinds.h"
#include "engine/rendering/texture.h"

namespace engine {

// A picture that a file refers to. One that is missing is logged, and a stand-in shows in its place.
Ref<Texture> LoadPicture(const AssetFile& from, const std::string& reference);

}  // namespace engine
