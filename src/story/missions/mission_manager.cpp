// The missions that the player has, and what the servers tell of them.
#include "story/missions/mission_manager.h"

#include "actors/agent_player.h"
#include "actors/agent_player_event.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "effects/play_effect_type.h"
#include "engine/base/format.h"
#include "engine/base/ref.h"
#include "features/team_manager.h"
#include "net/candgs_msg.h"
#include "net/network_manager.h"
#include "scripting/lua_script_mgr.h"
#include "sdk/sdk_manager.h"
#include "story/films/movie_plot_event.h"
#include "story/missions/mission_rules.h"
#include "tables/data_table_manager.h"
#include "tables/find.h"
#include "tables/records/filmdata_info.h"
#include "tables/records/mission_info.h"
#include "world/main_player_info.h"
#include "world/scene_manager.h"

using engine::Format;
using engine::Need;
using mission::Kind;

namespace {

using ScreenEffect = PLAYEFFECTTYPE;

constexpr const char* AddedTwice = "cannot add mission cause already exist";
constexpr const char* NotInItsGroup = "m_MissionDic does not contain this mission which mission ID is{0}";
constexpr const char* RefreshDetails = "MissionBeyond3DPanel.InitMissionInfoOut";
constexpr const char* RefreshList = "Main_LeftMiddle.InitTaskOut";

// The reads follow the order of the fields in the message. Each one starts where the last has
// stopped, so none may be moved or left out.
std::shared_ptr<MissionStruct> ReadMissionInProgress(ByteBuffer& buffer) {
    auto held = std::make_shared<MissionStruct>();
    held->m_dwID = buffer.ReadUInt();
    held->m_yIsComplete = buffer.ReadByte();
    held->m_yValue = buffer.ReadByte();
    held->m_yLoopTime = buffer.ReadByte();
    held->m_yStarLevel = buffer.ReadByte();
    held->m_nTaskAward = buffer.ReadInt();
    return held;
}

// The message has nothing but the id of a completed mission; one loop and one star are filled in
// here.
std::shared_ptr<MissionStruct> ReadCompletedMission(ByteBuffer& buffer) {
    return std::make_shared<MissionStruct>(MissionStruct{
        .m_dwID = buffer.ReadUInt(), .m_yIsComplete = MissionStruct::Completed, .m_yLoopTime = 1, .m_yStarLevel = 1});
}

}  // namespace

MissionManager::MissionManager(CMainPlayerInfo& user) : m_userInfo(user) {
    m_missionSort->Init();
    DataTableManager::Instance().OnFinishLoadTable += {this, &MissionManager::InitMissionData};
}

// The indexes are emptied first because ids are pushed onto lists: a second load would otherwise
// enter each mission twice.
void MissionManager::InitMissionData() {
    m_AllMissions = Rows<MissionInfo>();
    m_cMssnAcceptNpcMap.Clear();
    m_cMssnCompleteNpcMap.Clear();
    m_allMissionOpenConditionDic.Clear();
    auto enter = [this](Index& index, int npc, int id) {
        // A row without an NPC gets no entry, and no tip is kept for it.
        if (npc <= 0) return;
        index[npc].push_back(id);
        m_allMissionNpcTipState.Add(npc, mission::Invalid);
    };
    for (const auto& [id, row] : m_AllMissions) {
        enter(m_cMssnAcceptNpcMap, row->NpcPublishId, id);
        enter(m_cMssnCompleteNpcMap, row->NpcCompleteId, id);
        m_allMissionState.Add(id, mission::Invalid);

        auto condition = mission::Condition(row->LunchKey1);
        if (condition == mission::Condition::ENUM_MISSION_OPEN_NEED_LEVEL ||
            condition == mission::Condition::ENUM_MISSION_OPEN_NEED_MISSION) {
            OpenConditionDicAddInfo(condition, *row, row->LunchKey1Value1);
        } else if (condition == mission::Condition::ENUM_MISSION_OPEN_NEED_ANYMISSION) {
            // The row is entered under each mission that can open it, so that the end of any of
            // them finds it with one lookup. If 10 or 20 opens mission 30, then 30 stands in the
            // lists of both 10 and 20.
            for (int key : m_AllMissions.Keys()) {
                if (mission::IsOpenedBy(*row, key)) OpenConditionDicAddInfo(condition, *row, key);
            }
        }
    }
}

