/*
 * Holds the player's items in several indexes that have to agree: all items by CRID, each panel's
 * items, the bag's items by tag, the used cells and the room left on stacks. PutIn and TakeOut
 * keep the item indexes, TakeCell and FreeCell the cells, and adding, removing and moving are
 * built from these four. They find their entries through the item's own PanelPos and PakID, so
 * those fields may change only between taking out and putting in. Changes to worn items are passed
 * on to m_EquipUse. The class also times the request for the next bag cell.
 */
#include "features/items/bag_manager.h"

#include <numeric>

#include "core/ioo.h"
#include "core/logger.h"
#include "core/time_base_info.h"
#include "core/time_manager.h"
#include "engine/base/integers.h"
#include "engine/base/ref.h"
#include "features/items/equip_use.h"
#include "features/items/item_attribute.h"
#include "features/items/item_tables.h"
#include "net/byte_buffer.h"
#include "net/candgs_msg.h"
#include "net/network_manager.h"
#include "scripting/lua_script_mgr.h"
#include "world/main_player_info.h"

using engine::WrappingAdd;
using engine::WrappingSubtract;

static constexpr const char* UnlockTask = "BagMngUnlock";

template <class T>
static void RemoveFirst(std::vector<T>& list, const T& value) {
    // A value that is not in the list is no error; TakeOut relies on this.
    if (auto found = std::ranges::find(list, value); found != list.end()) list.erase(found);
}

CBagManager::CBagManager(CMainPlayerInfo& userInfo)
    : m_EquipUse(std::make_shared<CEquipUse>(userInfo)), m_userInfo(&userInfo) {
    m_EquipRandEffSort.Init();
}

void CBagManager::ClearData() {
    m_DicAllGoodsItem.Clear();
    m_DicCanPutNums.Clear();
    m_AllItemsList.Clear();
    m_DicPanelItem.Clear();
    m_DicPosUse.Clear();
    m_DicTagItem.Clear();
    m_EquipUse->ClearEquipUse();
    ClearSortType();
    // With BagNum at -1, GetPanelNoUsePos finds no free bag cell until real numbers arrive.
    BagCount = BagNum = -1;
    m_emptyCellCount = 0;
    UnlockTime = -1;
    AlreadySetBagNum = IsUnlockingCell = IsBagDataInit = false;
    // Otherwise a countdown from before the reset could still send an unlock request. The clock
    // may be missing at this point.
    if (auto clock = Ioo::TimerManager()) clock->RemoveTimeTask(UnlockTask);
}

void CBagManager::SetEmptyCellCount(int count) {
    m_emptyCellCount = count;
    CallLua("Main_MiddleBottom.ShowBagFullEffectOut");
}

void CBagManager::SetBagUnlockTimeTask() {
    auto clock = Ioo::TimerManager();
    int64_t now = clock->GetCurrentSeconds();
    // A moment that has already passed, or the -1 left by ClearData, means that nothing is being
    // unlocked, and no task is added.
    IsUnlockingCell = UnlockTime > now;
    if (!IsUnlockingCell) return;
    auto task = std::make_shared<CTimeBaseInfo>();
    task->EventName = UnlockTask;
    task->ShowType = CTimeBaseInfo::EShowType::TypeNumberFour;
    task->OverTime = SendUnlockMessage();
    // With now at 1000 and UnlockTime at 1090 the countdown lasts 90 seconds. The cap is worked
    // out in 64 bits and keeps the difference within an int.
    task->SetOverTimeBySecond(int(std::min(UnlockTime, now + INT32_MAX) - now));
    clock->AddTimeTask(task);
}

engine::Callback<> CBagManager::SendUnlockMessage() {
    return {this, &CBagManager::RequestNextCell};
}

