// The cave off the valley, from its entry film to the way out; and a way through several scenes.
#include "actors/agent_player.h"
#include "core/ioo.h"
#include "engine/scenes/scene_loader.h"
#include "engine/widgets/label.h"
#include "engine/widgets/progress_bar.h"
#include "features/player_setting_manager.h"
#include "models/ride_mount_manager.h"
#include "sample/server/game.h"
#include "sample/server/records.h"
#include "sample/server/subjects.h"
#include "tests/journey/journey.h"
#include "world/main_player_info.h"

namespace {

constexpr int Guard = 401, OtherGuard = 402, King = 403, Lever = 414;

class Dungeon : public Journey {
 protected:
    void SetUp() override { EnterWorld("Swordsman"); }
    void TearDown() override { EXPECT_EQ(Failures(), std::vector<std::string>{}); }
    void PassTime() override { World.Pass(FrameTime); }
    void StepClient() override { App.Step(FrameTime); }

    float FrameTime = 1.0f / 30;

    void GoIn() {
        GoTo(sample::Valley);
        SteerTo(56, 82);
        AwaitWorld();
        AwaitText("MoviePlotPanel/Line", "石卫守着路");
        EXPECT_EQ(engine::ActiveSceneName(), "cave");
        EXPECT_FALSE(Shown("Main/Joystick"));
        AwaitText("MoviePlotPanel/Line", "里面有东西");
        Await("the film is over", [] { return bool(Shown("Main/Joystick")); });
    }
    // The player fights automatically from the next dungeon on.
    static void FightAutomatically() { Ioo::User()->PlayerSettingManager->AutoAttack = 1; }
    // Leaves the monsters so little health that one blow is enough.
    void Weaken(std::initializer_list<int> monsters) {
        World.InGame([&](sample::Game& game) {
            for (int monster : monsters) game.FindInhabitant(monster)->Health = 5;
        });
    }
    void Slay(int monster) {
        Weaken({monster});
        Await("it is there", [&] { return bool(Actor(monster)); });
        Tap(*Actor(monster));
        Await("it is dead", [&] { return !Actor(monster) || !Actor(monster)->IsAlive(); });
    }
    // The film of a door or an entrance. The player's gains meanwhile stand on the main screen afterwards.
    void AwaitShow(const std::string& what) {
        Await(what + " is shown", [] { return !Shown("Main/Joystick"); });
        World.InGame([](sample::Game& game) { game.GiveExperience(game.Players.front(), 1); });
        Await(what + " has been shown", [] { return bool(Shown("Main/Joystick")); });
    }
    static bool IsTarget(const std::string& name) {
        Object shown = Shown("Main/Target/Name");
        return shown && shown->Get<engine::Label>()->Text().find(name) != std::string::npos;
    }
    static bool Reaches(float z) { return Me()->IsCanGoToTarget({50, 0, z}); }
};

}  // namespace

TEST_F(Dungeon, LeadsByAFenceALeverAndTheKingToTheWayOut) {
    GoIn();
    EXPECT_FALSE(Shown("Main/Auto/On")) << "the cave leaves the fights to the player";

    AwaitText("Main/Tracker/Step", "打败石卫");
    Slay(Guard);
    EXPECT_FALSE(Reaches(45)) << "the other still holds the fence";
    Slay(OtherGuard);
    Await("the fence is open", [] { return Reaches(45); });
    EXPECT_FALSE(Reaches(70));
    EXPECT_FALSE(Shown("Main/Skills/Collect"));
    // The loading screen has been waiting for the film all the time.
    Wait(30);
    EXPECT_FALSE(Shown("Main/Auto/On"));
    AwaitText("Main/Tracker/Step", "拉动拉杆");
    Click("Main/Tracker");
    Await("it has led him to the lever", [] { return bool(Shown("Main/Skills/Collect")); });
    TapPlace(56, 52);
    Await("a tap on the ground leads him around the lever", [] { return DistanceTo(*Me(), 56, 52) < 0.5f; });
    // The player double-clicks the button on his last steps.
    Object use = Shown("Main/Skills/Collect");
    for (int click = 0; click < 2; ++click) Click(*use);
    AwaitShow("the door");
    EXPECT_TRUE(Reaches(70));
    EXPECT_FALSE(Shown("Main/Skills/Collect"));

    SteerTo(50, 57);
    SteerTo(50, 70);
    Await("the king is shown", [] { return !Shown("Main/Joystick"); });
    World.InGame([](sample::Game& game) { game.GiveExperience(game.Players.front(), 1); });
    Await("the king has been shown", [] { return bool(Shown("Main/Joystick")); });
    EXPECT_TRUE(Reads(fmt::format("Experience {}/", OnServer().Experience)));
    SteerTo(50, 72);
    Await("his bar is on the main screen", [] { return IsTarget("石王"); });
    World.InGame([](sample::Game& game) {
        constexpr float NearlyDead = 2;
        game.Tell(sample::Cave, sample::Change(King, sample::Property::Health, NearlyDead));
    });
    Wait(0.5f);
    EXPECT_GT(Shown("Main/Target/Health")->Get<engine::ProgressBar>()->Value(), 0.02f) << "he still lives";
    Slay(King);
    Await("he dies slowly", [this] { return App.Clock.TimeScale < 1; });
    Await("time runs as ever", [this] { return App.Clock.TimeScale == 1; });
    EXPECT_FALSE(Reaches(93));
    Await("the way out is open", [] { return Reaches(93); });
    SteerTo(50, 93);
    AwaitWorld();
    EXPECT_EQ(engine::ActiveSceneName(), "valley");
}

