#pragma once

#include "engine/cameras/screen_effects.h"

// The performance options of the run.
class CPerformanceManager final : public engine::Component {
 public:
    bool IsSupportImageEffect() const { return engine::ScreenEffect::Supported(); }
    // Scripts may switch glow and depth of field, without an effect.
    void SetGlowEffect(bool /*on*/) {}
    void OpenDepthOfField() {}
};
