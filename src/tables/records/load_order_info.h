#pragma once

#include "tables/record.h"

#define LOAD_ORDER_INFO_COLUMNS(column)    \
    column(int, Id, "id")                  \
    column(uint16_t, Mapdate, "mapdate")   \
    column(uint8_t, Type, "type")          \
    column(int, Num, "num")                \
    column(int, Occupation, "occupation")  \
    column(int, Grade, "grade")            \
    column(uint16_t, Platform, "platform") \
    column(uint16_t, Memory, "memory")

// A resource to create ahead of time, for a scene or for all of them.
struct CLoadOrderInfo {
    TABLE_RECORD(CLoadOrderInfo, "load_order", LOAD_ORDER_INFO_COLUMNS)

    // Whether a row for all scenes is meant for a player of this level and profession.
    bool IsLoadResource(int level, int iProID) const {
        return Occupation == 10000 || (Occupation == iProID && level >= Grade);
    }
    // Whether the row is meant for this platform, and for a device of this quality.
    bool IsPlatformLimit() const { return Platform == 1 || Platform == 100; }
    bool IsMemoryLimit(int iLevel) const { return iLevel >= Memory; }
};

#define RES_GROUP_COLUMNS(column) \
    column(int, Id, "id")         \
    column(int, Sort, "sort")     \
    column(uint8_t, Type, "type") \
    column(int, Num, "num")

// A member of a group of resources that a preload row can stand for.
struct CResGroup {
    TABLE_RECORD(CResGroup, "res_group", RES_GROUP_COLUMNS)
};
