/*
 * Lists the columns of the `title` table once, and TABLE_RECORD makes the record of a title from
 * them.
 */
#pragma once

#include "tables/record.h"

// Attr1 to Attr4 each go with the value of the same number, so Attr2 belongs to Value2. TitleType
// and NeedType are bytes and end at 255, while the three need values are full ints.
#define TITLE_INFO_COLUMNS(column)           \
    column(int, Id, "id")                    \
    column(uint8_t, TitleType, "title_type") \
    column(int, TitleValue, "title_value")   \
    column(int, Time, "time")                \
    column(int, Weight, "weight")            \
    column(int, Attr1, "attr1")              \
    column(int, Value1, "value1")            \
    column(int, Attr2, "attr2")              \
    column(int, Value2, "value2")            \
    column(int, Attr3, "attr3")              \
    column(int, Value3, "value3")            \
    column(int, Attr4, "attr4")              \
    column(int, Value4, "value4")            \
    column(uint8_t, NeedType, "need_type")   \
    column(int, NeedValue1, "need_value1")   \
    column(int, NeedValue2, "need_value2")   \
    column(int, NeedValue3, "need_value3")   \
    column(int, ConTextId, "conTextId")

// A title that a player can wear.
struct CTitleInfo {
    TABLE_RECORD(CTitleInfo, "title", TITLE_INFO_COLUMNS)
};
