// The smallest components of effect templates.
#pragma once

#include <string>

#include "engine/objects/component.h"

namespace engine {
class StateMachine;
}

// Keeps its object turned to the first main camera that it finds.
class CEffectLookAtCamera final : public engine::Component {
 public:
    void Start() override;
    void Update() override;

 private:
    engine::Ref<engine::Transform> m_Camera;
};

// Plays a state in every life of a pooled effect.
class CEffectPlayAnim final : public engine::Component {
 public:
    std::string AnimationName;
    engine::Ref<engine::StateMachine> AnimatorComp;

    void Start() override;
    void OnEnable() override;

 private:
    bool m_Started = false;
};

// Templates carry this component, which does nothing.
class CParticleTimeDelay final : public engine::Component {
 public:
    bool m_bExecute = false;
    float m_DelayTime = 0;
};
