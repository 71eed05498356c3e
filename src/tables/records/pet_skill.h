/*
 * Describes six pet tables as plain records. A column list names the C++ type, the member and the
 * table's column for its fields, and the struct below passes that list to TABLE_RECORD with its
 * own type name and the table name. The list is the single place where a field is declared, so a
 * new column is added there and not in the struct. The structs add no code of their own and do not
 * refer to one another; links between pets, skills and monsters are held as plain int ids.
 */
#pragma once

#include "tables/record.h"

// Five slots of three columns: the skill, its value at birth and its value for level-ups. The
// slots are separate members, not an array, so code that goes through them has to name Skill1 to
// Skill5 one by one. A sixth slot needs three more entries here, and a backslash after the present
// last one, or the macro ends early.
#define PET_SKILL_COLUMNS(column)                         \
    column(int, Id, "id")                                 \
    column(int, Skill1, "skill1")                         \
    column(int, BornSkill1Value, "bornSkill1Value")       \
    column(int, LevelupSkill1Value, "levelupSkill1Value") \
    column(int, Skill2, "skill2")                         \
    column(int, BornSkill2Value, "bornSkill2Value")       \
    column(int, LevelupSkill2Value, "levelupSkill2Value") \
    column(int, Skill3, "skill3")                         \
    column(int, BornSkill3Value, "bornSkill3Value")       \
    column(int, LevelupSkill3Value, "levelupSkill3Value") \
    column(int, Skill4, "skill4")                         \
    column(int, BornSkill4Value, "bornSkill4Value")       \
    column(int, LevelupSkill4Value, "levelupSkill4Value") \
    column(int, Skill5, "skill5")                         \
    column(int, BornSkill5Value, "bornSkill5Value")       \
    column(int, LevelupSkill5Value, "levelupSkill5Value")

// The skills that a pet is born with or learns by levels.
struct CPetSkill {
    TABLE_RECORD(CPetSkill, "pet_skill", PET_SKILL_COLUMNS)
};

// MatchSkillID is filled from the column "HighSkillID", so a search for one name does not find the
// other. SkillType and SkillCharacter are uint8_t: they hold 0 to 255, and a stream prints them as
// characters unless they are cast to int.
#define PET_LEARN_SKILL_COLUMNS(column)               \
    column(int, Id, "id")                             \
    column(int, SkillID, "SkillID")                   \
    column(int, SkillItemID, "SkillItemID")           \
    column(uint8_t, SkillType, "SkillType")           \
    column(int, MatchSkillID, "HighSkillID")          \
    column(uint8_t, SkillCharacter, "SkillCharacter") \
    column(int, IntroTextID, "IntroTextID")

// A skill that a pet can learn from an item.
struct CPetLearnSkill {
    TABLE_RECORD(CPetLearnSkill, "pet_learnSkill", PET_LEARN_SKILL_COLUMNS)
};

// The row, monster, map NPC and pet ids are all int, so the compiler does not notice when one is
// passed in place of another.
#define PET_CAPTURE_COLUMNS(column)                       \
    column(int, Id, "id")                                 \
    column(int, CreateMonsPro, "createMonsPro")           \
    column(int, PetMonsterID, "petMonsterID")             \
    column(int, PetMapNpcID, "petMapNpcID")               \
    column(int, CaptureNeedExcelID, "captureNeedExcelID") \
    column(int, CapturePro, "capturePro")                 \
    column(int, PetID, "petID")

// A creature that can be captured, by its monster id.
struct CPetCapture {
    TABLE_RECORD(CPetCapture, "pet_capture", PET_CAPTURE_COLUMNS)
};

// The star columns run from 1 to 10 with no column for 0, so code that maps a star level to a
// member must treat level 0 as a case of its own.
#define PET_COMBINE_COLUMNS(column)                   \
    column(int, Id, "id")                             \
    column(int, ActiveLevel, "activeLevel")           \
    column(int, MinQualityNeed, "minQualityNeed")     \
    column(int, MinStarLevelNeed, "minStarLevelNeed") \
    column(int, Star1TransValue, "star1TransValue")   \
    column(int, Star2TransValue, "star2TransValue")   \
    column(int, Star3TransValue, "star3TransValue")   \
    column(int, Star4TransValue, "star4TransValue")   \
    column(int, Star5TransValue, "star5TransValue")   \
    column(int, Star6TransValue, "star6TransValue")   \
    column(int, Star7TransValue, "star7TransValue")   \
    column(int, Star8TransValue, "star8TransValue")   \
    column(int, Star9TransValue, "star9TransValue")   \
    column(int, Star10TransValue, "star10TransValue")

// What combining pets needs and hands on.
struct CPetCombine {
    TABLE_RECORD(CPetCombine, "pet_combine", PET_COMBINE_COLUMNS)
};

// Four fixed steps per row; a fifth needs both a column here and a change in code that names the
// members.
#define PET_INTIMATE_COLUMNS(column)    \
    column(int, Id, "id")               \
    column(int, Intimate1, "intimate1") \
    column(int, Intimate2, "intimate2") \
    column(int, Intimate3, "intimate3") \
    column(int, Intimate4, "intimate4")

// The steps of a pet's intimacy.
struct CPetIntimate {
    TABLE_RECORD(CPetIntimate, "pet_intimate", PET_INTIMATE_COLUMNS)
};

#define PET_INTRODUCTION_COLUMNS(column) \
    column(int, Id, "id")                \
    column(int, PetID, "petID")          \
    column(int, IntroductionID, "IntroductionID")

// The introduction of a pet.
struct CPetIntroduction {
    TABLE_RECORD(CPetIntroduction, "pet_introduction", PET_INTRODUCTION_COLUMNS)
};
