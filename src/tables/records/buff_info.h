/*
 * Turns rows of the "skill_buff" table into CBuffInfo records. A row brings together the buff's
 * timing, up to five attribute changes, its level and cover rules, the effect to draw and the icon
 * to show. BuffTitle and BuffTxt are ints, so the row holds numbers for the texts and not the
 * texts.
 */
#pragma once

#include "tables/record.h"

// Each attribute change takes three columns: the attribute, its number and an UpGet value. UpGet
// is signed and may go down to -32768. AttributeMod5 is a uint8_t while the first four are ints:
// 300 fits in those, but narrowed to the fifth it becomes 44.
#define BUFF_INFO_COLUMNS(column)                        \
    column(uint16_t, Id, "id")                           \
    column(uint8_t, BuffType, "buff_type")               \
    column(uint8_t, DeathDis, "death_dis")               \
    column(uint8_t, HitOdds, "hit_odds")                 \
    column(float, LastTime, "last_time")                 \
    column(uint8_t, DotInterval, "dot_interval")         \
    column(uint8_t, KeepType, "keepType")                \
    column(uint16_t, DotNum, "dot_num")                  \
    column(uint16_t, LvUpGet, "lv_up_get")               \
    column(int, AttributeMod1, "attribute_mod1")         \
    column(int, Mod1Num, "mod1_num")                     \
    column(int16_t, Mod1UpGet, "mod1_up_get")            \
    column(int, AttributeMod2, "attribute_mod2")         \
    column(int, Mod2Num, "mod2_num")                     \
    column(int16_t, Mod2UpGet, "mod2_up_get")            \
    column(int, AttributeMod3, "attribute_mod3")         \
    column(int, Mod3Num, "mod3_num")                     \
    column(int16_t, Mod3UpGet, "mod3_up_get")            \
    column(int, AttributeMod4, "attribute_mod4")         \
    column(int, Mod4Num, "mod4_num")                     \
    column(int16_t, Mod4UpGet, "mod4_up_get")            \
    column(uint8_t, AttributeMod5, "attribute_mod5")     \
    column(int, Mod5Num, "mod5_num")                     \
    column(int16_t, Mod5UpGet, "mod5_up_get")            \
    column(uint8_t, DisappearRule, "disappear_rule")     \
    column(uint8_t, BuffLevel, "buff_Level")             \
    column(uint8_t, BuffMaxLevel, "buff_MaxLevel")       \
    column(uint8_t, CoverRule, "cover_rule")             \
    column(uint16_t, EffectId, "effect_id")              \
    column(uint8_t, EffectDeath, "effect_death")         \
    column(uint16_t, EffectPlace, "effect_place")        \
    column(uint8_t, EffectRelevance, "effect_relevance") \
    column(uint8_t, BuffHarmful, "buff_harmful")         \
    column(uint8_t, BuffPet, "buff_pet")                 \
    column(uint8_t, UIShow, "UI_show")                   \
    column(uint16_t, BuffIcon, "buff_icon")              \
    column(int, BuffTitle, "buff_title")                 \
    column(int, BuffTxt, "buff_txt")                     \
    column(uint8_t, BuffOffline, "buff_offline")

// How a buff shows and what it does; who carries it is the server's business.
struct CBuffInfo {
    // LastTime can hold a fraction such as 2.5, while DotInterval holds whole numbers from 0 to
    // 255.
    TABLE_RECORD(CBuffInfo, "skill_buff", BUFF_INFO_COLUMNS)
};
