#pragma once

#include <memory>
#include <span>
#include <string_view>
#include <typeinfo>

#include "tables/row.h"
#include "tables/table_type.h"

// What is fixed about a data table: its id, its name and the class of its records.
struct TableInfo {
    ENUM_TABLE_TYPE Id;
    const char* Name;
    std::span<const TableColumn> Columns;
    TableRow* (*NewRow)();
    bool HasFile = true;
    // The record class, as scripts know it.
    const char* ClassName = "";
    engine::ClassInfo* Class = nullptr;
    const std::type_info* Type = nullptr;

    // A new row with an empty record.
    std::shared_ptr<TableRow> BuildRow() const;
};

// All tables that have a file, in the order in which they load.
std::span<const TableInfo> AllTables();
// Also finds the two tables without a file. Null for a name that no table has.
const TableInfo* FindTable(std::string_view name);
