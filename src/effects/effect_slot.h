#pragma once

#include <memory>

#include "engine/base/round.h"

class CParticleInfo;

// An effect that its owner shows one at a time: a ring, an arrow, a glow.
//
//     EffectSlot m_Ring{this};
class EffectSlot {
 public:
    template <class Owner>
    explicit EffectSlot(const Owner* owner) : m_Request(owner) {}

    // Takes the place of the one that is shown or on its way; null only ends that. The request's own create callback
    // is asked if the effect is still wanted when it comes, and may refuse it.
    void Show(const std::shared_ptr<CParticleInfo>& request);
    void End();
    // Shown or on its way, until it is ended.
    explicit operator bool() const { return bool(m_Request); }

    // 0 until the effect is there. One that runs out by itself keeps its key.
    uint32_t Key = 0;

 private:
    engine::Round m_Request;
};
