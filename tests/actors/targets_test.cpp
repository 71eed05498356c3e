#include <gtest/gtest.h>

#include "actors/slow_motion.h"
#include "actors/target_manager.h"
#include "tables/records/role_date_info.h"
#include "tests/actors/cast.h"
#include "tests/support/scripts.h"

using Order = ESearchConditionType;

TEST(Targets, TheOrderOfTheSearchChooses) {
    struct Enemy {
        engine::Vector3 Place;
        float Health = 100;
    };
    const Enemy ahead{{0, 0, 10}}, beside{{5, 0, 0}}, weak{{0, 0, -12}, 20}, inReach{{0.9f, 0, 2}}, behind{{0, 0, -1}};
    const struct {
        const char* what;
        std::vector<Enemy> enemies;
        Order order;
        bool rectangleFirst;
        float range;
        int chosen;
        Order used;
    } cases[] = {
        {"most in front", {beside, ahead, weak}, Order::TypeAngle, false, 0, 1, Order::TypeAngle},
        {"nearest", {ahead, beside, weak}, Order::TypeDistance, false, 0, 1, Order::TypeDistance},
        {"weakest", {ahead, beside, weak}, Order::TypeHP, false, 0, 2, Order::TypeHP},
        {"equally weak", {ahead, beside}, Order::TypeHP, false, 0, 1, Order::TypeHP},
        {"equally near", {beside, {{0, 0, 5}}}, Order::TypeDistance, false, 0, 1, Order::TypeDistance},
        {"out of range", {ahead, beside}, Order::TypeAngle, false, 9, 1, Order::TypeAngle},
        {"nobody in range", {ahead}, Order::TypeAngle, false, 9, -1, Order::TypeAngle},
        {"the dead don't count", {{{0, 0, 1}, 1}, beside}, Order::TypeAngle, false, 0, 1, Order::TypeAngle},
        {"within reach", {behind, ahead, inReach}, Order::TypeHP, true, 0, 2, Order::TypeDistance},
        {"nobody within reach", {behind, ahead}, Order::TypeHP, true, 0, 1, Order::TypeAngle},
    };
    for (const auto& c : cases) {
        Stage stage;
        RoleDateInfo profession{};
        profession.JudgeWidth = 2;
        profession.JudgeLength = 3;
        profession.Id = 1;
        AddRow(profession);
        stage.Scene->UserInfo()->RoleAttribute->ExcelID = 1;
        auto hero = stage.Hero();
        std::vector<engine::Ref<Agent>> enemies;
        for (const Enemy& enemy : c.enemies) {
            enemies.push_back(stage.Monster(enemy.Place));
            enemies.back()->BaseAttribute()->Health = enemy.Health;
        }
        TargetManager::CSearchCondition condition(c.order, c.rectangleFirst);
        auto found = hero->TargetMng->FindEnemy(c.range, condition);
        EXPECT_TRUE(found == (c.chosen < 0 ? nullptr : enemies[size_t(c.chosen)])) << c.what;
        EXPECT_EQ(condition.ESearchType, c.used) << c.what;
        EXPECT_FALSE(enemies[0]->TargetMng->FindEnemy(0, condition)) << "only the main player searches";
    }
}

TEST(Targets, AHealerFindsTheWeakestOfTheTeam) {
    Stage stage;
    auto hero = stage.Hero(), mate = stage.Player({9, 0, 0}), stranger = stage.Player({1, 0, 0});
    hero->RoleAttribute->TeamID = mate->RoleAttribute->TeamID = 3;
    mate->RoleAttribute->Health = 50;
    stranger->RoleAttribute->Health = 10;
    TargetManager::CSearchCondition condition(Order::TypeDistance, false);
    EXPECT_TRUE(hero->TargetMng->FindFriend(0, condition, true) == mate);
    hero->RoleAttribute->Health = 40;
    EXPECT_TRUE(hero->TargetMng->FindFriend(0, condition, true) == hero);
}

