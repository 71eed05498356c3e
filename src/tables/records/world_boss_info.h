/*
 * Describes the rows of two separate activity tables, the world bosses and the wars. Each has its
 * own list of columns, from which TABLE_RECORD makes a record that holds data only.
 */
#pragma once

#include "tables/record.h"

// BeginTime1 to BeginTime5 are five members, not an array, so code that wants them all names each
// one. LifeTime and MinLevel end at 65535, and RewardHp is the one column with fractions.
#define WORLD_BOSS_INFO_COLUMNS(column)     \
    column(int, Id, "id")                   \
    column(int, MapnpcId, "mapnpcId")       \
    column(int, OpenWeek, "openWeek")       \
    column(uint16_t, LifeTime, "lifeTime")  \
    column(int, BeginTime1, "beginTime1")   \
    column(int, BeginTime2, "beginTime2")   \
    column(int, BeginTime3, "beginTime3")   \
    column(int, BeginTime4, "beginTime4")   \
    column(int, BeginTime5, "beginTime5")   \
    column(uint16_t, MinLevel, "minLevel")  \
    column(int, RewardId, "rewardId")       \
    column(float, RewardHp, "rewardHp")     \
    column(int, TalkId, "talkId")           \
    column(int, MessageTime, "messageTime") \
    column(uint8_t, BossType, "bossType")   \
    column(int, Name, "name")               \
    column(int, SceneName, "sceneName")     \
    column(int, FightPower, "fightPower")   \
    column(int, JoinType, "joinType")       \
    column(int, Icon, "icon")               \
    column(int, Desc, "desc")               \
    column(int, Desc2, "desc2")             \
    column(int, RewardshowId, "rewardshowId")

// A world boss.
struct CWorldBossInfo {
    TABLE_RECORD(CWorldBossInfo, "activity_world_boss_list", WORLD_BOSS_INFO_COLUMNS)
};

// ID, GoldCd and LevelId are bytes and end at 255. The key-like column is spelled `ID` here, but
// `id` in the boss table.
#define ACTIVITY_WAR_COLUMNS(column)     \
    column(uint8_t, ID, "ID")            \
    column(int, NameID, "nameID")        \
    column(int, PicId, "pic_id")         \
    column(int, SceneID, "sceneID")      \
    column(int, TextID, "textID")        \
    column(int, Gold, "gold")            \
    column(uint8_t, GoldCd, "gold_cd")   \
    column(uint8_t, LevelId, "level_id") \
    column(int, OutputId, "output_id")

// A war.
struct CActivityWar {
    TABLE_RECORD(CActivityWar, "Activity_War", ACTIVITY_WAR_COLUMNS)
};
