// Which actors a bullet hits, and what a hit does.
#include <algorithm>

#include "actors/agent_monster.h"
#include "actors/agent_player.h"
#include "actors/camp_relation_manager.h"
#include "behaviour/planner/goap_manager.h"
#include "combat/bullets/air_bullet.h"
#include "combat/bullets/air_bullet_pool.h"
#include "combat/cone.h"
#include "combat/damage/calculate_damage_two.h"
#include "combat/skills/attack_manager.h"
#include "core/constants.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "effects/shake_manager.h"
#include "engine/physics/collider.h"
#include "net/network_manager.h"
#include "tables/records/monster_info.h"
#include "world/agent_manager.h"
#include "world/monster_attribute.h"
#include "world/scene_manager.h"

namespace {

constexpr size_t MaxTargets = 40;

// An actor from a template knows no facts until it gets its attributes.
bool IsBorn(const Agent& actor) {
    return actor.WorldState && actor.WorldState->IsWsPropertySet(PropKey::InBorn) &&
           !actor.WorldState->GetBool(PropKey::InBorn);
}

bool HitsCamp(const BulletLib& lib, CampRelationType relation) {
    return (relation == CampRelationType::Opposed && lib.IsEnemy) ||
           (relation == CampRelationType::Neutral && lib.IsNeutral) ||
           (relation == CampRelationType::Allied && lib.IsAllied);
}

// The fact that starts the reaction; none for a hit that starts nothing here.
PropKey ReactionFact(ENUM_HIT_EFFECT effect) {
    switch (effect) {
        case ENUM_HIT_EFFECT::TYPE_HIT_STRAIGHT:
            return PropKey::TypeFightHitStraight;
        case ENUM_HIT_EFFECT::TYPE_HIT_RETREAT:
            return PropKey::TypeFightHitRetreat;
        case ENUM_HIT_EFFECT::TYPE_HIT_FLIGHT:
            return PropKey::TypeFightHitFlight;
        case ENUM_HIT_EFFECT::TYPE_HIT_FLYSKY:
            return PropKey::TypeFightHitFlySky;
        default:
            return PropKey::Invalid;
    }
}

bool StaysOnFeet(ENUM_HIT_EFFECT effect) {
    return effect == ENUM_HIT_EFFECT::TYPE_HIT_STRAIGHT || effect == ENUM_HIT_EFFECT::TYPE_HIT_RETREAT;
}

}  // namespace

void AirBullet::Touch(engine::Collider& other) {
    auto actor = IsValidBullet() ? other.Host().Get<Agent>() : nullptr;
    if (!actor) return;
    bool isTrap = Is(Kind::BULLET_ATTACK_TYPE_TRAP);
    if (sBulletLib->Missile && (isTrap || Is(Kind::BULLET_ATTACK_TYPE_GENUINE) || Is(Kind::BULLET_ATTACK_TYPE_FOLLOW) ||
                                Is(Kind::BULLET_ATTACK_TYPE_TRACE))) {
        if (actor != Target()) return;
    } else if (isTrap) {
        if (std::ranges::none_of(m_ListTrapAllAgent, [&](const ActorLife& seen) { return seen.Get() == actor; }))
            m_ListTrapAllAgent.push_back(actor);
        return;
    }
    if (sBulletLib->HitType == ENUM_BULLET_HIT_TYPE::BULLET_HIT_TYPE_BOWED &&
        !IsInCone(actor->Position() - GetPos(), Placement().Forward(), sBulletLib->BowedAngle))
        return;
    HitUnit(actor);
}

void AirBullet::ComputerTrapDamage() {
    for (const ActorLife& actor : std::exchange(m_ListTrapAllAgent, {})) HitUnit(actor.Get());
    OnSendAirDamageMessage();
}

void AirBullet::ComputerDamage() {
    auto swept = Ioo::NetworkManager()->SendSkillChangeDir(Attacker(), sBulletLib->ColliderSize.z);
    if (!swept) return;
    for (const auto& monster : *swept) HitUnit(monster);
    if (Target()) OnSendAirDamageMessage();
}

