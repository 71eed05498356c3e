/*
 * Finds rows by table name and key, and reads constants and texts on top of that. FindRow goes
 * through DataTableManager and reports a miss; the typed helpers from the header turn its row into
 * a record.
 */
#include "tables/find.h"

#include <set>

#include "core/logger.h"
#include "scripting/lua_script_mgr.h"
#include "tables/data_table.h"
#include "tables/data_table_manager.h"
#include "tables/records/table_define.h"
#include "tables/records/txt_info.h"

// By table and key.
struct ReportedRows {
    std::set<std::pair<std::string, int>> Keys;
};

// Once is enough: many a row is asked for in every frame.
static void ReportMissingRow(const std::string& table, int key) {
    // emplace yields false for a pair already in the set, so a second miss of the same table and
    // key ends here.
    if (!engine::Single<ReportedRows>().Keys.emplace(table, key).second) return;
    Logger::LogError(fmt::format("重要错误，策划表数据缺失，第一列主键ID:{}表名称:{}", key, table));
    LuaScriptMgr::Instance().LogCallers();
}

std::shared_ptr<TableRow> FindRow(const char* table, int key, bool report) {
    auto loaded = table ? DataTableManager::Instance().GetTable(table) : nullptr;
    auto row = loaded ? loaded->FindRow(key) : nullptr;
    // The null check matters, as a std::string can't be built from a null pointer.
    if (!row && key != 0 && report) ReportMissingRow(table ? table : "", key);
    return row;
}

std::shared_ptr<TableRows> RowsOf(const char* table) {
    return table ? DataTableManager::Instance().GetData(table) : nullptr;
}

template <class T>
static T ValueOf(const CTableDefine& constant) {
    if constexpr (std::is_same_v<T, int>) return constant.GetIntContent();
    if constexpr (std::is_same_v<T, float>) return constant.GetFloatContent();
    if constexpr (std::is_same_v<T, std::string>) return constant.GetStrContent();
}

template <class T>
T Constant(int id) {
    return ValueOf<T>(*RowOrEmpty<CTableDefine>(id));
}

// The fallback replaces a missing row only: a constant that is present with the value 0 is
// returned as 0.
template <class T>
T Constant(int id, const std::type_identity_t<T>& otherwise) {
    auto constant = Row<CTableDefine>(id);
    return constant ? ValueOf<T>(*constant) : otherwise;
}

// The bodies are in this file, so other files can link only against the types instantiated here.
template int Constant<int>(int);
template float Constant<float>(int);
template std::string Constant<std::string>(int);
template int Constant<int>(int, const int&);
template float Constant<float>(int, const float&);
template std::string Constant<std::string>(int, const std::string&);

std::string Text(int id) {
    return RowOrEmpty<TxtInfo>(id)->m_str();
}

std::string TextConstant(int id) {
    return RowOrEmpty<CTableDefine>(id)->GetTextContent();
}
