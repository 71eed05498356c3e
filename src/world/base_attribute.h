#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "actors/camp_type.h"
#include "behaviour/states/motion_type.h"
#include "combat/skills/skill_index_player.h"
#include "engine/base/ref.h"
#include "engine/maths/vectors.h"
#include "world/base_init_data.h"

class Agent;
struct CModelResInfo;

// The states of an actor, a flag each. Records, attributes and scripts share them.
template <size_t Count>
using StateBits = std::shared_ptr<std::array<bool, Count>>;
template <size_t Count>
StateBits<Count> NewStateBits() {
    return std::make_shared<std::array<bool, Count>>();
}

// A skill that an actor has, and the player's slot that it is for.
struct SkillInfo {
    SkillInfo(int id, SkillIndexPlayer eIndex) : m_ID(id), ESkillIndexPlayer(eIndex) {}

    int m_ID;
    SkillIndexPlayer ESkillIndexPlayer;
};
using SkillList = std::shared_ptr<std::vector<std::shared_ptr<SkillInfo>>>;

// What the servers say of an actor: level, life, combat values, movement, camp, looks and states. Creation records fill
// it, property updates change it; actors, fights, head-up displays and scripts read it.
class BaseAttribute : public BaseInitData {
 public:
    // Bits of PKType.
    NAMED_ENUM(ENUM_PK_CHANGE_TYPE, PK_SWITCH_NONE = 0, PK_SWITCH_PEACE_NEW = 1, PK_SWITCH_ALL_NEW = 2,
               PK_SWITCH_GUILD_NEW = 4, PK_SWITCH_TEAM_NEW = 8, PK_SWITCH_SERVER_LOCK_NEW = 16,
               PK_SWITCH_TYPE_CAMP = 32);

    BaseAttribute() { Reset(); }

    // Resets movement and states.
    virtual void Initialize() { Reset(); }
    // Skills without an id are refused.
    virtual bool AddSkillInfo(const SkillList& skills, const std::shared_ptr<SkillInfo>& skillInfo);
    void Update();

    bool IsFullHP() const;
    float GetHPRatio() const { return Health / MaxHealth; }
    bool GetUnBatableState() const { return UnBatable == 1; }
    // True for walking.
    bool GetWalkState() const { return WalkState != 1; }
    bool GetAttackState() const { return AttackState == 1; }
    bool IsPlayBorn() const { return IsBirthAnimPlay != 0; }
    void ClearPlayBorn() { IsBirthAnimPlay = 0; }
    bool IsAutoMove() const { return AutoMove; }
    // The actor is in another shape.
    bool IsChangeModelState() const { return ChangeID > 0; }
    // 16 while the servers forbid to change the PK mode, else 0.
    int IsPKUnlock() const { return PKType & ENUM_PK_CHANGE_TYPE::PK_SWITCH_SERVER_LOCK_NEW; }
    // The PK mode; the last one known while PKType names none.
    uint8_t FightModelType();
    ENUM_PK_CHANGE_TYPE GetFightModelType() { return ENUM_PK_CHANGE_TYPE(FightModelType()); }
    // The experience within the level: as "gained/needed", and as a share.
    std::string GetCurExp() const;
    float GetCurExpPercent() const;

    uint8_t PlayerWingState = 0;
    uint8_t PlayerWingFlyState = 0;
    uint16_t Level = 0;
    uint16_t FormerLevel = 0;
    int LastLevelUpTime = 0;
    // The last change of the level raised it.
    bool isUpgrade = false;
    uint8_t CultivateLv = 1;
    int CultivateSubLv = 0;
    uint8_t FormerCultivateLv = 1;
    int CultivateStarsNum = 0;
    int64_t Experience = 0;
    engine::Vector3 Velocity;

    float Health = 0;
    float MaxHealth = 0;
    uint32_t MasterCRID = 0;
    // Parts of MaxHealth.
    float BaseMaxHealth = 0;
    float AddMaxHealth = 0;
    float Mp = 0;
    float MaxMp = 0;
    // Parts of MaxMp.
    float BaseMaxMp = 0;
    float AddMaxMp = 0;

