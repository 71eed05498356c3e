#pragma once

#include "engine/objects/component.h"

namespace engine {
class ProgressBar;
}

// Lets the bar on its object trail behind a main one: after a drop it drains down to it in a few steps.
class CUIBannerPlayTween final : public engine::Component {
 public:
    static constexpr float coolDownSeconds = 0.2f;
    engine::Ref<engine::ProgressBar> parentProgressBar;

    void Start() override;
    void OnEnable() override { CatchUp(); }

    // Templates bind this to the main bar's change.
    void PlayBannerTween();

 private:
    void CatchUp();
    engine::Routine Drain(float fromValue);

    engine::Ref<engine::ProgressBar> tweenProgressBar;
};
