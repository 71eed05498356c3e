#pragma once

#include <memory>

#include "behaviour/planner/world_state.h"
#include "engine/base/enum_names.h"

class Agent;

// Unfinished.
NAMED_ENUM(GoapActionType, TypeCollect = 10);

// A step of a plan.
// Unfinished.
class GoapAction {
 public:
    bool IsActionComplete() const { return false; }
    void Deactivate() {}
};

// Plans what an actor does to reach its goals.
// Unfinished.
class GoapManager {
 public:
    // Whether a goal may break off what is going on.
    struct CGoapGoalStateBreak {
        CGoapGoalStateBreak(bool bBreak, bool bCondition) : Break(bBreak), Condition(bCondition) {}
        bool Break;
        bool Condition;
    };

    void Initialize() {}
    void Update() {}
    // The actor is being hit.
    bool IsHitState() const { return false; }
    std::shared_ptr<CGoapGoalStateBreak> GetGoapState(PropKey /*key*/) const { return nullptr; }
    void SetGoapState(PropKey /*key*/, const std::shared_ptr<CGoapGoalStateBreak>& /*state*/) {}
    std::shared_ptr<GoapAction> GetAction(GoapActionType /*type*/) const { return nullptr; }
};

// Unfinished.
class GoapManagerFactory {
 public:
    // Null for actors without a planner.
    static std::shared_ptr<GoapManager> Create(Agent& /*agent*/) { return nullptr; }
};
