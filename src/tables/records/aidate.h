/*
 * Describes one row of the "aidate" table: the column list feeds TABLE_RECORD, which ties each
 * typed field of CAidate to a named column.
 */
#pragma once

#include "tables/record.h"

// The four ranges and HatredReduce are uint16_t and stop at 65535; the other columns are uint8_t
// and stop at 255.
#define AIDATE_COLUMNS(column)                      \
    column(uint8_t, Id, "id")                       \
    column(uint8_t, Firemode, "firemode")           \
    column(uint16_t, LockRange, "lock_range")       \
    column(uint16_t, ChaseRange, "chase_range")     \
    column(uint16_t, GiveupRange, "giveup_range")   \
    column(uint16_t, RondomRange, "rondom_range")   \
    column(uint8_t, HatredNum, "hatred_num")        \
    column(uint16_t, HatredReduce, "hatred_reduce") \
    column(uint8_t, Hatred, "hatred")               \
    column(uint8_t, HatredId, "hatred_id")          \
    column(uint8_t, Offfight, "offfight")

// The behaviour of creatures that no player steers.
struct CAidate {
    TABLE_RECORD(CAidate, "aidate", AIDATE_COLUMNS)
};
