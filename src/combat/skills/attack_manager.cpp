#include "combat/skills/attack_manager.h"

#include "actors/agent_player.h"
#include "actors/camp_relation_manager.h"
#include "actors/target_manager.h"
#include "behaviour/auto_fight_manager.h"
#include "behaviour/planner/world_state.h"
#include "combat/skills/skill.h"
#include "combat/skills/skill_change_dir.h"
#include "core/logger.h"
#include "tables/find.h"
#include "tables/records/skill_date.h"
#include "tables/records/skill_main.h"
#include "tables/records/table_define.h"
#include "world/main_player_info.h"
#include "world/scene_manager.h"

namespace {

using Break = SkillManager::ESkillBreak;

bool IsMoveBreak(Break type) {
    return type == Break::TypeMoveJoystick || type == Break::TypeMoveClickTouch;
}

// A value of 1 or less counts as not read yet.
int ReadOnce(int& kept, CTableDefine::EDefineContentID id) {
    if (kept <= 1) kept = Constant<int>(id);
    return kept;
}

// The actor that the player has selected himself, and not automatic fighting.
engine::Ref<Agent> ChosenByHand(const CSceneManager& scene) {
    return scene.AutoSelectTarget ? nullptr : scene.CurrentSelectAgent;
}

}  // namespace

AttackManager::AttackManager(Agent& agent) : m_AgentPlayer(&agent), m_SceneMng(agent.SceneMng) {
    m_AutoFightMng = m_SceneMng->UserInfo()->AutoAttackManager;
    if (auto speed = Row<CTableDefine>(CTableDefine::TypeSkillChangeDirSpeed))
        m_fAngleRotationSpeedSkill = speed->GetFloatContent();
    else
        Logger::LogError("TypeSkillChangeDirSpeed Is Error::value::0");
    AutoAttackSearchDistance = Constant<float>(CTableDefine::TypeSearchDistanceByAotuFight);
    m_fAngleRotationSpeedNPC = Constant<float>(CTableDefine::TypeNPCRotationSpeed);
    m_fDelayTime = float(Constant<int>(CTableDefine::TypeSkillCommmonAttackDelayFrameNum)) / 30;
    m_fPublicTimeRatio = Constant<float>(CTableDefine::TypeSkillCommmonAttackPublicTimeRatio);
    m_fSkillSelectRadius = Constant<float>(CTableDefine::TypeSkillSelectRadius);
}

AttackManager::~AttackManager() {
    StopRotation();
}

bool AttackManager::GetCurrentAttackState(EAttackState type) const {
    auto selected = ChosenByHand(*m_SceneMng);
    int state = EAttackState::TypeManualAttack;
    if (IsAutoFight)
        state = EAttackState::TypeAutoAttack;
    else if (selected && selected->IsAlive() && RelationTo(selected) == CampRelationType::Opposed)
        state = EAttackState::TypeManualSelectEnemyTarget;
    else if (selected && RelationTo(selected) == CampRelationType::Allied)
        state = EAttackState::TypeManualSelectAlliedTarget;
    if (m_SceneMng->CurSelectAlliedPlayer) state |= EAttackState::TypeManualSelectFriendAndSelfTarget;
    return state & type;
}

void AttackManager::SetAttackData(const SkillPtr& skill, const Ref<Agent>& target) {
    if (!skill) return;
    Skill = skill;
    HisSkill = std::make_shared<::Skill>(Skill->SkillId, Skill->SkillLv, Skill->SkillRuneIndex, Skill->SkillIndex,
                                         Skill->ESkillIndexPlayer);
    m_OldTarget = target;
    CurrentTarget = Skill->NeedTarget() ? target : nullptr;
    _interruptible = true;
    if (!IsMainPlayer()) return;
    if (Skill->NeedTarget() && IsAutoFight) m_SceneMng->OnSetSelectAgentTarget(m_OldTarget, true);
    if (m_SceneMng->CurrentSelectAgent && m_SceneMng->CurrentSelectAgent != CurrentTarget)
        m_SceneMng->OnSetSelectAgentTarget(nullptr, true);
}

void AttackManager::BeginAttack() {
    if (_isAttacking || !Skill) return;
    SkillManager& book = Book();
    auto desired = book.DesiredSkillIndex != -1 ? book.DesiredSkill() : nullptr;
    if (desired && desired->SkillId == Skill->SkillId) book.DesiredSkillIndex = -1;
    book.IsHitBreak = false;
    book.LastSkillIndex = Skill->SkillIndex;
    m_AgentPlayer->TargetMng->SetTarget(CurrentTarget);
    _interruptible = _isAttacking = true;
    Skill->StartCooldown(m_fDelayTime, m_fPublicTimeRatio);
    if (HisSkill) HisSkill->StartCooldown(m_fDelayTime, m_fPublicTimeRatio);
    if (!IsMainPlayer()) return;
    Skill->PlayerSkillChangeDir->InitDir(m_AgentPlayer->Rotation());
    m_AutoFightMng->ClearUseSkill();
}

