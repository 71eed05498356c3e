#include "combat/damage/damage_formula.h"

#include <algorithm>
#include <limits>

#include "combat/damage/corrected_values.h"
#include "tables/find.h"
#include "tables/records/monster_info.h"
#include "tables/records/role_cultivate_info.h"
#include "tables/records/skill_data_damage.h"
#include "tables/records/table_define.h"
#include "world/monster_attribute.h"

namespace {

using Prop = ENUM_PROPTYPE;

enum DamageKind { Physical, Magic };

constexpr float LeastHitChance = 0.2f;
constexpr float MostCriticalChance = 0.7f;
constexpr float CriticalFactor = 1.5f, MostCriticalBonus = 2.5f;
// The lead in an element that gives half as much damage again.
constexpr float ElementScale = 300;

// A rating as a chance. The higher the level, the less it is worth.
float GetCalPercent(float rating, const BaseAttribute& owner) {
    float perLevel = float(Constant<int>(CTableDefine::TypeGradeCoefficient));
    float whole = float(Constant<int>(CTableDefine::TypeGradeConstant)) + rating + perLevel * owner.Level;
    return whole != 0 ? rating / whole : 0;
}

float HitChance(const HitInput& hit, const CorrectedValues& values) {
    float aim = values[Prop::EFFECTTYPE_AH_PERCENT_119] + GetCalPercent(values[Prop::EFFECTTYPE_AH_9], hit.Attacker);
    float dodge = hit.Monster.DhPercent + GetCalPercent(hit.Monster.Dh, hit.Monster);
    return std::max(aim + 1 - dodge, LeastHitChance);
}

float CriticalChance(const HitInput& hit, const CorrectedValues& values) {
    float chance = values[Prop::EFFECTTYPE_AC_PERCENT_75] + GetCalPercent(values[Prop::EFFECTTYPE_AC_7], hit.Attacker);
    return std::min(std::min(chance, 1.0f) - GetCalPercent(hit.Monster.Dc, hit.Monster), MostCriticalChance);
}

float GetElementProportion(const HitInput& hit, const CorrectedValues& values) {
    constexpr int FirstElement = 2;
    const BaseAttribute& monster = hit.Monster;
    const float resistances[] = {monster.IceAnt,  monster.FireAnt,  monster.ThunderAnt,
                                 monster.WindAnt, monster.LightAnt, monster.DarkAnt};
    int element = hit.Row.AttributeSwitch - FirstElement;
    if (element < 0 || element >= std::ssize(resistances)) return 0;
    float lead = values.ByFirstNumber(Prop(Prop::EFFECTTYPE_ICE_HURT_86 + element)) - resistances[element];
    return lead / (std::abs(lead) + ElementScale);
}

float GetGuardBreakDamage(const HitInput& hit, const CorrectedValues& values, float attack, float defence, float roll) {
    const SSkillDataDamage& row = hit.Row;
    float levelsGained = float(hit.SkillLevel) - 1;
    float ratio = row.AtkRatio + row.LvupAtkRatio * levelsGained;
    float flat = row.AtkAtt + row.LvupAtkAtt * levelsGained;
    float added =
        values[values.IsCorrected(Prop::EFFECTTYPE_ADD_DAMAGE_BY_PSN_109) ? Prop::EFFECTTYPE_ADD_DAMAGE_BY_PSN_109
                                                                          : Prop::EFFECTTYPE_ADD_DAMAGE_79];
    if (row.PtRevise) defence *= 1 - values[Prop::EFFECTTYPE_PT_13];
    return (added + 1 - hit.Monster.ReduceDamage) * (GetElementProportion(hit, values) + 1) * roll *
           (ratio * (attack - defence) + flat);
}

// Only this formula is in double precision. The damage falls off steeply as the guard grows.
int GetNoGuardBreakDamage(double coefficient, double baseNumber, double attack, double defence, double penetration) {
    constexpr int Most = std::numeric_limits<int>::max();
    double guard = defence * (1 - penetration);
    if (guard <= 0) return attack > 0 ? Most : 0;
    double share = attack / guard / (coefficient + 1);
    double damage = std::pow(baseNumber, share - 1) * attack * coefficient / (coefficient + 1);
    return damage > 0 ? int(std::min(std::ceil(damage), double(Most))) : 0;
}

float GetDamage(const HitInput& hit, const CorrectedValues& values, float roll) {
    bool isMagic = hit.Row.AttributeType == Magic;
    if (!isMagic && hit.Row.AttributeType != Physical) return 0;
    float attack = values[isMagic ? Prop::EFFECTTYPE_MAP_4 : Prop::EFFECTTYPE_AP_3];
    float defence = isMagic ? hit.Monster.Mdp : hit.Monster.Dp;
    float coefficient = Constant<float>(CTableDefine::TypeGuardBreakCoefficient);
    bool isGuardBreak = attack >= (coefficient + 1) * defence;
    if (isGuardBreak) return GetGuardBreakDamage(hit, values, attack, defence, roll);
    float penetration = isMagic || hit.Row.PtRevise ? values[Prop::EFFECTTYPE_PT_13] : 0;
    return float(GetNoGuardBreakDamage(coefficient, Constant<float>(CTableDefine::TypeGuardBreakBaseNumber), attack,
                                       defence, penetration));
}

}  // namespace

HitOutcome CalculateDamageByRole(const HitInput& hit, const DamageDice& roll) {
    CorrectedValues values(hit.Attacker, hit.Row, hit.SkillLevel);
    if (!hit.Row.AhRevise && HitChance(hit, values) < roll(0, 1)) return {};

    HitOutcome outcome;
    outcome.CriticalRoll = hit.Row.AcRevise ? 1 : roll(0, 1);
    outcome.IsCritical = hit.Row.AcRevise || CriticalChance(hit, values) >= outcome.CriticalRoll;
    outcome.DamageRoll = roll(hit.MinAtkrange, hit.MaxAtkrange);
    float damage = std::max(0.0f, GetDamage(hit, values, outcome.DamageRoll));
    if (outcome.IsCritical) damage *= CriticalFactor + std::min(values[Prop::EFFECTTYPE_CH_10], MostCriticalBonus);
    // The damage is shown as a whole number.
    outcome.Damage = std::min(std::max(0.0f, damage), float(std::numeric_limits<int>::max()));
    return outcome;
}

void GetMonsterAttribute(MonsterAttribute& monster) {
    if (monster.ServerSendMonAtt || !monster.MonsterInfo()) return;
    auto row = Row<RoleAttributeInfo>(monster.MonsterInfo()->AttributeId);
    if (!row) return;
    float levelsGained = float(std::max(monster.Level - 1, 0));
    monster.Dp = float(row->DpBasics) + levelsGained * row->DpGrow;
    monster.Mdp = float(row->MdpBasics) + levelsGained * row->MdpGrow;
    monster.Dh = float(row->DhBasics) + levelsGained * row->DhGrow;
    monster.Dc = float(row->DcBasics) + levelsGained * row->DcGrow;
    monster.IceAnt = float(row->IceDef);
    monster.FireAnt = float(row->FireDef);
    monster.ThunderAnt = float(row->ThunderDef);
    monster.WindAnt = float(row->WindDef);
    monster.LightAnt = float(row->LightDef);
    monster.DarkAnt = float(row->DarkDef);
}
