/*
 * Checks how attributes derive their values from flag bits and table rows. Where rows are needed,
 * an engine::App comes first, then the rows, and then the attribute is read, which finds its row
 * by ExcelID. The last two tests work on such objects from Lua, so they also hold the names that
 * scripts use.
 */
#include <gtest/gtest.h>

#include "tables/records/role_cultivate_info.h"
#include "tables/records/role_date_info.h"
#include "tables/records/shapeshifting_info.h"
#include "tables/records/table_exp.h"
#include "tests/support/scripts.h"
#include "tests/support/tables.h"
#include "tests/support/world.h"

TEST(Attributes, TheLastPkModeThatIsSetCounts) {
    BaseAttribute attribute;
    // 0x21 has the bits 1 and 32, and the higher one wins; 0x06 gives 4 over 2 in the same way.
    // 0x10 alone gives 4, although that bit is not in it.
    const std::pair<int, int> cases[] = {{0x21, 32}, {0x06, 4}, {0x10, 4}, {0x08, 8}};
    for (auto [type, mode] : cases) {
        attribute.PKType = uint16_t(type);
        EXPECT_EQ(attribute.FightModelType(), mode) << type;
    }
}

TEST(Attributes, TheFirstLevelBeginsAtTheExperienceOfRowZero) {
    engine::App app;
    for (int level : {0, 1}) {
        CTableExp row;
        row.PlayerLevel = uint16_t(level);
        // Row 0 needs 10 and row 1 needs 110, so 35 points are 35 - 10 = 25 into a span of 110 -
        // 10 = 100.
        row.NeedExp = 10 + 100 * level;
        AddRow(row);
    }
    BaseAttribute attribute;
    attribute.Experience = 35;
    EXPECT_EQ(attribute.GetCurExp(), "25/100");
}

TEST(Attributes, SkillsStandInTheOrderOfTheirSlots) {
    engine::App app;
    // Slots left out here are skipped in the list. The unique skill comes behind the sixth,
    // although the initializer has to name it earlier.
    AddRow(RoleDateInfo{.Id = 1, .SkillCommon1 = 11, .SkillCommon3 = 13, .SkillUnique = 20, .SkillId6 = 16});
    AddRow(CShapeshiftingInfo{.TransformAttack2 = 32});
    RoleAttribute role;
    role.ExcelID = 1;
    std::vector<int> ids;
    for (const auto& skill : *role.Skills()) ids.push_back(skill->m_ID);
    EXPECT_EQ(ids, (std::vector{11, 13, 16, 20}));
    EXPECT_EQ(role.GetSpecialSkillIndex(SkillIndexPlayer::SkillSerial2), -1);
    EXPECT_EQ(role.GetSpecialSkillIndex(SkillIndexPlayer::SkillSerial3), 1);
    // The places are those of the list that was built last.
    role.ChangeSkills();
    // The shapeshifting row fills its second attack only, so that one is now at place 0, and the
    // third serial has lost its place.
    EXPECT_EQ(role.GetSpecialSkillIndex(SkillIndexPlayer::SkillSerial2), 0);
    EXPECT_EQ(role.GetSpecialSkillIndex(SkillIndexPlayer::SkillSerial3), -1);
}

TEST(Attributes, ScriptsReachTheWorld) {
    ExposeGame();  // before an actor first calls a script
    WorldOfActors world;
    world.AddMainPlayer(5);
    world.AddMonster(6)->MonsterAttribute->GatherNumber = 3;
    EXPECT_EQ(RunScript(R"(
        local scene = Ioo.SceneManager
        scene.UserInfo.BindCoin = 12
        local monster = scene:GetSceneObj(6)
        monster.BaseAttribute.Level = 9
        return scene.UserInfo:GetCurPlayer().RoleAttribute.CRID, monster.BaseAttribute.GatherNumber,
            scene.AgentManager:GetAgentPlayers().Count, scene.SceneRoleAttributes.Count, monster.Name,
            monster.WingState == nil, monster.m_currentPlayer == scene:GetSceneObj(5)
    )"),
              "5, 3, 1, 1, Actor, True, True");
    // Both values were written by the script; finding them here shows that it worked on the
    // world's own objects and not on copies.
    EXPECT_EQ(world.Scene->UserInfo()->BindCoin, 12);
    EXPECT_EQ(world.Scene->AgentManager->Find(6)->BaseAttribute()->Level, 9);
}

TEST(Attributes, CultivationEndsAtTheRowOfTheRolesHighest) {
    engine::App app;
    // Level 1 stands at row 100 and level 5 at row 104. Level 7 lies beyond the highest and is
    // read as 5, and row 104 leads on to attribute row 9 with its 700 health. Initialize puts the
    // level back to 1 but leaves the title.
    AddRow(RoleDateInfo{.Id = 1, .CultivateId = 100, .MaxCultivate = 5});
    AddRow(RoleCultivateInfo{.ID = 104, .AttributeId = 9});
    AddRow(RoleAttributeInfo{.Id = 9, .HpBasics = 700});
    EXPECT_EQ(RunScript(R"(
        local role = RoleAttribute.New()
        role.ExcelID = 1
        local first = role.CultivateID
        role.CultivateLv = 7
        local highest, health = role.CultivateID, role.RoleAttributeInfo.HpBasics
        role.TitleId = 3
        role:Initialize()
        return first, highest, health, role.CultivateLv, role.TitleId)"),
              "100, 104, 700, 1, 3");
}
