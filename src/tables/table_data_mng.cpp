#include "tables/table_data_mng.h"

#include <array>

#include "core/logger.h"
#include "scripting/lua_script_mgr.h"
#include "tables/data_table_manager.h"
#include "tables/table_list.h"

const char* CTableDataMng::TableName(ENUM_TABLE_TYPE type) {
    static const auto names = [] {
        std::array<const char*, ETT_ACTIVITY_JEWEL + 1> names{};
        for (const TableInfo& table : AllTables()) names[table.Id] = table.Name;
        // These four have no file, and the first two not even a record.
        names[ETT_XUEWEI] = "acupoint";
        names[EIT_ACUPOINTPOS] = "acupointpos";
        names[ETT_SKILL_EFFECT] = "EffectData";
        names[ETT_NPC] = "NpcData";
        return names;
    }();
    return type >= 0 && type < int(names.size()) ? names[type] : nullptr;
}

std::shared_ptr<Row> CTableDataMng::BuildRow(std::string_view szTableName) {
    const TableInfo* table = FindTable(szTableName);
    return table ? table->BuildRow() : nullptr;
}

std::shared_ptr<Row> CTableDataMng::FindRow(ENUM_TABLE_TYPE type, int nIndex, bool printErrorLog) {
    const char* name = TableName(type);
    auto table = name ? DataTableManager::Instance().GetTable(name) : nullptr;
    auto row = table ? table->FindRow(nIndex) : nullptr;
    if (!row && nIndex != 0 && printErrorLog) {
        Logger::LogError(fmt::format("重要错误，策划表数据缺失，第一列主键ID:{}表名称:{}", nIndex, name ? name : ""));
        // Which script asked.
        auto trace = LuaScriptMgr::Instance().CallLuaFunction("debug.traceback");
        if (trace && !trace->empty()) Logger::LogError(trace->front().ToText());
    }
    return row;
}

engine::Value CTableDataMng::GetDataByRow(ENUM_TABLE_TYPE type, int nIndex, bool printErrorLog) {
    auto row = FindRow(type, nIndex, printErrorLog);
    return row ? row->GetData() : engine::Value();
}

std::shared_ptr<TableRows> CTableDataMng::GetData(ENUM_TABLE_TYPE type) {
    const char* name = TableName(type);
    return name ? DataTableManager::Instance().GetData(name) : nullptr;
}
