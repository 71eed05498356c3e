#pragma once

#include "tables/record.h"

#define AUCTION_INFO_COLUMNS(column)                   \
    column(uint8_t, ID, "ID")                          \
    column(int, MainType, "Main_type")                 \
    column(int, SubType, "Sub_type")                   \
    column(int, MaintypeTxtid, "Maintype_txtid")       \
    column(int, SubtypeTxtid, "Subtype_txtid")         \
    column(int, ItemsectionStart, "Itemsection_start") \
    column(int, ItemsectionEnd, "Itemsection_end")     \
    column(int, EffectQuality, "Effect_Quality")       \
    column(int, EffectLevelstart, "Effect_Levelstart") \
    column(int, EffectLevelend, "Effect_Levelend")

// A sub-category of the auction house. EffectQuality has a digit for each quality that can be chosen.
struct CAuctionInfo {
    TABLE_RECORD(CAuctionInfo, "auction_Info", AUCTION_INFO_COLUMNS)
};
