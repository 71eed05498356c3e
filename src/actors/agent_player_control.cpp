// What moves a player: the joystick, travels, skills and wings.
#include "actors/agent_player.h"
#include "actors/agent_player_event.h"
#include "actors/effect_requests.h"
#include "actors/target_manager.h"
#include "audio/music_manage.h"
#include "behaviour/auto_fight_manager.h"
#include "behaviour/move_execute_manage.h"
#include "behaviour/planner/world_state.h"
#include "behaviour/states/animator_state.h"
#include "combat/skills/attack_manager.h"
#include "combat/skills/skill.h"
#include "core/logger.h"
#include "core/tools/mathfx.h"
#include "engine/navigation/navigation_agent.h"
#include "features/team_manager.h"
#include "models/player_wing.h"
#include "models/ride_mount_manager.h"
#include "scene/touch_input_provider.h"
#include "scene/ui_joystick.h"
#include "scripting/lua_script_mgr.h"
#include "story/missions/mission_manager.h"
#include "tables/find.h"
#include "tables/records/skill_date.h"
#include "tables/records/table_define.h"
#include "ui/hud/ui_hud.h"
#include "ui/panel_manager.h"
#include "world/main_player_info.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

using engine::Ref;
using engine::Vector3;

namespace {

// A longer way is worth mounting for.
constexpr float LongestWalk = 20;
// A boss that is nearer shows on the main screen.
constexpr float BossDisplayRange = 16;

}  // namespace

void AgentPlayer::Update() {
    Agent::Update();
    if (!RoleAttribute || !IsAlive()) return;
    if (SelfMainPlayer) {
        AgentMn->LetMainPlayerOut();
        if (auto joystick = CUIJoystick::Instance()) {
            if (!FollowJoystick(joystick->GetMovementDir())) return;
            SceneMng->UserInfo()->OnUpdateRotation();
        }
        if (auto events = AgentPlayerEvent) events->Update();
        if (m_MusicMng) m_MusicMng->SetListenerPosition(Position());
    }
    OnTouchMove();
}

bool AgentPlayer::IsViewLocked() const {
    return TouchInput && TouchInput->AlterCamera &&
           TouchInput->AlterCamera->m_lockType == CAlterCamera::LockType::TypeChangeModelLock;
}

bool AgentPlayer::IsSkillSteerable() const {
    auto skill = AttackManager->Skill;
    return skill && skill->SkillDate && skill->SkillDate->IsChangeAngle();
}

bool AgentPlayer::FollowJoystick(const Vector3& direction) {
    if (direction == Vector3::Zero || IsViewLocked()) {
        if (IsSkillSteerable()) AttackManager->StopRotation();
        if (std::exchange(m_IsTouchMove, false)) AgentOrderMng->CreateOrderStop();
        return true;
    }
    AttackManager->SetSkillBreakState(SkillManager::ESkillBreak::TypeMoveJoystick, nullptr);
    m_IsTouchMove = true;
    if (WorldState->GetBool(PropKey::AttackTarget) && IsSkillSteerable()) {
        AttackManager->UpdateSkillChangeDir(direction);
        return false;
    }
    if (NavMeshAgent && NavMeshAgent->Enabled()) {
        NavMeshAgent->Stop();
        if (PlayerWingOpen) PlayerWingOpen->ClearMoveData();
    }
    SceneMng->UserInfo()->AutoAttackManager->EnableMoveTime();
    // The rest of a path would only delay the stick.
    if (AutoMovePath) MoveBreak();
    AgentOrderMng->CreateOrderMove(direction);
    return true;
}

void AgentPlayer::OnTouchMove() {
    if (!m_IsTouchMove) return;
    IsMove = false;
    auto user = SceneMng->UserInfo();
    user->MissionManager->ForgetTrace();
    m_TargetAgent = nullptr;
    user->TransferIds->clear();
    DelEffectBySeekTarget();
    DelCamionFollow();
}

