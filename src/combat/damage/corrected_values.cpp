#include "combat/damage/corrected_values.h"

#include <algorithm>

#include "tables/find.h"
#include "tables/records/skill_data_damage.h"
#include "tables/records/table_equip_attr_index.h"
#include "world/base_attribute.h"

namespace {

struct Property {
    ENUM_PROPTYPE Type;
    int SecondNumber;
    float BaseAttribute::*Value;
};

constexpr Property Properties[] = {
    {ENUM_PROPTYPE::EFFECTTYPE_HP_1, 1, &BaseAttribute::Health},
    {ENUM_PROPTYPE::EFFECTTYPE_MP_2, 2, &BaseAttribute::Mp},
    {ENUM_PROPTYPE::EFFECTTYPE_AP_3, 62, &BaseAttribute::Ap},
    {ENUM_PROPTYPE::EFFECTTYPE_MAP_4, 63, &BaseAttribute::Map},
    {ENUM_PROPTYPE::EFFECTTYPE_DP_5, 64, &BaseAttribute::Dp},
    {ENUM_PROPTYPE::EFFECTTYPE_MDP_6, 65, &BaseAttribute::Mdp},
    {ENUM_PROPTYPE::EFFECTTYPE_AC_7, 66, &BaseAttribute::Ac},
    {ENUM_PROPTYPE::EFFECTTYPE_DH_8, 67, &BaseAttribute::Dh},
    {ENUM_PROPTYPE::EFFECTTYPE_AH_9, 68, &BaseAttribute::Ah},
    {ENUM_PROPTYPE::EFFECTTYPE_CH_10, 69, &BaseAttribute::Ch},
    {ENUM_PROPTYPE::EFFECTTYPE_DC_11, 70, &BaseAttribute::Dc},
    {ENUM_PROPTYPE::EFFECTTYPE_SB_12, 71, &BaseAttribute::Sb},
    {ENUM_PROPTYPE::EFFECTTYPE_PT_13, 72, &BaseAttribute::Pt},
    {ENUM_PROPTYPE::EFFECTTYPE_AS_14, 73, &BaseAttribute::As},
    {ENUM_PROPTYPE::EFFECTTYPE_MS_15, 74, &BaseAttribute::Speed},
    {ENUM_PROPTYPE::EFFECTTYPE_AC_PERCENT_75, 92, &BaseAttribute::AcPercent},
    {ENUM_PROPTYPE::EFFECTTYPE_ADD_DAMAGE_79, 96, &BaseAttribute::AddDamage},
    {ENUM_PROPTYPE::EFFECTTYPE_ICE_HURT_86, 103, &BaseAttribute::IceHurt},
    {ENUM_PROPTYPE::EFFECTTYPE_FIRE_HURT_87, 104, &BaseAttribute::FireHurt},
    {ENUM_PROPTYPE::EFFECTTYPE_THUNDER_HURT_88, 105, &BaseAttribute::ThunderHurt},
    {ENUM_PROPTYPE::EFFECTTYPE_WIND_HURT_89, 106, &BaseAttribute::WindHurt},
    {ENUM_PROPTYPE::EFFECTTYPE_LIGHT_HURT_90, 107, &BaseAttribute::LightHurt},
    {ENUM_PROPTYPE::EFFECTTYPE_DARK_HURT_91, 108, &BaseAttribute::DarkHurt},
    {ENUM_PROPTYPE::EFFECTTYPE_ADD_DAMAGE_BY_PSN_109, 110, &BaseAttribute::AddDamageByPsn},
    {ENUM_PROPTYPE::EFFECTTYPE_AH_PERCENT_119, 120, &BaseAttribute::FAhPercentBaseSum},
};

// Finds a property by either number; null for a property that damage does not depend on.
const Property* FindProperty(int number) {
    auto found = std::ranges::find_if(
        Properties, [number](const Property& one) { return one.Type == number || one.SecondNumber == number; });
    return found == std::end(Properties) ? nullptr : found;
}

float GetBaseValue(const BaseAttribute& attacker, int number) {
    return attacker.*FindProperty(number)->Value;
}

// One correction of a row: the attribute, its amount, and what each level adds to that.
struct BulletEveryCorrectAttribute {
    int AttAttribute;
    float AttValue, AttLvUpValue;
};

// All corrections of one property. Amounts add up, and are scaled by the ratio of the last attribute among them.
struct BulletCorrectAttribute {
    struct Sum {
        bool Used = false;
        float Ratio = 0, Value = 0, LvUpValue = 0;
    };

    void Add(const CTableEquipAttrIndex& index, const BulletEveryCorrectAttribute& correction) {
        if (!index.IsUseAdd() && !index.IsUseMulti()) return;
        Sum& sum = index.IsUseAdd() ? Added : Multiplied;
        sum = {true, index.Ratio, sum.Value + correction.AttValue, sum.LvUpValue + correction.AttLvUpValue};
    }

    float Apply(float value, float levelsGained) const {
        if (Added.Used) value = value + Added.Ratio * Added.Value + levelsGained * Added.LvUpValue * Added.Ratio;
        if (!Multiplied.Used) return value;
        const Sum& sum = Multiplied;
        return (sum.Ratio * sum.Value + 1 + levelsGained * sum.LvUpValue * sum.Ratio) * value;
    }

    Sum Added, Multiplied;
};

std::map<int, BulletCorrectAttribute> GetBulletCorrectValue(const SSkillDataDamage& row) {
    const BulletEveryCorrectAttribute corrections[] = {{row.Attribute1Att, row.Value1Att, row.LvUpValue1Att},
                                                       {row.Attribute2Att, row.Value2Att, row.LvUpValue2Att},
                                                       {row.Attribute3Att, row.Value3Att, row.LvUpValue3Att},
                                                       {row.Attribute4Att, row.Value4Att, row.LvUpValue4Att},
                                                       {row.Attribute5Att, row.Value5Att, row.LvUpValue5Att}};
    std::map<int, BulletCorrectAttribute> merged;
    for (const auto& correction : corrections) {
        auto index = RowOrEmpty<CTableEquipAttrIndex>(correction.AttAttribute);
        if (FindProperty(index->EffectTypeID)) merged[index->EffectTypeID].Add(*index, correction);
    }
    return merged;
}

}  // namespace

CorrectedValues::CorrectedValues(const BaseAttribute& attacker, const SSkillDataDamage& row, int skillLevel)
    : m_Attacker(attacker) {
    float levelsGained = skillLevel > 1 ? float(skillLevel - 1) : 0;
    for (const auto& [number, correction] : GetBulletCorrectValue(row))
        m_Values[number] = correction.Apply(GetBaseValue(attacker, number), levelsGained);
}

bool CorrectedValues::IsCorrected(ENUM_PROPTYPE type) const {
    return m_Values.contains(type) || m_Values.contains(FindProperty(type)->SecondNumber);
}

float CorrectedValues::operator[](ENUM_PROPTYPE type) const {
    auto second = m_Values.find(FindProperty(type)->SecondNumber);
    return m_Values.contains(type) || second == m_Values.end() ? ByFirstNumber(type) : second->second;
}

float CorrectedValues::ByFirstNumber(ENUM_PROPTYPE type) const {
    auto first = m_Values.find(type);
    return first == m_Values.end() ? GetBaseValue(m_Attacker, type) : first->second;
}
