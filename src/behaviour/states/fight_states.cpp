#include "behaviour/states/fight_states.h"

#include "actors/agent_player.h"
#include "actors/agent_player_event.h"
#include "behaviour/auto_fight_manager.h"
#include "behaviour/planner/world_state.h"
#include "combat/skills/attack_manager.h"
#include "combat/skills/skill.h"
#include "core/logger.h"
#include "core/tools/mathfx.h"
#include "engine/navigation/navigation_agent.h"
#include "models/animation/animator_manage.h"
#include "models/global_fun.h"
#include "models/ride_mount_manager.h"
#include "scene/cameras/camera_controller.h"
#include "tables/find.h"
#include "tables/records/shapeshifting_info.h"
#include "tables/records/skill_date.h"
#include "tables/records/skill_main.h"
#include "tables/records/table_define.h"
#include "world/main_player_info.h"

namespace {

// Shares of a skill's clip: until when the actor turns to the target, and how long a skill on the run lasts.
constexpr float TurningShare = 0.9f;
constexpr float RunningShare = 0.95f;
// The run ends at this share of the skill's range.
constexpr float RangeShare = 0.6f;
constexpr float SlowestDash = 0.001f;
constexpr float DashTolerance = 0.5f;
constexpr float LeastCameraLift = 0.1f;
constexpr float UsualTransformedCameraHeight = 10.5f;

// Empty for a skill that has none.
std::string ClipOf(const std::shared_ptr<Skill>& skill) {
    return skill && skill->SkillMain && skill->SkillDate ? skill->SkillDate->PlayAction : "";
}

// The handler records the cooldowns and tells the servers.
void TellSkillStart(const engine::Ref<AgentPlayer>& mainPlayer) {
    if (!mainPlayer) return;
    // A mount that the player has called since the skill's state began would carry him on his own screen alone.
    mainPlayer->RideMountManager->StateChangeGetOffMount();
    if (auto events = mainPlayer->AgentPlayerEvent) events->EventSkillStartCooldown();
}

}  // namespace

void CAnimatorStateFightTarget::Initialize(const Command& action) {
    // A skill may take the place of one that still plays.
    if (m_MainBipNode) RecoverMainCamera();
    m_fMoveSkillSpeed = -1;
    m_CurrentSkill = Attack()->Skill;
    if (auto player = AsMainPlayer()) {
        player->DelEffectBySeekTarget();
        player->DelCamionFollow();
    }
    CAnimatorState::Initialize(action);
    if (!Accept(action, nullptr)) return;
    _state = EState::Preparing;
    SetMotion(MotionType::Attack);
}

void CAnimatorStateFightTarget::Update() {
    if (_state == EState::Preparing) {
        _state = EState::Attacking;
        return PlayAnim();
    }
    float now = engine::App::Get().Clock.Now();
    if (now > m_fChangeDirTEndime) Attack()->SetChangeDir(false);
    if (now > m_fAttackEndTime) return SetSkillEnd();
    UpdateMoveSkill();
    SetCameraMove();
}

void CAnimatorStateFightTarget::PlayAnim() {
    std::string clip = ClipOf(m_CurrentSkill);
    if (clip.empty()) return;
    InitAnimationBaseInfo(clip);
    if (!m_CurrentSkill) return;
    InitCameraInfo();
    if (!InitMoveSkillInfo()) return SetCommonSkillEnd();
    TellSkillStart(AsMainPlayer());
    CrossFade(clip, 0.1f);
}

void CAnimatorStateFightTarget::InitAnimationBaseInfo(const std::string& clip) {
    Book()->AttackAction = clip;
    float now = engine::App::Get().Clock.Now(), length = GetAnimationPlayTime(clip);
    m_fAttackEndTime = now + length;
    m_fChangeDirTEndime = now + TurningShare * length;
    Book()->UpdateDirection();
    Attack()->SetChangeDir(true);
}

