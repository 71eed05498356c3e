// Data tables for tests.
#pragma once

#include "tables/data_table.h"
#include "tables/data_table_manager.h"
#include "tables/records/table_define.h"
#include "tables/records/txt_info.h"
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

inline std::shared_ptr<CTableDefine> Define(int constant, const std::string& content) {
    CTableDefine row;
    row.DefineID = constant;
    row.DefineContent = content;
    return AddRow(row);
}

inline void AddText(int id, const std::string& text) {
    AddRow(TxtInfo{.m_Id = id, .m_originalStr = text, .CnStr = text});
}

// Another value for each column, as its cell holds it.
inline std::string CellOf(const TableColumn& column, size_t index) {
    switch (column.Kind) {
        case CellKind::Byte:
            return fmt::format("{}", 100 + index);
        case CellKind::Short:
            return fmt::format("{}", -20000 - static_cast<int>(index));
        case CellKind::UShort:
            return fmt::format("{}", 60000 + index);
        case CellKind::UInt:
            return fmt::format("{}", 4000000000 + index);
        case CellKind::Long:
            return fmt::format("{}", 9000000000 + index);
        case CellKind::Float:
            return fmt::format("{}.5", index);
        case CellKind::Text:
            return fmt::format("text {}", index);
        default:
            return fmt::format("{}", 1000000 + index);
    }
}

// The file of a table with one row of such cells.
inline std::string TextOfOneRow(const TableInfo& table) {
    std::string text = "\r\n\r\n\r\n";
    for (size_t i = 0; i < table.Columns.size(); ++i) text += (i ? "\t" : "") + CellOf(table.Columns[i], i);
    return text;
}

// Loads every table with such a row.
inline void LoadOneRowEach() {
    for (const TableInfo& info : AllTables()) {
        auto table = std::make_shared<DataTable>(info.Name);
        table->ReadTable(TextOfOneRow(info));
        DataTableManager::Instance().AddTable(table);
    }
}