void MissionManager::OpenConditionDicAddInfo(ENUM_MISSION_OPEN_CONDITION condition, const MissionInfo& row, int key) {
    m_allMissionOpenConditionDic[condition][key].push_back(row.Id);
}

void MissionManager::ClearData() {
    m_MissionDic.Clear();
    m_AllMissionDic.Clear();
    // The counts are emptied in place and not replaced, so that whoever shares these maps goes on
    // seeing the live ones.
    CurTaskMonsterDic->Clear();
    CanCollectDic->Clear();
    m_NeedLevelupMissionList.clear();
    m_NeedCultivateLevelMissionList.clear();
    m_IsInitMissionManger = IsMissionTrace = IsAutoDoTaskAfterReachPos = false;
    AutoDoTaskIDAfterReachPos = CurTraceMissionID = FindNpcExcelId = CurMissionType = 0;
    FindPos = Vector3::Zero;
    agentMonster = nullptr;
    ResetSendPBPara();
}

// The answer is true for every message id, so it does not tell whether the message was used here.
bool MissionManager::ClientExplain_MapMessage(int nMessageID, const Buffer& buffer) {
    if (nMessageID == GMI_STOC_UPDATE_SINGLE_TASK_IN_LIST) UpdateMission(buffer);
    if (nMessageID == GMI_STOC_UPDATE_TASK_LIST) SerializeServerMissionList(buffer);
    return true;
}

void MissionManager::SerializeServerMissionList(const Buffer& buffer) {
    ByteBuffer& body = Need(buffer);
    // Both lists are read to their ends before the first mission is added; a read that throws
    // midway thus leaves the missions as they were. Nothing is removed here, so missions that are
    // still held from before are reported by AddMission as added twice.
    std::vector<Held> inProgress, completed;
    for (int left = body.ReadByte(); left > 0; --left) inProgress.push_back(ReadMissionInProgress(body));
    for (int left = body.ReadShort(); left > 0; --left) completed.push_back(ReadCompletedMission(body));

    m_AllMissions = Rows<MissionInfo>();
    for (const Held& held : inProgress) AddMissionDoing(held);
    for (const Held& held : completed) AddMissionComplete(held);
    RefreshPanels();
}

void MissionManager::UpdateMission(const Buffer& buffer) {
    ByteBuffer& body = Need(buffer);
    auto told = std::make_shared<MissionStruct>();
    told->m_dwID = body.ReadUInt();
    uint8_t change = body.ReadByte();
    told->m_yStarLevel = body.ReadByte();
    told->m_yLoopTime = body.ReadByte();
    // This byte and the one after the award are not used, but have to be read to get to the fields
    // behind them.
    body.ReadByte();
    told->m_nTaskAward = body.ReadInt();
    body.ReadByte();
    told->m_yValue = body.ReadByte();

    int id = int(told->m_dwID);
    Held held = GetMissionStructById(told->m_dwID);
    switch (change) {
        case Accepted:
            // An acceptance that is told again changes nothing in the mission. Only an unknown
            // mission or a daily offer can be accepted.
            if (!held || held->m_yIsComplete == MissionStruct::Offered) OnAccepted(told);
            break;
        case Progressed:
            if (!held) break;
            // Follow comes first because ChangeMissionValue asks MayLead again, and the traced
            // mission may always lead itself.
            if (MayLead(id)) Follow(id);
            ChangeMissionValue(id, told->m_yValue);
            break;
        case Completed:
            OnCompleted(id);
            break;
        case Removed:
            DelMission(told->m_dwID);
            // DelMission stores the new state but leaves the tips to its callers.
            CalcMissionTipState(id);
            break;
        case StarsChanged:
            // Both dictionaries share the struct of an accepted mission, so one assignment changes
            // the stars in both.
            if (held)
                held->m_yStarLevel = told->m_yStarLevel;
            else
                Logger::LogError("the task have not be accepted");
            break;
    }
    RefreshPanels(id, change);
}

