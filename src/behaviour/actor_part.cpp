/*
 * Looks up an actor's other parts on behalf of its states, goals and actions. Nothing but the
 * reference to the actor is kept, so each getter reads what the actor holds at that moment. The
 * checks on wings and buffs follow the pointers at once and need those parts to exist.
 */
#include "behaviour/actor_part.h"

#include "actors/agent_player.h"
#include "combat/buffer_property_effect.h"
#include "combat/skills/skill_manager.h"
#include "engine/navigation/navigation_agent.h"
#include "world/scene_manager.h"

ActorPart::ActorPart(Agent& agent) : m_Agent(&agent) {}

std::shared_ptr<BaseAttribute> ActorPart::Attributes() const {
    return m_Agent->BaseAttribute();
}

std::shared_ptr<WorldState> ActorPart::Facts() const {
    return m_Agent->WorldState;
}

std::shared_ptr<GoapManager> ActorPart::Planner() const {
    return m_Agent->GoapManager;
}

std::shared_ptr<AttackManager> ActorPart::Attack() const {
    return m_Agent->AttackManager;
}

std::shared_ptr<SkillManager> ActorPart::Book() const {
    return m_Agent->SkillMng;
}

std::shared_ptr<CMainPlayerInfo> ActorPart::User() const {
    return m_Agent->SceneMng->UserInfo();
}

engine::Ref<AgentPlayer> ActorPart::Player() const {
    return engine::As<AgentPlayer>(m_Agent);
}

engine::Ref<AgentPlayer> ActorPart::AsMainPlayer() const {
    return m_Agent->SelfMainPlayer ? Player() : nullptr;
}

bool ActorPart::IsOnWings() const {
    return m_Agent->SkillMng->IsClickWing;
}

bool ActorPart::BuffsAllowMoving() const {
    return m_Agent->AttributeEffect->BuffManager->IsMove();
}

void ActorPart::RestartNavigation() const {
    auto navigation = m_Agent->NavMeshAgent;
    if (!navigation) return;
    // Switching off and on again is what makes the agent start afresh; one switch alone would not.
    navigation->SetEnabled(false);
    navigation->SetEnabled(true);
}

engine::Vector3 ActorPart::LevelDirectionTo(const engine::Vector3& point) const {
    engine::Vector3 direction = point - m_Agent->Position();
    // The height is replaced before normalizing: an offset of (3, 5, 4) and a level gaze give (3,
    // 0, 4), hence (0.6, 0, 0.8).
    direction.y = m_Agent->Forward().y;
    return direction.Normalized();
}
