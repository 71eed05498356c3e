#pragma once

#include <memory>

#include "story/missions/mission_tip_manager.h"

class ByteBuffer;
class CMainPlayerInfo;

// The missions of the main player.
// Unfinished.
class MissionManager {
 public:
    explicit MissionManager(CMainPlayerInfo& /*userInfo*/) {}

    // The whole list, or one mission of it.
    bool ClientExplain_MapMessage(int /*nMessageID*/, const std::shared_ptr<ByteBuffer>& /*buffer*/) { return false; }
    void DayMissionInfo(const std::shared_ptr<ByteBuffer>& /*databuffer*/) {}
    std::shared_ptr<MissionTipManager> MissionTipMng = std::make_shared<MissionTipManager>();

    bool IsMissioncomplete(int missionId) const { return missionId == 0; }
    // Follows one by itself.
    bool IsMissionTrace = false;

    void InitAllMissionsState() {}
    void TraceCurMission() {}
    void CheckMissionsByLevelUp(int /*level*/) {}
    void CheckMissionsByCultivateLevelUp(int /*level*/) {}
    void ClearData() {}
};
