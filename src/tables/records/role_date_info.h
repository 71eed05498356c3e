/*
 * Describes the "role_date" table, with one record type for the player professions. The column
 * list declares the members, and GetSkillList collects some of the skill columns into one ordered
 * list. PROFESSION_ID numbers the professions from 1 to 4, so 0 names none of them. Cultivation
 * stages are not stored here: CultivateId gives the first one and MaxCultivate their limit.
 */
#pragma once

#include "tables/record.h"

// Skills, talents and equipment are numbered single members, so code that goes through them must
// name them. The birth point has an X and a Z but no Y, so its height is not part of the row.
// CuirassModelID and WeaponModelID are filled from "zb_res" and "wq_res", so a search by member
// name does not lead to the columns.
#define ROLE_DATE_INFO_COLUMNS(column)              \
    column(uint8_t, Id, "profession_id")            \
    column(int, NameTxt, "name_txt")                \
    column(int, HeroStory, "hero_story")            \
    column(int, Text_id, "text_id")                 \
    column(uint16_t, CultivateId, "cultivate_id")   \
    column(uint8_t, MaxCultivate, "max_cultivate")  \
    column(uint8_t, BronCamp, "bron_camp")          \
    column(uint8_t, BronAi, "bron_ai")              \
    column(float, JudgeWidth, "judge_width")        \
    column(float, JudgeLength, "judge_length")      \
    column(int, RoleRes, "role_res")                \
    column(int, HeadRes, "head_res")                \
    column(int, BodyRes, "body_res")                \
    column(uint16_t, DropPoint, "drop_point")       \
    column(int, SkillCommon1, "skill_common_1")     \
    column(int, SkillCommon2, "skill_common_2")     \
    column(int, SkillCommon3, "skill_common_3")     \
    column(int, SkillCommon4, "skill_common_4")     \
    column(int, SkillUnique, "skill_unique")        \
    column(int, SkillId1, "skill_id1")              \
    column(int, SkillId2, "skill_id2")              \
    column(int, SkillId3, "skill_id3")              \
    column(int, SkillId4, "skill_id4")              \
    column(int, SkillId5, "skill_id5")              \
    column(int, SkillId6, "skill_id6")              \
    column(int, SkillId7, "skill_id7")              \
    column(int, SkillId8, "skill_id8")              \
    column(int, SkillId9, "skill_id9")              \
    column(int, SkillId10, "skill_id10")            \
    column(int, TransformID, "transformID")         \
    column(int, TransformBackID, "transformBackID") \
    column(int, Long1, "long1")                     \
    column(int, Long2, "long2")                     \
    column(int, Long3, "long3")                     \
    column(int, Long4, "long4")                     \
    column(int, Long5, "long5")                     \
    column(int, Long6, "long6")                     \
    column(int, Long7, "long7")                     \
    column(int, Long8, "long8")                     \
    column(uint8_t, TalentType1, "talent_type1")    \
    column(uint8_t, TalentType2, "talent_type2")    \
    column(uint8_t, TalentType3, "talent_type3")    \
    column(int, Wing, "wing")                       \
    column(int, Equip1, "equip1")                   \
    column(int, Equip2, "equip2")                   \
    column(int, Equip3, "equip3")                   \
    column(int, Equip4, "equip4")                   \
    column(int, Equip5, "equip5")                   \
    column(int, Equip6, "equip6")                   \
    column(int, Equip7, "equip7")                   \
    column(int, Equip8, "equip8")                   \
    column(float, MinAtkrange, "min_atkrange")      \
    column(float, MaxAtkrange, "max_atkrange")      \
    column(float, BornPointX, "born_point_x")       \
    column(float, BornPointZ, "born_point_z")       \
    column(uint16_t, MountRes, "mount_res")         \
    column(uint16_t, CuirassModelID, "zb_res")      \
    column(uint16_t, WeaponModelID, "wq_res")

// A player profession: texts, model, skills, talents and the look without equipment.
struct RoleDateInfo {
    TABLE_RECORD(RoleDateInfo, "role_date", ROLE_DATE_INFO_COLUMNS)

    enum PROFESSION_ID { ASSASSIN = 1, FEILIBA, WARDRAGONWHITE, LOLI };

    // The order is part of the result: SkillUnique stands fourth, between SkillId3 and SkillId4,
    // so from there on a skill's number and its place in the list differ. SkillCommon1 to
    // SkillCommon4, SkillId9 and SkillId10 are not included, so code that needs them must read the
    // members. The list is built anew on each call.
    std::vector<int> GetSkillList() const {
        return UsedIds({SkillId1, SkillId2, SkillId3, SkillUnique, SkillId4, SkillId5, SkillId6, SkillId7, SkillId8});
    }
};
