// The state of every mission, and the tips over the NPCs that follow from them.
#include "actors/agent_monster.h"
#include "actors/agent_player.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "engine/base/format.h"
#include "net/network_manager.h"
#include "scene/flights/spline_controller.h"
#include "story/missions/mission_manager.h"
#include "story/missions/mission_rules.h"
#include "world/main_player_info.h"
#include "world/monster_attribute.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

using engine::Format;
using mission::Condition;
using mission::Kind;

mission::State MissionManager::AnalyzePlayerMissionState(int missionID) const {
    auto row = GetMission(missionID);
    if (!row) return mission::Invalid;
    Held held = GetMissionStructById(uint32_t(missionID));
    if (!held) return IsOpen(*row) ? mission::CanAccept : mission::CannotAccept;
    if (held->m_yIsComplete == MissionStruct::Offered) return mission::CanAccept;
    if (held->m_yIsComplete != MissionStruct::InProgress) return mission::Over;
    return StateOfProgress(*row, held->m_yValue);
}

mission::State MissionManager::StateOfProgress(const MissionInfo& row, int progress) const {
    auto judge = [](int amount, int need) { return amount >= need ? mission::Complete : mission::Going; };
    switch (row.CompleteKey) {
        case Kind::E_MSSN_TYPE_BASE_TALK:
            return mission::Complete;
        // Only the servers know when missions of these kinds are done.
        case Kind::E_MSSN_TYPE_BASE_EXPENDITEM:
        case Kind::E_MSSN_TYPE_BASE_SPECIAL_PARAM:
            return mission::Going;
        case Kind::E_MSSN_TYPE_BASE_LEVELUP:
            return judge(m_userInfo.RoleAttribute->Level, row.CompleteKeyValue1);
        case Kind::E_MSSN_TYPE_BASE_CULTIVATE_LEVEL:
            return judge(m_userInfo.RoleAttribute->CultivateLv, row.CompleteKeyValue1);
        case Kind::E_MSSN_TYPE_BASE_THE_DUNGEON_IS_SUCCESS:
            return judge(progress, row.CompleteKeyValue2);
        case Kind::E_MSSN_TYPE_BASE_SPECIAL:
            if (row.CompleteKeyValue1 == 1 || row.CompleteKeyValue1 == 2) return judge(progress, row.CompleteKeyValue2);
            break;
        default:
            if (engine::IsDefinedEnum(Kind(row.CompleteKey))) return judge(progress, mission::NeededCount(row));
    }
    Logger::LogError(Format("client does not contain this mission Type:::which type ID is:::{0}", row.CompleteKey));
    return mission::Going;
}

bool MissionManager::IsOpen(const MissionInfo& row) const {
    auto admits = [](int asked, int own) {
        constexpr int anyone = 100;
        return asked == anyone || asked == own;
    };
    const RoleAttribute& role = *m_userInfo.RoleAttribute;
    if (!admits(row.TaskAcceptProID, role.ProID) || !admits(row.TaskAcceptCampID, role.JoinCampType)) return false;

    if (row.LunchKey1 == Condition::ENUM_MISSION_OPEN_NEED_LEVEL) return role.Level >= row.LunchKey1Value1;
    if (row.LunchKey1 == Condition::ENUM_MISSION_OPEN_NEED_MISSION) {
        // A daily mission that is only offered counts, too.
        Held former = GetMissionStructById(uint32_t(row.LunchKey1Value1));
        return former && former->m_yIsComplete != MissionStruct::InProgress;
    }
    // No mission, 0, counts as complete.
    return mission::IsOpenedBy(row, 0) || std::ranges::any_of(m_AllMissionDic, [&](const auto& entry) {
               return mission::IsOpenedBy(row, entry.first) && IsMissioncomplete(entry.first);
           });
}

mission::State MissionManager::ChangeMissionState(int missionID) {
    if (m_allMissionState.Contains(missionID))
        return m_allMissionState.Set(missionID, AnalyzePlayerMissionState(missionID));
    Logger::LogError(Format("does not contain this missionID in MissionStateDic, which missionID is:::{0}", missionID));
    return mission::Invalid;
}

mission::State MissionManager::GetMissionState(int missionID) const {
    if (const State* state = m_allMissionState.TryGet(missionID)) return *state;
    Logger::LogError(Format("m_allMissionState does not contain this missionID which is:::{0}", missionID));
    return mission::Invalid;
}

void MissionManager::ChangeStateAndTips(int id) {
    ChangeMissionState(id);
    CalcMissionTipState(id);
}

void MissionManager::InitAllMissionsState() {
    if (std::exchange(m_IsInitMissionManger, true)) return;
    ShowBranchLineEffect = true;
    for (int id : m_AllMissions.Keys()) {
        State before = GetMissionState(id), state = ChangeMissionState(id);
        if (state == before) continue;
        CalcMissionTipState(id);
        if (state == mission::Over) ChangeMissionStateByFormerMission(id);
    }
    RefreshPanels();
}

void MissionManager::Reconsider(ENUM_MISSION_OPEN_CONDITION condition, int key) {
    const Index* index = m_allMissionOpenConditionDic.TryGet(condition);
    const auto* ids = index ? index->TryGet(key) : nullptr;
    if (!ids) return;
    for (int id : std::vector(*ids)) ChangeStateAndTips(id);
}

void MissionManager::ChangeMissionStateByFormerMission(int missionID) {
    Reconsider(Condition::ENUM_MISSION_OPEN_NEED_ANYMISSION, missionID);
    Reconsider(Condition::ENUM_MISSION_OPEN_NEED_MISSION, missionID);
}

