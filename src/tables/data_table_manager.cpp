#include "tables/data_table_manager.h"

void DataTableManager::AddTable(std::shared_ptr<DataTable> table) {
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
    return table ? std::shared_ptr<TableRows>(table, &table->datamap) : nullptr;
}
