#include "effects/particle_update_color.h"

#include "core/logger.h"
#include "engine/base/format.h"
#include "engine/particles/particle_system.h"

void CParticleUpdateColor::Start() {
    m_Started = true;
    UpdateColor();
}

void CParticleUpdateColor::OnEnable() {
    // Tinting switches the meshes off and on, and this component may stand on one of them.
    if (!m_Started || m_IsTinting) return;
    UpdateColor();
    UpdateModelColor();
}

bool CParticleUpdateColor::CheckIndex() const {
    if (size_t(m_CurrentIndex) < m_ListAllColor.size()) return true;
    Logger::LogError(engine::Format("{0}:::m_CurrentIndex:::{1}:::::Is ERROR::::", &Host(), m_CurrentIndex));
    return false;
}

void CParticleUpdateColor::UpdateColor(int index) {
    m_CurrentIndex = index;
    UpdateColor();
}

void CParticleUpdateColor::UpdateColor() {
    if (!CheckIndex()) return;
    const engine::Color& color = m_ListAllColor[size_t(m_CurrentIndex)];
    for (const auto& particles : m_ListAllParticleSystem) {
        if (particles) particles->StartColor = {color.r, color.g, color.b, particles->StartColor.a};
    }
}

void CParticleUpdateColor::UpdateModelColor() {
    if (!CheckIndex()) return;
    const engine::Color color = m_ListAllColor[size_t(m_CurrentIndex)];
    m_IsTinting = true;
    for (const auto& renderer : std::vector(m_ListRenderModel)) {
        engine::Ref<engine::Material> material = renderer ? renderer->SharedMaterial() : nullptr;
        if (!material) continue;
        renderer->Host().SetActive(false);
        material->SetColor("_TintColor", color);
        if (renderer) renderer->Host().SetActive(true);
    }
    m_IsTinting = false;
}
