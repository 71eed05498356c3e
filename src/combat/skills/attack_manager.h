#pragma once

#include <cstdint>
#include <memory>

#include "engine/base/enum_names.h"
#include "engine/base/ref.h"

class Agent;
class Skill;

// How an actor attacks.
// Unfinished.
class AttackManager {
 public:
    // Unfinished.
    NAMED_ENUM(EAttackState, TypeAutoAttack = 4);

    explicit AttackManager(Agent& /*agent*/) {}

    // A bullet that the server orders, to a point on the ground.
    void JewelFireBullet(uint32_t /*roleId*/, int /*skillId*/, int /*bulletId*/, float /*fx*/, float /*fz*/) {}
    bool GetCurrentAttackState(EAttackState /*state*/) const { return false; }

    engine::Ref<Agent> CurrentTarget;
    // The current one, or null.
    std::shared_ptr<::Skill> Skill;
    int SubSkillID = 0;
    bool m_isAutoFight = false;
};
