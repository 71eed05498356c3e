#include "behaviour/states/flight_states.h"

#include "actors/agent_player.h"
#include "behaviour/planner/goap_manager.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/ioo.h"
#include "models/look/player_change_equip.h"
#include "models/player_wing.h"
#include "models/wing_alpha_effect.h"
#include "net/network_manager.h"
#include "scene/flights/spline_controller.h"
#include "story/missions/mission_manager.h"
#include "tables/find.h"
#include "tables/records/table_define.h"
#include "world/main_player_info.h"
#include "world/role_attribute.h"

namespace {

// The preparation outlasts its clip by this factor.
constexpr float PreparationStretch = 1.1f;

}  // namespace

void CAnimatorStateAviate::OnActivate(const Command& action) {
    CAnimatorState::OnActivate(action);
    EnableNavigation(false);
    SetMotion(MotionType::None);
}

void CAnimatorStateAviate::Initialize(const Command& action) {
    CAnimatorState::Initialize(action);
    m_vecStartPosition = m_Agent->Position();
    m_SplineController = m_Agent->Host().Get<SplineController>();
    if (!m_SplineController) return Release();
    m_FlyType = m_SplineController->m_FlyType;
    m_Line = m_SplineController->m_FlyLineIndex;
    m_EFlyState = m_SplineController->IsStart ? EFlyState::TypeStart : EFlyState::TypeLaunch;
    if (m_EFlyState == EFlyState::TypeLaunch) SetFlyTime(false, m_SplineController->StartTime);
    SetMotion(MotionType::Fly);
    if (auto player = Player()) PutOnGear(*player);
}

void CAnimatorStateAviate::PutOnGear(AgentPlayer& player) const {
    auto look = player.PlayerChangerEquip;
    int gear = player.RoleAttribute ? int(player.RoleAttribute->FlyExlID) : 0;
    if (IsInBasket()) {
        if (!player.SelfMainPlayer) return;
        if (look) look->AddFlyItem(gear);
        return EventDispatcher::TriggerEvent(Events::FlyEvent::FlyStart, m_Line);
    }
    if (look && !player.PlayerWingOpen) look->SetChangeEquip(gear);
    if (look) look->SetScenePlayerFashionWing(true);
    TellWings(true);
}

void CAnimatorStateAviate::TakeOffGear() const {
    auto look = m_Agent->PlayerChangerEquip;
    auto role = Player() ? Player()->RoleAttribute : nullptr;
    if (look && m_Agent->PlayerWingOpen && role && role->IsUseFlyItem()) look->SetScenePlayerFashionWing(false);
    if (!IsInBasket())
        TellWings(false);
    else if (look)
        look->RemoveFlyItem();
}

void CAnimatorStateAviate::TellWings(bool flies) const {
    auto wings = m_Agent->PlayerWingOpen;
    if (auto fading = wings ? wings->Host().Get<CWingAlphaEffect>() : nullptr) fading->flyState = flies;
}

void CAnimatorStateAviate::SetFlyTime(bool isStart, float startTime) {
    if (!m_SplineController) return;
    m_fEndOfStateTime = Now() + m_SplineController->SetTransforms() - startTime;
    auto takeOff = IsInBasket() ? EAnimationType::TypeIdle_1 : EAnimationType::TypeFly01;
    m_fLaunchTime = Now() + (isStart ? GetAnimationPlayTime(takeOff) : 0);
    m_fStartDropTime = m_fEndOfStateTime - (IsInBasket() ? 0 : GetAnimationPlayTime(EAnimationType::TypeFly03));
}

void CAnimatorStateAviate::PlayFlyAnim() {
    CrossFade(IsInBasket() ? EAnimationType::TypeIdle_1 : EAnimationType::TypeFly01, 0.1f);
    SetFlyTime(true, 0);
    m_EFlyState = EFlyState::TypeLaunch;
}