void AgentPlayer::SetSeekTarget(int targetSceneId, const Vector3& position) {
    // The calls below write the places where callers keep the position.
    const Vector3 goal = position;
    auto events = AgentPlayerEvent;
    if (!SelfMainPlayer || !IsAlive() || targetSceneId == 0 || !events || !events->EventSeek) return;
    auto user = SceneMng->UserInfo();
    bool followsLeader = user->TeamManager->IsFollowing();
    bool followsCart = AskLua("EveryDayTaskManager.GetIsCamionFollow").ToBool();
    if (!followsCart && !followsLeader && !SceneMng->IsInFuben()) user->AutoAttackManager->AutoFightNO();
    if (!followsLeader) user->SetAutoSeekEffectIsOn(true);
    if (followsCart) user->SetAutoSeekEffectIsOn(false);
    bool isFar = targetSceneId != SceneMng->SceneID || Mathfx::Distance(Position(), goal) > LongestWalk;
    if (isFar) RideMountManager->CheckCanGetOnMount();
    CameraBackToPlayerUpdate = UpdateNPCDirection = true;
    TargetSceneId = targetSceneId;
    auto mine = m_Journey.Begin();
    events->EventSeek(targetSceneId, goal);
    // The path may lead to a door first. A player who has arrived already, or finds no way, travels no more.
    if (mine) TargetPos = goal;
}

void AgentPlayer::ResetSeekTarget() {
    Ref<Agent> goal = IsMove ? m_TargetAgent : nullptr;
    if (goal)
        SetMovePath(goal->Position(), goal);
    else
        SetSeekTarget(TargetSceneId, TargetPos);
}

void AgentPlayer::SetMovePathwithNoTarget(int sceneId, const Vector3& position) {
    HideTravelMarker();
    DelCamionFollow();
    SetSeekTarget(sceneId, position);
}

void AgentPlayer::HideTravelMarker() {
    SceneMng->UserInfo()->SetAutoSeekEffectIsOn(false);
}

void AgentPlayer::DelEffectBySeekTarget() {
    CallLua("WorldMapPanel.HideTargetPos");
    HideTravelMarker();
    m_Journey.End();
    TargetSceneId = 0;
    TargetPos = Vector3::Zero;
}

void AgentPlayer::DelCamionFollow() {
    CallLua("EveryDayTaskManager.CheckIsCamionFollow");
}

bool AgentPlayer::SetMovePath(const Vector3& targetPos, const Ref<Agent>& target) {
    Vector3 goal = targetPos;
    if (SelfMainPlayer) {
        if (IsViewLocked()) {
            HideTravelMarker();
            DelCamionFollow();
            return false;
        }
        // A mount that comes on the way would take up the earlier travel.
        if (target) {
            SceneMng->UserInfo()->TransferIds->clear();
            DelEffectBySeekTarget();
        }
        if (!PlayerWingOpen)
            goal.y = 0;
        else if (!PlayerWingOpen->SetFlyMode(goal, goal))
            return false;
    }
    if (Agent::SetMovePath(goal, target)) return false;
    // A player whom a film or a flight holds has not arrived.
    IsSeek && !m_IsFixedPostionFly && IsAt(target ? target->Position() : goal) ? MoveFinish() : MoveBreak();
    return true;
}

bool AgentPlayer::IsAt(const Vector3& goal) const {
    if (!NavMeshAgent) return false;
    // No way leads to what stands beside the ground.
    return !SeekPaths.empty() || Mathfx::Distance(Position(), goal) <= NavMeshAgent->StoppingDistance + BesideTheGround;
}

void AgentPlayer::MoveFinish() {
    Agent::MoveFinish();
    if (!SelfMainPlayer) return;
    DelEffectBySeekTarget();
    // The door to another scene is not where the player wants to be.
    auto user = SceneMng->UserInfo();
    auto missions = user->IsSeekTarget() ? nullptr : user->MissionManager;
    if (Ref<Agent> reached = std::exchange(m_TargetAgent, nullptr)) {
        if (auto events = AgentPlayerEvent) events->EventTouch(reached);
    } else if (missions) {
        missions->NpcInteraction();
    }
    if (missions && missions->IsAutoDoTaskAfterReachPos) missions->NextOperateAfterReach();
}

void AgentPlayer::MoveBreak() {
    Agent::MoveBreak();
    if (!SelfMainPlayer) return;
    DelEffectBySeekTarget();
    if (PlayerWingOpen) PlayerWingOpen->ClearMoveData();
    auto user = SceneMng->UserInfo();
    user->TransferIds->clear();
    user->MissionManager->StopTracMission();
}

