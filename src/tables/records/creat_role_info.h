/*
 * Describes a profession for the character creation through one wide row of the "role_create"
 * table. The first columns introduce the profession and three talents, each with a picture, a
 * name, a description and a Hard number. After that each talent has a block of twelve ints: four
 * talent ids, four skill ids and four text ids. Eight fashion strings and the ids for clothes and
 * weapon close the row.
 */
#pragma once

#include "tables/record.h"

// In the blocks the first digit is the talent and the second the slot. For talent 2, slot 3 these
// are Talent2Id3 from "talent_id2_show3", Skill2Id3 from "talent_date_id2_show3" and Skill2Txt3
// from "txt2_id3". The fields Talen3Hard and Skll3Id1 have their own spelling, so code that builds
// names from the pattern has to treat them apart.
#define CREAT_ROLE_INFO_COLUMNS(column)               \
    column(int, Id, "id")                             \
    column(int, ProfessionName, "name_txt")           \
    column(int, ProfessionText, "text_id")            \
    column(int, Talent1Picture, "picture_1")          \
    column(int, Talent1Name, "talent_name1")          \
    column(int, Talent1Descirbe, "talent_descirbe_1") \
    column(uint8_t, Talent1Hard, "talent_hard_1")     \
    column(int, Talent2Picture, "picture_2")          \
    column(int, Talent2Name, "talent_name2")          \
    column(int, Talent2Descirbe, "talent_descirbe_2") \
    column(uint8_t, Talent2Hard, "talent_hard_2")     \
    column(int, Talent3Picture, "picture_3")          \
    column(int, Talent3Name, "talent_name3")          \
    column(int, Talent3Descirbe, "talent_descirbe_3") \
    column(uint8_t, Talen3Hard, "talent_hard_3")      \
    column(int, Talent1Id1, "talent_id1_show1")       \
    column(int, Talent1Id2, "talent_id1_show2")       \
    column(int, Talent1Id3, "talent_id1_show3")       \
    column(int, Talent1Id4, "talent_id1_show4")       \
    column(int, Skill1Id1, "talent_date_id1_show1")   \
    column(int, Skill1Id2, "talent_date_id1_show2")   \
    column(int, Skill1Id3, "talent_date_id1_show3")   \
    column(int, Skill1Id4, "talent_date_id1_show4")   \
    column(int, Skill1Txt1, "txt1_id1")               \
    column(int, Skill1Txt2, "txt1_id2")               \
    column(int, Skill1Txt3, "txt1_id3")               \
    column(int, Skill1Txt4, "txt1_id4")               \
    column(int, Talent2Id1, "talent_id2_show1")       \
    column(int, Talent2Id2, "talent_id2_show2")       \
    column(int, Talent2Id3, "talent_id2_show3")       \
    column(int, Talent2Id4, "talent_id2_show4")       \
    column(int, Skill2Id1, "talent_date_id2_show1")   \
    column(int, Skill2Id2, "talent_date_id2_show2")   \
    column(int, Skill2Id3, "talent_date_id2_show3")   \
    column(int, Skill2Id4, "talent_date_id2_show4")   \
    column(int, Skill2Txt1, "txt2_id1")               \
    column(int, Skill2Txt2, "txt2_id2")               \
    column(int, Skill2Txt3, "txt2_id3")               \
    column(int, Skill2Txt4, "txt2_id4")               \
    column(int, Talent3Id1, "talent_id3_show1")       \
    column(int, Talent3Id2, "talent_id3_show2")       \
    column(int, Talent3Id3, "talent_id3_show3")       \
    column(int, Talent3Id4, "talent_id3_show4")       \
    column(int, Skll3Id1, "talent_date_id3_show1")    \
    column(int, Skill3Id2, "talent_date_id3_show2")   \
    column(int, Skill3Id3, "talent_date_id3_show3")   \
    column(int, Skill3Id4, "talent_date_id3_show4")   \
    column(int, Skill3Txt1, "txt3_id1")               \
    column(int, Skill3Txt2, "txt3_id2")               \
    column(int, Skill3Txt3, "txt3_id3")               \
    column(int, Skill3Txt4, "txt3_id4")               \
    column(std::string, FashionId1, "fashion_id1")    \
    column(std::string, FashionId2, "fashion_id2")    \
    column(std::string, FashionId3, "fashion_id3")    \
    column(std::string, FashionId4, "fashion_id4")    \
    column(std::string, FashionId5, "fashion_id5")    \
    column(std::string, FashionId6, "fashion_id6")    \
    column(std::string, FashionId7, "fashion_id7")    \
    column(std::string, FashionId8, "fashion_id8")    \
    column(int, ClothesID, "modelresWQ_id")           \
    column(int, WeaponID, "modelresYF_id")

// What the character creation shows of a profession.
struct CCreatRoleInfo {
    // ProfessionName and ProfessionText are ints, numbers of texts and not strings. The FashionId
    // fields are the reverse: they are std::string, so they need converting before use as a
    // number.
    TABLE_RECORD(CCreatRoleInfo, "role_create", CREAT_ROLE_INFO_COLUMNS)
};
