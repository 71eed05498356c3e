/*
 * Turns one row of the costume table into a typed record that holds the ids of a part and its
 * models, the role and type it is for, three attribute pairs and three key blocks.
 */
#pragma once

#include "tables/record.h"

// A key block is six int columns: a name, a count, the key and three values. The blocks are
// written out in full, so a change to their shape has to be made three times. Key1Name is a
// number, not text. ModelresId and MaterialId are 16-bit and end at 65535, while the other ids are
// int.
#define FASHION_COLUMNS(column)                 \
    column(int, Id, "id")                       \
    column(int, ItemId, "item_id")              \
    column(int, DropPointId, "drop_point_id")   \
    column(uint16_t, ModelresId, "modelres_id") \
    column(uint16_t, MaterialId, "material_id") \
    column(uint8_t, Role, "role")               \
    column(uint8_t, Type, "type")               \
    column(int, FashionId, "fashion_id")        \
    column(uint8_t, ColourNum, "colour_num")    \
    column(int, PictureId, "picture_id")        \
    column(int, Attr1, "attr1")                 \
    column(int, Attr1Value, "attr1Value")       \
    column(int, Attr2, "attr2")                 \
    column(int, Attr2Value, "attr2Value")       \
    column(int, Attr3, "attr3")                 \
    column(int, Attr3Value, "attr3Value")       \
    column(int, Key1Name, "key1_name")          \
    column(int, Key1Num, "key1_num")            \
    column(int, Key1, "key1")                   \
    column(int, Key1Value1, "key1_value1")      \
    column(int, Key1Value2, "key1_value2")      \
    column(int, Key1Value3, "key1_value3")      \
    column(int, Key2Name, "key2_name")          \
    column(int, Key2Num, "key2_num")            \
    column(int, Key2, "key2")                   \
    column(int, Key2Value1, "key2_value1")      \
    column(int, Key2Value2, "key2_value2")      \
    column(int, Key2Value3, "key2_value3")      \
    column(int, Key3Name, "key3_name")          \
    column(int, Key3Num, "key3_num")            \
    column(int, Key3, "key3")                   \
    column(int, Key3Value1, "key3_value1")      \
    column(int, Key3Value2, "key3_value2")      \
    column(int, Key3Value3, "key3_value3")      \
    column(uint8_t, Activate, "Activate")

// A costume part. Hair has a second model, its material.
struct CFashion {
    // Id, ItemId and FashionId are three different columns, so a lookup has to compare with the
    // right one.
    TABLE_RECORD(CFashion, "fashion", FASHION_COLUMNS)
};
