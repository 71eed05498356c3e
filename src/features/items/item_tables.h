// Properties of an item by its id, whatever table it stands in. Scripts know the functions under the same names.
#pragma once

#include <vector>

#include "features/items/item_kinds.h"

// The type is reported when there is none.
ItemType GetItemTypeByExcelID(int excelID);

// -1 without a row.
int GetNameIDByExcelID(int excelID);
int GetIntroIDByExcelID(int excelID);
int GetImageIDByExcelID(int excelID);
int GetAptitudeIDByExcelID(int excelID);
int GetMaxNumByExcelID(int excelID);
// The next three answer 0 without a row.
int GetUIEffectIDByExcelID(int excelID);
int GetEquipSuitID(int excelId);
int GetFashionModleId(int id);

// Rewards name some items by placeholders that stand for another item in each profession. Any other id comes back as it
// is; -1 when the main player's item cannot be found.
int GetProfessionItemId(int itemId);
// The item that stands for a currency, by the kind of a reward entry; -1 for kinds that are none.
int GetMoneyId(int type);
// The items to show for a reward, those of the main player's profession.
std::vector<int> GetRewardShowItemIds(int id);
// The bit of a flag word that belongs to a state.
int GetOperatingState(int mState, int singleItemFlag);
