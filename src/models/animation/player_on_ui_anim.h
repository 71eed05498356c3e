#pragma once

#include "models/animation/shown_model_effects.h"

// Shows, on a model in a panel, the effects of those events that actors have put on its clips.
class CPlayerOnUIAnim final : public ShownModelEffects {
 public:
    void Init();
    void OnAnimationEvent(const engine::Ref<engine::Object>& eventObject);
};
