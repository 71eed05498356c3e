#pragma once

#include <memory>

#include "engine/maths/vectors.h"
#include "world/base_attribute.h"

class Agent;
class Skill;

// An actor's skill book.
// Unfinished.
class SkillManager {
 public:
    void InerruptSkill() {}
    void SetMatchConditionSkill(int /*skillId*/, int /*subSkillId*/) {}
    int SetDesiredSkillIndex(int /*skillId*/) { return -1; }
    void SetManualSelectPosition(int /*skillId*/, const engine::Vector3& /*position*/, bool /*state*/) {}
    void SetManualSelectDistance(int /*skillId*/, float /*distance*/, bool /*fromServer*/) {}
    void CreateSkillList(const SkillList& /*skills*/) {}
    std::shared_ptr<Skill> GetSkill(int /*index*/) const { return nullptr; }
    void ClearData(bool /*all*/) {}

    int LastSkillIndex = -1;
    int DesiredSkillIndex = -1;
    // How the last hit moves the actor.
    engine::Vector3 DirectionHit;
    float MoveSpeed = 0;
    float HitDuration = 0;
    float HitAnimationDirection = 0;
    float GrabTime = 0;
    bool IsClickWing = false;
};

// Unfinished.
class SkillManagerFactory {
 public:
    // Null for actors without skills.
    static std::shared_ptr<SkillManager> Create(Agent& /*agent*/) { return nullptr; }
};
