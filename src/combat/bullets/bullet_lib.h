#pragma once

#include <memory>
#include <string>

#include "effects/particle_info.h"
#include "engine/assets/asset.h"
#include "tables/kinds/hit_effect.h"

NAMED_ENUM(ENUM_BULLET_ATTACK_TYPE,
           BULLET_ATTACK_TYPE_DIRECTTISSIMA,  // strikes once, where it is
           BULLET_ATTACK_TYPE_FAKE,           // flies to where its target stood
           BULLET_ATTACK_TYPE_GENUINE,        // flies straight for its range
           BULLET_ATTACK_TYPE_TRAP,           // strikes all inside it at intervals
           BULLET_ATTACK_TYPE_FOLLOW,         // rides on an actor's bone
           BULLET_ATTACK_TYPE_SELF,           // flies for its time, but no farther than its range
           BULLET_ATTACK_TYPE_RAY,            // strikes at intervals what the main player's turn has swept
           BULLET_ATTACK_TYPE_TRACE);         // homes on its target
// Box, sphere, capsule, and a sphere that hits only in a cone ahead.
NAMED_ENUM(ENUM_BULLET_HIT_TYPE, BULLET_HIT_TYPE_OBLONG, BULLET_HIT_TYPE_SPHERE, BULLET_HIT_TYPE_COLUMN,
           BULLET_HIT_TYPE_BOWED);
// A sliding bullet stays where it is while its flight is counted.
NAMED_ENUM(ENUM_BULLET_FLIGHT_MODE, BULLET_FLIGHT_MODE_BEELINE, BULLET_FLIGHT_MODE_PARABOLA, BULLET_FLIGHT_MODE_SLIDE);
NAMED_ENUM(ENUM_BULLET_BLAST_OFF_POINT, BULLET_BLAST_OFF_POINT_ATTACKER, BULLET_BLAST_OFF_POINT_DEST,
           BULLET_BLAST_OFF_POINT_MANUAL);
// Whether an offset or a turn is in the bullet's own space, or in the world's.
NAMED_ENUM(ENUM_POS_BY_SELF, POS_BY_SELF_IS, POS_BY_WORLD_IS);

// What a hit shows and plays on its target.
struct UnitBeHitEffect {
    // Rows of effects and sounds; 0 for none.
    int EffctObjId = 0;
    int HitAudioId = 0;
    engine::Vector3 EffctDirOffset;
    // Flying bullets aim at this bone too.
    ENUM_SING_PLACE eSingPlace = ENUM_SING_PLACE::SING_PLACE_BIP;
    ENUM_ASS_OBJ_TYPE bIsAssType = ENUM_ASS_OBJ_TYPE::ASS_OBJ_TYPE_NONE;

    // Files may have them; nothing reads them.
    engine::Ref<engine::SceneObject> EffctObj;
    std::string EffctObjName;
    engine::Vector3 EffctPosOffset;
};

// The definition of a bullet: a data asset, shared by all bullets of its name. Distances are in world units, times in
// seconds, angles in degrees.
class BulletLib final : public engine::Asset {
    using Vector3 = engine::Vector3;

 public:
    // Whether the bullet has a range to cover; all others have a time to last.
    bool LivesByRange() const {
        return AttackType == ENUM_BULLET_ATTACK_TYPE::BULLET_ATTACK_TYPE_FAKE ||
               AttackType == ENUM_BULLET_ATTACK_TYPE::BULLET_ATTACK_TYPE_GENUINE;
    }
    float Lifetime() const { return LivesByRange() ? Range / Speed : Duration; }

    ENUM_BULLET_ATTACK_TYPE AttackType = ENUM_BULLET_ATTACK_TYPE::BULLET_ATTACK_TYPE_GENUINE;

    // Where the bullet starts, and how it is turned.
    ENUM_BULLET_BLAST_OFF_POINT BlastOffPoint = ENUM_BULLET_BLAST_OFF_POINT::BULLET_BLAST_OFF_POINT_ATTACKER;
    ENUM_SING_PLACE BlastOffPointPlace = ENUM_SING_PLACE::SING_PLACE_BIP;
    // The bullet starts at the point that the skill was aimed at.
    bool ManualPoint = false;
    Vector3 BlastOffPointOffset;
    ENUM_POS_BY_SELF OffsetBySelf = ENUM_POS_BY_SELF::POS_BY_SELF_IS;
    // Added to the yaw of a straight flight.
    float Angle = 0;
    // Turns the body, not the flight.
    Vector3 SelfDir;
    ENUM_POS_BY_SELF SelfDirBySelf = ENUM_POS_BY_SELF::POS_BY_SELF_IS;

    // How the bullet moves.
    ENUM_BULLET_FLIGHT_MODE FlightMode = ENUM_BULLET_FLIGHT_MODE::BULLET_FLIGHT_MODE_BEELINE;
    bool IsDirTraceTargetPosition = false;
    float Range = 1;
    float Speed = 1;
    // The height of the arc, as a share of the range.
    float ParabolaParam = 0;
    float Duration = 1;
    // A trap or ray lasts one frame.
    bool KillAfterDoAttack = false;

    // The bullet's shape. A ray sweeps as far as the box is long.
    ENUM_BULLET_HIT_TYPE HitType = ENUM_BULLET_HIT_TYPE::BULLET_HIT_TYPE_OBLONG;
    Vector3 ColliderSize = Vector3::One;
    float Radius = 0.5f;
    float Height = 1;
    float BowedAngle = 0;
    Vector3 CenterPos;
    bool BIsRenderMesh = false;

    // The bullet's targets, and how often it hits them.
    int HitNum = 1;
    // The seconds between strikes, between reports, and between two hits on one target.
    float AttackFrameGap = 1;
    bool RepetitiousHit = true;
    // The bullet hits only its own target.
    bool Missile = false;
    bool IsEnemy = true;
    bool IsNeutral = false;
    bool IsAllied = false;
    // The bullet hits only the actor that fired it.
    bool IsSelf = false;
    // Of allied players, the bullet hits only the team.
    bool IsTeamFriend = false;
    // The bullet also hits the targets of the bullet that spawned it.
    bool IsAttackParentObj = false;

    // How the target reacts.
    ENUM_HIT_EFFECT AttackHitEffect = ENUM_HIT_EFFECT::TYPE_NONE;
    float HitDuration = 0;
    float HitSpeed = 0;
    float HitRetreatAngle = 0;

    // Rows of effects and sounds, and a kind of shake.
    std::shared_ptr<UnitBeHitEffect> UnitBeHitEffectObj;
    int EffectIDStart = 0;
    int MovingEffctObjId = 0, MovingAudioId = 0;
    int AutoDieEffctObjId = 0, AutoDieAudioId = 0;
    int ShakeCameraID = -1;

    // The bullets that this one spawns at each hit and at its end; none without a row of damage.
    std::string AttackCreateBulletName;
    int AttackCreateDamageId = 0;
    std::string DieCreateBulletName;
    int DieCreateDamageId = 0;

    // Files may have them; nothing reads them.
    Vector3 EffectOffset, AttackGrabMoveOffset;
    std::string BullletCreator, MovingEffectName, AutoDieEffectName;
    engine::Ref<engine::SceneObject> MovingEffect, AutoDieEffect;
    int MoveCreateBulletId = 0;
    float HitDistance = 0, AttackGrabMoveTime = 0, AttackMonCorrect = 1;
};
