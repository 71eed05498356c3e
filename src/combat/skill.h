#pragma once

#include "combat/skill_index_player.h"

// One skill of an actor's skill book.
// Unfinished.
class Skill {
 public:
    Skill(int skillId, int skillLv, int skillRuneIndex, int /*unused*/, SkillIndexPlayer index)
        : SkillId(skillId), SkillLv(skillLv), SkillRuneIndex(skillRuneIndex), ESkillIndexPlayer(index) {}

    // In the cooldown that all skills share.
    bool IsPublicdown() const { return false; }

    int SkillId;
    int SkillLv;
    int SkillRuneIndex;
    SkillIndexPlayer ESkillIndexPlayer;
};
