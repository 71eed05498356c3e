#pragma once

#include <memory>

#include "engine/base/ref.h"
#include "engine/maths/vectors.h"

class Agent;
class AgentPlayer;
class AttackManager;
class BaseAttribute;
class CMainPlayerInfo;
class GoapManager;
class SkillManager;
class WorldState;

// The base of states, goals and actions: the way to the other parts of their actor. The parts are asked for anew each
// time, since any call may end the actor's life or begin its next; once the actor is destroyed, asking throws.
class ActorPart {
 protected:
    explicit ActorPart(Agent& agent);

    std::shared_ptr<BaseAttribute> Attributes() const;
    std::shared_ptr<WorldState> Facts() const;
    std::shared_ptr<GoapManager> Planner() const;
    std::shared_ptr<AttackManager> Attack() const;
    std::shared_ptr<SkillManager> Book() const;
    std::shared_ptr<CMainPlayerInfo> User() const;
    // Null for other actors.
    engine::Ref<AgentPlayer> Player() const;
    engine::Ref<AgentPlayer> AsMainPlayer() const;

    // The direction is as steep as the actor looks, whatever the height of the point.
    engine::Vector3 LevelDirectionTo(const engine::Vector3& point) const;
    bool IsOnWings() const;
    bool BuffsAllowMoving() const;
    // The navigation agent finds its place afresh, and has no path any more.
    void RestartNavigation() const;

    engine::Ref<Agent> m_Agent;
};
