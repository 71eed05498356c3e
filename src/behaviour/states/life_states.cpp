#include "behaviour/states/life_states.h"

#include "actors/agent_player.h"
#include "actors/slow_motion.h"
#include "behaviour/auto_fight_manager.h"
#include "behaviour/planner/goap_manager.h"
#include "core/logger.h"
#include "engine/navigation/navigation_agent.h"
#include "engine/physics/collider.h"
#include "models/animation/animator_manage.h"
#include "models/global_fun.h"
#include "models/player_wing.h"
#include "tables/find.h"
#include "tables/records/model_res_info.h"
#include "tables/records/table_define.h"
#include "world/main_player_info.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

namespace {

// The share of the birth clip after which the actor is told that its birth has begun.
constexpr float BirthHasBegun = 0.05f;
constexpr float LastPose = 0.99f;

constexpr const char* NoBody = "SetCharacterControl position:::::Fail:::: m_Agent.CharacterController::::::";

}  // namespace

bool CAnimatorStateBirth::HandleNewAction(const Command& action) {
    if (IsOwn(action)) Initialize(action);
    return IsOwn(action);
}

void CAnimatorStateBirth::Initialize(const Command& action) {
    CAnimatorState::Initialize(action);
    SetMotion(MotionType::Attack);
    if (m_Agent->IsPlayer() && m_Agent->PlayerWingOpen) m_Agent->PlayerWingOpen->SetWingEffectState();
    RestartNavigation();
    auto role = Player() ? Player()->RoleAttribute : nullptr;
    if (role && std::exchange(role->PlayReliveAction, false))
        PlayAnim(GetAnimationName(EAnimationType::TypeRelive));
    else if (Attributes()->IsPlayBorn())
        PlayAnim(GetBornName());
    else
        Release();
}

void CAnimatorStateBirth::PlayAnim(const std::string& clip) {
    m_bExecute = false;
    m_IsPlaying = true;
    if (!m_Agent->SelfMainPlayer && !m_Agent->IsPlayer()) m_Agent->SetShadowState(true);
    CrossFade(clip, 0);
    float length = GetAnimationPlayTime(clip);
    m_fEndOfStateTime = Now() + length;
    m_fHideCameraTime = Now() + BirthHasBegun * length;
}

void CAnimatorStateBirth::Update() {
    if (Now() >= m_fHideCameraTime) TellBeginning();
    if (Now() >= m_fEndOfStateTime) TellEnd();
}

void CAnimatorStateBirth::TellBeginning() {
    if (!std::exchange(m_bExecute, true)) m_Agent->OnBronAnimationStar();
}

void CAnimatorStateBirth::TellEnd() {
    m_IsPlaying = false;
    Attributes()->ClearPlayBorn();
    Release();
    m_Agent->OnBronCompleteCallBack();
}

void CAnimatorStateBirth::Leave() {
    CAnimatorState::Leave();
    // A step cuts the clip short. A transformation, and the camera that it has hidden, would wait for its end for ever.
    if (!std::exchange(m_IsPlaying, false) || !m_Agent->SelfMainPlayer || !Attributes()->ChangeModelState) return;
    TellBeginning();
    TellEnd();
}

void CAnimatorStateBeat::OnActivate(const Command& action) {
    SetMotion(MotionType::None);
    CAnimatorState::OnActivate(action);
}

void CAnimatorStateBeat::Initialize(const Command& action) {
    CAnimatorState::Initialize(action);
    if (!Accept(action, "CAnimatorStateBeat initialize failed, invalid action.")) return;
    std::string clip = GetAnimationName(EAnimationType::TypeHit);
    PlayClip(clip, 0.1f);
    _endOfStateTime = Now() + m_Agent->AnimManager->GetAnimationLength(clip);
    SetMotion(MotionType::Injury);
}

void CAnimatorStateBeat::Update() {
    if (Now() >= _endOfStateTime) Release();
}

void CAnimatorStateBeat::Leave() {
    SetMotion(MotionType::None);
    CAnimatorState::Leave();
}

bool CAnimatorStateDie::HandleNewAction(const Command& action) {
    if (IsOwn(action)) action->SetFailed();
    return IsOwn(action);
}

void CAnimatorStateDie::OnActivate(const Command& action) {
    SetMotion(MotionType::None);
    Halt();
    CAnimatorState::OnActivate(action);
}

void CAnimatorStateDie::Initialize(const Command& action) {
    CAnimatorState::Initialize(action);
    m_Agent->DelAllBuffEffect();
    if (m_Agent->SelfMainPlayer) {
        User()->AutoAttackManager->AutoFightNO();
        // A boss's entrance may hold automatic fighting up, which would go on at its end.
        Player()->m_IsTriggerBossAnim = false;
        m_Agent->SceneMng->OnSetSelectAgentTarget(nullptr, true);
    }
    std::string clip = GetAnimationName(EAnimationType::TypeDeath);
    auto role = Player() ? Player()->RoleAttribute : nullptr;
    if (role && role->BattleUnitLogic == RoleAttribute::DeadOnArrival)
        PlayClip(clip, 0, LastPose);
    else
        CrossFade(clip, 0.1f);
    if (m_Agent->PlayerWingOpen) m_Agent->PlayerWingOpen->SetWingDeath();

    _deathEventFired = false;
    m_fEndOfStateTime = Now() + 2 * GetAnimationPlayTime(clip, true);
    PlanSlide();
    SetMotion(MotionType::Death);
    EndMoves();
    Facts()->Initialize();
    Planner()->ClearAllGoapState();
    EnableNavigation(false);
    SaveBody();
}