void AttackManager::EndAttack() {
    StopRotation();
    ClearAttackData();
    ClearBullet();
    _isAttacking = false;
}

void AttackManager::ClearAttackData() {
    if (Skill) {
        SkillManager& book = Book();
        // The server makes a monster's skills anew, and may have named the next one already.
        if (book.SkillCurrentAttack == Skill) book.SkillCurrentAttack = nullptr;
        auto listed = book.IsMonsterUseSkill() ? Skill : book.GetSkill(Skill->SkillIndex);
        if (listed) listed->EndPublicCooldown();
        // A skill that is asked for again has its next aim already.
        if (listed && listed != book.PendingSkill()) listed->ForgetAim();
    }
    Skill = nullptr;
    CurrentTarget = nullptr;
    _interruptible = true;
    m_bReachTarget = false;
}

void AttackManager::GiveUpFight() {
    Book().ForgetPendingSkill();
    if (IsMainPlayer()) m_AutoFightMng->ClearUseSkill();
    for (PropKey fact : {PropKey::AttackTarget, PropKey::AttackMove})
        m_AgentPlayer->WorldState->SetWsProperty(fact, false);
}

void AttackManager::GiveUpFightUnlessAsked() {
    if (!Book().IsAskedToFight()) GiveUpFight();
}

void AttackManager::MakePeace() {
    auto enemy = IsAutoFight ? CurrentTarget : ChosenByHand(*m_SceneMng);
    if (!enemy || RelationTo(enemy) == CampRelationType::Opposed) return;
    auto skill = Skill ? Skill : Book().PendingSkill();
    bool isForFriends = skill && skill->SkillDate && skill->SkillDate->PlayTarget == CampRelationType::Allied;
    if (isForFriends || (!skill && !Book().IsAskedToFight())) return;
    Book().IsClickAttack = false;
    if (HisSkill) HisSkill->CommonAttackLastFire = false;
    // The stroke that has begun ends by itself.
    if (_isAttacking)
        GiveUpFight();
    else
        GiveUp();
}

engine::Ref<Agent> AttackManager::GetAddHeathTarget() const {
    bool isForFriends = Skill && Skill->SkillDate && Skill->SkillDate->PlayTarget == CampRelationType::Allied;
    bool hasNoFriend = !CurrentTarget || RelationTo(CurrentTarget) == CampRelationType::Opposed;
    return isForFriends && hasNoFriend ? m_AgentPlayer : CurrentTarget;
}

bool AttackManager::CanAttack() const {
    if (!Skill) {
        if (IsMainPlayer()) Logger::LogError("_skill null");
        return false;
    }
    if (!Skill->NeedTarget()) return true;
    if (!CurrentTarget) return Skill->NeedTargetType() == NeedTargetType::NTT_Two;
    if (!CurrentTarget->Host().Active()) return false;
    if (!CurrentTarget->IsAlive() && Skill->SkillType != ST_Relive) return false;
    CampRelationType wanted = Skill->SkillDate->GetSkillRelationType();
    return wanted == CampRelationType::Allied || !CurrentTarget->IsMonster() || wanted == RelationTo(CurrentTarget);
}

float AttackManager::GetAttackRange() const {
    // The range is a little short of the skill's reach, so that a target that moves on is still within it.
    constexpr float SafeShare = 0.95f;
    if (!Skill || !Skill->SkillDate) return 0;
    float range = SafeShare * Skill->SkillDate->PlayDistance;
    return Book().IsFastMoveSkill(Skill) ? Book().GetFastSkillRange().y - range : range;
}

bool AttackManager::TargetInAttackRange() const {
    if (!Skill) {
        if (IsMainPlayer()) Logger::Log("_skill is null");
        return false;
    }
    if (!Skill->NeedTarget()) return true;
    if (!CurrentTarget) return false;
    if (!IsMainPlayer()) return true;
    float range = Book().IsFastMoveSkill(Skill) ? Book().GetFastSkillRange().y : GetAttackRange();
    return engine::Distance(m_AgentPlayer->Position(), CurrentTarget->Position()) <= range;
}

bool AttackManager::LookingAtTarget() const {
    constexpr float ToleranceDegrees = 15;
    if (!Skill) return false;
    if (!Skill->NeedTarget()) return true;
    return CurrentTarget && engine::Angle(m_AgentPlayer->Forward(),
                                          CurrentTarget->Position() - m_AgentPlayer->Position()) < ToleranceDegrees;
}

