#include "actors/agent_player_event.h"

#include "actors/agent_monster.h"
#include "actors/agent_player.h"
#include "actors/scene_routes.h"
#include "behaviour/planner/world_state.h"
#include "combat/skills/attack_manager.h"
#include "combat/skills/skill.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "core/tools/mathfx.h"
#include "engine/base/format.h"
#include "net/network_manager.h"
#include "scripting/lua_script_mgr.h"
#include "story/missions/mission_manager.h"
#include "tables/find.h"
#include "tables/records/area_info.h"
#include "tables/records/map_info.h"
#include "tables/records/skill_main.h"
#include "tables/records/table_define.h"
#include "world/main_player_info.h"
#include "world/monster_attribute.h"
#include "world/scene_manager.h"

using engine::Ref;
using engine::Vector3;

namespace {

void SendTouch(const Agent& touched) {
    Vector3 place = touched.Position();
    if (auto network = Ioo::NetworkManager())
        network->SendTouchMsgToServer(uint32_t(touched.BaseAttribute()->CRID), place.x, place.z, 0);
}

}  // namespace

AgentPlayerEvent::AgentPlayerEvent(AgentPlayer& owner)
    : m_AgentPlayer(&owner),
      m_SceneMng(Ioo::SceneManager()),
      m_Routes(std::make_unique<SceneRoutes>()),
      m_fChangeTargetMaxDistance(float(Constant<int>(CTableDefine::TypeChangeTargetDistance))),
      m_fLoseTargetByAutoFight(float(Constant<int>(CTableDefine::TypeLoseTargetByAutoFight))) {
    Initialize();
}

AgentPlayerEvent::~AgentPlayerEvent() = default;

void AgentPlayerEvent::Initialize() {
    EventSkillStartCooldown += DelegateSkillStartCooldown::Entry(this, &AgentPlayerEvent::OnSkillStartCooldown);
    EventMoveOrStop += DelegateMoveOrStop::Entry(this, &AgentPlayerEvent::OnMoveOrStop);
    EventGather += DelegateGather::Entry(this, &AgentPlayerEvent::OnGather);
    EventTouch += DelegateTouch::Entry(this, &AgentPlayerEvent::OnTouch);
    EventSeek += DelegateSeek::Entry(this, &AgentPlayerEvent::OnSeek);
}

void AgentPlayerEvent::Release() {
    EventSkillStartCooldown -= DelegateSkillStartCooldown::Entry(this, &AgentPlayerEvent::OnSkillStartCooldown);
    EventMoveOrStop -= DelegateMoveOrStop::Entry(this, &AgentPlayerEvent::OnMoveOrStop);
    EventGather -= DelegateGather::Entry(this, &AgentPlayerEvent::OnGather);
    EventTouch -= DelegateTouch::Entry(this, &AgentPlayerEvent::OnTouch);
    EventSeek -= DelegateSeek::Entry(this, &AgentPlayerEvent::OnSeek);
}

void AgentPlayerEvent::Update() {
    if (m_SceneMng->CurrentSelectAgent && IsLoseTarget(m_SceneMng->CurrentSelectAgent)) SetLoseTarget();
}

float AgentPlayerEvent::GetDistance() const {
    bool fightsByItself = m_AgentPlayer->SelfMainPlayer && m_AgentPlayer->AttackManager->IsAutoFight;
    return fightsByItself ? m_fLoseTargetByAutoFight : m_fChangeTargetMaxDistance;
}

bool AgentPlayerEvent::IsLoseTarget(const Ref<Agent>& target) const {
    return !target || Mathfx::Distance(m_AgentPlayer->Position(), target->Position()) >= GetDistance();
}

void AgentPlayerEvent::SetLoseTarget() {
    m_SceneMng->OnSetSelectAgentTarget(nullptr, true);
    const auto& attacks = m_AgentPlayer->AttackManager;
    attacks->CurrentTarget = attacks->CurrentSelectTarget = nullptr;
}

