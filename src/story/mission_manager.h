#pragma once

class ByteBuffer;
class CMainPlayerInfo;

// The missions of the main player.
// Unfinished.
class MissionManager {
 public:
    explicit MissionManager(CMainPlayerInfo& /*userInfo*/) {}

    bool IsMissioncomplete(int missionId) const { return missionId == 0; }
    void TraceCurMission() {}
    void CheckMissionsByLevelUp(int /*level*/) {}
    void CheckMissionsByCultivateLevelUp(int /*level*/) {}
    void ClearData() {}
};
