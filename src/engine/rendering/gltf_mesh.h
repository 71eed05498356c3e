// Meshes in glTF files.
#pragma once

#include "engine/rendering/gltf_file.h"
#include "engine/rendering/mesh.h"

namespace engine {

// Whether the primitive can be shown. Points and lines are left out.
bool HasTriangles(const Json& primitive);

// One mesh of the file, by its number; its primitives become sub-meshes. With a skin, it is bound to the skin's bones.
Ref<Mesh> MakeMesh(const GltfFile& file, int mesh, std::optional<int> skin);

}  // namespace engine
