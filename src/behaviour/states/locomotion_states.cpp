#include "behaviour/states/locomotion_states.h"

#include "actors/agent_player.h"
#include "actors/agent_player_event.h"
#include "behaviour/move_execute_manage.h"
#include "behaviour/planner/goap_manager.h"
#include "combat/skills/skill_manager.h"
#include "core/logger.h"
#include "core/tools/mathfx.h"
#include "engine/base/integers.h"
#include "engine/navigation/navigation_agent.h"
#include "models/animation/animator_manage.h"
#include "models/player_wing.h"
#include "models/ride_mount_manager.h"
#include "scene/cameras/alter_camera.h"
#include "scene/touch_input_provider.h"
#include "tables/find.h"
#include "tables/records/mounts.h"
#include "tables/records/table_define.h"

namespace {

// The limits where the tables give none.
constexpr float UsualHeightLimit = 10;
constexpr float UsualScaleLimit = 20;
// The share of a clip at which its last pose is as good as reached.
constexpr float NearTheEnd = 0.9f;
// The reports of a walk look so many seconds ahead.
constexpr float LookAheadTime = 0.8f;

float LimitOr(int constant, float usual) {
    auto row = RowIfAny<CTableDefine>(constant);
    return row && row->GetFloatContent() >= 1 ? row->GetFloatContent() : usual;
}

// A fixture stands where it was built, on the ground or not.
bool IsFixture(const Agent& agent) {
    auto kind = agent.BaseAttribute()->SecondType;
    return agent.IsDoor() || kind == MonsterSecondType::NPC_SECOND_TYPE_CAN_ATTACK_WALL ||
           kind == MonsterSecondType::NPC_SECOND_TYPE_ATTACK_STONE;
}

}  // namespace

CAnimatorStateStand::CAnimatorStateStand(Agent& agent) : CAnimatorState(agent) {
    m_fCheckPosition = LimitOr(CTableDefine::TypeCheckPosition, UsualHeightLimit);
    m_fCheckScale = LimitOr(CTableDefine::TypeCheckScale, UsualScaleLimit);

    bool summoned = agent.IsSummon();
    if (!summoned && !agent.IsNpc()) return;
    for (EAnimationType variant : {EAnimationType::TypeStand_1, EAnimationType::TypeStand_2})
        if (HasClip(GetAnimationName(variant))) m_ListStandAnimation.push_back(variant);
    if (m_ListStandAnimation.empty()) return;
    m_fTimeIntervalMin =
        Constant<float>(summoned ? CTableDefine::TypeStandPlayTimeSummonMin : CTableDefine::TypeStandPlayTimeMin);
    m_fTimeIntervalMax =
        Constant<float>(summoned ? CTableDefine::TypeStandPlayTimeSummonMax : CTableDefine::TypeStandPlayTimeMax);
    m_fTimeCurrentLeaveTime = summoned ? m_fTimeIntervalMin : 0;
}

void CAnimatorStateStand::OnActivate(const Command& action) {
    if (m_Agent->IsPlayer() && m_Agent->PlayerWingOpen) m_Agent->PlayerWingOpen->SetWingEffectState();
    SetMotion(MotionType::None);
    Halt();
    if (!IsFixture(*m_Agent)) EnableNavigation(true);
    CAnimatorState::OnActivate(action);
    m_Agent->AnimManager->AnimtorState = {this, &CAnimatorStateStand::UpdateAnimatorState};
    CheckAgentPosition();
}

void CAnimatorStateStand::Initialize(const Command& action) {
    CAnimatorState::Initialize(action);
    PlayIdleAnim();
}

void CAnimatorStateStand::Leave() {
    m_bUpdateMotion = false;
    CAnimatorState::Leave();
    m_Agent->AnimManager->AnimtorState = nullptr;
}

void CAnimatorStateStand::PlayIdleAnim() {
    if (Agent::IsDoorState(m_Agent->m_currentDoorState) || Agent::IsDoorState(m_Agent->m_currentDoorHandlerState)) {
        CrossFade(GetIdleName(), 0.1f, NearTheEnd);
        return;
    }
    m_bUpdateMotion = true;
    UpdateAnimatorState();
}

