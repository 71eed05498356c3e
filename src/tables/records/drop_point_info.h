/*
 * Describes a row of the "drop_point" table, in which each way is a text number, a panel name and
 * a system id.
 */
#pragma once

#include "tables/record.h"

// Count can hold up to 255, but there are just three groups, so a loop over it must stop at three.
#define DROP_POINT_INFO_COLUMNS(column)             \
    column(int, Id, "id")                           \
    column(uint8_t, Count, "drop_max")              \
    column(int, Text1, "drop1_txt")                 \
    column(std::string, OpenUIParam1, "panelName1") \
    column(uint16_t, SystemId1, "system_id1")       \
    column(int, Text2, "drop2_txt")                 \
    column(std::string, OpenUIParam2, "panelName2") \
    column(uint16_t, SystemId2, "system_id2")       \
    column(int, Text3, "drop3_txt")                 \
    column(std::string, OpenUIParam3, "panelName3") \
    column(uint16_t, SystemId3, "system_id3")

// Up to three ways to get an item.
struct CDropPointInfo {
    TABLE_RECORD(CDropPointInfo, "drop_point", DROP_POINT_INFO_COLUMNS)
};
