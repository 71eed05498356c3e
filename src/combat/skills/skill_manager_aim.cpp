// Where a skill is aimed, how far it carries its caster, and where a hit leaves its victim.
#include <algorithm>
#include <limits>

#include "actors/agent_player.h"
#include "behaviour/planner/goap_manager.h"
#include "behaviour/states/animator_state.h"
#include "combat/skills/attack_manager.h"
#include "combat/skills/skill.h"
#include "combat/skills/skill_manager.h"
#include "tables/records/model_res_info.h"
#include "tables/records/skill_date.h"
#include "tables/records/skill_main.h"
#include "tables/records/skill_scope.h"

namespace {

// The way of a skill that has no room to move.
constexpr float LeastMove = 0.001f;
// A target nearer than this stands where the caster does.
constexpr float SamePlace = 0.01f;

// An actor without a model record counts as a point, so its body takes nothing off a distance.
float BodyRadius(const Agent& actor) {
    auto model = actor.BaseAttribute()->ModelResInfo;
    return model ? model->ModelRadius : 0;
}

// A reach of 0 gives a share of 0 instead of a division by zero. The share is not capped: a
// distance of 12 against a reach of 8 gives 1.5.
float ShareOf(float distance, float reach) {
    return reach != 0 ? distance / reach : 0;
}

// The clip that the length of a knock is measured by.
CAnimatorState::EAnimationType KnockClip(ENUM_HIT_EFFECT effect) {
    // TypeNone is also the answer for "this effect moves nobody"; WayOfKnock and
    // GetMoveTargetPosition both test for it, so an effect added here starts to move its victim in
    // both.
    switch (effect) {
        case ENUM_HIT_EFFECT::TYPE_HIT_RETREAT:
            return CAnimatorState::EAnimationType::TypeAttackHitStraight_Middle;
        case ENUM_HIT_EFFECT::TYPE_HIT_FLIGHT:
            return CAnimatorState::EAnimationType::TypeAttackHitFlight_1;
        case ENUM_HIT_EFFECT::TYPE_HIT_FLYSKY:
            return CAnimatorState::EAnimationType::TypeAttackHitFlySky_1;
        default:
            return CAnimatorState::EAnimationType::TypeNone;
    }
}

}  // namespace

// The position is stored even when bState is false; the flag alone decides whether
// GetManualSelectPosition takes it as the player's choice.
void SkillManager::SetManualSelectPosition(int SkillID, const Vector3& pos, bool bState) {
    auto skill = GetActivatedSkill(SkillID);
    if (!skill) return;
    skill->VecManualSelectPosition = pos;
    skill->ManualSelectPosition = bState;
}

void SkillManager::SetManualSelectEulerAngles(int SkillID, const Vector3& vecEulerAngles) {
    if (auto skill = GetActivatedSkill(SkillID)) skill->VecRorationEulerAngles = vecEulerAngles;
}

void SkillManager::SetManualSelectDamageZone(int SkillID, const Ref<CSkillDamageZone>& zone) {
    if (auto skill = GetActivatedSkill(SkillID)) skill->SkillDamageZone = zone;
}

// A distance from the server is kept as it came, apart from the lower bound. A local one is
// replaced by the full reach for a whole-way skill. For another move skill it loses the caster's
// own radius, because the caster is passed as the target: 5 with a radius of 0.5 becomes 4.5.
void SkillManager::SetManualSelectDistance(int SkillID, float iDistance, bool bServer) {
    auto skill = GetActivatedSkill(SkillID);
    if (!skill) return;
    skill->MoveDistance = std::max(LeastMove, iDistance);
    if (!bServer && skill->IsWholeWay())
        skill->MoveDistance = skill->SkillMain->DisplacementCanPast;
    else if (!bServer && skill->IsMoveSkill() && m_Agent->BaseAttribute()->ModelResInfo)
        AlterMoveDistance(m_Agent, skill);
}

bool SkillManager::IsManualSelectCirleSkill(const std::shared_ptr<Skill>& currentSkill) const {
    return currentSkill && currentSkill->IsManualAutoZoneSkill() && currentSkill->ManualSelectPosition;
}

