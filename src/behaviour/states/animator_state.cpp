#include "behaviour/states/animator_state.h"

#include <utility>

#include "actors/agent_player.h"
#include "actors/agent_player_event.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "engine/navigation/navigation_agent.h"
#include "models/ride_mount_manager.h"
#include "scripting/lua_script_mgr.h"
#include "story/missions/mission_manager.h"
#include "tables/find.h"
#include "tables/records/table_define.h"
#include "ui/panel_manager.h"
#include "world/base_attribute.h"
#include "world/main_player_info.h"
#include "world/scene_manager.h"

CAnimatorState::CAnimatorState(Agent& agent, ActionType kind) : ActorPart(agent), Kind(kind) {}

void CAnimatorState::OnActivate(const Command& action) {
    SetFinished(false);
    if (action) {
        CompleteGetOffMount(action->Type);
        CheckIfInterruptCollectBar(action->Type);
    }
    Initialize(action);
}

void CAnimatorState::CompleteGetOffMount(ActionType type) const {
    if (type == ActionType::Stand || type == ActionType::TypeWalk || type == ActionType::TypeBirth) return;
    std::shared_ptr(m_Agent->RideMountManager)->StateChangeGetOffMount();
}

void CAnimatorState::CheckIfInterruptCollectBar(ActionType type) const {
    if (type == ActionType::TypeFightTarget || type == ActionType::TypeFightToStand ||
        type == ActionType::TypeFlyPrepare)
        return;
    auto panels = Ioo::PanelManager();
    if (!m_Agent->SelfMainPlayer || !panels) return;
    if (panels->IsOpenPanel(ENUMPANELID::ENUM_PANEL_COLLECTBARPANEL))
        CallLua("CollectBar.InterruptBarFunc", {engine::EnumName(type)});
    if (panels->IsOpenPanel(ENUMPANELID::ENUM_PANEL_USETASKITEMPANEL)) CallLua("UseTaskItemPanel.InterruptBar");
}

void CAnimatorState::Initialize(const Command& action) {
    m_Entered = true;
    KeepUpright();
    if (m_CurrentAction && m_CurrentAction != action && m_CurrentAction->IsEnable()) m_CurrentAction->SetSuccess();
    m_CurrentAction = action;
    m_Agent->ClearAnimationEvent();
}

void CAnimatorState::OnDeactivate() {
    if (std::exchange(m_Entered, false)) Leave();
    // Checked each time: a mission may ask for its bar after the state was left, and before the actor stands.
    if (Kind != ActionType::Stand) CheckTaskStartSendProgressBar();
}

void CAnimatorState::Leave() {
    if (m_CurrentAction && m_CurrentAction->IsEnable()) m_CurrentAction->SetSuccess();
    m_CurrentAction = nullptr;
}

void CAnimatorState::CheckTaskStartSendProgressBar() const {
    if (!m_Agent->SelfMainPlayer) return;
    auto missions = User()->MissionManager;
    if (Kind == ActionType::TypeDie)
        missions->ResetSendPBPara();
    else
        missions->StartSendProgressBar();
}

bool CAnimatorState::RestartWith(const Command& action) {
    if (!IsOwn(action)) return false;
    OnActivate(action);
    return true;
}

bool CAnimatorState::GoOnWith(const Command& action) {
    if (!IsOwn(action)) return false;
    SetFinished(false);
    Initialize(action);
    return true;
}

bool CAnimatorState::Acknowledge(const Command& action) const {
    if (!IsOwn(action)) return false;
    action->SetSuccess();
    return true;
}

bool CAnimatorState::Accept(const Command& action, const char* complaint) {
    if (IsOwn(action)) return true;
    if (complaint) Logger::Log(complaint);
    if (action) action->SetFailed();
    Release();
    return false;
}

float CAnimatorState::Now() {
    return engine::App::Get().Clock.SceneTime();
}

float CAnimatorState::Delta() {
    return engine::App::Get().Clock.Delta();
}

void CAnimatorState::SetMotion(MotionType motion) const {
    Attributes()->MotionType = motion;
}

void CAnimatorState::Halt() const {
    auto attributes = Attributes();
    attributes->MoveDir = Vector3::Zero;
    attributes->Speed = 0;
}

void CAnimatorState::LoseSpeed() const {
    Attributes()->Speed = 0;
    Attributes()->Velocity = Vector3::Zero;
}

void CAnimatorState::KeepUpright() const {
    m_Agent->SetRotation(engine::Quaternion::Euler(0, m_Agent->Rotation().EulerAngles().y, 0));
}

void CAnimatorState::EnableNavigation(bool enabled) const {
    if (m_Agent->NavMeshAgent) m_Agent->NavMeshAgent->SetEnabled(enabled);
}

float CAnimatorState::NavigationSpeed() const {
    return m_Agent->NavMeshAgent ? m_Agent->NavMeshAgent->Speed : 0;
}

engine::Vector3 CAnimatorState::GetMoveTargetOffsetPosition(const Vector3& offset) const {
    std::vector<Vector3> step{m_Agent->Position(), m_Agent->Position() + offset};
    m_Agent->KeepToWalkGrid(step);
    return step.back() - step.front();
}

void CAnimatorState::MoveBy(const Vector3& offset) const {
    if (auto navigation = m_Agent->NavMeshAgent) navigation->Move(GetMoveTargetOffsetPosition(offset));
}

void CAnimatorState::TellMoveOrStop(bool moves) const {
    auto player = AsMainPlayer();
    if (auto events = player ? player->AgentPlayerEvent : nullptr) events->EventMoveOrStop(moves);
}
