#pragma once

#include "tables/record.h"

#define INDIVIDUATION_INFO_COLUMNS(column)  \
    column(uint16_t, ID, "id")              \
    column(uint8_t, Part, "part")           \
    column(uint16_t, Res, "res")            \
    column(uint16_t, ColorRes, "color_res") \
    column(uint8_t, ProID, "proID")

// A hair style in one colour, or a head, that a profession can choose. The id's tens digit is the style, the units
// digit the colour.
struct CIndividuationInfo {
    TABLE_RECORD(CIndividuationInfo, "individuation", INDIVIDUATION_INFO_COLUMNS)
};
