/*
 * Defines the records of three enchanting tables: the holes, the levels and the items needed. The
 * level record is a grid of ten parts by three holes, written out as thirty int columns, so its
 * cells are reached by field name and not by index.
 */
#pragma once

#include "tables/record.h"

#define ENCHANT_HOLE_COLUMNS(column)   \
    column(int, ID, "ID")              \
    column(uint8_t, Level, "level")    \
    column(int, MoneyNum, "money_num") \
    column(int, Attr, "attr")

// An enchanting hole of equipment.
struct CEnchantHole {
    TABLE_RECORD(CEnchantHole, "enchant_hole", ENCHANT_HOLE_COLUMNS)
};

// Rows are numbered by Level, a uint8_t, so 255 is the highest level that fits; there is no Id
// column. Part 6 is spelled Part6hole1 and "part6hole1", while part 5 has Part5Hole1 and
// "part5_hole1", so code that builds these names from a pattern must treat part 6 apart.
#define ENCHANT_LEVEL_COLUMNS(column)        \
    column(uint8_t, Level, "level")          \
    column(int, NextExp, "next_exp")         \
    column(int, AllExp, "all_exp")           \
    column(int, Part1Hole1, "part1_hole1")   \
    column(int, Part1Hole2, "part1_hole2")   \
    column(int, Part1Hole3, "part1_hole3")   \
    column(int, Part2Hole1, "part2_hole1")   \
    column(int, Part2Hole2, "part2_hole2")   \
    column(int, Part2Hole3, "part2_hole3")   \
    column(int, Part3Hole1, "part3_hole1")   \
    column(int, Part3Hole2, "part3_hole2")   \
    column(int, Part3Hole3, "part3_hole3")   \
    column(int, Part4Hole1, "part4_hole1")   \
    column(int, Part4Hole2, "part4_hole2")   \
    column(int, Part4Hole3, "part4_hole3")   \
    column(int, Part5Hole1, "part5_hole1")   \
    column(int, Part5Hole2, "part5_hole2")   \
    column(int, Part5Hole3, "part5_hole3")   \
    column(int, Part6hole1, "part6hole1")    \
    column(int, Part6hole2, "part6hole2")    \
    column(int, Part6hole3, "part6hole3")    \
    column(int, Part7Hole1, "part7_hole1")   \
    column(int, Part7Hole2, "part7_hole2")   \
    column(int, Part7Hole3, "part7_hole3")   \
    column(int, Part8Hole1, "part8_hole1")   \
    column(int, Part8Hole2, "part8_hole2")   \
    column(int, Part8Hole3, "part8_hole3")   \
    column(int, Part9Hole1, "part9_hole1")   \
    column(int, Part9Hole2, "part9_hole2")   \
    column(int, Part9Hole3, "part9_hole3")   \
    column(int, Part10Hole1, "part10_hole1") \
    column(int, Part10Hole2, "part10_hole2") \
    column(int, Part10Hole3, "part10_hole3")

// An enchanting level with its value for each hole of the ten parts.
struct CEnchantLevel {
    TABLE_RECORD(CEnchantLevel, "enchant_level", ENCHANT_LEVEL_COLUMNS)
};

#define ENCHANT_NEED_COLUMNS(column) \
    column(int, ID, "ID")            \
    column(int, Item1ID, "item1ID")  \
    column(int, Item2ID, "item2ID")  \
    column(int, Item3ID, "item3ID")  \
    column(int, Item4ID, "item4ID")  \
    column(int, Item5ID, "item5ID")

// The items that enchanting takes.
struct CEnchantNeed {
    // The row lists item ids without amounts, so how many of each item are used cannot be read
    // from it.
    TABLE_RECORD(CEnchantNeed, "enchant_need", ENCHANT_NEED_COLUMNS)
};
