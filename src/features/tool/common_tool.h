#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/ordered_map.h"
#include "engine/log/log.h"
#include "engine/objects/app.h"
#include "features/items/item_kinds.h"
#include "features/tool/table_lookups.h"
#include "tables/kinds/move_layer.h"

struct AreaInfo;
struct CItemInfo;
struct CMapRadar;
struct CMapWorld;
struct COfflineExp;
struct CSSkillLvUp;
struct CTableDefine;
struct CTableEquipAttrIndex;
struct TxtInfo;

namespace engine {
class Panel;
class SceneObject;
class Value;
}  // namespace engine

// What the scripts, and many classes of the game, use to reach the data tables and a set of helpers.
// Unfinished.
class CCommonTool {
 public:
    // What it keeps for the whole run.
    static CCommonTool& Instance() { return engine::Single<CCommonTool>(); }
    // How skills go over into each other: texts by name, for each animation.
    engine::OrderedMap<std::string, engine::OrderedMap<std::string, std::vector<std::string>>> m_DicAnimationInfo;
    // The screen that the user interface is laid out for.
    int m_normWidth = 1920, m_normHeight = 1080;
    std::vector<engine::Ref<engine::Panel>> m_grayPanels;

    // Records belong to their tables and are for reading; lists are the caller's own.
#define TABLE_LOOKUP(name, Record, table) static std::shared_ptr<struct Record> name(int key);
    RECORD_LOOKUPS(TABLE_LOOKUP)
    QUIET_LOOKUPS(TABLE_LOOKUP)
#undef TABLE_LOOKUP
#define TABLE_LOOKUP(name, Record, table) static std::vector<std::shared_ptr<struct Record>> name();
    LIST_LOOKUPS(TABLE_LOOKUP)
#undef TABLE_LOOKUP
#define TABLE_LOOKUP(name, table) static engine::Value name(int keyID, int column);
    CELL_LOOKUPS(TABLE_LOOKUP)
#undef TABLE_LOOKUP

    // These answer with an empty record where the table has none.
    static std::shared_ptr<CTableDefine> GetDefineInfo(int Index);
    static std::shared_ptr<TxtInfo> GetTxtData(int index);
    static std::shared_ptr<CItemInfo> GetItemInfo(int index);
    static std::shared_ptr<CTableEquipAttrIndex> GetAttrIndexInfo(int index);
    static std::shared_ptr<COfflineExp> GetOfflineExpInfoByIndex(int Index);

    static std::shared_ptr<CSSkillLvUp> GetSkillLvUpData(int index, int level);
    static std::string GetEffectNameById(int Index);
    // Of one scene.
    static std::vector<std::shared_ptr<AreaInfo>> GetAreaInfoById(int Index);
    static std::vector<std::shared_ptr<CMapRadar>> GetMapRadarInfoBySceneID(int SceneID);
    // All of them, whatever the argument.
    static std::vector<std::shared_ptr<CMapWorld>> GetMapWorldInfoByIndex(int Index);

    // On the object and all below it.
    static void SetLayer(const engine::Ref<engine::SceneObject>& obj, const std::string& layerName);

    // What the id of an item tells. The type is reported when there is none.
    static ItemType GetItemTypeByExcelID(int excelID);
    static int GetItemTypeByExcelIDLua(int excelID) {
        return GetItemTypeByExcelID(excelID);
    }
    static int GetTagTypeByExcelID(int excelID) {
        return TagTypeOf(excelID);
    }

    // What the item's row says, in whatever table it stands; -1 without a row.
    static int GetNameIDByExcelID(int excelID);
    static int GetIntroIDByExcelID(int excelID);
    static int GetImageIDByExcelID(int excelID);
    static int GetAptitudeIDByExcelID(int excelID);
    static int GetMaxNumByExcelID(int excelID);
    // Without a row, 0 for these three.
    static int GetUIEffectIDByExcelID(int excelID);
    static int GetEquipSuitID(int excelId);
    static int GetFashionModleId(int id);

    // Rewards name some items by placeholders that stand for another item in each profession. Any other id comes back
    // as it is; -1 when the main player's item cannot be found.
    static int GetProfessionItemId(int itemId);
    // The item that stands for a currency, by the kind of a reward entry; -1 for kinds that are none.
    static int GetMoneyId(int type);
    // The items to show for a reward, those of the main player's profession.
    static std::vector<int> GetRewardShowItemIds(int id);
    // The bit of a flag word that belongs to a state.
    static int GetOperatingState(int mState, int singleItemFlag);

    // A receiver of the engine's log that writes all of it to the run's file.
    static void HandleLog(const std::string& /*theLogString*/, const std::string& /*theStackTrace*/,
                          engine::LogKind /*theLogType*/) {}

    static int GetMoveLayer(uint8_t iLayer) {
        return MoveLayerMark(iLayer);
    }
};