void MissionManager::OnAccepted(const Held& held) {
    int id = int(held->m_dwID);
    // The mission takes the place of the offer.
    m_AllMissionDic.Remove(id);
    // The message has only the id, so the row is attached here. It is null for an id that the
    // table lacks.
    held->m_nMissInfo = GetMission(id);
    AddMission(held);
    m_userInfo.PlayAccessTask(ScreenEffect::ACCEPTTASK);
    AcceptTask(held->m_dwID);
}

void MissionManager::OnCompleted(int id) {
    // A mission that the player doesn't have skips the change of state and the effect, but the
    // event at the end is sent all the same.
    if (GetMissionStructById(uint32_t(id))) {
        ChangeMissionComplete(id);
        CalcMissionTipState(id);
        m_userInfo.PlayComplateTask(ScreenEffect::COMPELETEASK);
    }
    auto row = GetMission(id);
    // Daily missions are not kept once completed. The deletion comes after ChangeMissionComplete,
    // which still needs the entry in both dictionaries.
    if (row && row->TaskType == mission::BigType::E_MSSN_TYPE_DAYLY) {
        DelMission(uint32_t(id));
        CalcMissionTipState(id);
    }
    CSDKManager::EventHook(Format("clear-main-quest-{0}", uint32_t(id)));
}

void MissionManager::DayMissionInfo(const Buffer& databuffer) {
    ByteBuffer& body = Need(databuffer);
    std::vector<int> ids;
    for (int left = body.ReadByte(); left > 0; --left) ids.push_back(int(body.ReadUInt()));

    std::vector<std::shared_ptr<MissionInfo>> offers;
    for (int id : ids) {
        auto row = GetMission(id);
        auto slot = row ? mission::DailySlotOf(*row) : std::nullopt;
        // Ids without a row, or whose row belongs to no daily slot, are passed over.
        if (!slot) continue;
        const int* earlier = taskRandom.TryGet(*slot);
        // If the slot had 5 and the message brings 7, then 5 is withdrawn and 7 takes the slot. If
        // 7 is told again, nothing is withdrawn here, and the next loop withdraws it only if it
        // had been accepted.
        if (earlier && *earlier != id) Withdraw(*earlier);
        taskRandom.Set(*slot, id);
        offers.push_back(row);
    }
    for (const auto& row : offers) {
        if (FindInGroup(row->Id)) Withdraw(row->Id);
        MissionStruct offer{.m_dwID = uint32_t(row->Id), .m_yIsComplete = MissionStruct::Offered, .m_nMissInfo = row};
        // Set and not Add, because an earlier offer of the same mission may still be there and is
        // to be replaced.
        m_AllMissionDic.Set(row->Id, std::make_shared<MissionStruct>(offer));
        m_allMissionState.Set(row->Id, mission::CanAccept);
        CalcMissionTipState(row->Id);
        // A mission with a TaskAccept of 0 is asked for at once. The offer stays until
        // UpdateMission hears of the acceptance and OnAccepted removes it.
        if (row->TaskAccept == 0) Request(AcceptRequest, row->Id);
    }
}

void MissionManager::Withdraw(int id) {
    if (!m_AllMissionDic.Contains(id)) return;
    // An accepted mission needs all that DelMission undoes. A mere offer stands in no group, where
    // DelMission would report it as missing, so it is taken out by hand.
    if (FindInGroup(id)) {
        DelMission(uint32_t(id));
    } else {
        if (id == CurTraceMissionID) EndTrace();
        m_AllMissionDic.Remove(id);
    }
    // Overrides the state that DelMission has just worked out, and has to be stored before the
    // tips are calculated.
    m_allMissionState.Set(id, mission::Invalid);
    CalcMissionTipState(id);
}

