/*
 * Gives typed records for the guild's tables: levels and their rewards, buildings and their texts,
 * donations, skills and their levels, wine bosses and convoys. The table names all begin with
 * "union" while most of the structs say guild, so a search has to try both words. The records hold
 * plain numbers and no pointers, so a skill and its levels, or a building and its texts, are
 * separate rows that the caller brings together.
 */
#pragma once

#include "tables/record.h"

// MoneyDailyRatio is the one float in this list and can hold a fraction such as 0.05; copying it
// to an int would make that 0.
#define GUILD_INFO_COLUMNS(column)                      \
    column(int, Id, "id")                               \
    column(int, ApplyNum, "apply_num")                  \
    column(int, BoomNeed, "boom_need")                  \
    column(int, WoodNeed, "wood_need")                  \
    column(int, MoneyNeed, "money_need")                \
    column(int, Instruction, "instruction")             \
    column(int, CoolingTime, "Cooling_time")            \
    column(int, MoneyMax, "money_max")                  \
    column(int, BoomMax, "boom_max")                    \
    column(int, MoneyDaily, "money_daily")              \
    column(float, MoneyDailyRatio, "money_daily_ratio") \
    column(int, BoomDaily, "boom_daily")                \
    column(int, Num1, "num1")                           \
    column(int, Num2, "num2")                           \
    column(int, Num3, "num3")                           \
    column(int, BranchNum, "branch_num")                \
    column(int, BranchMax, "branch_max")                \
    column(int, FlagIconBig, "flagIconBig")             \
    column(int, FlagIconSmall, "flagIconSmall")

// A guild level.
struct CGuildInfo {
    TABLE_RECORD(CGuildInfo, "union", GUILD_INFO_COLUMNS)
};

// The reward numbers are int but their values are 16-bit, so one slot holds at most 65535.
#define GUILD_REWARD_INFO_COLUMNS(column) \
    column(int, Id, "id")                 \
    column(int, Reward1, "reward1")       \
    column(uint16_t, Value1, "value1")    \
    column(int, Reward2, "reward2")       \
    column(uint16_t, Value2, "value2")    \
    column(int, Reward3, "reward3")       \
    column(uint16_t, Value3, "value3")

// The rewards of a guild level.
struct CGuildRewardInfo {
    // Rewards have a table of their own, so a new guild level needs a row here as well as in
    // "union".
    TABLE_RECORD(CGuildRewardInfo, "union_reward", GUILD_REWARD_INFO_COLUMNS)
};

// Id is 16-bit here but int in the table of building texts, so the smaller range sets the limit
// for building numbers. LevelNeed is 8-bit and ends at 255.
#define GUILD_BUILDING_COLUMNS(column)       \
    column(uint16_t, Id, "id")               \
    column(int, MoneyNeed, "money_need")     \
    column(int, WoodNeed, "wood_need")       \
    column(uint8_t, LevelNeed, "level_need") \
    column(int, Instruction, "instruction")  \
    column(int, Num, "num")                  \
    column(int, CoolingTime, "Cooling_time")

// A guild building.
struct CGuildBuilding {
    TABLE_RECORD(CGuildBuilding, "union_building", GUILD_BUILDING_COLUMNS)
};

// Name and Instruction are numbers, so the wording itself is not in this row.
#define GUILD_BUILDING_TXT_COLUMNS(column) \
    column(int, Id, "id")                  \
    column(int, Name, "name")              \
    column(int, Instruction, "instruction")

// The texts of a guild building.
struct CGuildBuildingTxt {
    TABLE_RECORD(CGuildBuildingTxt, "union_building_txt", GUILD_BUILDING_TXT_COLUMNS)
};

// Reward1 and Reward2 have no amount beside them, unlike the rewards of a guild level, where each
// Reward has its Value.
#define GUILD_DONATION_COLUMNS(column)       \
    column(int, Id, "id")                    \
    column(int, Txt, "txt")                  \
    column(uint8_t, MoneyType, "money_type") \
    column(int, UpgradeNeed, "upgrade_need") \
    column(int, Reward1, "reward_1")         \
    column(int, Reward2, "reward_2")

// A donation to the guild.
struct CGuildDonation {
    TABLE_RECORD(CGuildDonation, "union_donation", GUILD_DONATION_COLUMNS)
};

