/*
 * Lays out a row of "MagicForge": a level range, experience, three drop ids, the weekly resets
 * with their price, and three rewards. It holds data without methods of its own, so the reading
 * code picks the row for a level.
 */
#pragma once

#include "tables/record.h"

// ResetTimesPerWeek holds at most 255. Each RewardItemID goes with the RewardItemNum of the same
// number.
#define MAGIC_FORGE_COLUMNS(column)                         \
    column(int, Id, "id")                                   \
    column(int, MinLevel, "minLevel")                       \
    column(int, MaxLevel, "maxLevel")                       \
    column(int, GetExp, "getExp")                           \
    column(int, NeedDropID, "needDropID")                   \
    column(int, TrueDropID, "trueDropID")                   \
    column(int, ShowDropID, "showDropID")                   \
    column(uint8_t, ResetTimesPerWeek, "resetTimesPerWeek") \
    column(int, ResetMoney, "resetMoney")                   \
    column(int, RewardItem1ID, "rewardItem1ID")             \
    column(int, RewardItem1Num, "rewardItem1Num")           \
    column(int, RewardItem2ID, "rewardItem2ID")             \
    column(int, RewardItem2Num, "rewardItem2Num")           \
    column(int, RewardItem3ID, "rewardItem3ID")             \
    column(int, RewardItem3Num, "rewardItem3Num")

// The magic forge for a range of levels.
struct CMagicForge {
    TABLE_RECORD(CMagicForge, "MagicForge", MAGIC_FORGE_COLUMNS)
};
