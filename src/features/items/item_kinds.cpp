#include "features/items/item_kinds.h"

#include <algorithm>
#include <iterator>

namespace {

constexpr int FirstEquip = 1'000'000, LastEquip = 3'199'999;
constexpr int FirstWing = 3'000'000;

bool IsWithin(int id, int first, int last) {
    return id >= first && id <= last;
}

}  // namespace

ItemType ItemTypeOf(int excelID) {
    if (IsWithin(excelID, FirstEquip, LastEquip)) return ItemType::IT_Equip;
    if (IsWithin(excelID, 10'000, 99'999)) return ItemType::IT_Prop;
    if (IsWithin(excelID, 100'000, 110'000)) return ItemType::IT_Pet;
    return ItemType::IT_None;
}

TagType TagTypeOf(int excelID) {
    if (IsWithin(excelID, FirstEquip, LastEquip)) return TagType::TT_Equip;
    bool isConsumed = IsWithin(excelID, 25'000, 25'499) || IsWithin(excelID, 27'000, 28'999) ||
                      IsWithin(excelID, 31'000, 31'999) || IsWithin(excelID, 100'000, 110'000);
    return isConsumed ? TagType::TT_Consume : TagType::TT_Item;
}

ItemCategory ItemCategoryOf(int excelID) {
    // Each range of ids ends where the next one begins.
    static constexpr struct {
        int First;
        ItemCategory Category;
    } ranges[] = {
        {10'000, ItemCategory::IC_Money},
        {12'000, ItemCategory::IC_Diamond},
        {14'000, ItemCategory::IC_CoinObligate},
        {20'000, ItemCategory::IC_EquipStrSysItem},
        {20'100, ItemCategory::IC_SkillSysItem_MagicBook},
        {20'200, ItemCategory::IC_SkillSysItem_Stone},
        {20'300, ItemCategory::IC_SkillSysItem_ResetWater},
        {20'400, ItemCategory::IC_DragonSysItem},
        {20'500, ItemCategory::IC_WingSysItem},
        {20'600, ItemCategory::IC_StarUpSysItem},
        {20'700, ItemCategory::IC_EnchantSysItem},
        {20'800, ItemCategory::IC_SpriteStoneItem},
        {20'900, ItemCategory::IC_OtherItem},
        {21'400, ItemCategory::IC_Artifact},
        {22'000, ItemCategory::IC_MountsItem},
        {22'300, ItemCategory::IC_FashionID},
        {25'000, ItemCategory::IC_ExpItem},
        {25'100, ItemCategory::IC_ThewItem},
        {25'200, ItemCategory::IC_MedBackItem},
        {25'300, ItemCategory::IC_PlayerMedBackItem},
        {25'400, ItemCategory::IC_StoreMedBackItem},
        {25'500, ItemCategory::IC_PetItem},
        {26'100, ItemCategory::IC_LifeSkill},
        {27'000, ItemCategory::IC_PeckGift},
        {29'000, ItemCategory::IC_None},
        {30'000, ItemCategory::IC_StoneItem},
        {31'000, ItemCategory::IC_ScriptUseItem},
        {32'000, ItemCategory::IC_TaskUseItem},
        {40'000, ItemCategory::IC_DropPreview},
        {42'000, ItemCategory::IC_ItemObligate},
        {50'000, ItemCategory::IC_ActivityItem},
        {52'000, ItemCategory::IC_ItemObligate},
        {100'000, ItemCategory::IC_Pet},
        {110'001, ItemCategory::IC_None},
        {FirstEquip, ItemCategory::IC_Weapon},
        {1'100'000, ItemCategory::IC_Necklace},
        {1'200'000, ItemCategory::IC_Ring},
        {1'300'000, ItemCategory::IC_Dress},
        {1'400'000, ItemCategory::IC_Helmet},
        {1'500'000, ItemCategory::IC_Cuirass},
        {1'600'000, ItemCategory::IC_Leg},
        {1'700'000, ItemCategory::IC_Shoes},
        {1'800'000, ItemCategory::IC_Pants},
        {1'900'000, ItemCategory::IC_Earing},
        {2'000'000, ItemCategory::IC_EquipObligate},
        {FirstWing, ItemCategory::IC_Wing},
        {LastEquip + 1, ItemCategory::IC_None},
    };
    auto next = std::upper_bound(std::begin(ranges), std::end(ranges), excelID,
                                 [](int id, const auto& range) { return id < range.First; });
    return next == std::begin(ranges) ? ItemCategory::IC_None : std::prev(next)->Category;
}

EquipType EquipTypeOf(int excelID) {
    if (IsWithin(excelID, FirstWing, LastEquip)) return EquipType::ET_Wing;
    if (IsWithin(excelID, FirstEquip, 1'999'999)) return EquipType((excelID - FirstEquip) / 100'000);
    return EquipType::ET_None;
}
