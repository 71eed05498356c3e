#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/base/callback.h"
#include "engine/objects/app.h"
#include "engine/routines/routine.h"
#include "tables/row.h"

class DataTable;
class GameManager;

// Loads all tables, a few in each frame, and holds them for the whole run.
class DataTableManager {
 public:
    // Works for the game shell that is there now.
    DataTableManager();
    static DataTableManager& Instance() { return engine::Single<DataTableManager>(); }

    // Told each time all tables have been loaded.
    using FinishLoadTable = engine::Multicast<>;
    FinishLoadTable OnFinishLoadTable;

    // Forgets all tables and loads them anew. The first ones are there when it returns. Nothing happens without a game
    // shell.
    void ReadAllTable();

    // Replaces an earlier table of the same name.
    void AddTable(std::shared_ptr<DataTable> table);
    // Null for a table that is not loaded.
    std::shared_ptr<DataTable> GetTable(std::string_view tableName);
    engine::Value GetRowData(std::string_view tableName, int index);
    // The table's own map; null for a table that is not loaded.
    std::shared_ptr<TableRows> GetData(std::string_view tableName);

 private:
    engine::Routine ReadAsync();

    engine::Ref<GameManager> m_GameManager;
    engine::OrderedMap<std::string, std::shared_ptr<DataTable>> m_Tables;
    std::shared_ptr<DataTable> m_LastTable;
};
