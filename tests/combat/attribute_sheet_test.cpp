/*
 * Checks the arithmetic of the scripted CLGPerson sheet by running short Lua snippets and
 * comparing the number that each returns. The fixture fills the attribute index table, and Figure
 * puts a new sheet in front of every snippet, so no sheet carries over from one case to the next.
 * Lua globals do carry over within a test, which the combat power cases depend on. Floats are
 * compared exactly, so expected values such as 370.800049 include single-precision rounding.
 */
#include <gtest/gtest.h>

#include "tables/records/table_equip_attr_index.h"
#include "tests/support/log_recorder.h"
#include "tests/support/scripts.h"
#include "tests/support/tables.h"

namespace {

struct AttributeSheet : testing::Test {
    AttributeSheet() {
        // Rows 1 to 3 feed the same effect type with the three formulas: a flat amount, a share
        // that also raises the flat amount, and a share of the base alone.
        AddRow(CTableEquipAttrIndex{.AttrID = 1, .FormulaType = 0, .Ratio = 0.5f, .EffectTypeID = 1});
        AddRow(CTableEquipAttrIndex{.AttrID = 2, .FormulaType = 1, .Ratio = 0.01f, .EffectTypeID = 1});
        AddRow(CTableEquipAttrIndex{.AttrID = 3, .FormulaType = 2, .Ratio = 0.01f, .EffectTypeID = 1});
        // Row 4 has a formula type past those three and row 5 an effect type that gets no entry;
        // both must leave the effect list empty.
        AddRow(CTableEquipAttrIndex{.AttrID = 4, .FormulaType = 3, .Ratio = 1, .EffectTypeID = 1});
        AddRow(CTableEquipAttrIndex{.AttrID = 5, .FormulaType = 0, .Ratio = 1, .EffectTypeID = 301});
        AddRow(CTableEquipAttrIndex{.AttrID = 6, .FormulaType = 0, .Ratio = 1, .EffectTypeID = 81});
        RunScript("");
    }
    // The script has a new sheet `s`.
    static float Figure(const std::string& script) {
        // The snippet has to return a number as its first value, since only that one is read.
        return LuaScriptMgr::Instance().DoString("local s = CLGPerson.New() " + script).value().at(0).ToFloat();
    }

    // Members are built before the constructor body runs, so the app and the recorder are there
    // when the rows are added.
    engine::App App;
    LogRecorder Log;
};

}  // namespace

TEST_F(AttributeSheet, WorksOutWhatEffectsAdd) {
    // Amounts lose their fraction first, so 11.3 counts as 11, and 11 times 0.5 times 3 layers is
    // 16.5. Then (1000.5 + 16.5) times 1.25, plus a tenth of 1000.5, is 1371.3. Attribute 184
    // holds only what is added to the base, hence 370.8.
    const std::string all =
        "s:SetFloat(169, 1000.5) s:SetFloat(267, 70) s:AddSkillSubEffect(1, 11.3, 3) s:AddSkillSubEffect(2, 25, 1) "
        "s:AddSkillSubEffect(3, 10, 1) ";
    // The cut goes toward zero: -3.9 becomes -3 and gives -1.5, where rounding down would give -2.
    // Setting 169 works out 184 anew, so the 50 written before it is lost and the maximum is 10,
    // not 60. Ids 168 and 342 keep nothing that is written to them.
    const std::pair<std::string, float> cases[] = {
        {"s:SetFloat(169, 1000) s:AddSkillSubEffect(2, 50, 1) return s:GetMaxHp()", 1500},
        {all + "return s:GetFloat(184)", 370.800049f},
        {all + "return s:GetFloat(267)", 87.5f},
        {all + "s:Clear() return s:GetMaxHp()", 0},
        {"s:AddSkillSubEffect(1, -3.9, 1) return s:GetMaxHp()", -1.5f},
        {"s:SetFloat(184, 50) return s:GetMaxHp()", 50},
        {"s:SetFloat(184, 50) s:SetFloat(169, 10) return s:GetMaxHp()", 10},
        {"s:SetFloat(267, 50) return s:GetMaxHp()", 0},
        {"s:SetFloat(203, 7) return s:GetFloat(210)", 7},
        {"s:AddSkillSubEffect(6, 9, 1) return s:GetFloat(311)", 9},
        {"s:SetFloat(ENUM_LGS_PERSON_ATT_TYPE.szLG_ATT_FIRE_HURT_BASICS0, 4) return s:GetFireHurt()", 4},
        {"s:SetFloat(168, 1) s:SetFloat(342, 1) return s:GetFloat(168) + s:GetFloat(342)", 0},
        {"for row in ('459'):gmatch('.') do s:AddSkillSubEffect(tonumber(row), 5, 1) end "
         "return s.m_sEffectPropList:GetEffectValueListSize()",
         0},
        {"s:SetFloat(169, 10) s:AddSkillSubEffect(2, 1001, 1) return s:GetMaxHp()", 10},
    };
    for (const auto& [script, figure] : cases) EXPECT_EQ(Figure(script), figure) << script;
    // Comes from the last case: 1001 times 0.01 is 10.01 times the base, which is over the limit,
    // so the effect is refused and the maximum stays 10.
    EXPECT_TRUE(Log.Has("附加属性最大倍数超限"));
}