TEST(Targets, ThereIsNoTargetWhileItIsSwitchedOff) {
    Stage stage;
    auto hero = stage.Hero();
    auto monster = stage.Monster();
    hero->TargetMng->SetTarget(monster);
    monster->Host().SetActive(false);
    EXPECT_FALSE(hero->TargetMng->DesiredTarget());
    monster->Host().SetActive(true);
    EXPECT_TRUE(hero->TargetMng->DesiredTarget() == monster);
}

TEST(Targets, TheSelectionEndsWhenTheSelectedActorLeaves) {
    Stage stage;
    stage.Hero();
    auto first = stage.Monster({3, 0, 0}), second = stage.Monster({4, 0, 0});
    for (const auto& monster : {first, second}) {
        stage.Scene->OnSetSelectAgentTarget(monster, true);
        stage.Play();
    }
    first->SetPosition({40, 0, 0});
    second->SetPosition({14.9f, 30, 0});
    stage.Play();
    EXPECT_TRUE(stage.Scene->CurrentSelectAgent == second);
    second->SetPosition({15, 0, 0});
    stage.Play();
    EXPECT_FALSE(stage.Scene->CurrentSelectAgent);
}

// Notes plus when the bar is shown, and minus when it is hidden.
const char* const s_NotesBossBars = R"(calls = ''
    Main_MiddleTop = {ShowBossHudOut = function() calls = calls .. '+' end,
                      HideBossHudOut = function() calls = calls .. '-' end})";

TEST(Targets, TheMainScreenShowsTheNearestBoss) {
    Stage stage;
    RunScript(s_NotesBossBars);
    MonsterInfo boss{};
    boss.Id = 7;
    boss.HpKey = 2;
    AddRow(boss);
    auto hero = stage.Hero();
    stage.Monster({1, 0, 0});
    auto far = stage.Monster({15, 0, 0}, BrObjType::CtMonster, 7),
         near = stage.Monster({10, 0, 0}, BrObjType::CtMonster, 7);
    EXPECT_TRUE(stage.Scene->CurrentBossAgent == near);
    near->Host().SetActive(false);
    stage.Play();
    EXPECT_TRUE(stage.Scene->CurrentBossAgent == far);
    hero->SetPosition({-1, 0, 0});
    stage.Play();
    EXPECT_EQ(RunScript("return calls"), "++-+-");
}

TEST(Targets, AnActorInAnotherPlaneIsNoTargetAndNoBoss) {
    Stage stage;
    RunScript(s_NotesBossBars);
    MonsterInfo row{};
    row.Id = 7;
    row.HpKey = 2;
    AddRow(row);
    auto hero = stage.Hero();
    auto boss = stage.Monster({3, 0, 0}, BrObjType::CtMonster, 7);
    auto enterPlane = [&](int plane) {
        boss->BaseAttribute()->PlaneID = plane;
        stage.Scene->AgentManager->SetPlaneAgentLayer(boss);
        stage.Play();
    };
    stage.Scene->OnSetSelectAgentTarget(boss, false);
    ASSERT_TRUE(hero->TargetMng->DesiredTarget() == boss);
    stage.Scene->SetIsInGame(true);
    SlowDown(*boss, 0.5f);
    ASSERT_EQ(stage.App.Clock.TimeScale, 0.5f);
    enterPlane(7);
    EXPECT_EQ(stage.App.Clock.TimeScale, 1);
    EXPECT_FALSE(stage.Scene->CurrentSelectAgent);
    EXPECT_FALSE(hero->TargetMng->DesiredTarget());
    TargetManager::CSearchCondition condition(Order::TypeDistance, false);
    EXPECT_FALSE(hero->TargetMng->FindEnemy(0, condition));
    stage.Scene->OnSetSelectAgentTarget(boss, false);
    EXPECT_FALSE(stage.Scene->CurrentSelectAgent);
    enterPlane(0);
    EXPECT_TRUE(hero->TargetMng->FindEnemy(0, condition) == boss);
    EXPECT_EQ(RunScript("return calls"), "+-+");
}