// The order of the writes is the layout of the message. Its last byte is the number of cells
// wanted, so a BagCount of 30 asks for 31.
void CBagManager::RequestNextCell() {
    auto message = std::make_shared<ByteBuffer>();
    message->WriteUShort(GMI_CTOS_LGS_APPLY_BAGENLARGE);
    message->WriteByte(3);
    message->WriteByte(uint8_t(WrappingAdd(BagCount, 1)));
    Ioo::NetworkManager()->SendMessage(message);
}

CBagManager::Items& CBagManager::ListOf(int panel) {
    auto& list = m_AllItemsList[panel];
    // The list is made on first use, so callers get a valid reference for a new panel too.
    if (!list) list = std::make_shared<Items>();
    return *list;
}

void CBagManager::PutIn(const Item& item) {
    m_DicPanelItem[item->PanelPos].Set(item->CRID, item);
    ListOf(item->PanelPos).push_back(item);
    // Tags and stack room are kept for the bag alone; items in other panels are done here.
    if (item->PanelPos != Bag) return;
    m_DicTagItem[item->TagType()].push_back(item);
    UpdateItemNum(Bag, item->ExcelID, 0, item->ItemNum, true, false);
}

void CBagManager::TakeOut(const Item& item) {
    if (auto* items = m_DicPanelItem.TryGet(item->PanelPos)) items->Remove(item->CRID);
    RemoveFirst(ListOf(item->PanelPos), item);
    // Only bag items are listed by tag, so for an item from another panel this finds nothing.
    RemoveFirst(m_DicTagItem[item->TagType()], item);
    UpdateItemNum(item->PanelPos, item->ExcelID, item->ItemNum, 0, false, true);
}

void CBagManager::TakeCell(const ItemAttribute& item) {
    m_DicPosUse[item.PanelPos].push_back(item.PakID);
    if (item.PanelPos == Bag) m_emptyCellCount = WrappingSubtract(m_emptyCellCount, 1);
}

void CBagManager::FreeCell(const ItemAttribute& item) {
    if (auto* cells = m_DicPosUse.TryGet(item.PanelPos)) RemoveFirst(*cells, int(item.PakID));
    if (item.PanelPos == Bag) m_emptyCellCount = WrappingAdd(m_emptyCellCount, 1);
}

void CBagManager::AddGoodsItem(Item item) {
    // A known CRID is refused before any other index is touched; going on would list the item
    // twice and count its cell twice.
    if (!m_DicAllGoodsItem.Add(engine::Need(item).CRID, item))
        return Logger::LogError(fmt::format("添加物品失败,当前背包已经拥有该物品ID::{}", item->CRID));
    PutIn(item);
    TakeCell(*item);
    if (item->PanelPos == Worn) m_EquipUse->AddItem(item);
}

void CBagManager::RemoveGoodsItem(Item itemInfo) {
    if (!m_DicAllGoodsItem.Remove(engine::Need(itemInfo).CRID))
        return Logger::LogError(fmt::format("删除物品失败,当前背包中没有该物品ID::{}", itemInfo->CRID));
    // The clean-up goes by the PanelPos and PakID of the item passed in, so they must still be
    // those it was put in with.
    TakeOut(itemInfo);
    FreeCell(*itemInfo);
    if (itemInfo->PanelPos == Worn) m_EquipUse->RemoveItem(itemInfo);
}

void CBagManager::UpdateItemNum(uint8_t PanelType, int excelID, int itemOldNum, int itemNewNum, bool isAddNew,
                                bool isRemove) {
    // The room for an ExcelID is how many more items fit on its existing stacks in the bag. With a
    // limit of 99, a new stack of 30 adds 99 - 30 = 69. Growing it to 40 adds 30 - 40 and leaves
    // 59. Removing it adds 40 - 99 and leaves 0.
    if (PanelType != Bag) return;
    if (!isAddNew && !m_DicCanPutNums.Contains(excelID)) return Logger::LogError("剩余堆叠数量更改出错ExcelID::");
    int gained = isAddNew ? GetMaxNumByExcelID(excelID) : itemOldNum;
    int taken = !isAddNew && isRemove ? GetMaxNumByExcelID(excelID) : itemNewNum;
    int& room = m_DicCanPutNums[excelID];
    room = WrappingAdd(room, WrappingSubtract(gained, taken));
    // Negative room means that the counts no longer agree, so the entry is dropped and logged
    // instead of being kept.
    if (room >= 0) return;
    m_DicCanPutNums.Remove(excelID);
    Logger::LogError(fmt::format("剩余堆叠数量ExcelID删除出错::{}要删除的数量::::{}", excelID,
                                 WrappingSubtract(itemNewNum, itemOldNum)));
}

