#include <gtest/gtest.h>

#include <deque>

#include "combat/damage/damage_data_info.h"
#include "combat/damage/damage_formula.h"
#include "combat/damage/use_up_data_skill_damage.h"
#include "net/candgs_msg.h"
#include "tables/records/role_cultivate_info.h"
#include "tables/records/table_equip_attr_index.h"
#include "tests/combat/arena.h"

namespace {

struct Damage : testing::Test {
    // Rows of the attribute index.
    enum { HalfAttack = 1, TwiceAttack, AttackPercent, AttackByOtherNumber, Poison, NoProperty };

    struct Fight {
        Fight() {
            Hero.Level = 10;
            Hero.Ap = 500.5f;
            Hero.Map = 310.25f;
            Hero.Pt = 0.15f;
            Hero.AddDamage = 0.12f;
            Hero.AddDamageByPsn = 0.3f;
            Hero.Ch = 0.4f;
            Hero.FireHurt = 90;
            Wolf.Level = 20;
            Wolf.Dp = 120.3f;
            Wolf.Mdp = 80;
            Wolf.ReduceDamage = 0.05f;
            Wolf.FireAnt = 35;
            Wolf.DarkAnt = 140;
        }
        // Every roll must be used.
        HitOutcome Strike() {
            HitOutcome outcome =
                CalculateDamageByRole({Hero, Wolf, Row, Level, 0.9f, 1.1f}, [this](float min, float max) {
                    float roll = Rolls.at(0);
                    Rolls.pop_front();
                    EXPECT_TRUE(roll >= min && roll <= max) << roll;
                    return roll;
                });
            EXPECT_TRUE(Rolls.empty());
            return outcome;
        }

        BaseAttribute Hero, Wolf;
        SSkillDataDamage Row{.AtkRatio = 1.3f, .LvupAtkRatio = 0.07f, .AtkAtt = 25, .LvupAtkAtt = 3.5f};
        int Level = 1;
        std::deque<float> Rolls = {0.5f, 0.5f, 1.07f};
    };

    Damage() {
        for (auto [id, value] : {std::pair(4001, "10"), {4002, "100"}, {4003, "0.25"}, {4004, "3"}}) Define(id, value);
        AddRow(CTableEquipAttrIndex{.AttrID = HalfAttack, .Ratio = 0.5f, .EffectTypeID = 3});
        AddRow(CTableEquipAttrIndex{.AttrID = TwiceAttack, .Ratio = 2, .EffectTypeID = 3});
        AddRow(CTableEquipAttrIndex{.AttrID = AttackPercent, .FormulaType = 1, .Ratio = 0.01f, .EffectTypeID = 3});
        AddRow(CTableEquipAttrIndex{.AttrID = AttackByOtherNumber, .Ratio = 1, .EffectTypeID = 62});
        AddRow(CTableEquipAttrIndex{.AttrID = Poison, .Ratio = 0.01f, .EffectTypeID = 110});
        AddRow(CTableEquipAttrIndex{.AttrID = NoProperty, .Ratio = 1, .EffectTypeID = 999});
    }

    engine::App App;
};

}  // namespace

