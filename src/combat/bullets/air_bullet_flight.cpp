// Where a bullet starts, and how it flies.
#include <algorithm>

#include "actors/agent.h"
#include "combat/bullets/air_bullet.h"
#include "combat/skills/skill_manager.h"
#include "core/logger.h"
#include "models/global_fun.h"
#include "tables/find.h"
#include "tables/records/effect_info.h"

using engine::Vector3;

namespace {

// How far above its feet a target is aimed at if it lacks the bone for hits.
constexpr float ChestHeight = 1.2f;
// A target that is nearer to a point than this counts as being there.
constexpr float AimTolerance = 1;

Vector3 Heading(const Vector3& from, const Vector3& to) {
    return (to - from).Normalized();
}

engine::Transform::Space SpaceOf(ENUM_POS_BY_SELF space) {
    return space == ENUM_POS_BY_SELF::POS_BY_SELF_IS ? engine::Transform::Space::Own : engine::Transform::Space::World;
}

}  // namespace

void AirBullet::Place() {
    const BulletLib& lib = *sBulletLib;
    m_vVirtualPos = m_vBeginPos = m_Firing.m_vecStartPos;
    m_vDestPos = m_Firing.m_vDestPos;
    SetPos(m_vBeginPos);
    SetDir(Heading(m_vBeginPos, m_vDestPos));
    m_fCurrentDistance = 0;
    m_fBullet_Range = lib.Speed < 0.1f && lib.Range > 0.1f ? 0 : lib.Range;
    m_bAlterDirection = false;
    BeAttackPlace = nullptr;
    if (auto target = Target(); target && lib.UnitBeHitEffectObj)
        BeAttackPlace = GlobalFun::GetBoneTransformBySingPlace(&target->Host(), lib.UnitBeHitEffectObj->eSingPlace);

    if (lib.BlastOffPoint == ENUM_BULLET_BLAST_OFF_POINT::BULLET_BLAST_OFF_POINT_ATTACKER)
        InitCalcPosAndDirByBegin();
    else if (lib.ManualPoint)
        SetManualPosition();
    else if (lib.BlastOffPoint == ENUM_BULLET_BLAST_OFF_POINT::BULLET_BLAST_OFF_POINT_DEST)
        InitCalcPosAndDirByDest();
}

void AirBullet::SetManualPosition() {
    SetPos(m_Firing.Aim);
    InitCalcAngleOffset(Ahead(), false);
}

// The bullet takes over its target's place and facing.
void AirBullet::InitCalcPosAndDirByDest() {
    auto target = Target();
    if (Is(Kind::BULLET_ATTACK_TYPE_FAKE) || Is(Kind::BULLET_ATTACK_TYPE_SELF)) return Release();
    if (Is(Kind::BULLET_ATTACK_TYPE_FOLLOW)) return InitCalcFollowBullet(target);
    if (m_vDestPos == Vector3::Zero && target) m_vDestPos = LaunchBone(*target).Position();
    if (m_vDestPos == Vector3::Zero) return Release();

    Vector3 aim = target ? target->Forward() : m_vDir;
    m_vBeginPos = m_vDestPos;
    if (Is(Kind::BULLET_ATTACK_TYPE_GENUINE)) InitCalcDestPosAhead(aim);
    SetPos(m_vBeginPos);
    InitCalcAngleOffset(aim, false);
}

void AirBullet::InitCalcPosAndDirByBegin() {
    auto attacker = Attacker(), target = Target();
    if (Is(Kind::BULLET_ATTACK_TYPE_FOLLOW)) return InitCalcFollowBullet(attacker);
    if (Is(Kind::BULLET_ATTACK_TYPE_FAKE) && !target) return Release();
    InitCalcBeginPos();

    Vector3 aim = Ahead();
    if (StandsStill()) {
        m_vDestPos = m_vBeginPos;
        if (target) aim = Heading(m_vBeginPos, {target->Position().x, m_vBeginPos.y, target->Position().z});
    } else if (!target || Is(Kind::BULLET_ATTACK_TYPE_GENUINE)) {
        InitCalcDestPosAhead(aim);
    } else {
        aim = InitCalcDestPosByTarget();
        if (Is(Kind::BULLET_ATTACK_TYPE_TRACE) && target == attacker) aim = Vector3::Zero;
    }
    InitCalcAngleOffset(aim, true);
}

void AirBullet::InitCalcBeginPos() {
    if (m_vBeginPos != Vector3::Zero) return;
    auto attacker = Attacker();
    engine::Transform& bone = LaunchBone(*attacker);
    if (&bone == &attacker->Placement()) {
        Logger::LogError(sBulletLib->Name + " sBulletLib.BlastOffPointPlace does not find bone:::::::" +
                         engine::EnumName(sBulletLib->BlastOffPointPlace));
    }
    // The bone is held as now, but at the place and facing of the shot.
    engine::Quaternion turn = m_Firing.FiredFacing * attacker->Rotation().Inverse();
    m_vBeginPos = m_Firing.FiredAt + turn * (bone.Position() - attacker->Position());
    SetPos(m_vBeginPos);
}

Vector3 AirBullet::InitCalcDestPosByTarget() {
    if (m_vDestPos != Vector3::Zero) return Vector3::Zero;
    m_vDestPos = AimPoint(*Target(), ChestHeight);
    m_bAlterDirection = engine::Distance(m_vBeginPos, m_vDestPos) < AimTolerance;
    return m_bAlterDirection ? Ahead() : Heading(m_vBeginPos, m_vDestPos);
}

void AirBullet::InitCalcDestPosAhead(const Vector3& aim) {
    m_vDestPos = m_vBeginPos + aim.Normalized() * sBulletLib->Range;
}