TEST_F(Dungeon, IsDoneByAutomaticFightingToo) {
    FightAutomatically();
    GoIn();
    Await("he fights by himself", [] { return bool(Shown("Main/Auto/On")); });
    Weaken({Guard, OtherGuard});
    Await("he is nearly at the lever", [] { return Me()->Position().z > 49.3f; });
    Me()->MoveBreak();
    AwaitShow("the door");
    AwaitShow("the king");
    Kill();
    GetUp();
    Click("Main/Auto");
    Await("he is on the way back", [] { return Me()->Position().z > 65; });
    Click("Main/Tracker");
    Await("he is back at the king", [] { return Me()->Position().z > 75; });
    Weaken({King});
    Await("he has found the way out", [] { return engine::ActiveSceneName() == "valley"; });
    AwaitWorld();
    EXPECT_FALSE(Shown("Main/Auto/On"));
}

TEST_F(Dungeon, BeginsAnewWhenNobodyIsInIt) {
    FightAutomatically();
    GoIn();
    Weaken({Guard, OtherGuard});
    AwaitShow("the door");
    constexpr int stun = 3;
    World.InGame([](sample::Game& game) {
        game.FindInhabitant(Guard)->Buffs = 1 << stun;
        game.FindInhabitant(Guard)->Facing = 0;
    });
    GoTo(sample::Valley);
    Ioo::User()->PlayerSettingManager->AutoAttack = 0;
    GoIn();
    Await("all are there again", [] { return Actor(Guard) && Actor(OtherGuard) && Actor(Lever); });
    EXPECT_FALSE(Reaches(45));
    EXPECT_FALSE(ShowsEffect("Stars")) << "The guard died stunned";
    EXPECT_LT(Actor(Guard)->Forward().z, -0.9f) << "He looks at whoever comes in";
}

TEST_F(Dungeon, TheKingIsInSightUntilHisEntranceEndsAlsoAtFourFramesASecond) {
    GoIn();
    FrameTime = 0.25f;
    World.InGame([](sample::Game& game) {
        sample::Inhabitant& king = *game.FindInhabitant(King);
        king.Health = king.MaxHealth;
        game.Tell(sample::Cave, sample::CreationOf(king, true));
    });
    Await("the king is shown", [] { return !Shown("Main/Joystick"); });
    Object eye = engine::FindActive("Sight");
    Await("the king has been shown", [&] {
        if (Shown("Main/Joystick")) return true;
        EXPECT_GT(eye->Placement().LocalPosition().y, -1);
        return false;
    });
}

TEST_F(Dungeon, TheKingBeatsAPlayerWhoOnlyStrikesAndLosesToOneWhoStepsAsideAndMends) {
    FightAutomatically();
    GoIn();
    Weaken({Guard, OtherGuard});
    AwaitShow("the door");
    AwaitShow("the king");
    Await("the player falls", [] { return !Me()->IsAlive(); });
    GetUp();
    EXPECT_FALSE(Shown("Main/Auto/On"));
    Click("Main/Tracker");
    Await("the tracker has led him back", [] { return Me()->Position().z > 75 && Plays(*Me(), "idle"); });
    EXPECT_GT(DistanceTo(*Me(), Actor(King)->Position().x, Actor(King)->Position().z), 3) << "before the king";

    Tap(*Actor(King));
    Await("the king falls", [this] {
        if (!Actor(King) || !Actor(King)->IsAlive()) return true;
        if (ShowsEffect("Wrath")) {
            // Towards the middle of the hall.
            float king = Actor(King)->Position().x;
            SteerTo(king < 50 ? king + 6 : king - 6, Me()->Position().z);
            Await("the ring is gone", [] { return !ShowsEffect("Wrath"); });
            Tap(*Actor(King));
        }
        if (Shown("Main/Player/Health")->Get<engine::ProgressBar>()->Value() < 0.6f && Plays(*Me(), "idle"))
            Click("Main/Skills/Skill2");
        return false;
    });
    EXPECT_TRUE(Me()->IsAlive());
}

TEST_F(Dungeon, IsTheEndOfAWayThroughThreeScenesOnAHorseThatIsCalledByItself) {
    World.InGame([](sample::Game& game) { sample::GiveMount(game, game.Players.front()); });
    Wait(0.5f);
    Click("Main/Company/Map");
    Await("the map is there", [] { return bool(Shown("WorldMapPanel/Cave")); });
    Wait(0.2f);
    Click("WorldMapPanel/Cave");
    Await("he rides", [] { return bool(Me()->RideMountManager->MountObj); });
    Await("he is in the valley", [] { return engine::ActiveSceneName() == "valley"; });
    AwaitWorld();
    EXPECT_TRUE(Shown("Main/Seeking"));
    Await("he is in the cave", [] { return engine::ActiveSceneName() == "cave"; });
    AwaitText("MoviePlotPanel/Line", "石卫守着路");
}
