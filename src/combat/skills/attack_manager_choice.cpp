// Which skill an actor plays next, and at whom.
#include <algorithm>

#include "actors/agent_player.h"
#include "actors/target_manager.h"
#include "behaviour/auto_fight_manager.h"
#include "behaviour/planner/world_state.h"
#include "combat/skills/attack_manager.h"
#include "combat/skills/skill.h"
#include "core/logger.h"
#include "engine/base/format.h"
#include "scene/ui_joystick.h"
#include "scripting/flow_tips.h"
#include "tables/find.h"
#include "tables/records/skill_date.h"
#include "tables/records/skill_scope.h"
#include "tables/records/table_define.h"
#include "world/scene_manager.h"

namespace {

bool IsLiving(const engine::Ref<Agent>& actor) {
    return actor && actor->IsAlive();
}

}  // namespace

bool AttackManager::CreateAttack(SkillPtr& outSkill, Ref<Agent>& outTarget, bool bTip) {
    outSkill = nullptr;
    outTarget = nullptr;
    Book().SetUsableSkillList(m_UsableSkillList);
    if (m_UsableSkillList.empty()) return false;
    if (!IsMainPlayer()) return DealWithOtherAgent(outSkill, outTarget);

    std::optional<Attack> attack = DealWithMainPlayerSelectTarget();
    if (!attack) attack = KeepTarget();
    if (!attack) attack = SearchTarget(bTip);
    if (!attack) return false;
    outSkill = attack->Skill;
    outTarget = attack->Target;
    return true;
}

bool AttackManager::DealWithOtherAgent(SkillPtr& outSkill, Ref<Agent>& outTarget) {
    outSkill = m_UsableSkillList.front();
    outSkill->SetSubSkill(SubSkillID);
    outTarget = m_AgentPlayer->TargetMng->DesiredTarget();
    NeedTargetType need = outSkill->NeedTargetType();
    if (need == NeedTargetType::NTT_Three || need == NeedTargetType::NTT_Four) return bool(outTarget);
    return need == NeedTargetType::NTT_One || need == NeedTargetType::NTT_Two;
}

std::optional<AttackManager::Attack> AttackManager::DealWithMainPlayerSelectTarget() {
    SkillPtr first = m_UsableSkillList.front();
    bool revives = first->SkillType == ST_Relive;
    if (auto ally = SelectedFriend(); ally && first->SkillDate && first->SkillDate->IsFriendAndSelfTargetType()) {
        if (revives != ally->IsAlive()) return Attack{first, ally};
    }

    Ref<Agent> desired = m_AgentPlayer->TargetMng->DesiredTarget();
    if (first->IsCommonAttack() && GetCurrentAttackState(EAttackState::TypeManualSelectEnemyTarget)) {
        SkillPtr common = Book().GetCurrentCommonSkill();
        float ratio = 0;
        Book().SetMoveSkillDistance(desired, common, ratio);
        return Attack{common, desired};
    }
    bool isForFriends = revives || first->NeedTargetType() == NeedTargetType::NTT_Four;
    if (isForFriends && GetCurrentAttackState(EAttackState::TypeManualSelectAlliedTarget))
        return Attack{first, desired};
    return std::nullopt;
}

// A fight that is under way stays with its target.
std::optional<AttackManager::Attack> AttackManager::KeepTarget() {
    if (!UsesAutoSkill() && !IsSkillBreakSelectMonster() && !IsCommonAttackUpdateTarget() &&
        !GetCurrentAttackState(EAttackState::TypeManualSelectEnemyTarget))
        return std::nullopt;
    Ref<Agent> candidate =
        CurrentTarget && CurrentTarget->Host().Active() ? CurrentTarget : m_AgentPlayer->TargetMng->DesiredTarget();
    if (!candidate || candidate->BaseAttribute()->GetUnBatableState()) return std::nullopt;

    for (const SkillPtr& skill : m_UsableSkillList) {
        SetCommonAttackDirection(*skill);
        if (AttackCancelSelectEffect(*skill)) return Attack{Book().SetMoveSkill(skill, nullptr), nullptr};
        Ref<Agent> target;
        if (!CanUseSkill(skill, candidate, target) || !IsLiving(target)) continue;
        if (skill->NeedTargetType() == NeedTargetType::NTT_One) target = nullptr;
        return Attack{Book().SetMoveSkill(skill, target), target};
    }
    return std::nullopt;
}

