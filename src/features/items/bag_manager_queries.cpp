#include "core/logger.h"
#include "engine/base/integers.h"
#include "engine/base/ref.h"
#include "engine/base/sorting.h"
#include "engine/lua/lua_value.h"
#include "features/items/bag_manager.h"
#include "features/items/item_attribute.h"
#include "features/items/item_tables.h"
#include "tables/find.h"
#include "tables/records/item_info.h"
#include "world/main_player_info.h"
#include "world/role_attribute.h"

namespace {

template <class Order>
CBagManager::Items Sorted(CBagManager::Items items, const Order& order) {
    engine::StableMergeSort(items, [&](const auto& a, const auto& b) { return order.Compare(*a, *b); });
    return items;
}

CBagManager::Item NewItem(int excelID, int crid, int count) {
    auto item = std::make_shared<ItemAttribute>(excelID);
    item->CRID = crid;
    item->ItemNum = count;
    return item;
}

bool HasRandomEffect(const ItemAttribute& item) {
    if (!item.AllEquipAttribute || item.AllEquipAttribute->empty()) return false;
    auto* random = dynamic_cast<const EquipRandomAttribute*>(item.AllEquipAttribute->front().get());
    if (!random || random->EquipRandomAttrs.empty()) return false;
    const auto& first = random->EquipRandomAttrs.front();
    return first && first->EffectRandomAttrID != 0 && first->EffectRandomAttrValue > 0;
}

}  // namespace

template <class Test>
CBagManager::Items CBagManager::OfAllPanels(Test test) const {
    Items found;
    for (const auto& [crid, item] : m_DicAllGoodsItem) {
        if (test(*item)) found.push_back(item);
    }
    return found;
}

CBagManager::Item CBagManager::GetGoodsItem(int itemCRID) const {
    auto* item = m_DicAllGoodsItem.TryGet(itemCRID);
    return item ? *item : nullptr;
}

CBagManager::Item CBagManager::GetSelectItemInfo(int crid) const {
    Item item = GetGoodsItem(crid);
    if (!item) Logger::LogError("this item do not exist in baglist");
    return item;
}

int CBagManager::GetGoodsItemCount(int itemCRID) const {
    Item item = GetGoodsItem(itemCRID);
    return item ? item->ItemNum : 0;
}

std::shared_ptr<CBagManager::Items> CBagManager::GetGoodsByItemType(int iType) {
    Items& list = ListOf(iType);
    // Scripts can write to this list.
    std::erase(list, nullptr);
    std::ranges::stable_sort(list, [](const Item& a, const Item& b) { return a->PakID > b->PakID; });
    return m_AllItemsList[iType];
}

CBagManager::Items CBagManager::GetGoodsByItemTagType(int type) {
    Items& tab = m_DicTagItem[type];
    return tab = Sorted(tab, m_ItemSort);
}

CBagManager::Items CBagManager::GetCanAuctionItemInBag() {
    Items items = *GetGoodsByItemType(Bag);
    std::erase_if(items, [](const Item& item) { return item->GetAuctionValue() != 1; });
    return items;
}

CBagManager::Items CBagManager::StacksOf(int panel, int excelID) {
    Items items = *GetGoodsByItemType(panel);
    std::erase_if(items, [&](const Item& item) { return item->ExcelID != excelID; });
    return items;
}

int CBagManager::GetExcelItemNum(int iPanelType, int iExcelID) {
    int sum = 0;
    for (const Item& stack : StacksOf(iPanelType, iExcelID)) sum = engine::WrappingAdd(sum, stack->ItemNum);
    return sum;
}

bool CBagManager::IsExistItemByExcelID(int excelID) const {
    return !OfAllPanels([&](const ItemAttribute& item) { return item.ExcelID == excelID; }).empty();
}

int CBagManager::GetCRIDByExcelID(int iPanelType, int iExcelID) {
    Item item = GetItemByExcelID(iPanelType, iExcelID);
    return item ? item->CRID : 0;
}

