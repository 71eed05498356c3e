// Leads the player to a mission's next step, and takes it for him when he is there.
#include "actors/agent_monster.h"
#include "actors/agent_player.h"
#include "actors/agent_player_event.h"
#include "behaviour/planner/world_state.h"
#include "behaviour/states/animator_state_change.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "core/tools/mathfx.h"
#include "engine/base/format.h"
#include "engine/base/text.h"
#include "net/candgs_msg.h"
#include "net/network_manager.h"
#include "scripting/lua_script_mgr.h"
#include "story/missions/mission_manager.h"
#include "story/missions/mission_rules.h"
#include "tables/find.h"
#include "tables/records/area_info.h"
#include "tables/records/guild_info.h"
#include "tables/records/table_define.h"
#include "ui/panel_manager.h"
#include "world/main_player_info.h"
#include "world/monster_attribute.h"
#include "world/scene_manager.h"

using engine::Format;
using engine::Ref;
using engine::Vector3;
using mission::Kind;

namespace {

constexpr int NotFromThisPlaneTip = 5603;
// The number that stands for the seal's screen where other missions name a panel.
constexpr int SealScreenNumber = 7;
// A way that ends farther from its goal counts as none.
constexpr float ReachTolerance = 0.1f;

bool IsCampSlot(int slot) {
    return slot == mission::DailySlot::UNIONCAMP || slot == mission::DailySlot::TRIBECAMP;
}

bool IsWonByFighting(int kind) {
    return kind == Kind::E_MSSN_TYPE_BASE_KILL_MONSTER || kind == Kind::E_MSSN_TYPE_BASE_KILLMONSTER_DROP_ITEM;
}

bool IsGuildConvoy(int id) {
    return std::ranges::any_of(Rows<CUnionConvoy>(), [id](auto& entry) { return entry.second->MissionID == id; });
}

// Cells that are left empty read as 0.
bool IsPoint(const Vector3& point) {
    return point.x != 0 && point.z != 0;
}

// The nearest object of a kind to a point; the first of those that are equally near.
Ref<AgentMonster> Nearest(bool (AgentMonster::*isOfKind)() const, std::vector<Ref<AgentMonster>> monsters,
                          const Vector3& point) {
    std::erase_if(monsters, [&](const auto& monster) { return !(*monster.*isOfKind)(); });
    auto distance = [&](const auto& monster) { return Mathfx::Distance(monster->Placement().LocalPosition(), point); };
    auto nearest = std::ranges::min_element(monsters, {}, distance);
    return nearest == monsters.end() ? nullptr : *nearest;
}

// Any point of the area in which the mission's item works.
Vector3 PointToUseItemAt(const MissionInfo& row, bool isSecond) {
    auto area = row.CompleteKeyValue2 > 0 ? Row<AreaInfo>(row.CompleteKeyValue2) : nullptr;
    if (!area) return Vector3::Zero;
    CallLua("UseTaskItemPanel.SetLoadingTime", {row.CompleteKeyValue3});
    auto layer = float(area->GetSpaceTypeLayerTittle());
    if (isSecond) return {row.TraceAcceptValue1Second, layer, row.TraceAcceptValue2Second};
    return {Mathfx::Random().Range(area->DownLeftX, area->TopRightX), layer,
            Mathfx::Random().Range(area->DownLeftZ, area->TopRightZ)};
}

}  // namespace

void MissionManager::TraceTypeOperate(int id, bool bPanelOperate, bool bJumpFubenCheck) {
    auto row = id >= 1 ? GetMission(id) : nullptr;
    if (!row || !MayTrace(*row, bPanelOperate, bJumpFubenCheck)) return;
    Follow(id);
    if (bPanelOperate) m_ChosenMissionID = id;
    State state = GetMissionState(id);
    int slot = mission::DailySlotOf(*row).value_or(0);
    if (state == mission::Complete && row->TaskSubmit == 0) {
        if (!IsCampSlot(slot)) m_userInfo.AutoFightOff();
        return HandIn(row);
    }

    PrepareArrival(*row, state, slot);
    TakeStep(*row, state, bPanelOperate);
    CallLua("Main_LeftMiddle.ChangeTraceMissionId", {id});
}