// ChangeAddValue takes the type, the formula, the tier and the amount. Lua's ipairs counts from 1
// but formulas from 0, hence the subtraction in the script.
TEST_F(AttributeSheet, ItsValuesAreTriedOnAnotherBaseAndResetToTheirOwn) {
    // Type 1 has the base 100 and in its first tier adds 10, a half, and a quarter of the base. Type 2 has no base.
    const std::string filled = R"(
        local values = s.m_sEffectPropList
        values:ChangeAttValue(1, 1, 100)
        for formula, amount in ipairs{10, 0.5, 0.25} do values:ChangeAddValue(1, formula - 1, 0, amount) end
        values:ChangeAddValue(1, 0, 2, 4)
        values:ChangeAddValue(2, 0, 0, 7) )";
    // A tier's value reads as 0 until CalcPropValue has run without a trial base, and then tier 2
    // shows 6. InitPropValue throws the additions away: a later calculation gives tiers that sum
    // to the base of 100 again.
    const std::pair<std::string, float> cases[] = {
        {"return values:CalcPropValue(1, 40)", 50},
        {"return values:CalcPropValue(3, 40)", 0},
        {"return values:GetPropValueByHowManyLayers(1, true, 9)", 10},
        {"return values:GetPropValueByHowManyLayers(1, false, 0)", 0.5f},
        {"return values:GetPropValue(1, 2)", 0},
        {"values:CalcPropValue(1) return values:GetPropValue(1, 2)", 6},
        {"values:InitPropValue() return values:GetEffectValueListSize()", 1},
        {"values:InitPropValue() values:CalcPropValue(1) "
         "return values:GetPropValue(1, 0) + values:GetPropValue(1, 1) + values:GetPropValue(1, 2)",
         100},
    };
    for (const auto& [script, figure] : cases) EXPECT_EQ(Figure(filled + script), figure) << script;
}

TEST_F(AttributeSheet, CombatPowerIsTheSumOfAllPricedAttributes) {
    // Every price gets its own unit and cost, and fill gives each attribute a different value, so
    // that mixing up two of them shows in the sum. The arguments are strings on purpose, as the
    // sheet has to cope with them.
    RunScript(R"(
        ABILITYRATIO = 1.7
        local row = 0
        local function price(unit, cost, argument)
            _G[unit], _G[cost], _G[argument] = row + 1, 2 + row / 10, '0.3'
            row = row + 1
        end
        for name in ('HP MP AP MAP DP MDP AC DH AH CH DC SB PT'):gmatch('%S+') do
            name = 'RLAYER_ABILITY_' .. name
            price(name .. '_UNIT', name .. '_COST', name .. '_COST_ARGUMENT')
        end
        local function regular(name) price(name .. 'UNIT', name .. 'COST', name .. 'COSTARGUMENT') end
        price('ABILITYAC_PERCENTUNIT', 'FABILITYAC_PERCENTCOST', 'FABILITYAC_PERCENTCOSTARGUMENT')
        for name in ('DH_PERCENT FEEDBACK REDUCEDAMAGE ADDDAMAGE'):gmatch('%S+') do regular('FABILITY' .. name) end
        price('FABILITYANTUNIT', 'ABILITYANTCOST', 'FABILITYANTCOSTARGUMENT')
        price('FABILITYHURTUNIT', 'ABILITYHURTCOST', 'FABILITYHURTCOSTARGUMENT')
        price('FABILITYAHPERCENT', 'ABILITYAHPERCENTCOST', 'FABILITYAHPERCENTCOSTARGUMENT')
        for name in ('CM ZD XY JS DS'):gmatch('%S+') do
            regular(name .. 'STRENGTHPERCENT')
            regular(name .. 'RESISTANCEPERCENT')
        end
        function fill(s)
            local ids = {}
            for id = 169, 181 do ids[#ids + 1] = id end
            for id = 282, 298 do ids[#ids + 1] = id end
            for _, id in ipairs{336, 219, 266, 220, 221, 256, 257, 258, 259, 260, 261} do ids[#ids + 1] = id end
            for place, id in ipairs(ids) do s:SetFloat(id, 10.1 * place) end
            s.nPlayerLevel = 37
        end)");
    // In the second case 10 and 40 make 50 health; at unit 1 and cost 2 that is 100, and the ratio
    // 1.7 makes it 170. The last case must stay last: it sets the ratio to 0 yet expects the first
    // result, because the ratio from the first calculation is kept.
    const std::pair<std::string, float> cases[] = {
        {"fill(s)", 12267.0859f},
        {"s:SetFloat(169, 10) s:SetFloat(184, 40)", 170},
        {"s:SetFloat(182, 5) s:SetFloat(183, 5) s:SetFloat(339, 5) s:SetFloat(316, 5) s:SetFloat(282, 0)", 0},
        {"ABILITYRATIO = 0 fill(s)", 12267.0859f},
    };
    for (const auto& [script, power] : cases)
        EXPECT_EQ(Figure(script + " return s:CalcFightAbility()"), power) << script;
}

// The extra parentheses cut pcall down to its success flag and drop the error text. The second
// call is unprotected, so it has to return 0 without raising the error again.
TEST_F(AttributeSheet, APriceThatIsNoNumberFailsOnce) {
    EXPECT_EQ(RunScript(R"(
        RLAYER_ABILITY_HP_UNIT, RLAYER_ABILITY_HP_COST, ABILITYRATIO = 1, 'dear', 1
        local s = CLGPerson.New()
        s:SetFloat(169, 10)
        return (pcall(s.CalcFightAbility, s)), s:CalcFightAbility())"),
              "False, 0");
}
