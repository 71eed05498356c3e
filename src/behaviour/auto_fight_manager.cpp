/*
 * Plays the main player's fights step by step. A step, AutoFight, asks IsAutoAttack whether
 * fighting is possible, lets FindAutoFightSkill settle m_CurrentSkill, and has
 * AutoFightAssignments act on it by the kind of map. Steps come from a repeating check while the
 * player stands idle, from the end of a pause after a walk, and shortly after a run to a target.
 * Init must bind the main player first, since IsBound guards the steps, and the intervals are read
 * once the tables have loaded.
 */
#include "behaviour/auto_fight_manager.h"

#include "actors/agent_player.h"
#include "actors/target_manager.h"
#include "behaviour/move_execute_manage.h"
#include "behaviour/planner/world_state.h"
#include "behaviour/states/animator_state_change.h"
#include "combat/buffer_property_effect.h"
#include "combat/skills/attack_manager.h"
#include "combat/skills/skill.h"
#include "core/logger.h"
#include "features/team_manager.h"
#include "scripting/lua_script_mgr.h"
#include "tables/data_table_manager.h"
#include "tables/find.h"
#include "tables/records/shapeshifting_info.h"
#include "tables/records/skill_main.h"
#include "tables/records/table_define.h"
#include "world/main_player_info.h"
#include "world/scene_manager.h"

using EAttackState = AttackManager::EAttackState;
using ESkillBreak = SkillManager::ESkillBreak;

namespace {

// Seconds from the end of a run at the target to the next step.
constexpr float StepAfterRun = 0.1f;

float GameTime() {
    return engine::App::Get().Clock.Now();
}

// A missing skill, or one without a table row, weighs -1 and so loses to any skill with a weight
// of 0 or more.
int WeightOf(const std::shared_ptr<Skill>& skill) {
    return skill && skill->SkillMain ? skill->SkillMain->PlayWeight : -1;
}

}  // namespace

void CAutoFightManager::Start() {
    DataTableManager::Instance().OnFinishLoadTable += {this, &CAutoFightManager::InitTime};
    // Starting at the present time leaves no pause pending, so the time check in IsAutoAttack
    // passes at once.
    m_fStopMoveTime = GameTime();
}

void CAutoFightManager::InitTime() {
    m_fMoveBreakTime = Constant<float>(CTableDefine::TypeAutoAttackMoveTime);
    m_fUpdateTargetTime = Constant<float>(CTableDefine::TypeAutoAttackUpdateTargetTime);
    m_fUpdateCheckTime = Constant<float>(CTableDefine::TypeAutoAttackCheckTime);
}

void CAutoFightManager::Init(const engine::Ref<AgentPlayer>& currentAgent) {
    // The player is stored before SetActivateSkill is called, because that does nothing while
    // IsBound is false. A null player simply unbinds the manager.
    m_CurrentPlayer = currentAgent;
    if (!currentAgent) return;
    m_SceneMng = currentAgent->SceneMng;
    SetActivateSkill(*m_SceneMng->UserInfo()->ShortcutSkills);
}

bool CAutoFightManager::IsBound() const {
    // The pool may have handed the actor to another player since.
    return m_CurrentPlayer && m_CurrentPlayer->SelfMainPlayer;
}

bool CAutoFightManager::IsOn() const {
    return IsBound() && m_CurrentPlayer->AttackManager->IsAutoFight;
}

void CAutoFightManager::AutoFightOK() {
    // A dead player would fight by himself after his revival.
    if (!IsBound() || IsOn() || !m_CurrentPlayer->IsAlive()) return;
    // A movement from before the switch would otherwise count as a break in the first step.
    m_CurrentPlayer->SkillMng->ESkillBreakType = ESkillBreak::TypeNone;
    m_CurrentPlayer->AttackManager->IsAutoFight = true;
    m_NextPull = 0;
    PlayAutoFightEffect();
    AutoFight();
    // The check of the last scene's actor may still run.
    CancelCalls(&CAutoFightManager::CheckDefaultAnimateState);
    if (IsOn()) CallRepeating(&CAutoFightManager::CheckDefaultAnimateState, 0, m_fUpdateCheckTime);
}