void AttackManager::SetReachTargetState(bool bState) {
    if (!bState)
        m_bReachTarget = false;
    else if (CurrentTarget && CurrentTarget->IsAlive() && TargetInAttackRange())
        m_bReachTarget = true;
}

bool AttackManager::NeedForceInterrupt() const {
    auto pending = IsMainPlayer() && Skill ? Book().PendingSkill() : nullptr;
    return pending && pending->SkillIndex != Skill->SkillIndex;
}

void AttackManager::SetSkillBreakState(Break type, const Ref<Agent>& newTarget) {
    if (!Skill || Book().IsClickFastFly) return;
    WorldState& facts = *m_AgentPlayer->WorldState;
    if (type == Break::TypeChangeAttackTarget)
        CurrentTarget = newTarget;
    else if (!IsMoveBreak(type))
        return;
    else if (facts.GetBool(PropKey::TypeFightReachTarget))
        facts.SetWsProperty(PropKey::AttackTarget, false);
    else if (!facts.GetBool(PropKey::AttackTarget))
        return;
    Book().ESkillBreakType = type;
}

void AttackManager::GiveUp() {
    Book().InerruptSkill();
    Book().ESkillBreakType = Break::TypeNone;
    m_AgentPlayer->WorldState->SetWsProperty(PropKey::TypeFightReachTarget, false);
    ClearAttackData();
}

bool AttackManager::SetMoveBreak() {
    if (!IsMoveBreak(Book().ESkillBreakType)) return false;
    Book().AutoMoveBreak = true;
    if (GetCurrentAttackState(EAttackState::TypeManualSelectEnemyTarget))
        m_SceneMng->OnSetCancelManualSelectTarget(true);
    Skill = nullptr;
    return true;
}

void AttackManager::ClearAttackDataWhenBreak() {
    if (IsMoveBreak(Book().ESkillBreakType) && CurrentTarget && CurrentTarget != m_SceneMng->CurrentSelectAgent &&
        CurrentTarget->BaseAttribute()->Attacker != m_AgentPlayer)
        ClearAttackData();
    Book().ESkillBreakType = Break::TypeNone;
}

bool AttackManager::IsBreakSkillMonster(bool bMainPlayer) const {
    if (!bMainPlayer || !m_AgentPlayer->IsMonster()) return false;
    if (!m_AgentPlayer->WorldState->GetBool(PropKey::AttackTarget)) return false;
    return Skill && (!Skill->SkillMain || !Skill->SkillMain->IsCanBreak());
}

void AttackManager::UpdateSkillChangeDir(const Vector3& vecTarget) {
    Vector3 angles = engine::Quaternion::LookRotation(vecTarget).EulerAngles();
    if (angles == m_vecPlayerOldTargetAngle) return;
    YawTurn turn(m_AgentPlayer->Rotation().EulerAngles(), angles);
    StopRotation();
    if (!m_bChangeDirStop) return;
    m_vecPlayerOldTargetAngle = angles;
    float speed = m_AgentPlayer->IsNpc() ? m_fAngleRotationSpeedNPC : m_fAngleRotationSpeedSkill;
    m_Turn = m_AgentPlayer->StartRoutine(SetSkillDirMove(turn, speed));
}

engine::Routine AttackManager::SetSkillDirMove(YawTurn turn, float speed) {
    for (int steps = turn.CountSteps(speed); steps > 0; --steps) {
        float advance = turn.Step(speed);
        if (Skill) Skill->PlayerSkillChangeDir->UpdateDir(advance);
        m_AgentPlayer->SetRotation(engine::Quaternion::Euler(turn.Current));
        co_await engine::Seconds(YawTurn::StepSeconds);
    }
}

void AttackManager::UpdateNPCDir(const Vector3& vecDir) {
    SetChangeDir(true);
    UpdateSkillChangeDir(vecDir);
}

void AttackManager::StopRotation() {
    if (m_AgentPlayer) m_AgentPlayer->StopRoutine(m_Turn);
    m_Turn = nullptr;
    m_vecPlayerOldTargetAngle = YawTurn::NoTarget;
}

int AttackManager::CofLevel() {
    return ReadOnce(m_cofLevel, CTableDefine::TypeFightModelUnlock);
}

int AttackManager::Tips1() {
    return ReadOnce(m_tips1, CTableDefine::TypeNotAttackAllied);
}

int AttackManager::Tips2() {
    return ReadOnce(m_tips2, CTableDefine::TypeNotAttackNewPlayer);
}

bool AttackManager::IsMainPlayer() const {
    return m_AgentPlayer->SelfMainPlayer;
}

SkillManager& AttackManager::Book() const {
    return *m_AgentPlayer->SkillMng;
}

CampRelationType AttackManager::RelationTo(const Ref<Agent>& other) const {
    return CampRelationManager::Instance().GetCampRelation(m_AgentPlayer, other);
}