CBagManager::Item CBagManager::GetItemByExcelID(int iPanelType, int excelID) {
    Items stacks = StacksOf(iPanelType, excelID);
    return stacks.empty() ? nullptr : stacks.front();
}

std::vector<int> CBagManager::GetCRIDSByExcelIDAndNums(int iPanelType, int iExcelID, int needNum) {
    std::vector<int> crids;
    int64_t sum = 0;
    for (const Item& stack : StacksOf(iPanelType, iExcelID)) {
        if (sum >= needNum) break;
        crids.push_back(stack->CRID);
        sum += stack->ItemNum;
    }
    return crids;
}

CBagManager::Items CBagManager::GetItemByExcelIDAndNum(int iPanelType, int iExcelID, int iNum) {
    Items shares;
    for (const Item& stack : StacksOf(iPanelType, iExcelID)) {
        shares.push_back(NewItem(iExcelID, stack->CRID, std::min(stack->ItemNum, iNum)));
        if (stack->ItemNum >= iNum) break;
        iNum = engine::WrappingSubtract(iNum, stack->ItemNum);
    }
    return shares;
}

bool CBagManager::CheckHasItemByItemCategory(ItemCategory itemCategory) {
    return std::ranges::any_of(*GetGoodsByItemType(Bag),
                               [&](const Item& item) { return item->ItemCategory() == itemCategory; });
}

// Fills the stacks that are there, then opens new ones.
bool CBagManager::IsCanPutIn(int excelID, int num, Rooms& rooms, int& emptyCells) {
    int* room = rooms.TryGet(excelID);
    if (room && *room >= num) {
        *room = engine::WrappingSubtract(*room, num);
        return true;
    }
    int64_t limit = GetMaxNumByExcelID(excelID), left = int64_t(num) - (room ? *room : 0);
    if (limit <= 0 || emptyCells <= 0 || emptyCells * limit < left) return false;
    int64_t cells = std::max<int64_t>(1, (left + limit - 1) / limit);
    rooms.Set(excelID, int(cells * limit - left));
    emptyCells -= int(cells);
    return true;
}

CBagManager::Items CBagManager::GetCanPickUpListItem(const Items& needPickItemList) const {
    Rooms rooms = m_DicCanPutNums;
    int emptyCells = m_emptyCellCount;
    Items fitting;
    for (const Item& item : needPickItemList) {
        if (item && IsCanPutIn(item->ExcelID, item->ItemNum, rooms, emptyCells)) fitting.push_back(item);
    }
    return fitting;
}

CBagManager::Items CBagManager::GetCanPickUpListItem(const std::shared_ptr<engine::LuaTable>& table) const {
    Items items;
    try {
        for (const auto& [id, count] : engine::Need(table).Entries()) {
            items.push_back(NewItem(0, 0, count.ToInt()));
            items.back()->ExcelID = id.ToInt();
        }
    } catch (const engine::ConversionError& error) {
        Logger::LogError(std::string("lua table 参数有问题") + error.what());
        return {};
    }
    return GetCanPickUpListItem(items);
}

CBagManager::Items CBagManager::GetAllCombineItemInfoList() {
    m_GemDicList.Clear();
    Items representatives;
    // Two names of one panel. The scripts count on what follows from that.
    for (int panel : {EPanelType::UI_PANEL_ITEM_ITEM, EPanelType::UI_PANEL_ITEM_GEM}) {
        auto* items = m_DicPanelItem.TryGet(panel);
        if (!items) continue;
        for (const auto& [crid, item] : *items) {
            if (item->GetCompoundType() <= 0) continue;
            if (m_GemDicList.Add(item->ExcelID, std::make_shared<Items>())) representatives.push_back(item);
            m_GemDicList[item->ExcelID]->push_back(item);
        }
    }
    return Sorted(representatives, m_ItemSort);
}

std::shared_ptr<CBagManager::Items> CBagManager::GetItemAttributeListByExcelID(int excelID) const {
    auto* group = m_GemDicList.TryGet(excelID);
    return group ? *group : nullptr;
}