void CBagManager::UpdateItemPosOnlyOne(int crid, uint8_t panelIndex, uint8_t pos) {
    Item item = GetGoodsItem(crid);
    if (!item || (item->PanelPos == panelIndex && item->PakID == pos)) return;
    // Read now, because PanelPos is overwritten below.
    bool wasWorn = item->PanelPos == Worn;
    // Both calls need the old panel and cell to find the entries, so they come before the new
    // position is set.
    TakeOut(item);
    FreeCell(*item);
    item->PanelPos = panelIndex;
    item->PakID = pos;
    PutIn(item);
    TakeCell(*item);
    if (panelIndex == Worn) m_EquipUse->AddItem(item);
    // Wings stay on the figure.
    if (wasWorn && item->GetEquipType() != EquipType::ET_Wing) m_EquipUse->RemoveItem(item);
}

void CBagManager::ChangeItemPos(int crid1, int crid2) {
    Item first = GetGoodsItem(crid1), second = GetGoodsItem(crid2);
    if (!first || !second || first == second) return;
    bool firstWasWorn = first->PanelPos == Worn, secondWasWorn = second->PanelPos == Worn;
    // Both items leave the indexes before either position changes. The same two cells stay in use
    // and merely trade items, so neither TakeCell nor FreeCell is called.
    TakeOut(first);
    TakeOut(second);
    std::swap(first->PanelPos, second->PanelPos);
    std::swap(first->PakID, second->PakID);
    PutIn(second);
    PutIn(first);
    // The item that was worn is passed first and the one that took its place second. If both were
    // worn, both calls run.
    if (firstWasWorn) m_EquipUse->ChangeEquip(first, second);
    if (secondWasWorn) m_EquipUse->ChangeEquip(second, first);
}

void CBagManager::BagSortOverRefreshPosUse(int panelNum, int count) {
    // A cell's number is a byte.
    auto& cells = m_DicPosUse.Set(panelNum, std::vector<int>(size_t(std::clamp(count, 0, 256))));
    // Marks the first cells as used without gaps: a count of 3 gives 0, 1 and 2. A negative count
    // gives an empty list.
    std::iota(cells.begin(), cells.end(), 0);
}

int CBagManager::FirstFreeCell(int panel, int cells) const {
    auto* used = m_DicPosUse.TryGet(panel);
    // A panel without a list of used cells has its first cell free. Otherwise the lowest gap wins:
    // with 0, 1 and 3 in use the answer is 2, and -1 means that all are taken.
    if (!used) return 0;
    for (int cell = 0; cell < cells; ++cell) {
        if (std::ranges::find(*used, cell) == used->end()) return cell;
    }
    return -1;
}

int CBagManager::GetPanelNoUsePos(int iPanelType) {
    // BagNum must exceed the number of items in the bag before a cell is looked for among the
    // BagCount cells. Panels other than the bag get -1.
    return iPanelType == Bag && BagNum > std::ssize(ListOf(Bag)) ? FirstFreeCell(Bag, BagCount) : -1;
}

int CBagManager::GetPetPanelNoUsePos() const {
    // The limit is read from the scripts on each call, so it is not kept here.
    return FirstFreeCell(Pets, LuaScriptMgr::Instance().Read("PET_ENUM.PET_PANEL_MAX_NUM").ToInt());
}
