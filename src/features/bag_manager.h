#pragma once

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
    void ClearData() {}
};
