/*
 * Translates attribute ids into an effect type and one of its three values, and reads or writes
 * that value in the sheet's CLGEffectPropMng. GetFloat, SetFloat and Total go through MatchEffect
 * and its table. AddSkillSubEffect instead takes the effect type from a table row and passes it to
 * SetEffectProp, which files the contribution and recalculates. Everything reaches the values
 * through Effects, so the list must be present before any of them touches it.
 */
#include "combat/attributes/lg_person.h"

#include <algorithm>
#include <optional>

#include "core/logger.h"
#include "engine/base/integers.h"
#include "engine/base/ref.h"
#include "tables/find.h"
#include "tables/records/table_equip_attr_index.h"

namespace {

using Att = ENUM_LGS_PERSON_ATT_TYPE;
using Kind = SLGSubEffectData::Kind;

// Which value of which effect type an attribute stands for. A row holds up to the next one; from attribute to
// attribute the effect type rises by one, unless all share it.
struct AttrToEffectMatchInfo {
    Att First;
    int EffectType;
    Kind Value;
    bool Shared = false;
};

// Rows must stay in rising order of First, because MatchEffect finds them by binary search. A new
// row also ends the range of the row before it, so attributes that used to fall under that one
// change their meaning.
constexpr AttrToEffectMatchInfo PERSON_ATT_EFFECT_TYPE[] = {
    {Att::szLG_ATT_HP_BASICS, 1, Kind::Base},
    {Att::szLG_ATT_HP_BASICS0, 1, Kind::Added},
    {Att::szLG_ATT_HP_RCU, 16, Kind::Base},
    {Att::szLG_ATT_HP_RCU0, 16, Kind::Added},
    {Att::szLG_ATT_MP_RCU, 17, Kind::Base},
    {Att::szLG_ATT_MP_RCU0, 17, Kind::Added, true},
    {Att::szLG_ATT_AMAG, 18, Kind::Base},
    {Att::szLG_ATT_AMAG0, 18, Kind::Added},
    {Att::szLG_ATT_MAUL_RATE, 19, Kind::Base},
    {Att::szLG_ATT_MAUL_RATE0, 19, Kind::Added},
    {Att::szLG_ATT_MAUL_HURT, 20, Kind::Base},
    {Att::szLG_ATT_MAUL_HURT0, 20, Kind::Added},
    {Att::szLG_ATT_MAUL_ANT, 21, Kind::Base},
    {Att::szLG_ATT_MAUL_ANT0, 21, Kind::Added},
    {Att::szLG_ATT_RATE_FRZ, 25, Kind::Base},
    {Att::szLG_ATT_PERSON_BEATDOWN_PER0, 31, Kind::Added},
    {Att::szLG_ATT_REDUCEHITDOWNRATE, 32, Kind::Base},
    {Att::szLG_ATT_REDUCEHITDOWNRATE0, 32, Kind::Added},
    {Att::szLG_ATT_PERSON_BEATBACK_PER, 33, Kind::Base},
    {Att::szLG_ATT_PERSON_BEATBACK_PER0, 33, Kind::Added},
    {Att::szLG_ATT_REDUCEHITBACKRATE, 34, Kind::Base},
    {Att::szLG_ATT_REDUCEHITBACKRATE0, 34, Kind::Added},
    {Att::szLG_ATT_FIGHT_SPEED, 41, Kind::Base},
    {Att::szLG_ATT_FIGHT_SPEED0, 41, Kind::Added},
    {Att::szLG_ATT_SPEED, 42, Kind::Base},
    {Att::szLG_ATT_SPEED0, 42, Kind::Added},
    {Att::szLG_ATT_SIGHT, 121, Kind::Base},
    {Att::szLG_ATT_SIGHT0, 121, Kind::Added},
    {Att::szLG_ATT_SUCKBLOOD, 45, Kind::Added},
    {Att::szLG_ATT_HIDE_LEVEL, 57, Kind::Base},
    {Att::szLG_ATT_HIDE_LEVEL0, 57, Kind::Added},
    {Att::szLG_ATT_ANTI_HIDE_LEVEL, 58, Kind::Base},
    {Att::szLG_ATT_ANTI_HIDE_LEVEL0, 58, Kind::Added},
    {Att::szLG_ATT_HP_BASICS_SECONDARY, 1, Kind::Second},
    {Att::szLG_ATT_AC_PERCENT_BASICS, 75, Kind::Base},
    {Att::szLG_ATT_AC_PERCENT_BASICS0, 75, Kind::Added},
    {Att::szLG_ATT_ICE_HURT_BASICS0, 86, Kind::Added},
    {Att::szLG_ATT_ICE_ANT_BASICS0, 80, Kind::Added},
    {Att::szLG_ATT_AC_PERCENT_BASICSSECONDARY, 75, Kind::Second},
    {Att::szLG_ATT_ICE_HURT_BASICSSECONDARY, 86, Kind::Second},
    {Att::szLG_ATT_ICE_ANT_BASICSSECONDARY, 80, Kind::Second},
    {Att::szLG_ATT_ADD_DAMAGE_BY_PSN_BASICS, 109, Kind::Base},
    {Att::szLG_ATT_ADD_DAMAGE_BY_PSN_BASICS0, 109, Kind::Added},
    {Att::szLG_ATT_ADD_DAMAGE_BY_PSN_BASICSSECONDARY, 109, Kind::Second},
    {Att::szLG_ATT_AH_PERCENT_BASICS, 119, Kind::Base},
    {Att::szLG_ATT_AH_PERCENT_BASICS0, 119, Kind::Added},
    {Att::szLG_ATT_AH_PERCENT_BASICSSECONDARY, 119, Kind::Second},
    {Att::szLG_ATT_DC_PERCENT_BASICS, 117, Kind::Base},
    {Att::szLG_ATT_DC_PERCENT_BASICS0, 117, Kind::Added},
    {Att::szLG_ATT_DC_PERCENT_BASICSSECONDARY, 117, Kind::Second},
};

// What MatchEffect answers: the key into the effect values, and which of the three values to use
// there.
struct EffectValue {
    uint16_t Type;
    Kind Value;
};

std::optional<EffectValue> MatchEffect(int attribute) {
    // Beyond this range there may be no row to step back to, and the last row would otherwise take
    // in every higher id.
    if (attribute < Att::LG_PERSON_ATT_EFFECT_BEGIN || attribute >= Att::LG_PERSON_ATT_EFFECT_END) return std::nullopt;
    // The search finds the first row that begins after the attribute, so the row before it is the
    // one that holds it. For the last row the search gives the end of the table, and stepping back
    // still works.
    const auto& row =
        std::ranges::upper_bound(PERSON_ATT_EFFECT_TYPE, Att(attribute), {}, &AttrToEffectMatchInfo::First)[-1];
    // An attribute three past szLG_ATT_HP_BASICS, if it comes before szLG_ATT_HP_BASICS0, gives
    // effect type 1 + 3 = 4. In a shared row the distance does not count, and the row's own effect
    // type is used.
    return EffectValue{uint16_t(row.EffectType + (row.Shared ? 0 : attribute - row.First)), row.Value};
}

}  // namespace

