/*
 * Keeps a base value for each effect type, along with what two tiers of contributions add to it.
 * Contributions gather in the tiers, and SLGSubEffectData::CalcPropValue turns base and tiers into
 * the two stored added values that GetPropValue hands out. Setting the base or adding a base
 * multiplier recalculates at once, while other tier changes show only after the next
 * CalcPropValue.
 */
#include "combat/attributes/lg_effect_prop_mng.h"

#include <cmath>

void SLGSubEffectData::CalcPropValue() {
    float base = m_fBaseValue;
    const Tier &first = FirstTier, &second = SecondTier;
    // Base 100 with a first tier of Add 20, Multi 0.5 and BaseMulti 0.1 gives 10 + 120 * 1.5 =
    // 190, so the first tier adds 90.
    float withFirst = base * first.BaseMulti + (base + first.Add) * (1 + first.Multi);
    // The tiers are summed before multiplying, so the second tier is credited with the cross terms
    // too. Add 10 and Multi 0.1 on top of the example above give 10 + 130 * 1.6 = 218, of which 28
    // is the second tier's.
    float withBoth = base * (first.BaseMulti + second.BaseMulti) +
                     (base + first.Add + second.Add) * (1 + first.Multi + second.Multi);
    m_fAddValue = withFirst - base;
    m_fAddValueSecond = withBoth - withFirst;
}

void CLGEffectPropMng::InitPropValue() {
    std::erase_if(m_cEffectValueList, [](const auto& entry) { return std::abs(entry.second.m_fBaseValue) < 0.001f; });
    for (auto& [type, data] : m_cEffectValueList) {
        float base = data.m_fBaseValue;
        // Zeroes both tiers and both added values, which is why the base is saved before and put
        // back after.
        data = {};
        data.m_fBaseValue = base;
    }
}

void CLGEffectPropMng::ChangeAddValue(uint16_t wEffectType, uint8_t yType, uint8_t yBaseType, float fProp) {
    SLGSubEffectData& data = m_cEffectValueList[wEffectType];
    if (yBaseType == SLGSubEffectData::Added || yBaseType == SLGSubEffectData::Second) {
        auto& tier = yBaseType == SLGSubEffectData::Added ? data.FirstTier : data.SecondTier;
        if (yType == SLGSubEffectData::Adding) tier.Add += fProp;
        if (yType == SLGSubEffectData::Multiplying) tier.Multi += fProp;
        if (yType == SLGSubEffectData::MultiplyingBase) tier.BaseMulti += fProp;
    }
    if (yType == SLGSubEffectData::MultiplyingBase) data.CalcPropValue();
}

void CLGEffectPropMng::ChangeAttValue(uint16_t wEffectType, uint8_t yBaseType, float fProp) {
    SLGSubEffectData& data = m_cEffectValueList[wEffectType];
    if (yBaseType == SLGSubEffectData::Base) {
        data.m_fBaseValue = fProp;
        data.CalcPropValue();
    } else if (yBaseType == SLGSubEffectData::Second) {
        // Replaces the second tier's Add rather than adding to it.
        data.SecondTier.Add = fProp;
    } else {
        // Bypasses the first tier, so the next CalcPropValue overwrites this with what the tier
        // yields.
        data.m_fAddValue = fProp;
    }
}

void CLGEffectPropMng::CalcPropValue(uint16_t wEffectType) {
    // Asks Find first because operator[] would create an entry and so raise
    // GetEffectValueListSize.
    if (Find(wEffectType)) m_cEffectValueList[wEffectType].CalcPropValue();
}

float CLGEffectPropMng::GetPropValue(uint16_t wEffectType, uint8_t yIsBase) const {
    const SLGSubEffectData* data = Find(wEffectType);
    if (!data) return 0;
    if (yIsBase == SLGSubEffectData::Base) return data->m_fBaseValue;
    return yIsBase == SLGSubEffectData::Second ? data->m_fAddValueSecond : data->m_fAddValue;
}

float CLGEffectPropMng::CalcPropValue(uint16_t wEffectType, float fBaseValue) {
    const SLGSubEffectData* data = Find(wEffectType);
    if (!data) return 0;
    const auto& tier = data->FirstTier;
    // Multi raises the base multiplier's share here as well: Add 20, Multi 0.5 and BaseMulti 0.1
    // on base 100 give (20 + 110) * 1.5 - 100 = 95. Nothing is stored.
    return (tier.Add + (tier.BaseMulti + 1) * fBaseValue) * (tier.Multi + 1) - fBaseValue;
}

float CLGEffectPropMng::GetPropValueByHowManyLayers(uint16_t wEffectType, bool bIsAdd, int /*nMaxLayer*/) const {
    const SLGSubEffectData* data = Find(wEffectType);
    if (!data) return 0;
    return bIsAdd ? data->FirstTier.Add : data->FirstTier.Multi;
}

const SLGSubEffectData* CLGEffectPropMng::Find(uint16_t type) const {
    auto found = m_cEffectValueList.find(type);
    return found == m_cEffectValueList.end() ? nullptr : &found->second;
}