std::optional<AttackManager::Attack> AttackManager::SearchTarget(bool bTip) {
    for (const SkillPtr& skill : m_UsableSkillList) {
        if (!skill->SkillDate) continue;
        SetCommonAttackDirection(*skill);
        switch (skill->NeedTargetType()) {
            case NeedTargetType::NTT_One:
                return Attack{Book().SetMoveSkill(skill, nullptr), nullptr};
            case NeedTargetType::NTT_Two: {
                Attack attack = Search(skill, skill->SkillDate->GetSearchConditionType());
                // A circle lies where it was aimed, or on its target.
                bool isNowhere = !attack.Target && !skill->ManualSelectPosition && skill->SkillScope &&
                                 skill->SkillScope->GetZoneType() == EZoneType::TypeCirle;
                if (isNowhere) return Refuse(bTip);
                if (UsesAutoSkill() && !IsLiving(attack.Target)) return std::nullopt;
                return attack;
            }
            case NeedTargetType::NTT_Three: {
                Attack attack = Search(skill, ESearchConditionType::TypeDistance);
                return IsLiving(attack.Target) ? attack : Refuse(bTip);
            }
            case NeedTargetType::NTT_Four: {
                if (!IsAutoFight) continue;
                Attack attack = Search(skill, ESearchConditionType::TypeHP);
                if (!IsLiving(attack.Target) || !Book().IsUseMustExistTargetSkill(attack.Target, skill->SkillId, false))
                    attack.Target = m_AgentPlayer;
                return attack;
            }
        }
        Logger::LogError(engine::Format("技能表中的技能类型：{0} 不存在！！！！", skill->SkillDate->NeedTarget));
    }
    Logger::LogError(engine::Format("NTT_ERROR::::::::::{0}", engine::App::Get().Clock.Now()));
    GiveUpFight();
    return std::nullopt;
}

std::optional<AttackManager::Attack> AttackManager::Refuse(bool bTip) {
    if (!IsAutoFight) SkillTip(bTip);
    GiveUpFight();
    return std::nullopt;
}

AttackManager::Attack AttackManager::Search(const SkillPtr& skill, ESearchConditionType type) {
    Ref<Agent> target = GetSkillTarget(skill, type);
    return {Book().SetMoveSkill(skill, target), target};
}

bool AttackManager::UsesAutoSkill() const {
    return IsAutoFight && m_AutoFightMng->GetSkillUseType() == CAutoFightManager::ESkillType::TypeSkillAuto;
}

bool AttackManager::IsSkillBreakSelectMonster() const {
    return std::ranges::any_of(m_UsableSkillList, &::Skill::SkillBreakSelectMonster);
}

bool AttackManager::IsCommonAttackUpdateTarget() const {
    return HisSkill && HisSkill->IsCommonAttack() && HisSkill->CommonAttackLastFire &&
           std::ranges::any_of(m_UsableSkillList, &::Skill::IsCommonAttack);
}

// A step of the combo that carries the player goes where the player steers.
void AttackManager::SetCommonAttackDirection(const ::Skill& info) {
    if (!info.IsCommonAttack() || !info.IsMoveSkill() || !CUIJoystick::IsSteering()) return;
    m_AgentPlayer->SetRotation(engine::Quaternion::LookRotation(CUIJoystick::Instance()->GetMovementDir()));
}