// The expected figures come from a separate calculation, which rounds to single precision after every operation.
TEST_F(Damage, ComesOutToTheLastBit) {
    constexpr float most = 2147483648.0f;
    const struct {
        const char* name;
        void (*change)(Fight&);
        float damage;
    } cases[] = {
        {"broken guard", [](Fight&) {}, 594.500854f},
        {"level 4", [](Fight& f) { f.Level = 4; }, 697.93335f},
        {"level 0", [](Fight& f) { f.Level = 0; }, 560.023254f},
        {"penetration", [](Fight& f) { f.Row.PtRevise = 1; }, 621.358398f},
        {"magic", [](Fight& f) { f.Row.AttributeType = 1; }, 371.319702f},
        {"unknown kind", [](Fight& f) { f.Row.AttributeType = 5; }, 0},
        {"strong element", [](Fight& f) { f.Row.AttributeSwitch = 3; }, 686.606628f},
        {"weak element", [](Fight& f) { f.Row.AttributeSwitch = 7; }, 405.341492f},
        {"critical", [](Fight& f) { f.Hero.AcPercent = 0.6f; }, 1129.55164f},
        {"critical at most fourfold", [](Fight& f) { f.Hero.AcPercent = 0.6f, f.Hero.Ch = 9; }, 2378.00342f},
        {"all absorbed", [](Fight& f) { f.Wolf.ReduceDamage = 2; }, 0},
        {"guard just broken", [](Fight& f) { f.Hero.Ap = 500, f.Wolf.Dp = 400; }, 177.459518f},
        {"guard", [](Fight& f) { f.Wolf.Dp = 450; }, 89},
        {"guard penetrated", [](Fight& f) { f.Wolf.Dp = 450, f.Row.PtRevise = 1; }, 106},
        {"magic always penetrates a guard", [](Fight& f) { f.Wolf.Mdp = 400, f.Row.AttributeType = 1; }, 47},
        {"no defence left", [](Fight& f) { f.Wolf.Dp = 450, f.Row.PtRevise = 1, f.Hero.Pt = 1; }, most},
        {"next to none left", [](Fight& f) { f.Wolf.Dp = 450, f.Row.PtRevise = 1, f.Hero.Pt = 0.999f; }, most},
        {"corrections add up under the last ratio, and then multiply",
         [](Fight& f) {
             f.Level = 3;
             f.Row.Attribute1Att = AttackPercent, f.Row.Value1Att = 15, f.Row.LvUpValue1Att = 2;
             f.Row.Attribute2Att = HalfAttack, f.Row.Value2Att = 40, f.Row.LvUpValue2Att = 6;
             f.Row.Attribute3Att = AttackByOtherNumber, f.Row.Value3Att = 99;
             f.Row.Attribute5Att = TwiceAttack, f.Row.Value5Att = 10, f.Row.LvUpValue5Att = 1;
         },
         1071.35803f},
        {"second number", [](Fight& f) { f.Row.Attribute4Att = AttackByOtherNumber, f.Row.Value4Att = 99; },
         741.849487f},
        {"poison replaces added damage", [](Fight& f) { f.Row.Attribute1Att = Poison, f.Row.Value1Att = 20; },
         805.631958f},
        {"senseless corrections", [](Fight& f) { f.Row.Attribute1Att = NoProperty, f.Row.Attribute2Att = 77; },
         594.500854f},
    };
    for (const auto& c : cases) {
        Fight fight;
        c.change(fight);
        EXPECT_EQ(fight.Strike().Damage, c.damage) << c.name;
    }
}

// A rating of 200 is half a chance at the hero's level, one of 300 at the wolf's.
TEST_F(Damage, RollsDecideMissesAndCriticalHits) {
    enum Result { Miss, Hit, Critical };
    const struct {
        const char* name;
        void (*change)(Fight&);
        std::deque<float> rolls;
        Result result;
    } cases[] = {
        {"dodged", [](Fight& f) { f.Wolf.Dh = 300; }, {0.51f}, Miss},
        {"just not dodged", [](Fight& f) { f.Wolf.Dh = 300; }, {0.5f, 1, 1}, Hit},
        {"aim against dodging", [](Fight& f) { f.Wolf.Dh = 300, f.Hero.Ah = 200; }, {1, 1, 1}, Hit},
        {"one in five always hits", [](Fight& f) { f.Wolf.DhPercent = 5; }, {0.2f, 1, 1}, Hit},
        {"but no more", [](Fight& f) { f.Wolf.DhPercent = 5; }, {0.21f}, Miss},
        {"sure hit", [](Fight& f) { f.Wolf.DhPercent = 5, f.Row.AhRevise = 1; }, {1, 1}, Hit},
        {"critical", [](Fight& f) { f.Hero.Ac = 200; }, {0, 0.5f, 1}, Critical},
        {"at most seven in ten", [](Fight& f) { f.Hero.AcPercent = 3; }, {0, 0.71f, 1}, Hit},
        {"capped before it is resisted", [](Fight& f) { f.Hero.AcPercent = 3, f.Wolf.Dc = 300; }, {0, 0.51f, 1}, Hit},
        {"sure critical", [](Fight& f) { f.Row.AcRevise = 1; }, {0, 1}, Critical},
    };
    for (const auto& c : cases) {
        Fight fight;
        c.change(fight);
        fight.Rolls = c.rolls;
        HitOutcome outcome = fight.Strike();
        EXPECT_EQ(outcome.Damage == 0 ? Miss : outcome.IsCritical ? Critical : Hit, c.result) << c.name;
    }
}