void AirBullet::HitUnit(const Ref<Agent>& target) {
    if (!target || !IsBorn(*target) || !IsValidBullet()) return;
    if (target->BaseAttribute()->GetUnBatableState() || !IsCanAttack(target)) return;
    --m_nRemainderHitNum;
    m_listAlreadyHit[target->Host().InstanceId()] = CurrentMoveTime - m_fCumulateLogicTime;

    // The consequences of the hit may end the bullet, which then forgets its definition.
    Ref<BulletLib> lib = sBulletLib;
    if (IsAttacker(Attacker(), *target)) StrikeMonster(target);
    if (bIsDeath) return;
    ShowHit(target);
    if (lib->AttackCreateDamageId > 0) {
        AirBulletPool::CreateBeHitBullet(m_Firing, target, lib->AttackCreateBulletName, lib->AttackCreateDamageId,
                                         m_listAlreadyHit);
    }
    auto isMainPlayer = [](const Ref<Agent>& actor) { return actor && actor->SelfMainPlayer; };
    if (lib->ShakeCameraID > 0 && (isMainPlayer(Attacker()) || isMainPlayer(SourceAttacker()) || isMainPlayer(target)))
        GoShakeCamera(lib->ShakeCameraID, true);
}

bool AirBullet::IsCanAttack(const Ref<Agent>& target) const {
    auto source = SourceAttacker();
    if (!source || target->IsNpc()) return false;
    const BulletLib& lib = *sBulletLib;
    bool playersFight = source->IsPlayer() && target->IsPlayer() &&
                        Ioo::SceneManager()->AgentManager->IsFightOK(source, target, CampRelationType::Opposed);
    // The main player hits nobody out of sight. Friends that only the limit of players hides are still healed.
    bool isHiddenFriend = target->IsPlayer() && !playersFight && !target->HiddenBy.IsBy(ActorHider::Plane);
    if (source->SelfMainPlayer && target->IsHidden() && !isHiddenFriend) return false;
    if (!playersFight) {
        CampRelationType relation = CampRelationManager::Instance().GetCampRelation(source, target);
        if (!HitsCamp(lib, relation)) return false;
        bool allied = relation == CampRelationType::Allied;
        if (lib.IsSelf) return allied && target == source;
        if (lib.IsTeamFriend && allied && target->IsPlayer()) return source->IsTeamFriend(target);
    }
    return target->IsAlive() && !IsAlreadyHitCRID(target->Host().InstanceId(), lib.RepetitiousHit);
}

bool AirBullet::IsAlreadyHitCRID(int identity, bool checkHitTime) const {
    if (!sBulletLib->IsAttackParentObj && m_Firing.m_listAlreadyHitInFather.contains(identity)) return true;
    auto hit = m_listAlreadyHit.find(identity);
    if (hit == m_listAlreadyHit.end()) return m_listAlreadyHit.size() >= MaxTargets;
    // Strikes come exactly one gap apart; rounding must not cost one.
    return !checkHitTime || CurrentMoveTime - hit->second < _fAttackGap - engine::Clock::Tolerance;
}

bool AirBullet::IsAttacker(const Ref<Agent>& attacker, const Agent& target) {
    return attacker && attacker->SelfMainPlayer && (target.IsMonster() || target.IsNumen() || target.IsCt_CAMION());
}

void AirBullet::StrikeMonster(const Ref<Agent>& target) {
    if (target->AttackManager->IsBreakSkillMonster(true))
        target->AttackHitEffect = ENUM_HIT_EFFECT::TYPE_NONE;
    else
        SetHitFly(*target);
    bool didDamage = true;
    if (Constants::Instance().IsClientCalcDamage) {
        didDamage = CalCulateDamageTwo(engine::As<AgentPlayer>(Attacker()), engine::As<AgentMonster>(target),
                                       m_Firing.m_dwSkillDamageID, m_Firing.SkillIndex, m_Firing.SkillLevel,
                                       target->AttackHitEffect)
                        .ShowHitUnit();
    }
    if (bIsDeath) return;
    SetAttackHitEffect(*target, didDamage);
    target->SetOutLineState(Agent::EOutLineState::TypeSelecting);
}

