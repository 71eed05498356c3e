#include "features/items/item_tables.h"

#include "actors/agent_player.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "features/items/item_row.h"
#include "tables/find.h"
#include "tables/records/drop_dispose.h"
#include "tables/records/equip_info.h"
#include "tables/records/fashion.h"
#include "tables/records/reward_info.h"
#include "world/role_attribute.h"

namespace {

template <class... Columns>
int ReadItem(int excelID, int missing, Columns... columns) {
    ItemType type = GetItemTypeByExcelID(excelID);
    if (type == ItemType::IT_None) Logger::LogError("物品类型错误");
    return ReadItemRow(type, excelID, columns...).value_or(missing);
}

}  // namespace

ItemType GetItemTypeByExcelID(int excelID) {
    ItemType type = ItemTypeOf(excelID);
    if (type == ItemType::IT_None) Logger::LogError(fmt::format("wrong item type which excelID is{}", excelID));
    return type;
}

int GetNameIDByExcelID(int excelID) {
    return ReadItem(excelID, -1, &EquipInfo::NameID, &CItemInfo::NameTextID, &CPetMain::NameTextID);
}

int GetIntroIDByExcelID(int excelID) {
    return ReadItem(excelID, -1, &EquipInfo::Introduction, &CItemInfo::TextIntroductionID, &CPetMain::Introduction);
}

int GetImageIDByExcelID(int excelID) {
    return ReadItem(excelID, -1, &EquipInfo::PictureID, &CItemInfo::PictureID, &CPetMain::PictureID);
}

int GetAptitudeIDByExcelID(int excelID) {
    return ReadItem(excelID, -1, &EquipInfo::AptitudeID, &CItemInfo::AptitudeID, &CPetMain::AptitudeID);
}

int GetMaxNumByExcelID(int excelID) {
    return ReadItem(excelID, -1, &EquipInfo::MaxNum, &CItemInfo::MaxNum, &CPetMain::MaxNum);
}

int GetUIEffectIDByExcelID(int excelID) {
    return ReadItem(excelID, 0, &EquipInfo::IconEffectID, &CItemInfo::IconEffectID, &CPetMain::EffectID);
}

int GetEquipSuitID(int excelId) {
    if (GetItemTypeByExcelID(excelId) != ItemType::IT_Equip) return 0;
    auto equip = Row<EquipInfo>(excelId);
    return equip ? equip->SuitID : 0;
}

int GetFashionModleId(int id) {
    auto fashion = Row<CFashion>(id);
    return fashion ? fashion->ModelresId : 0;
}

int GetProfessionItemId(int itemId) {
    if (itemId < 200'000 || itemId > 210'000) return itemId;
    auto items = Row<CDropDispose>(itemId);
    if (!items) {
        Logger::Log("未获得对应CDropDispose信息");
        return -1;
    }
    auto player = Ioo::MainPlayer();
    if (!player || !player->RoleAttribute) {
        Logger::Log("未获得当前角色职业信息");
        return -1;
    }
    auto columns = CDropDispose::TableColumns();
    size_t profession = player->RoleAttribute->ProID;
    if (profession >= 1 && profession < columns.size()) return columns[profession].In<int>(items.get());
    Logger::Log("未找到对应的职业");
    return -1;
}

int GetMoneyId(int type) {
    if (type == 3) return 10000;
    if (type == 4) return 12000;
    if (type == 5) return 18000;
    Logger::Log("道具类型信息不存在");
    return -1;
}

std::vector<int> GetRewardShowItemIds(int id) {
    auto reward = Row<CRewardShowInfo>(id);
    if (!reward) return {};
    auto items = UsedIds({reward->Item1, reward->Item2, reward->Item3, reward->Item4, reward->Item5});
    for (int& item : items) item = GetProfessionItemId(item);
    return items;
}

int GetOperatingState(int mState, int singleItemFlag) {
    return int(unsigned(singleItemFlag) & (1u << (mState & 31)));
}
