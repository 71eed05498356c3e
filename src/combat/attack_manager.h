/*
 * Keeps an actor's current target, a sub-skill number and an auto-fight flag as public fields,
 * with no check on what is stored.
 */
#pragma once

#include "engine/base/enum_names.h"
#include "engine/base/ref.h"

class Agent;

// How an actor attacks.
// Unfinished.
class AttackManager {
 public:
    // Unfinished.
    NAMED_ENUM(EAttackState, TypeAutoAttack = 4);

    explicit AttackManager(Agent& /*agent*/) {}

    bool GetCurrentAttackState(EAttackState /*state*/) const { return false; }

    engine::Ref<Agent> CurrentTarget;
    int SubSkillID = 0;
    bool m_isAutoFight = false;
};
