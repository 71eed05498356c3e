/*
 * Declares the record of the "achieve" table as a single column list, from which TABLE_RECORD
 * makes the members and the column descriptions.
 */
#pragma once

#include "tables/record.h"

// Id comes first because KeyOf reads column 0, here as a uint16_t. Each header is kept as its own
// string, so "Activate" can keep its capital among lower-case ones.
#define ACACHIEVE_COLUMNS(column)                              \
    column(uint16_t, Id, "id")                                 \
    column(uint16_t, AchieveNextId, "achieve_next_id")         \
    column(uint8_t, AchieveActive, "achieve_active")           \
    column(uint16_t, IconId, "icon_id")                        \
    column(uint16_t, PointNum, "point_num")                    \
    column(int, NameId, "name_id")                             \
    column(int, DescribeId, "describe_id")                     \
    column(int, GoalNum, "goal_num")                           \
    column(uint16_t, CompleteKey, "complete_key")              \
    column(uint8_t, CompleteType, "complete_type")             \
    column(int, CompleteKeyValue1, "complete_key_value1")      \
    column(uint16_t, CompleteKeyValue2, "complete_key_value2") \
    column(uint16_t, CompleteKeyValue3, "complete_key_value3") \
    column(int, RewardGold, "reward_gold")                     \
    column(int, RewardMoney, "reward_money")                   \
    column(uint16_t, RewardId, "reward_id")                    \
    column(uint8_t, Activate, "Activate")                      \
    column(int, Value, "value")

// An achievement.
struct CAcachieve {
    // The offsets are computed inside TableColumns(), where the class already counts as complete.
    TABLE_RECORD(CAcachieve, "achieve", ACACHIEVE_COLUMNS)
};
