#pragma once

#include <memory>

#include "combat/attributes/lg_effect_prop_mng.h"
#include "combat/attributes/person_att_type.h"

// A sheet of a character's attributes that the scripts fill and read, mostly to learn the combat power of some
// equipment. No actor knows of it.
class CLGPerson {
    using Att = ENUM_LGS_PERSON_ATT_TYPE;

 public:
    void Clear() { *this = {}; }

    // Read and write an attribute by its id. An unknown attribute reads as 0 and is not written. A secondary value that
    // is written shows only when the attribute is next worked out.
    float GetFloat(uint16_t wEffectType) const;
    void SetFloat(uint16_t wEffectType, float fValue);
    // Applies a row of the attribute index, with the whole part of value times ratio.
    void AddSkillSubEffect(int nEffectID, float fEffectValue, float fFinalValueRatio);
    // Adds to an effect type: see CLGEffectPropMng::ChangeAddValue. The tier of base values sets the base instead.
    void SetEffectProp(uint16_t wEffectNob, float fDesValue, uint8_t yType, uint8_t yBaseType);

    // The worth of all attributes at the sheet's level.
    float CalcFightAbility() const;

    // Base, added and secondary value together.
    float GetMaxHp() const { return Total(Att::szLG_ATT_HP_BASICS); }
    float GetMaxMp() const { return Total(Att::szLG_ATT_MP_BASICS); }
    float GetAp() const { return Total(Att::szLG_ATT_AP_BASICS); }
    float GetMap() const { return Total(Att::szLG_ATT_MAP_BASICS); }
    float GetDp() const { return Total(Att::szLG_ATT_DP_BASICS); }
    float GetMdp() const { return Total(Att::szLG_ATT_MDP_BASICS); }
    float GetAc() const { return Total(Att::szLG_ATT_AC_BASICS); }
    float GetDh() const { return Total(Att::szLG_ATT_DH_BASICS); }
    float GetAh() const { return Total(Att::szLG_ATT_AH_BASICS); }
    float GetCh() const { return Total(Att::szLG_ATT_CH_BASICS); }
    float GetDc() const { return Total(Att::szLG_ATT_DC_BASICS); }
    float GetSb() const { return Total(Att::szLG_ATT_SB_BASICS); }
    float GetPt() const { return Total(Att::szLG_ATT_PT_BASICS); }
    float GetAs() const { return Total(Att::szLG_ATT_AS_BASICS); }
    float GetMs() const { return Total(Att::szLG_ATT_MS_BASICS); }
    float GetAcPercent() const { return Total(Att::szLG_ATT_AC_PERCENT_BASICS); }
    float GetDhPercent() const { return Total(Att::szLG_ATT_DH_PERCENT_BASICS); }
    float GetFeedBack() const { return Total(Att::szLG_ATT_FEEDBACK_BASICS); }
    float GetReduceDamage() const { return Total(Att::szLG_ATT_REDUCE_DAMAGE_BASICS); }
    float GetAddDamage() const { return Total(Att::szLG_ATT_ADD_DAMAGE_BASICS); }
    float GetIceAnt() const { return Total(Att::szLG_ATT_ICE_ANT_BASICS); }
    float GetFireAnt() const { return Total(Att::szLG_ATT_FIRE_ANT_BASICS); }
    float GetThunderAnt() const { return Total(Att::szLG_ATT_THUNDER_ANT_BASICS); }
    float GetWindAnt() const { return Total(Att::szLG_ATT_WIND_ANT_BASICS); }
    float GetLightAnt() const { return Total(Att::szLG_ATT_LIGHT_ANT_BASICS); }
    float GetDarkAnt() const { return Total(Att::szLG_ATT_DARK_ANT_BASICS); }
    float GetIceHurt() const { return Total(Att::szLG_ATT_ICE_HURT_BASICS); }
    float GetFireHurt() const { return Total(Att::szLG_ATT_FIRE_HURT_BASICS); }
    float GetThunderHurt() const { return Total(Att::szLG_ATT_THUNDER_HURT_BASICS); }
    float GetWindHurt() const { return Total(Att::szLG_ATT_WIND_HURT_BASICS); }
    float GetLightHurt() const { return Total(Att::szLG_ATT_LIGHT_HURT_BASICS); }
    float GetDarkHurt() const { return Total(Att::szLG_ATT_DARK_HURT_BASICS); }
    float GetAhPercent() const { return Total(Att::szLG_ATT_AH_PERCENT_BASICS); }
    float GetDcPercent() const { return Total(Att::szLG_ATT_DC_PERCENT_BASICS); }

    // Strength of, and resistance to, being stunned, slowed, rooted, silenced and poisoned.
    float GetXuanYunQD() const { return GetFloat(Att::szLG_ATT_XUANYUN_QD); }
    float GetXuanYunKX() const { return GetFloat(Att::szLG_ATT_XUANYUN_KX); }
    float GetJianSuQD() const { return GetFloat(Att::szLG_ATT_JIANSU_QD); }
    float GetJianSuKX() const { return GetFloat(Att::szLG_ATT_JIANSU_KX); }
    float GetDingShenQD() const { return GetFloat(Att::szLG_ATT_DINGSHEN_QD); }
    float GetDingShenKX() const { return GetFloat(Att::szLG_ATT_DINGSHEN_KX); }
    float GetChenMoQD() const { return GetFloat(Att::szLG_ATT_CHENMO_QD); }
    float GetChenMoKX() const { return GetFloat(Att::szLG_ATT_CHENMO_KX); }
    float GetZhongDuQD() const { return GetFloat(Att::szLG_ATT_ZHONGDU_QD); }
    float GetZhongDuKX() const { return GetFloat(Att::szLG_ATT_ZHONGDU_KX); }

    std::shared_ptr<CLGEffectPropMng> m_sEffectPropList = std::make_shared<CLGEffectPropMng>();
    int nPlayerLevel = 0;

 private:
    float Total(Att attribute) const;
    // Throws when a script has taken the effect values away.
    CLGEffectPropMng& Effects() const;
};
