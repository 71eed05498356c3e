/*
 * Describes the rows behind a sub-skill's tip and those with the price of each skill level. Both
 * are plain data without methods, built from a column list that TABLE_RECORD receives with the
 * table's name.
 */
#pragma once

#include "tables/record.h"

// The fixed part of each of the five attributes is a whole number while its Up part is a float, so
// a sum of the two is a float.
#define SKILL_NAME_COLUMNS(column)           \
    column(uint16_t, Id, "id")               \
    column(int, SkillName, "skill_name")     \
    column(int, Describe, "describe")        \
    column(int, LvUpTxt1, "lv_up_txt1")      \
    column(int, LvUpTxt2, "lv_up_txt2")      \
    column(int, LvUpTxt3, "lv_up_txt3")      \
    column(int, AttrDisplay, "attr_display") \
    column(int, Att1Fixed, "att1_fixed")     \
    column(float, Att1Up, "att1_up")         \
    column(int, Att2Fixed, "att2_fixed")     \
    column(float, Att2Up, "att2_up")         \
    column(int, Att3Fixed, "att3_fixed")     \
    column(float, Att3Up, "att3_up")         \
    column(int, Att4Fixed, "att4_fixed")     \
    column(float, Att4Up, "att4_up")         \
    column(int, Att5Fixed, "att5_fixed")     \
    column(float, Att5Up, "att5_up")

// The texts and figures of a sub-skill's tip.
struct CSSkillName {
    TABLE_RECORD(CSSkillName, "skill_name", SKILL_NAME_COLUMNS)
};

#define SKILL_LV_UP_COLUMNS(column)           \
    column(int, Id, "id")                     \
    column(uint16_t, Lv, "lv")                \
    column(uint16_t, Need_lv, "need_lv")      \
    column(int, Need_money, "need_money")     \
    column(int, Need_item_id, "need_item_id") \
    column(uint16_t, Need_item_num, "need_item_num")

// The cost of a skill level; the key is the skill's level-up index * 1000 + the level.
struct CSSkillLvUp {
    // Index 12 at level 5 has the key 12005. Levels have to stay below 1000, since level 1000 of
    // index 12 would give 13000, the key of index 13 at level 0.
    TABLE_RECORD(CSSkillLvUp, "skill_lvup", SKILL_LV_UP_COLUMNS)
};
