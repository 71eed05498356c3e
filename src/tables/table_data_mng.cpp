/*
 * Turns a table id into the table's name, by a list that is built once, and passes the lookups on
 * by that name.
 */
#include "tables/table_data_mng.h"

#include <array>

#include "tables/find.h"
#include "tables/table_list.h"

const char* CTableDataMng::TableName(ENUM_TABLE_TYPE type) {
    static const auto names = [] {
        std::array<const char*, ETT_ACTIVITY_JEWEL + 1> names{};
        for (const TableInfo& table : AllTables()) names[table.Id] = table.Name;
        // These four tables have no file, and the first two not even a record.
        names[ETT_XUEWEI] = "acupoint";
        names[EIT_ACUPOINTPOS] = "acupointpos";
        names[ETT_SKILL_EFFECT] = "EffectData";
        names[ETT_NPC] = "NpcData";
        return names;
    }();
    // The list ends at ETT_ACTIVITY_JEWEL, so that has to stay the highest id of a table. An id in
    // between that no table uses still holds null from the initialization.
    return type >= 0 && type < int(names.size()) ? names[type] : nullptr;
}

std::shared_ptr<TableRow> CTableDataMng::BuildRow(std::string_view szTableName) {
    const TableInfo* table = FindTable(szTableName);
    return table ? table->BuildRow() : nullptr;
}

// A missing row gives an empty value, not an error.
engine::Value CTableDataMng::GetDataByRow(ENUM_TABLE_TYPE type, int nIndex, bool printErrorLog) {
    auto row = FindRow(TableName(type), nIndex, printErrorLog);
    return row ? row->GetData() : engine::Value();
}

std::shared_ptr<TableRows> CTableDataMng::GetData(ENUM_TABLE_TYPE type) {
    return RowsOf(TableName(type));
}
