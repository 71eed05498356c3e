/*
 * Describes a row of the "capsule" table: what a draw costs, when it is free, and which drops it
 * can lead to. DropId and TenDropId are the ordinary drops, and five further pairs join a
 * SpecialDropNum to its SpecialDropId.
 */
#pragma once

#include "tables/record.h"

// The special pairs match by their last digit: SpecialDropNum3 goes with SpecialDropId3. The
// numbers are uint8_t and stop at 255, while the drop ids are ints.
#define CAPSULE_COLUMNS(column)                           \
    column(int, Id, "id")                                 \
    column(uint8_t, CostType, "cost_type")                \
    column(int, CostNum, "cost_num")                      \
    column(int, BeginTime, "begin_time")                  \
    column(int, FreeTime, "free_time")                    \
    column(uint8_t, UseNum, "use_num")                    \
    column(uint8_t, FreeNum, "free_num")                  \
    column(uint8_t, DoNum, "do_num")                      \
    column(int, ItemId, "item_id")                        \
    column(uint8_t, ItemNum, "item_num")                  \
    column(int, DropId, "drop_id_1")                      \
    column(int, TenDropId, "ten_drop_id_1")               \
    column(uint8_t, SpecialDropNum1, "special_drop_num1") \
    column(int, SpecialDropId1, "special_drop_id1")       \
    column(uint8_t, SpecialDropNum2, "special_drop_num2") \
    column(int, SpecialDropId2, "special_drop_id2")       \
    column(uint8_t, SpecialDropNum3, "special_drop_num3") \
    column(int, SpecialDropId3, "special_drop_id3")       \
    column(uint8_t, SpecialDropNum4, "special_drop_num4") \
    column(int, SpecialDropId4, "special_drop_id4")       \
    column(uint8_t, SpecialDropNum5, "special_drop_num5") \
    column(int, SpecialDropId5, "special_drop_id5")

// A capsule draw.
struct CCapsule {
    TABLE_RECORD(CCapsule, "capsule", CAPSULE_COLUMNS)
};
