/*
 * Describes one row of the damage table as a flat set of members. The attack figures come first as
 * pairs of a value and its growth, then two runs of five attribute slots, one with the suffix Att
 * and one with Acc, then the revise columns and the buff ids. The struct has no methods of its
 * own: it only hands the column list to TABLE_RECORD, and whoever reads a row combines the
 * figures.
 */
#pragma once

#include "tables/record.h"

// Each attribute slot takes three neighbouring entries: an integer attribute, its float value and
// that value's growth, as in Attribute1Att, Value1Att and LvUpValue1Att. The slots are separate
// members rather than an array, so code that walks them has to name each one, and a sixth slot
// needs three new entries here plus changes in that code. Every line but the last must end in a
// backslash, and a // comment inside the list would swallow the entries after it. The buff ids are
// 16 bits wide, so an id above 65535 does not fit.
#define SKILL_DATA_DAMAGE_COLUMNS(column)                \
    column(int, Id, "id")                                \
    column(uint8_t, AttType, "att_type")                 \
    column(uint8_t, AttributeType, "attribute_type")     \
    column(uint8_t, AttributeSwitch, "attribute_switch") \
    column(uint8_t, PabodyData, "Pabody_data")           \
    column(float, AtkRatio, "atk_ratio")                 \
    column(float, LvupAtkRatio, "lvup_atk_ratio")        \
    column(float, AtkAtt, "atk_att")                     \
    column(float, LvupAtkAtt, "lvup_atk_att")            \
    column(int, Attribute1Att, "attribute1_att")         \
    column(float, Value1Att, "value1_att")               \
    column(float, LvUpValue1Att, "lv_up_value1_att")     \
    column(int, Attribute2Att, "attribute2_att")         \
    column(float, Value2Att, "value2_att")               \
    column(float, LvUpValue2Att, "lv_up_value2_att")     \
    column(int, Attribute3Att, "attribute3_att")         \
    column(float, Value3Att, "value3_att")               \
    column(float, LvUpValue3Att, "lv_up_value3_att")     \
    column(int, Attribute4Att, "attribute4_att")         \
    column(float, Value4Att, "value4_att")               \
    column(float, LvUpValue4Att, "lv_up_value4_att")     \
    column(int, Attribute5Att, "attribute5_att")         \
    column(float, Value5Att, "value5_att")               \
    column(float, LvUpValue5Att, "lv_up_value5_att")     \
    column(int, Attribute1Acc, "attribute1_acc")         \
    column(float, Value1Acc, "value1_acc")               \
    column(float, LvUpValue1Acc, "lv_up_value1_acc")     \
    column(int, Attribute2Acc, "attribute2_acc")         \
    column(float, Value2Acc, "value2_acc")               \
    column(float, LvUpValue2Acc, "lv_up_value2_acc")     \
    column(int, Attribute3Acc, "attribute3_acc")         \
    column(float, Value3Acc, "value3_acc")               \
    column(float, LvUpValue3Acc, "lv_up_value3_acc")     \
    column(int, Attribute4Acc, "attribute4_acc")         \
    column(float, Value4Acc, "value4_acc")               \
    column(float, LvUpValue4Acc, "lv_up_value4_acc")     \
    column(int, Attribute5Acc, "attribute5_acc")         \
    column(float, Value5Acc, "value5_acc")               \
    column(float, LvUpValue5Acc, "lv_up_value5_acc")     \
    column(uint8_t, AhRevise, "ah_revise")               \
    column(uint8_t, AcRevise, "ac_revise")               \
    column(uint8_t, SbRevise, "sb_revise")               \
    column(uint8_t, PtRevise, "pt_revise")               \
    column(uint16_t, BuffId1, "buff_id1")                \
    column(uint16_t, BuffId2, "buff_id2")                \
    column(uint16_t, BuffId3, "buff_id3")                \
    column(uint16_t, BuffId4, "buff_id4")                \
    column(uint16_t, BuffId5, "buff_id5")                \
    column(float, SkillFly, "skill_fly")

// A kind of hit: its element, its multipliers with their growth per skill level, and the attributes that it corrects.
struct SSkillDataDamage {
    TABLE_RECORD(SSkillDataDamage, "skill_dmg", SKILL_DATA_DAMAGE_COLUMNS)
};
