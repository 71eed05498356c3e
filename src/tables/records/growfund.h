#pragma once

#include "tables/record.h"

#define GROWFUND_COLUMNS(column)      \
    column(int, Id, "id")             \
    column(int, Level, "level")       \
    column(int, Item1ID, "item1ID")   \
    column(int, Item1Num, "item1Num") \
    column(int, Item2ID, "item2ID")   \
    column(int, Item2Num, "item2Num") \
    column(int, Item3ID, "item3ID")   \
    column(int, Item3Num, "item3Num") \
    column(int, Item4ID, "item4ID")   \
    column(int, Item4Num, "item4Num")

// A step of the first growth fund.
struct CGrowfund1 {
    TABLE_RECORD(CGrowfund1, "growfund_1", GROWFUND_COLUMNS)
};

// A step of the second growth fund.
struct CGrowfund2 {
    TABLE_RECORD(CGrowfund2, "growfund_2", GROWFUND_COLUMNS)
};
