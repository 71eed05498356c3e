// Models in glTF files, as templates and meshes.
#pragma once

#include "engine/assets/asset_kinds.h"
#include "engine/rendering/mesh.h"

namespace engine {

// A template with an object for each node below a root that is named after the file. A material whose name ends in
// ".mat" is the asset of that path; the others have the colour and the texture that the file gives them.
Ref<SceneObject> LoadModel(AssetFile& file);
// All that the model shows, in its place at rest: the parts of one mesh after those of the other.
Ref<Mesh> LoadMesh(AssetFile& file);

}  // namespace engine
