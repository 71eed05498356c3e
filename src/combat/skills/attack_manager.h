#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "combat/skills/skill_manager.h"
#include "combat/skills/yaw_turn.h"
#include "engine/routines/routine.h"
#include "tables/kinds/camp_relation_type.h"
#include "tables/kinds/search_condition_type.h"

class Agent;
class CAutoFightManager;
class CSceneManager;
class Skill;
struct SSkillDate;
struct SSkillMain;

// A bullet that the current skill fires at a moment of its clip.
struct AttackBullet {
    bool IsValid() const { return !BulletName.empty(); }
    bool NeedTarget() const;

    std::string BulletName;
    int DamageId = -1;
    float FireTime = -1;
    bool HaveFire = false;
    std::shared_ptr<SSkillMain> SkillMain;
    std::shared_ptr<SSkillDate> SkillDate;
};

// How an actor attacks. The planner has it choose a skill and a target (CreateAttack), adopt them (SetAttackData), and
// begin and end the attack; meanwhile the clip's events fire the skill's bullets.
class AttackManager : public engine::Referable {
    template <class T>
    using Ref = engine::Ref<T>;
    using Vector3 = engine::Vector3;
    using SkillPtr = std::shared_ptr<::Skill>;

 public:
    // One of the states holds at a time; TypeManualSelectFriendAndSelfTarget may be added to it.
    NAMED_ENUM(EAttackState, TypeNone = 0, TypeManualSelectEnemyTarget = 2, TypeAutoAttack = 4, TypeManualAttack = 8,
               TypeManualSelectAlliedTarget = 16, TypeManualSelectFriendAndSelfTarget = 32);
    static constexpr int MaxBullet = 5;

    explicit AttackManager(Agent& agent);
    ~AttackManager();

    // The state follows from automatic fighting and from the main player's selection.
    bool GetCurrentAttackState(EAttackState type) const;

    // Choosing a skill and a target. With bTip the player is told when there is no enemy.
    bool CreateAttack(SkillPtr& outSkill, Ref<Agent>& outTarget, bool bTip);
    // Whether the target is of the camp that the skill is for. If not, or if it is far away, another one is proposed.
    bool CanUseSkill(const SkillPtr& skill, const Ref<Agent>& target, Ref<Agent>& finallTarget);
    Ref<Agent> GetSkillTarget(const SkillPtr& skill, ESearchConditionType type);
    // False where a step of the combo gets another target than the last attack had.
    bool IsSameTarget(const Ref<Agent>& NewTarget, const SkillPtr& skillInfo) const;
    void SkillTip(bool bState);

    // Playing the skill.
    void SetAttackData(const SkillPtr& skill, const Ref<Agent>& target);
    void BeginAttack();
    void EndAttack();
    // Drops skill and target; the attack goes on until it is ended.
    void ClearAttackData();
    // Nobody can be struck, or nothing is asked for any more: the actor wants no fight.
    void GiveUpFight();
    void GiveUpFightUnlessAsked();
    // Ends the fight with an enemy that has become a friend. The player's selection stays.
    void MakePeace();
    bool IsAttacking() const { return _isAttacking; }
    // The target of the skill that the server is told.
    Ref<Agent> GetAddHeathTarget() const;

    // Questions of the planner and of the fight states.
    bool CanAttack() const;
    float GetAttackRange() const;
    bool TargetInAttackRange() const;
    bool LookingAtTarget() const;
    void SetReachTargetState(bool bState);
    bool IsReachTarget() const { return m_bReachTarget; }
    // The clip's events switch this; an actor without a skill can always be interrupted.
    bool Interruptible() const { return !Skill || _interruptible; }
    void SetInterruptible(bool interruptible) { _interruptible = interruptible; }
    // The main player has asked for another skill than the current one, not counting the steps of the combo.
    bool NeedForceInterrupt() const;

    // Breaking a skill off.
    void SetSkillBreakState(SkillManager::ESkillBreak type, const Ref<Agent>& newTarget);
    // True when a move has broken the skill, which is then dropped.
    bool SetMoveBreak();
    void ClearAttackDataWhenBreak();
    // Drops an attack that has not begun, and the run to its target.
    void GiveUp();
    // True when a hit of the main player leaves this monster at its skill.
    bool IsBreakSkillMonster(bool bMainPlayer) const;