void CAnimatorStateStand::UpdateAnimatorState() {
    if (!m_bUpdateMotion) return;
    MotionType motion = MotionType::TypePeaceRideIdle;
    if (Attributes()->IsOnRide) {
        PlayClip(GetIdleName(), 0, NearTheEnd);
    } else {
        motion = IsOnWings() ? MotionType::FlyIdle01 : MotionType::TypeIdle;
        PlayClip(GetIdleName(), 0.2f);
    }
    if (m_Agent->PlayerWingOpen) m_Agent->PlayerWingOpen->CrossFade(EAnimationType::TypeIdle_1);
    SetMotion(UpdateCurrentMotionType(motion));
}

void CAnimatorStateStand::Update() {
    CheckAgentScale();
    UpdateStandAnimation();
}

void CAnimatorStateStand::UpdateStandAnimation() {
    if (m_ListStandAnimation.empty()) return;
    m_fTimeCurrentLeaveTime -= Delta();
    if (m_fTimeCurrentLeaveTime >= 0) return;
    engine::Random& random = engine::App::Get().Random;
    m_fTimeCurrentLeaveTime = random.Range(m_fTimeIntervalMin, m_fTimeIntervalMax);
    CrossFade(m_ListStandAnimation[random.Range(0, int(m_ListStandAnimation.size()))], 0.1f);
}

void CAnimatorStateStand::CheckAgentPosition() {
    Vector3 position = m_Agent->Position(), ground = m_Agent->GroundUnder(position);
    if (std::abs(position.y - ground.y) <= m_fCheckPosition) return;
    Logger::Log(engine::Format("CheckAgentPosition::::m_Agent::::{0}:::oldPosition:::{1}:::newPos:::{2}",
                               m_Agent->Describe(), position, ground));
    m_Agent->SetPosition(ground);
}

void CAnimatorStateStand::CheckAgentScale() {
    auto transform = m_Agent->Transform;
    float wanted = Attributes()->ModelScale;
    if (wanted <= 0) return;
    float scale = transform->LocalScale().x;
    if (scale != 0 && wanted / scale <= m_fCheckScale && scale / wanted <= m_fCheckScale) return;
    Logger::Log(
        engine::Format("CheckAgentScale::::m_Agent::::{0}:::m_Agent.BaseAttribute.ModelScale:::{1}::: "
                       "m_Agent.Transform.localScale :::{2}",
                       m_Agent->Describe(), wanted, scale));
    transform->SetLocalScale(Vector3::One * wanted);
}

bool CAnimatorStateWalk::HandleNewAction(const Command& action) {
    if (IsOwn(action)) return RestartWith(action);
    if (auto stand = CommandAs<CDynamicObjectActionStand>(action)) {
        stand->SetSuccess();
        // The walk may have ended by itself.
        if (!IsFinished()) StopMove(stand->EBreakMoveType != PropKey::AttackTarget, false);
    }
    return false;
}

void CAnimatorStateWalk::OnActivate(const Command& action) {
    TellMoveOrStop(true);
    CAnimatorState::OnActivate(action);
    Book()->SetDefaultCommomAttack();
    m_Reports.Begin(engine::ToInt32(NavigationSpeed() * LookAheadTime));
    m_Agent->StopRoutine(m_CoroutineAnimator);
    m_CoroutineAnimator = m_Agent->StartRoutine(SetAnimatorState(this));
    m_Agent->AnimManager->AnimtorState = {this, &CAnimatorStateWalk::UpdateAnimatorState};
}

