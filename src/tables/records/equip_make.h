/*
 * Gives typed rows for two opposite steps, the cost of making equipment and the return from
 * resolving an item. Both combine a sum of money with numbered item slots, four going in and five
 * coming out.
 */
#pragma once

#include "tables/record.h"

// Each Item belongs with the Num of the same number, so another ingredient needs two new entries.
#define EQUIP_MAKE_COLUMNS(column)               \
    column(int, Id, "id")                        \
    column(int, SortStar, "sortStar")            \
    column(uint8_t, Star, "Star")                \
    column(uint16_t, Probability, "probability") \
    column(int, Txt, "txt")                      \
    column(int, MoneyNeed, "money_need")         \
    column(int, Item1, "item1")                  \
    column(int, Num1, "num1")                    \
    column(int, Item2, "item2")                  \
    column(int, Num2, "num2")                    \
    column(int, Item3, "item3")                  \
    column(int, Num3, "num3")                    \
    column(int, Item4, "item4")                  \
    column(int, Num4, "num4")

// What making a piece of equipment needs.
struct CequipMake {
    TABLE_RECORD(CequipMake, "equip_make", EQUIP_MAKE_COLUMNS)
};

// The return names its kind of money in MoneyType, which the making cost has no column for.
#define EQUIP_RESOLVE_BACK_COLUMNS(column)   \
    column(int, ItemId, "id")                \
    column(uint8_t, MoneyType, "money_type") \
    column(int, MoneyNum, "money_number")    \
    column(int, Item1Id, "item1_id")         \
    column(int, Item1Num, "item1_num")       \
    column(int, Item2Id, "item2_id")         \
    column(int, Item2Num, "item2_num")       \
    column(int, Item3Id, "item3_id")         \
    column(int, Item3Num, "item3_num")       \
    column(int, Item4Id, "item4_id")         \
    column(int, Item4Num, "item4_num")       \
    column(int, Item5Id, "item5_id")         \
    column(int, Item5Num, "item5_num")

// What an item gives back when it is resolved.
struct CEquipResolveBack {
    // ItemId goes with the column "id", so the quoted name is the one to look for in the table.
    TABLE_RECORD(CEquipResolveBack, "resolve_back", EQUIP_RESOLVE_BACK_COLUMNS)
};
