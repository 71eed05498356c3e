/*
 * Picks the skill a player may start next and decides what follows when one ends.
 * SetUsableSkillList either moves the main player's combo on or offers the desired skill, and
 * offers nothing while the last skill still holds the others back. The combo's place is not
 * counted here: it is worked out from the attack manager's HisSkill, while IsClickAttack and that
 * skill's CommonAttackLastFire say whether to go on. SetSkillEnd then keeps or clears the
 * AttackTarget fact, goes back to the first step where the combo stops, and asks for the next
 * skill.
 */
#include "combat/skills/skill_manager_player.h"

#include "actors/agent_player.h"
#include "actors/camp_relation_manager.h"
#include "behaviour/auto_fight_manager.h"
#include "combat/buffer_manage.h"
#include "combat/skills/attack_manager.h"
#include "combat/skills/skill.h"
#include "core/logger.h"
#include "engine/base/format.h"
#include "scripting/flow_tips.h"
#include "tables/records/skill_date.h"
#include "world/main_player_info.h"
#include "world/scene_manager.h"

namespace {

// The scripts' name of the tip that says why a skill for friends can't be used on the target; null when it can.
const char* FriendRefusal(const engine::Ref<Agent>& caster, const engine::Ref<Agent>& target, float reach) {
    constexpr auto NoFriend = "ENUM_EVENT_SKILL_TARGET_ALLIED";
    // Without a usable target the tip depends on the selection: something selected is the wrong
    // kind, nothing selected means one has to be picked.
    if (!target) return caster->SceneMng->CurrentSelectAgent ? NoFriend : "ENUM_EVENT_SKILL_NEED_ALLIED_TARGET";
    if (!target->IsAlive()) return "ENUM_EVENT_SKILL_TARGET_ALIVE";
    if (CampRelationManager::Instance().GetCampRelation(caster, target) != CampRelationType::Allied) return NoFriend;
    // Being allied is not enough: the target must also be in the caster's team or have
    // SelfMainPlayer set.
    if (!caster->IsTeamFriend(target) && !target->SelfMainPlayer) return NoFriend;
    if (engine::Distance(caster->Position(), target->Position()) <= reach) return nullptr;
    return "ENUM_EVENT_SKILL_Relive_RANGE";
}

}  // namespace

// The list is emptied first, so every early return further down means "nothing to start". A
// pending skill goes before the combo, even while the attack button is held.
void SkillManagerPlayer::SetUsableSkillList(Skills& skillList) {
    skillList.clear();
    if (!IsMainPlayer()) {
        if (auto skill = DesiredSkillIndex == -1 ? nullptr : DesiredSkill()) skillList.push_back(skill);
    } else if (IsFireCommonAttack() && !PendingSkill()) {
        SetMainPlayerCommonAttack(skillList);
    } else if (DesiredSkillIndex != -1) {
        SetMainPlayerOtherSkill(skillList);
    }
}

bool SkillManagerPlayer::IsAskedToFight() const {
    return IsMainPlayer() ? PendingSkill() || IsFireCommonAttack() : SkillManager::IsAskedToFight();
}

void SkillManagerPlayer::SetMainPlayerOtherSkill(Skills& skillList) {
    if (IsLastSkillPlaying("SetOtherSkill:::LastSkillIndex is null::::::LastSkillIndex is::")) return;
    auto skill = DesiredSkill();
    if (!skill || skill->IsPublicdown()) return;
    // Common attacks may enter the list only through the combo path. One that turns up here is
    // dropped and the wish cleared, so it is not offered again on the next call.
    if (!skill->IsCommonAttack()) return skillList.push_back(skill);
    Logger::LogWarning("SetOtherSkill:::::DesiredSkillIndex:::" + std::to_string(DesiredSkillIndex));
    DesiredSkillIndex = -1;
}