// The parameter is an attribute id, not an effect type; MatchEffect makes the one into the other.
float CLGPerson::GetFloat(uint16_t wEffectType) const {
    auto effect = MatchEffect(wEffectType);
    return effect ? Effects().GetPropValue(effect->Type, effect->Value) : 0;
}

void CLGPerson::SetFloat(uint16_t wEffectType, float fValue) {
    // A base value recalculates the added ones. An added value holds only until the next
    // calculation, which takes it from the first tier again.
    if (auto effect = MatchEffect(wEffectType)) Effects().ChangeAttValue(effect->Type, effect->Value, fValue);
}

float CLGPerson::Total(Att attribute) const {
    // The match is not checked, so the attribute must lie in the effect range. Only its effect
    // type is used: the three values are read by kind, and a base of 100 with 90 and 28 added
    // gives 218.
    uint16_t type = MatchEffect(attribute)->Type;
    return Effects().GetPropValue(type, Kind::Base) + Effects().GetPropValue(type, Kind::Added) +
           Effects().GetPropValue(type, Kind::Second);
}

void CLGPerson::AddSkillSubEffect(int nEffectID, float fEffectValue, float fFinalValueRatio) {
    // Effect types above this one are no attributes.
    constexpr int LastEffectType = 300;
    auto row = RowOrEmpty<CTableEquipAttrIndex>(nEffectID);
    if (row->EffectTypeID > LastEffectType) return;
    // The product is cut to a whole number before the row converts it: 15 at a ratio of 0.5 goes
    // in as 7.
    float value = row->CalculateEffectValue(engine::ToInt32(fEffectValue * fFinalValueRatio));
    SetEffectProp(uint16_t(row->EffectTypeID), value, row->FormulaType, Kind::Added);
}

void CLGPerson::SetEffectProp(uint16_t wEffectNob, float fDesValue, uint8_t yType, uint8_t yBaseType) {
    constexpr float FactorLimit = 10, Negligible = 0.00001f;
    // Refuses a factor of 10 or more and leaves the sheet as it was. Only Multiplying is limited,
    // not MultiplyingBase.
    if (yType == SLGSubEffectData::Multiplying && fDesValue >= FactorLimit)
        return Logger::LogError("附加属性最大倍数超限");
    // Dropped before anything is written, so no entry is created for the type. It also means that
    // a base cannot be set to 0 here, only through SetFloat.
    if (std::abs(fDesValue) < Negligible) return;
    if (yBaseType == Kind::Base)
        Effects().ChangeAttValue(wEffectNob, Kind::Base, fDesValue);
    else
        Effects().ChangeAddValue(wEffectNob, yType, yBaseType, fDesValue);
    // Needed because ChangeAddValue only gathers Adding and Multiplying contributions, which would
    // otherwise not show in GetPropValue.
    Effects().CalcPropValue(wEffectNob);
}

// The values sit behind a shared pointer, so const readers get a changeable list, and a copied
// CLGPerson shares it with the one it was copied from.
CLGEffectPropMng& CLGPerson::Effects() const {
    return engine::Need(m_sEffectPropList);
}
