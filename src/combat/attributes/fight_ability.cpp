// Combat power: the sum of what each attribute of a sheet is worth, at prices that the scripts set.
#include <array>

#include "combat/attributes/lg_person.h"
#include "scripting/lua_script_mgr.h"

namespace {

// A unit of the attribute is worth the cost, which grows by the argument with each level.
enum PricePart { Unit, Cost, CostArgument, PriceParts };

// Each value is a row number in both PriceGlobals and m_Prices. A new attribute needs its names at
// the same place in PriceGlobals, and an add call in CalcFightAbility to count at all.
enum Priced {
    MaxHp,
    MaxMp,
    Ap,
    Map,
    Dp,
    Mdp,
    Ac,
    Dh,
    Ah,
    Ch,
    Dc,
    Sb,
    Pt,
    AcPercent,
    DhPercent,
    FeedBack,
    ReduceDamage,
    AddDamage,
    ElementAnt,
    ElementHurt,
    AhPercent,
    ChenMoQD,
    ChenMoKX,
    ZhongDuQD,
    ZhongDuKX,
    XuanYunQD,
    XuanYunKX,
    JianSuQD,
    JianSuKX,
    DingShenQD,
    DingShenKX,
    // Stays last, since it sizes both tables. A row left out of PriceGlobals would still compile
    // and hand null names to ReadData.
    PricedCount
};

// The globals of the scripts, in the order above.
constexpr const char* PriceGlobals[PricedCount][PriceParts] = {
    {"RLAYER_ABILITY_HP_UNIT", "RLAYER_ABILITY_HP_COST", "RLAYER_ABILITY_HP_COST_ARGUMENT"},
    {"RLAYER_ABILITY_MP_UNIT", "RLAYER_ABILITY_MP_COST", "RLAYER_ABILITY_MP_COST_ARGUMENT"},
    {"RLAYER_ABILITY_AP_UNIT", "RLAYER_ABILITY_AP_COST", "RLAYER_ABILITY_AP_COST_ARGUMENT"},
    {"RLAYER_ABILITY_MAP_UNIT", "RLAYER_ABILITY_MAP_COST", "RLAYER_ABILITY_MAP_COST_ARGUMENT"},
    {"RLAYER_ABILITY_DP_UNIT", "RLAYER_ABILITY_DP_COST", "RLAYER_ABILITY_DP_COST_ARGUMENT"},
    {"RLAYER_ABILITY_MDP_UNIT", "RLAYER_ABILITY_MDP_COST", "RLAYER_ABILITY_MDP_COST_ARGUMENT"},
    {"RLAYER_ABILITY_AC_UNIT", "RLAYER_ABILITY_AC_COST", "RLAYER_ABILITY_AC_COST_ARGUMENT"},
    {"RLAYER_ABILITY_DH_UNIT", "RLAYER_ABILITY_DH_COST", "RLAYER_ABILITY_DH_COST_ARGUMENT"},
    {"RLAYER_ABILITY_AH_UNIT", "RLAYER_ABILITY_AH_COST", "RLAYER_ABILITY_AH_COST_ARGUMENT"},
    {"RLAYER_ABILITY_CH_UNIT", "RLAYER_ABILITY_CH_COST", "RLAYER_ABILITY_CH_COST_ARGUMENT"},
    {"RLAYER_ABILITY_DC_UNIT", "RLAYER_ABILITY_DC_COST", "RLAYER_ABILITY_DC_COST_ARGUMENT"},
    {"RLAYER_ABILITY_SB_UNIT", "RLAYER_ABILITY_SB_COST", "RLAYER_ABILITY_SB_COST_ARGUMENT"},
    {"RLAYER_ABILITY_PT_UNIT", "RLAYER_ABILITY_PT_COST", "RLAYER_ABILITY_PT_COST_ARGUMENT"},
    {"ABILITYAC_PERCENTUNIT", "FABILITYAC_PERCENTCOST", "FABILITYAC_PERCENTCOSTARGUMENT"},
    {"FABILITYDH_PERCENTUNIT", "FABILITYDH_PERCENTCOST", "FABILITYDH_PERCENTCOSTARGUMENT"},
    {"FABILITYFEEDBACKUNIT", "FABILITYFEEDBACKCOST", "FABILITYFEEDBACKCOSTARGUMENT"},
    {"FABILITYREDUCEDAMAGEUNIT", "FABILITYREDUCEDAMAGECOST", "FABILITYREDUCEDAMAGECOSTARGUMENT"},
    {"FABILITYADDDAMAGEUNIT", "FABILITYADDDAMAGECOST", "FABILITYADDDAMAGECOSTARGUMENT"},
    {"FABILITYANTUNIT", "ABILITYANTCOST", "FABILITYANTCOSTARGUMENT"},
    {"FABILITYHURTUNIT", "ABILITYHURTCOST", "FABILITYHURTCOSTARGUMENT"},
    {"FABILITYAHPERCENT", "ABILITYAHPERCENTCOST", "FABILITYAHPERCENTCOSTARGUMENT"},
    {"CMSTRENGTHPERCENTUNIT", "CMSTRENGTHPERCENTCOST", "CMSTRENGTHPERCENTCOSTARGUMENT"},
    {"CMRESISTANCEPERCENTUNIT", "CMRESISTANCEPERCENTCOST", "CMRESISTANCEPERCENTCOSTARGUMENT"},
    {"ZDSTRENGTHPERCENTUNIT", "ZDSTRENGTHPERCENTCOST", "ZDSTRENGTHPERCENTCOSTARGUMENT"},
    {"ZDRESISTANCEPERCENTUNIT", "ZDRESISTANCEPERCENTCOST", "ZDRESISTANCEPERCENTCOSTARGUMENT"},
    {"XYSTRENGTHPERCENTUNIT", "XYSTRENGTHPERCENTCOST", "XYSTRENGTHPERCENTCOSTARGUMENT"},
    {"XYRESISTANCEPERCENTUNIT", "XYRESISTANCEPERCENTCOST", "XYRESISTANCEPERCENTCOSTARGUMENT"},
    {"JSSTRENGTHPERCENTUNIT", "JSSTRENGTHPERCENTCOST", "JSSTRENGTHPERCENTCOSTARGUMENT"},
    {"JSRESISTANCEPERCENTUNIT", "JSRESISTANCEPERCENTCOST", "JSRESISTANCEPERCENTCOSTARGUMENT"},
    {"DSSTRENGTHPERCENTUNIT", "DSSTRENGTHPERCENTCOST", "DSSTRENGTHPERCENTCOSTARGUMENT"},
    {"DSRESISTANCEPERCENTUNIT", "DSRESISTANCEPERCENTCOST", "DSRESISTANCEPERCENTCOSTARGUMENT"},
};

// Keeps the script prices between calls. ReadData has to run before the first calculation: until
// then every unit is 0 and every attribute is worth nothing.
class CalcFightAbilityPara {
 public:
    // Reads the prices once in a run, even if that fails: a text that is no number throws, and later prices stay 0.
    void ReadData() {
        // The flag is set before the first read, so later calls return here whatever happened, and
        // a price that the scripts change afterwards is not picked up.
        if (std::exchange(IsReadData, true)) return;
        auto read = [](const char* name) { return LuaScriptMgr::Instance().Read(name).ToFloat(); };
        // Goes through all units first, then all costs, then all arguments, so a read that throws
        // leaves whole columns at 0 rather than single rows.
        for (int part = 0; part < PriceParts; ++part) {
            for (int priced = 0; priced < PricedCount; ++priced)
                m_Prices[priced][part] = read(PriceGlobals[priced][part]);
        }
        // Read after the whole table. If a price threw, this factor is still 0, and so is every
        // power calculated later.
        m_fAbilityRatio = read("ABILITYRATIO");
        m_fPlayerAbilitySkill = read("RLAYER_ABILITY_SKILL");
    }