// True when the target is an ally chosen by touch that the skill should leave alone.
bool AttackManager::AttackCancelSelectEffect(const ::Skill& CurrentSkill) {
    if (!IsLiving(CurrentSelectTarget)) {
        CurrentSelectTarget = nullptr;
        return false;
    }
    if (CurrentSkill.NeedTargetType() != NeedTargetType::NTT_Two || !CurrentSelectTarget->IsPlayer()) return false;
    if (CurrentSelectTarget != CurrentTarget || RelationTo(CurrentTarget) != CampRelationType::Allied) return false;
    CurrentSelectTarget->OnHideSelectEffect();
    return true;
}

bool AttackManager::CanUseSkill(const SkillPtr& skill, const Ref<Agent>& target, Ref<Agent>& finallTarget) {
    finallTarget = target;
    if (!skill || !skill->NeedTarget()) return bool(skill);
    if (!target) return false;
    if (m_fChangeTargetMaxDistance < 0)
        m_fChangeTargetMaxDistance = float(Constant<int>(CTableDefine::TypeChangeTargetDistance));
    float distance = engine::Distance(m_AgentPlayer->Position(), target->Position());
    bool isTooFar = !IsAutoFight && IsMainPlayer() && distance > m_fChangeTargetMaxDistance;
    bool fits = skill->SkillDate->GetSkillRelationType() == RelationTo(target);
    if (isTooFar || !fits) finallTarget = GetSkillTarget(skill, ESearchConditionType::TypeDistance);
    return fits;
}

bool AttackManager::IsSameTarget(const Ref<Agent>& NewTarget, const SkillPtr& skillInfo) const {
    return !skillInfo || !skillInfo->IsCommonAttack() || NewTarget == m_OldTarget;
}

void AttackManager::SkillTip(bool bState) {
    if (bState && IsMainPlayer()) ShowFlowTip(Constant<int>(CTableDefine::TypeSkillErrorTipID));
}

engine::Ref<Agent> AttackManager::GetSkillTarget(const SkillPtr& skill, ESearchConditionType type) {
    if (!skill || !skill->SkillDate) return nullptr;
    const SSkillDate& row = *skill->SkillDate;
    TargetManager& targets = *m_AgentPlayer->TargetMng;
    TargetManager::CSearchCondition inFrontFirst(type, true), allAround(type, false);
    if (row.GetSkillRelationType() == CampRelationType::Opposed) {
        if (auto enemy = targets.FindEnemy(m_fSkillSelectRadius, inFrontFirst)) return enemy;
        return targets.FindEnemy(UsesAutoSkill() ? AutoAttackSearchDistance : row.PlayDistance, allAround);
    }
    if (row.GetSkillRelationType() != CampRelationType::Allied) return nullptr;
    bool teamOnly = row.IsFriendTargetType(SSkillDate::TypeFriendTeam);
    return GetFriendAndSelfTarget(*skill, targets.FindFriend(row.PlayDistance, allAround, teamOnly));
}

// The selected friend comes first, while the skill can reach it.
engine::Ref<Agent> AttackManager::GetFriendAndSelfTarget(const ::Skill& skill, const Ref<Agent>& target) const {
    if (auto ally = SelectedFriend(); ally && (ally->IsAlive() || skill.SkillType == ST_Relive)) {
        float reach = skill.SkillDate->PlayDistance;
        if ((m_AgentPlayer->Position() - ally->Position()).SquaredLength() < reach * reach) return ally;
    }
    return GetFinallyTarget(target, skill);
}

// A skill that the caster may use on itself goes to the weaker of caster and target.
engine::Ref<Agent> AttackManager::GetFinallyTarget(const Ref<Agent>& target, const ::Skill& skill) const {
    if (!skill.SkillDate->IsFriendTargetType(SSkillDate::TypeSelf)) return target;
    bool isWeaker = target && target->BaseAttribute()->GetHPRatio() < m_AgentPlayer->BaseAttribute()->GetHPRatio();
    return isWeaker ? target : m_AgentPlayer;
}

engine::Ref<Agent> AttackManager::SelectedFriend() const {
    Ref<Agent> ally = m_SceneMng->CurSelectAlliedPlayer;
    return ally && (m_AgentPlayer->IsTeamFriend(ally) || ally->SelfMainPlayer) ? ally : nullptr;
}
