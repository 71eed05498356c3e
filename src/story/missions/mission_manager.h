#pragma once

#include <memory>

#include "engine/base/ordered_map.h"
#include "story/missions/mission_tip_manager.h"
#include "world/monster_attribute.h"

class AgentMonster;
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
    bool IsAutoDoTaskAfterReachPos = false;
    int CurTraceMissionID = 0;
    int FindNpcExcelId = 0;
    void NpcInteraction() {}
    void NextOperateAfterReach() {}
    void TraceMissionAfterDialog() {}

    ENUM_MISSION_NPC_STATE AnalyzeNpcTipState(int /*npcId*/) {
        return ENUM_MISSION_NPC_STATE::ENUM_MISSION_NPC_STATE_INVALID;
    }
    // By a monster's row: how many missions want it killed, or gathered.
    using Counts = engine::OrderedMap<int, int>;
    std::shared_ptr<Counts> CurTaskMonsterDic = std::make_shared<Counts>(), CanCollectDic = std::make_shared<Counts>();
    const std::shared_ptr<Counts>& GetCollectDic() const { return CanCollectDic; }
    // What is being gathered for a mission.
    engine::Ref<AgentMonster> agentMonster;

    void InitAllMissionsState() {}
    void TraceCurMission() {}
    // The bar of a delivery that waits for the player to come to rest.
    void StartSendProgressBar() {}
    void ResetSendPBPara() {}
    void CheckMissionsByLevelUp(int /*level*/) {}
    void CheckMissionsByCultivateLevelUp(int /*level*/) {}
    void ClearData() {}
};