    // Prices one amount at the given level. With level 10, cost 5, argument 2, unit 4, ratio 0.5
    // and an amount of 8, a unit costs 10 * 2 + 5 = 25, the amount holds 2 units, and the result
    // is 0.5 * 50 = 25.
    float LGF_Fight_FightAbility(int nLevel, float fAttribute, Priced priced) const {
        const auto& price = m_Prices[priced];
        // Guards the division below. The negated comparison also turns away a NaN unit, which a
        // test for <= 0 would let through.
        if (!(price[Unit] > 0)) return 0;
        // Multiplies by the amount before dividing by the unit; another order could round
        // differently and change the last digits of the power.
        return m_fAbilityRatio * ((float(nLevel) * price[CostArgument] + price[Cost]) * fAttribute / price[Unit]);
    }

 private:
    bool IsReadData = false;
    // Indexed by Priced, then by PricePart. The empty braces set every price to 0, which counts as
    // not priced.
    std::array<std::array<float, PriceParts>, PricedCount> m_Prices = {};
    // Scales each priced amount on its own, not the finished sum.
    float m_fAbilityRatio = 0;
    float m_fPlayerAbilitySkill = 0;
};

}  // namespace

// Works the power out afresh from the current attributes and nPlayerLevel on each call and stores
// nothing in the sheet, so a caller that needs it often may want to keep the result.
float CLGPerson::CalcFightAbility() const {
    auto& prices = engine::Single<CalcFightAbilityPara>();
    prices.ReadData();
    // The order counts, since every sum is rounded.
    float power = 0;
    // Takes a list so that several amounts can share one price. Each is priced and rounded by
    // itself before it joins the sum.
    auto add = [&](Priced priced, std::initializer_list<float> amounts) {
        for (float amount : amounts) power += prices.LGF_Fight_FightAbility(nPlayerLevel, amount, priced);
    };
    // Braces refuse narrowing conversions, so a getter changed to return an int or a double would
    // need a cast in these calls.
    add(Priced::MaxHp, {GetMaxHp()});
    add(Priced::MaxMp, {GetMaxMp()});
    add(Priced::Ap, {GetAp()});
    add(Priced::Map, {GetMap()});
    add(Priced::Dp, {GetDp()});
    add(Priced::Mdp, {GetMdp()});
    add(Priced::Ac, {GetAc()});
    add(Priced::Dh, {GetDh()});
    add(Priced::Ah, {GetAh()});
    add(Priced::Ch, {GetCh()});
    add(Priced::Dc, {GetDc()});
    add(Priced::Sb, {GetSb()});
    add(Priced::Pt, {GetPt()});
    // These two count without their secondary values.
    add(Priced::AcPercent, {GetFloat(Att::szLG_ATT_AC_PERCENT_BASICS) + GetFloat(Att::szLG_ATT_AC_PERCENT_BASICS0)});
    // The two values are added first and priced as one amount, unlike the element lists below.
    add(Priced::DhPercent, {GetFloat(Att::szLG_ATT_DH_PERCENT_BASICS) + GetFloat(Att::szLG_ATT_DH_PERCENT_BASICS0)});
    add(Priced::FeedBack, {GetFeedBack()});
    add(Priced::ReduceDamage, {GetReduceDamage()});
    add(Priced::AddDamage, {GetAddDamage()});
    // Six amounts under one price row, so a point of any element is worth the same. If a point is
    // worth 10, amounts of 2 and 3 add 20 and 30.
    add(Priced::ElementAnt, {GetIceAnt(), GetFireAnt(), GetThunderAnt(), GetWindAnt(), GetLightAnt(), GetDarkAnt()});
    add(Priced::ElementHurt,
        {GetIceHurt(), GetFireHurt(), GetThunderHurt(), GetWindHurt(), GetLightHurt(), GetDarkHurt()});
    add(Priced::AhPercent, {GetAhPercent()});
    add(Priced::ChenMoQD, {GetChenMoQD()});
    add(Priced::ChenMoKX, {GetChenMoKX()});
    add(Priced::ZhongDuQD, {GetZhongDuQD()});
    add(Priced::ZhongDuKX, {GetZhongDuKX()});
    add(Priced::XuanYunQD, {GetXuanYunQD()});
    add(Priced::XuanYunKX, {GetXuanYunKX()});
    add(Priced::JianSuQD, {GetJianSuQD()});
    add(Priced::JianSuKX, {GetJianSuKX()});
    add(Priced::DingShenQD, {GetDingShenQD()});
    add(Priced::DingShenKX, {GetDingShenKX()});
    // Neither rounded to a whole number nor clamped: a negative attribute with positive prices
    // lowers the total.
    return power;
}