    // Turn the actor step by step to look along a direction, but only while SetChangeDir allows it.
    void UpdateSkillChangeDir(const Vector3& vecTarget);
    void UpdateNPCDir(const Vector3& vecDir);
    void StopRotation();
    void SetChangeDir(bool bState) { m_bChangeDirStop = bState; }

    // Fires the current skill's bullets for this moment of its clip.
    void FireBullet(float fireTime, const std::string& strName);
    void FillBullet();
    void ClearBullet();
    // A bullet that the server orders, at a point on the ground.
    void JewelFireBullet(uint32_t roleId, int skillId, int bulletId, float fx, float fz);

    // The level from which players fight each other, and the tips for attacks on allies and on beginners.
    int CofLevel();
    int Tips1();
    int Tips2();

    // The current skill, or null.
    SkillPtr Skill;
    // A copy of the skill adopted last, which outlasts the attack.
    SkillPtr HisSkill;
    // The step after which the combo stopped early.
    SkillPtr FightToStandSkill;
    Ref<Agent> CurrentTarget;
    // The actor that the player has chosen by touch.
    Ref<Agent> CurrentSelectTarget;
    // The server's choice for the next skill.
    uint16_t SubSkillID = 0;
    bool IsAutoFight = false;
    float AutoAttackSearchDistance = 0;
    uint32_t SkillIndex = 0;
    uint8_t FlagBreakBefore = 1;

 private:
    struct Attack {
        SkillPtr Skill;
        Ref<Agent> Target;
    };

    // The steps of CreateAttack.
    bool DealWithOtherAgent(SkillPtr& outSkill, Ref<Agent>& outTarget);
    std::optional<Attack> DealWithMainPlayerSelectTarget();
    std::optional<Attack> KeepTarget();
    std::optional<Attack> SearchTarget(bool bTip);
    Attack Search(const SkillPtr& skill, ESearchConditionType type);
    // Answers that there is nobody for the skill.
    std::optional<Attack> Refuse(bool bTip);
    bool IsCommonAttackUpdateTarget() const;
    bool IsSkillBreakSelectMonster() const;
    void SetCommonAttackDirection(const ::Skill& info);
    bool AttackCancelSelectEffect(const ::Skill& CurrentSkill);
    Ref<Agent> GetFriendAndSelfTarget(const ::Skill& skill, const Ref<Agent>& target) const;
    Ref<Agent> GetFinallyTarget(const Ref<Agent>& target, const ::Skill& skill) const;
    // Null where the main player has aimed past the target that was found for the skill.
    Ref<Agent> TargetOfBullets() const;
    // The selected ally, if it belongs to the team or is the main player.
    Ref<Agent> SelectedFriend() const;
    // Whether automatic fighting is on and has chosen the skill itself.
    bool UsesAutoSkill() const;

    bool IsMainPlayer() const;
    SkillManager& Book() const;
    CampRelationType RelationTo(const Ref<Agent>& other) const;
    engine::Routine SetSkillDirMove(YawTurn turn, float speed);

    // The owner, which may be any actor, not only a player.
    Ref<Agent> m_AgentPlayer;
    Ref<CAutoFightManager> m_AutoFightMng;
    Ref<CSceneManager> m_SceneMng;
    Ref<Agent> m_OldTarget;
    bool _interruptible = true;
    bool _isAttacking = false;
    bool m_bReachTarget = false;
    std::array<AttackBullet, MaxBullet> m_bulletList;
    SkillManager::Skills m_UsableSkillList;

    engine::Routine m_Turn;
    Vector3 m_vecPlayerOldTargetAngle = YawTurn::NoTarget;
    // True while turns are allowed.
    bool m_bChangeDirStop = false;

    // From the table of constants. The speeds are degrees a step.
    float m_fAngleRotationSpeedNPC = 0, m_fAngleRotationSpeedSkill = 0;
    float m_fDelayTime = 0, m_fPublicTimeRatio = 0;
    float m_fSkillSelectRadius = 0;
    float m_fChangeTargetMaxDistance = -1;
    int m_cofLevel = 1, m_tips1 = 1, m_tips2 = 1;
};
