#include "tables/records/reward_info.h"

#include "features/items/item_attribute.h"
#include "features/tool/common_tool.h"

std::vector<std::shared_ptr<ItemAttribute>> RewardInfo::GetAllItem() const {
    struct Entry {
        uint8_t Type;
        int Id, Num;
    };
    std::vector<std::shared_ptr<ItemAttribute>> items;
    for (const Entry& entry :
         {Entry{Item1Type, Item1Id, Item1Num}, Entry{Item2Type, Item2Id, Item2Num}, Entry{Item3Type, Item3Id, Item3Num},
          Entry{Item4Type, Item4Id, Item4Num}, Entry{Item5Type, Item5Id, Item5Num}}) {
        if (entry.Id < 1) continue;
        auto item = std::make_shared<ItemAttribute>(CCommonTool::GetProfessionItemId(entry.Id));
        item->ItemDealType = entry.Type;
        item->ItemNum = entry.Num;
        items.push_back(item);
    }
    return items;
}
