#include "behaviour/states/knock_states.h"

#include "actors/agent.h"
#include "behaviour/planner/goap_manager.h"
#include "combat/skills/skill_manager.h"
#include "engine/base/integers.h"
#include "ui/widgets/tween_position_ex.h"

namespace {

constexpr PropKey Flinch = PropKey::TypeFightHitStraight, PushBack = PropKey::TypeFightHitRetreat,
                  Throw = PropKey::TypeFightHitFlight, Launch = PropKey::TypeFightHitFlySky,
                  Pull = PropKey::TypeFightGrabMove;

constexpr float LaunchHeight = 3;
// A launch counts as one second in the air, with its peak in the middle.
constexpr float TimeInAir = 1, PeakTime = 0.5f;

}  // namespace

void KnockState::Initialize(const Command& action) {
    CAnimatorState::Initialize(action);
    m_EPlayState = EPlayState::TypePrepare;
    m_IsDown = false;
    m_fMoveTime = 0;
    SetMotion(m_Motion);
    if (Book()->TurnsToHit) Book()->SetHitDirection(m_Key == Pull);
    m_EAnimDirection = EAnimationDirection(engine::ToInt32(Book()->HitAnimationDirection));
    Planner()->SetGoapState(m_Key, false, false);
}

void KnockState::Update() {
    if (m_EPlayState == EPlayState::TypeFinished) return OnPhaseOver();
    if (m_EPlayState == EPlayState::TypePrepare) {
        m_EPlayState = EPlayState::TypeProcessing;
        m_fLastTime = PlayAnimation();
        return;
    }
    m_fLastTime -= Delta();
    if (m_fLastTime <= 0) m_EPlayState = EPlayState::TypeFinished;
    if (m_fMoveTime > 0) {
        float step = std::min(Delta(), m_fMoveTime);
        m_fMoveTime -= step;
        MoveBy(m_Velocity * step);
    }
    OnProcessing();
}

void KnockState::Leave() {
    SetMotion(MotionType::None);
    CAnimatorState::Leave();
    // A stunned actor can't walk to where it has been sent during the hit.
    BuffsAllowMoving() ? m_Agent->TakeUpOrder() : m_Agent->FinishOrders();
}

float KnockState::Play(EAnimationType clip) const {
    CrossFade(clip, 0.2f);
    return GetAnimationPlayTime(clip);
}

CAnimatorState::EAnimationType KnockState::ClipForSide(EAnimationType left) const {
    if (m_EAnimDirection == EAnimationDirection::TypeLeft) return left;
    return EAnimationType(left + (m_EAnimDirection == EAnimationDirection::TypeRight ? 2 : 1));
}

void KnockState::MoveAwayFor(float seconds) {
    Attributes()->MoveDir = -Book()->DirectionHit;
    Attributes()->Speed = Book()->MoveSpeed;
    // An order to walk that comes meanwhile sets another speed.
    m_Velocity = Attributes()->MoveDir * Attributes()->Speed;
    m_fMoveTime = seconds;
}

void KnockState::AllowRestart(bool allowed) const {
    if (auto record = Planner()->GetGoapState(m_Key)) record->GoapGoalConditionState = allowed;
}

void KnockState::Finish(Keys weaker) {
    for (PropKey key : weaker) {
        Facts()->SetWsProperty(key, false);
        Planner()->RemoveGoapState(key);
    }
    Planner()->RemoveGoapState(m_Key);
    Release();
}

void KnockState::YieldTo(Keys others) {
    if (std::ranges::none_of(others, [&](PropKey fact) { return Facts()->GetBool(fact); })) return;
    for (PropKey key : others) Planner()->RemoveGoapState(key);
    Finish({});
}

CAnimatorStateFightKnockMotionless::CAnimatorStateFightKnockMotionless(Agent& agent)
    : KnockState(agent, ActionType::TypeFightKonckMotionless, MotionType::TypeFightHitStraight, Flinch) {}

void CAnimatorStateFightKnockMotionless::OnActivate(const Command& action) {
    KnockState::OnActivate(action);
    Halt();
}

float CAnimatorStateFightKnockMotionless::PlayAnimation() {
    return Play(ClipForSide(EAnimationType::TypeAttackHitStraight_Left));
}

void CAnimatorStateFightKnockMotionless::OnPhaseOver() {
    Finish({});
}

CAnimatorStateFightKnockBack::CAnimatorStateFightKnockBack(Agent& agent)
    : KnockState(agent, ActionType::TypeFightKnockBack, MotionType::TypeFightHitRetreat, PushBack) {}

void CAnimatorStateFightKnockBack::Initialize(const Command& action) {
    RestartNavigation();
    KnockState::Initialize(action);
}

