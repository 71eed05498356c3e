#include "tables/data_table.h"

#include "engine/log/log.h"
#include "tables/data_table_reader.h"

std::string DataTable::GetDataPath() const {
    return "AllPrefabs/Configs/ExcelData/" + tableName + ".txt";
}

bool DataTable::ReadTable(std::string_view text) {
    datamap.Clear();
    m_LastRow = nullptr;
    const TableInfo* info = FindTable(tableName);
    if (!info || !info->HasFile) {
        engine::LogError(fmt::format("表: {} 没有生成Reader方法", tableName));
        engine::LogError(fmt::format("[LoadTable] Load {} failed.", GetDataPath()));
        return false;
    }
    DataTableReader::ReadTableData(*info, text, datamap, [](const std::string& error) { engine::LogError(error); });
    return true;
}

std::shared_ptr<Row> DataTable::FindRow(int index) {
    if (m_LastRow && m_LastRow->Index == index) return m_LastRow;
    auto* row = datamap.TryGet(index);
    if (!row) return nullptr;
    return m_LastRow = *row;
}

engine::Value DataTable::GetRowData(int index) {
    auto row = FindRow(index);
    return row ? row->GetData() : engine::Value();
}