void CAnimatorStateFightTarget::SetSkillEnd() {
    auto target = Attack()->CurrentTarget;
    Book()->SetSkillEnd(target && !target->IsAlive());
    RecoverMainCamera();
    // A dash always covers its whole way.
    Dash(m_fMoveSkilMoveTime);
    SetCommonSkillEnd();
}

void CAnimatorStateFightTarget::SetCommonSkillEnd() {
    _state = EState::Finished;
    Release();
}

void CAnimatorStateFightTarget::Leave() {
    // The servers have been told the end of the whole dash, and know nothing of walls.
    bool isCutShort = m_fMoveSkilMoveTime > 0 || Mathfx::Distance(m_Agent->Position(), m_DashAim) > DashTolerance;
    if (m_fMoveSkillSpeed > 0 && isCutShort && m_Agent->IsAlive()) TellMoveOrStop(false);
    RecoverMainCamera();
    CAnimatorState::Leave();
    m_CurrentSkill = nullptr;
    m_fMoveSkillSpeed = -1;
}

bool CAnimatorStateFightTarget::InitMoveSkillInfo() {
    const Skill& skill = *m_CurrentSkill;
    if (!skill.IsMoveSkill()) return true;
    m_fMoveSkillStartTime = Now() + skill.SkillMain->GetMoveSkillTimeStart();
    m_fMoveSkilMoveTime = skill.SkillMain->GetMoveSkillMoveTime();
    m_fMoveSkillSpeed = m_fMoveSkilMoveTime > 0 ? skill.MoveDistance / m_fMoveSkilMoveTime : 0;
    m_DashAim = Book()->GetMoveSkillTargetPosition();
    if (m_fMoveSkillSpeed >= SlowestDash) return true;
    Logger::LogWarning(engine::Format(
        "{0}:::InitMoveSkillInfo failed::::m_fMoveSkillSpeed is :::{1}::::m_CurrentSkill.PlayAction::{2}"
        ":::MoveDistance::{3}",
        engine::App::Get().Clock.Now(), m_fMoveSkillSpeed, skill.SkillDate->PlayAction, skill.MoveDistance));
    return false;
}

void CAnimatorStateFightTarget::UpdateMoveSkill() {
    if (Now() <= m_fMoveSkillStartTime || m_fMoveSkillSpeed <= 0 || m_fMoveSkilMoveTime <= 0) return;
    Attributes()->Speed = m_fMoveSkillSpeed;
    Dash(Delta());
}

void CAnimatorStateFightTarget::Dash(float seconds) {
    if (m_fMoveSkillSpeed <= 0 || m_fMoveSkilMoveTime <= 0) return;
    float step = std::min(seconds, m_fMoveSkilMoveTime);
    m_fMoveSkilMoveTime -= step;
    MoveBy(m_Agent->Forward() * float(m_CurrentSkill->GetMoveDir()) * m_fMoveSkillSpeed * step);
}

engine::Ref<CameraController> CAnimatorStateFightTarget::Camera() const {
    auto player = AsMainPlayer();
    return player ? player->MainCameraController : nullptr;
}

void CAnimatorStateFightTarget::InitCameraInfo() {
    auto camera = Camera();
    if (!camera || m_CurrentSkill->SkillMain->CameraYPos <= LeastCameraLift) return;
    m_MainBipNode = GlobalFun::GetBoneTransformBySingPlace(&m_Agent->Host(), ENUM_SING_PLACE::SING_PLACE_Spine_New_1);
    // The bone's z is its height.
    if (m_MainBipNode) m_CameraOffset = camera->GetDefaultPosition().y - m_MainBipNode->LocalPosition().z;
}

void CAnimatorStateFightTarget::SetCameraMove() {
    auto camera = Camera();
    if (!camera || !m_MainBipNode) return;
    camera->defaultLocal.y = Attributes()->IsChangeModelState() ? TransformedCameraHeight()
                                                                : m_CameraOffset + m_MainBipNode->LocalPosition().z;
}

void CAnimatorStateFightTarget::RecoverMainCamera() {
    m_MainBipNode = nullptr;
    auto camera = Camera();
    if (!camera) return;
    if (Attributes()->IsChangeModelState())
        camera->defaultLocal.y = TransformedCameraHeight();
    else
        camera->SetDefaultPosition();
}