void MissionManager::CheckMissionsByLevelUp(int level) {
    Reconsider(Condition::ENUM_MISSION_OPEN_NEED_LEVEL, level);
    CheckAutoAcceptMission(true);
    CheckLevelMissions(m_NeedLevelupMissionList);
}

void MissionManager::CheckMissionsByCultivateLevelUp(int /*level*/) {
    CheckLevelMissions(m_NeedCultivateLevelMissionList);
}

void MissionManager::CheckLevelMissions(std::vector<int> ids) {
    for (int id : ids) {
        if (ChangeMissionState(id) != mission::Complete) continue;
        CalcMissionTipState(id);
        RefreshPanels(id, Completed);
    }
}

void MissionManager::CheckAutoAcceptMission(bool isLevelCheck) {
    for (const auto& [id, state] : m_allMissionState) {
        auto row = state == mission::CanAccept ? GetMission(id) : nullptr;
        if (!row || row->TaskAccept != 0) continue;
        if (!isLevelCheck || row->LunchKey1 == Condition::ENUM_MISSION_OPEN_NEED_LEVEL) Request(AcceptRequest, id);
    }
}

void MissionManager::CalcMissionTipState(int nMissionId) {
    auto row = GetMission(nMissionId);
    if (!row) return;
    for (int npc : {row->NpcPublishId, row->NpcCompleteId}) {
        AnalyzeNpcTipState(npc);
        RefreshThisNpcTipState(npc);
    }
}

mission::State MissionManager::AnalyzeNpcTipState(int nExcelId) {
    State tip = mission::Invalid;
    if (!IterateMissionAtCompletNpc(nExcelId).empty())
        tip = mission::Complete;
    else if (!IterateMissionAtAcceptNpc(nExcelId).empty())
        tip = mission::CanAccept;
    else if (!IterateDoMissionAtCompletNpc(nExcelId).empty())
        tip = mission::Going;
    if (State* stored = m_allMissionNpcTipState.TryGet(nExcelId)) *stored = tip;
    return tip;
}

void MissionManager::RefreshThisNpcTipState(int npcExcelID) {
    const State* tip = npcExcelID != 0 ? m_allMissionNpcTipState.TryGet(npcExcelID) : nullptr;
    if (!tip) return;
    for (const auto& monster : MonstersOfRow(npcExcelID)) {
        if (!monster->IsNpc()) continue;
        monster->MonsterAttribute->MissionState = *tip;
        monster->SetMissionStateModel();
    }
}

std::vector<engine::Ref<AgentMonster>> MissionManager::MonstersOfRow(int excelId) {
    std::vector<engine::Ref<AgentMonster>> monsters;
    for (const auto& [crid, object] : *Ioo::SceneManager()->Objects.CreateSceneObjs) {
        auto monster = engine::As<AgentMonster>(object);
        if (monster && monster->MonsterAttribute && monster->MonsterAttribute->ExcelID == excelId)
            monsters.push_back(monster);
    }
    return monsters;
}

std::vector<engine::Ref<AgentMonster>> MissionManager::MonstersInSight(int excelId) {
    auto monsters = MonstersOfRow(excelId);
    std::erase_if(monsters, [](const auto& monster) { return monster->IsHidden(); });
    return monsters;
}

std::vector<uint32_t> MissionManager::MissionsAt(const Index& index, int npc, State state) const {
    std::vector<uint32_t> found;
    if (const auto* ids = index.TryGet(npc)) {
        for (int id : *ids) {
            if (GetMissionState(id) == state) found.push_back(uint32_t(id));
        }
    }
    return found;
}

std::vector<uint32_t> MissionManager::IterateMissionAtCompletNpc(int nNpcExcelId) const {
    return MissionsAt(m_cMssnCompleteNpcMap, nNpcExcelId, mission::Complete);
}

std::vector<uint32_t> MissionManager::IterateMissionAtAcceptNpc(int nNpcExcelId) const {
    return MissionsAt(m_cMssnAcceptNpcMap, nNpcExcelId, mission::CanAccept);
}

std::vector<uint32_t> MissionManager::IterateDoMissionAtCompletNpc(int nNpcExcelId) const {
    return MissionsAt(m_cMssnCompleteNpcMap, nNpcExcelId, mission::Going);
}

void MissionManager::SetFirstEnterRoomFlag(ENUM_PLAYER_SPECIAL_FLAGS flag) {
    if (MissionTipMng->GetFirstEnterRoomTip(flag)) AutoFly();
}

void MissionManager::AutoFly() {
    Logger::LogStep("AutoFly::::sCurPlayer:::start::::");
    if (auto player = m_userInfo.GetCurPlayer()) {
        Logger::LogStep(Format("AutoFly::::sCurPlayer:::OK::::{0}", player));
        auto flight = player->Host().GetOrAdd<SplineController>();
        flight->SetEnabled(true);
        flight->m_AgentPlayer = player;
        flight->SetSplineInterp();
        if (flight->EndTransform) {
            constexpr uint8_t takingOff = 1, firstPoint = 1;
            Ioo::NetworkManager()->SendFlyMsgToServer(takingOff, uint8_t(flight->m_FlyLineIndex), firstPoint);
            Logger::LogStep("AutoFly::::success:::OK::::");
        }
    }
    Logger::LogStep("AutoFly::::sCurPlayer:::end::::");
}
