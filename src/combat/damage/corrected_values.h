#pragma once

#include <map>

#include "engine/base/enum_names.h"

class BaseAttribute;
struct SSkillDataDamage;

// The kinds of a character's properties, as far as damage depends on them. Most have two numbers.
NAMED_ENUM(ENUM_PROPTYPE, EFFECTTYPE_HP_1 = 1, EFFECTTYPE_MP_2, EFFECTTYPE_AP_3, EFFECTTYPE_MAP_4, EFFECTTYPE_DP_5,
           EFFECTTYPE_MDP_6, EFFECTTYPE_AC_7, EFFECTTYPE_DH_8, EFFECTTYPE_AH_9, EFFECTTYPE_CH_10, EFFECTTYPE_DC_11,
           EFFECTTYPE_SB_12, EFFECTTYPE_PT_13, EFFECTTYPE_AS_14, EFFECTTYPE_MS_15, EFFECTTYPE_AC_PERCENT_75 = 75,
           EFFECTTYPE_ADD_DAMAGE_79 = 79, EFFECTTYPE_ICE_HURT_86 = 86, EFFECTTYPE_FIRE_HURT_87,
           EFFECTTYPE_THUNDER_HURT_88, EFFECTTYPE_WIND_HURT_89, EFFECTTYPE_LIGHT_HURT_90, EFFECTTYPE_DARK_HURT_91,
           EFFECTTYPE_ADD_DAMAGE_BY_PSN_109 = 109, EFFECTTYPE_AH_PERCENT_119 = 119);

// An attacker's properties as they count for one hit: a row of damage corrects up to five of them, by amounts that
// grow with the skill's level.
class CorrectedValues {
 public:
    CorrectedValues(const BaseAttribute& attacker, const SSkillDataDamage& row, int skillLevel);

    // Whether the row corrects the property, under either of its numbers.
    bool IsCorrected(ENUM_PROPTYPE type) const;
    // The corrected value, by the first number before the second; the attacker's own where the row corrects none.
    float operator[](ENUM_PROPTYPE type) const;
    // The property's value, where only a correction under its first number counts.
    float ByFirstNumber(ENUM_PROPTYPE type) const;

 private:
    const BaseAttribute& m_Attacker;
    std::map<int, float> m_Values;
};