void MissionManager::AddMission(Held held) {
    int id = int(Need(held).m_dwID);
    AwaitLevel(GetMissionOperateTypeById(id), id);

    mission::BigType type = GetMissionBigType(id);
    auto& group = m_MissionDic[type];
    if (!group) group = std::make_shared<Missions>();
    // A mission that is already in its group ends here, before its target could be counted a
    // second time.
    if (!group->Add(id, held)) return Logger::LogError(AddedTwice);
    if (type == mission::BigType::E_MSSN_TYPE_BRANCH) ShowBranchLineEffect = true;
    // An offer that was still listed would make this fail, which is why OnAccepted removes it
    // beforehand.
    if (!m_AllMissionDic.Add(id, held)) Logger::LogError(AddedTwice);

    auto row = FindRow(id);
    if (!row || !mission::MarksTargets(*row) || held->m_yIsComplete == MissionStruct::Completed) return;
    // A mission that is already complete wants no more targets. Counting it would leave a count
    // behind, since the later discounts are only for missions that are going.
    if (AnalyzePlayerMissionState(id) != mission::Complete) CountTarget(*row);
}

void MissionManager::AddMissionDoing(const Held& held) {
    AddMission(held);
    ChangeStateAndTips(int(held->m_dwID));
}

void MissionManager::AddMissionComplete(const Held& held) {
    int id = int(held->m_dwID);
    AddMission(held);
    // Has to follow AddMission, which enters the mission as it was read and may put it on a level
    // list, from which it is taken here.
    DataProcessComplete(id);
    ChangeStateAndTips(id);
    ChangeMissionStateByFormerMission(id);
}

// A film and a change of shape take up the trace themselves when they are over.
void MissionManager::AcceptTask(uint32_t nMissionID) {
    int id = int(nMissionID);
    ChangeStateAndTips(id);
    // The client may have accepted the mission by itself, in the middle of another.
    auto row = FindRow(id);
    bool isWanted = row && row->TaskAccept != 0;
    // If 10 is traced and leads somewhere, a new mission 20 with a TaskAccept of 1 takes the trace
    // over, while with 0 it leaves the trace to 10.
    if (isWanted || MayLead(id)) Follow(id);
    int film = GetMissionDialogId(id, MissionOperateType::MSOperateAccept);
    if (film > 0) return MoviePlotEvent::Request(film);
    if (!IsChangeModelTask(id)) TraceUnlessLed(id);
}

bool MissionManager::MayLead(int id) const {
    // Null when the mission is itself the traced one, or when the trace names no row; in both
    // cases it may lead. FindRow is used because a trace of 0 is ordinary and should not be
    // logged.
    auto traced = id != CurTraceMissionID ? FindRow(CurTraceMissionID) : nullptr;
    return !traced || !LeadsSomewhere(*traced);
}

bool MissionManager::LeadsSomewhere(const MissionInfo& row) const {
    State state = GetMissionState(row.Id);
    auto phase = mission::PhaseOf(row, state);
    // Without a phase for its state the mission leads nowhere, even if the player has chosen it.
    if (!phase) return false;
    return phase->TraceKey == 1 || row.Id == m_ChosenMissionID || (state == mission::Complete && row.TaskSubmit == 0);
}

void MissionManager::Follow(int id) {
    // The player's choice holds only as long as the trace stays on that mission: after 10 was
    // chosen, Follow(10) keeps the choice and Follow(20) drops it.
    if (id != CurTraceMissionID) m_ChosenMissionID = 0;
    CurTraceMissionID = id;
}

void MissionManager::TraceUnlessLed(int id) {
    bool isHunt = AskLua("TaskBeyond3DPanel.IsHuntTask", {id}).ToBool();
    bool leads = m_userInfo.TeamManager->IsLeader();
    if (isHunt && !leads) return;
    // When another mission keeps the trace, this one can only be handed in on the side, and the
    // player is not sent anywhere.
    if (MayLead(id))
        TraceTypeOperate(id, false, false);
    else
        HandInByTheWay(id);
}