void CAutoFightManager::AutoFightNO() {
    if (!IsBound()) return;
    auto attack = m_CurrentPlayer->AttackManager;
    StopSeeking();
    m_SceneMng->OnSetCancelManualSelectTarget(true);
    // The attack is given up only if automatic fighting was on and no blow is under way; a running
    // attack is left to finish.
    if (std::exchange(attack->IsAutoFight, false) && !attack->IsAttacking()) attack->GiveUp();
    StopAutoFightEffect();
    // Without a name this drops the idle check, the target check and the delayed step together.
    CancelCalls();
}

void CAutoFightManager::StopSeeking() {
    // A walk that is ordered in this frame replaces the stop.
    if (m_CurrentPlayer->AutoMovePath) m_CurrentPlayer->AgentOrderMng->CreateOrderStop();
    m_CurrentPlayer->IsMove = false;
    m_CurrentPlayer->SkillMng->AutoMoveBreak = false;
    m_SceneMng->UserInfo()->TransferIds->clear();
    m_CurrentPlayer->DelEffectBySeekTarget();
}

void CAutoFightManager::CheckDefaultAnimateState() {
    // Outside the default state the player is still busy, and a new step would cut into what he is
    // doing.
    if (IsBound() && m_CurrentPlayer->AnimFsm->IsDefaultState()) AutoFight();
}

bool CAutoFightManager::AutoFight() {
    if (!IsAutoAttack()) return false;
    // The answer is not looked at: AutoFightAssignments goes by m_CurrentSkill, which may still
    // hold the skill of an earlier step. True therefore means that a step was tried, not that a
    // skill was used.
    FindAutoFightSkill(true);
    AutoFightAssignments();
    return true;
}

bool CAutoFightManager::IsAutoAttack() const {
    // AtTargetPos is false from a move order until a stop, so no step is taken on a walk. The
    // script is asked last, only when all the cheaper checks have passed.
    return IsOn() && m_SceneMng->isInGame() && m_CurrentPlayer->WorldState->GetBool(PropKey::AtTargetPos) &&
           m_fStopMoveTime <= GameTime() && m_CurrentPlayer->IsAlive() &&
           !AskLua("EveryDayTaskManager.GetIsStopAutoFight").ToBool();
}

// A button press comes first, then a manual skill that is still set, and only then the heaviest
// skill. A manual skill thus stays current until it is replaced or ClearUseSkill removes it.
bool CAutoFightManager::FindAutoFightSkill(bool commmAtttack) {
    if (!IsBound() || !m_SceneMng->isInGame()) return false;
    if (!m_CurrentPlayer->AttackManager->GetCurrentAttackState(EAttackState::TypeAutoAttack)) return false;
    if (IsBreakAutoAttack()) {
        m_SceneMng->OnSetCancelManualSelectTarget(true);
        return false;
    }
    if (auto book = m_CurrentPlayer->SkillMng; book->IsManualClickSkill) {
        SetCurrentSkill(book->GetCurrentCommonSkill(), ESkillType::TypeSkillManual);
    } else if (m_ESkillType != ESkillType::TypeSkillManual || !m_CurrentSkill) {
        auto candidate = HeaviestSkill(commmAtttack);
        bool stunned = !m_CurrentPlayer->AttributeEffect->BuffManager->IsDizzyEffect();
        if (!candidate || (stunned && candidate->IsCommonAttack())) return false;
        SetCurrentSkill(candidate, ESkillType::TypeSkillAuto);
    }
    // The skill stays set even when this is false, as for a common attack while commmAtttack is
    // false.
    return CheckSkillType(commmAtttack, m_CurrentSkill);
}

std::shared_ptr<Skill> CAutoFightManager::HeaviestSkill(bool commmAtttack) const {
    if (m_ListActivateSkill.empty()) return nullptr;
    // The search starts from the last entry, the common attack, which is the fallback and does not
    // go through CanUse itself. Only a greater weight replaces the candidate, so the earlier of
    // two equals wins: weights 30, 50, 50 and a common attack of 10 give the second skill.
    auto candidate = m_ListActivateSkill.back();
    for (size_t index = 0; index < m_ListActivateSkill.size(); ++index) {
        if (!m_ListActivateSkill[index]) {
            Logger::Log(fmt::format("FindAutoFightSkill:::: fail:::m_ListActivateSkill is null:::{}", index));
            continue;
        }
        auto skill = m_CurrentPlayer->SkillMng->GetActivatedSkill(m_ListActivateSkill[index]->SkillId);
        if (CanUse(skill, commmAtttack) && WeightOf(skill) > WeightOf(candidate)) candidate = skill;
    }
    return candidate;
}

