#pragma once

#include <memory>
#include <string>
#include <vector>

#include "behaviour/planner/prop_key.h"
#include "engine/base/callback.h"
#include "tables/kinds/hit_effect.h"
#include "world/base_attribute.h"

class Agent;
class AgentPlayer;
class AttackManager;
class CBufferManage;
class CSkillDamageZone;
class Skill;

// An actor's skill book: the actor's skills, the skill that is asked for, and how the last hit moves the actor. Players
// and monsters differ in which skills they offer to attack control.
class SkillManager : public engine::Referable {
 protected:
    template <class T>
    using Ref = engine::Ref<T>;
    using Vector3 = engine::Vector3;

 public:
    using Skills = std::vector<std::shared_ptr<Skill>>;
    // The move or choice that has cut an attack short.
    NAMED_ENUM(ESkillBreak, TypeNone, TypeMoveJoystick, TypeMoveClickTouch, TypeChangeAttackTarget);
    // The effects that show an aim.
    NAMED_ENUM(EDamageZoneType, TypeNone, TypeEffectSkillDamageBlueSector, TypeEffectSkillDamageBlueCirle,
               TypeEffectSkillDamageBlueRectangle, TypeEffectSkillDamageBlue, TypeEffectSkillDamageRedSector,
               TypeEffectSkillDamageRedCirle, TypeEffectSkillDamageRedRectangle, TypeEffectSkillDamageRed);
    using AfterSetWingState = engine::Callback<bool>;
    using EventHandleHideSkillTouchUI = engine::Callback<bool>;

    // The actor must have its attack control and its buffs already.
    explicit SkillManager(Agent& agent);
    virtual ~SkillManager() = default;

    // Fills the list with what attack control may play next.
    virtual void SetUsableSkillList(Skills& skillList) { skillList.clear(); }
    // Only players do these: see SkillManagerPlayer.
    virtual std::shared_ptr<Skill> GetNextCommonSkill() { return nullptr; }
    virtual void SetSkillEnd(bool /*bBreakState*/) {}
    virtual void SetDefaultCommomAttack() {}
    virtual Ref<CSkillDamageZone> InitCurrentDamageZone(const std::shared_ptr<Skill>& /*currentSkill*/, bool /*bRed*/,
                                                        const Vector3& /*vecdir*/, float /*fRatio*/) {
        return nullptr;
    }
    virtual void SetCurrentClickSkill(int skillId, Ref<Agent>& target, std::shared_ptr<Skill>& currentSkill);
    virtual void InitDamageAllEffect() {}
    virtual void UpdateDirection() {}
    virtual bool IsUseMustExistTargetSkill(const Ref<Agent>& /*target*/, int /*CurrentSkillID*/, bool /*bTip*/) {
        return true;
    }

    // Replaces all skills by new ones.
    void CreateSkillList(const SkillList& skills);
    bool SetSkill(Skills& skillList, int index, int skillId, int skillLv, int skillRuneIndex, SkillIndexPlayer eIndex);
    // The level and rune to which the main player has learned the skill, also in another actor's book.
    int GetSkillLv(int skillID) const;
    int GetSkillRuneIndex(int skillID) const;
    void OnClearSkillData() { m_iMaxCommonAttackIndex = -1; }

    // Finds a skill by its place in the list, by slot or by id. A skill that is not found is reported, and null.
    std::shared_ptr<Skill> GetSkill(int index) const;
    std::shared_ptr<Skill> GetSkill(SkillIndexPlayer type) const;
    std::shared_ptr<Skill> GetActivatedSkill(int skillId) const;
    std::shared_ptr<Skill> DesiredSkill() const { return GetSkill(DesiredSkillIndex); }
    // The skill that is asked for and has not begun yet; null without one. The steps of the main player's combo are not
    // asked for: they follow from the attack button.
    std::shared_ptr<Skill> PendingSkill() const;
    void ForgetPendingSkill();
    // Raises the fact of the pending skill again, which the end of another skill has lowered.
    void AskAgain();
    // Whether a skill is yet to be played.
    virtual bool IsAskedToFight() const { return DesiredSkillIndex != -1; }
    // The place in the list of the combo's current step.
    int MainSkillID();
    void SetMainSkillID(int index) { m_MainSkillID = index; }
    std::shared_ptr<Skill> GetCurrentCommonSkill() { return GetSkill(MainSkillID()); }
    const std::shared_ptr<::AttackManager>& GetAttackMng() const { return m_AttackMng; }

    // Asks for a skill. Answers with DesiredSkillIndex, which an unknown id leaves as it was.
    int SetDesiredSkillIndex(int skillId);
    // True when no buff keeps the skill from being used.
    bool GetReticentSkill(int id) const;
    // The server chooses the owner's skills.
    bool IsMonsterUseSkill() const;
    void SetMatchConditionSkill(int mainSkillID, int subSkillID);

    void SkillReset();
    void InerruptSkill();
    // With `all` the owner's effects end too.
    void ClearData(bool all);

