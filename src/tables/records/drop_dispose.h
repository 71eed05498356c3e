#pragma once

#include "tables/record.h"

#define DROP_DISPOSE_COLUMNS(column) \
    column(int, Id, "itemID")        \
    column(int, Profession1Id, "1")  \
    column(int, Profession2Id, "2")  \
    column(int, Profession3Id, "3")  \
    column(int, Profession4Id, "4")  \
    column(int, Profession5Id, "5")  \
    column(int, Profession6Id, "6")  \
    column(int, Profession7Id, "7")  \
    column(int, Profession8Id, "8")  \
    column(int, Profession9Id, "9")  \
    column(int, Profession10Id, "10")

// A placeholder in rewards: the item that each profession gets in its stead.
struct CDropDispose {
    TABLE_RECORD(CDropDispose, "drop_dispose", DROP_DISPOSE_COLUMNS)
};
