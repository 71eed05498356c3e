#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/base/callback.h"
#include "engine/base/enum_names.h"
#include "engine/base/ordered_map.h"
#include "features/items/item_kinds.h"

class CEquipUse;
class CMainPlayerInfo;
class ItemAttribute;
namespace engine {
class LuaTable;
}

// The main player's inventory: the bag, the pets and what is worn. The scripts fill it from the server's messages.
class CBagManager : public engine::Referable {
 public:
    using Item = std::shared_ptr<ItemAttribute>;
    using Items = std::vector<Item>;

    // All panels with the value 0 are the bag.
    NAMED_ENUM(EPanelType, UI_PANEL_AUTO_BEGIN = 0, UI_PANEL_ITEM_BEGIN = 0, UI_PANEL_ITEM_EQUIP = 0,
               UI_PANEL_ITEM_ITEM = 0, UI_PANEL_ITEM_PET = 2, UI_PANEL_ITEM_PIECE = 0, UI_PANEL_ITEM_GEM = 0,
               UI_PANEL_ITEM_STONE = 0, UI_PANEL_EQUIP_PLAYSELF = 6);
    static constexpr int Bag = EPanelType::UI_PANEL_ITEM_ITEM, Pets = EPanelType::UI_PANEL_ITEM_PET,
                         Worn = EPanelType::UI_PANEL_EQUIP_PLAYSELF;

    NAMED_ENUM(ESortType, TypeNone, TypeQualityAscend, TypeQualityDescend, TypeEquipPosAscend, TypeEquipPosDescend,
               TypeExcelIDAscend, TypeExcelIDDescend, TypeEquipNumAscend, TypeEquipNumDescend, TypeGemLevelAscend,
               TypeGemLevelDescend, TypeItemCombineType, TypeEquipNeedLevelDescend, TypeEquipForceDescend,
               TypeEquipStarDescend, TypeEquipNeedLevel, TypeEquipStar, TypeEquipForce);

    // The order that the scripts put together from keys. With a key of gem levels it is not transitive.
    struct ItemAttributeSort {
        std::vector<int> ListSortType;

        int Compare(const ItemAttribute& item1, const ItemAttribute& item2) const;
        static int CompareType(ESortType Type, const ItemAttribute& item1, const ItemAttribute& item2);
    };
    // Sorts worn equipment first, slot by slot, then the rest from the best.
    struct EquipRandEffSort {
        NAMED_ENUM(EEquipRandEffSortType, Panel, EquipType, EquipApptitude, EquipLevel, EquipExcelID, SortTypeCount);
        std::vector<int> EquipRandEffSortType;

        void Init();
        int Compare(const ItemAttribute& item1, const ItemAttribute& item2) const;
        static int CompareType(EEquipRandEffSortType Type, const ItemAttribute& item1, const ItemAttribute& item2);
        static int GetEquipTypeValue(const ItemAttribute& item);
    };

    explicit CBagManager(CMainPlayerInfo& userInfo);
    void ClearData();
    void ClearBagDataByServer() { ClearData(); }

    // Cells that are open, and all that there can be; -1 until the server has told.
    int BagCount = -1, BagNum = -1;
    int EmptyCellCount() const { return m_emptyCellCount; }
    // The scripts show when the bag is full.
    void SetEmptyCellCount(int count);
    // When the next cell opens, in seconds since 1970.
    int64_t UnlockTime = -1;
    bool AlreadySetBagNum = false, IsUnlockingCell = false, IsBagDataInit = false;
    // Asks the server for the cell when its time has come.
    void SetBagUnlockTimeTask();
    engine::Callback<> SendUnlockMessage();

    // An item says itself where it lies.
    void AddGoodsItem(Item item);
    void RemoveGoodsItem(Item itemInfo);
    // Books a change of a stack in the room that the bag's stacks of its id have left.
    void UpdateItemNum(uint8_t PanelType, int excelID, int itemOldNum, int itemNewNum, bool isAddNew, bool isRemove);
    void UpdateItemPosOnlyOne(int crid, uint8_t panelIndex, uint8_t pos);
    void ChangeItemPos(int crid1, int crid2);
    // The scripts have moved a panel's items to its first cells.
    void BagSortOverRefreshPosUse(int panelNum, int count);
    void SetSortType(int iType) { m_ItemSort.ListSortType.push_back(iType); }
    void ClearSortType() { m_ItemSort.ListSortType.clear(); }

