// Data tables for tests.
#pragma once

#include "tables/data_table_manager.h"
#include "tables/table_list.h"

// Puts a record into its table, under its own key.
template <class T>
std::shared_ptr<T> AddRow(const T& record) {
    DataTableManager& tables = DataTableManager::Instance();
    if (!tables.GetTable(T::TableName)) tables.AddTable(std::make_shared<DataTable>(T::TableName));
    auto row = FindTable(T::TableName)->BuildRow();
    row->Index = KeyOf(T::TableColumns(), &record);
    tables.GetData(T::TableName)->Set(row->Index, row);
    auto added = RecordOf<T>(row);
    *added = record;
    return added;
}
