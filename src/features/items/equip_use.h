#pragma once

#include <memory>

#include "engine/base/ordered_map.h"
#include "engine/base/ref.h"

class C3DSceneUIManager;
class CEquipEffectManager;
class CMainPlayerInfo;
class ItemAttribute;

// The main player's equipment. Every change shows on the player's figure in the panels, and in the glow of his actor.
class CEquipUse {
    using Item = std::shared_ptr<ItemAttribute>;

 public:
    explicit CEquipUse(CMainPlayerInfo& userInfo);

    void AddItem(const Item& item);
    void RemoveItem(const Item& item);
    // If the items' slots differ, the old slot stays filled.
    void ChangeEquip(const Item& itemBefore, const Item& itemNow);
    // Null for an empty slot.
    Item GetEquipByEquipType(int type) const;
    void ClearEquipUse();
    void CheckModelAndEquipEffect(const Item& item, bool isRemove);

    engine::Ref<C3DSceneUIManager> M_3dSceneUIMng();
    void SetM_3dSceneUIMng(const engine::Ref<C3DSceneUIManager>& views) { m_3dSceneUIMng = views; }
    std::shared_ptr<CEquipEffectManager> EquipEffectMng();
    void SetEquipEffectMng(const std::shared_ptr<CEquipEffectManager>& effects) { m_EquipEffectMng = effects; }

 private:
    void ShowModel(C3DSceneUIManager& views, const ItemAttribute& item, bool isRemove) const;
    void ShowGlowOfActor();

    // By CRID, and by slot.
    engine::OrderedMap<int, Item> m_DicSelfEquip, m_DicEquipType;
    engine::Ref<C3DSceneUIManager> m_3dSceneUIMng;
    std::shared_ptr<CEquipEffectManager> m_EquipEffectMng;
    engine::Ref<CMainPlayerInfo> m_userInfo;
};
