/*
 * Holds the data for advice on how a player can grow stronger: the figures to compare a player
 * with, the activities to suggest and the divisions that group them. The three records are
 * independent structs without methods; each is a column list handed to TABLE_RECORD with its
 * table's name. Any comparison or grouping is left to the code that reads the rows.
 */
#pragma once

#include "tables/record.h"

// The entries run by subject: equipment, gems, enchanting, crafting, skills, pets, mounts and the
// rest. The quoted column names mix several spellings, such as "fightValue", "gem_openNum" and
// "pet_Fightvalue", so copy them exactly rather than deriving them from the member names. Both
// quality columns are 8 bits wide and end at 255, while the other figures are int.
#define STRONGER_COLUMNS(column)                       \
    column(int, PlayerLvl, "player_lvl")               \
    column(int, FightValue, "fightValue")              \
    column(uint8_t, Quality, "quality")                \
    column(int, Level, "level")                        \
    column(int, Aptitude, "aptitude")                  \
    column(int, EquipforceLv, "equipforce_lv")         \
    column(int, Equipforce, "equipforce")              \
    column(int, GemOpenNum, "gem_openNum")             \
    column(int, GemLv, "gemLv")                        \
    column(int, GemStandard, "gem_standard")           \
    column(int, EnchantOpenNum, "enchant_openNum")     \
    column(uint8_t, EnchantQuality, "enchant_quality") \
    column(int, Enchant, "enchant")                    \
    column(int, EnchantStandard, "enchant_standard")   \
    column(int, MakeLV, "makeLV")                      \
    column(int, MakeStandard, "make_standard")         \
    column(int, SkillNum, "skillNum")                  \
    column(int, SkillLv, "skillLv")                    \
    column(int, SkillStandard, "skill_standard")       \
    column(int, PetFightvalue, "pet_Fightvalue")       \
    column(int, MountNum, "mountNum")                  \
    column(int, Mounts, "mounts")                      \
    column(int, MountStandard, "mount_standard")       \
    column(int, Artifact, "artifact")                  \
    column(int, Heraldry, "heraldry")

// What a player of a level should have reached.
struct CStronger {
    TABLE_RECORD(CStronger, "stronger", STRONGER_COLUMNS)
};

// Division1 to Division5 each go with the TXT of the same number, and FeaturedLvl1 to FeaturedLvl3
// each with the Star of the same number, so the members of a pair have to be read with one index.
// The FeaturedLvl columns and JumpValue are text, unlike Level1 and Level2, and need parsing
// before they can be used as numbers.
#define STRONGER_ACTIVITY_COLUMNS(column)              \
    column(int, Id, "id")                              \
    column(int, Icon, "icon")                          \
    column(int, Name, "name")                          \
    column(int, Activity, "activity")                  \
    column(int, Level1, "level1")                      \
    column(int, Division1, "division1")                \
    column(int, TXT1, "TXT1")                          \
    column(int, Division2, "division2")                \
    column(int, TXT2, "TXT2")                          \
    column(int, Division3, "division3")                \
    column(int, TXT3, "TXT3")                          \
    column(int, Division4, "division4")                \
    column(int, TXT4, "TXT4")                          \
    column(int, Division5, "division5")                \
    column(int, TXT5, "TXT5")                          \
    column(int, Level2, "level2")                      \
    column(std::string, FeaturedLvl1, "featured_lvl1") \
    column(uint8_t, Star1, "Star1")                    \
    column(std::string, FeaturedLvl2, "featured_lvl2") \
    column(uint8_t, Star2, "Star2")                    \
    column(std::string, FeaturedLvl3, "featured_lvl3") \
    column(uint8_t, Star3, "Star3")                    \
    column(uint8_t, JumpType, "jumpType")              \
    column(std::string, JumpValue, "jumpValue")

// An activity that makes the player stronger.
struct CStrongerActivity {
    TABLE_RECORD(CStrongerActivity, "stronger_activity", STRONGER_ACTIVITY_COLUMNS)
};

// Both columns are integers: DivisionTXT holds a number and not the words themselves.
#define STRONGER_DIVISION_COLUMNS(column)  \
    column(int, DivisionID, "division_ID") \
    column(int, DivisionTXT, "division_TXT")

// A division of those activities.
struct CStrongerDivision {
    TABLE_RECORD(CStrongerDivision, "stronger_division", STRONGER_DIVISION_COLUMNS)
};
