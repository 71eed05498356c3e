#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/ordered_map.h"
#include "engine/base/ref.h"
#include "engine/maths/vectors.h"
#include "story/missions/mission_kinds.h"
#include "story/missions/mission_list.h"
#include "story/missions/mission_struct.h"
#include "story/missions/mission_tip_manager.h"
#include "story/seal/seal_mission_data.h"

class AgentMonster;
class ByteBuffer;
class CMainPlayerInfo;

// The missions of the main player: mirrors those that the servers say he has, keeps a state for every row of the task
// table and the NPCs' tips that follow from them, and leads the player from step to step. Scripts are called all along
// the way and may change anything in here, so lists are walked as copies.
class MissionManager : public engine::Referable {
    using State = ENUM_MISSION_NPC_STATE;
    using Vector3 = engine::Vector3;
    using Buffer = std::shared_ptr<ByteBuffer>;
    using Held = std::shared_ptr<MissionStruct>;
    template <class V>
    using ById = engine::OrderedMap<int, V>;

 public:
    explicit MissionManager(CMainPlayerInfo& user);

    CMainPlayerInfo& UserInfo() const { return m_userInfo; }
    // Indexes the task table, once that is loaded.
    void InitMissionData();
    // Clears what belongs to the character, after a logout. The indexes, the states, the tips and the daily slots stay.
    void ClearData();

    // What the servers tell. A message that is cut short throws before it has changed anything.
    bool ClientExplain_MapMessage(int nMessageID, const Buffer& buffer);
    void SerializeServerMissionList(const Buffer& buffer);
    void UpdateMission(const Buffer& buffer);
    void DayMissionInfo(const Buffer& databuffer);

    void AddMission(Held held);
    void ChangeMissionValue(int nMissionid, int nValue);
    void ChangeMissionComplete(int missionid);
    void DelMission(uint32_t nMissionId);

    // Null, and a line in the log, where the table has no such row.
    std::shared_ptr<MissionInfo> GetMission(int id) const;
    // Null where the table has no such row; nothing is logged.
    std::shared_ptr<MissionInfo> FindRow(int id) const;
    Held GetMissionStructById(uint32_t id) const;
    // The mission's kind.
    int GetMissionOperateTypeById(int id) const;
    ENUM_MISSION_BIG_TYPE GetMissionBigType(int id) const;
    // True for the id 0 too.
    bool IsMissioncomplete(int missionId) const;
    int GetMissionNeedValueById(int id) const;
    // The film of that step of the mission; -1 for none.
    int GetMissionDialogId(int id, MissionOperateType operateType) const;
    // Whether the mission gives the player another shape.
    bool IsChangeModelTask(int id) const;

    // The first of these works the state out without storing it, the second stores it, the third answers what was
    // stored.
    State AnalyzePlayerMissionState(int missionID) const;
    State ChangeMissionState(int missionID);
    State GetMissionState(int missionID) const;
    // To be called once after each login.
    void InitAllMissionsState();
    // Works out the states of the missions that this one may open.
    void ChangeMissionStateByFormerMission(int missionID);
    void CheckMissionsByLevelUp(int level);
    void CheckMissionsByCultivateLevelUp(int level);
    // Asks for all open missions that need no NPC, or only for those that a level opens.
    void CheckAutoAcceptMission(bool isLevelCheck);

    // The tips over NPCs, who are known by their row.
    void CalcMissionTipState(int nMissionId);
    State AnalyzeNpcTipState(int nExcelId);
    void RefreshThisNpcTipState(int npcExcelID);
    // What can be handed in to the NPC, accepted from him, and what is going and will end with him.
    std::vector<uint32_t> IterateMissionAtCompletNpc(int nNpcExcelId) const;
    std::vector<uint32_t> IterateMissionAtAcceptNpc(int nNpcExcelId) const;
    std::vector<uint32_t> IterateDoMissionAtCompletNpc(int nNpcExcelId) const;

    // The flight with which a new player arrives.
    void SetFirstEnterRoomFlag(ENUM_PLAYER_SPECIAL_FLAGS flag);
    void AutoFly();

    // Tracing: takes the mission's next step. From a panel the player has asked for it himself.
    void TraceTypeOperate(int id, bool bPanelOperate, bool bJumpFubenCheck);
    void TraceCurMission() { TraceTypeOperate(CurTraceMissionID, false, false); }
    void TraceMissionAfterDialog() { TraceCurMission(); }
    void StopTracMission();
    // Forgets the traced mission, since the player follows another wish of his own.
    void ForgetTrace();
    // The type is the state whose phase is meant. A point of zero stands for none.
    void GoToMissionPos(int type, int nMissionId, bool bPanelOperate);
    Vector3 GetMissionPosById(int type, int id, bool bPanelOperate, bool bIsSecondTarget);
    int GetMissionNpcExcelIdById(int type, int id) const;
    int GetMissionNpcSceneId(int type, int id) const;

