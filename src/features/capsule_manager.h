/*
 * Stores one draw record for each lottery id and hands it out again by that id.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "core/logger.h"
#include "engine/base/ordered_map.h"

// The player's draws in one lottery.
struct CapsuleInfo {
    int m_nLotteryDrawID = 0, m_nLotteryLastTime = 0, m_nLotteryCoolTime = 0, m_nLotteryTotalTimes = 0;
    uint8_t m_nLottaryDayTimes = 0;
    int m_itemID = 0;
    uint8_t m_itemCount = 0;
    int m_isPartner = 0;
    std::vector<std::shared_ptr<CapsuleInfo>> list;
};

// The last draw of each lottery.
class CapsuleManager {
 public:
    // The record must not be null, since its own id becomes the key.
    void AddCapsuleInfo(const std::shared_ptr<CapsuleInfo>& info) { m_capsuleInfo.Set(info->m_nLotteryDrawID, info); }
    std::shared_ptr<CapsuleInfo> GetCapsuleInfoById(int ID) const {
        if (auto* info = m_capsuleInfo.TryGet(ID)) return *info;
        // A lottery that has not been drawn from yet ends here too, so null is an ordinary answer
        // that callers must expect.
        Logger::Log("不存在的抽奖信息 或者还没有进行过此类型的抽奖" + std::to_string(ID));
        return nullptr;
    }

 private:
    engine::OrderedMap<int, std::shared_ptr<CapsuleInfo>> m_capsuleInfo;
};
