#pragma once

#include <memory>

#include "engine/base/ordered_map.h"

// One way to come back to life: how often it was used, when last, and how long it takes until the next time.
struct ReviveDate {
    int nRebornType = 0;
    int nRebornTimes = 0;
    int nRebornLastTime = 0;
    int nRebornCoolTime = 0;
};

// The ways in which the main player can come back to life.
class PlayerReviveManager {
 public:
    // The first record of a type stays.
    void OnSetReviveDate(const std::shared_ptr<ReviveDate>& reviveDate) {
        if (reviveDate) m_ReviveInfo.Add(reviveDate->nRebornType, reviveDate);
    }
    // Null for an unknown type.
    std::shared_ptr<ReviveDate> GetReviveDate(int reviveType) const;
    void ClearData() { m_ReviveInfo.Clear(); }

 private:
    engine::OrderedMap<int, std::shared_ptr<ReviveDate>> m_ReviveInfo;
};
