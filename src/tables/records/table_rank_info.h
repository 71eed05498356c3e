/*
 * Describes a row of `rank_data` as one list of columns, from which TABLE_RECORD makes the record.
 */
#pragma once

#include "tables/record.h"

// Each entry gives the C++ type, the member and the column's name. TableRow::GetCell takes a
// column by its place, so a new order changes what a number means. The uint8_t members end at 255,
// RankNum at 65535.
#define TABLE_RANK_INFO_COLUMNS(column)        \
    column(uint8_t, Id, "id")                  \
    column(uint8_t, RankId, "rank_id")         \
    column(uint8_t, RankType, "rank_type")     \
    column(uint8_t, RankShowType, "show_type") \
    column(int, RankShowValue, "show_value")   \
    column(int, RankName, "rank_name_type")    \
    column(int, RankTypeName, "rank_name")     \
    column(uint16_t, RankNum, "rank_num")      \
    column(int, UpdateTxt, "update_txt")       \
    column(int, HeaderValue, "header_value")   \
    column(int, HeaderTitle, "header_title")   \
    column(int, Header1, "header_1")           \
    column(int, Header2, "header_2")           \
    column(int, Header3, "header_3")           \
    column(int, Header4, "header_4")           \
    column(int, Header5, "header_5")           \
    column(int, Header6, "header_6")

// A ranking list. RankName and RankTypeName are crossed with their headers, and the scripts count on it.
struct CTableRankInfo {
    TABLE_RECORD(CTableRankInfo, "rank_data", TABLE_RANK_INFO_COLUMNS)
};
