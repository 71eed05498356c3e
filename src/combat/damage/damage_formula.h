// What a hit does, worked out as the server does it: in the order written, and all but one formula in single precision.
#pragma once

#include <functional>

class BaseAttribute;
class MonsterAttribute;
struct SSkillDataDamage;

struct HitOutcome {
    // 0 for a miss.
    float Damage = 0;
    bool IsCritical = false;
    float CriticalRoll = 0, DamageRoll = 0;
};

struct HitInput {
    const BaseAttribute& Attacker;
    const BaseAttribute& Monster;
    const SSkillDataDamage& Row;
    int SkillLevel;
    // The bounds of the attacker's damage roll.
    float MinAtkrange, MaxAtkrange;
};

// Draws a number between two others.
using DamageDice = std::function<float(float, float)>;

// Rolls for the hit, for a critical hit and for the damage, in that order; a test that the row skips draws nothing.
HitOutcome CalculateDamageByRole(const HitInput& hit, const DamageDice& roll);

// Fills the defence of a monster from the tables, unless the server has sent it.
void GetMonsterAttribute(MonsterAttribute& monster);
