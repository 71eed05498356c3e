/*
 * Describes two tables, one for the kinds of spawned objects and one for the parts that a humanoid
 * monster wears. The column lists feed TABLE_RECORD, which makes the fields that the methods read,
 * so those fields are declared in the lists and nowhere else. The methods turn raw cells into
 * answers: broke_act becomes a monster state, the fly columns become the flight after a deadly
 * hit, and four act columns say which hit reactions the monster shows. The yes or no methods count
 * a cell as set only when it is exactly 1.
 */
#pragma once

#include "engine/base/enum_names.h"
#include "tables/kinds/hit_effect.h"
#include "tables/kinds/monster_hud.h"
#include "tables/record.h"

// Several members are named differently from their column, so search for both names: HitRetreat
// belongs to repel_act, HitFlySky to floating_act, HitFlight to fly_act and MonsterType to
// hp_head. The types limit what a cell can hold: BronLv goes up to 65535, while Category and the
// other uint8_t members stop at 255.
#define MONSTER_INFO_COLUMNS(column)                          \
    column(int, Id, "id")                                     \
    column(std::string, NpcCreateName, "npc_createName")      \
    column(uint8_t, Category, "category")                     \
    column(uint8_t, NPCHead, "NPC_head")                      \
    column(int, BossType, "BossType")                         \
    column(uint8_t, BornEffect, "born_effect")                \
    column(uint8_t, BronAi, "bron_ai")                        \
    column(uint8_t, summonFormationPos, "summonFormationPos") \
    column(int, AttributeId, "attribute_id")                  \
    column(uint16_t, BronLv, "bron_lv")                       \
    column(int, ShapeShiftingId, "shapeShifting_id")          \
    column(uint16_t, DeadExp, "dead_exp")                     \
    column(uint8_t, DeadNavMesh, "dead_NavMesh")              \
    column(uint8_t, HpKey, "hp_key")                          \
    column(int, ValueHp, "value_hp")                          \
    column(uint8_t, MonsterType, "hp_head")                   \
    column(uint8_t, IsShowHp, "hp_head_show")                 \
    column(uint8_t, SelectedShow, "selected_show")            \
    column(int, effectIDAlwaysShow, "effectID_alwaysShow")    \
    column(int, RoleRes, "role_res")                          \
    column(int, RoleSuitId, "role_suitId")                    \
    column(int, BodyRes, "body_res")                          \
    column(uint16_t, BossCamera, "boss_camera")               \
    column(uint16_t, BossDie, "boss_die")                     \
    column(uint8_t, broke_act, "broke_act")                   \
    column(uint8_t, HitStraight, "hit_act")                   \
    column(uint8_t, HitRetreat, "repel_act")                  \
    column(uint8_t, HitFlySky, "floating_act")                \
    column(uint8_t, HitFlight, "fly_act")                     \
    column(uint8_t, DeadFly, "dead_fly")                      \
    column(float, FlySpeed, "fly_speed")                      \
    column(float, FlyMin, "fly_min")                          \
    column(float, FlyMax, "fly_max")                          \
    column(uint16_t, HitConstant, "Pa_body")                  \
    column(int, HandRes, "hand_res")                          \
    column(int, SkillCommon1, "skill_common1")                \
    column(int, SkillCommon2, "skill_common2")                \
    column(int, SkillCommon3, "skill_common3")                \
    column(int, SkillCommon4, "skill_common4")                \
    column(int, SkillId1, "skill_id1")                        \
    column(int, SkillId2, "skill_id2")                        \
    column(int, SkillId3, "skill_id3")                        \
    column(int, SkillId4, "skill_id4")                        \
    column(int, SkillId5, "skill_id5")                        \
    column(int, SkillId6, "skill_id6")                        \
    column(float, Dmset, "dmset")                             \
    column(int, DropItem0, "dropItem0")                       \
    column(int, DropItem1, "dropItem1")                       \
    column(int, DropItem2, "dropItem2")                       \
    column(int, DropItem3, "dropItem3")                       \
    column(int, DropItem4, "dropItem4")                       \
    column(int, DropItem5, "dropItem5")                       \
    column(int, EleType, "ele_type")                          \
    column(int, LevelDecline, "level_decline")

// A kind of world object that the servers spawn: monsters, but also NPCs, doors and item boxes.
struct MonsterInfo {
    // GetMonsterState casts broke_act straight to the enum, so the numbers in the table follow its
    // order: 0 is TypeNone, 1 TypeSmallMonster and 2 TypeBoss. Putting a new state between them
    // would change the meaning of existing rows.
    TABLE_RECORD(MonsterInfo, "monster", MONSTER_INFO_COLUMNS)

    NAMED_ENUM(EMonsterState, TypeNone, TypeSmallMonster, TypeBoss);
    // Counts from 1, so TypeNotPlay is 2 and TypePlayCamera is 3, and a cell of 0 equals none of
    // them.
    NAMED_ENUM(EPlayEffectType, TypePlay = 1, TypeNotPlay, TypePlayCamera);
    // Counts from 0, so here 1 is the second name, unlike in the enum above.
    NAMED_ENUM(EIsShowSelectEffectType, TypeNormal, TypeShow);
    // Runs from 0 to 4 in this order. TypeNone is also a name in EMonsterState, so write the
    // enum's name in front of it.
    NAMED_ENUM(EMonsterHpKeyState, TypeNone, TypeNpcType, TypeYeWaiMonster, TypeFuBenMonster, TypeHide);

    // Hits break the skills of small monsters only.
    EMonsterState GetMonsterState() const { return static_cast<EMonsterState>(broke_act); }
    // Whether a deadly hit knocks the monster away.
    bool IsDeadHitFly() const { return DeadFly == 1; }
    // How long that flight takes, in seconds; another distance each time.
    float GetDeadHitFlyDistance() const;
    // Whether an NPC turns to the player.
    bool IsRotation() const { return NPCHead == 1; }
    // Whether the monster shows this reaction to a hit.
    bool IsTriggerHitEffect(ENUM_HIT_EFFECT type) const;
};

// Two headers contain a blank, "Hair color" and "Equipment component", which a member name cannot,
// hence HairColor and Equip. The parts are unsigned, so a negative number cannot mark a part that
// is left alone; 0 does that.
#define MONSTER_SUIT_COLUMNS(column)               \
    column(int, Id, "id")                          \
    column(uint16_t, Face, "Face")                 \
    column(uint16_t, Hair, "Hair")                 \
    column(uint16_t, HairColor, "Hair color")      \
    column(uint16_t, Equip, "Equipment component") \
    column(uint16_t, Arms, "arms")                 \
    column(uint16_t, Wing, "Wing")

// The parts that dress a humanoid monster; 0 leaves a part as it is.
struct CMonsterSuit {
    TABLE_RECORD(CMonsterSuit, "monster_suit", MONSTER_SUIT_COLUMNS)
};