bool CAutoFightManager::CanUse(const std::shared_ptr<Skill>& skill, bool commmAtttack) const {
    if (!skill || !skill->SkillMain) return false;
    auto attributes = m_CurrentPlayer->BaseAttribute();
    // A changed shape has skills of its own, so the test of the skill's kind is left out for it.
    // Level, mana and cooldown still count.
    if (!attributes->IsChangeModelState() && !CheckSkillType(commmAtttack, skill)) return false;
    if (attributes->Level < skill->SkillMain->UnlockLv || !m_CurrentPlayer->IsAttackByMp(skill->SkillId)) return false;
    if (skill->SkillType == ST_Relive || skill->IsCooldown() || skill->IsNumenBySkill()) return false;
    // Only skills with the SkillCommon index need the consent of GetReticentSkill; others have
    // passed by now.
    return skill->ESkillIndexPlayer != SkillIndexPlayer::SkillCommon ||
           m_CurrentPlayer->SkillMng->GetReticentSkill(skill->SkillId);
}

bool CAutoFightManager::CheckSkillType(bool bAttackCommon, const std::shared_ptr<Skill>& skillTemp) const {
    if (!skillTemp) return false;
    // With bAttackCommon true, both the common attack and skills of the SkillCommon index pass;
    // with false, only the latter do.
    return skillTemp->IsCommonAttack() ? bAttackCommon : skillTemp->ESkillIndexPlayer == SkillIndexPlayer::SkillCommon;
}

void CAutoFightManager::AutoFightAssignments() {
    if (!m_CurrentSkill || !IsBound()) return;
    uint8_t category = m_SceneMng->GetCurMapType();
    if (category == EMapType::MAP_TYPE_FUBEN)
        AutoFightByFuBen();
    else if (category <= EMapType::MAP_TYPE_GUILD)
        StartAutoAttack();
}

void CAutoFightManager::StartAutoAttack() {
    // Local copies keep the skill and the player at hand should one of the calls below replace the
    // members.
    auto skill = m_CurrentSkill;
    if (!skill || !IsBound()) return;
    auto player = m_CurrentPlayer;
    // Only an automatic choice needs an enemy. A skill that the player chose himself is carried
    // out even when none is found.
    if (!player->TargetMng->GetMainPlayerEnemy() && m_ESkillType == ESkillType::TypeSkillAuto) {
        StopSeeking();
        player->DelCamionFollow();
        player->SkillMng->InerruptSkill();
    } else if (skill->IsCommonAttack()) {
        player->UseIsCommonAttack(true);
    } else {
        HideUI(skill->SkillId);
        // An earlier aim of the player's hand was not meant for this attack.
        if (m_ESkillType == ESkillType::TypeSkillAuto) skill->ForgetAim();
        player->UseSkill(skill->SkillId);
    }
}

void CAutoFightManager::AutoFightByFuBen() {
    if (!IsBound()) return;
    PullLever();
    // While the player is led towards the guide's goal he does not attack; the attack starts only
    // when there is nothing to follow or an enemy has turned up.
    if (!SetSeekTarget()) StartAutoAttack();
}

// Some levers take several pulls, and one may be broken off: enemies come before the next.
void CAutoFightManager::PullLever() {
    // Leaving the lever resets the wait, so the next one is pulled without delay.
    if (!m_CurrentPlayer->m_IsTriggerDoor) m_NextPull = 0;
    auto press = m_SceneMng->UserInfo()->ClickCollectButton;
    if (!press || !m_CurrentPlayer->m_IsTriggerDoor) return;
    bool isAgain = m_NextPull > 0;
    // The first pull neither waits nor looks for enemies; the later ones need the time to be up,
    // no gathering in progress and no enemy.
    if (isAgain &&
        (GameTime() < m_NextPull || m_CurrentPlayer->IsGathering() || m_CurrentPlayer->TargetMng->GetMainPlayerEnemy()))
        return;
    // The time is set before the press. With a pull at 20 and GatheringBegins at 3, the next would
    // come at 23 at the earliest.
    m_NextPull = GameTime() + AgentPlayer::GatheringBegins;
    press(nullptr);
}

