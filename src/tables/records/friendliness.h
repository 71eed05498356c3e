/*
 * Holds one friendliness level per row; NeedValue and DayTop are whole numbers up to 65535, while
 * the three gains are floats and can be fractions.
 */
#pragma once

#include "tables/record.h"

#define FRIENDLINESS_COLUMNS(column)          \
    column(uint8_t, Id, "id")                 \
    column(uint16_t, NeedValue, "need_value") \
    column(int, NameId, "name_id")            \
    column(int, GiftId, "gift_id")            \
    column(uint16_t, DayTop, "day_top")       \
    column(float, ChatAdd, "chat_add")        \
    column(float, TeamAdd, "team_add")        \
    column(float, GiftAdd, "gift_add")

// A level of friendliness between two players.
struct CFriendliness {
    TABLE_RECORD(CFriendliness, "friendliness", FRIENDLINESS_COLUMNS)
};
