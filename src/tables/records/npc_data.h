/*
 * Describes an NPC row and an effect row as plain data, with no methods of their own. TABLE_RECORD
 * makes the fields from the column lists.
 */
#pragma once

#include "tables/record.h"

// Skills come in pairs of an id and a level: the born skill first, then seven numbered ones.
// Levels are uint8_t and stop at 255, while the ids are ints. ReactOnHit is a real bool, unlike
// the flags in MonsterInfo, which are numbers compared with 1. MoveSpeed and RotationSpeed can
// hold fractions, but SearchRange and ChaseRange hold whole numbers only.
#define NPC_DATA_COLUMNS(column)        \
    column(int, IDNPC, "")              \
    column(std::string, PrefabName, "") \
    column(int, IDName, "")             \
    column(int, IDIntro, "")            \
    column(uint8_t, NpcLevel, "")       \
    column(uint8_t, BigType, "")        \
    column(uint8_t, SubType, "")        \
    column(uint16_t, SearchRange, "")   \
    column(uint16_t, ChaseRange, "")    \
    column(float, MoveSpeed, "")        \
    column(float, RotationSpeed, "")    \
    column(bool, ReactOnHit, "")        \
    column(int, HPmax, "")              \
    column(int, AtkValue, "")           \
    column(int, DefValue, "")           \
    column(int, HItRate, "")            \
    column(int, DogRate, "")            \
    column(int, LuckHitLevel, "")       \
    column(float, LuckHitValue, "")     \
    column(int, LuckHitAnt, "")         \
    column(int, IDBornSkill, "")        \
    column(uint8_t, BornSkillLevel, "") \
    column(int, IDSkill1, "")           \
    column(uint8_t, SkillLevel1, "")    \
    column(int, IDSkill2, "")           \
    column(uint8_t, SkillLevel2, "")    \
    column(int, IDSkill3, "")           \
    column(uint8_t, SkillLevel3, "")    \
    column(int, IDSkill4, "")           \
    column(uint8_t, SkillLevel4, "")    \
    column(int, IDSkill5, "")           \
    column(uint8_t, SkillLevel5, "")    \
    column(int, IDSkill6, "")           \
    column(uint8_t, SkillLevel6, "")    \
    column(int, IDSkill7, "")           \
    column(uint8_t, SkillLevel7, "")    \
    column(float, ExpRate, "")          \
    column(int, DropPack, "")           \
    column(float, DropRate, "")

// These two classes have no table with a file: scripts can make rows of them, and find none.
struct SNPCData {
    TABLE_RECORD(SNPCData, "NpcData", NPC_DATA_COLUMNS)
};

// CalcType is signed and runs from -128 to 127. An int8_t is usually a character type, so convert
// it to int before writing it to a stream.
#define EFFECT_DATA_COLUMNS(column) \
    column(int, EffectID, "")       \
    column(int8_t, CalcType, "")    \
    column(int, MaxLevel, "")       \
    column(float, Param, "")        \
    column(uint16_t, EffectNo, "")

struct SEffectData {
    TABLE_RECORD(SEffectData, "EffectData", EFFECT_DATA_COLUMNS)
};