bool MissionManager::MayTrace(const MissionInfo& row, bool bPanelOperate, bool bJumpFubenCheck) {
    auto scene = Ioo::SceneManager();
    bool wantsDungeon = row.CompleteKey == Kind::E_MSSN_TYPE_BASE_THE_DUNGEON_IS_SUCCESS;
    if (scene->IsInFuben() && !bJumpFubenCheck) {
        if (!bPanelOperate) return false;
        if (wantsDungeon && row.CompleteKeyValue1 == scene->ActivityID)
            m_userInfo.AutoFightOn();
        else
            CallLua("ParameterToMessageTextBox.ContinueTraceMissionInDungeon", {row.Id});
        return false;
    }
    if (m_userInfo.IsTransmitEffect) CallLua("CollectBar.BreakTaskSendBar");
    if (wantsDungeon && scene->IsInFuben()) return false;
    if (BelongsHere(row)) return true;
    if (bPanelOperate) CallLua("ShowSystemFlowTips", {NotFromThisPlaneTip});
    return false;
}

bool MissionManager::BelongsHere(const MissionInfo& row) const {
    return !m_userInfo.IsPlane() || row.TaskType == mission::BigType::E_MSSN_TYPE_MAIN;
}

void MissionManager::HandInByTheWay(int id) {
    auto row = GetMission(id);
    if (!row || row->TaskSubmit != 0 || GetMissionState(id) != mission::Complete) return;
    if (!Ioo::SceneManager()->IsInFuben() && BelongsHere(*row)) HandIn(row);
}

void MissionManager::HandIn(const std::shared_ptr<MissionInfo>& row) {
    if (mission::DailySlotOf(*row) == mission::DailySlot::EXP)
        CallLua("DaliyRewardTipsPanel.OnOpenDaliyRewardTipsPanel", {row});
    else
        Request(HandInRequest, row->Id);
}

void MissionManager::PrepareArrival(const MissionInfo& row, State state, int slot) {
    IsAutoDoTaskAfterReachPos = false;
    AutoDoTaskIDAfterReachPos = 0;
    if (state != mission::Going) return;
    if (IsGuildConvoy(row.Id)) CallLua("EveryDayTaskManager.RequestCamionFlllow");
    if (!IsCampSlot(slot) && row.TaskAcceptExecute != 1) return;
    if (!IsWonByFighting(row.CompleteKey) && row.CompleteKey != Kind::E_MSSN_TYPE_BASE_UseItem) return;
    IsAutoDoTaskAfterReachPos = true;
    AutoDoTaskIDAfterReachPos = row.Id;
}

// Takes the mission's next step: a panel, a teleport or a walk.
void MissionManager::TakeStep(const MissionInfo& row, State state, bool bPanelOperate) {
    auto phase = mission::PhaseOf(row, state);
    if (!bPanelOperate && (!phase || phase->TraceKey != 1)) return;
    constexpr int byPanel = ENUM_MISSION_TRACE_ACCEPT_TYPE::ENUM_MISSION_TRACE_ACCEPT_TYPE_PANEL;
    if (state == mission::Going && phase->TraceType == byPanel) return OpenPanelOf(row);
    if (phase && phase->Teleports() && phase->Scene != Ioo::SceneManager()->SceneID)
        return CreateSendProgressBar(row.Id);

    // A convoy sets out from the NPC who gives the mission, and items are delivered to the one who takes it.
    Held held = GetMissionStructById(uint32_t(row.Id));
    if (row.CompleteKey == Kind::E_MSSN_TYPE_BASE_CONVOY && held && held->m_yValue == 0) state = mission::CanAccept;
    if (row.CompleteKey == Kind::E_MSSN_TYPE_BASE_EXPENDITEM) state = mission::Complete;
    GoToMissionPos(state, row.Id, bPanelOperate);
}

void MissionManager::OpenPanelOf(const MissionInfo& row) {
    std::string_view name = row.TraceAcceptUi;
    if (engine::TryParse<int>(name.substr(0, name.find('_'))) == SealScreenNumber) {
        sealMissionData->missionID = row.Id;
        sealMissionData->sealCode = Format("{0}{1}", row.CompleteKeyValue4, row.CompleteKeyValue5);
        Ioo::PanelManager()->CreatePanel(ENUM_PANEL_SEALPANEL, true);
    } else if (row.CompleteKey == Kind::E_MSSN_TYPE_BASE_LEVELUP) {
        CallLua("OpenUIByEnum.OpenByLevelUpMission");
    } else {
        CallLua("OpenUIByEnum.OpenByParam", {name});
    }
}

