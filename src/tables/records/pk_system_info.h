#pragma once

#include "tables/record.h"

#define PK_SYSTEM_INFO_COLUMNS(column)           \
    column(int, Id, "id")                        \
    column(int, MinMassacre, "massacre_lower")   \
    column(int, MaxMassacre, "massacre_upper")   \
    column(int, BufferId, "massacre_buff")       \
    column(int, BufferUPRemindID, "buff_upper")  \
    column(int, BufferLowRemindID, "buff_lower") \
    column(int, BagDropPro, "rucksack_chance")   \
    column(int, EquipDropPro, "equip_chance")    \
    column(int, AllDropPro, "collect_chance")    \
    column(std::string, NameColor, "actor_colour")

// A band of a player's kill value, both ends included, with the name colour (RRGGBB) that it gives.
struct CPKSystemInfo {
    TABLE_RECORD(CPKSystemInfo, "pk_system", PK_SYSTEM_INFO_COLUMNS)
};
