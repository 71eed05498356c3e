#include "actors/target_manager.h"

#include "actors/agent_monster.h"
#include "actors/agent_player.h"
#include "actors/agent_query.h"
#include "behaviour/planner/world_state.h"
#include "combat/skills/attack_manager.h"
#include "combat/skills/skill.h"
#include "core/logger.h"
#include "engine/base/format.h"
#include "world/agent_manager.h"
#include "world/role_attribute.h"

using engine::Ref;

// A candidate, as the searcher sees it.
struct TargetManager::CNewTarget {
    CNewTarget(const Agent& searcher, const Ref<Agent>& candidate) : CurrentAgent(candidate) {
        engine::Vector3 offset = candidate->Position() - searcher.Position();
        CurrentSqrDistance = offset.SquaredLength();
        CurrentAngleToPlayer = Dot(searcher.Forward(), offset.Normalized());
        const auto& attribute = candidate->m_baseAttribute;
        if (attribute && attribute->MaxHealth > 0) CurrentHP = attribute->GetHPRatio();
    }

    // The best candidate has the least rank.
    std::pair<float, float> Rank(ESearchConditionType order) const {
        switch (order) {
            case ESearchConditionType::TypeAngle:
                return {-CurrentAngleToPlayer, CurrentSqrDistance};
            case ESearchConditionType::TypeDistance:
                return {CurrentSqrDistance, -CurrentAngleToPlayer};
            case ESearchConditionType::TypeHP:
                return {CurrentHP, CurrentSqrDistance};
            default:
                return {};
        }
    }

    // The first of equally good candidates; null without any.
    static Ref<Agent> Best(const Agent& searcher, const std::vector<Ref<Agent>>& agents, ESearchConditionType order) {
        std::optional<CNewTarget> best;
        for (const auto& agent : agents) {
            CNewTarget candidate(searcher, agent);
            if (!best || candidate.Rank(order) < best->Rank(order)) best = candidate;
        }
        return best ? best->CurrentAgent : nullptr;
    }

    Ref<Agent> CurrentAgent;
    float CurrentSqrDistance = 0;
    // 1 straight ahead, -1 straight behind.
    float CurrentAngleToPlayer = 0;
    float CurrentHP = 0;
};

// The main player's facts are refreshed every two seconds.
TargetManager::TargetManager(Agent& agent) : m_CurrentAgent(&agent), m_UpdateController(0.5f) {}

void TargetManager::Update() {
    if (m_UpdateController.Update() || !m_CurrentAgent->SelfMainPlayer) UpdateTarget();
}

void TargetManager::UpdateTarget() {
    const auto& attacks = m_CurrentAgent->AttackManager;
    bool followsSkill = !m_CurrentAgent->SelfMainPlayer ||
                        attacks->GetCurrentAttackState(AttackManager::EAttackState::TypeManualSelectEnemyTarget);
    const auto& skills = m_CurrentAgent->SkillMng;
    if (followsSkill && skills->DesiredSkillIndex != -1) SetFightState(skills->DesiredSkill());
}

void TargetManager::SetFightState(const std::shared_ptr<Skill>& info) {
    m_CurrentAgent->WorldState->SetWsProperty(PropKey::AttackTarget, info && !info->IsAttackMove());
    m_CurrentAgent->WorldState->SetWsProperty(PropKey::AttackMove, info && info->IsAttackMove());
}

Ref<Agent> TargetManager::DesiredTarget() const {
    return m_DesiredTarget && m_DesiredTarget->Host().Active() ? m_DesiredTarget : nullptr;
}

std::shared_ptr<RoleAttribute> TargetManager::CurrentRoleAttribute() const {
    auto player = engine::As<AgentPlayer>(m_CurrentAgent);
    return player ? player->RoleAttribute : nullptr;
}

Ref<Agent> TargetManager::GetMainPlayerEnemy() {
    CSearchCondition condition(ESearchConditionType::TypeAngle, false);
    return FindEnemy(m_CurrentAgent->AttackManager->AutoAttackSearchDistance, condition);
}

Ref<Agent> TargetManager::FindEnemy(float range, CSearchCondition& condition) {
    return Find(AgentQuery::SearchEnemy(m_CurrentAgent, range, false), condition);
}

Ref<Agent> TargetManager::FindFriend(float range, CSearchCondition& condition, bool bFriend) {
    if (bFriend) condition.ESearchType = ESearchConditionType::TypeHP;
    return Find(AgentQuery::SearchFriend(m_CurrentAgent, range, bFriend), condition);
}

Ref<Agent> TargetManager::Find(const AgentQuery& query, CSearchCondition& condition) {
    if (!m_CurrentAgent->SelfMainPlayer) return nullptr;
    m_CurrentAgent->AgentMn->QueryAgent(query, m_ListTarget);
    return m_ListTarget.empty() ? nullptr : GoalAgent(condition);
}

Ref<Agent> TargetManager::GoalAgent(CSearchCondition& condition) const {
    const Agent& searcher = *m_CurrentAgent;
    if (condition.SearchConditionPriorityRectangle) {
        auto role = CurrentRoleAttribute();
        std::vector<Ref<Agent>> inReach;
        for (const auto& agent : m_ListTarget) {
            if (role && role->IsInCommonSkillRectangleRange(searcher.Transform->ToLocal(agent->Position())))
                inReach.push_back(agent);
        }
        if (!inReach.empty()) return CNewTarget::Best(searcher, inReach, ESearchConditionType::TypeDistance);
        condition.ESearchType = ESearchConditionType::TypeAngle;
    }
    return CNewTarget::Best(searcher, m_ListTarget, condition.ESearchType);
}

std::shared_ptr<TargetManager> TargetManagerFactory::Create(Agent& agent) {
    if (dynamic_cast<AgentPlayer*>(&agent)) return std::make_shared<TargetManagerPlayer>(agent);
    if (dynamic_cast<AgentMonster*>(&agent)) return std::make_shared<TargetManagerMonster>(agent);
    Logger::LogError(engine::Format("[TargetManager] invalid agent type, {0}", agent.Describe()));
    return nullptr;
}