bool CAutoFightManager::SetSeekTarget() {
    if (!IsBound()) return false;
    auto user = m_SceneMng->UserInfo();
    if (!user->IsShowLeaderIcon || m_CurrentPlayer->TargetMng->GetMainPlayerEnemy()) return false;
    // The team already leads the player, so no second walk is ordered, but the caller must still
    // not attack.
    if (user->TeamManager->IsFollowing()) return true;
    // SetMoveTime will then take a step at once after this walk, without the pause that follows a
    // walk of the player's own.
    m_EExecuteAttackType = EExecuteAttackType::TypeImmmediately;
    m_CurrentPlayer->SetSeekTarget(m_SceneMng->SceneID, user->LeaderEndPos);
    return true;
}

void CAutoFightManager::SetActivateSkill(const std::vector<int>& skillList) {
    if (!IsBound() || SetChangeActivateSkill()) return;
    std::vector<int> ids = skillList;
    // The common attack must be added last, because HeaviestSkill begins with the last entry.
    if (auto common = m_CurrentPlayer->SkillMng->GetSkill(SkillIndexPlayer::SkillSerial1))
        ids.push_back(common->SkillId);
    m_ListActivateSkill.clear();
    auto learned = m_SceneMng->UserInfo()->CacheSkilllvData;
    // Ids that have not been learned drop out: 5, 8, 7 and a common attack 1, with 8 unknown,
    // leave 5, 7, 1.
    for (int id : ids)
        if (auto* skill = learned->TryGet(id)) m_ListActivateSkill.push_back(*skill);
}

bool CAutoFightManager::SetChangeActivateSkill() {
    // True tells SetActivateSkill that the list is settled; false lets it fall back on the
    // shortcut skills.
    if (!IsBound() || !m_CurrentPlayer->BaseAttribute()->IsChangeModelState()) return false;
    m_ListActivateSkill.clear();
    auto shape = Row<CShapeshiftingInfo>(m_CurrentPlayer->BaseAttribute()->ChangeID);
    if (!shape) return false;
    // A shape that uses no skills counts as settled with an empty list, for which HeaviestSkill
    // finds nothing.
    if (!shape->IsUseSkill()) return true;
    std::vector<int> ids = shape->GetSkillList();
    // The shape's own attack goes last, in the place of the common attack.
    ids.push_back(shape->TransformAttack1);
    for (int id : ids) m_ListActivateSkill.push_back(m_CurrentPlayer->SkillMng->GetActivatedSkill(id));
    return true;
}

void CAutoFightManager::SetCurrentSkill(const std::shared_ptr<Skill>& skill, ESkillType eCurrentType) {
    m_CurrentSkill = skill;
    m_ESkillType = eCurrentType;
    // A press made after a movement must not be cancelled by that earlier movement.
    if (eCurrentType == ESkillType::TypeSkillManual && IsBound())
        m_CurrentPlayer->SkillMng->ESkillBreakType = ESkillBreak::TypeNone;
}

void CAutoFightManager::ClearUseSkill() {
    SetCurrentSkill(nullptr, ESkillType::TypeNone);
}

bool CAutoFightManager::IsBreakAutoAttack() {
    if (!IsBound()) return false;
    SkillManager& book = *m_CurrentPlayer->SkillMng;
    // A touch on the ground always breaks the attack, the joystick only when no skill button was
    // pressed. A joystick movement that does not count stays recorded and may count at a later
    // call.
    bool moved = book.ESkillBreakType == ESkillBreak::TypeMoveClickTouch ||
                 (book.ESkillBreakType == ESkillBreak::TypeMoveJoystick && !book.IsManualClickSkill);
    if (moved) book.ESkillBreakType = ESkillBreak::TypeNone;
    return moved;
}

