/*
 * Loads the listed tables one after another in a routine and looks them up by name. ReadAllTable
 * starts the routine, which gives up the frame whenever enough bytes have been read and raises
 * OnFinishLoadTable at the end. Lookups go through GetTable and its shortcut m_LastTable, which is
 * cleared with each change to the map.
 */
#include "tables/data_table_manager.h"

#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "shell/game_manager.h"
#include "tables/data_table.h"
#include "tables/table_list.h"

DataTableManager::DataTableManager() : m_GameManager(Ioo::GameManager()) {}

void DataTableManager::ReadAllTable() {
    if (!m_GameManager) return;
    m_Tables.Clear();
    m_LastTable = nullptr;
    m_GameManager->StartRoutine(ReadAsync());
}

// The loading screen goes on drawing meanwhile.
engine::Routine DataTableManager::ReadAsync() {
    constexpr int BytesPerFrame = 256 * 1024;
    int totalSize = 0, frameSize = 0;
    for (size_t i = 0; i < AllTables().size(); ++i) {
        auto table = std::make_shared<DataTable>(AllTables()[i].Name);
        AddTable(table);
        totalSize += table->size;
        frameSize += table->size;
        // The tables move the bar from 0.2 to just below 0.3: with 91 of them loaded it stands at
        // 91 * 0.1 / 183 + 0.2, about 0.25.
        if (i % 10 == 0 && m_Tables.Count() <= 182) {
            // The scripts have filled the progress bar up to here.
            EventDispatcher::TriggerEvent(Events::AssetLoadEvent::Load, float(m_Tables.Count()) * 0.1f / 183 + 0.2f);
        }
        if (frameSize > BytesPerFrame || table->tableName == "txt") {
            frameSize = 0;
            co_await engine::EndOfFrame();
        }
    }
    Logger::LogStep(fmt::format("数据表总大小:{}", totalSize));
    OnFinishLoadTable.Raise();
    co_await engine::EndOfFrame();
}

void DataTableManager::AddTable(std::shared_ptr<DataTable> table) {
    // The new table may replace the very one that the shortcut holds.
    m_LastTable = nullptr;
    m_Tables.Set(table->tableName, table);
}

std::shared_ptr<DataTable> DataTableManager::GetTable(std::string_view tableName) {
    if (m_LastTable && m_LastTable->tableName == tableName) return m_LastTable;
    auto* table = m_Tables.TryGet(tableName);
    if (!table) return nullptr;
    return m_LastTable = *table;
}

engine::Value DataTableManager::GetRowData(std::string_view tableName, int index) {
    auto table = GetTable(tableName);
    return table ? table->GetRowData(index) : engine::Value();
}

std::shared_ptr<TableRows> DataTableManager::GetData(std::string_view tableName) {
    auto table = GetTable(tableName);
    // The pointer shares ownership of the whole table, so the map stays valid for its holder even
    // after ReadAllTable has dropped the table.
    return table ? std::shared_ptr<TableRows>(table, &table->datamap) : nullptr;
}
