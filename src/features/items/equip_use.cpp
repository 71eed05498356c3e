#include "features/items/equip_use.h"

#include "actors/agent_player.h"
#include "core/ioo.h"
#include "engine/base/ref.h"
#include "features/items/item_attribute.h"
#include "models/look/equip_effect_manager.h"
#include "scripting/lua_script_mgr.h"
#include "tables/find.h"
#include "tables/records/role_date_info.h"
#include "ui/3d_scene_ui_manager.h"
#include "ui/panel_manager.h"
#include "world/main_player_info.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

using engine::Need;

// How far the player has enhanced it.
static int LevelOfSlot(int slot) {
    return AskLua("EquipMng.GetEquipLvByEquipType", {slot}).ToInt();
}

CEquipUse::CEquipUse(CMainPlayerInfo& userInfo) : m_userInfo(&userInfo) {}

void CEquipUse::AddItem(const Item& item) {
    m_DicSelfEquip.Set(Need(item).CRID, item);
    m_DicEquipType.Set(item->GetEquipType(), item);
    CheckModelAndEquipEffect(item, false);
}

void CEquipUse::RemoveItem(const Item& item) {
    m_DicSelfEquip.Remove(Need(item).CRID);
    m_DicEquipType.Remove(item->GetEquipType());
    CheckModelAndEquipEffect(item, true);
}

void CEquipUse::ChangeEquip(const Item& itemBefore, const Item& itemNow) {
    m_DicSelfEquip.Remove(Need(itemBefore).CRID);
    AddItem(itemNow);
}

CEquipUse::Item CEquipUse::GetEquipByEquipType(int type) const {
    auto* item = m_DicEquipType.TryGet(type);
    return item ? *item : nullptr;
}

void CEquipUse::ClearEquipUse() {
    m_DicSelfEquip.Clear();
    m_DicEquipType.Clear();
}

engine::Ref<C3DSceneUIManager> CEquipUse::M_3dSceneUIMng() {
    if (auto panels = Ioo::PanelManager(); panels && !m_3dSceneUIMng) m_3dSceneUIMng = panels->M_3dSceneUIManager;
    return m_3dSceneUIMng;
}

std::shared_ptr<CEquipEffectManager> CEquipUse::EquipEffectMng() {
    if (!m_EquipEffectMng) m_EquipEffectMng = Ioo::SceneManager()->EquipEffectMng;
    return m_EquipEffectMng;
}

void CEquipUse::CheckModelAndEquipEffect(const Item& item, bool isRemove) {
    int slot = Need(item).GetEquipType();
    if (auto views = M_3dSceneUIMng()) {
        ShowModel(*views, *item, isRemove);
        int level = isRemove ? 0 : LevelOfSlot(slot);
        views->UpdatePlayerEffects(slot, item->ExcelID, level);
    }
    ShowGlowOfActor();
}

// Where equipment is taken off, the player's own part shows again.
void CEquipUse::ShowModel(C3DSceneUIManager& views, const ItemAttribute& item, bool isRemove) const {
    using enum ItemCategory;
    ItemCategory category = item.ItemCategory();
    if (category != IC_Weapon && category != IC_Helmet && category != IC_Cuirass && category != IC_Wing) return;
    auto show = [&](int model) { views.UpdatePlayerModel(item.GetEquipType(), model, isRemove); };
    if (!isRemove) return show(item.ExcelID);

    // The player's hair comes back by itself.
    auto profession = Row<RoleDateInfo>(Need(m_userInfo->RoleAttribute).ProID);
    if (!profession || category == IC_Wing || category == IC_Helmet) return show(-1);
    show(category == IC_Weapon ? profession->WeaponModelID : profession->CuirassModelID);
}

void CEquipUse::ShowGlowOfActor() {
    auto player = m_userInfo->GetCurPlayer();
    if (!player) return;
    for (const auto& [crid, item] : engine::OrderedMap(m_DicSelfEquip)) {
        int slot = item->GetEquipType(), level = LevelOfSlot(slot);
        EquipEffectMng()->SetEquipEffect(slot, item->ExcelID, level, &player->Host(), "Effect");
    }
}
