#pragma once

#include <cstdint>
#include <memory>

#include "engine/base/ordered_map.h"
#include "engine/maths/vectors.h"

// The bosses of the dangerous scenes.
class CDangerSceneBossManager {
 public:
    struct DangerBossInfo {
        uint32_t excelID = 0;
        // 1 while it lives.
        uint8_t aliveType = 0;
        // Where the boss is, or when it comes back, in ticks of 100 ns since the year 1.
        engine::Vector2 refreshPos;
        int64_t refreshTime = 0;
    };
    engine::OrderedMap<uint32_t, std::shared_ptr<DangerBossInfo>> m_AllDangerBossInfoDic;
    // The chosen one, and whether that choice still holds.
    std::shared_ptr<DangerBossInfo> curBossInfo;
    bool alreadySetBossInfo = false;

    // The one with the highest id among the living, else among all; null when there is none.
    std::shared_ptr<DangerBossInfo> GetBossInfo();
    // The bosses are the same for the next character.
    void ClearData() {}
};
