/*
 * Describes a month_card row as plain data, with the type, member name and header of each column
 * kept together in one list that TABLE_RECORD expands.
 */
#pragma once

#include "tables/record.h"

// Day holds up to 65535, but EveryDayType, BuyType and PrivilegeNum stop at 255.
#define MONTH_CARD_COLUMNS(column)                     \
    column(int, Id, "id")                              \
    column(int, Type, "type")                          \
    column(uint16_t, Day, "day")                       \
    column(uint8_t, EveryDayType, "every_day_type")    \
    column(int, EveryDayNum, "every_day_num")          \
    column(uint8_t, BuyType, "buy_type")               \
    column(int, BuyNum, "buy_num")                     \
    column(uint8_t, PrivilegeNum, "privilege_num")     \
    column(int, PrivilegeName, "privilege_name")       \
    column(int, PrivilegeExplain, "privilege_explain") \
    column(int, PrivilegeNote, "privilege_note")

// A month card.
struct CMonthCard {
    TABLE_RECORD(CMonthCard, "month_card", MONTH_CARD_COLUMNS)
};