void CAnimatorStateWalk::Initialize(const Command& action) {
    CAnimatorState::Initialize(action);
    if (!Accept(action, "CAnimatorStateWalk initialize failed, invalid action.")) return;
    if (!m_Agent->NavMeshAgent) {
        Logger::Log("CAnimatorStateWalk initialize failed, NavMeshAgent is null.::::" + m_Agent->Describe());
        return Release();
    }
    m_fUpdateCurrentTime = 0;
    m_bUpdateAngle = false;
    Book()->SkillReset();
    m_Agent->SetStartMove();
    Planner()->SetGoapState(PropKey::AtTargetPos, false, false);
    if (m_Agent->AutoMovePath)
        BeginPath();
    else
        Attributes()->MoveDir = Attributes()->DesiredDirection;
}

void CAnimatorStateWalk::BeginPath() {
    m_Paths = m_Agent->SeekPaths;
    m_PathIndex = 1;
    m_StoppingDistance = m_Agent->NavMeshAgent->StoppingDistance;
    WalkStep();
    // Whoever gets a new path in every frame, as a creature behind its master, would never leave a corner.
    while (m_PathIndex < m_Paths.size() && IsStopMove()) WalkStep();
    Vector3 way = m_Paths.size() > 1 ? m_Paths[m_PathIndex - 1] - m_Paths[0] : Vector3::Zero;
    if (way != Vector3::Zero) m_Agent->SetRotation(engine::Quaternion::LookRotation(way));
}

bool CAnimatorStateWalk::WalkStep() {
    m_Walker = m_Agent->NavMeshAgent;
    return m_PathIndex < m_Paths.size() && m_Walker && m_Walker->SetDestination(m_Paths[m_PathIndex++]);
}

void CAnimatorStateWalk::HandOverCorner() {
    auto navigation = m_Agent->NavMeshAgent;
    if (m_Walker == navigation || m_PathIndex <= 1) {
        // An NPC that has come into sight on the way keeps the player at arm's length.
        if (navigation) m_StoppingDistance = navigation->StoppingDistance;
        return;
    }
    if (navigation) {
        // Whoever gets on or off his mount on the way has an agent that does not walk yet.
        navigation->StoppingDistance = m_StoppingDistance;
        navigation->AutoBraking = navigation->WritesRotation = true;
    }
    --m_PathIndex;
    WalkStep();
}

bool CAnimatorStateWalk::IsStopMove() const {
    auto navigation = m_Agent->NavMeshAgent;
    return navigation && !navigation->PathPending() && navigation->OnMesh() &&
           navigation->RemainingDistance() <= navigation->StoppingDistance;
}

bool CAnimatorStateWalk::IsAtLastCorner() const {
    return !m_Paths.empty() &&
           Mathfx::Distance(m_Agent->Position(), m_Paths.back()) <= m_StoppingDistance + Agent::BesideTheGround;
}

void CAnimatorStateWalk::Update() {
    // A stop or another path that has been ordered is the planner's to begin, later in this frame.
    bool isOver = Facts()->GetBool(PropKey::AtTargetPos) || Planner()->IsFullStateBreak(PropKey::AtTargetPos);
    if (!isOver) m_Agent->AutoMovePath ? FollowPath() : WalkByDirection();
    if (!IsFinished()) m_Reports.SendServerMove();
}

void CAnimatorStateWalk::FollowPath() {
    UpdateCameraBackToPlayer();
    HandOverCorner();
    if (!m_Agent->IsAlive() || !BuffsAllowMoving())
        StopMove(true, false);
    else if (IsStopMove() && !WalkStep())
        StopMove(true, IsAtLastCorner());
}

void CAnimatorStateWalk::WalkByDirection() {
    m_Agent->UpdateRotation();
    auto attributes = Attributes();
    attributes->MoveDir = attributes->DesiredDirection;
    if (auto navigation = m_Agent->NavMeshAgent) navigation->Move(attributes->MoveDir * attributes->Speed * Delta());
    attributes->DesiredPosition = m_Agent->Position();
}

