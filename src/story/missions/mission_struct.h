#pragma once

#include <cstdint>
#include <memory>

struct MissionInfo;

// A mission that the servers say the player has. The manager's maps and the scripts share the one record.
struct MissionStruct {
    // What m_yIsComplete holds. Only daily missions are offered.
    static constexpr uint8_t InProgress = 0, Completed = 1, Offered = 255;

    uint32_t m_dwID = 0;
    uint8_t m_yIsComplete = InProgress;
    // How far the player has got.
    uint8_t m_yValue = 0;
    // The round and the stars of a daily mission.
    uint8_t m_yLoopTime = 0, m_yStarLevel = 0;
    int32_t m_nTaskAward = 0;
    // Null for missions that came with the list at the login.
    std::shared_ptr<MissionInfo> m_nMissInfo;

    // Only the scripts use these.
    int32_t m_nTaskDailyType = 0;
    uint8_t m_isUnlock = 0;
    uint16_t m_boxIndex = 0;
    uint8_t m_boxState = 0, m_qurestRewardState = 0;
};
