#pragma once

#include <cstdint>
#include <unordered_map>

// The value of one effect type: a base, and what two tiers of contributions add to it.
struct SLGSubEffectData {
    // Which of the three values is meant, or which tier leads to it.
    enum Kind : uint8_t { Added, Base, Second };
    // How a contribution counts, as in the attribute index.
    enum Formula : uint8_t { Adding, Multiplying, MultiplyingBase };
    struct Tier {
        float Add = 0, Multi = 0, BaseMulti = 0;
    };

    // Works out both added values from the base and the tiers.
    void CalcPropValue();

    float m_fBaseValue = 0;
    float m_fAddValue = 0;
    float m_fAddValueSecond = 0;
    Tier FirstTier, SecondTier;
};

// The values of an attribute sheet, by effect type. A value that was never written reads as 0.
class CLGEffectPropMng {
 public:
    void Clear() { m_cEffectValueList.clear(); }
    // Drops all but the base values, and the types without a base value.
    void InitPropValue();
    int GetEffectValueListSize() const { return int(m_cEffectValueList.size()); }

    // A contribution by its formula, to the tier that yBaseType names.
    void ChangeAddValue(uint16_t wEffectType, uint8_t yType, uint8_t yBaseType, float fProp);
    // Writes the base, the added value, or what the second tier adds.
    void ChangeAttValue(uint16_t wEffectType, uint8_t yBaseType, float fProp);
    void CalcPropValue(uint16_t wEffectType);

    float GetPropValue(uint16_t wEffectType, uint8_t yIsBase) const;
    // What the first tier would add to another base.
    float CalcPropValue(uint16_t wEffectType, float fBaseValue);
    // The first tier's sum of adding or of multiplying contributions.
    float GetPropValueByHowManyLayers(uint16_t wEffectType, bool bIsAdd, int nMaxLayer) const;

 private:
    const SLGSubEffectData* Find(uint16_t type) const;

    std::unordered_map<uint16_t, SLGSubEffectData> m_cEffectValueList;
};