TEST_F(Damage, DefenceThatTheServerDidNotSendGrowsWithTheLevel) {
    AddRow(MonsterInfo{.Id = 7, .AttributeId = 3});
    RoleAttributeInfo row{3};
    row.DpBasics = 10, row.DpGrow = 1.5f, row.DarkDef = 8;
    AddRow(row);
    for (bool sent : {true, false}) {
        MonsterAttribute wolf;
        wolf.ExcelID = 7, wolf.Level = 5, wolf.ServerSendMonAtt = sent;
        GetMonsterAttribute(wolf);
        EXPECT_EQ(std::pair(wolf.Dp, wolf.DarkAnt), sent ? std::pair(0.0f, 0.0f) : std::pair(16.0f, 8.0f));
    }
}

TEST_F(Damage, AReportHoldsEightHitsWithWhatEachNeeds) {
    using u8 = uint8_t;
    using u16 = uint16_t;
    constexpr float nowhere = std::numeric_limits<float>::lowest();
    CCTOSUseUpDataSkillDamage report{3, 500, {}};
    EXPECT_EQ(report.MakeUseSkillDamageCmd()->Length(), 0);

    report.Add({11, 7.5f, false, ENUM_HIT_EFFECT::TYPE_HIT_STRAIGHT, 1.1f, 0, {nowhere, nowhere}});
    report.Add({12, 9.0f, true, ENUM_HIT_EFFECT::TYPE_HIT_RETREAT, 1.1f, 0.25f, {10, 20.5f}});
    report.Add({13, 1.0f, true, ENUM_HIT_EFFECT::TYPE_HIT_FLYSKY, 1.1f, 0, {1, 2}});
    EXPECT_EQ(report.MakeUseSkillDamageCmd()->Buffer(),
              Message(u16(GMI_CTOS_GS_CLIENT_DAMAGE), 3, 500, u8(3), Message(11, 7.5f, u8(0x05)),
                      Message(12, 9.0f, u8(0x0B), u16(5), u16(22), u16(200), u16(410)),
                      Message(13, 1.0f, u8(0x23), u16(20), u16(40)))
                  ->Buffer());

    for (int more = 0; more < 300; ++more)
        report.Add({14, 1.0f, false, ENUM_HIT_EFFECT::TYPE_HIT_GRAB, 1, 0, {nowhere, nowhere}});
    EXPECT_EQ(report.MakeUseSkillDamageCmd()->Buffer()[10], 8);
    EXPECT_EQ(report.MakeUseSkillDamageCmd()->Length(), 11 + 9 + 17 + 13 + 5 * 9);
}

TEST_F(Damage, OnlyADeadlyHitTellsOfRevivalAndCause) {
    using u8 = uint8_t;
    SDamageDataInfo deadly(*Message(u8(9), u8(0), -1, u8(1), 42, -7.5f, uint16_t(30), 500, u8(1)));
    EXPECT_EQ(std::tuple(deadly.m_bIsRebound, deadly.m_wAttackerCRID, deadly.m_fDamageValue, deadly.m_wResurrectTime,
                         deadly.m_nDamageID, deadly.m_bIsCheckClientDamage),
              std::tuple(true, 42, -7.5f, 30, 500, 1));
    SDamageDataInfo plain(*Message(u8(9), u8(2), 6, u8(1), 42, -7.5f, u8(1)));
    EXPECT_EQ(std::tuple(plain.m_bIsRebound, plain.m_nDamageID, plain.m_bIsCheckClientDamage), std::tuple(false, 0, 1));
}
