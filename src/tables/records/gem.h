/*
 * Holds the gem data of three tables: the attributes a gem gives, the holes of equipment and the
 * gems that each profession can use.
 */
#pragma once

#include "tables/record.h"

// The four slots each pair an Attr with its AttrValue; AttrValue1 goes with "attr_Value1", so the
// underscore is in the column name only.
#define GEM_EFFECT_COLUMNS(column)         \
    column(int, ID, "ID")                  \
    column(uint8_t, Type, "type")          \
    column(int, NameID, "nameID")          \
    column(int, Attr1, "attr1")            \
    column(int, AttrValue1, "attr_Value1") \
    column(int, Attr2, "attr2")            \
    column(int, AttrValue2, "attr_Value2") \
    column(int, Attr3, "attr3")            \
    column(int, AttrValue3, "attr_Value3") \
    column(int, Attr4, "attr4")            \
    column(int, AttrValue4, "attr_Value4")

// The attributes of a gem.
struct CGemEffect {
    TABLE_RECORD(CGemEffect, "gem_effect", GEM_EFFECT_COLUMNS)
};

#define GEM_HOLE_COLUMNS(column)    \
    column(int, ID, "ID")           \
    column(uint8_t, Level, "level") \
    column(int, MoneyNum, "money_num")

// A gem hole of equipment.
struct CGemHole {
    TABLE_RECORD(CGemHole, "gem_hole", GEM_HOLE_COLUMNS)
};

// Each range takes two columns: item ids 101 to 105 for the first profession are Pro1Start 101 and
// Pro1End 105. There are columns for four professions, so a fifth needs another pair.
#define GEM_NEED_COLUMNS(column)        \
    column(int, ID, "ID")               \
    column(int, Pro1Start, "pro1Start") \
    column(int, Pro1End, "pro1End")     \
    column(int, Pro2Start, "pro2Start") \
    column(int, Pro2End, "pro2End")     \
    column(int, Pro3Start, "pro3Start") \
    column(int, Pro3End, "pro3End")     \
    column(int, Pro4Start, "pro4Start") \
    column(int, Pro4End, "pro4End")

// The gems that fit, a range of item ids for each profession.
struct CGemNeed {
    TABLE_RECORD(CGemNeed, "gem_need", GEM_NEED_COLUMNS)
};
