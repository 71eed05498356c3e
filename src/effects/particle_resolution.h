#pragma once

#include <utility>
#include <vector>

#include "engine/objects/component.h"

namespace engine {
class ParticleSystem;
}

// Fits the particles of an effect in a panel to the shape of the screen.
class CParticleResolution final : public engine::Component {
 public:
    // The screen that the particles' sizes were chosen for.
    int m_normWidth = 1920, m_normHeight = 1080;
    std::vector<engine::Ref<engine::ParticleSystem>> m_particleObjectList;

    void Start() override;
    void OnEnable() override { OnUpdateWidthAndHeight(); }

    void OnUpdateWidthAndHeight();

 private:
    // The sizes before the first frame.
    std::vector<std::pair<engine::Ref<engine::ParticleSystem>, float>> m_OwnSizes;
};
