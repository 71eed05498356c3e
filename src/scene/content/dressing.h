// Small components that the authors of scenes and effects put on what is drawn.
#pragma once

#include <vector>

#include "engine/maths/curve.h"
#include "engine/particles/particle_system.h"
#include "engine/rendering/renderer.h"

// Gives the renderer of a new object its place in the lightmaps, and goes.
class CLightmapProperty final : public engine::Component {
 public:
    void Awake() override;
    void SaveSettings();
    void LoadSettings();

    int lightmapIndex = 0;
    engine::Vector4 lightmapScaleOffset;
};

// Draws a renderer's materials later or earlier for as long as it lives. The materials are shared, so shifts add up.
class CSetRenderQueue final : public engine::Component {
 public:
    void Start() override;
    void OnDestroy() override;

    // The renderer of this object, where none is authored.
    engine::Ref<engine::Renderer> m_CurrentRender;
    int m_iRenderQ = 0, m_iOrderInLayer = 0;

 private:
    std::vector<engine::Ref<engine::Material>> m_Shifted;
};

// Tints, tiles and scrolls its object's material.
class BaseMaterial final : public engine::Component {
 public:
    void Start() override;
    void Update() override;
    void TovinDelete();

    // Seconds until the object goes; 0 for never.
    float life = 0;
    engine::Color _TintColor{0.5f, 0.5f, 0.5f, 0.5f};
    // Evaluated at the time of the run, not at the object's age.
    engine::Curve alphaCurve{{{0, 1}, {2, 1}}};
    engine::Vector2 UVTile{1, 1}, UVSpeed;

 private:
    engine::Ref<engine::Renderer> myRender;
};

// Makes its object's particles circle an axis, the faster the farther out they are.
class Vortex final : public engine::Component {
 public:
    void Start() override;
    void LateUpdate() override;

    engine::Vector3 direction = engine::Vector3::Forward;
    float strength = 1;
    bool useCurve = false;
    // From a particle's birth at 0 to its end at 1.
    engine::Curve vortexOverLifetime;

 private:
    void Swirl(engine::Particle& particle, const engine::Vector3& axis) const;

    engine::Ref<engine::ParticleSystem> m_ParticleSystem;
    std::vector<engine::Particle> m_Particles;
};