// Attr and Attr1 are two different columns, "attr" and "attr_1"; Attr1 does not start a numbered
// series as it does in other tables.
#define GUILD_SKILL_COLUMNS(column) \
    column(uint8_t, Id, "id")       \
    column(int, Txt, "txt")         \
    column(int, Attr, "attr")       \
    column(int, MaxLv, "maxLv")     \
    column(int, Attr1, "attr_1")    \
    column(int, Pic, "pic")

// A guild skill.
struct CGuildSkill {
    TABLE_RECORD(CGuildSkill, "union_skill", GUILD_SKILL_COLUMNS)
};

// NeedSkillLv is 8-bit, so a required skill level ends at 255 even though Level and MaxLv are int.
// The price is split in two, and an amount in Money has to be read together with its MoneyType.
#define GUILD_SKILL_LEVEL_COLUMNS(column)         \
    column(int, Id, "id")                         \
    column(int, Level, "level")                   \
    column(int, NeedRoleLevel, "need_role_level") \
    column(uint8_t, NeedSkillLv, "need_skill_lv") \
    column(int, Exp, "exp")                       \
    column(uint8_t, MoneyType, "money_type")      \
    column(int, Money, "money")                   \
    column(int, AddValue, "add_value")

// A level of a guild skill.
struct CGuildSkillLevel {
    TABLE_RECORD(CGuildSkillLevel, "union_skill_level", GUILD_SKILL_LEVEL_COLUMNS)
};

// A grade is four columns with the same number, so grade 3 is BossId3, WineCost3, RewardId3 and
// RewardMoney3. Mixing numbers would combine the cost of one boss with the reward of another. A
// sixth grade needs four new entries, and code that names the members grade by grade has to grow
// with them.
#define UNION_WINE_BOSS_COLUMNS(column)       \
    column(int, Id, "id")                     \
    column(int, BossId1, "BossId1")           \
    column(int, WineCost1, "WineCost1")       \
    column(int, RewardId1, "RewardId1")       \
    column(int, RewardMoney1, "RewardMoney1") \
    column(int, BossId2, "BossId2")           \
    column(int, WineCost2, "WineCost2")       \
    column(int, RewardId2, "RewardId2")       \
    column(int, RewardMoney2, "RewardMoney2") \
    column(int, BossId3, "BossId3")           \
    column(int, WineCost3, "WineCost3")       \
    column(int, RewardId3, "RewardId3")       \
    column(int, RewardMoney3, "RewardMoney3") \
    column(int, BossId4, "BossId4")           \
    column(int, WineCost4, "WineCost4")       \
    column(int, RewardId4, "RewardId4")       \
    column(int, RewardMoney4, "RewardMoney4") \
    column(int, BossId5, "BossId5")           \
    column(int, WineCost5, "WineCost5")       \
    column(int, RewardId5, "RewardId5")       \
    column(int, RewardMoney5, "RewardMoney5") \
    column(int, MessageTime, "MessageTime")   \
    column(uint16_t, LifeTime, "LifeTime")    \
    column(int, TalkId, "TalkId")             \
    column(float, RewardHp, "RewardHp")       \
    column(int, Desc, "Desc")

// The bosses that a guild can summon with wine, in five grades.
struct CUnionWineBoss {
    // The columns from MessageTime to Desc occur once in a row, so the five grades share them.
    // LifeTime is 16-bit and ends at 65535, while RewardHp is a float and can be a fraction.
    TABLE_RECORD(CUnionWineBoss, "union_wine_boss", UNION_WINE_BOSS_COLUMNS)
};

// This is the one list here without an Id column, so code written for records with an Id member
// can't take this one unchanged.
#define UNION_CONVOY_COLUMNS(column)          \
    column(int, CamionMapNPC, "camionMapNPC") \
    column(int, MissionID, "missionID")       \
    column(int, Cash, "cash")                 \
    column(float, Quality, "quality")         \
    column(int, CorpsMoney, "CorpsMoney")     \
    column(int, TextID, "textID")

// A convoy that a guild escorts.
struct CUnionConvoy {
    TABLE_RECORD(CUnionConvoy, "union_convoy", UNION_CONVOY_COLUMNS)
};
