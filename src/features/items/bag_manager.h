#pragma once

#include <cstdint>
#include <memory>
#include <vector>

class CMainPlayerInfo;
class ItemAttribute;

// The main player's inventory.
// Unfinished.
class CBagManager {
 public:
    explicit CBagManager(CMainPlayerInfo& /*userInfo*/) {}

    // Those that still fit.
    std::vector<std::shared_ptr<ItemAttribute>> GetCanPickUpListItem(
        const std::vector<std::shared_ptr<ItemAttribute>>& /*items*/) const {
        return {};
    }
    // The scripts show when the bag is full.
    void SetEmptyCellCount(int /*count*/) {}
    // Tells when the next cell opens.
    void SetBagUnlockTimeTask() {}
    void ClearData() {}

    // Cells that are open, and all that there can be.
    int BagCount = 0, BagNum = 0;
    int64_t UnlockTime = 0;
    bool AlreadySetBagNum = false;
};
