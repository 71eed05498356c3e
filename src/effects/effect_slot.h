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

    // The new effect takes the place of the one that is shown or on its way; null only ends that. The request's own
    // create callback is asked when the effect comes while it is still wanted, and may refuse it.
    void Show(const std::shared_ptr<CParticleInfo>& request);
    void End();
    // True from the request until the effect is ended.
    explicit operator bool() const { return bool(m_Request); }

    // 0 until the effect is there. An effect that runs out by itself keeps its key.
    uint32_t Key = 0;

 private:
    engine::Round m_Request;
};
