/*
 * Runs a bullet from the moment it is set up until it goes back to the pool. Init fills it from a
 * firing record, and Update then counts time, lets Advance move it or deal damage by attack type,
 * and ends it when HasRunOut says so. Die adds the closing sound and effect, while Release does
 * the clearing up and can also be reached without Die. Release sets bIsDeath and drops sBulletLib,
 * so code that may run after it has to check bIsDeath before reading the bullet's data.
 */
#include "combat/bullets/air_bullet.h"

#include <algorithm>

#include "actors/agent.h"
#include "audio/music_manage.h"
#include "combat/bullets/air_bullet_pool.h"
#include "combat/damage/use_up_data_skill_damage.h"
#include "combat/skills/skill_manager.h"
#include "core/constants.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "effects/particle_manager.h"
#include "engine/base/format.h"
#include "net/byte_buffer.h"
#include "net/network_manager.h"
#include "tables/find.h"
#include "tables/records/effect_info.h"
#include "world/creation/new_spawn_pool.h"
#include "world/creation/pool_manage.h"
#include "world/scene_manager.h"

void AirBullet::Init(const SAirBulletInit& record) {
    constexpr float LeastAttackGap = 0.1f;
    m_Firing = record;
    sBulletLib = record.sBulletData;
    bIsDeath = firstFixedUpdated = false;
    m_FirstFrame = engine::App::Get().Clock.FrameCount();
    // Objects are reused, so all counters start over here. They stay 0 when the attacker is gone,
    // since the early return below skips the table's values.
    CurrentMoveTime = m_fCumulateLogicTime = m_fRemainderDuration = 0;
    m_nRemainderHitNum = 0;
    // Remembered so that Release can put the object back on it before pooling.
    m_Layer = Host().Layer();
    // A bullet without hits left is released in its first frame.
    if (!Attacker()) return;

    // Keeps strikes at least 0.1 apart: a table gap of 0.02 becomes 0.1, and 0.5 stays.
    _fAttackGap = std::max(LeastAttackGap, sBulletLib->AttackFrameGap);
    m_fRemainderDuration = sBulletLib->Lifetime();
    m_nRemainderHitNum = sBulletLib->HitNum;
    Place();
}

void AirBullet::Update() {
    if (!firstFixedUpdated || bIsDeath) return;
    float dt = engine::App::Get().Clock.Delta();
    CurrentMoveTime += dt;
    // Ends the bullet quietly, without the sound and effect of Die.
    // BULLET_ATTACK_TYPE_DIRECTTISSIMA is let through whatever time remains, as HasRunOut ends it
    // in this same update.
    if (!IsValidBullet() || !(m_fRemainderDuration >= 0 || Is(Kind::BULLET_ATTACK_TYPE_DIRECTTISSIMA)))
        return Release();
    Advance(dt);
    // Advance may have released the bullet, and HasRunOut would then read a null sBulletLib.
    if (!bIsDeath && HasRunOut()) Die();
}

void AirBullet::Advance(float dt) {
    switch (sBulletLib->AttackType) {
        case Kind::BULLET_ATTACK_TYPE_DIRECTTISSIMA:
            break;
        case Kind::BULLET_ATTACK_TYPE_TRAP:
            m_fRemainderDuration -= dt;
            // GatherGap says yes at most once a call, so a long frame brings one strike and not
            // several.
            if (GatherGap(dt)) ComputerTrapDamage();
            break;
        case Kind::BULLET_ATTACK_TYPE_RAY:
            m_fRemainderDuration -= dt;
            if (GatherGap(dt)) ComputerDamage();
            break;
        case Kind::BULLET_ATTACK_TYPE_FOLLOW:
            m_fRemainderDuration -= dt;
            break;
        default:
            Fly(dt);
            // The flight may have ended the bullet, which is why bIsDeath is asked again before
            // anything else.
            if (!bIsDeath && Is(Kind::BULLET_ATTACK_TYPE_GENUINE) && GatherGap(dt)) OnSendAirDamageMessage();
    }
}

// Whether a bullet that does not fly is over. The others end with their flight.
bool AirBullet::HasRunOut() const {
    switch (sBulletLib->AttackType) {
        case Kind::BULLET_ATTACK_TYPE_DIRECTTISSIMA:
            return true;
        case Kind::BULLET_ATTACK_TYPE_TRAP:
        case Kind::BULLET_ATTACK_TYPE_RAY:
            return m_fRemainderDuration <= 0 || sBulletLib->KillAfterDoAttack;
        case Kind::BULLET_ATTACK_TYPE_FOLLOW:
            // A following bullet also ends when the actor it rides on is gone or dead, however
            // much time is left.
            return m_fRemainderDuration <= 0 || !Carrier() || !Carrier()->IsAlive();
        default:
            return false;
    }
}

bool AirBullet::GatherGap(float dt) {
    m_fCumulateLogicTime += dt;
    if (m_fCumulateLogicTime < _fAttackGap) return false;
    // Takes off one gap and keeps the rest, so the rhythm does not drift with the frame rate. With
    // a gap of 0.1 and frames of 0.04 the third call reaches 0.12, answers true and leaves 0.02.
    m_fCumulateLogicTime -= _fAttackGap;
    return true;
}

engine::Ref<Agent> AirBullet::Carrier() const {
    return sBulletLib->BlastOffPoint == ENUM_BULLET_BLAST_OFF_POINT::BULLET_BLAST_OFF_POINT_DEST ? Target()
                                                                                                 : Attacker();
}

