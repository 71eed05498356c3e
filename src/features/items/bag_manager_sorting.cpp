#include "features/items/bag_manager.h"
#include "features/items/item_attribute.h"
#include "tables/records/equip_info.h"
#include "tables/records/item_info.h"

// The smaller first.
template <class Key>
static int Ascending(const ItemAttribute& a, const ItemAttribute& b, Key key) {
    int first = std::invoke(key, a), second = std::invoke(key, b);
    return first < second ? -1 : first > second;
}

int CBagManager::GemLevel(const ItemAttribute& item) {
    auto row = item.GetItemInfo();
    return row ? row->Level : 0;
}

int CBagManager::ItemAttributeSort::Compare(const ItemAttribute& item1, const ItemAttribute& item2) const {
    for (int key : ListSortType) {
        if (int order = CompareType(ESortType(key), item1, item2)) return order;
    }
    return 0;
}

int CBagManager::ItemAttributeSort::CompareType(ESortType Type, const ItemAttribute& item1,
                                                const ItemAttribute& item2) {
    auto by = [&](auto key) { return Ascending(item1, item2, key); };
    auto slot = [](const ItemAttribute& item) { return item.GetEquipType(); };
    auto byGemLevel = [&] {
        TagType tab = item1.TagType();
        return tab == item2.TagType() && (tab == TagType::TT_Item || tab == TagType::TT_Consume) ? by(GemLevel) : 0;
    };
    // clang-format off
    switch (Type) {
        case ESortType::TypeQualityAscend:         return by(&ItemAttribute::GetAptitudeID);
        case ESortType::TypeQualityDescend:        return -by(&ItemAttribute::GetAptitudeID);
        case ESortType::TypeEquipPosAscend:        return by(slot);
        case ESortType::TypeEquipPosDescend:       return -by(slot);
        case ESortType::TypeExcelIDAscend:         return by(&ItemAttribute::ExcelID);
        case ESortType::TypeExcelIDDescend:        return -by(&ItemAttribute::ExcelID);
        case ESortType::TypeEquipNumAscend:        return by(&ItemAttribute::ItemNum);
        case ESortType::TypeEquipNumDescend:       return -by(&ItemAttribute::ItemNum);
        case ESortType::TypeGemLevelAscend:        return byGemLevel();
        case ESortType::TypeGemLevelDescend:       return -byGemLevel();
        case ESortType::TypeItemCombineType:       return by(&ItemAttribute::GetCompoundType);
        case ESortType::TypeEquipNeedLevel:        return by(&ItemAttribute::GetNeeedLv);
        case ESortType::TypeEquipNeedLevelDescend: return -by(&ItemAttribute::GetNeeedLv);
        case ESortType::TypeEquipForce:            return by(&ItemAttribute::LevelupItemLevel);
        case ESortType::TypeEquipForceDescend:     return -by(&ItemAttribute::LevelupItemLevel);
        case ESortType::TypeEquipStar:             return by(&ItemAttribute::StarItemLevel);
        case ESortType::TypeEquipStarDescend:      return -by(&ItemAttribute::StarItemLevel);
        default:                                   return 0;
    }
    // clang-format on
}

void CBagManager::EquipRandEffSort::Init() {
    for (int key = 0; key < EEquipRandEffSortType::SortTypeCount; ++key) EquipRandEffSortType.push_back(key);
}

int CBagManager::EquipRandEffSort::Compare(const ItemAttribute& item1, const ItemAttribute& item2) const {
    for (int key : EquipRandEffSortType) {
        if (int order = CompareType(EEquipRandEffSortType(key), item1, item2)) return order;
    }
    return 0;
}

int CBagManager::EquipRandEffSort::CompareType(EEquipRandEffSortType Type, const ItemAttribute& item1,
                                               const ItemAttribute& item2) {
    switch (Type) {
        case EEquipRandEffSortType::Panel:
            return Ascending(item2, item1, &ItemAttribute::PanelPos);
        case EEquipRandEffSortType::EquipType:
            return Ascending(item1, item2, GetEquipTypeValue);
        case EEquipRandEffSortType::EquipApptitude:
            return Ascending(item2, item1, &ItemAttribute::GetAptitudeID);
        case EEquipRandEffSortType::EquipLevel:
            return Ascending(item2, item1, [](const ItemAttribute& item) { return item.GetEquipInfo()->NeedLv; });
        case EEquipRandEffSortType::EquipExcelID:
            return Ascending(item2, item1, &ItemAttribute::ExcelID);
        default:
            return 0;
    }
}

int CBagManager::EquipRandEffSort::GetEquipTypeValue(const ItemAttribute& item) {
    // By slot, from the weapon to the earring.
    constexpr int ranks[] = {1, 2, 4, 5, 6, 7, 8, 10, 9, 3};
    if (item.PanelPos != Worn) return 11;
    int slot = item.GetEquipType();
    return slot >= 0 && slot < std::ssize(ranks) ? ranks[slot] : 0;
}
