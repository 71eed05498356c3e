// Components that show something at the place of their object.
#pragma once

#include <vector>

#include "engine/base/enum_names.h"
#include "engine/objects/live.h"
#include "engine/rendering/material.h"
#include "engine/rendering/mesh.h"

namespace engine {

// The base of all that draws with materials.
class Renderer : public Component {
 public:
    // Transparent surfaces of a higher order are drawn later. They lie over the panels up to this depth, and below the
    // others.
    int SortingOrder = 0;
    // Only solid and cut-out surfaces have a shadow.
    bool CastsShadows = true;
    bool ReceivesShadows = true;
    int LightmapIndex = -1;
    Vector4 LightmapScaleOffset{1, 1, 0, 0};

    // The materials as they are, each shared with all others who use it. May be null; the first is null when there is
    // none.
    Ref<Material> SharedMaterial() const;
    std::vector<Ref<Material>> SharedMaterials() const;
    Material* SharedMaterialAt(size_t index) const {
        return index < m_Materials.size() ? m_Materials[index].Material.get() : nullptr;
    }
    // The materials for this renderer alone: the first read puts a copy in the place of each.
    Ref<Material> OwnMaterial();
    std::vector<Ref<Material>> OwnMaterials();
    // A material that is written counts as shared: it is not copied until it is asked for as own.
    void SetMaterial(const Ref<Material>& material);
    void SetMaterials(const std::vector<Ref<Material>>& materials);

    void OnEnable() override { Single<Live<Renderer>>().Enter(*this); }
    void OnDisable() override { Single<Live<Renderer>>().Leave(*this); }

 private:
    struct Slot {
        Ref<engine::Material> Material;
        bool Own = false;
    };
    Ref<Material> Own(Slot& slot);

    std::vector<Slot> m_Materials;
};

// Shows a mesh; its sub-meshes take the materials in order.
class MeshRenderer final : public Renderer {
 public:
    Ref<engine::Mesh> Mesh;
};

NAMED_ENUM(SkinQuality, Auto = 0, OneBone = 1, TwoBones = 2, FourBones = 4);

// Shows a mesh that follows bones. There can be only one on an object.
class SkinnedRenderer final : public Renderer {
 public:
    static constexpr bool OnePerObject = true;

    Ref<engine::Mesh> Mesh;
    // In the order of the mesh's bone numbers; there may be gaps.
    std::vector<Ref<Transform>> Bones;
    Ref<Transform> RootBone;
    SkinQuality Quality = SkinQuality::Auto;
    bool UpdateWhenUnseen = false;
};

// Shows a line through points of the world.
class LineRenderer final : public Renderer {
 public:
    std::vector<Vector3> Points;
    // At the first and at the last point.
    float StartWidth = 1, EndWidth = 1;
    Color StartColor, EndColor;
};

}  // namespace engine