void CAnimatorStateAviate::Update() {
    if (m_EFlyState == EFlyState::TypeStart) {
        PlayFlyAnim();
    } else if (m_EFlyState == EFlyState::TypeLaunch && Now() >= m_fLaunchTime) {
        m_EFlyState = IsInBasket() ? EFlyState::TypeDrop : EFlyState::TypeFly;
        if (!IsInBasket()) CrossFade(EAnimationType::TypeFly02, 0.1f);
    } else if (m_EFlyState == EFlyState::TypeFly && Now() > m_fStartDropTime) {
        m_EFlyState = EFlyState::TypeDrop;
        CrossFade(EAnimationType::TypeFly03, 0.1f);
    } else if (m_EFlyState == EFlyState::TypeDrop && Now() >= m_fEndOfStateTime) {
        Land();
    }
}

void CAnimatorStateAviate::Land() {
    if (m_Agent->SelfMainPlayer) m_Agent->SetCurrentPosition();
    Release();
    if (IsInBasket() && m_Agent->SelfMainPlayer) EventDispatcher::TriggerEvent(Events::FlyEvent::FlyEnd, m_Line);
}

void CAnimatorStateAviate::Leave() {
    CAnimatorState::Leave();
    EnableNavigation(true);
    TakeOffGear();
    m_Agent->ForgetFlight();
    if (auto player = AsMainPlayer()) ResumeJourney(*player);
}

void CAnimatorStateAviate::ResumeJourney(AgentPlayer& player) const {
    auto user = User();
    user->DelegateSetMainPanelFlyState(m_vecStartPosition.y > player.Position().y);
    // A walk to somebody was no travel.
    if (player.TargetSceneId == 0 && player.AutoMovePath) player.MoveBreak();
    player.SetSeekTarget(player.TargetSceneId, Vector3(player.TargetPos));
    user->MissionManager->TraceCurMission();
}

void CAnimatorStateFlyPrepare::OnActivate(const Command& action) {
    CAnimatorState::OnActivate(action);
    Halt();
}

void CAnimatorStateFlyPrepare::Initialize(const Command& action) {
    CAnimatorState::Initialize(action);
    m_EPlayState = EPlayState::TypePrepare;
    SetMotion(MotionType::TypeFlyPrepare);
}

void CAnimatorStateFlyPrepare::Update() {
    if (m_EPlayState == EPlayState::TypePrepare) return PlayAnimation();
    if (m_EPlayState == EPlayState::TypeFinished) return Release();
    SetOtherStateBreak();
    if (m_fLastTime > 0)
        m_fLastTime -= Delta();
    else
        m_EPlayState = EPlayState::TypeFinished;
}

void CAnimatorStateFlyPrepare::PlayAnimation() {
    m_fLastTime = GetAnimationPlayTime(EAnimationType::TypeFly_01_1) * PreparationStretch;
    m_fCollectTime = Constant<float>(CTableDefine::TypeWingFlyReadTime);
    m_EPlayState = EPlayState::TypeProcessing;
    CrossFade(EAnimationType::TypeFly_01_1, 0.2f);
}

void CAnimatorStateFlyPrepare::SetOtherStateBreak() {
    auto facts = Facts();
    if (m_fCollectTime <= 0) {
        // The servers have agreed.
        if (facts->GetBool(PropKey::AttackEnd)) Release();
        return;
    }
    if (facts->GetBool(PropKey::AttackTarget) || !facts->GetBool(PropKey::AtTargetPos) || Planner()->IsHitState())
        return Release();
    m_fCollectTime -= Delta();
    if (auto network = Ioo::NetworkManager(); network && m_fCollectTime <= 0) network->SendWingFlyMsgToServer();
}

void CAnimatorStateFlyPrepare::Leave() {
    SetMotion(MotionType::None);
    CAnimatorState::Leave();
    Facts()->SetWsProperty(PropKey::TypeFlyPrepare, false);
}

void LayerChangeState::OnActivate(const Command& action) {
    CAnimatorState::OnActivate(action);
    SetMotion(MotionType::None);
}

