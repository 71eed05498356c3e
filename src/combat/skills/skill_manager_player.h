#pragma once

#include <map>

#include "combat/skills/skill_manager.h"
#include "effects/effect_slot.h"

class CAutoFightManager;

// A player's skill book. For the main player it runs the combo of the common attack, up to four skills that follow
// each other while the button is held or pressed in time, and owns the aim zones. Other players play what the server
// names.
class SkillManagerPlayer final : public SkillManager {
 public:
    using SkillManager::SkillManager;

    void SetUsableSkillList(Skills& skillList) override;
    bool IsAskedToFight() const override;
    std::shared_ptr<Skill> GetNextCommonSkill() override { return GetSkill(GetNextCommonAttackIndex()); }
    // The current skill is over; it is broken when its target has died. Decides whether the fight goes on.
    void SetSkillEnd(bool bBreakState) override;
    // Back to the combo's first step.
    void SetDefaultCommomAttack() override;
    // False for a skill that needs a living friend within reach and has none. With bTip the player is told why.
    bool IsUseMustExistTargetSkill(const Ref<Agent>& target, int CurrentSkillID, bool bTip) override;
    void SetFastFlySkillEnd();

    // Asks for the effects of all zones, which then wait hidden.
    void InitDamageAllEffect() override;
    // The skill of a button, and whom it would be used on.
    void SetCurrentClickSkill(int skillId, Ref<Agent>& target, std::shared_ptr<Skill>& currentSkill) override;
    // Shows the zone that fits the skill; null when there is none.
    Ref<CSkillDamageZone> InitCurrentDamageZone(const std::shared_ptr<Skill>& currentSkill, bool bRed,
                                                const Vector3& vecdir, float fRatio) override;
    // Turns the player to the current skill's aim, or to its target.
    void UpdateDirection() override;

 private:
    void SetMainPlayerOtherSkill(Skills& skillList);
    void SetMainPlayerCommonAttack(Skills& skillList);
    // Whether the skill started last still holds all others back. The text reports a skill that is not in the list.
    bool IsLastSkillPlaying(const std::string& missingText) const;
    std::shared_ptr<Skill> HistorySkill() const;

    bool IsFireCommonAttack() const;
    void SetCommonAttackIndex();
    int GetNextCommonAttackIndex();
    void SetCommonAttackMaxIndex();

    void EndOtherSkill();
    void EndComboStep(bool broken);
    void SetCommomAttackEnd(bool bBreakState);
    void SetSkillToMaunalSelect();
    void BreakCommonAttack(bool byCommonAttack);
    // Null for all but the main player.
    Ref<CAutoFightManager> AutoFight() const;

    static EDamageZoneType GetDamageZoneType(const Skill& skill, bool bRed);
    static int GetEffectID(EDamageZoneType eType);
    void InitDamageEffect(EDamageZoneType eType);
    void RemoveZones() override;

    struct AimZone {
        EffectSlot Effect{this};
        // The zone's component on the effect, once the effect is there.
        Ref<CSkillDamageZone> Zone;
    };
    std::map<EDamageZoneType, AimZone> m_Zones;
};
