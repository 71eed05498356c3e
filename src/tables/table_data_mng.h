#pragma once

#include <memory>
#include <string_view>

#include "tables/row.h"
#include "tables/table_type.h"

// Finds the rows of the data tables by table id and key.
class CTableDataMng {
 public:
    // Null for an id without a table.
    static const char* TableName(ENUM_TABLE_TYPE type);
    // A new row with an empty record; null for a name that no table has.
    static std::shared_ptr<Row> BuildRow(std::string_view szTableName);

    // Null when there is none; unless the key is 0, that is an error in the data and reported.
    static std::shared_ptr<Row> FindRow(ENUM_TABLE_TYPE type, int nIndex, bool printErrorLog = true);
    // The record of a row, shared with everyone who asks for it: read it only.
    template <class T>
    static std::shared_ptr<T> GetDataByRow(ENUM_TABLE_TYPE type, int nIndex, bool printErrorLog = true) {
        return RecordOf<T>(FindRow(type, nIndex, printErrorLog));
    }

    static engine::Value GetDataByRow(ENUM_TABLE_TYPE type, int nIndex, bool printErrorLog = true);

    // The table's own rows; null for a table that is not loaded.
    static std::shared_ptr<TableRows> GetData(ENUM_TABLE_TYPE type);
    // All records of a table in a new map; empty for a table that is not loaded.
    template <class T>
    static engine::OrderedMap<int, std::shared_ptr<T>> GetData(ENUM_TABLE_TYPE type) {
        engine::OrderedMap<int, std::shared_ptr<T>> records;
        if (auto rows = GetData(type)) {
            for (const auto& [key, row] : *rows) {
                if (auto record = RecordOf<T>(row)) records.Add(key, record);
            }
        }
        return records;
    }
};
