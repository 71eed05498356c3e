#pragma once

#include <memory>
#include <string>

#include "engine/base/enum_names.h"

class Agent;

// The kinds of actions that an actor can be in.
// Unfinished.
NAMED_ENUM(EAnimatorStateType, TypeDeath = 6);

// One action of an actor.
// Unfinished.
class CAnimatorState {
 public:
    NAMED_ENUM(EAnimationType, TypeIdle_1 = 1, TypeWingFly = 1055);

    explicit CAnimatorState(Agent& /*agent*/) {}
    std::string GetAnimationName(EAnimationType /*type*/) const { return ""; }
    std::string GetAnimationName(EAnimatorStateType /*type*/) const { return ""; }
};

// Takes an actor from action to action.
// Unfinished.
class CAnimatorStateChange {
 public:
    void Initialize() {}
    void Update() {}
    std::shared_ptr<CAnimatorState> CurrentAnimState() const { return nullptr; }
};

// Unfinished.
class CAnimatorStateChangeManage {
 public:
    // Null for actors without actions.
    static std::shared_ptr<CAnimatorStateChange> Create(Agent& /*agent*/) { return nullptr; }
};