void AgentPlayerEvent::OnSkillStartCooldown() {
    auto attacks = m_AgentPlayer->AttackManager;
    auto book = m_AgentPlayer->SkillMng;
    auto skill = attacks->Skill;
    if (!skill || !skill->SkillMain) return;
    Ref<Agent> target = attacks->GetAddHeathTarget();
    m_SceneMng->UserInfo()->OnSkillCoolDown(skill->SkillId, skill->GetCooldownTime());
    m_SceneMng->UserInfo()->SetSkillPublicCdTime(skill->GetPublicTime());

    Vector3 own = m_AgentPlayer->Position(), aim = book->GetMoveSkillTargetPosition();
    bool isAtActor = target && skill->NeedTarget() && !book->IsManualSelectCirleSkill(skill);
    uint32_t index = attacks->SkillIndex++;
    if (auto network = Ioo::NetworkManager())
        network->SendUseSkillMsg(uint16_t(skill->SkillMain->ID), isAtActor ? 0 : 1, index, own.x, own.z, aim.x, aim.z,
                                 m_AgentPlayer->YawInRadians(), isAtActor ? target->BaseAttribute()->CRID : -1,
                                 attacks->FlagBreakBefore);
    attacks->FlagBreakBefore = 1;
    // The reports of this skill's damage repeat the index.
    book->ShiYongSkillIndex = int(index);
}

void AgentPlayerEvent::OnMoveOrStop(bool isMove) {
    m_IsMove = isMove;
    auto network = Ioo::NetworkManager();
    if (isMove || !network) return;
    Vector3 place = m_AgentPlayer->Position();
    network->SendMoveStopMsgToServer(place.x, place.z, m_AgentPlayer->YawInRadians());
}

void AgentPlayerEvent::OnGather(uint8_t gatherType, uint8_t /*gatherStep*/, uint32_t gatherID, uint8_t gatherTime,
                                int txtID, int iconID) {
    constexpr uint8_t stepOfTheBar = 2;
    GatherTime = gatherTime;
    GatherCollectionID = gatherID;
    CallLua("CollectBar.InitCollectBar", {gatherType, stepOfTheBar, gatherID, gatherTime, txtID, iconID});
}

void AgentPlayerEvent::OnTouch(const Ref<Agent>& agent) {
    auto monster = engine::As<AgentMonster>(agent);
    if (!monster || !monster->MonsterAttribute) return;
    ENUM_NPC_TYPE_PHONE kind = monster->MonsterAttribute->MonsterType;
    if (kind == ENUM_NPC_TYPE_PHONE::NPC_TYPE_GATHER_PHONE) SendCollectMsgToServer(monster);
    if (kind == ENUM_NPC_TYPE_PHONE::NPC_TYPE_NPC_PHONE) SendTouch(*monster);
}

void AgentPlayerEvent::SendCollectMsgToServer(const Ref<AgentMonster>& monster) {
    if (!monster || !m_AgentPlayer->SelfMainPlayer) return Logger::LogError("采集的对象不存在");
    const auto& missions = m_SceneMng->UserInfo()->MissionManager;
    if (missions->GetCollectDic()->Contains(monster->ExcelId))
        missions->agentMonster = monster;
    else if (monster->BaseAttribute()->SecondType != MonsterSecondType::NPC_SECOND_TYPE_MIJINGXUNBAO_COLLECTION)
        return;
    SendTouch(*monster);
}

void AgentPlayerEvent::OnSeek(int targetSceneId, const Vector3& targetPos) {
    m_SceneMng->UserInfo()->SetSeekData(false, targetSceneId, targetPos);
    // A player who flies along a line sets out when he has landed.
    if (m_AgentPlayer->WorldState->GetBool(PropKey::Fly)) return;
    if (targetSceneId != m_SceneMng->SceneID) return GetMovePath(m_SceneMng->SceneID, targetSceneId);
    m_AgentPlayer->SetMovePath(targetPos, nullptr);
}

void AgentPlayerEvent::GetMovePath(int curSceneId, int targetSceneId) {
    std::vector<int> route = m_Routes->Find(curSceneId, targetSceneId);
    if (route.empty()) {
        Logger::LogError(engine::Format(" 跨场景寻路失败!!!!!!!!!!!curSceneId::{0}:::targetSceneId:::{1}", curSceneId,
                                        targetSceneId));
        return m_AgentPlayer->MoveBreak();
    }
    *m_SceneMng->UserInfo()->TransferIds = route;
    SetTransferMove(route, targetSceneId);
}

void AgentPlayerEvent::SetTransferMove(const std::vector<int>& route, int targetSceneId) {
    auto transfer = m_Routes->GetTransfer(route[0], route.size() > 1 ? route[1] : targetSceneId);
    auto area = transfer ? Row<AreaInfo>(transfer->TransferId) : nullptr;
    if (!area) return;
    Vector3 middle((area->TopRightX + area->DownLeftX) * 0.5f, float(area->GetSpaceTypeLayerTittle()),
                   (area->TopRightZ + area->DownLeftZ) * 0.5f);
    Logger::Log(engine::Format("SetTransferMove::::targetSceneId::{0}::::pos:::{1}", targetSceneId, middle));
    m_AgentPlayer->SetMovePath(middle, nullptr);
}