void SkillManagerPlayer::SetMainPlayerCommonAttack(Skills& skillList) {
    // Runs before the check below, so the step is chosen anew even while the last skill holds it
    // back. Repeating it does not skip steps, because the step follows from the history and not
    // from DesiredSkillIndex.
    SetCommonAttackIndex();
    if (IsLastSkillPlaying("SetCommonAttack:::LastSkillIndex is null::::::LastSkillIndex is")) return;
    auto skill = DesiredSkill();
    if (!skill) {
        return Logger::LogStep(engine::Format(
            "SetCommonAttack failed :::::DesiredSkillIndex is ::::::{0}:::m_iMaxCommonAttackIndex is ::::{1}",
            DesiredSkillIndex, m_iMaxCommonAttackIndex));
    }
    RefreshFightState(skill);
    skillList.push_back(skill);
}

// An index of -1 means that nothing was started. A skill missing from the list is logged and
// counts as over, so it can't block the others.
bool SkillManagerPlayer::IsLastSkillPlaying(const std::string& missingText) const {
    if (LastSkillIndex == -1) return false;
    auto last = GetSkill(LastSkillIndex);
    if (!last) Logger::LogError(missingText + std::to_string(LastSkillIndex));
    return last && last->IsPublicdown();
}

std::shared_ptr<Skill> SkillManagerPlayer::HistorySkill() const {
    return GetAttackMng()->HisSkill;
}

bool SkillManagerPlayer::IsFireCommonAttack() const {
    auto history = HistorySkill();
    return IsClickAttack || (history && history->CommonAttackLastFire);
}

void SkillManagerPlayer::SetCommonAttackIndex() {
    auto history = HistorySkill();
    if (history) history->SetCommonAttackLastFire(true);
    // The flag is read back after the call above, so what the skill accepted decides, not what was
    // asked of it.
    bool goesOn = history && history->CommonAttackLastFire;
    if (!goesOn && !IsClickAttack) {
        return Logger::LogStep(
            engine::Format("SetCommonAttackIndex:::fail::::IsClickAttack::::{0}:::::::(m_AttackMng != null && "
                           "m_AttackMng.HisSkill != null && m_AttackMng.HisSkill.CommonAttackLastFire)::::::{1}",
                           IsClickAttack, goesOn));
    }
    if (goesOn && !m_AgentPlayer->RoleAttribute)
        return Logger::LogError("SetCommonAttackIndex:::fail::m_AgentPlayer.RoleAttribute::");
    // Every list of a player begins with the first step.
    DesiredSkillIndex = goesOn ? GetNextCommonAttackIndex() : 0;
    SetMainSkillID(DesiredSkillIndex);
}

// With a highest index of 3, a last step at index 1 leads to 2, while one at 3 would lead to 4 and
// wraps to the first step. No history also means the first step.
int SkillManagerPlayer::GetNextCommonAttackIndex() {
    SetCommonAttackMaxIndex();
    auto history = HistorySkill();
    int next = history ? IndexOfSlot(history->ESkillIndexPlayer) + 1 : 0;
    return history && next <= m_iMaxCommonAttackIndex ? next : IndexOfSlot(SkillIndexPlayer::SkillSerial1);
}

// Tries the slots from the last step down and keeps the first index that is not negative. Once one
// is found, later calls change nothing.
void SkillManagerPlayer::SetCommonAttackMaxIndex() {
    for (auto slot : {SkillIndexPlayer::SkillSerial4, SkillIndexPlayer::SkillSerial3, SkillIndexPlayer::SkillSerial2,
                      SkillIndexPlayer::SkillSerial1}) {
        if (m_iMaxCommonAttackIndex < 0) m_iMaxCommonAttackIndex = IndexOfSlot(slot);
    }
}

void SkillManagerPlayer::SetDefaultCommomAttack() {
    if (IsMainPlayer()) SetMainSkillID(IndexOfSlot(SkillIndexPlayer::SkillSerial1));
}

// AskAgain comes last, so the next choice sees the facts and the main skill that the branches
// leave behind.
void SkillManagerPlayer::SetSkillEnd(bool bBreakState) {
    auto skill = CurrentSkill();
    if (!skill) return;
    if (skill->IsCommonAttack())
        EndComboStep(bBreakState);
    else
        EndOtherSkill();
    AskAgain();
}

