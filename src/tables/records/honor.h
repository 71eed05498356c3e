/*
 * Gives typed records for three honour tables: the ways to earn it, what is put on show, and the
 * kinds that gather up to four sources each.
 */
#pragma once

#include "tables/record.h"

// LvMin and LvMax are independent numbers, and nothing in the record keeps the first at or below
// the second. Value is the one float, so an int copy of it would lose the fraction.
#define HONOR_MAIN_COLUMNS(column)        \
    column(int, Id, "id")                 \
    column(int, Type, "type")             \
    column(uint8_t, ShowType, "showtype") \
    column(int, Task1, "task1")           \
    column(int, Task2, "task2")           \
    column(int, LvMin, "lv_min")          \
    column(int, LvMax, "lv_max")          \
    column(int, Medal, "medal")           \
    column(int, Exp, "exp")               \
    column(float, Value, "value")         \
    column(int, Cycle, "cycle")           \
    column(int, Activity, "Activity")

// A way to earn honour.
struct CHonorMain {
    TABLE_RECORD(CHonorMain, "Honor_main", HONOR_MAIN_COLUMNS)
};

// Title and TXT are numbers, so the wording itself is not in the row.
#define HONOR_SHOW_COLUMNS(column)       \
    column(int, Id, "id")                \
    column(int, PictureId, "picture_id") \
    column(int, Title, "Title")          \
    column(int, TXT, "TXT")

// An honour on show.
struct CHonorShow {
    TABLE_RECORD(CHonorShow, "Honor_show", HONOR_SHOW_COLUMNS)
};

// A source is four columns with the same number: the second is Type2, Cycle2, Medal2 and Exp2.
// With the Id that makes 1 + 4 * 4 = 17 columns.
#define HONOR_TYPE_COLUMNS(column) \
    column(int, Id, "id")          \
    column(int, Type1, "type1")    \
    column(int, Cycle1, "cycle1")  \
    column(int, Medal1, "medal1")  \
    column(int, Exp1, "exp1")      \
    column(int, Type2, "type2")    \
    column(int, Cycle2, "cycle2")  \
    column(int, Medal2, "medal2")  \
    column(int, Exp2, "exp2")      \
    column(int, Type3, "type3")    \
    column(int, Cycle3, "cycle3")  \
    column(int, Medal3, "medal3")  \
    column(int, Exp3, "exp3")      \
    column(int, Type4, "type4")    \
    column(int, Cycle4, "cycle4")  \
    column(int, Medal4, "medal4")  \
    column(int, Exp4, "exp4")

// A kind of honour with up to four sources.
struct CHonorType {
    TABLE_RECORD(CHonorType, "Honor_type", HONOR_TYPE_COLUMNS)
};
