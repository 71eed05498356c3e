#pragma once

#include "tables/record.h"

#define TRADABLE_COLUMNS(column)                  \
    column(int, TradableItemID, "tradableItemID") \
    column(int, UntradableItemID, "untradableItemID")

// A tradable item and its untradable twin.
struct CTradable {
    TABLE_RECORD(CTradable, "tradable", TRADABLE_COLUMNS)
};