    // The aim of a skill.
    void SetManualSelectPosition(int SkillID, const Vector3& pos, bool bState);
    void SetManualSelectEulerAngles(int SkillID, const Vector3& vecEulerAngles);
    void SetManualSelectDamageZone(int SkillID, const Ref<CSkillDamageZone>& zone);
    void SetManualSelectDistance(int SkillID, float iDistance, bool bServer);
    bool IsManualSelectCirleSkill(const std::shared_ptr<Skill>& currentSkill) const;
    // Where the current skill is aimed. For a skill that carries the owner, the second answers with the end of the way.
    Vector3 GetManualSelectPosition();
    Vector3 GetMoveSkillTargetPosition();

    // Prepares a skill that carries the owner. Answers with the skill to play: the given one, or for a new target the
    // combo's first step.
    std::shared_ptr<Skill> SetMoveSkill(const std::shared_ptr<Skill>& skillInfo, const Ref<Agent>& target);
    void SetMoveSkillDistance(const std::shared_ptr<Skill>& skillInfo);
    // The ratio is the share of the skill's reach that is needed.
    void SetMoveSkillDistance(const Ref<Agent>& target, const std::shared_ptr<Skill>& skillInfo, float& fDistanceRatio);
    // The way ends where the bodies touch.
    void AlterMoveDistance(const Ref<Agent>& target, const std::shared_ptr<Skill>& info);
    bool IsFastMoveSkill(int SkillIndex) const;
    bool IsFastMoveSkill(const std::shared_ptr<Skill>& info) const;
    bool IsFastMoveSkill() const;
    // The least and the greatest distance of an enemy to dash at.
    engine::Vector2 GetFastSkillRange() const;

    // The owner is hit by an attacker who stands that way. A hit that moves nobody leaves a knock its way.
    void BeHitFrom(const Vector3& way);
    void BeKnockedFrom(const Vector3& way, float speed, float duration);
    // True turns the owner's back to the attacker, false its face.
    void SetHitDirection(bool bForwardState);
    // How far the last hit moves the owner; zero for a hit that moves nothing.
    Vector3 WayOfKnock(ENUM_HIT_EFFECT effect) const;
    // The x and z where the hit leaves the owner; both the lowest float for a hit that moves nothing.
    engine::Vector2 GetMoveTargetPosition(ENUM_HIT_EFFECT AttackHitEffect);

    // All skills of the actor; null until the first list is made. Scripts see the list live, and may put nil into it.
    std::shared_ptr<Skills> ActivatedSkillList;
    // The skills that a buff can forbid.
    Skills ReticentSkills;
    std::shared_ptr<Skill> BornSkill;
    // The skill that the server has chosen for a monster.
    std::shared_ptr<Skill> SkillCurrentAttack;
    // The places in the list of the skill that is asked for, and of the skill started last.
    int DesiredSkillIndex = -1;
    int LastSkillIndex = -1;
    // The number under which the last skill was reported to the server.
    int ShiYongSkillIndex = 0;
    int DesiredSkillId = 0;
    // The current skill's clip.
    std::string AttackAction;

    bool IsCommonAttack = false;
    bool CommonAttackState = false;
    // The skill was chosen by its button.
    bool IsManualClickSkill = false;
    // The attack button is held.
    bool IsClickAttack = false;
    bool IsClickFastFly = false;
    bool IsClickWing = false;
    bool IsClickFastRun = false;
    // A buff that forbids skills is shown.
    bool IsReticent = false;
    // A blow, or a step of the player, has cut the attack short.
    bool IsHitBreak = false;
    bool AutoMoveBreak = false;
    ESkillBreak ESkillBreakType = ESkillBreak::TypeNone;

    // How the last hit moves the actor. The direction leads to the attacker; the duration is a share of the clip.
    Vector3 DirectionHit;
    // Where the servers' last knock begins and ends.
    Vector3 KnockFrom, KnockTo;
    // False once the servers have told how the actor looks after the last hit: its reaction may begin only then.
    bool TurnsToHit = true;
    float MoveSpeed = 0;
    float HitDuration = 0;
    float HitAnimationDirection = 0;
    float HitRetreatDistance = 0;
    float GrabTime = 0;

    // Callbacks of the main screen: the player takes off or lands; the skill joystick is to be shown or hidden.
    AfterSetWingState SetWingStateAfter;
    EventHandleHideSkillTouchUI HideSkillTouchUI;

 protected:
    bool IsMainPlayer() const;
    // The current skill of attack control, or null.
    std::shared_ptr<Skill> CurrentSkill() const;
    // The place in the list of a player's slot, or -1.
    int IndexOfSlot(SkillIndexPlayer slot) const;
    // Sets a fact that the owner's planner knows.
    void SetFact(PropKey key, bool value);
    void RefreshFightState(const std::shared_ptr<Skill>& skill);

    Ref<Agent> m_Agent;
    // The owner, if it is a player; else null.
    Ref<AgentPlayer> m_AgentPlayer;
    std::shared_ptr<CBufferManage> m_BuffMng;
    // The place in the list of the last step of the combo; -1 until it is needed.
    int m_iMaxCommonAttackIndex = -1;

 private:
    virtual void RemoveZones() {}
    bool CanBeForbidden(int skillId) const;

    std::shared_ptr<::AttackManager> m_AttackMng;
    int m_MainSkillID = -1;
};

class SkillManagerFactory {
 public:
    // Null, with an error, for an actor that is neither player nor monster.
    static std::shared_ptr<SkillManager> Create(Agent& agent);
};