bool CAutoFightManager::IsBreakManualAttack(bool& bSkillBreak, bool& bCommonAttack) {
    // There are two ways to return true: after a movement bSkillBreak stays false, after a manual
    // skill it is true. A caller must tell them apart by this flag.
    bSkillBreak = false;
    if (!IsBound() || !m_CurrentPlayer->AttackManager->GetCurrentAttackState(EAttackState::TypeManualSelectEnemyTarget))
        return false;
    if (IsBreakAutoAttack()) {
        m_SceneMng->OnSetCancelManualSelectTarget(true);
        return true;
    }
    auto skill = m_CurrentSkill;
    if (!skill || m_ESkillType != ESkillType::TypeSkillManual) return false;
    m_CurrentPlayer->SkillMng->SetDesiredSkillIndex(skill->SkillId);
    bCommonAttack = skill->IsCommonAttack();
    // The selected target is kept for a common attack and given up for any other skill.
    m_SceneMng->OnSetCancelManualSelectTarget(!bCommonAttack);
    bSkillBreak = true;
    return true;
}

void CAutoFightManager::ExecuteCheckTarget() {
    if (!IsOn()) return;
    // Restarting leaves a single repeating check, however often a run is reported.
    RestartRepeating(&CAutoFightManager::UpdateAttackTarget, 0, m_fUpdateTargetTime);
}

void CAutoFightManager::CancelCheckTarget() {
    if (!IsOn()) return;
    CancelCalls(&CAutoFightManager::UpdateAttackTarget);
    RestartCall(&CAutoFightManager::TakeStep, StepAfterRun);
}

void CAutoFightManager::UpdateAttackTarget() {
    if (!IsBound()) return;
    auto attack = m_CurrentPlayer->AttackManager;
    // A target that the player selected by hand is not exchanged for a nearer one, here and in the
    // next check.
    if (!attack->CurrentTarget || attack->GetCurrentAttackState(EAttackState::TypeManualSelectEnemyTarget)) return;
    if (auto selected = m_SceneMng->CurrentSelectAgent; selected && selected->BaseAttribute()->ManualSelect) return;
    auto nearest = attack->GetSkillTarget(m_CurrentSkill, ESearchConditionType::TypeDistance);
    // Comparing the ids keeps the attack from being broken off for the target it already has.
    // CurrentTarget is tested again because the search lies in between.
    if (nearest && attack->CurrentTarget &&
        nearest->BaseAttribute()->CRID != attack->CurrentTarget->BaseAttribute()->CRID)
        attack->SetSkillBreakState(ESkillBreak::TypeChangeAttackTarget, nearest);
}

void CAutoFightManager::EnableMoveTime() {
    m_EExecuteAttackType = EExecuteAttackType::TypeDelay;
    m_bCheckMoveTime = false;
    // A time in the past lifts any pause that is still set.
    m_fStopMoveTime = GameTime() - 1;
}

void CAutoFightManager::SetMoveTime() {
    if (IsOn()) {
        auto book = m_CurrentPlayer->SkillMng;
        if (m_EExecuteAttackType == EExecuteAttackType::TypeDelay) {
            m_bCheckMoveTime = true;
            // At time 100, with a pause of 2 and a time scale of 0.5, steps are held back until
            // 101.
            m_fStopMoveTime = GameTime() + m_fMoveBreakTime * engine::App::Get().Clock.TimeScale;
        } else if (m_EExecuteAttackType == EExecuteAttackType::TypeImmmediately) {
            AutoFight();
        }
        book->ESkillBreakType = ESkillBreak::TypeNone;
    }
    // The kind of walk is used up even when automatic fighting is off, so a second call without a
    // new walk sets no pause.
    m_EExecuteAttackType = EExecuteAttackType::TypeNone;
}

void CAutoFightManager::UpdateMoveTime() {
    // The pause must be strictly over, which also satisfies the time check in IsAutoAttack. One
    // step is tried per pause, whatever it returns.
    if (!m_bCheckMoveTime || GameTime() <= m_fStopMoveTime) return;
    AutoFight();
    m_bCheckMoveTime = false;
}
