#pragma once

#include <array>
#include <memory>
#include <vector>

#include "behaviour/planner/goap_action.h"
#include "behaviour/planner/goap_goal.h"
#include "behaviour/planner/world_state.h"

// An actor's planner. In every frame it runs the plan of its goal, and looks whether another goal matters more.
class GoapManager {
 public:
    // Tells the planner that a running reaction or walk must be cut short, or begin again.
    struct CGoapGoalStateBreak {
        CGoapGoalStateBreak() = default;
        CGoapGoalStateBreak(bool bBreak, bool bCondition)
            : GoapGoalStateBreak(bBreak), GoapGoalConditionState(bCondition) {}

        bool IsFullStateBreak() const { return GoapGoalStateBreak && GoapGoalConditionState; }
        void Init() { *this = {}; }
        void Log() const;

        // The reaction or walk has been asked for again.
        bool GoapGoalStateBreak = false;
        // The reaction or walk has come to where it may begin again.
        bool GoapGoalConditionState = false;
    };

    // The planner itself only needs the facts; the actor is for the goals and actions that it makes by type.
    GoapManager(const engine::Ref<Agent>& agent, std::shared_ptr<WorldState> facts);
    virtual ~GoapManager();

    void Initialize();
    void Update();
    void Reset();

    // Of equally relevant goals, the one added first wins.
    void AddGoal(GoapGoalType type);
    void AddGoal(const std::shared_ptr<GoapGoal>& goal);
    bool IsGoalInGoalList(GoapGoalType type) const;
    const std::vector<std::shared_ptr<GoapGoal>>& GoalList() const { return _goalList; }
    // Throws when the type is there already.
    void AddAction(GoapActionType type);
    void AddAction(const std::shared_ptr<GoapAction>& action);
    std::shared_ptr<GoapAction> GetAction(GoapActionType type) const;
    const WorldState& Facts() const { return *m_Facts; }

    // Null when nothing leads to the goal, or it is met already.
    std::shared_ptr<GoapPlan> BuildPlan(const std::shared_ptr<GoapGoal>& goal);

    // The break records, one for a fact at most.
    void SetGoapState(PropKey key, const std::shared_ptr<CGoapGoalStateBreak>& info);
    void SetGoapState(PropKey key, bool bBreak, bool bCondition);
    std::shared_ptr<CGoapGoalStateBreak> GetGoapState(PropKey key) const;
    void RemoveGoapState(PropKey key) { SetGoapState(key, nullptr); }
    void ClearAllGoapState() { m_DicGoapState = {}; }
    bool IsFullStateBreak(PropKey key) const;
    // A reaction to a hit runs, or has been asked for.
    bool IsHitState() const;
    // Such a reaction moves the actor.
    bool IsKnockedAway() const;
    // No reaction to a hit runs on, or follows.
    void ForgetHits();

    // Without a goal the actor stands.
    std::shared_ptr<GoapGoal> CurrentGoal;

 protected:
    // Adds the goals and actions.
    virtual void PreInitialize() {}

 private:
    struct Search;

    void UpdateCurrentGoal();
    void ManageGoals();
    bool FindCriticalGoal();
    void FindMostImportantGoal();
    void FindNewGoal();
    std::shared_ptr<GoapGoal> GetCriticalGoal();
    std::shared_ptr<GoapGoal> GetMostImportantGoal(float minRelevancy);
    void CreatePlan(const std::shared_ptr<GoapGoal>& goal);
    bool ReplanCurrentGoal();
    void DropCurrentGoal();

    engine::Ref<Agent> _agent;
    std::shared_ptr<WorldState> m_Facts;
    std::vector<std::shared_ptr<GoapGoal>> _goalList;
    std::array<std::shared_ptr<GoapAction>, GoapActionType::Count> _actionList;
    std::array<std::shared_ptr<CGoapGoalStateBreak>, PropKey::Count> m_DicGoapState;
    std::unique_ptr<Search> m_Search;
};

struct GoapManagerFactory {
    // Null for an actor that is neither a player nor a monster. Its world state must be there.
    static std::shared_ptr<GoapManager> Create(Agent& agent);
};