// A chosen position wins. Otherwise a default is worked out and stored, but ManualSelectPosition
// stays false, so the next call works it out afresh and follows a target that moves. A circle
// without a target gives zero. A skill that is neither a circle nor a manual auto zone returns
// whatever was stored last.
engine::Vector3 SkillManager::GetManualSelectPosition() {
    auto skill = CurrentSkill();
    if (!skill) return Vector3::Zero;
    if (skill->ManualSelectPosition) return skill->VecManualSelectPosition;
    if (!skill->SkillScope) return Vector3::Zero;
    if (skill->SkillScope->GetZoneType() == EZoneType::TypeCirle) {
        auto target = m_AttackMng->CurrentTarget;
        skill->VecManualSelectPosition = target ? target->Position() : Vector3::Zero;
    } else if (skill->IsManualAutoZoneSkill()) {
        skill->VecManualSelectPosition = m_Agent->Position();
    }
    return skill->VecManualSelectPosition;
}

// Uses the MoveDistance that was set last, so the distance has to be settled before this is asked.
// From x = 10, facing along x with a distance of 4, a move direction of 1 gives x = 14 and one of
// -1 gives x = 6.
engine::Vector3 SkillManager::GetMoveSkillTargetPosition() {
    auto skill = CurrentSkill();
    if (!skill || !skill->IsMoveSkill()) return GetManualSelectPosition();
    return m_Agent->Position() + m_Agent->Forward().Normalized() * skill->MoveDistance * float(skill->GetMoveDir());
}

// When the target does not count as the same one for this skill, the player falls back to the
// first combo step. The skill returned may therefore differ from the one passed in, and callers
// must go on with the returned one.
std::shared_ptr<Skill> SkillManager::SetMoveSkill(const std::shared_ptr<Skill>& skillInfo, const Ref<Agent>& target) {
    if (!m_AgentPlayer) return skillInfo;
    auto skill = skillInfo;
    if (!m_AttackMng->IsSameTarget(target, skillInfo)) {
        m_MainSkillID = IndexOfSlot(SkillIndexPlayer::SkillSerial1);
        if (auto first = GetSkill(SkillIndexPlayer::SkillSerial1)) skill = first;
    }
    float ratio = 0;
    // A position picked by hand for a skill with a scope keeps its own distance; measuring to the
    // target here would overwrite it.
    if (skill && skill->IsMoveSkill() && !(skill->SkillScope && skill->ManualSelectPosition))
        SetMoveSkillDistance(target, skill, ratio);
    return skill;
}

void SkillManager::SetMoveSkillDistance(const std::shared_ptr<Skill>& skillInfo) {
    float ratio = 0;
    SetMoveSkillDistance(m_AttackMng->GetSkillTarget(skillInfo, ESearchConditionType::TypeDistance), skillInfo, ratio);
}

// Sets how far a move skill goes and reports that as a share of its reach. With a target 6 away, a
// reach of 8 and two radii of 0.5, the move is min(6, 8) - 1 = 5 and the ratio 5 / 8 = 0.625.
void SkillManager::SetMoveSkillDistance(const Ref<Agent>& target, const std::shared_ptr<Skill>& skillInfo,
                                        float& fDistanceRatio) {
    fDistanceRatio = 0;
    if (!skillInfo) return;
    float distance = target ? engine::Distance(m_Agent->Position(), target->Position()) : 0;
    // A skill that does not move keeps its MoveDistance; its ratio compares the target's distance
    // with the play distance instead.
    if (!skillInfo->IsMoveSkill()) {
        if (skillInfo->SkillDate) fDistanceRatio = ShareOf(distance, skillInfo->SkillDate->PlayDistance);
        return;
    }

    float reach = skillInfo->SkillMain->DisplacementCanPast;
    bool isCircle = skillInfo->SkillScope && skillInfo->SkillScope->GetZoneType() == EZoneType::TypeCirle;
    // A skill that needs no target does not end at an actor who merely stands near.
    bool endsAtTarget = target && (skillInfo->NeedTarget() || isCircle);
    if (skillInfo->IsWholeWay()) {
        skillInfo->MoveDistance = reach;
    } else if (!endsAtTarget) {
        // Without a target a circle has no place to land on, so the caster stays put, while other
        // move skills run their full reach.
        skillInfo->MoveDistance = isCircle ? 0 : reach;
    } else if (distance > SamePlace) {
        skillInfo->MoveDistance = std::min(distance, reach);
        AlterMoveDistance(target, skillInfo);
    } else {
        skillInfo->MoveDistance = LeastMove;
    }
    fDistanceRatio = ShareOf(skillInfo->MoveDistance, reach);
}

