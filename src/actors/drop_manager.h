#pragma once

#include <memory>
#include <vector>

#include "engine/base/ordered_map.h"
#include "engine/objects/component.h"

class CDynamicObject;
class CFallItem;
class ItemAttribute;

// What a kind of monster leaves behind: up to sixteen items, each with its chance. For scripts only.
struct SDropPackData {
    int IDDrop = 0, ItemNum = 0;
    int ItemID1 = 0, ItemID2 = 0, ItemID3 = 0, ItemID4 = 0, ItemID5 = 0, ItemID6 = 0, ItemID7 = 0, ItemID8 = 0;
    int ItemID9 = 0, ItemID10 = 0, ItemID11 = 0, ItemID12 = 0, ItemID13 = 0, ItemID14 = 0, ItemID15 = 0, ItemID16 = 0;
    float DropRate1 = 0, DropRate2 = 0, DropRate3 = 0, DropRate4 = 0, DropRate5 = 0, DropRate6 = 0, DropRate7 = 0,
          DropRate8 = 0, DropRate9 = 0, DropRate10 = 0, DropRate11 = 0, DropRate12 = 0, DropRate13 = 0, DropRate14 = 0,
          DropRate15 = 0, DropRate16 = 0;
};

// The drops that lie around, and the picking up of those in the main player's reach.
class CDropManager final : public engine::Component {
    using Drop = engine::Ref<CFallItem>;

 public:
    void Start() override;
    void OnDestroy() override;

    void AddDropItem(int nCRID, const engine::Ref<CDynamicObject>& fallItem);
    void RemoveDropItem(int nCRID);
    // Sorts the drops, the best ones first.
    void RefreshDropItems();
    void Clear();

    void UpdatePickup();
    std::vector<std::shared_ptr<ItemAttribute>> GetPickUpItems() const;
    // The drop is the next one to be picked up, or there is none.
    bool IsPick(int nCRID) const;
    bool IsNoPick() const { return !m_DropItemList.empty(); }

    // World units.
    float AutomaticPicking = 0;
    // Seconds.
    float AutomaticPickupTime = 0;
    // How fast a drop flies into the player.
    float EffectDuration = 0;
    // The effect of each quality; 0 for money.
    engine::OrderedMap<int, int> DropItemEffects;

 private:
    void InitPickup();
    void InitDropItemEffect();
    void PickItems();

    engine::OrderedMap<int, Drop> m_DropItemDic;
    std::vector<Drop> m_DropItemList;
    int m_SysFlowTipsEventID = 0;
};