void AirBullet::InitCalcFollowBullet(const Ref<Agent>& carrier) {
    if (!carrier) return Release();
    engine::Transform& bone = LaunchBone(*carrier);
    GlobalFun::CombinObj(&bone, &Placement());
    // A destination of zero is none, not the corner of the map.
    InitCalcAngleOffset(bone.Forward(), m_vDestPos != Vector3::Zero);
}

void AirBullet::InitCalcAngleOffset(const Vector3& aim, bool aimAtDestination) {
    const BulletLib& lib = *sBulletLib;
    auto target = Target();
    SetDir(aim);
    Placement().Move(lib.BlastOffPointOffset, SpaceOf(lib.OffsetBySelf));
    m_vVirtualPos = m_vBeginPos = GetPos();
    if (aimAtDestination && target && m_vDestPos != m_vBeginPos && !m_bAlterDirection)
        SetDir(Heading(m_vBeginPos, m_vDestPos));

    if (Is(Kind::BULLET_ATTACK_TYPE_GENUINE)) {
        if (std::abs(lib.Angle) > 0.001f) {
            SetDir(engine::Quaternion::Euler(0, lib.Angle, 0) * m_vDir);
        } else if (target && lib.HitNum == 1) {
            m_vDestPos = AimPoint(*target, 0);
            SetDir(Heading(m_vBeginPos, m_vDestPos));
        }
    }
    SetRotation();
    StartMoving();
    if (StandsStill()) ShowStartEffect();
}

void AirBullet::ShowStartEffect() {
    auto request = RequestEffect(Row<EffectInfo>(sBulletLib->EffectIDStart));
    if (!request) return;
    // The effect doesn't stand on the bullet, whose object may be another bullet by the time the effect is there.
    request->Ower = nullptr;
    request->Quaterniondir = Placement().Rotation();
    request->Inipos = GetPos() + Placement().Rotation() * request->PosOffset;
    ShowEffect(request);
}

bool AirBullet::StandsStill() const {
    return Is(Kind::BULLET_ATTACK_TYPE_DIRECTTISSIMA) || Is(Kind::BULLET_ATTACK_TYPE_TRAP) ||
           Is(Kind::BULLET_ATTACK_TYPE_RAY);
}

engine::Transform& AirBullet::LaunchBone(Agent& actor) const {
    auto bone = GlobalFun::GetBoneTransformBySingPlace(&actor.Host(), sBulletLib->BlastOffPointPlace);
    return bone ? *bone : actor.Placement();
}

Vector3 AirBullet::AimPoint(const Agent& target, float raise) const {
    Vector3 point = target.Position();
    point.y = BeAttackPlace ? BeAttackPlace->Position().y : point.y + raise;
    return point;
}

void AirBullet::SetDir(const Vector3& direction) {
    m_vDir = direction;
    Placement().SetRotation(engine::Quaternion::LookRotation(direction));
}

void AirBullet::SetRotation() {
    bool inWorld = sBulletLib->SelfDirBySelf == ENUM_POS_BY_SELF::POS_BY_WORLD_IS;
    engine::Quaternion base = inWorld ? engine::Quaternion() : engine::Quaternion::LookRotation(m_vDir);
    Placement().SetRotation(base * engine::Quaternion::Euler(sBulletLib->SelfDir));
}

void AirBullet::Fly(float dt) {
    const BulletLib& lib = *sBulletLib;
    float step = lib.Speed * std::min(dt, m_fRemainderDuration);
    m_fCurrentDistance += step;
    m_fRemainderDuration -= dt;
    if (FlightEnds()) return Die();

    FollowTarget();
    m_vVirtualPos += m_vDir * step;
    if (lib.FlightMode == ENUM_BULLET_FLIGHT_MODE::BULLET_FLIGHT_MODE_SLIDE) return;
    Vector3 shown = m_vVirtualPos;
    if (lib.FlightMode == ENUM_BULLET_FLIGHT_MODE::BULLET_FLIGHT_MODE_PARABOLA && m_fBullet_Range > 0) {
        float rise = 4 * lib.ParabolaParam * m_fCurrentDistance;
        shown.y += std::max(0.0f, rise - rise * m_fCurrentDistance / m_fBullet_Range);
    }
    SetPos(shown);
}

// A homing bullet knows no range, and vanishes without dying when its time is up.
bool AirBullet::FlightEnds() const {
    if (sBulletLib->Speed < 0.001f) return true;
    if (Is(Kind::BULLET_ATTACK_TYPE_TRACE)) return false;
    float limit = Is(Kind::BULLET_ATTACK_TYPE_FAKE) ? m_fBullet_Range : sBulletLib->Range;
    return m_fCurrentDistance > limit || m_fRemainderDuration < 0;
}

void AirBullet::FollowTarget() {
    auto target = Target();
    auto hasLeftDestination = [&] { return target && engine::Distance(target->Position(), m_vDestPos) > AimTolerance; };
    if (m_listAlreadyHit.empty() && !Is(Kind::BULLET_ATTACK_TYPE_GENUINE) && hasLeftDestination()) {
        m_vDestPos = AimPoint(*target, ChestHeight);
        if (Is(Kind::BULLET_ATTACK_TYPE_TRACE)) SetDir(Heading(GetPos(), m_vDestPos));
        SetRotation();
    }
    if (sBulletLib->IsDirTraceTargetPosition && hasLeftDestination()) {
        m_vDestPos = AimPoint(*target, 0);
        SetDir(Heading(GetPos(), m_vDestPos));
        SetRotation();
    }
}