void AgentPlayer::UpdateBossHud() {
    if (!SelfMainPlayer) return;
    Ref<Agent> nearest;
    float least = BossDisplayRange;
    for (const auto& boss : *SceneMng->BossAgentWaitList) {
        float distance = boss && !boss->IsHidden() ? Mathfx::Distance(Position(), boss->Position()) : least;
        if (distance >= least) continue;
        least = distance;
        nearest = boss;
    }
    if (nearest == SceneMng->CurrentBossAgent) return;
    SceneMng->CurrentBossAgent = nearest;
    CallLua(nearest ? "Main_MiddleTop.ShowBossHudOut" : "Main_MiddleTop.HideBossHudOut");
}

void AgentPlayer::UseSkill(int skillId) {
    SkillMng->SetDesiredSkillIndex(skillId);
}

void AgentPlayer::UseIsCommonAttack(bool on) {
    if (SkillMng->IsClickFastFly) return;
    SkillMng->IsClickAttack = on;
    if (on) TargetMng->SetFightState(SkillMng->GetCurrentCommonSkill());
}

bool AgentPlayer::IsGathering() const {
    auto state = CurrentAnimState();
    return (state && state->Kind == CAnimatorState::ActionType::TypeGather) ||
           (PanelMng && PanelMng->IsOpenPanel(ENUM_PANEL_COLLECTBARPANEL));
}

bool AgentPlayer::IsAttackByMp(int skillId) const {
    auto attribute = BaseAttribute();
    if (attribute->ChangeModelState) return true;
    auto skill = SkillMng->GetActivatedSkill(skillId);
    if (skill && skill->SkillDate) return attribute->Mp >= float(skill->SkillDate->MpNeed);
    Logger::Log("No activate skill ID is" + std::to_string(skillId));
    return false;
}

void AgentPlayer::UpdateSkillLv() {
    if (!SkillMng->ActivatedSkillList) return;
    const auto& learned = *SceneMng->UserInfo()->CacheSkilllvData;
    for (const auto& skill : *SkillMng->ActivatedSkillList) {
        const auto* known = skill ? learned.TryGet(skill->SkillId) : nullptr;
        if (known && *known) skill->SkillLv = (*known)->SkillLv;
    }
}

void AgentPlayer::InitializeWing() {
    if (!PlayerWingOpen || !RoleAttribute) return;
    Logger::Log("PlayerWingOpen.gameObject.layer" + std::to_string(PlayerWingOpen->Host().Layer()));
    PlayerWingOpen->InitWingState();
}

void AgentPlayer::WingFlight() {
    if (SkillMng->IsClickWing) return;
    SkillMng->SetWingStateAfter(true);
    SkillMng->IsClickWing = true;
    WorldState->SetWsProperty(PropKey::AttackEnd, true);
    if (HUD) HUD->SetPosition(HudHeight() + 1);
}

void AgentPlayer::WingFall() {
    if (!SkillMng->IsClickWing) return;
    SkillMng->IsClickWing = m_IsSendWingFly = false;
    if (HUD) HUD->SetPosition(HudHeight());
    WorldState->SetWsProperty(PropKey::Giddy, true);
    // The dead don't glide, but fall, also out of a take-off.
    if (!IsAlive()) EndLayerChange();
}

void AgentPlayer::SetFlyPosition() {
    SkillMng->IsClickWing = true;
    JumpTo(GetAgentPos(Position(), false));
    if (PlayerWingOpen) PlayerWingOpen->SetFlyDifferentLayerMoveMode();
    if (PlayerWingOpen) PlayerWingOpen->RemoveWingEffect(CPlayerWing::EEffectType::TypeTakeOff);
    SetShadowState(false);
}

void AgentPlayer::SetFallPosition() {
    SkillMng->IsClickWing = false;
    bool found = false;
    Vector3 ground = GetAgentPos(Position(), true, found);
    // A glide that was broken off may have led over a place without ground.
    if (!found && PlayerWingOpen) ground = GetAgentPos(PlayerWingOpen->VecTargetPos, true, found);
    if (found) JumpTo(ground);
    if (PlayerWingOpen) PlayerWingOpen->RemoveWingEffect(CPlayerWing::EEffectType::TypeFall);
    SkillMng->SetWingStateAfter(false);
    SetShadowState(true);
}

void AgentPlayer::CreateWingFlyEffect() {
    int effectId = Constant<int>(CTableDefine::TypePlayerLeaderModelID);
    auto request = EffectOnActor(*this, effectId, ENUM_SING_PLACE::SING_PLACE_Wing_BIND,
                                 ENUM_ASS_OBJ_TYPE::ASS_OBJ_TYPE_NO_ALLWAY);
    if (request) request->CreateFunParam = effectId;
    ShowEffect(request);
}
