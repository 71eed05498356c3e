#pragma once

#include <memory>

#include "combat/skills/skill_index_player.h"
#include "engine/base/ref.h"
#include "engine/maths/vectors.h"
#include "tables/kinds/skill_type.h"

class CCTOSSkillChangeDir;
class CSkillDamageZone;
struct CSkillScope;
struct SSkillDate;
struct SSkillMain;

// The target that a skill needs: none; the result of its own search, if any; the nearest enemy; the weakest friend.
NAMED_ENUM(NeedTargetType, NTT_One = 1, NTT_Two, NTT_Three, NTT_Four);

// One skill of an actor's skill book: its rows, its timers in game time, and where it is aimed this time.
class Skill {
 public:
    Skill(int skillId, int skillLv, int skillRuneIndex, int skillIndex, SkillIndexPlayer eIndex);

    // The sub-skill is what the skill plays: the one of a rune, or one that the server names.
    void SetSubSkill(const SSkillMain& skillMain, int skillRuneIndex);
    void SetSubSkill(int subSkillId);

    // Starts the cooldowns. For all but the last step of the combo this also opens the window in which the next step
    // may be asked for: from a share of the public time until a delay after its end.
    void StartCooldown(float fDelayTime, float fRatioTime);
    // True: the combo flag tells whether the window is open. False: an open window clears it.
    void SetCommonAttackLastFire(bool bStateUpdate);
    // The skill is over: its aim is forgotten, and the public cooldown ends.
    void ClearData();
    void EndPublicCooldown();
    void ForgetAim();
    // Goes on with a cooldown that an earlier object of this skill has begun.
    void SetCooldownEndTime(float time) { m_NextTime = time; }

    bool IsCooldown() const;
    // Whether the cooldown that all skills share still runs.
    bool IsPublicdown() const;
    float GetCooldownEndTime() const { return m_NextTime; }
    float GetCooldownTime() const;
    float GetPublicTime() const;

    // Whether the skill is a step of the combo.
    bool IsCommonAttack() const;
    // Whether the skill carries the caster forward or back.
    bool IsMoveSkill() const;
    // -1 for a skill that carries the caster back, else 1.
    int GetMoveDir() const;
    // Whether the skill always carries the caster the whole way of its row: a roll, or a jump back.
    bool IsWholeWay() const;
    // Whether the caster can walk while the skill plays.
    bool IsAttackMove() const;
    bool NeedTarget() const;
    ::NeedTargetType NeedTargetType() const;
    // Whether the player aims the skill with a zone on the ground.
    bool IsManualAutoZoneSkill() const;
    // 1 for a zone that points somewhere, 2 for one that lies somewhere, 0 for none.
    uint8_t GetSkillDamageZoneType() const;
    // Whether the chosen aim covers a place, for a caster who stands at another.
    bool IsAimedAt(const engine::Vector3& place, const engine::Vector3& caster) const;
    // Whether the creature that the skill summons is in the scene.
    bool IsNumenBySkill() const;

    int SkillId;
    int SkillLv;
    int SkillRuneIndex;
    // The skill's place in the owner's list.
    int SkillIndex;
    // The skill's rows; each is null where the tables lack it.
    std::shared_ptr<SSkillMain> SkillMain;
    std::shared_ptr<SSkillDate> SkillDate;
    std::shared_ptr<CSkillScope> SkillScope;
    ::SkillType SkillType = ST_None;
    SkillIndexPlayer ESkillIndexPlayer;
    std::shared_ptr<CCTOSSkillChangeDir> PlayerSkillChangeDir;
    // The combo flag: the next step may follow this one.
    bool CommonAttackLastFire = false;
    // The player had chosen an enemy himself, outside automatic fighting, when he last used the skill's button.
    bool SkillBreakSelectMonster = false;
    // False for the companions that the book adds.
    bool IsRealSkill = true;

    // The aim.
    engine::Vector3 VecManualSelectPosition;
    engine::Vector3 VecRorationEulerAngles;
    // Whether the player's drag or the server has chosen the point.
    bool ManualSelectPosition = false;
    float MoveDistance = 0;
    engine::Ref<CSkillDamageZone> SkillDamageZone;

 private:
    bool LeadsToNextStep() const;

    float m_NextTime = 0;
    float m_PublicTime = 0;
    float m_fLastAttackTimeStart = 0, m_fLastAttackTimeEnd = 0;
};