// A flight that the facts only announce would be forgotten with them.
void CAnimatorStateDie::EndMoves() {
    m_Agent->MoveBreak();
    if (auto player = Player()) player->EndLayerChange();
}

void CAnimatorStateDie::PlanSlide() {
    auto model = Attributes()->ModelResInfo;
    m_fMoveStartTime = Now() + (model ? model->GetStartTime() : 0);
    m_fMoveMoveTime = model ? model->GetMoveTime() : 0;
    m_fMoveSpeed = m_fMoveMoveTime > 0 ? model->GetDistance() / m_fMoveMoveTime : 0;
    m_vecMoveTargetDir = -m_Agent->Forward().Normalized();
}

void CAnimatorStateDie::Update() {
    UpdateMove();
    if (_deathEventFired || Now() < m_fEndOfStateTime) return;
    EndSlowMotion();
    MoveEnd();
}

void CAnimatorStateDie::EndSlowMotion() {
    if (std::exchange(_deathEventFired, true)) return;
    if (auto boss = SlowingBoss(); !boss || boss == m_Agent) ::EndSlowMotion();
}

// A revived actor lies here for some frames yet, but where the servers have put it.
bool CAnimatorStateDie::Slides() const {
    return m_fMoveSpeed > 0 && m_fMoveMoveTime > 0 && !m_Agent->IsAlive();
}

// The body slides only where something has switched its navigation agent on again.
void CAnimatorStateDie::UpdateMove() {
    if (Now() <= m_fMoveStartTime || !Slides()) return;
    m_Agent->SetRotation(engine::Quaternion::LookRotation(m_vecMoveTargetDir));
    Attributes()->Speed = m_fMoveSpeed;
    if (!m_Agent->NavMeshAgent || !m_Agent->NavMeshAgent->Enabled()) return;
    MoveBy(m_vecMoveTargetDir * m_fMoveSpeed * std::min(Delta(), m_fMoveMoveTime));
    m_fMoveMoveTime -= Delta();
}

void CAnimatorStateDie::MoveEnd() {
    if (Slides() && m_Agent->NavMeshAgent)
        m_Agent->NavMeshAgent->Move(m_vecMoveTargetDir * m_fMoveSpeed * std::exchange(m_fMoveMoveTime, 0.0f));
    if (m_Agent->IsPlayer()) SetCharacterControl();
}

void CAnimatorStateDie::SaveBody() {
    m_LivingBody.reset();
    if (auto body = m_Agent->CharacterController) m_LivingBody = Body{body->Center(), body->Radius(), body->Height()};
}

void CAnimatorStateDie::SetCharacterControl() {
    auto body = m_Agent->CharacterController;
    auto pelvis = GlobalFun::GetBoneTransformBySingPlace(&m_Agent->Host(), ENUM_SING_PLACE::SING_PLACE_BIP);
    if (!body || !pelvis) {
        return Logger::Log(NoBody + (body ? body->Describe() : "") +
                           "::::bodyCentre::::" + (pelvis ? pelvis->Describe() : ""));
    }
    SaveBody();
    Vector3 offset = m_Agent->Rotation().Inverse() * (pelvis->Position() - m_Agent->Position());
    auto ratio = float(Constant<int>(CTableDefine::TypeDieCollideBoxSizeRatio));
    body->SetCenter({offset.x, body->Center().y, offset.z});
    body->SetHeight(body->Height() * ratio);
    body->SetRadius(body->Radius() * ratio);
}

bool CAnimatorStateDie::RestoreBody() const {
    auto body = m_Agent->CharacterController;
    if (!body || !m_LivingBody) return false;
    body->SetCenter(m_LivingBody->Centre);
    body->SetHeight(m_LivingBody->Height);
    body->SetRadius(m_LivingBody->Radius);
    return true;
}

void CAnimatorStateDie::Leave() {
    EndSlowMotion();
    CAnimatorState::Leave();
    TurnBack();
    if (!RestoreBody()) Logger::Log(NoBody);
    m_Agent->ShowLastingEffects();
    // The player's next death is played in full, and his next shape begins alive.
    if (auto player = Player(); player && player->RoleAttribute) player->RoleAttribute->BattleUnitLogic = 0;
}

// The slide has turned the body. The actor rises as it stood, unless the servers have turned it since.
void CAnimatorStateDie::TurnBack() {
    auto lies = engine::Quaternion::LookRotation(m_vecMoveTargetDir);
    if (m_Agent->Rotation() == lies) m_Agent->SetRotation(engine::Quaternion::LookRotation(-m_vecMoveTargetDir));
}

void CAnimatorStateDie::OnActorReleased() {
    EndSlowMotion();
    TurnBack();
    RestoreBody();
}