void MissionManager::ChangeMissionValue(int nMissionid, int nValue) {
    Held held = FindInGroup(nMissionid);
    if (!held) return Logger::LogError(Format("does not contain this mission which mission ID is{0}", nMissionid));
    auto row = GetMission(nMissionid);
    // Progress that is told again must not take away what another mission has counted.
    bool isCounted = row && IsCounted(*row);
    held->m_yValue = uint8_t(nValue);
    if (!row) return;
    // With 5 needed, a value of 4 returns here and only takes up the gathering again, while 5 goes
    // on to the new state.
    if (nValue < mission::NeededCount(*row)) {
        if (MayLead(nMissionid)) GatherAgain(*row);
        return;
    }

    State state = ChangeMissionState(nMissionid);
    // isCounted was worked out before the new value was stored, when the mission was still going.
    // Asked here, IsCounted would judge by the full count, and the target would never be
    // discounted.
    if (isCounted) DiscountTarget(*row);
    if (state == mission::Complete) PlayCanSubmitEffect(row->CompleteKey);
    bool hasFilm = state == mission::Complete && row->CanSubmitStoryId > 0;
    if (hasFilm) MoviePlotEvent::Request(row->CanSubmitStoryId);
    CalcMissionTipState(nMissionid);
    if (!hasFilm) TraceUnlessLed(nMissionid);
}

void MissionManager::GatherAgain(const MissionInfo& row) const {
    if (row.CompleteKey != Kind::E_MSSN_TYPE_BASE_COLLECTION || row.CompleteKeyValue5 != 0) return;
    auto player = m_userInfo.GetCurPlayer();
    // Without a current player, or without his events, nothing is sent.
    if (auto events = player ? player->AgentPlayerEvent : nullptr) events->SendCollectMsgToServer(agentMonster);
}

// Kinds outside this list, such as talking or reaching a level, become ready to hand in without an
// effect.
void MissionManager::PlayCanSubmitEffect(int missionType) const {
    constexpr int celebrated[] = {Kind::E_MSSN_TYPE_BASE_KILL_MONSTER,
                                  Kind::E_MSSN_TYPE_BASE_COLLECTION,
                                  Kind::E_MSSN_TYPE_BASE_KILLMONSTER_DROP_ITEM,
                                  Kind::E_MSSN_TYPE_BASE_CONVOY,
                                  Kind::E_MSSN_TYPE_BASE_UseItem,
                                  Kind::E_MSSN_TYPE_BASE_Search,
                                  Kind::E_MSSN_TYPE_BASE_ACTION,
                                  Kind::E_MSSN_TYPE_BASE_OPERATE};
    if (std::ranges::count(celebrated, missionType)) m_userInfo.PlayCanSubmitTask(ScreenEffect::CANSUBMITTASK);
}

void MissionManager::ChangeMissionComplete(int missionid) {
    // The servers may end a mission before its count is full.
    auto row = GetMission(missionid);
    // Has to come before DataProcessComplete: IsCounted is true only for a mission that is going,
    // and that ends once it is marked as completed.
    if (row && IsCounted(*row)) DiscountTarget(*row);
    DataProcessComplete(missionid);
    ChangeMissionState(missionid);
    ChangeMissionStateByFormerMission(missionid);
    // Comes after the states of the missions that this one opens have been worked out, as it asks
    // for those that are open by now.
    CheckAutoAcceptMission(false);

    // Asked once and remembered, because EndTrace and Follow below change what MayLead would
    // answer.
    bool leads = MayLead(missionid);
    if (leads) {
        if (missionid == CurTraceMissionID) EndTrace();
        auto next = row ? FindRow(row->TaskNextId) : nullptr;
        // The trace passes to the next mission only if that has a TaskAccept of 1. Otherwise it
        // becomes 0, which leaves it free for whichever mission is accepted next.
        Follow(next && next->TaskAccept == 1 ? next->Id : 0);
    }
    int film = GetMissionDialogId(missionid, MissionOperateType::MsOperateFinish);
    if (film > 0) return MoviePlotEvent::Request(film);
    if (leads && !IsChangeModelTask(missionid)) TraceCurMission();
}

