#pragma once

#include "tables/kinds/skill_type.h"
#include "tables/record.h"

#define SKILL_MAIN_COLUMNS(column)                                      \
    column(int, ID, "id")                                               \
    column(uint8_t, SkillType, "skill_type")                            \
    column(int, SkillCombo, "skill_combo")                              \
    column(std::string, EffectId, "effect_id")                          \
    column(uint8_t, DisplacementTime, "DisplacementTime")               \
    column(uint8_t, DisplacementActionBegin, "DisplacementActionBegin") \
    column(uint8_t, DisplacementActionEnd, "DisplacementActionEnd")     \
    column(float, DisplacementCanPast, "DisplacementCanPast")           \
    column(float, CameraYPos, "CameraYPos")                             \
    column(uint8_t, CanBreak, "can_break")                              \
    column(float, PreCd, "pre_cd")                                      \
    column(uint16_t, LvupData, "lvup_data")                             \
    column(uint8_t, MaxLv, "max_lv")                                    \
    column(uint8_t, UnlockLv, "unlock_lv")                              \
    column(uint8_t, UnlockQuality, "unlock_quality")                    \
    column(uint16_t, PlayWeight, "play_weight")                         \
    column(int, SonSkill0, "son_skill0")                                \
    column(int, SonSkill1, "son1_skill1")                               \
    column(int, SonSkill2, "son1_skill2")                               \
    column(int, SonSkill3, "son1_skill3")                               \
    column(int, SonSkill4, "son1_skill4")                               \
    column(int, SonSkill5, "son2_skill1")                               \
    column(int, SonSkill6, "son2_skill2")                               \
    column(int, SonSkill7, "son2_skill3")                               \
    column(int, SonSkill8, "son2_skill4")

// A skill that a character can own. Which sub-skill it plays depends on its rune.
struct SSkillMain {
    TABLE_RECORD(SSkillMain, "skill_main", SKILL_MAIN_COLUMNS)

    // Whether a hit on a monster breaks the skill that it is using.
    bool IsCanBreak() const { return CanBreak == 1; }
    // When the skill's movement begins and how long it takes, in seconds; the columns hold frames at 30 per second.
    float GetMoveSkillTimeStart() const { return DisplacementActionBegin / 30.0f; }
    float GetMoveSkillMoveTime() const { return (DisplacementActionEnd - DisplacementActionBegin) / 30.0f; }
    ::SkillType GetSkillType() const { return static_cast<::SkillType>(SkillType); }
    // Whether the skill carries its caster away.
    bool IsMove() const { return SkillType == ST_Move || SkillType == ST_ReverseMove; }
};
