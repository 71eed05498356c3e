#pragma once

#include "tables/record.h"

#define BATTLE_FIELD_COLUMNS(column)      \
    column(int, Id, "id")                 \
    column(int, BigPicID, "BigPicID")     \
    column(int, SmallPicID, "SmallPicID") \
    column(int, NameID, "NameID")         \
    column(int, Score, "Score")           \
    column(int, WinScore, "WinScore")     \
    column(int, LoseScore, "LoseScore")   \
    column(int, DrawScore, "DrawScore")   \
    column(int, EveryDayReward, "EveryDayReward")

// A battlefield of players against players.
struct CBattleField {
    TABLE_RECORD(CBattleField, "BattleField", BATTLE_FIELD_COLUMNS)
};

#define RANK_BAND_COLUMNS(column)           \
    column(int, Id, "id")                   \
    column(int, LowestRank, "LowestRank")   \
    column(int, HighestRank, "HighestRank") \
    column(int, SeasonRewardID, "SeasonRewardID")

// The season's reward for a band of ranks.
struct CBattleFieldSeasonReward {
    TABLE_RECORD(CBattleFieldSeasonReward, "BattleField_SeasonReward", RANK_BAND_COLUMNS)
};

// The daily reward for a band of ranks.
struct CArenaReward {
    TABLE_RECORD(CArenaReward, "BattleField_everydayReward", RANK_BAND_COLUMNS)
};