void MissionManager::DataProcessComplete(int missionid) {
    // Taken off its level list, the mission is no longer looked at when the player rises.
    if (auto* waiting = LevelListOf(GetMissionOperateTypeById(missionid))) std::erase(*waiting, missionid);
    auto complete = [missionid](const Held& held, const char* miss) {
        if (!held) return Logger::LogError(Format(miss, missionid));
        held->m_yIsComplete = MissionStruct::Completed;
    };
    // Both lookups normally reach the same struct. Both are made so that an entry missing from
    // either dictionary gets its own line in the log.
    complete(FindInGroup(missionid), NotInItsGroup);
    complete(GetMissionStructById(uint32_t(missionid)),
             "m_AllMissionDic does not contain this mission(Complete) which mission ID is{0}");
}

void MissionManager::DelMission(uint32_t nMissionId) {
    int id = int(nMissionId);
    if (id == CurTraceMissionID) {
        EndTrace();
        CallLua("Main_LeftMiddle.ChangeTraceMissionId", {0});
    }
    auto row = GetMission(id);
    // Relies on the state stored last, so it has to run before ChangeMissionState at the end
    // replaces that.
    if (row && mission::MarksTargets(*row) && GetMissionState(id) == mission::Going) DiscountTarget(*row);
    std::erase(m_NeedLevelupMissionList, id);
    std::erase(m_NeedCultivateLevelMissionList, id);

    auto group = GroupOf(id);
    if (group && group->Remove(id))
        CallLua(RefreshDetails);
    else
        Logger::LogError(Format(NotInItsGroup, nMissionId));
    if (!m_AllMissionDic.Remove(id))
        Logger::LogError(
            Format("m_AllMissionDic does not contain this mission(del) which mission ID is{0}", nMissionId));
    // Only after both removals, so that the state is worked out for a mission that the player no
    // longer has.
    ChangeMissionState(id);
}

// Kills have a map of their own, and all other marked targets share the one for gathering. The
// maps lie behind pointers, so a const method can hand them out for changing.
MissionManager::Counts& MissionManager::CountsOf(const MissionInfo& row) const {
    return row.CompleteKey == Kind::E_MSSN_TYPE_BASE_KILL_MONSTER ? *CurTaskMonsterDic : *CanCollectDic;
}

// Works the state out afresh instead of reading the stored one, so callers must ask before they
// change the mission.
bool MissionManager::IsCounted(const MissionInfo& row) const {
    return mission::MarksTargets(row) && AnalyzePlayerMissionState(row.Id) == mission::Going;
}

// The first mission that wants a target creates its count and turns the mark on; later ones only
// raise the count. Two missions for row 300 make one mark and a count of 2.
void MissionManager::CountTarget(const MissionInfo& row) {
    int target = row.CompleteKeyValue1;
    if (CountsOf(row).Add(target, 1))
        Ioo::SceneManager()->Objects.DealMonsterExclamation(target, true, row.CompleteKey);
    else
        ++CountsOf(row)[target];
}

void MissionManager::DiscountTarget(const MissionInfo& row) {
    int target = row.CompleteKeyValue1;
    int* count = CountsOf(row).TryGet(target);
    // A count going from 2 to 1 ends here and the mark stays, since another mission still wants
    // the target. A target without a count is ignored.
    if (!count || --*count > 0) return;
    // The entry must go and not stay at 0, or the next CountTarget could not add it anew and would
    // not turn the mark on.
    CountsOf(row).Remove(target);
    Ioo::SceneManager()->Objects.DealMonsterExclamation(target, false, row.CompleteKey);
}

std::vector<int>* MissionManager::LevelListOf(int kind) {
    if (kind == Kind::E_MSSN_TYPE_BASE_LEVELUP) return &m_NeedLevelupMissionList;
    return kind == Kind::E_MSSN_TYPE_BASE_CULTIVATE_LEVEL ? &m_NeedCultivateLevelMissionList : nullptr;
}

void MissionManager::AwaitLevel(int kind, int id) {
    auto* waiting = LevelListOf(kind);
    // AddMission calls this before it knows whether the mission is new, so the id may be on the
    // list already.
    if (waiting && !std::ranges::count(*waiting, id)) waiting->push_back(id);
}

void MissionManager::Request(int request, int id) {
    Ioo::NetworkManager()->OpPlayerMission(uint32_t(id), request);
}