float CAnimatorStateFightTarget::TransformedCameraHeight() const {
    auto shape = Row<CShapeshiftingInfo>(Attributes()->ChangeID);
    return shape ? shape->cameraDefaultPosY : UsualTransformedCameraHeight;
}

bool CAnimatorStateFightMove::IsMove() const {
    return m_isMove && !Facts()->GetBool(PropKey::AtTargetPos) && BuffsAllowMoving();
}

void CAnimatorStateFightMove::OnActivate(const Command& action) {
    CAnimatorState::OnActivate(action);
    if (IsMove()) LoseSpeed();
}

void CAnimatorStateFightMove::Initialize(const Command& action) {
    CAnimatorState::Initialize(action);
    if (!Accept(action, nullptr)) return;
    SetMotion(MotionType::Attack);
    PlayAnim();
    TellSkillStart(AsMainPlayer());
    m_isMove = true;
    if (IsMove()) m_Agent->UpdateRotation();
}

void CAnimatorStateFightMove::PlayAnim() {
    auto skill = Attack()->Skill;
    std::string clip = ClipOf(skill);
    if (clip.empty()) return;
    Book()->AttackAction = clip;
    CrossFade(clip, 0.2f);
    auto animation = m_Agent->AnimManager;
    m_endOfStateTime = Now() + RunningShare * animation->GetAnimationLength(clip);
    m_endMoveTime = Now() + animation->GetAnimationLength(clip, skill->SkillMain->DisplacementTime);
}

void CAnimatorStateFightMove::Update() {
    if (IsMove())
        Run();
    else
        EndRun();
    if (Now() > m_endOfStateTime) Release();
}

void CAnimatorStateFightMove::Run() {
    m_IsUnderWay = true;
    TellMoveOrStop(true);
    auto attributes = Attributes();
    attributes->MoveDir = attributes->DesiredDirection;
    attributes->Speed = NavigationSpeed();
    MoveBy(attributes->MoveDir * attributes->Speed * Delta());
    if (Now() > m_endMoveTime) m_isMove = false;
}

// The servers learn where the player stands, also when he lets go of the stick or a root holds him.
void CAnimatorStateFightMove::EndRun() {
    if (std::exchange(m_IsUnderWay, false)) TellMoveOrStop(false);
}

void CAnimatorStateFightMove::Leave() {
    EndRun();
    CAnimatorState::Leave();
    if (IsMove()) {
        LoseSpeed();
        if (m_Agent->NavMeshAgent) m_Agent->NavMeshAgent->Stop();
    }
    Facts()->SetWsProperty(PropKey::AttackMove, false);
    Book()->AskAgain();
}

bool CAnimatorStateFightArriveTarget::HandleNewAction(const Command& action) {
    if (IsOwn(action)) m_bUpdateAction = true;
    return RestartWith(action);
}

void CAnimatorStateFightArriveTarget::OnActivate(const Command& action) {
    CAnimatorState::OnActivate(action);
    TellMoveOrStop(true);
}

void CAnimatorStateFightArriveTarget::Initialize(const Command& action) {
    CAnimatorState::Initialize(action);
    m_EPlayState = EPlayState::TypePrepare;
    if (!m_bUpdateAction) SetMotion(MotionType::TypeFightReachTarget);
    Attributes()->Speed = NavigationSpeed();
    m_Agent->AutoMovePath = true;
    if (auto run = CommandAs<CDynamicObjectActionFightArriveTarget>(action)) Attributes()->MoveDir = run->VecCurrentDir;
    if (auto navigation = m_Agent->NavMeshAgent) {
        navigation->AutoBraking = navigation->WritesPosition = navigation->WritesRotation = true;
        if (auto target = Attack()->CurrentTarget) navigation->SetDestination(target->Position());
    }
    m_Reports.Begin(0);
}