void LayerChangeState::Launch(const Vector3& velocity, float seconds, EAnimationType lastClip) {
    EnableNavigation(false);
    m_fHeight = m_Agent->Position().y;
    m_Velocity = velocity;
    m_fElapsed = 0;
    m_fMoveTime = seconds;
    m_LastClip = lastClip;
    m_fEndOfStateTime = Now() + seconds + GetAnimationPlayTime(lastClip, true);
    m_EFlyState = EFlyState::TypeLaunch;
}

void LayerChangeState::Update() {
    if (m_fElapsed < m_fMoveTime) {
        // Orders to walk, which still come for other players, would put the flyer on the ground at once. They may also
        // have put him elsewhere on the way.
        EnableNavigation(false);
        float step = std::min(Delta(), m_fMoveTime - m_fElapsed);
        m_fElapsed += step;
        m_fHeight += m_Velocity.y * step;
        Vector3 place = m_Agent->Position() + m_Velocity * step;
        m_Agent->SetPosition({place.x, m_fHeight, place.z});
    } else if (m_EFlyState == EFlyState::TypeLaunch) {
        m_EFlyState = EFlyState::TypeEnd;
        if (m_Agent->PlayerWingOpen) m_Agent->PlayerWingOpen->CrossFade(EAnimationType::TypeIdle_1);
        CrossFade(m_LastClip, 0);
    } else if (Now() >= m_fEndOfStateTime) {
        Release();
    }
}

void LayerChangeState::Leave() {
    // The player arrives however the flight ends: halfway he could not walk. The way back, if it has been ordered
    // since, begins there.
    bool flies = IsOnWings();
    if (auto player = Player()) Arrive(*player);
    Book()->IsClickWing = flies;
    EnableNavigation(true);
    m_Agent->TakeUpOrder();
    CAnimatorState::Leave();
}

bool CAnimatorStateFightOver::HandleNewAction(const Command& action) {
    if (action->Type != ActionType::TypeAviate) return false;
    action->SetSuccess();
    return true;
}

void CAnimatorStateFightOver::Initialize(const Command& action) {
    LayerChangeState::Initialize(action);
    CrossFade(EAnimationType::TypeFly_01_2, 0.1f);
    if (auto wings = m_Agent->PlayerWingOpen) {
        wings->SetSceneAndPlayer();
        wings->CreateWingEffect(CPlayerWing::EEffectType::TypeTakeOff);
    }
    float speed = Constant<float>(CTableDefine::TypeFlySpeed);
    Vector3 position = m_Agent->Position();
    float height = std::abs(m_Agent->GetAgentPos(position, false).y - position.y);
    Launch(Vector3::Up * speed, speed > 0 ? height / speed : 0, EAnimationType::TypeFly_01_3);
}

void CAnimatorStateFightOver::Arrive(AgentPlayer& player) const {
    player.SetFlyPosition();
}

void CAnimatorStateFightOver::Leave() {
    LayerChangeState::Leave();
    Facts()->SetWsProperty(PropKey::AttackEnd, false);
}

void CAnimatorStateFlyFall::Initialize(const Command& action) {
    LayerChangeState::Initialize(action);
    CrossFade(EAnimationType::TypeFly_03_1, 0.1f);
    float speed = Constant<float>(CTableDefine::TypeFallSpeed), seconds = 0;
    Vector3 direction;
    if (auto wings = m_Agent->PlayerWingOpen) {
        wings->SetSceneAndPlayer();
        wings->CreateWingEffect(CPlayerWing::EEffectType::TypeFall);
        if (speed > 0) seconds = wings->GetMoveTime(speed, direction);
    }
    Launch(direction * speed, seconds, EAnimationType::TypeFly_03_2);
}

void CAnimatorStateFlyFall::Arrive(AgentPlayer& player) const {
    player.SetFallPosition();
    // Other players have seen this one fly on until the servers' answer came.
    TellMoveOrStop(false);
}
