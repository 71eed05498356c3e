/*
 * Describes the growth of characters in two tables. RoleCultivateInfo gives what a cultivation
 * stage requires, shows and grants, while RoleAttributeInfo gives basic combat values and how they
 * grow. Both are pure data: the column lists declare the members through TABLE_RECORD, and the
 * sums over level and stage are left to the code that reads the rows.
 */
#pragma once

#include "tables/record.h"

// Two groups of numbered members repeat: four pairs of skill rune name and picture, and five pairs
// of PrAttrId and PrAttNum. The two halves of a pair share a number and must be read together.
// SkillruneNum is a separate count, and there are members for at most four runes. QualityNeedAtar
// is filled from "quality_need_star", so the two names differ by more than their style.
#define ROLE_CULTIVATE_INFO_COLUMNS(column)                \
    column(int, ID, "id")                                  \
    column(uint8_t, attribute_lv, "attribute_lv")          \
    column(uint16_t, AttributeId, "attribute_id")          \
    column(int, HeadRimPng, "head_rim_png")                \
    column(int, QualityPng, "quality_png")                 \
    column(int, BasePicID, "base_pic")                     \
    column(int, QualityNeedItem, "quality_need_item")      \
    column(uint16_t, QualityItemNum, "quality_item_num")   \
    column(uint16_t, QualityNeedAtar, "quality_need_star") \
    column(uint8_t, QualityNeedLv, "quality_need_lv")      \
    column(int, TalentTxt, "talent_txt")                   \
    column(uint8_t, SkillruneNum, "skillrune_num")         \
    column(int, SkillruneName1, "skillrune_name_1")        \
    column(int, SkillrunePicture1, "skillrune_picture_1")  \
    column(int, SkillruneName2, "skillrune_name_2")        \
    column(int, SkillrunePicture2, "skillrune_picture_2")  \
    column(int, SkillruneName3, "skillrune_name_3")        \
    column(int, SkillrunePicture3, "skillrune_picture_3")  \
    column(int, SkillruneName4, "skillrune_name_4")        \
    column(int, SkillrunePicture4, "skillrune_picture_4")  \
    column(int, ProveItem, "prove_item")                   \
    column(int, ProveItemNum, "prove_item_num")            \
    column(int, PrAttrId1, "pr_attr_id1")                  \
    column(int, PrAttNum1, "pr_att_num1")                  \
    column(int, PrAttrId2, "pr_attr_id2")                  \
    column(int, PrAttNum2, "pr_att_num2")                  \
    column(int, PrAttrId3, "pr_attr_id3")                  \
    column(int, PrAttNum3, "pr_att_num3")                  \
    column(int, PrAttrId4, "pr_attr_id4")                  \
    column(int, PrAttNum4, "pr_att_num4")                  \
    column(int, PrAttrId5, "pr_attr_id5")                  \
    column(int, PrAttNum5, "pr_att_num5")                  \
    column(int, WingsId, "wings_id")

// A cultivation stage of a profession. Its rows follow one another from RoleDateInfo::CultivateId on.
struct RoleCultivateInfo {
    // The key member is spelled ID here, while RoleAttributeInfo and the other cultivation-related
    // record, RoleDateInfo, spell it Id. RoleDateInfo::CultivateId is a uint16_t, so a
    // profession's first stage must have an id of at most 65535.
    TABLE_RECORD(RoleCultivateInfo, "role_cultivate", ROLE_CULTIVATE_INFO_COLUMNS)
};

// Fifteen values come as a pair of Basics and Grow; the twelve elemental attack and defence values
// have no Grow column. Since Basics is the value at level 1, level 5 has grown four times:
// HpBasics 100 with HpGrow 2.5 gives 100 + 4 * 2.5 = 110. Grow is a float, so a sum may have a
// fraction, which is cut off when it is stored in an int. MsBasics is the one Basics member that
// is itself a float.
#define ROLE_ATTRIBUTE_INFO_COLUMNS(column) \
    column(int, Id, "id")                   \
    column(int, HpBasics, "hp_basics")      \
    column(int, MpBasics, "mp_basics")      \
    column(int, ApBasics, "ap_basics")      \
    column(int, MapBasics, "map_basics")    \
    column(int, DpBasics, "dp_basics")      \
    column(int, MdpBasics, "mdp_basics")    \
    column(int, AcBasics, "ac_basics")      \
    column(int, DhBasics, "dh_basics")      \
    column(int, AhBasics, "ah_basics")      \
    column(int, ChBasics, "ch_basics")      \
    column(int, DcBasics, "dc_basics")      \
    column(int, SbBasics, "sb_basics")      \
    column(int, PtBasics, "pt_basics")      \
    column(int, AsBasics, "as_basics")      \
    column(float, MsBasics, "ms_basics")    \
    column(int, IceAtk, "ice_atk")          \
    column(int, FireAtk, "fire_atk")        \
    column(int, ThunderAtk, "thunder_atk")  \
    column(int, WindAtk, "wind_atk")        \
    column(int, LightAtk, "light_atk")      \
    column(int, DarkAtk, "dark_atk")        \
    column(int, IceDef, "ice_def")          \
    column(int, FireDef, "fire_def")        \
    column(int, ThunderDef, "thunder_def")  \
    column(int, WindDef, "wind_def")        \
    column(int, LightDef, "light_def")      \
    column(int, DarkDef, "dark_def")        \
    column(float, HpGrow, "hp_grow")        \
    column(float, MpGrow, "mp_grow")        \
    column(float, ApGrow, "ap_grow")        \
    column(float, MapGrow, "map_grow")      \
    column(float, DpGrow, "dp_grow")        \
    column(float, MdpGrow, "mdp_grow")      \
    column(float, AcGrow, "ac_grow")        \
    column(float, DhGrow, "dh_grow")        \
    column(float, AhGrow, "ah_grow")        \
    column(float, ChGrow, "ch_grow")        \
    column(float, DcGrow, "dc_grow")        \
    column(float, SbGrow, "sb_grow")        \
    column(float, PtGrow, "pt_grow")        \
    column(float, AsGrow, "as_grow")        \
    column(float, MsGrow, "ms_grow")

// A set of attribute values at level 1 with their growth per level; monsters use them as well.
struct RoleAttributeInfo {
    TABLE_RECORD(RoleAttributeInfo, "role_attribute", ROLE_ATTRIBUTE_INFO_COLUMNS)
};