void MissionManager::RefreshPanels() {
    CallLua(RefreshList);
    CallLua(RefreshDetails);
}

void MissionManager::RefreshPanels(int id, uint8_t change) {
    CallLua(RefreshList, {uint32_t(id), change});
    CallLua(RefreshDetails);
}

std::shared_ptr<MissionInfo> MissionManager::FindRow(int id) const {
    const auto* row = m_AllMissions.TryGet(id);
    return row ? *row : nullptr;
}

std::shared_ptr<MissionInfo> MissionManager::GetMission(int id) const {
    auto row = FindRow(id);
    if (!row) Logger::Log(Format("当前任务ID：{0} 不存在！！！！", id));
    return row;
}

// Finds daily offers as well as accepted missions, so a result alone does not mean that the player
// has accepted it. FindInGroup finds no offers.
MissionManager::Held MissionManager::GetMissionStructById(uint32_t id) const {
    const Held* held = m_AllMissionDic.TryGet(int(id));
    return held ? *held : nullptr;
}

// The group is returned as a shared pointer, so it stays alive for the caller even if scripts
// change the dictionary meanwhile.
std::shared_ptr<MissionManager::Missions> MissionManager::GroupOf(int id) const {
    const auto* group = m_MissionDic.TryGet(GetMissionBigType(id));
    return group ? *group : nullptr;
}

MissionManager::Held MissionManager::FindInGroup(int id) const {
    auto group = GroupOf(id);
    const Held* held = group ? group->TryGet(id) : nullptr;
    return held ? *held : nullptr;
}

int MissionManager::GetMissionOperateTypeById(int id) const {
    auto row = GetMission(id);
    return row ? row->CompleteKey : 0;
}

ENUM_MISSION_BIG_TYPE MissionManager::GetMissionBigType(int id) const {
    auto row = GetMission(id);
    if (!row) return mission::BigType::E_MSSN_TYPE_NONE;
    // Types beyond the last known one are logged and fall under E_MSSN_TYPE_NONE, as do ids
    // without a row. Adding and removing both take the group from here, so such missions are still
    // found again.
    if (row->TaskType <= mission::BigType::E_MSSN_TYPE_ACHIEVE) return mission::BigType(row->TaskType);
    Logger::LogError(Format("mission table:: task:::task_type value is not defined which value is {0}", row->TaskType));
    return mission::BigType::E_MSSN_TYPE_NONE;
}

bool MissionManager::IsMissioncomplete(int missionId) const {
    Held held = GetMissionStructById(uint32_t(missionId));
    // A mission that the player doesn't have, or that is merely offered, is not complete.
    return missionId == 0 || (held && held->m_yIsComplete == MissionStruct::Completed);
}

int MissionManager::GetMissionNeedValueById(int id) const {
    auto row = GetMission(id);
    return row ? mission::NeededCount(*row) : 0;
}

int MissionManager::GetMissionDialogId(int id, MissionOperateType operateType) const {
    auto row = GetMission(id);
    int story = 0;
    if (row && operateType == MissionOperateType::MSOperateAccept) story = row->ReceiveStoryId;
    if (row && operateType == MissionOperateType::MsOperateFinish) story = row->CompleteStoryId;
    // A story that the film table lacks counts as no film. The callers then go on to trace, and do
    // not wait for a film that would never end.
    auto film = story > 0 ? Row<CFilmdataInfo>(story) : nullptr;
    return film ? film->Id : -1;
}

bool MissionManager::IsChangeModelTask(int id) const {
    auto row = Row<MissionInfo>(id);
    if (!row) {
        Logger::LogError(Format("此任务不存在:::{0}", id));
        return false;
    }
    // Which field tells of the shape depends on the kind: the fourth value for gathering, the
    // first for talking. Other kinds answer false. AcceptTask and ChangeMissionComplete do not
    // trace when this is true.
    return (row->CompleteKey == Kind::E_MSSN_TYPE_BASE_COLLECTION && row->CompleteKeyValue4 != 0) ||
           (row->CompleteKey == Kind::E_MSSN_TYPE_BASE_TALK && row->CompleteKeyValue1 != 0);
}
