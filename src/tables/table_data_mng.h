#pragma once

#include <memory>
#include <string_view>

#include "tables/row.h"
#include "tables/table_type.h"

// Finds the rows of the data tables by table id and key, for the scripts.
class CTableDataMng {
 public:
    // Null for an id without a table.
    static const char* TableName(ENUM_TABLE_TYPE type);
    // A new row with an empty record; null for a name that no table has.
    static std::shared_ptr<TableRow> BuildRow(std::string_view szTableName);

    // The same as `Row` and `Rows` of tables/find.h, for callers who know a table by its id only.
    static engine::Value GetDataByRow(ENUM_TABLE_TYPE type, int nIndex, bool printErrorLog = true);
    static std::shared_ptr<TableRows> GetData(ENUM_TABLE_TYPE type);
};
