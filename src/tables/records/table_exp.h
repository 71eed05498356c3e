#pragma once

#include "tables/record.h"

#define TABLE_EXP_COLUMNS(column)                        \
    column(uint16_t, PlayerLevel, "player_lv")           \
    column(int64_t, NeedExp, "exp_need")                 \
    column(int, NeedQualityLevel, "need_quality_level")  \
    column(int, PhsicalMax, "physical_max")              \
    column(int, PhysicalRewardLevelUp, "lv_up_physical") \
    column(int64_t, PetNeedExp, "partner_exp")

// A character level: NeedExp is the total experience at which it is completed.
struct CTableExp {
    TABLE_RECORD(CTableExp, "experience", TABLE_EXP_COLUMNS)

    CTableExp() : NeedExp(100) {}
};

#define OFFLINE_EXP_COLUMNS(column)               \
    column(int, Level, "id")                      \
    column(uint16_t, Time, "time")                \
    column(int, Exp, "exp")                       \
    column(uint16_t, MinTime, "time_min")         \
    column(uint16_t, MaxTime, "time_max")         \
    column(uint8_t, CoinType, "money1")           \
    column(float, CoinCost, "value1")             \
    column(float, CoinRatio, "ratio1")            \
    column(uint8_t, DiamondNoVipType, "money2")   \
    column(float, DiamondNoVipCost, "value2")     \
    column(float, DiamondNoVipRatio, "ratio2")    \
    column(uint8_t, DiamondNeedVipType, "money3") \
    column(float, DiamondNeedVipCost, "value3")   \
    column(float, DiamondNeedVipRatio, "ratio3")

// What a character of a level gains while it is offline, and what a better ratio costs.
struct COfflineExp {
    TABLE_RECORD(COfflineExp, "offline_exp", OFFLINE_EXP_COLUMNS)
};
