#pragma once

#include "engine/base/ref.h"
#include "tables/kinds/hit_effect.h"

class AgentMonster;
class AgentPlayer;
struct HitOutcome;

// One hit of the main player on a monster, where the client works out damage itself.
class CalCulateDamageTwo {
 public:
    CalCulateDamageTwo(const engine::Ref<AgentPlayer>& attackerPlayer,
                       const engine::Ref<AgentMonster>& beAttackerMonster, int dwSkillDamageID, int dwSkillIndex,
                       int skillLevel, ENUM_HIT_EFFECT attackHitEffect);

    // Shows the hit or the miss, and enters damage into the report that the bullet will send. True for damage.
    bool ShowHitUnit();

 private:
    void ShowKill();
    void ShowOutcome(const HitOutcome& outcome);
    void AddDicSkillDamage(const HitOutcome& outcome);

    engine::Ref<AgentPlayer> m_AttackerPlayer;
    engine::Ref<AgentMonster> m_BeAttackerMonster;
    int m_DwSkillDamageID;
    int m_DwSkillIndex;
    int m_SkillLevel;
    ENUM_HIT_EFFECT m_AttackHitEffect;
};
