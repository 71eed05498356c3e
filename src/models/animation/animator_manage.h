#pragma once

#include <string>

#include "engine/base/callback.h"

class Agent;

// Plays an actor's animations.
// Unfinished.
class CAnimatorManage {
 public:
    explicit CAnimatorManage(Agent& /*agent*/) {}

    void Initialize() {}
    void Update() {}
    float GetAnimationLength(const std::string& /*name*/) const { return 0; }

    // The state of the animation has to follow the actor's.
    engine::Callback<> AnimtorState;
    bool IsCameraIn = false;
};
