#pragma once

#include <optional>

#include "features/items/item_kinds.h"
#include "tables/find.h"
#include "tables/records/equip_info.h"
#include "tables/records/item_info.h"
#include "tables/records/pet_main.h"

// Each type of item has a table of its own. Reads a property that all the tables have, each under a name of its own;
// nothing when there is no such row.
template <class Equip, class Prop, class Pet>
std::optional<int> ReadItemRow(ItemType type, int excelID, Equip EquipInfo::*equip, Prop CItemInfo::*prop,
                               Pet CPetMain::*pet) {
    if (type == ItemType::IT_Equip) {
        if (auto row = Row<EquipInfo>(excelID)) return (*row).*equip;
    } else if (type == ItemType::IT_Prop) {
        if (auto row = Row<CItemInfo>(excelID)) return (*row).*prop;
    } else if (type == ItemType::IT_Pet) {
        if (auto row = Row<CPetMain>(excelID)) return (*row).*pet;
    }
    return std::nullopt;
}
