/*
 * Turns a reward's five fixed slots into a list of items in slot order.
 */
#include "tables/records/reward_info.h"

#include "features/items/item_attribute.h"
#include "features/items/item_tables.h"

std::vector<std::shared_ptr<ItemAttribute>> RewardInfo::GetAllItem() const {
    std::vector<std::shared_ptr<ItemAttribute>> items;
    for (const Entry& entry : Entries()) {
        // An id of 0 or below marks an empty slot, whatever its count.
        if (entry.Id < 1) continue;
        auto item = std::make_shared<ItemAttribute>(GetProfessionItemId(entry.Id));
        item->ItemDealType = entry.Type;
        item->ItemNum = entry.Num;
        items.push_back(item);
    }
    return items;
}
