#include "effects/particle_update_uv.h"

#include "core/logger.h"
#include "effects/effect_material.h"
#include "engine/base/format.h"
#include "engine/maths/interpolation.h"
#include "engine/rendering/renderer.h"

static constexpr float ProgressReached = 0.001f;

void CParticleUpdateUV::Start() {
    if (!m_RenderObject) return Logger::LogError("ERROR:::::m_RenderObject is null");
    m_Materials = m_RenderObject->OwnMaterials();
}

void CParticleUpdateUV::OnEnable() {
    StartMoving();
}

void CParticleUpdateUV::UpdateUVProgress(float progress) {
    m_Target = progress;
    StartMoving();
    Apply();
}

void CParticleUpdateUV::StartMoving() {
    m_IsMoving = m_MoveSpeed > 0;
    if (m_IsMoving) m_MoveTime = std::abs(m_Target - m_Current) / m_MoveSpeed;
}

void CParticleUpdateUV::Update() {
    if (std::abs(m_Current - m_Target) < ProgressReached) m_IsMoving = false;
    if (!m_IsMoving) return;
    float delta = engine::App::Get().Clock.Delta();
    m_Current = engine::SmoothDamp(m_Current, m_Target, m_Velocity, m_MoveTime, m_MoveSpeed, delta);
    Apply();
}

void CParticleUpdateUV::Apply() {
    if (m_ListProgress.empty()) return;
    if (m_Materials.empty()) return Logger::LogError("ERROR current material does not exist return ");
    for (size_t i = 0; i < m_ListProgress.size(); ++i) {
        if (i < m_Materials.size() && m_Materials[i])
            Apply(m_ListProgress[i], *m_Materials[i]);
        else
            Logger::LogError("ERROR current material does not exist");
    }
}

void CParticleUpdateUV::Apply(const CProgressBaseInfo& entry, engine::Material& material) const {
    static constexpr const char* Textures[] = {"_MainTex", "_Mask", "_DissolveSrc"};
    if (entry.m_ETextureType < ETextureType::TypeParticle || entry.m_ETextureType > ETextureType::TypeDissolve) {
        return Logger::LogError(engine::Format("ERROR::::m_ETextureType:{0}:::::is default", entry.m_ETextureType));
    }
    if (entry.m_TPosOffsetType == EPosOffsetType::TypeNone) {
        return Logger::LogError(engine::Format("ERROR::::m_TPosOffsetType:{0}:::::is default", entry.m_TPosOffsetType));
    }
    float offset = engine::Lerp(entry.m_VecRange.x, entry.m_VecRange.y, m_Current);
    SetOffsetAxes(material, Textures[entry.m_ETextureType - 1], entry.m_TPosOffsetType, {offset, offset});
}
