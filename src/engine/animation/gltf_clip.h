// Clips in glTF files.
#pragma once

#include "engine/animation/clip.h"
#include "engine/rendering/gltf_file.h"

namespace engine {

// One animation of the file, by its number. Its tracks lead from the file's scene down to the nodes.
Ref<Clip> MakeClip(const GltfFile& file, int animation);

}  // namespace engine
