/*
 * Gives scripts the table lookups as methods of CCommonTool. Most come from lists of macros that
 * pair a script name with a record type; they return a whole record, a single cell or all the
 * rows. The few that need a computed key, a filter or an empty record in place of null are added
 * by hand at the end.
 */
#include "features/exposed_lookups.h"

#include "engine/members/describe.h"
#include "exposed.h"
#include "features/tool/common_tool.h"
#include "tables/all_records.h"
#include "tables/find.h"

namespace {

// The records of a table in the one type of list that scripts get for all tables: one for each would take long to
// compile.
engine::Value::List RecordsOf(const char* table) {
    engine::Value::List records;
    // A table that RowsOf does not find gives an empty list.
    if (auto rows = RowsOf(table)) {
        for (const auto& [key, row] : *rows) {
            if (row) records.push_back(row->GetData());
        }
    }
    return records;
}

// Goes through the whole table on each call. The member pointer lets one function serve AreaInfo
// and CMapRadar, whose scene fields have different names.
template <class T>
std::vector<std::shared_ptr<T>> RowsWith(int T::*property, int value) {
    std::vector<std::shared_ptr<T>> records;
    for (const auto& [key, record] : Rows<T>()) {
        if ((*record).*property == value) records.push_back(record);
    }
    return records;
}

engine::Value CellOf(const char* table, int key, int column) {
    auto row = FindRow(table, key);
    // Without the row the script gets an empty value.
    return row ? row->GetCell(column) : engine::Value();
}

std::shared_ptr<CSSkillLvUp> GetSkillLvUpData(int index, int level) {
    // Skill and level share one key: index 12 at level 3 is row 12003. A level of 1000 or more
    // would run into the next index. The sum is made in 64 bits, so it cannot overflow before the
    // cast.
    return Row<CSSkillLvUp>(int(int64_t(index) * 1000 + level));
}

std::string GetEffectNameById(int index) {
    auto effect = Row<EffectInfo>(index);
    return effect ? effect->EffectName : std::string();
}

}  // namespace

void ExposeLookups() {
    engine::Describe<CCommonTool> tool;
// The list calls this macro for each of its entries, and # makes the script name from the first
// argument.
#define RECORD_LOOKUP(name, Record) tool.Method<&Row<Record>>(#name);
    RECORD_LOOKUPS(RECORD_LOOKUP)
#define QUIET_LOOKUP(name, Record) tool.Method<&RowIfAny<Record>>(#name);
    QUIET_LOOKUPS(QUIET_LOOKUP)
#define CELL_LOOKUP(name, Record) \
    tool.Method<[](int key, int column) { return CellOf(Record::TableName, key, column); }>(#name);
    CELL_LOOKUPS(CELL_LOOKUP)
#define LIST_LOOKUP(name, Record) tool.Method<[] { return RecordsOf(Record::TableName); }>(#name);
    LIST_LOOKUPS(LIST_LOOKUP)
    tool.Method<&RowOrEmpty<CTableDefine>>("GetDefineInfo")
        .Method<&RowOrEmpty<TxtInfo>>("GetTxtData")
        .Method<&RowOrEmpty<CItemInfo>>("GetItemInfo")
        .Method<&RowOrEmpty<CTableEquipAttrIndex>>("GetAttrIndexInfo")
        .Method<&RowOrEmpty<COfflineExp>>("GetOfflineExpInfoByIndex")
        .Methods<&GetSkillLvUpData, &GetEffectNameById>()
        // The rows of one scene.
        .Method<[](int scene) { return RowsWith(&AreaInfo::SceneId, scene); }>("GetAreaInfoById")
        .Method<[](int scene) { return RowsWith(&CMapRadar::SceneID, scene); }>("GetMapRadarInfoBySceneID")
        // All rows, whatever the argument.
        .Method<[](int) { return RecordsOf(CMapWorld::TableName); }>("GetMapWorldInfoByIndex");
}