    // The bar of a teleport, which waits for the player to come to rest. The scripts tell how it ended.
    void CreateSendProgressBar(int id);
    void StartSendProgressBar();
    void ResetSendPBPara();
    void SendRransmitMsgToServer(int nMissionId);
    void BreakTransmitEffect();

    // Called at the end of a walk.
    void NpcInteraction();
    // The player may have come for this monster or NPC before it appeared, and missions may have changed meanwhile.
    void OnAppeared(AgentMonster& monster);
    // Talks to the NPC of this row, or gathers what is nearest to the point. False when nobody of the row is there.
    bool SearchNpc(int nExcelId, Vector3 vTarget);
    void NextOperateAfterReach();

    // For the scripts' panels.
    std::vector<std::shared_ptr<MisssionLuaStruct>> GetPlayerCurrentMissions(bool isTracePanel) const;
    // A message of the count and the ids.
    Buffer GetCanAcceptMissionId(bool isTracePanel);
    std::string GetMissionName(int id) const;
    std::string GetMissionTraceTxt(int state, int missionid) const;
    // The next three texts have the player's name filled in.
    std::string GetMissionAcceptTxt(int nMissionId) const;
    std::string GetMissionCompleteTxt(int nMissionId) const;
    std::string GetNpcInquiry(int nInquiry) const;
    int GetMissionValueById(uint32_t id) const;
    // The entries of a reward count from 1.
    int GetRewardItemId(int nMissionId, int nIdx) const;
    int GetRewardItemNum(int nMissionId, int nIdx) const;
    // The items of a row of the reward table.
    std::vector<std::shared_ptr<MissionRewardStruct>> GetCurrentMissionRewards(int index) const;
    int GetDayMissionLoopTimeById(int id) const;
    int GetDayMissionStarById(int id) const;
    // The factors of a daily mission's rewards.
    float DayMisssionStarRewardValue(int starValue, int RandomID) const;
    float DayMisssionLoopRewardValue(int loop, int RandomID) const;
    // The daily mission for experience that the player is on; 0 for none.
    int IsHaveEmpireBountyMission() const;
    // These two find the NPC by its CRID.
    int GetNpcNameById(int ncrid) const;
    int GetNpcExcelIdById(int ncrid) const;
    bool IsRightNpc(int nMissionId, int nMissionState, int nNpcCrid) const;

    std::shared_ptr<MissionTipManager> MissionTipMng = std::make_shared<MissionTipManager>();
    std::shared_ptr<MisssionLuaStructSort> m_missionSort = std::make_shared<MisssionLuaStructSort>();

    // The missions that the player has: by big type, and all together. Daily offers are only among the latter.
    using Missions = ById<Held>;
    engine::OrderedMap<ENUM_MISSION_BIG_TYPE, std::shared_ptr<Missions>> m_MissionDic;
    Missions m_AllMissionDic;
    // The mission that was offered last in each daily slot.
    ById<int> taskRandom;
    // How many missions want a monster killed, or something gathered, by its row.
    using Counts = ById<int>;
    std::shared_ptr<Counts> CurTaskMonsterDic = std::make_shared<Counts>(), CanCollectDic = std::make_shared<Counts>();
    const std::shared_ptr<Counts>& GetCollectDic() const { return CanCollectDic; }
    // Missions that are complete once the player has the level, or the cultivation level.
    std::vector<int> m_NeedLevelupMissionList, m_NeedCultivateLevelMissionList;

    // The task table, and its missions by the NPC who gives them, by the one who takes them, and by what opens them.
    using Index = ById<std::vector<int>>;
    ById<std::shared_ptr<MissionInfo>> m_AllMissions;
    Index m_cMssnAcceptNpcMap, m_cMssnCompleteNpcMap;
    engine::OrderedMap<ENUM_MISSION_OPEN_CONDITION, Index> m_allMissionOpenConditionDic;
    ById<State> m_allMissionState, m_allMissionNpcTipState;
    bool m_IsInitMissionManger = false;
    // The scripts set this back to false.
    bool ShowBranchLineEffect = false;
    // Only the scripts use this.
    int CurMissionId = 0;