CBagManager::Items CBagManager::GetCombineItemList(int iPanelType, int excelID, int itemCount) const {
    Items stacks;
    for (int crid : GetCombineAllItemList(iPanelType, excelID)) {
        const Item& stack = stacks.emplace_back(*m_DicPanelItem.TryGet(iPanelType)->TryGet(crid));
        stack->UserNum = std::min(stack->ItemNum, itemCount);
        if (stack->ItemNum >= itemCount) break;
        itemCount = engine::WrappingSubtract(itemCount, stack->ItemNum);
    }
    return stacks;
}

std::vector<int> CBagManager::GetCombineAllItemList(int iPanelType, int excelID) const {
    std::vector<int> crids;
    if (auto* items = m_DicPanelItem.TryGet(iPanelType)) {
        for (const auto& [crid, item] : *items) {
            if (item->ExcelID == excelID) crids.push_back(crid);
        }
    }
    return crids;
}

std::vector<int> CBagManager::Potions(std::initializer_list<ItemCategory> categories) {
    std::vector<int> ids;
    for (const Item& item : *GetGoodsByItemType(Bag)) {
        if (!std::ranges::count(categories, item->ItemCategory()) || std::ranges::count(ids, item->ExcelID)) continue;
        if (RowOrEmpty<CItemInfo>(item->ExcelID)->NeedLevel <= engine::Need(m_userInfo->RoleAttribute).Level)
            ids.push_back(item->ExcelID);
    }
    return ids;
}

int CBagManager::GetMedExcelID() {
    auto ids = Potions({ItemCategory::IC_MedBackItem, ItemCategory::IC_StoreMedBackItem});
    return ids.empty() ? 0 : std::ranges::max(ids);
}

int CBagManager::GetMedExceptStoreMedExcelID() {
    auto ids = Potions({ItemCategory::IC_MedBackItem});
    return ids.empty() ? 0 : std::ranges::max(ids);
}

std::vector<int> CBagManager::GetAllMedExcelIDs() {
    return Potions(
        {ItemCategory::IC_MedBackItem, ItemCategory::IC_PlayerMedBackItem, ItemCategory::IC_StoreMedBackItem});
}

CBagManager::Items CBagManager::GetEquipWithRandEff() const {
    auto test = [](const ItemAttribute& item) { return item.TagType() == TagType::TT_Equip && HasRandomEffect(item); };
    return Sorted(OfAllPanels(test), m_EquipRandEffSort);
}

CBagManager::Items CBagManager::GetEquipWithStarLv() const {
    auto test = [](const ItemAttribute& item) {
        return item.TagType() == TagType::TT_Equip && item.ItemCategory() != ItemCategory::IC_Wing;
    };
    return Sorted(OfAllPanels(test), m_EquipRandEffSort);
}

CBagManager::Items CBagManager::GetEnchantItemsWithEnchant() const {
    Items items =
        OfAllPanels([](const ItemAttribute& item) { return item.ItemCategory() == ItemCategory::IC_EnchantSysItem; });
    std::ranges::stable_sort(items, [](const Item& a, const Item& b) { return a->PakID < b->PakID; });
    return items;
}

CBagManager::Items CBagManager::GetGemsWithExcelIDRange(int minExcelID, int maxExcelID) {
    Items gems = GetArtifactItemsByExcelIDRange(minExcelID, maxExcelID);
    std::ranges::stable_sort(gems, [](const Item& a, const Item& b) { return GemLevel(*a) > GemLevel(*b); });
    return gems;
}

CBagManager::Items CBagManager::GetArtifactItemsByExcelIDRange(int minExcelID, int maxExcelID) {
    std::set<int> ids;
    for (const Item& item : *GetGoodsByItemType(Bag)) {
        if (item->ExcelID >= std::min(minExcelID, maxExcelID) && item->ExcelID <= maxExcelID) ids.insert(item->ExcelID);
    }
    Items totals;
    for (int id : ids) {
        if (int count = GetExcelItemNum(Bag, id); count > 0)
            totals.push_back(NewItem(id, GetCRIDByExcelID(Bag, id), count));
    }
    return totals;
}
