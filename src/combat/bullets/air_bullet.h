#pragma once

#include <memory>
#include <vector>

#include "combat/bullets/air_bullet_init.h"
#include "combat/bullets/bullet_lib.h"
#include "effects/effect_slot.h"
#include "tables/kinds/camp_relation_type.h"

// A volume that a skill puts into the world, and that hits the actors that its definition names. A bullet lives on a
// pooled object, from `Init` to `Release`. Every hit is shown; reactions and damage are worked out only for the main
// player's hits on monsters, since the server tells of all others.
class AirBullet : public engine::Component {
    template <class T>
    using Ref = engine::Ref<T>;
    using Vector3 = engine::Vector3;
    using Kind = ENUM_BULLET_ATTACK_TYPE;

 public:
    // Places and starts the bullet. A bullet that can't be placed is released inside the call.
    void Init(const SAirBulletInit& record);
    // Back to the pool, without the effect and sound of dying. The bullet still reports, and spawns what its end
    // spawns.
    void Release();
    bool IsDeath() const { return bIsDeath; }
    bool IsValidBullet() const { return !bIsDeath && sBulletLib && m_nRemainderHitNum >= 1; }

    Vector3 GetPos() const { return Placement().Position(); }
    void SetPos(const Vector3& position) { Placement().SetPosition(position); }
    Vector3 GetDir() const { return m_vDir; }

    // One attempt to hit the target.
    void HitUnit(const Ref<Agent>& target);

    void FixedUpdate() override { firstFixedUpdated |= m_FirstFrame != engine::App::Get().Clock.FrameCount(); }
    void Update() override;
    void OnDisable() override;
    void OnTriggerEnter(engine::Collider& other) override { Touch(other); }
    void OnTriggerStay(engine::Collider& other) override { Touch(other); }

 private:
    bool Is(Kind kind) const { return sBulletLib->AttackType == kind; }
    bool StandsStill() const;
    Ref<Agent> Attacker() const { return m_Firing.aAttackerAgent.Get(); }
    Ref<Agent> SourceAttacker() const { return m_Firing.aOrgAttackerAgent.Get(); }
    Ref<Agent> Target() const { return m_Firing.aBeAttackerAgent.Get(); }
    // The actor that a riding bullet rides on.
    Ref<Agent> Carrier() const;

    // The bullet's life.
    void Advance(float dt);
    bool HasRunOut() const;
    // True each time that an attack gap has been gathered.
    bool GatherGap(float dt);
    void StartMoving();
    void Die();
    void RemoveEffects();
    void OnSendAirDamageMessage();
    // A request that is filed with the attacker; null when the row names no effect. The text reports a missing row.
    std::shared_ptr<CParticleInfo> RequestEffect(int effectId, const char* missingText) const;
    std::shared_ptr<CParticleInfo> RequestEffect(const std::shared_ptr<EffectInfo>& row) const;
    void ShowEffect(const std::shared_ptr<CParticleInfo>& request) const;
    void PlaySound(int soundId, const Ref<Agent>& on) const;

    // The bullet's placement.
    void Place();
    void SetManualPosition();
    void InitCalcPosAndDirByDest();
    void InitCalcPosAndDirByBegin();
    void InitCalcBeginPos();
    // Answers with the aim.
    Vector3 InitCalcDestPosByTarget();
    void InitCalcDestPosAhead(const Vector3& aim);
    void InitCalcFollowBullet(const Ref<Agent>& carrier);
    // The last step of every placement.
    void InitCalcAngleOffset(const Vector3& aim, bool aimAtDestination);
    void ShowStartEffect();
    // Where the attacker looked when the bullet was fired.
    Vector3 Ahead() const { return m_Firing.FiredFacing * Vector3::Forward; }
    // The bone that the definition names, or the actor itself.
    engine::Transform& LaunchBone(Agent& actor) const;
    // The target's position at the height of its bone; without the bone, raised as given.
    Vector3 AimPoint(const Agent& target, float raise) const;
    void SetDir(const Vector3& direction);
    void SetRotation();

    // The bullet's flight.
    void Fly(float dt);
    bool FlightEnds() const;
    void FollowTarget();

    // The bullet's hits.
    void Touch(engine::Collider& other);
    void ComputerTrapDamage();
    void ComputerDamage();
    bool IsCanAttack(const Ref<Agent>& target) const;
    bool IsAlreadyHitCRID(int identity, bool checkHitTime) const;
    static bool IsAttacker(const Ref<Agent>& attacker, const Agent& target);
    void StrikeMonster(const Ref<Agent>& target);
    void SetHitFly(Agent& target) const;
    bool IsTriggerHitEffect(Agent& target) const;
    void SetAttackHitEffect(Agent& target, bool didDamage) const;
    void ShowHit(const Ref<Agent>& target) const;

    // The request that this life began with.
    SAirBulletInit m_Firing;
    Ref<BulletLib> sBulletLib;
    bool bIsDeath = true;
    // Nothing moves before the triggers have had their turn. A bullet that a hit has made comes too late for those of
    // its first frame.
    bool firstFixedUpdated = false;
    int m_FirstFrame = 0;
    EffectSlot m_Trail{this};
    // The object's own layer. A riding bullet is hidden and shown with its actor, which leaves it on the actor's layer.
    int m_Layer = 0;

    float CurrentMoveTime = 0;
    float m_fRemainderDuration = 0;
    float m_fCumulateLogicTime = 0;
    float _fAttackGap = 0;

    int m_nRemainderHitNum = 0;
    AlreadyHit m_listAlreadyHit;
    // The actors that a trap's next strike will hit.
    std::vector<ActorLife> m_ListTrapAllAgent;

    // The length of an arc; 0 for a bullet that hardly moves.
    float m_fBullet_Range = 0;
    float m_fCurrentDistance = 0;
    Vector3 m_vDir, m_vBeginPos, m_vDestPos;
    // The place on the straight path; the place that is shown follows from it.
    Vector3 m_vVirtualPos;
    // The target stood too near to be aimed at.
    bool m_bAlterDirection = false;
    Ref<engine::Transform> BeAttackPlace;
};

// The class under the name that templates use.
class LGC_Bullet final : public AirBullet {};
