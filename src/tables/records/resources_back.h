/*
 * Describes the "ResourcesBack" table, in which the coin and diamond amounts are whole numbers and
 * their ratios are floats, so a ratio can be a fraction.
 */
#pragma once

#include "tables/record.h"

#define RESOURCES_BACK_COLUMNS(column)              \
    column(int, Id, "id")                           \
    column(int, BindCoin, "bind_coin")              \
    column(int, Diamond, "diamond")                 \
    column(float, BindCoinRatio, "bind_coin_ratio") \
    column(float, DiamondRatio, "diamond_ratio")

// What winning back missed resources costs.
struct CResourcesBack {
    TABLE_RECORD(CResourcesBack, "ResourcesBack", RESOURCES_BACK_COLUMNS)
};
