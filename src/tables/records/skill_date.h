/*
 * Describes one use of a skill as a table row and answers questions about it. The row keeps flags,
 * enum values and target bits as plain small integers, and the short methods turn them into
 * booleans and enum types, so callers need not know the raw numbers. Whom the skill is aimed at
 * comes from PlayTarget, which also decides how targets are searched, while SecondTarget is a
 * separate bit mask. Effects, sounds and the aim zone are reached through methods defined out of
 * line.
 */
#pragma once

#include <memory>

#include "tables/kinds/camp_relation_type.h"
#include "tables/kinds/search_condition_type.h"
#include "tables/record.h"

// A declaration is enough here because the type is only named inside a shared_ptr return type;
// code that uses the returned zone's members must include its header.
struct CSkillScope;

// The five groups of Cartridge, DamageId and BornDelay belong together by their number, so a
// change to one group's shape has to be made in all five.
#define SKILL_DATE_COLUMNS(column)                       \
    column(uint16_t, Id, "id")                           \
    column(int, SkillNameId, "skill_name_id")            \
    column(uint16_t, Icon, "icon")                       \
    column(std::string, PlayAction, "play_action")       \
    column(uint16_t, PlayTime, "play_time")              \
    column(uint16_t, TallyEffect1, "tally_effect1")      \
    column(uint16_t, TallyEffect2, "tally_effect2")      \
    column(uint16_t, TallyEffect3, "tally_effect3")      \
    column(uint16_t, TallySound1, "tally_sound1")        \
    column(uint16_t, TallySound2, "tally_sound2")        \
    column(uint8_t, PlayDirection, "play_direction")     \
    column(uint8_t, NeedTarget, "need_target")           \
    column(uint8_t, PlayTarget, "play_target")           \
    column(uint8_t, SecondTarget, "second_target")       \
    column(float, BackCd, "back_cd")                     \
    column(uint8_t, HaloRadius, "halo_radius")           \
    column(uint8_t, ReticentRelease, "reticent_release") \
    column(int, MpNeed, "mp_need")                       \
    column(uint16_t, MpNeedLv, "mp_needLv")              \
    column(float, PlayDistance, "play_distance")         \
    column(int, ShowScope, "show_scope")                 \
    column(uint8_t, PerfectDistance, "perfect_distance") \
    column(uint8_t, SkillAggro, "skill_aggro")           \
    column(int, Cartridge1, "cartridge_1")               \
    column(int, DamageId1, "damage_id_1")                \
    column(float, BornDelay1, "born_delay_1")            \
    column(int, Cartridge2, "cartridge_2")               \
    column(int, DamageId2, "damage_id_2")                \
    column(float, BornDelay2, "born_delay_2")            \
    column(int, Cartridge3, "cartridge_3")               \
    column(int, DamageId3, "damage_id_3")                \
    column(float, BornDelay3, "born_delay_3")            \
    column(int, Cartridge4, "cartridge_4")               \
    column(int, DamageId4, "damage_id_4")                \
    column(float, BornDelay4, "born_delay_4")            \
    column(int, Cartridge5, "cartridge_5")               \
    column(int, DamageId5, "damage_id_5")                \
    column(float, BornDelay5, "born_delay_5")            \
    column(int, AngerPlus, "anger_plus")                 \
    column(int, SkillMonsterID, "skill_monsterID")

// What happens when a skill is used with one of its runes: animation, costs, targets, bullets.
struct SSkillDate {
    TABLE_RECORD(SSkillDate, "skill_date", SKILL_DATE_COLUMNS)

    // Bits of SecondTarget.
    enum ETargetType { TypeNone = 0, TypeSelf = 1, TypeFriendTeam = 2, TypeOtherAllied = 128 };

    bool IsChangeAngle() const { return PlayDirection == 1; }
    // Whether silence keeps the skill from being used.
    bool IsReleaseSkill() const { return ReticentRelease == 2; }
    // The cast does not check the number, so a PlayTarget outside the enum's named values passes
    // through as it is.
    CampRelationType GetSkillRelationType() const { return static_cast<CampRelationType>(PlayTarget); }
    // Allies are chosen by their health, enemies by their distance.
    ESearchConditionType GetSearchConditionType() const {
        // Only Allied selects the search by health; every other relation, including a number that
        // the enum does not name, falls through to distance.
        return GetSkillRelationType() == CampRelationType::Allied ? ESearchConditionType::TypeHP
                                                                  : ESearchConditionType::TypeDistance;
    }
    // Tests one bit of the mask. With SecondTarget 3, TypeSelf (3 & 1) and TypeFriendTeam (3 & 2)
    // are both true and TypeOtherAllied (3 & 128) is false. TypeNone is 0 and so gives false for
    // every mask.
    bool IsFriendTargetType(ETargetType type) const { return (SecondTarget & type) != 0; }
    // One of the two bits is enough: 1, 2 and 3 all give true, 128 alone gives false.
    bool IsFriendAndSelfTargetType() const { return (SecondTarget & (TypeSelf | TypeFriendTeam)) != 0; }
    // The effect or the sound that replaces one of the animation, by its number there; 0 for nothing.
    int GetEffectID(int Index) const;
    // Sounds have the indexes 0 and 1, effects 0 to 2; another index is logged as an error and
    // gives 0.
    int GetAudioID(int Index) const;
    // Null when the skill has no aim zone.
    std::shared_ptr<CSkillScope> GetSkillScope() const;
    // Whether the skill summons a creature, and whether it is this one.
    bool IsNumenBySkill() const { return SkillMonsterID != 0; }
    // For a skill without a creature SkillMonsterID is 0, so an argument of 0 matches it too;
    // IsNumenBySkill tells the two cases apart.
    bool IsCurrentSkillMonster(int monsterID) const { return monsterID == SkillMonsterID; }
};