void SkillManagerPlayer::EndOtherSkill() {
    if (auto autoFight = AutoFight(); autoFight && autoFight->FindAutoFightSkill(true))
        RefreshFightState(CurrentSkill());
    else
        SetFact(PropKey::AttackTarget, false);
    SetDefaultCommomAttack();
    // Must follow the clearing of AttackTarget above, since it can set that fact again for an
    // enemy picked by hand.
    SetSkillToMaunalSelect();
}

void SkillManagerPlayer::EndComboStep(bool broken) {
    auto autoFight = AutoFight();
    bool bySkill = false, byCommonAttack = false;
    // Fills both flags. Without an auto fight manager, as for other players, they stay false.
    bool manualBreak = autoFight && autoFight->IsBreakManualAttack(bySkill, byCommonAttack);
    bool stunned = !m_BuffMng->IsDizzyEffect();
    if ((autoFight && autoFight->FindAutoFightSkill(false)) || stunned || bySkill) {
        BreakCommonAttack(byCommonAttack);
        SetDefaultCommomAttack();
        return RefreshFightState(CurrentSkill());
    }
    if (manualBreak)
        SetFact(PropKey::AttackTarget, false);
    else
        RefreshFightState(CurrentSkill());
    SetCommomAttackEnd(broken || manualBreak);
}

// A broken combo just returns to its first step. Otherwise a main player who still asks to fight
// keeps the present step, so that the next can follow.
void SkillManagerPlayer::SetCommomAttackEnd(bool bBreakState) {
    if (bBreakState) return SetDefaultCommomAttack();
    SetCommonAttackMaxIndex();
    if (IsMainPlayer() && IsAskedToFight()) return;
    SetFact(PropKey::AttackTarget, false);
    auto history = HistorySkill();
    // Only a combo that stopped before its last step is marked: with a highest index of 3, ending
    // at index 1 sets the fact and ending at 3 does not. The skill is stored first, so it is in
    // place when the fact turns true.
    if (history && history->IsCommonAttack() && history->SkillIndex < m_iMaxCommonAttackIndex) {
        GetAttackMng()->FightToStandSkill = history;
        SetFact(PropKey::TypeFightToStand, true);
    }
    SetDefaultCommomAttack();
}

void SkillManagerPlayer::SetSkillToMaunalSelect() {
    if (IsMainPlayer() &&
        GetAttackMng()->GetCurrentAttackState(AttackManager::EAttackState::TypeManualSelectEnemyTarget))
        SetFact(PropKey::AttackTarget, true);
    else
        BreakCommonAttack(false);
}

// A break caused by the common attack itself keeps the click, or the attack that caused it would
// be lost.
void SkillManagerPlayer::BreakCommonAttack(bool byCommonAttack) {
    if (IsMainPlayer() && !byCommonAttack) IsClickAttack = false;
}

engine::Ref<CAutoFightManager> SkillManagerPlayer::AutoFight() const {
    return IsMainPlayer() ? m_Agent->SceneMng->UserInfo()->AutoAttackManager : nullptr;
}

void SkillManagerPlayer::SetFastFlySkillEnd() {
    if (IsMainPlayer()) IsClickFastFly = false;
}

// Skills of any other target type pass, and so does an id without an activated skill. A target
// exactly at the play distance is still in reach.
bool SkillManagerPlayer::IsUseMustExistTargetSkill(const Ref<Agent>& target, int CurrentSkillID, bool bTip) {
    auto skill = GetActivatedSkill(CurrentSkillID);
    if (!skill || skill->NeedTargetType() != NeedTargetType::NTT_Four) return true;
    const char* refusal = FriendRefusal(m_Agent, target, skill->SkillDate->PlayDistance);
    if (refusal && bTip) ShowFlowTip(FlowTipId(refusal));
    return !refusal;
}
