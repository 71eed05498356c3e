/*
 * Maps the "item_compound" table to CCompoundInfo, where some names differ: ItemMoney is filled
 * from "consume_num" and ItemCompoundId from "consume_drop", so search for both spellings.
 */
#pragma once

#include "tables/record.h"

#define COMPOUND_INFO_COLUMNS(column)           \
    column(uint16_t, Id, "id")                  \
    column(uint8_t, ItemType, "consume_type")   \
    column(int, ItemMoney, "consume_num")       \
    column(int, ItemCompoundId, "consume_drop") \
    column(uint8_t, Num, "num")                 \
    column(int, Display, "display")

// What combining items of a kind takes and gives.
struct CCompoundInfo {
    TABLE_RECORD(CCompoundInfo, "item_compound", COMPOUND_INFO_COLUMNS)
};