// Chooses the target's reaction. A target that has been thrown into the air stays there.
void AirBullet::SetHitFly(Agent& target) const {
    ENUM_HIT_EFFECT effect = sBulletLib->AttackHitEffect;
    bool isAirborne = target.WorldState->GetBool(PropKey::TypeFightHitFlySky);
    auto throwing = isAirborne ? target.GoapManager->GetGoapState(PropKey::TypeFightHitFlySky) : nullptr;
    if (throwing && effect == ENUM_HIT_EFFECT::TYPE_HIT_FLYSKY)
        throwing->GoapGoalConditionState = true;
    else if (throwing && StaysOnFeet(effect) && !throwing->GoapGoalStateBreak)
        target.AttackHitEffect = ENUM_HIT_EFFECT::TYPE_HIT_FLYSKY;
    else
        target.AttackHitEffect = effect;
}

// Wild monsters react only as their row allows.
bool AirBullet::IsTriggerHitEffect(Agent& target) const {
    auto monster = std::dynamic_pointer_cast<MonsterAttribute>(target.BaseAttribute());
    if (!target.IsMonster() || !monster || monster->Camp != CampType::CT_Opposed_N) return true;
    if (target.IsHitEffect())
        return monster->MonsterInfo() && monster->MonsterInfo()->IsTriggerHitEffect(sBulletLib->AttackHitEffect);
    target.AttackHitEffect = ENUM_HIT_EFFECT::TYPE_NONE;
    return false;
}

// Hands the reaction to the target's planner and skill book.
void AirBullet::SetAttackHitEffect(Agent& target, bool didDamage) const {
    if (!IsTriggerHitEffect(target) || !didDamage) return Logger::Log(target.Name() + " forbid trigger hit effect");
    ENUM_HIT_EFFECT effect = target.AttackHitEffect;
    PropKey fact = ReactionFact(effect);
    auto attacker = Attacker();
    if (fact == PropKey::Invalid || !attacker) return;

    auto running = StaysOnFeet(effect) ? nullptr : target.GoapManager->GetGoapState(fact);
    if (running)
        running->GoapGoalStateBreak = true;
    else
        target.GoapManager->SetGoapState(fact, true, StaysOnFeet(effect));

    SkillManager& book = *target.SkillMng;
    Vector3 way = attacker->Position() - target.Position();
    if (StaysOnFeet(effect)) book.HitAnimationDirection = sBulletLib->HitRetreatAngle;
    if (effect == ENUM_HIT_EFFECT::TYPE_HIT_STRAIGHT)
        book.BeHitFrom(way);
    else
        book.BeKnockedFrom(way, sBulletLib->HitSpeed, sBulletLib->HitDuration);
    target.WorldState->SetWsProperty(fact, true);
}

void AirBullet::ShowHit(const Ref<Agent>& target) const {
    auto look = sBulletLib->UnitBeHitEffectObj;
    if (!look) return;
    PlaySound(look->HitAudioId, target);
    auto request = RequestEffect(look->EffctObjId, "当前特效表中找不到EffctObjId为：{0} 的特效！！！！");
    if (!request) return;
    request->Inipos = GetPos();
    request->DirOffset = look->EffctDirOffset;
    request->ESingPlace = look->eSingPlace;
    request->BIsAssType = look->bIsAssType;
    if (look->bIsAssType != ENUM_ASS_OBJ_TYPE::ASS_OBJ_TYPE_NONE) {
        request->Ower = &target->Placement();
        request->HCreateAfterFun = [victim = ActorLife(target), accept = request->HCreateAfterFun](
                                       const engine::Value& param, uint32_t key,
                                       const Ref<engine::SceneObject>& effect) {
            return victim.Get() && (!accept || accept(param, key, effect));
        };
    }
    ShowEffect(request);
}
