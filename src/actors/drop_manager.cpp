#include "actors/drop_manager.h"

#include <algorithm>

#include "actors/agent_player.h"
#include "actors/fall_item.h"
#include "core/ioo.h"
#include "core/tools/mathfx.h"
#include "features/items/bag_manager.h"
#include "features/items/item_attribute.h"
#include "net/network_manager.h"
#include "scripting/lua_script_mgr.h"
#include "tables/data_table_manager.h"
#include "tables/find.h"
#include "tables/records/table_define.h"
#include "world/main_player_info.h"
#include "world/scene_manager.h"

using engine::Ref;

namespace {

// Better quality first, then lower types, then higher ids.
bool ComesBefore(const Ref<CFallItem>& a, const Ref<CFallItem>& b) {
    if (!a || !b) return !a && b;
    const ItemAttribute& left = *a->ItemAttribute();
    const ItemAttribute& right = *b->ItemAttribute();
    if (left.GetAptitudeID() != right.GetAptitudeID()) return left.GetAptitudeID() > right.GetAptitudeID();
    if (left.ItemType() != right.ItemType()) return left.ItemType() < right.ItemType();
    return left.ExcelID > right.ExcelID;
}

}  // namespace

void CDropManager::Start() {
    DataTableManager::Instance().OnFinishLoadTable += {this, &CDropManager::InitPickup};
}

void CDropManager::OnDestroy() {
    DataTableManager::Instance().OnFinishLoadTable -= {this, &CDropManager::InitPickup};
}

void CDropManager::InitPickup() {
    auto tip = LuaScriptMgr::Instance().Read("ENUM_SYS_FLOWTIPS_EVENT.ENUM_EVENT_EQUIPBAGFULLNOIN");
    m_SysFlowTipsEventID = tip.IsNumber() ? tip.ToInt() : 0;
    AutomaticPickupTime = std::clamp(Constant<float>(CTableDefine::TypeAutomaticPickupTime), 1.0f, 10.0f);
    AutomaticPicking = std::max(Constant<float>(CTableDefine::TypeAutomaticPicking), 1.0f);
    EffectDuration = std::clamp(Constant<float>(CTableDefine::TypeEffectDuration), 1.0f, 100.0f);
    InitDropItemEffect();
    // The tables may be loaded again.
    RestartRepeating(&CDropManager::UpdatePickup, 0, AutomaticPickupTime);
}

void CDropManager::InitDropItemEffect() {
    const std::pair<int, int> effects[] = {
        {0, CTableDefine::TypePickupItemGoldEffect}, {1, CTableDefine::TypeDropItemWhiteEffect},
        {2, CTableDefine::TypeDropItemGreenEffect},  {3, CTableDefine::TypeDropItemBlueEffect},
        {4, CTableDefine::TypeDropItemPurpreEffect}, {5, CTableDefine::TypeDropItemOrangeEffect},
        {6, CTableDefine::TypeDropItemRedEffect},
    };
    for (auto [quality, constant] : effects) DropItemEffects.Add(quality, Constant<int>(constant));
}

void CDropManager::AddDropItem(int nCRID, const Ref<CDynamicObject>& fallItem) {
    auto drop = engine::As<CFallItem>(fallItem);
    if (!drop) return;
    m_DropItemDic.Set(nCRID, drop);
    RefreshDropItems();
}

void CDropManager::RemoveDropItem(int nCRID) {
    if (m_DropItemDic.Remove(nCRID)) RefreshDropItems();
}

void CDropManager::RefreshDropItems() {
    m_DropItemList.clear();
    for (const auto& [crid, drop] : m_DropItemDic) m_DropItemList.push_back(drop);
    std::stable_sort(m_DropItemList.begin(), m_DropItemList.end(), ComesBefore);
}

void CDropManager::Clear() {
    m_DropItemDic.Clear();
    m_DropItemList.clear();
}

void CDropManager::UpdatePickup() {
    if (!m_DropItemList.empty()) PickItems();
}

std::vector<std::shared_ptr<ItemAttribute>> CDropManager::GetPickUpItems() const {
    std::vector<std::shared_ptr<ItemAttribute>> items;
    auto player = Ioo::MainPlayer();
    if (!player) return items;
    for (const auto& drop : m_DropItemList) {
        if (!drop || !drop->HasItem() || drop->IsMoney()) continue;
        if (Mathfx::Distance(drop->Position(), player->Position()) <= AutomaticPicking)
            items.push_back(drop->ItemAttribute());
    }
    return items;
}

void CDropManager::PickItems() {
    auto candidates = GetPickUpItems();
    auto user = Ioo::User();
    if (candidates.empty() || !user) return;
    std::vector<int> crids;
    for (const auto& item : user->BagManager->GetCanPickUpListItem(candidates)) crids.push_back(item->CRID);
    if (crids.empty()) {
        CallLua("ShowSystemFlowTips", {m_SysFlowTipsEventID});
    } else if (auto network = Ioo::NetworkManager()) {
        network->SendPickItems(crids);
    }
}

bool CDropManager::IsPick(int nCRID) const {
    return m_DropItemList.empty() || (m_DropItemList[0] && m_DropItemList[0]->ItemAttribute()->CRID == nCRID);
}
