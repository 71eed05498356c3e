#pragma once

#include <memory>

#include "combat/skills/skill_index_player.h"

class CCTOSSkillChangeDir;

// One skill of an actor's skill book.
// Unfinished.
class Skill {
 public:
    Skill(int skillId, int skillLv, int skillRuneIndex, int /*unused*/, SkillIndexPlayer index)
        : SkillId(skillId), SkillLv(skillLv), SkillRuneIndex(skillRuneIndex), ESkillIndexPlayer(index) {}

    // In the cooldown that all skills share.
    bool IsPublicdown() const { return false; }

    std::shared_ptr<CCTOSSkillChangeDir> PlayerSkillChangeDir;
    int SkillId;
    int SkillLv;
    int SkillRuneIndex;
    SkillIndexPlayer ESkillIndexPlayer;
};
