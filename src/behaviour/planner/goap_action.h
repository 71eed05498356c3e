#pragma once

#include <memory>

#include "behaviour/planner/world_state.h"

NAMED_ENUM(GoapActionType, Goto, GotoAttackRange, Move, AttackMove, AttackTarget, AttackEnd, Injury, Death, Fly, Born,
           TypeCollect, Giddy, TypeFightHitStraight, TypeFightHitRetreat, TypeFightHitFlight, TypeFightHitFlySky,
           TypeFightReachTarget, TypeFightGrabMove, TypeFightToStand, TypeFlyPrepare, Count);

// A step that a plan can hold. The search looks at effects, cost and precedence. An actor has one action of each type,
// which serves all its plans.
class GoapAction {
 public:
    explicit GoapAction(GoapActionType type) : Type(type) {}
    virtual ~GoapAction() = default;

    // Sets effects, cost and precedence.
    virtual void InitAction() = 0;
    virtual void Activate();
    virtual void Deactivate() {}
    virtual void Update() {}
    virtual bool IsActionComplete() { return false; }
    // False drops the running plan.
    virtual bool ValidateAction() { return true; }
    // Whether the step can be taken now. Asked by the search too.
    virtual bool ValidateContextPreconditions() { return true; }

    // Calls Update, at most once in UpdateInterval.
    void UpdateAction();

    // For the search, which goes backwards: what this step brings about holds from here on, as the goal wants it.
    void SolvePlanWsVariable(WorldState& currentState, const WorldState& goalState) const;
    void SetPlanWsPreconditions(WorldState& goalState) const { goalState.SetWsProperties(WorldPreconditions); }
    void ApplyWsEffects(WorldState& state) const { state.SetWsProperties(WorldEffects); }
    bool ValidateWsEffects(const WorldState& state) const;
    bool ValidateWsPreconditions(const WorldState& state) const;

    const GoapActionType Type;
    float Cost = 0;
    // Of steps with the same cost, the higher is tried first.
    int Precedence = 0;
    // A more relevant goal may take over during this step.
    bool Interruptible = true;
    WorldState WorldPreconditions;
    WorldState WorldEffects;
    float UpdateInterval = 0;
    float NextUpdateTime = 0;
};

struct GoapActionFactory {
    // Null for a type that doesn't exist.
    static std::shared_ptr<GoapAction> Create(GoapActionType type, Agent& agent);
};