float CAnimatorStateFightKnockBack::PlayAnimation() {
    float length = Play(ClipForSide(EAnimationType::TypeAttackHitRetreat_Left));
    MoveAwayFor(length * Book()->HitDuration);
    return length;
}

void CAnimatorStateFightKnockBack::OnPhaseOver() {
    Finish({Flinch});
}

CAnimatorStateFightKnockFlight::CAnimatorStateFightKnockFlight(Agent& agent)
    : KnockState(agent, ActionType::TypeFightKnockFlight, MotionType::TypeFightHitFlight, Throw) {}

float CAnimatorStateFightKnockFlight::PlayAnimation() {
    if (m_IsDown) {
        AllowRestart(true);
        Attributes()->Speed = Book()->MoveSpeed;
        return Play(EAnimationType::TypeAttackHitFlight_2);
    }
    float length = Play(EAnimationType::TypeAttackHitFlight_1);
    MoveAwayFor(length * Book()->HitDuration);
    return length;
}

void CAnimatorStateFightKnockFlight::OnProcessing() {
    KeepUpright();
    if (m_IsDown) YieldTo({Flinch, PushBack, Launch, Pull});
}

void CAnimatorStateFightKnockFlight::OnPhaseOver() {
    if (m_IsDown) return Finish({Flinch, PushBack, Launch, Pull});
    m_IsDown = true;
    m_EPlayState = EPlayState::TypePrepare;
}

void CAnimatorStateFightKnockFlight::Leave() {
    KnockState::Leave();
    m_Agent->SetCurrentPosition();
}

CAnimatorStateFightKnockFlySky::CAnimatorStateFightKnockFlySky(Agent& agent)
    : KnockState(agent, ActionType::TypeFightKnockFlySky, MotionType::TypeFightHitFlySky, Launch) {}

void CAnimatorStateFightKnockFlySky::Initialize(const Command& action) {
    KnockState::Initialize(action);
    AllowRestart(true);
}

float CAnimatorStateFightKnockFlySky::PlayAnimation() {
    if (m_IsDown) {
        AllowRestart(false);
        return Play(EAnimationType::TypeAttackHitFlySky_2);
    }
    std::string clip = GetAnimationName(EAnimationType::TypeAttackHitFlySky_1);
    float length = GetAnimationPlayTime(clip);
    MoveAwayFor(length * Book()->HitDuration);
    SetFlyHeight(length);
    PlayClip(clip, 0, m_fFlySkyNormalizedTime);
    return length;
}

void CAnimatorStateFightKnockFlySky::SetFlyHeight(float seconds) {
    engine::SceneObject& object = m_Agent->Host();
    m_CurrentTweenPosition = object.Get<CTweenPositionEx>();
    if (!m_CurrentTweenPosition || seconds <= 0) return;
    m_fFlySkyNormalizedTime = std::max((PeakTime - std::abs(PeakTime - m_fFlySkyHeightAllTime)) / seconds, 0.0f);
    m_fFlySkyHeightAllTime = TimeInAir;

    // Beginning a tween straightens its curve.
    engine::Curve curve = m_CurrentTweenPosition->Curve;
    Vector3 from = m_Agent->Placement().LocalPosition();
    CTweenPositionEx::NewBegin(&object, seconds, {0, from.y + LaunchHeight, 0}, from, 0, false)->Curve = curve;
}

void CAnimatorStateFightKnockFlySky::OnProcessing() {
    KeepUpright();
    m_fFlySkyHeightAllTime = std::max(m_fFlySkyHeightAllTime - Delta(), 0.0f);
    if (m_IsDown) YieldTo({Flinch, PushBack});
}

void CAnimatorStateFightKnockFlySky::OnPhaseOver() {
    if (m_IsDown) return Finish({Flinch, PushBack});
    m_IsDown = true;
    m_EPlayState = EPlayState::TypePrepare;
}

void CAnimatorStateFightKnockFlySky::StopRising() {
    if (m_CurrentTweenPosition) m_CurrentTweenPosition->SetEnabled(false);
}

void CAnimatorStateFightKnockFlySky::Leave() {
    StopRising();
    KnockState::Leave();
    m_Agent->SetCurrentPosition();
}

CAnimatorStateKnockWalk::CAnimatorStateKnockWalk(Agent& agent)
    : KnockState(agent, ActionType::TypeKnockWalk, MotionType::TypeFightGrabMove, Pull) {}

float CAnimatorStateKnockWalk::PlayAnimation() {
    CrossFade(EAnimationType::TypeIdle_1, 0.2f);
    MoveAwayFor(Book()->GrabTime);
    return Book()->GrabTime;
}

void CAnimatorStateKnockWalk::OnPhaseOver() {
    Finish({Flinch, PushBack, Launch});
}
