#pragma once

#include <memory>
#include <string>
#include <unordered_set>
#include <vector>

#include "engine/base/ordered_map.h"
#include "engine/maths/shapes.h"
#include "engine/rendering/material.h"
#include "engine/rendering/mesh.h"
#include "models/look/combine_skinned_mesh_render.h"

// The side of the map manager that serves merged characters. All characters of a scene whose parts have the same
// textures share one material, with an atlas of these textures.
class CombinedMaterials {
 public:
    static constexpr int COMBINE_TEXTURE_MAX = 1024;
    using Materials = std::vector<engine::Ref<engine::Material>>;

    struct CCombineMaterial {
        void ClearData();

        engine::Ref<engine::Material> MatCurrentNew;
        // Where the texture of each material lies in the atlas.
        std::vector<engine::Rect> RectNewUV;
        // The merged texture; null where a single texture serves as it is.
        engine::Ref<engine::Texture> Atlas;
    };

    // The shared material, made at the first request; null when one of the given materials has no texture. They must be
    // the parts' own copies, since they end with the scene.
    std::shared_ptr<CCombineMaterial> GetCurrentMaterial(const Materials& materials);
    static std::string GetCombineTextureName(const Materials& materials);
    // One mesh whose coordinates lead into the atlas, and whose vertices carry the values of the parts' materials.
    engine::Ref<engine::Mesh> GetNewMesh(const CCombineSkinnedMeshRender::CCombineBaseInfo& baseInfo);
    // The materials of the parts, one for each sub-mesh. Empty when the parts cannot be merged.
    static Materials MaterialsOf(const CCombineSkinnedMeshRender::CCombineBaseInfo& baseInfo);

 protected:
    // Called when the scene is released.
    void ClearCombinedMaterials();

 private:
    std::shared_ptr<CCombineMaterial> SetNewMaterial(const Materials& materials);

    engine::OrderedMap<std::string, std::shared_ptr<CCombineMaterial>> m_DicCombineMaterial;
    std::unordered_set<engine::Ref<engine::Material>> m_ListCombineMaterial;
};
