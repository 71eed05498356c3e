#pragma once

#include <memory>
#include <span>
#include <string_view>

#include "tables/row.h"
#include "tables/table_type.h"

// What is fixed about a data table: its id, its name and the class of its records.
struct TableInfo {
    ENUM_TABLE_TYPE Id;
    const char* Name;
    std::span<const TableColumn> Columns;
    std::unique_ptr<Row> (*BuildRow)();
    bool HasFile = true;
};

// All tables that have a file, in the order in which they load.
std::span<const TableInfo> AllTables();
// Also finds the two tables without a file. Null for a name that no table has.
const TableInfo* FindTable(std::string_view name);
