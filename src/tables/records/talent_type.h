/*
 * Describes three tables that belong together: lines of talents, the talents and the levels of a
 * talent. The rows refer to each other by number only: a line has members for fifteen talent ids,
 * and a level row carries the TalentId it belongs to. The records hold data and do not check these
 * links, so code that follows one has to be ready for an id without a row.
 */
#pragma once

#include "tables/record.h"

// The numbered columns are separate members, not an array: four skill ids, fifteen talent ids and
// five attributes, each with a value of its own, so TalentAttr3 goes with TalentAttr3Value. Code
// that wants them all has to name each one, and one more slot needs a new entry here.
#define TALENT_TYPE_COLUMNS(column)                     \
    column(int, TalentType, "talent_type")              \
    column(uint8_t, NendLevel, "nend_level")            \
    column(int, TypePicture, "type_picture")            \
    column(int, TalentIcon, "talent_icon")              \
    column(int, TypeName, "type_name")                  \
    column(int, TypeDescribe, "type_describe")          \
    column(int, UsetypeDescribe, "usetype_describe")    \
    column(int, TalentIdSkill1, "talent_id_skill1")     \
    column(int, TalentIdSkill2, "talent_id_skill2")     \
    column(int, TalentIdSkill3, "talent_id_skill3")     \
    column(int, TalentIdSkill4, "talent_id_skill4")     \
    column(int, TalentId1, "talent_id1")                \
    column(int, TalentId2, "talent_id2")                \
    column(int, TalentId3, "talent_id3")                \
    column(int, TalentId4, "talent_id4")                \
    column(int, TalentId5, "talent_id5")                \
    column(int, TalentId6, "talent_id6")                \
    column(int, TalentId7, "talent_id7")                \
    column(int, TalentId8, "talent_id8")                \
    column(int, TalentId9, "talent_id9")                \
    column(int, TalentId10, "talent_id10")              \
    column(int, TalentId11, "talent_id11")              \
    column(int, TalentId12, "talent_id12")              \
    column(int, TalentId13, "talent_id13")              \
    column(int, TalentId14, "talent_id14")              \
    column(int, TalentId15, "talent_id15")              \
    column(int, TalentAttr1, "talent_attr1")            \
    column(int, TalentAttr1Value, "talent_attr1_value") \
    column(int, TalentAttr2, "talent_attr2")            \
    column(int, TalentAttr2Value, "talent_attr2_value") \
    column(int, TalentAttr3, "talent_attr3")            \
    column(int, TalentAttr3Value, "talent_attr3_value") \
    column(int, TalentAttr4, "talent_attr4")            \
    column(int, TalentAttr4Value, "talent_attr4_value") \
    column(int, TalentAttr5, "talent_attr5")            \
    column(int, TalentAttr5Value, "talent_attr5_value")

// A line of talents.
struct CTalentType {
    TABLE_RECORD(CTalentType, "skill_talent_type", TALENT_TYPE_COLUMNS)
};

// TalentLevelMax has the same type as TalentLevel in the level table, so both end at 255 and
// compare without loss. TalentTypeNum is wider and reaches 65535.
#define TALENT_SKILL_COLUMNS(column)                     \
    column(int, TalentId, "talent_id")                   \
    column(int, TalentName, "talent_name")               \
    column(int, TalentDescribe, "talent_describe")       \
    column(int, TalentPicture, "talent_picture")         \
    column(int, TalentPlace, "talent_place")             \
    column(uint8_t, TalentSkilltype, "talent_skilltype") \
    column(int, Value, "value")                          \
    column(uint8_t, TalentLevelMax, "talent_level_max")  \
    column(uint8_t, NendLevel, "nend_level")             \
    column(int, Describe1, "describe1")                  \
    column(uint8_t, NendAttribute, "nend_attribute")     \
    column(int, Describe2, "describe2")                  \
    column(uint16_t, TalentTypeNum, "talent_type_num")   \
    column(int, Describe3, "describe3")                  \
    column(int, NendTalent1, "nend_talent1")             \
    column(uint8_t, Talent1Level, "talent1_level")       \
    column(int, Describe4, "describe4")

// A talent.
struct CTalentSkill {
    TABLE_RECORD(CTalentSkill, "skill_talent", TALENT_SKILL_COLUMNS)
};

// TalentId repeats in the rows of a talent with several levels, so it takes TalentId and
// TalentLevel together to tell such rows apart. The capital letter in `attr1_Value` is part of the
// column's name; `talent_attr1_value` has none.
#define TALENT_LEVEL_COLUMNS(column)             \
    column(int, Id, "id")                        \
    column(int, TalentId, "talent_id")           \
    column(uint8_t, TalentLevel, "talent_level") \
    column(uint8_t, CostNum, "cost_num")         \
    column(int, Attr1, "attr1")                  \
    column(int, Attr1Value, "attr1_Value")

// A level of a talent.
struct CTalentLevel {
    TABLE_RECORD(CTalentLevel, "skill_talent_level", TALENT_LEVEL_COLUMNS)
};