    int CurTraceMissionID = 0;
    // The player is on his way, and goes on after a change of the scene.
    bool IsMissionTrace = false;
    // The player fights for this mission when he gets there.
    bool IsAutoDoTaskAfterReachPos = false;
    int AutoDoTaskIDAfterReachPos = 0;
    // The NPC or monster to whom the player is going, for what kind of mission, and where.
    int FindNpcExcelId = 0;
    int CurMissionType = 0;
    Vector3 FindPos;
    // The object that was gathered last.
    engine::Ref<AgentMonster> agentMonster;
    std::shared_ptr<SealMissionData> sealMissionData = std::make_shared<SealMissionData>();
    // The bar of a teleport is waiting, for this mission.
    bool IsShouldCreateSendPB = false;
    int m_CreateSendBarID = 0;

 private:
    // The requests that NetworkManager::OpPlayerMission takes.
    static constexpr int AcceptRequest = 1, HandInRequest = 3;
    // What has happened to a mission, as the servers and the scripts number it.
    enum Change : uint8_t { Accepted = 1, Progressed, Completed, Removed, StarsChanged };

    void OpenConditionDicAddInfo(ENUM_MISSION_OPEN_CONDITION condition, const MissionInfo& row, int key);
    // Null where the player has no mission of its big type.
    std::shared_ptr<Missions> GroupOf(int id) const;
    Held FindInGroup(int id) const;

    void AddMissionDoing(const Held& held);
    void AddMissionComplete(const Held& held);
    void OnAccepted(const Held& held);
    void OnCompleted(int id);
    void AcceptTask(uint32_t nMissionID);
    void DataProcessComplete(int missionid);
    void PlayCanSubmitEffect(int missionType) const;
    void GatherAgain(const MissionInfo& row) const;
    // The traced mission may lead the player. Others may only while there is none, or while it leads nowhere.
    bool MayLead(int id) const;
    // Whether the client takes the mission's next step, or the player has chosen it in a panel and takes the step
    // himself.
    bool LeadsSomewhere(const MissionInfo& row) const;
    void Follow(int id);
    // Members of a team leave a hunt to their leader.
    void TraceUnlessLed(int id);
    // The traced mission is gone, and with it the walk or the teleport that it has begun.
    void EndTrace();
    // The servers offer the mission, or another one in its daily slot: whatever the player has of it goes.
    void Withdraw(int id);
    Counts& CountsOf(const MissionInfo& row) const;
    bool IsCounted(const MissionInfo& row) const;
    void CountTarget(const MissionInfo& row);
    void DiscountTarget(const MissionInfo& row);
    // Null for a kind that waits for no level.
    std::vector<int>* LevelListOf(int kind);
    void AwaitLevel(int kind, int id);
    static void Request(int request, int id);
    static void RefreshPanels();
    static void RefreshPanels(int id, uint8_t change);

    State StateOfProgress(const MissionInfo& row, int progress) const;
    bool IsOpen(const MissionInfo& row) const;
    void ChangeStateAndTips(int id);
    void Reconsider(ENUM_MISSION_OPEN_CONDITION condition, int key);
    void CheckLevelMissions(std::vector<int> ids);
    std::vector<uint32_t> MissionsAt(const Index& index, int npc, State state) const;
    // The monsters of the scene with this row.
    static std::vector<engine::Ref<AgentMonster>> MonstersOfRow(int excelId);
    // The monsters of this row that are in the player's plane.
    static std::vector<engine::Ref<AgentMonster>> MonstersInSight(int excelId);

    // False where the player's dungeon or plane keeps the mission from being traced.
    bool MayTrace(const MissionInfo& row, bool bPanelOperate, bool bJumpFubenCheck);
    // Whether the mission can be done where the player is: planes have only main missions.
    bool BelongsHere(const MissionInfo& row) const;
    void HandIn(const std::shared_ptr<MissionInfo>& row);
    // Hands the mission in without a word to the player, who is busy with something else.
    void HandInByTheWay(int id);
    void PrepareArrival(const MissionInfo& row, State state, int slot);
    void TakeStep(const MissionInfo& row, State state, bool bPanelOperate);
    void OpenPanelOf(const MissionInfo& row);
    Vector3 ReachablePoint(int type, int id, bool bPanelOperate, const Vector3& first);
    Vector3 GatherPoint(const Vector3& otherwise) const;

    // The missions that can be accepted, in the order of the table.
    std::vector<std::shared_ptr<MissionInfo>> OpenMissions(bool isTracePanel) const;
    // A value of a mission that the player has. When he doesn't have it, `what` names the value in the report.
    int HeldValue(int id, uint8_t MissionStruct::*value, const char* what) const;

    // The traced mission, if the player has chosen it in a panel.
    int m_ChosenMissionID = 0;

    CMainPlayerInfo& m_userInfo;
};
