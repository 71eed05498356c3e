#pragma once

#include <memory>
#include <vector>

#include "core/tools/update_controller.h"
#include "engine/base/ref.h"
#include "tables/kinds/search_condition_type.h"

class Agent;
class RoleAttribute;
class Skill;
struct AgentQuery;

// Holds whom an actor's next skill is aimed at, and keeps the planner's fight facts in step with that skill. For the
// main player it also picks an enemy or a friend.
class TargetManager {
 public:
    using ESearchConditionType = ::ESearchConditionType;

    // How a search orders what it finds. The search writes back the order that it used.
    struct CSearchCondition {
        CSearchCondition(ESearchConditionType type, bool priorityRectangle)
            : ESearchType(priorityRectangle ? ESearchConditionType::TypeDistance : type),
              SearchConditionPriorityRectangle(priorityRectangle) {}

        ESearchConditionType ESearchType;
        // Actors within reach of the common attack come first.
        bool SearchConditionPriorityRectangle;
    };

    explicit TargetManager(Agent& agent);

    void Update();
    void UpdateTarget();
    // Without a skill the actor wants no fight.
    void SetFightState(const std::shared_ptr<Skill>& info);

    // Null while the target is switched off.
    engine::Ref<Agent> DesiredTarget() const;
    void SetTarget(const engine::Ref<Agent>& target) { m_DesiredTarget = target; }
    // Null for all but players.
    std::shared_ptr<RoleAttribute> CurrentRoleAttribute() const;

    // Searches find nothing for anyone but the main player.
    engine::Ref<Agent> GetMainPlayerEnemy();
    engine::Ref<Agent> FindEnemy(float range, CSearchCondition& condition);
    // With bFriend: of the team, the weakest first.
    engine::Ref<Agent> FindFriend(float range, CSearchCondition& condition, bool bFriend);

 private:
    struct CNewTarget;

    engine::Ref<Agent> Find(const AgentQuery& query, CSearchCondition& condition);
    engine::Ref<Agent> GoalAgent(CSearchCondition& condition) const;

    engine::Ref<Agent> m_CurrentAgent;
    engine::Ref<Agent> m_DesiredTarget;
    std::vector<engine::Ref<Agent>> m_ListTarget;
    UpdateController m_UpdateController;
};

class TargetManagerPlayer final : public TargetManager {
 public:
    using TargetManager::TargetManager;
};

class TargetManagerMonster final : public TargetManager {
 public:
    using TargetManager::TargetManager;
};

class TargetManagerFactory {
 public:
    // Only for players and monsters.
    static std::shared_ptr<TargetManager> Create(Agent& agent);
};