void MissionManager::StopTracMission() {
    IsAutoDoTaskAfterReachPos = IsMissionTrace = false;
    FindNpcExcelId = 0;
}

void MissionManager::ForgetTrace() {
    StopTracMission();
    CurTraceMissionID = 0;
}

void MissionManager::EndTrace() {
    if (m_userInfo.IsTransmitEffect) CallLua("CollectBar.BreakTaskSendBar");
    ResetSendPBPara();
    auto player = m_userInfo.GetCurPlayer();
    // The player may have been sent elsewhere since.
    bool isOnHisWay = IsMissionTrace && player && player->TargetPos == FindPos;
    ForgetTrace();
    if (isOnHisWay) player->MoveBreak();
}

void MissionManager::GoToMissionPos(int type, int nMissionId, bool bPanelOperate) {
    FindNpcExcelId = GetMissionNpcExcelIdById(type, nMissionId);
    CurMissionType = GetMissionOperateTypeById(nMissionId);
    Vector3 point = GetMissionPosById(type, nMissionId, bPanelOperate, false);
    auto row = FindRow(nMissionId);
    auto phase = row ? mission::PhaseOf(*row, type) : std::nullopt;
    if (!phase || !IsPoint(point)) return;
    auto player = m_userInfo.GetCurPlayer();
    if (!player || !player->IsAlive()) return Logger::Log("there is no role");
    player->m_IsSendWingFly = false;

    bool isHere = phase->Scene == Ioo::SceneManager()->SceneID;
    Held held = GetMissionStructById(uint32_t(nMissionId));
    if (held && held->m_yIsComplete == MissionStruct::InProgress && phase->Teleports() && !isHere)
        return CreateSendProgressBar(nMissionId);

    IsMissionTrace = true;
    if (isHere) point = ReachablePoint(type, nMissionId, bPanelOperate, point);
    // A player who stands there already arrives inside the call.
    FindPos = point;
    player->SetSeekTarget(phase->Scene, point);
}

Vector3 MissionManager::ReachablePoint(int type, int id, bool bPanelOperate, const Vector3& first) {
    auto player = m_userInfo.GetCurPlayer();
    Vector3 corner;
    if (player->IsCanGoToTarget(first, corner)) {
        engine::Vector2 gap(first.x - corner.x, first.z - corner.z);
        if (gap.Length() <= ReachTolerance) return first;
        Logger::Log(Format("第一寻路点有通路路径，但是最后的点距离想要去的点距离大于0.1,目标点:{0}找到的最后的点:{1}",
                           gap, corner));
    } else {
        Logger::Log("第一寻路点没有可寻路路径");
    }
    Vector3 second = GetMissionPosById(type, id, bPanelOperate, true);
    if (IsPoint(second) && player->IsCanGoToTarget(second, corner)) return second;
    Logger::LogError(Format("第二寻路坐标点也无法到达,任务ID:::{0}当前任务状态:::{1}", id, State(type)));
    return first;
}

Vector3 MissionManager::GetMissionPosById(int type, int id, bool bPanelOperate, bool bIsSecondTarget) {
    auto row = GetMission(id);
    auto phase = row ? mission::PhaseOf(*row, type) : std::nullopt;
    if (!phase || (!bPanelOperate && phase->TraceKey == 0)) return Vector3::Zero;
    Vector3 point = bIsSecondTarget ? phase->SecondPoint : phase->FirstPoint;
    if (type != mission::Going) return point;
    if (CurMissionType == Kind::E_MSSN_TYPE_BASE_COLLECTION) return GatherPoint(point);
    if (CurMissionType == Kind::E_MSSN_TYPE_BASE_UseItem) return PointToUseItemAt(*row, bIsSecondTarget);
    return point;
}

Vector3 MissionManager::GatherPoint(const Vector3& otherwise) const {
    auto player = m_userInfo.GetCurPlayer();
    if (!player) return Vector3::Zero;
    auto box = Nearest(&AgentMonster::IsItemBox, MonstersInSight(FindNpcExcelId), player->Position());
    if (!box) return otherwise;
    Vector3 place = box->Placement().LocalPosition();
    return {place.x, 0, place.z};
}

int MissionManager::GetMissionNpcExcelIdById(int type, int id) const {
    auto row = GetMission(id);
    if (!row) return 0;
    if (auto phase = mission::PhaseOf(*row, type)) return phase->Target;
    Logger::LogError(Format("cannot find npcexcelID by mission type{0}mission ID{1}", type, id));
    return 0;
}