void CAnimatorStateWalk::StopMove(bool bSendServer, bool arrived) {
    Release();
    if (bSendServer) TellMoveOrStop(false);
    LoseSpeed();
    SetMotion(MotionType::None);
    RestartNavigation();
    if (arrived) {
        if (m_Agent->PlayerWingOpen) m_Agent->PlayerWingOpen->SetFlyDifferentLayerMoveMode();
        m_Agent->MoveFinish();
    } else if (m_Agent->AutoMovePath) {
        m_Agent->MoveBreak();
    } else {
        m_Agent->AgentOrderMng->SetMoveStop();
    }
    StopCameraBackToPlayer();
}

void CAnimatorStateWalk::Leave() {
    m_Agent->StopRoutine(m_CoroutineAnimator);
    // An actor that is rooted or falls would slide on to its next corner.
    if (m_Agent->NavMeshAgent) m_Agent->NavMeshAgent->Stop();
    CAnimatorState::Leave();
    m_Agent->AnimManager->AnimtorState = nullptr;
    // A full break is the next path, ordered just as this one ended.
    if (!Planner()->IsFullStateBreak(PropKey::AtTargetPos)) Planner()->RemoveGoapState(PropKey::AtTargetPos);
}

engine::Routine CAnimatorStateWalk::SetAnimatorState(engine::Ref<CAnimatorStateWalk> state) {
    engine::Ref<engine::NavigationAgent> navigation = state->m_Agent->NavMeshAgent;
    if (!navigation || !state->Clips()) co_return;
    float patience = navigation->PathPending() ? Constant<float>(CTableDefine::TypeAutoPathFindTime) : 0;
    while (patience > 0 && navigation && navigation->PathPending()) {
        patience -= Delta();
        co_await engine::EndOfFrame();
    }
    if (state) state->UpdateAnimatorState();
}

void CAnimatorStateWalk::UpdateAnimatorState() {
    m_Agent->SetMoveSpeed();
    auto attributes = Attributes();
    auto play = [&](MotionType motion, EAnimationType clip, float fade) {
        if (attributes->MotionType == motion) return;
        PlayClip(GetAnimationName(clip), fade);
        attributes->MotionType = motion;
    };
    if (IsOnWings()) return play(UpdateCurrentMotionType(MotionType::Fly02), EAnimationType::TypeFly02, 0.2f);
    if (attributes->GetWalkState() && !m_Agent->IsPlayer())
        return play(MotionType::Walk, EAnimationType::TypeWalk, 0.2f);
    if (!attributes->IsOnRide)
        return play(UpdateCurrentMotionType(MotionType::TypeRun_1), EAnimationType::TypeRun_1, 0.05f);
    auto mount = m_Agent->RideMountManager->CurrentMounts;
    play(MotionType::TypePeaceRideRun,
         mount ? EAnimationType(mount->GetWalkName()) : EAnimationType::TypePeaceRideRun_1, 0.2f);
}

std::shared_ptr<CAlterCamera> CAnimatorStateWalk::AlterCamera() const {
    auto player = AsMainPlayer();
    return player && player->CameraBackToPlayerUpdate && player->TouchInput ? player->TouchInput->AlterCamera : nullptr;
}

void CAnimatorStateWalk::UpdateCameraBackToPlayer() {
    if (!m_bUpdateAngle) m_fUpdateCurrentTime += Delta();
    auto camera = AlterCamera();
    if (!camera) return;
    if (!m_bUpdateAngle)
        m_bUpdateAngle = m_fUpdateCurrentTime > Constant<float>(CTableDefine::TypeCameraToPlayerTimeStart);
    if (!m_bUpdateAngle) return;
    camera->CameraBackToPlayerUpdateLeaveTime += Delta();
    if (camera->CameraBackToPlayerUpdateLeaveTime <=
        Constant<float>(CTableDefine::TypeCameraToPlayerTimeUpdateInterval))
        return;
    camera->CameraBackToPlayerUpdateLeaveTime = 0;
    camera->SetCameraBackToPlayerStart();
}

void CAnimatorStateWalk::StopCameraBackToPlayer() {
    if (auto camera = AlterCamera()) camera->SetCameraBackToPlayerEnd();
    if (auto player = AsMainPlayer()) player->CameraBackToPlayerUpdate = false;
}

