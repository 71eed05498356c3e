#pragma once

#include "tables/record.h"

#define TABLE_DEFINE_COLUMNS(column) \
    column(int, DefineID, "id")      \
    column(std::string, DefineContent, "value")

// A tuning value of the game by its id. The value is kept as text and read as the type that the caller asks for.
struct CTableDefine {
    TABLE_RECORD(CTableDefine, "public_data", TABLE_DEFINE_COLUMNS)

    CTableDefine() : DefineContent("0") {}
};
