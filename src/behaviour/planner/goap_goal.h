#pragma once

#include <memory>

#include "behaviour/planner/world_state.h"

class GoapPlan;

NAMED_ENUM(GoapGoalType, Goto, Move, AttackMove, AttackTarget, AttackEnd, ReactToInjury, ReactToDeath, Follow, Fly,
           Born, TypeCollect, Giddy, TypeFightHitStraight, TypeFightHitRetreat, TypeFightHitFlight, TypeFightHitFlySky,
           TypeFightReachTarget, TypeFightGrabMove, TypeFightToStand, TypeFlyPrepare, Count);

// One thing that an actor may want. The goal says how much it matters now and which facts satisfy it, and holds the
// plan while it is pursued.
class GoapGoal {
 public:
    explicit GoapGoal(GoapGoalType type) : GoalType(type) {}
    virtual ~GoapGoal() = default;

    virtual void InitGoal() {}
    virtual void Activate(const std::shared_ptr<GoapPlan>& plan);
    virtual void Deactivate();
    // Runs the plan for a frame. False when it can't go on.
    bool UpdateGoal();

    // Sets GoalRelevancy. Some goals change the actor's facts and its attack while they look.
    virtual void CalculateGoalRelevancy() = 0;
    virtual float GetMaxRelevancy() const = 0;
    void ClearGoalRelevancy() { GoalRelevancy = 0; }
    virtual bool IsDisabled() const;
    virtual void SetDisableTime();

    // Judges by the actor's real facts.
    virtual bool IsSatisfied() const = 0;
    virtual bool IsWsSatisfiedForPlanning(const WorldState& worldState) const = 0;
    virtual void SetWsSatisfactionForPlanning(WorldState& worldState) const = 0;
    virtual void PreBuildPlan() {}
    virtual void PostBuildPlan(bool /*successful*/) {}

    virtual bool IsPlanValid();
    bool IsPlanFinished() const;
    bool IsPlanInterruptible() const;
    virtual bool ReplanRequired() { return false; }
    // Drops the plan.
    virtual void ReplanReset();
    virtual void Reset();

    const GoapGoalType GoalType;
    std::shared_ptr<GoapPlan> CurrentPlan;
    bool Active = false;
    // This goal takes over at any step of another goal's plan.
    bool Critical = false;
    float GoalRelevancy = 0;
    // The goal is disabled until this time of the scene.
    float NextEvaluationTime = 0;
};

struct GoapGoalFactory {
    // Null for a type without a class.
    static std::shared_ptr<GoapGoal> Create(GoapGoalType type, Agent& agent);
};