    const std::shared_ptr<CEquipUse>& GetEquipUse() const { return m_EquipUse; }
    Item GetGoodsItem(int itemCRID) const;
    // Reports a missing one.
    Item GetSelectItemInfo(int crid) const;
    int GetGoodsItemCount(int itemCRID) const;
    // The panel's own list, sorted anew: the highest cell first. The queries of a panel go by this order.
    std::shared_ptr<Items> GetGoodsByItemType(int iType);
    Items GetGoodsByItemTagType(int type);
    Items GetCanAuctionItemInBag();
    int GetExcelItemNum(int iPanelType, int iExcelID);
    bool IsExistItemByExcelID(int excelID) const;
    int GetCRIDByExcelID(int iPanelType, int iExcelID);
    Item GetItemByExcelID(int iPanelType, int excelID);
    // The stacks that it takes to have so many; the second gives new items with the share of each.
    std::vector<int> GetCRIDSByExcelIDAndNums(int iPanelType, int iExcelID, int needNum);
    Items GetItemByExcelIDAndNum(int iPanelType, int iExcelID, int iNum);
    bool CheckHasItemByItemCategory(ItemCategory itemCategory);
    bool CheckHasItemByItemCategoryLua(int itemCategory) {
        return CheckHasItemByItemCategory(ItemCategory(itemCategory));
    }
    // The first free cell; -1 when there is none.
    int GetPanelNoUsePos(int iPanelType);
    int GetPetPanelNoUsePos() const;

    // The items that still fit, one after the other. The table has counts by item id.
    Items GetCanPickUpListItem(const Items& needPickItemList) const;
    Items GetCanPickUpListItem(const std::shared_ptr<engine::LuaTable>& table) const;
    // One item of each id that can be combined. Makes the groups anew; a group holds each of its items twice.
    Items GetAllCombineItemInfoList();
    std::shared_ptr<Items> GetItemAttributeListByExcelID(int excelID) const;
    // Notes in each stack how many of it are to be taken.
    Items GetCombineItemList(int iPanelType, int excelID, int itemCount) const;
    std::vector<int> GetCombineAllItemList(int iPanelType, int excelID) const;
    // The potions that the player's level allows; of one, the highest id or 0.
    int GetMedExcelID();
    int GetMedExceptStoreMedExcelID();
    std::vector<int> GetAllMedExcelIDs();
    Items GetEquipWithRandEff() const;
    Items GetEquipWithStarLv() const;
    Items GetEnchantItemsWithEnchant() const;
    // A new item for each id, with all that the bag has of it.
    Items GetGemsWithExcelIDRange(int minExcelID, int maxExcelID);
    Items GetArtifactItemsByExcelIDRange(int minExcelID, int maxExcelID);

 private:
    using ItemsByCrid = engine::OrderedMap<int, Item>;
    using Rooms = engine::OrderedMap<int, int>;

    // Keep the indexes of the item's panel; cells and worn slots are for the caller.
    void PutIn(const Item& item);
    void TakeOut(const Item& item);
    void TakeCell(const ItemAttribute& item);
    void FreeCell(const ItemAttribute& item);
    Items& ListOf(int panel);
    int FirstFreeCell(int panel, int cells) const;
    void RequestNextCell();
    Items StacksOf(int panel, int excelID);
    template <class Test>
    Items OfAllPanels(Test test) const;
    std::vector<int> Potions(std::initializer_list<ItemCategory> categories);
    static bool IsCanPutIn(int excelID, int num, Rooms& rooms, int& emptyCells);
    // 0 without a row of the item table.
    static int GemLevel(const ItemAttribute& item);

    ItemsByCrid m_DicAllGoodsItem;
    // By item id.
    Rooms m_DicCanPutNums;
    // By panel.
    engine::OrderedMap<int, ItemsByCrid> m_DicPanelItem;
    engine::OrderedMap<int, std::vector<int>> m_DicPosUse;
    engine::OrderedMap<int, std::shared_ptr<Items>> m_AllItemsList;
    // The bag's items by tab.
    engine::OrderedMap<int, Items> m_DicTagItem;
    engine::OrderedMap<int, std::shared_ptr<Items>> m_GemDicList;
    ItemAttributeSort m_ItemSort;
    EquipRandEffSort m_EquipRandEffSort;
    std::shared_ptr<CEquipUse> m_EquipUse;
    engine::Ref<CMainPlayerInfo> m_userInfo;
    int m_emptyCellCount = 0;
};
