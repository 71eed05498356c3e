// Models in glTF files, as templates and meshes.
#pragma once

#include "engine/assets/asset_kinds.h"
#include "engine/rendering/mesh.h"

namespace engine {

// A template with an object for each node below a root that is named after the file. Materials whose name ends in
// ".mat" are such assets; the others have the colour and the texture that the file gives them.
Ref<SceneObject> LoadModel(AssetFile& file);
// The mesh alone, bound to its skin's bones. Of several the first.
Ref<Mesh> LoadFirstMesh(AssetFile& file);

}  // namespace engine
