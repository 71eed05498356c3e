/*
 * Ties the columns of the "bag_cost" table to CbagCost, whose costs and time are all plain ints.
 */
#pragma once

#include "tables/record.h"

#define BAG_COST_COLUMNS(column)             \
    column(int, Id, "id")                    \
    column(int, CostDiamond, "cost_diamond") \
    column(int, CostAll, "cost_all")         \
    column(int, CostTime, "cost_time")

// What opening a bag cell costs.
struct CbagCost {
    TABLE_RECORD(CbagCost, "bag_cost", BAG_COST_COLUMNS)
};
