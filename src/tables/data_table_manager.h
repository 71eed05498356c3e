#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/base/callback.h"
#include "engine/objects/app.h"
#include "tables/data_table.h"

// Holds all loaded tables.
// Unfinished.
class DataTableManager {
 public:
    static DataTableManager& Instance() { return engine::Single<DataTableManager>(); }

    // Told each time all tables have been loaded.
    engine::Multicast<> OnFinishLoadTable;

    // In the place of an earlier table of the same name.
    void AddTable(std::shared_ptr<DataTable> table);
    // Null for a table that is not loaded.
    std::shared_ptr<DataTable> GetTable(std::string_view tableName);
    engine::Value GetRowData(std::string_view tableName, int index);
    // The table's own map; null for a table that is not loaded.
    std::shared_ptr<TableRows> GetData(std::string_view tableName);

 private:
    engine::OrderedMap<std::string, std::shared_ptr<DataTable>> m_Tables;
    std::shared_ptr<DataTable> m_LastTable;
};
