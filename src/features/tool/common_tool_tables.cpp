/*
 * Reads rows through CTableDataMng and hands them out as typed records, lists of records or single
 * cells. The macros turn the lists of table_lookups.h into methods, while the methods written out
 * below differ in their key, their filter or what a missing row gives. The helpers in the unnamed
 * namespace carry the shared rules for missing rows and rows of another type.
 */
#include "engine/base/value.h"
#include "features/tool/common_tool.h"
#include "tables/all_records.h"
#include "tables/table_data_mng.h"

namespace {

// A missing row gives a new default-made record, so callers can read fields without a null check.
// That record belongs to no table, and a null test can't tell it from a real one.
template <class T>
std::shared_ptr<T> RecordOrEmpty(ENUM_TABLE_TYPE type, int key) {
    auto record = CTableDataMng::GetDataByRow<T>(type, key);
    return record ? record : std::make_shared<T>();
}

template <class T>
std::vector<std::shared_ptr<T>> AllRecords(ENUM_TABLE_TYPE type) {
    std::vector<std::shared_ptr<T>> records;
    if (auto rows = CTableDataMng::GetData(type)) {
        records.reserve(rows->Count());
        // Scripts can put anything into a table.
        for (const auto& [key, row] : *rows) {
            // Rows that give no T are skipped, so the list can be shorter than Count(), and
            // callers never meet a null in it.
            if (auto record = RecordOf<T>(row)) records.push_back(record);
        }
    }
    return records;
}

// T is deduced from the member pointer, so callers name only the field. Each call walks the whole
// table and then filters its own list, which leaves the table untouched and keeps the order of the
// matches.
template <class T>
std::vector<std::shared_ptr<T>> RecordsWith(ENUM_TABLE_TYPE type, int T::*property, int value) {
    auto records = AllRecords<T>(type);
    std::erase_if(records, [&](const auto& record) { return (*record).*property != value; });
    return records;
}

engine::Value CellOf(ENUM_TABLE_TYPE type, int key, int column) {
    auto row = CTableDataMng::FindRow(type, key);
    return row ? row->GetCell(column) : engine::Value();
}

}  // namespace

#define DEFINE_LOOKUP(name, Record, table)                      \
    std::shared_ptr<Record> CCommonTool::name(int key) {        \
        return CTableDataMng::GetDataByRow<Record>(table, key); \
    }
// Expands to one method per list entry. GetEffectInfo, which GetEffectNameById calls, is made
// here.
RECORD_LOOKUPS(DEFINE_LOOKUP)

#define DEFINE_QUIET_LOOKUP(name, Record, table)                       \
    std::shared_ptr<Record> CCommonTool::name(int key) {               \
        return CTableDataMng::GetDataByRow<Record>(table, key, false); \
    }
QUIET_LOOKUPS(DEFINE_QUIET_LOOKUP)

#define DEFINE_LIST_LOOKUP(name, Record, table)                \
    std::vector<std::shared_ptr<Record>> CCommonTool::name() { \
        return AllRecords<Record>(table);                      \
    }
LIST_LOOKUPS(DEFINE_LIST_LOOKUP)

#define DEFINE_CELL_LOOKUP(name, table)                      \
    engine::Value CCommonTool::name(int keyID, int column) { \
        return CellOf(table, keyID, column);                 \
    }
CELL_LOOKUPS(DEFINE_CELL_LOOKUP)

std::shared_ptr<CTableDefine> CCommonTool::GetDefineInfo(int Index) {
    return RecordOrEmpty<CTableDefine>(ETT_DEFINE_CONFIG, Index);
}

std::shared_ptr<TxtInfo> CCommonTool::GetTxtData(int index) {
    return RecordOrEmpty<TxtInfo>(ETT_TXT, index);
}

std::shared_ptr<CItemInfo> CCommonTool::GetItemInfo(int index) {
    return RecordOrEmpty<CItemInfo>(ETT_ITEM, index);
}

std::shared_ptr<CTableEquipAttrIndex> CCommonTool::GetAttrIndexInfo(int index) {
    return RecordOrEmpty<CTableEquipAttrIndex>(ETT_EQUIP_ATTR_INDEX, index);
}

std::shared_ptr<COfflineExp> CCommonTool::GetOfflineExpInfoByIndex(int Index) {
    return RecordOrEmpty<COfflineExp>(ETT_OFFLINE_EXP, Index);
}

std::shared_ptr<CSSkillLvUp> CCommonTool::GetSkillLvUpData(int index, int level) {
    // Index and level share one key: index 12 at level 3 reads row 12003. Levels must stay within
    // 0 to 999, or they run into the keys of the next index. The product is taken in 64 bits
    // because int overflow is undefined. Unlike the look-ups above, a missing row is not replaced
    // by an empty record.
    return CTableDataMng::GetDataByRow<CSSkillLvUp>(ETT_SKILL_LVUP, int(int64_t(index) * 1000 + level));
}

std::string CCommonTool::GetEffectNameById(int Index) {
    auto effect = GetEffectInfo(Index);
    return effect ? effect->EffectName : std::string();
}

std::vector<std::shared_ptr<AreaInfo>> CCommonTool::GetAreaInfoById(int Index) {
    return RecordsWith(ETT_AREA_DATA, &AreaInfo::SceneId, Index);
}

std::vector<std::shared_ptr<CMapRadar>> CCommonTool::GetMapRadarInfoBySceneID(int SceneID) {
    return RecordsWith(ETT_MAPRADAR, &CMapRadar::SceneID, SceneID);
}

std::vector<std::shared_ptr<CMapWorld>> CCommonTool::GetMapWorldInfoByIndex(int) {
    return AllRecords<CMapWorld>(ETT_MAPWORLD);
}
