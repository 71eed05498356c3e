#pragma once

#include <vector>

#include "engine/base/enum_names.h"
#include "engine/objects/component.h"

namespace engine {
class Material;
class Renderer;
}  // namespace engine

// Shows a progress from 0 to 1 by the texture offsets of an effect's materials, and glides to each new one.
class CParticleUpdateUV final : public engine::Component {
 public:
    NAMED_ENUM(ETextureType, TypeNone, TypeParticle, TypeMaskAlpha, TypeDissolve);
    NAMED_ENUM(EPosOffsetType, TypeNone, TypeX, TypeY, TypeXY);

    struct CProgressBaseInfo {
        // Templates have this number, but an entry's place in the list says which material it drives.
        int m_IndexMaterial = 0;
        ETextureType m_ETextureType = ETextureType::TypeNone;
        EPosOffsetType m_TPosOffsetType = EPosOffsetType::TypeNone;
        // The offsets at the progress 0 and 1.
        engine::Vector2 m_VecRange;
    };

    // Progress in a second, at most.
    float m_MoveSpeed = 0.05f;
    std::vector<CProgressBaseInfo> m_ListProgress;
    engine::Ref<engine::Renderer> m_RenderObject;

    void Start() override;
    void OnEnable() override;
    void Update() override;

    void UpdateUVProgress(float progress);

 private:
    void StartMoving();
    void Apply();
    void Apply(const CProgressBaseInfo& entry, engine::Material& material) const;

    std::vector<engine::Ref<engine::Material>> m_Materials;
    float m_Current = 0, m_Target = 0, m_Velocity = 0, m_MoveTime = 0;
    bool m_IsMoving = false;
};
