#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/maths/vectors.h"
#include "features/items/item_kinds.h"
#include "features/items/item_parts.h"
#include "world/base_init_data.h"

struct CItemInfo;
struct EquipInfo;

// An item: a stack in the bag, a piece of worn equipment, a drop in the world or an entry of a reward. What kind of
// item it is follows from its ExcelID, what it is called and worth from the row of that id.
class ItemAttribute final : public BaseInitData {
 public:
    explicit ItemAttribute(int nExcelId);
    // Makes another item of it; what the player did to it stays.
    void Initialize(int nExcelId);

    // Null until somebody sets them.
    std::shared_ptr<std::vector<std::shared_ptr<EquipAttribute>>> AllEquipAttribute;
    std::shared_ptr<PetAttribute> AllPetAttribute;
    // Fills in placeholders for random and suit effects; the scripts put the real ones in their place.
    void InitEquipAttribute();

    // Set for drops: the owner's id, if somebody owns the drop, and for how long.
    int PlayerGlobleID = 0;
    float LeftTime = 0;
    int SceneID = 0;
    engine::Vector3 Position;
    engine::Quaternion Rotation;
    float ModelScale = 1;

    // Money counts each coin.
    int ItemNum = 0;
    // How many of them a combination shall take.
    int UserNum = 0;
    // Where the item lies: a CBagManager::EPanelType, 255 for nowhere, and the cell in that panel.
    uint8_t PanelPos = 255;
    uint8_t PakID = 0;
    int BagPanelPos = 0;
    bool IsNewItem = false;
    // In a reward, the kind of its entry.
    uint8_t ItemDealType = 0;
    uint8_t LevelupItemLevel = 0;
    uint16_t CurrentForceLvTime = 0;
    uint8_t StarItemLevel = 0;
    uint32_t ItemOrigin = 0;
    uint32_t UnlockTime = 0;
    int64_t SellChilling = -1;
    uint32_t Experience = 0;

    // An id that is no item's keeps the type that was there before.
    ::ItemType ItemType() const;
    void SetItemType(::ItemType type) { m_ItemType = type; }
    ::TagType TagType() const { return TagTypeOf(ExcelID); }
    ::ItemCategory ItemCategory() const;
    int GetEquipType() const { return GetEquipType(ExcelID); }
    static int GetEquipType(int ExcelID) { return EquipTypeOf(ExcelID); }

    // Empty when there is no such equipment.
    std::shared_ptr<EquipInfo> GetEquipInfo() const;
    // Null when there is no such item.
    std::shared_ptr<CItemInfo> GetItemInfo() const;

    // These read the item's row in the table of its type; 0 when there is none.
    int GetAptitudeID() const;
    int GetDiamond() const;
    int GetCoin() const;
    int GetImageIdById() const;
    int GetNameIdById() const;
    int GetIntroID() const;
    int GetSaleValue() const;
    int GetNeeedLv() const;
    int GetAuctionValue() const;
    int GetTypeTxtID() const;
    // -1 when there is none.
    int GetCompoundType() const;

    // Nothing when there is no text for it.
    std::optional<std::string> GetItemName() const;
    // The name in the colour of the item's quality, or in that of money, for labels.
    std::optional<std::string> GetItemNameWithColor() const;
    // Money with its amount.
    std::optional<std::string> GetItemNameAndNumWithColor() const;

 private:
    mutable ::ItemType m_ItemType = ::ItemType::IT_None;
};