int MissionManager::GetMissionNpcSceneId(int type, int id) const {
    auto row = GetMission(id);
    if (!row) return 0;
    bool isNearlyOpen = type == State::ENUM_MISSION_NPC_STATE_CAN_ACCEPT_LESS_N_LEVEL;
    if (auto phase = mission::PhaseOf(*row, isNearlyOpen ? mission::CanAccept : State(type))) return phase->Scene;
    Logger::LogError(Format("cannot find sceneID which mission type is{0}missionID is{1}", type, id));
    return 0;
}

void MissionManager::CreateSendProgressBar(int id) {
    auto player = m_userInfo.GetCurPlayer();
    if (!player) return;
    // Ends a walk that is under way.
    player->WorldState->SetWsProperty(PropKey::AtTargetPos, true);
    IsShouldCreateSendPB = true;
    m_CreateSendBarID = id;
    if (player->AnimFsm->IsDefaultState()) StartSendProgressBar();
}

void MissionManager::StartSendProgressBar() {
    if (!IsShouldCreateSendPB) return;
    constexpr int barOfTeleport = 2, step = 0;
    int id = m_CreateSendBarID;
    // The bar is reset first: it may end a state of the player, which leads here again.
    ResetSendPBPara();
    CallLua("CollectBar.InitCollectBar",
            {barOfTeleport, step, id, Constant<float>(CTableDefine::TypeTransmitEffectTime)});
}

void MissionManager::ResetSendPBPara() {
    IsShouldCreateSendPB = false;
    m_CreateSendBarID = 0;
}

void MissionManager::SendRransmitMsgToServer(int nMissionId) {
    constexpr uint8_t forAMission = 1;
    auto message = NetworkManager::Begin(GMI_CTOS_LGS_PLAYER_TRANSMISSION);
    message->WriteByte(forAMission);
    message->WriteUInt(uint32_t(nMissionId));
    message->WriteInt(-1);
    Ioo::NetworkManager()->SendMessage(message);
    IsMissionTrace = true;
}

void MissionManager::BreakTransmitEffect() {
    m_userInfo.StopTransferEffect();
}

void MissionManager::NpcInteraction() {
    if (FindNpcExcelId == 0 || !SearchNpc(FindNpcExcelId, FindPos)) return;
    IsMissionTrace = false;
    FindNpcExcelId = 0;
}

void MissionManager::OnAppeared(AgentMonster& monster) {
    monster.InitMissionInfo();
    constexpr float arm = 1;
    auto player = m_userInfo.GetCurPlayer();
    if (!IsMissionTrace || monster.ExcelId != FindNpcExcelId || !player || player->IsMove) return;
    if (Mathfx::Distance(player->Position(), FindPos) < arm) NpcInteraction();
}

bool MissionManager::SearchNpc(int nExcelId, Vector3 vTarget) {
    Logger::Log(Format("npc目标点:::{0}", vTarget));
    auto monsters = MonstersInSight(nExcelId);
    if (auto npc = Nearest(&AgentMonster::IsNpc, monsters, vTarget)) {
        Vector3 place = npc->Placement().LocalPosition();
        Ioo::NetworkManager()->SendTouchMsgToServer(uint32_t(npc->MonsterAttribute->CRID), place.x, place.z, 0);
        return true;
    }
    bool gathers = CurMissionType == Kind::E_MSSN_TYPE_BASE_COLLECTION && CanCollectDic->Contains(nExcelId);
    auto box = gathers ? Nearest(&AgentMonster::IsItemBox, monsters, vTarget) : nullptr;
    auto player = m_userInfo.GetCurPlayer();
    if (auto events = box && player ? player->AgentPlayerEvent : nullptr) events->EventTouch(box);
    return !monsters.empty();
}

void MissionManager::NextOperateAfterReach() {
    int kind = GetMissionOperateTypeById(AutoDoTaskIDAfterReachPos);
    // The scripts use the item, and look at the flag to know that they should.
    if (kind == Kind::E_MSSN_TYPE_BASE_UseItem) return;
    IsAutoDoTaskAfterReachPos = false;
    if (IsWonByFighting(kind)) return m_userInfo.AutoFightOn();
    Logger::LogError(Format("接取后是否自动执行相关任务操作字段的程序中不包含此任务的自动操作,类型为:{0}", kind));
}
