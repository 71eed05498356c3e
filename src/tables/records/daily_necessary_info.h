/*
 * Describes a row of the "daily_necessary" table: how a daily task looks, when it opens, where it
 * starts, what completes it and what it gives. Opening and completion each pair a kind, OpenType
 * or CompleteKey, with three int values.
 */
#pragma once

#include "tables/record.h"

// OpenUIParam is filled from "begin_ui" and sits beside BeginType, so it belongs to starting the
// task and not to the OpenType group. DailyVitality is a uint8_t, so one task can give at most
// 255.
#define DAILY_NECESSARY_INFO_COLUMNS(column)              \
    column(int, Id, "id")                                 \
    column(uint8_t, DailyType, "daily_type")              \
    column(uint8_t, DailyVitality, "daily_vitality")      \
    column(int, DailyPicture, "daily_picture")            \
    column(int, DailyName, "daily_name")                  \
    column(int, DailyDescribe, "daily_describe")          \
    column(uint8_t, OpenType, "open_type")                \
    column(int, OpenValue1, "open_value1")                \
    column(int, OpenValue2, "open_value2")                \
    column(int, OpenValue3, "open_value3")                \
    column(uint8_t, BeginType, "begin_type")              \
    column(std::string, OpenUIParam, "begin_ui")          \
    column(uint16_t, PubilishMapId, "pubilish_map_id")    \
    column(float, PublishiValue1, "publishi_value1")      \
    column(float, PublishiValue2, "publishi_value2")      \
    column(int, Num, "num")                               \
    column(int, CompleteKey, "complete_key")              \
    column(int, CompleteKeyValue1, "complete_key_value1") \
    column(int, CompleteKeyValue2, "complete_key_value2") \
    column(int, CompleteKeyValue3, "complete_key_value3") \
    column(int, RewardsExp, "rewards_exp")                \
    column(int, RewardsId, "rewards_id")

// A daily task.
struct CDailyNecessaryInfo {
    TABLE_RECORD(CDailyNecessaryInfo, "daily_necessary", DAILY_NECESSARY_INFO_COLUMNS)
};
