/*
 * Loads one table's text from the asset bundles, parses it into rows and finds rows by key. The
 * constructor runs LoadTable, which hands the text to ReadTable; FindRow then answers from the row
 * found last or from the map.
 */
#include "tables/data_table.h"

#include "assets/asset_manager.h"
#include "assets/resource_manager.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "engine/assets/text_asset.h"
#include "tables/data_table_reader.h"
#include "tables/find.h"

DataTable::DataTable(std::string name) : tableName(std::move(name)) {
    LoadTable();
}

std::string DataTable::GetDataPath() const {
    return "AllPrefabs/Configs/ExcelData/" + tableName + ".txt";
}

void DataTable::LoadTable() {
    auto resources = Ioo::ResourceManager();
    auto bundles = resources ? resources->AssetBundleMng : nullptr;
    if (!bundles) return;
    const std::string path = GetDataPath();
    auto asset = bundles->Load<engine::TextAsset>(path);
    std::string text;
    if (asset) {
        text = asset->Text();
        size = int(asset->Bytes->size());
    }
    // The text has its own copy by now, so the asset can go before the parsing.
    bundles->UnloadAsset(path, asset);
    if (text.empty())
        Logger::LogError("[LoadTable] Table asset is invalid. " + path);
    else
        ReadTable(text);
}

bool DataTable::ReadTable(std::string_view text) {
    datamap.Clear();
    // FindRow looks here before the map, so a row of the earlier text would still be served.
    m_LastRow = nullptr;
    const TableInfo* info = FindTable(tableName);
    // The old rows are already gone, so a table refused here is left empty.
    if (!info || !info->HasFile) {
        engine::LogError(fmt::format("表: {} 没有生成Reader方法", tableName));
        Logger::LogError("[LoadTable] Load " + GetDataPath() + " failed.");
        return false;
    }
    DataTableReader::ReadTableData(*info, text, datamap, [](const std::string& error) { engine::LogError(error); });
    return true;
}

std::shared_ptr<TableRow> DataTable::FindRow(int index) {
    if (m_LastRow && m_LastRow->Index == index) return m_LastRow;
    auto* row = datamap.TryGet(index);
    if (!row) return nullptr;
    return m_LastRow = *row;
}

engine::Value DataTable::GetRowData(int index) {
    auto row = FindRow(index);
    return row ? row->GetData() : engine::Value();
}