void CAnimatorStateMoveTo::OnActivate(const Command& action) {
    TellMoveOrStop(true);
    LoseSpeed();
    SetMotion(MotionType::None);
    if (auto navigation = m_Agent->NavMeshAgent) navigation->WritesPosition = navigation->WritesRotation = false;
    CAnimatorState::OnActivate(action);
}

void CAnimatorStateMoveTo::Initialize(const Command& action) {
    CAnimatorState::Initialize(action);
    if (!Accept(action, "AnimStateGoTo initialize failed, invalid action.")) return;
    if (!m_Agent->NavMeshAgent) {
        Logger::Log("CAnimatorStateMoveTo initialize failed, NavMeshAgent is null.");
        return Release();
    }
    m_FinalPosition = CommandAs<CDynamicObjectActionMoveTo>(action)->FinalPosition;
    m_bSetPathSuccess = m_Agent->NavMeshAgent->SetDestination(m_FinalPosition);
    _checkPath = true;
}

void CAnimatorStateMoveTo::Update() {
    if (_checkPath) {
        if (!m_bSetPathSuccess) return;
        m_Agent->NavMeshAgent->WritesPosition = m_Agent->NavMeshAgent->WritesRotation = true;
        _checkPath = false;
    }
    auto attributes = Attributes();
    attributes->MoveDir = LevelDirectionTo(m_FinalPosition);
    attributes->Speed = NavigationSpeed();
    // A whole step would leap over the point, back and forth.
    float left = Mathfx::Distance(m_Agent->Position(), m_FinalPosition);
    MoveBy(attributes->MoveDir * std::min(attributes->Speed * Delta(), left));
    UpdateAnim();
}

void CAnimatorStateMoveTo::UpdateAnim() {
    MotionType motion = Attributes()->MotionType;
    if (Mathfx::PositionEqual(m_Agent->Position(), m_FinalPosition, 1)) {
        if (motion != MotionType::None) PlayClip(GetIdleName(), 0.2f);
        SetMotion(MotionType::None);
        Release();
    } else if (motion != MotionType::TypeRun_1) {
        PlayClip(GetAnimationName(EAnimationType::TypeRun_1), 0.2f);
        SetMotion(MotionType::TypeRun_1);
    }
}

void CAnimatorStateMoveTo::Leave() {
    TellMoveOrStop(false);
    Attributes()->Speed = 0;
    SetMotion(MotionType::None);
    if (auto navigation = m_Agent->NavMeshAgent) {
        navigation->Stop();
        navigation->WritesPosition = true;
        navigation->WritesRotation = false;
    }
    CAnimatorState::Leave();
}

void CAnimatorStateGather::OnActivate(const Command& action) {
    CAnimatorState::OnActivate(action);
    SetMotion(MotionType::None);
    Halt();
}

void CAnimatorStateGather::Initialize(const Command& action) {
    CAnimatorState::Initialize(action);
    SetMotion(MotionType::TypeCollect);
    m_runTime = 0;
    SetState(EState::TypeStart);
}

void CAnimatorStateGather::SetState(EState state) {
    m_State = state;
    auto clip = EAnimationType(EAnimationType::TypeCollect_1 + (state - EState::TypeStart));
    auto events = Player()->AgentPlayerEvent;
    // The main player gathers for as long as the servers have said.
    m_phaseTime = state == EState::Gathering && events ? events->GatherTime : GetAnimationPlayTime(clip);
    CrossFade(clip, 0.2f);
}

void CAnimatorStateGather::Update() {
    m_runTime += Delta();
    if (m_runTime <= m_phaseTime) return;
    m_runTime -= m_phaseTime;
    if (m_State != EState::Finished) return SetState(EState(m_State + 1));
    m_State = EState::TypeNone;
    Release();
}

void CAnimatorStateGather::Leave() {
    SetMotion(MotionType::None);
    CAnimatorState::Leave();
    Facts()->SetWsProperty(PropKey::TypeCollect, false);
}
