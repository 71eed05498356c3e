#include "effects/particle_resolution.h"

#include "engine/input/screen.h"
#include "engine/particles/particle_system.h"

void CParticleResolution::Start() {
    for (const auto& particles : m_particleObjectList) {
        if (particles) m_OwnSizes.emplace_back(particles, particles->StartSize);
    }
    OnUpdateWidthAndHeight();
}

void CParticleResolution::OnUpdateWidthAndHeight() {
    float factor = float(m_normWidth) / float(m_normHeight) / engine::Single<engine::Screen>().Aspect();
    for (const auto& [particles, ownSize] : m_OwnSizes) {
        if (particles) particles->StartSize = ownSize * factor;
    }
}