// A bullet that rides on an actor is switched off with it, and would go to the actor's pool.
void AirBullet::OnDisable() {
    // Still active itself but not in the tree means that a parent was switched off. Switching off
    // the bullet's own object does not count, nor does the end of the program.
    if (Host().Active() && !Host().ActiveInTree() && !engine::App::Quitting()) Release();
}

void AirBullet::StartMoving() {
    PlaySound(sBulletLib->MovingAudioId, Target());
    auto request =
        RequestEffect(sBulletLib->MovingEffctObjId, "当前特效表中找不到MovingEffctObjId为：{0} 的特效！！！！");
    if (!request) return;
    // Ties the effect to the bullet's own placement; m_Trail holds it until RemoveEffects ends it.
    request->Ower = &Placement();
    request->Inipos = GetPos();
    request->BIsAssType = ENUM_ASS_OBJ_TYPE::ASS_OBJ_TYPE_ALLWAY;
    m_Trail.Show(request);
}

void AirBullet::Die() {
    PlaySound(sBulletLib->AutoDieAudioId, Target());
    if (auto request =
            RequestEffect(sBulletLib->AutoDieEffctObjId, "当前特效表中找不到AutoDieEffctObjId为：{0} 的特效！！！！")) {
        request->Inipos = GetPos();
        ShowEffect(request);
    }
    // Comes last because it clears sBulletLib, which the sound and the effect above are read from.
    Release();
}

void AirBullet::Release() {
    // Makes a second call do nothing, so the bullet is not pooled twice when, say, OnDisable
    // follows.
    if (std::exchange(bIsDeath, true)) return;
    RemoveEffects();
    // Happens while sBulletLib and the list of those already hit are still filled, as the
    // follow-up bullet is given both its name and that list from them.
    if (sBulletLib && sBulletLib->DieCreateDamageId > 0) {
        // The destination only tells the direction.
        AirBulletPool::CreateDieBullet(m_Firing, sBulletLib->DieCreateBulletName, sBulletLib->DieCreateDamageId,
                                       GetPos(), GetPos() + Placement().Forward() * 0.001f, m_listAlreadyHit);
    }
    // Sends hits not yet reported, since this bullet will have no later chance.
    OnSendAirDamageMessage();
    m_ListTrapAllAgent.clear();
    m_listAlreadyHit.clear();
    sBulletLib = nullptr;
    if (Host().Layer() != m_Layer) Host().SetLayerOfAll(m_Layer);
    // The object belongs to the pool from here, so nothing of the bullet may be touched
    // afterwards.
    AirBulletPool::ReturnToPool(&Host());
}

void AirBullet::RemoveEffects() {
    auto scene = Ioo::SceneManager();
    m_Trail.End();
    for (const auto& child : Placement().Children()) {
        if (child->Host().Tag != "Effect") continue;
        scene->ParticleMng->StopParticleByObject(&child->Host());
        // Stopping the particle may already have taken the child away, hence the second look. Only
        // the first child tagged Effect is handled.
        if (child) scene->PoolMng->Particle->ReleaseObj(&child->Host());
        return;
    }
}

void AirBullet::OnSendAirDamageMessage() {
    auto reports = Const::Instance().DicSkillDamage;
    int damageId = m_Firing.m_dwSkillDamageID;
    if (!Constants::Instance().IsClientCalcDamage || !reports || !reports->Contains(damageId)) return;
    auto message = (*reports)[damageId]->MakeUseSkillDamageCmd();
    // An empty report stays filed, so that later hits can still go out under the same damage id.
    if (message->Length() == 0) return;
    // Removed once its message is built, so the call from Release does not send the same hits
    // again.
    reports->Remove(damageId);
    Ioo::NetworkManager()->SendMessage(message);
}

std::shared_ptr<CParticleInfo> AirBullet::RequestEffect(int effectId, const char* missingText) const {
    // An id of 0 or less means that no effect is wanted, and is not logged; only a positive id
    // without a row is.
    if (effectId <= 0) return nullptr;
    auto row = Row<EffectInfo>(effectId);
    if (!row) Logger::Log(engine::Format(missingText, effectId));
    return RequestEffect(row);
}

std::shared_ptr<CParticleInfo> AirBullet::RequestEffect(const std::shared_ptr<EffectInfo>& row) const {
    if (!row || row->EffectName.empty()) return nullptr;
    auto request = std::make_shared<CParticleInfo>(row);
    if (!Attacker()) return request;
    // Captures the attacker's handle and not the bullet, which may be back in the pool when this
    // runs. The attacker is looked up again then, and the answer is false if it is gone or hidden.
    request->HCreateAfterFun = [life = m_Firing.aAttackerAgent](const engine::Value& param, uint32_t key,
                                                                const Ref<engine::SceneObject>& effect) {
        auto attacker = life.Get();
        return attacker && !attacker->IsHidden() && attacker->OnAddAirBulletEffect(param, key, effect);
    };
    return request;
}

void AirBullet::ShowEffect(const std::shared_ptr<CParticleInfo>& request) const {
    Ioo::SceneManager()->ParticleMng->BuildParticle(request);
}

// Without an actor, the sound plays at the listener.
void AirBullet::PlaySound(int soundId, const Ref<Agent>& on) const {
    if (soundId > 0) Ioo::MusicManager()->LoadMusic(soundId, on ? &on->Host() : nullptr);
}
