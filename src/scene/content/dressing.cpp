/*
 * Holds four independent components that adjust how their object is drawn. The lightmap one acts
 * once on waking and removes itself, and the queue one shifts materials at the start and shifts
 * them back at its end. The other two work every frame, on the material's tint and texture or on
 * the velocities of particles. Where the renderer, material or particle system is absent, they
 * leave things as they are.
 */
#include "scene/content/dressing.h"

#include "engine/log/log.h"
#include "engine/objects/app.h"

void CLightmapProperty::Awake() {
    LoadSettings();
    engine::Destroy(this);
}

void CLightmapProperty::SaveSettings() {
    auto renderer = Host().Get<engine::Renderer>();
    if (!renderer) return;
    lightmapIndex = renderer->LightmapIndex;
    lightmapScaleOffset = renderer->LightmapScaleOffset;
}

void CLightmapProperty::LoadSettings() {
    auto renderer = Host().Get<engine::Renderer>();
    if (!renderer) return;
    renderer->LightmapIndex = lightmapIndex;
    renderer->LightmapScaleOffset = lightmapScaleOffset;
}

void CSetRenderQueue::Start() {
    if (!m_CurrentRender) m_CurrentRender = Host().Get<engine::Renderer>();
    if (!m_CurrentRender)
        return engine::LogError("CParticleMaterialQueue:::gameObject::" + Host().Describe() + ":::no Renderer:::");
    for (const auto& material : m_CurrentRender->SharedMaterials()) {
        if (!material) continue;
        // Wrapping arithmetic lets OnDestroy undo the shift exactly, even past the limits of an
        // int. Shifts of 5 and 10 on one material take 2000 to 2015, and back in whichever order
        // they end. m_iRenderQ must not change in between.
        material->RenderQueue = engine::WrappingAdd(material->RenderQueue, m_iRenderQ);
        m_CurrentRender->SortingOrder = m_iOrderInLayer;
        // Remembered one by one, so that OnDestroy does not depend on what the renderer holds by
        // then. A material listed twice is shifted twice and restored twice.
        m_Shifted.push_back(material);
    }
}

void CSetRenderQueue::OnDestroy() {
    for (const auto& material : m_Shifted) {
        if (material) material->RenderQueue = engine::WrappingSubtract(material->RenderQueue, m_iRenderQ);
    }
}

void BaseMaterial::Start() {
    if (life > 0) CallAfter(&BaseMaterial::TovinDelete, life);
    myRender = Host().Get<engine::Renderer>();
}

void BaseMaterial::Update() {
    auto material = myRender ? myRender->OwnMaterial() : nullptr;
    if (!material) return;
    const engine::Clock& clock = engine::App::Get().Clock;
    // Works on a copy, or the alpha would be multiplied again each frame and fade away.
    engine::Color tint = _TintColor;
    tint.a *= alphaCurve.Evaluate(clock.Now());
    material->SetColor("_TintColor", tint);
    // A tiling of 1 by 1 means that the material keeps its own.
    if (UVTile != engine::Vector2(1, 1)) material->SetTextureTiling("_MainTex", UVTile);
    if (UVSpeed != engine::Vector2())
        material->SetTextureOffset("_MainTex", material->GetTextureOffset("_MainTex") + UVSpeed * clock.Delta());
}

void BaseMaterial::TovinDelete() {
    engine::Destroy(&Host());
}

void Vortex::Start() {
    m_ParticleSystem = Host().Get<engine::ParticleSystem>();
}

void Vortex::LateUpdate() {
    // With a strength of 0 the particles keep their velocities, whereas Swirl would take away all
    // but the part along the axis.
    if (!m_ParticleSystem || !m_ParticleSystem->IsPlaying() || strength == 0) return;
    m_Particles.resize(size_t(m_ParticleSystem->ParticleCount()));
    m_ParticleSystem->GetParticles(m_Particles);
    engine::Vector3 axis = direction.Normalized();
    for (engine::Particle& particle : m_Particles) Swirl(particle, axis);
    m_ParticleSystem->SetParticles(m_Particles);
}

// A particle keeps only that part of its own velocity that goes along the axis.
void Vortex::Swirl(engine::Particle& particle, const engine::Vector3& axis) const {
    float radius = particle.Position.Length();
    if (radius <= 0) return;
    // The swirl replaces the old sideways velocity, so it does not build up over the frames. With
    // axis (0, 0, 1) and strength 2, a particle at (3, 0, 0) moving at (1, 2, 4) gets (0, -6, 4).
    engine::Vector3 swirl = Cross(particle.Position / radius, axis).Normalized() * radius * strength;
    if (useCurve && particle.StartLifetime > 0)
        swirl *= vortexOverLifetime.Evaluate(1 - particle.RemainingLifetime / particle.StartLifetime);
    particle.Velocity = swirl + axis * Dot(particle.Velocity, axis);
}