void CAnimatorStateFightArriveTarget::Update() {
    if (m_EPlayState == EPlayState::TypePrepare) return PlayAnimation();
    if (m_EPlayState == EPlayState::TypeFinished) return Release();
    if (RunsOn()) return m_Reports.SendServerMove();
    if (m_Agent->NavMeshAgent) m_Agent->NavMeshAgent->Stop();
    m_EPlayState = EPlayState::TypeFinished;
}

void CAnimatorStateFightArriveTarget::PlayAnimation() {
    m_EPlayState = EPlayState::TypeProcessing;
    bool flies = IsOnWings();
    MotionType motion = UpdateCurrentMotionType(flies ? MotionType::Fly02 : MotionType::TypeRun_1);
    if (Attributes()->MotionType == motion) return;
    PlayClip(GetAnimationName(flies ? EAnimationType::TypeFly02 : EAnimationType::TypeRun_1), 0.2f);
    SetMotion(motion);
}

bool CAnimatorStateFightArriveTarget::RunsOn() const {
    auto attack = Attack();
    auto target = attack->CurrentTarget;
    if (!target || !BuffsAllowMoving() || m_Agent->GetMovePath(target->Position(), target).size() < 2) return false;
    // The reach counts from the target's centre, and may end inside a large one.
    float near = RangeShare * attack->GetAttackRange();
    auto navigation = m_Agent->NavMeshAgent;
    navigation->StoppingDistance = std::min(navigation->StoppingDistance, near);
    if (Mathfx::Distance(m_Agent->Position(), target->Position()) <= near || attack->SetMoveBreak()) return false;
    // The actor has come to where the target was, or was put elsewhere.
    if (!navigation->PathPending() && navigation->RemainingDistance() <= navigation->StoppingDistance)
        navigation->SetDestination(target->Position());
    return true;
}

void CAnimatorStateFightArriveTarget::Leave() {
    m_bUpdateAction = false;
    // The next walk would take up an old path. One that has been ordered meanwhile stays.
    if (!m_Agent->IsMove) m_Agent->AutoMovePath = false;
    // At the target, the blow tells the servers where the player stands.
    if (!Attack()->IsReachTarget()) TellMoveOrStop(false);
    SetMotion(MotionType::None);
    CAnimatorState::Leave();
    Facts()->SetWsProperty(PropKey::TypeFightReachTarget, false);
    RestartNavigation();
    if (m_Agent->SelfMainPlayer) User()->AutoAttackManager->CancelCheckTarget();
}

void CAnimatorStateFightToStand::OnActivate(const Command& action) {
    CAnimatorState::OnActivate(action);
    Halt();
}

void CAnimatorStateFightToStand::Initialize(const Command& action) {
    CAnimatorState::Initialize(action);
    m_EPlayState = EPlayState::TypePrepare;
    SetMotion(MotionType::TypeFightToStand);
}

std::string CAnimatorStateFightToStand::GetName() const {
    std::string suffix = Player() ? Constant<std::string>(CTableDefine::TypeAttackBack) : "_back";
    auto skill = Attack()->FightToStandSkill;
    if (skill && skill->SkillDate) return skill->SkillDate->PlayAction + suffix;
    Logger::LogError(skill ? "GetName::::fail::m_HisSkill.SkillDate is null:::::"
                           : "GetName::::fail::m_HisSkill is null:::::");
    return suffix;
}

void CAnimatorStateFightToStand::PlayAnimation() {
    std::string clip = GetName();
    m_fLastTime = GetAnimationPlayTime(clip);
    m_EPlayState = EPlayState::TypeProcessing;
    CrossFade(clip, 0.1f);
}

void CAnimatorStateFightToStand::Update() {
    if (m_EPlayState == EPlayState::TypePrepare) return PlayAnimation();
    if (m_EPlayState == EPlayState::TypeFinished) return Release();
    m_fLastTime -= Delta();
    if (m_fLastTime <= 0) m_EPlayState = EPlayState::TypeFinished;
}

void CAnimatorStateFightToStand::Leave() {
    SetMotion(MotionType::None);
    CAnimatorState::Leave();
    Facts()->SetWsProperty(PropKey::TypeFightToStand, false);
}
