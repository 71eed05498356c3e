#pragma once

#include <vector>

#include "engine/objects/component.h"

namespace engine {
class ParticleSystem;
class Renderer;
}  // namespace engine

// Gives an effect one colour of a palette.
class CParticleUpdateColor final : public engine::Component {
 public:
    std::vector<engine::Color> m_ListAllColor;
    std::vector<engine::Ref<engine::ParticleSystem>> m_ListAllParticleSystem;
    std::vector<engine::Ref<engine::Renderer>> m_ListRenderModel;
    int m_CurrentIndex = -1;

    void Start() override;
    void OnEnable() override;

    // Colours the particles, which keep their own alpha.
    void UpdateColor(int index);
    void UpdateColor();
    // Colours the meshes' materials, for all objects that share them.
    void UpdateModelColor();

 private:
    // Logs an index outside the palette.
    bool CheckIndex() const;

    bool m_Started = false;
    bool m_IsTinting = false;
};