    // Combat values.
    float Ap = 0, Map = 0, Dp = 0, Mdp = 0, Ac = 0, Dh = 0, Ah = 0, Ch = 0, Dc = 0, Sb = 0, Pt = 0, As = 0;
    float Speed = 0;
    float AcPercent = 0, DhPercent = 0, FeedBack = 0, ReduceDamage = 0, AddDamage = 0, AddDamageByPsn = 0;
    int TalentNumber = 0;
    float FAhPercentBaseSum = 0, FDcpercentBaseSum = 0;
    float IceHurt = 0, FireHurt = 0, ThunderHurt = 0, WindHurt = 0, LightHurt = 0, DarkHurt = 0;
    float IceAnt = 0, FireAnt = 0, ThunderAnt = 0, WindAnt = 0, LightAnt = 0, DarkAnt = 0;
    // Strength of, and resistance to, being stunned, slowed, rooted, silenced and poisoned.
    float XuanYunQD = 0, XuanYunKX = 0, JIANSUQD = 0, JIANSUKX = 0, DINGSHENQD = 0, DINGSHENKX = 0, CHENMOQD = 0,
          CHENMOKX = 0, ZHONGDUQD = 0, ZHONGDUKX = 0;
    uint8_t ElementType = 0;

    float MaxWalkSpeed = 0;
    float MaxRunSpeed = 0;
    uint8_t WalkState = 1;
    float MaxRotationSpeed = 0;
    float MaxSprintSpeed = 0;
    bool ReactOnHit = false;
    // The destination of an object that comes walking.
    engine::Vector3 VecTargetPos;
    bool AutoMove = false;
    engine::Vector3 MoveDir;
    std::shared_ptr<CModelResInfo> ModelResInfo;
    float SearchRange = 0;
    float ChaseRange = 0;
    CampType Camp = CampType::Invalid;
    int GuildId = 0;
    int GuildLevel = 0;
    int GuildJob = -1;
    int GuildKindredType = 0;
    float BattlePower = 0;
    bool IsPlayer = false;
    bool Invulnerable = false;
    engine::Vector3 DesiredDirection;
    engine::Vector3 DesiredPosition;
    engine::Vector3 VecAutoPathTarget;
    // In degrees.
    float Direction = 0;
    ::MotionType MotionType = ::MotionType::None;
    float DistanceToTarget = 0;
    bool DontUpdate = false;
    uint8_t UnBatable = 0;
    engine::Ref<Agent> Attacker;
    int RunFastNum = 0;
    engine::Vector3 Impuls;
    float IdleTimer = 0;
    float HudOffy = 0;
    float TaskIconOffy = 0;
    float ModelScale = 1;
    // Not 0 while the animation of the object's birth is still to come.
    uint8_t IsBirthAnimPlay = 0;
    std::string AnimationName;
    // Bit i of the 1024 stands for buff i; bit i of the 128 for any of the eight from 8 i on.
    StateBits<128> Bit128StateHeader;
    StateBits<1024> Bit1024StateHeader;
    MonsterSecondType SecondType = MonsterSecondType::NPC_SECOND_TYPE_COMMON;
    uint8_t MachineDoorState = 0;
    uint8_t MachineGatherAbility = 0;
    float NuQiValue = 0;
    bool IsAutoFight = false;
    // The shape that the actor has taken on.
    int ChangeID = 0;
    // 1 while the weapon is in the hand.
    int AttackState = -1;
    // The actor is on its way back from another shape.
    bool IsChangeModelBack = false;
    uint8_t IsClientCreate = 0;
    bool ChangeModelState = false;
    // The shape that follows once the change that is under way has ended.
    int NextChangeID = 0;
    // The last shape that came with a countdown.
    int TimedChangeID = 0;
    // The effect that is shown once the body of the new shape is there.
    int ChangeEffectID = 0;
    std::string ChangeModelAction;
    uint16_t PKType = 0;
    uint8_t FightType = 0;
    uint8_t JoinCampType = 0;
    uint8_t IsCameraAnimation = 0;
    bool IsChangeModelIng = false;
    uint8_t BirthType = 0;
    bool IsOnRide = false;
    int MountID = 1;
    bool ManualSelect = false;
    int CapturePetOwnerID = 0;
    int CapturePetID = 0;
    std::shared_ptr<std::vector<int>> AttrTextIds;
    uint8_t GuildWarTeamID = 0;
    int GuildWarWeaponID = 0;
    int KillingValue = 0;
    uint8_t VipLv = 0;
    int PKRiskState = 0;
    int BorderWarLetterState = 0;

 private:
    void Reset();
};