// Stops the move where the two bodies touch instead of at the target's centre. The radius counts
// once when the target is the caster. A gap no wider than the bodies leaves LeastMove, so the
// result is never zero or negative. Rolls keep their full distance.
void SkillManager::AlterMoveDistance(const Ref<Agent>& target, const std::shared_ptr<Skill>& info) {
    if (!target || !info || info->ESkillIndexPlayer == SkillIndexPlayer::SkillRoll) return;
    float bodies = BodyRadius(*m_Agent) + (target == m_Agent ? 0 : BodyRadius(*target));
    info->MoveDistance = info->MoveDistance > bodies ? info->MoveDistance - bodies : LeastMove;
}

bool SkillManager::IsFastMoveSkill(int SkillIndex) const {
    // Negative indices are refused first, so "no skill" can't match a slot whose own index is
    // negative.
    return SkillIndex >= 0 && (SkillIndex == IndexOfSlot(SkillIndexPlayer::SkillFastMove_1) ||
                               SkillIndex == IndexOfSlot(SkillIndexPlayer::SkillFastMove_2));
}

bool SkillManager::IsFastMoveSkill(const std::shared_ptr<Skill>& info) const {
    return info && IsFastMoveSkill(info->SkillIndex);
}

bool SkillManager::IsFastMoveSkill() const {
    return IsFastMoveSkill(CurrentSkill());
}

// The band of distances in which a dash brings the first combo step into range: a play distance of
// 3 and a dash of 6 give 3 to 9.
engine::Vector2 SkillManager::GetFastSkillRange() const {
    if (!m_AgentPlayer) return {};
    auto dash = GetSkill(SkillIndexPlayer::SkillFastMove_1), first = GetSkill(SkillIndexPlayer::SkillSerial1);
    if (!dash || !dash->SkillMain || !first || !first->SkillDate) return {};
    return {first->SkillDate->PlayDistance, first->SkillDate->PlayDistance + dash->SkillMain->DisplacementCanPast};
}

// A plain hit turns the victim but must not disturb a knock under way, whose direction WayOfKnock
// still reads. Speed and duration are passed back unchanged.
void SkillManager::BeHitFrom(const Vector3& way) {
    if (!m_Agent->GoapManager->IsKnockedAway()) BeKnockedFrom(way, MoveSpeed, HitDuration);
}

// The direction is stored at length 1, because WayOfKnock multiplies it by a distance. The victim
// travels against it.
void SkillManager::BeKnockedFrom(const Vector3& way, float speed, float duration) {
    DirectionHit = way.Normalized();
    TurnsToHit = true;
    MoveSpeed = speed;
    HitDuration = duration;
}

// With bForwardState the victim faces the way it is knocked, otherwise the opposite way.
void SkillManager::SetHitDirection(bool bForwardState) {
    m_Agent->SetRotation(engine::Quaternion::LookRotation(bForwardState ? -DirectionHit : DirectionHit));
}

// The length is speed times clip time times HitDuration: 4 * 0.5 * 1.5 moves the victim by 3.
Vector3 SkillManager::WayOfKnock(ENUM_HIT_EFFECT effect) const {
    auto clip = KnockClip(effect);
    auto state = m_Agent->CurrentAnimState();
    if (clip == CAnimatorState::EAnimationType::TypeNone || !state) return Vector3::Zero;
    return -DirectionHit * (MoveSpeed * state->GetAnimationPlayTime(clip) * HitDuration);
}

// The lowest float in both fields means that the effect moves nobody, so callers must test for it
// before using the point. An effect with a clip but no animator state gives the present position
// instead. The result holds x and z; height is dropped.
engine::Vector2 SkillManager::GetMoveTargetPosition(ENUM_HIT_EFFECT AttackHitEffect) {
    constexpr float Nowhere = std::numeric_limits<float>::lowest();
    if (KnockClip(AttackHitEffect) == CAnimatorState::EAnimationType::TypeNone) return {Nowhere, Nowhere};
    Vector3 landing = m_Agent->Position() + WayOfKnock(AttackHitEffect);
    return {landing.x, landing.z};
}
