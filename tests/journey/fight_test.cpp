// Walking and fighting in the sample world, by touches alone.
#include <random>

#include "actors/agent_player.h"
#include "combat/base_buffer_property.h"
#include "effects/particle_info.h"
#include "engine/audio/audio_source.h"
#include "engine/cameras/camera.h"
#include "engine/input/input.h"
#include "engine/scenes/scene.h"
#include "engine/scenes/scene_loader.h"
#include "engine/widgets/label.h"
#include "engine/widgets/progress_bar.h"
#include "engine/window/stick_finger.h"
#include "engine/window/window.h"
#include "models/sing_place.h"
#include "net/candgs_msg.h"
#include "sample/server/game.h"
#include "sample/server/records.h"
#include "tables/records/buff_info.h"
#include "tests/journey/journey.h"
#include "tests/support/tables.h"
#include "ui/hud/ui_hud.h"
#include "ui/hud/ui_hud_fix.h"
#include "world/base_attribute.h"

using sample::ServerKind;

namespace {

// Object ids of the sample's monsters.
constexpr int NearBamboo = 2, FarBamboo = 3, Rock = 5;

class MainRoad : public Journey, public testing::WithParamInterface<const char*> {
 protected:
    void SetUp() override { EnterWorld(GetParam()); }
    void TearDown() override { EXPECT_EQ(Failures(), std::vector<std::string>{}); }

    static bool IsMage() { return GetParam() == std::string("Mage"); }
    static float Bar(const std::string& path) { return Shown(path)->Get<engine::ProgressBar>()->Value(); }

    static bool Sounds(const std::string& name) {
        bool found = false;
        for (const auto& scene : engine::App::Get().Scenes()) {
            scene->Walk(false, [&](const engine::SceneObject& object) {
                auto source = object.Get<engine::AudioSource>();
                found |= source && source->IsPlaying() && source->Clip->Name.find(name) != std::string::npos;
                return false;
            });
        }
        return found;
    }

    // The frames after which every skill can be used again.
    static constexpr int Pause = 150;

    float HealthOnServer(int monster) {
        float health = 0;
        World.InGame([&](sample::Game& game) { health = game.FindInhabitant(monster)->Health; });
        return health;
    }
    // The player, for so many seconds; 0 ends it.
    void Stun(int seconds) {
        constexpr int stun = 7, glitter = 4;
        AddRow(CBuffInfo{.Id = stun,
                         .BuffType = EBaseBufferType::BT_Stn,
                         .EffectId = glitter,
                         .EffectPlace = ENUM_SING_PLACE::SING_PLACE_FootSteps_New,
                         .EffectRelevance = ENUM_ASS_OBJ_TYPE::ASS_OBJ_TYPE_ALLWAY});
        World.InGame([&](sample::Game& game) {
            for (const sample::Message& change : sample::BuffChange(Me()->BaseAttribute()->CRID, stun, seconds))
                game.Tell(game.Players.front().Where().Scene, change);
        });
    }
    // An effect that shows for a short time only may have to be loaded first: then the skill is used again.
    void AwaitOfSkill2(const std::string& what, const std::string& effect) {
        Await(what, [&, frames = 0]() mutable {
            if (!ShowsEffect(effect) && LoadsTakeTime() && ++frames % Pause == 0) Click("Main/Skills/Skill2");
            return ShowsEffect(effect);
        });
    }
    // Within a second.
    bool Staggers(const Agent& actor) {
        bool found = false;
        for (int frame = 0; frame < 30; ++frame, Step()) found |= Plays(actor, "hit");
        return found;
    }
    void ExpectStandingAt(float x, float z) {
        Await("the player stands", [] { return Plays(*Me(), "idle"); });
        Wait(0.3f);
        EXPECT_LT(DistanceTo(*Me(), x, z), 0.7f);
        EXPECT_NEAR(Me()->Position().y, 0, 0.05f);
        EXPECT_LT(DistanceTo(*Me(), OnServer().Where.X, OnServer().Where.Z), 0.2f);
    }
};

class SlowDevice : public Journey {
 protected:
    void PassTime() override { World.Pass(FrameTime); }
    void StepClient() override { App.Step(FrameTime); }

 private:
    static constexpr float FrameTime = 0.1f;
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(, MainRoad, testing::Values("Swordsman", "Mage"), [](const auto& info) { return info.param; });

TEST_P(MainRoad, WalksByTapAndJoystickUnderTheCamera) {
    // The name stands over the head, and so a little above the middle of the screen.
    engine::Vector3 name = Me()->HUD->UIHUDFix->Placement().LocalPosition();
    EXPECT_LT(Distance(name, {0, 60, 0}), 40);

    TapPlace(50, 54);
    Await("the player runs", [] { return Plays(*Me(), "run"); });
    Await("a ring marks the goal", [] { return ShowsEffect("Step"); });
    ExpectStandingAt(50, 54);
    SteerTo(47, 52);
    ExpectStandingAt(47, 52);
    EXPECT_LT(Me()->Forward().x, -0.5f);
    // The elder stands at 47, 53, and the map has three pixels for a unit.
    engine::Vector3 elder = Shown("Main/Minimap/Turning/NPC0")->Placement().LocalPosition();
    EXPECT_LT(Distance(elder, {0, 3, 0}), 2.5f);

    const engine::Transform& camera = engine::Camera::Main()->Placement();
    DragFrom({500, 500}, {200, 0});
    Release();
    Wait(1);
    EXPECT_GT(std::abs(camera.Forward().x), 0.3f);
    float distance = Distance(camera.Position(), Me()->Position());
    for (float way : {1.0f, -1.0f}) {
        auto& input = engine::Single<engine::Input>();
        input.TouchDown(1, {600, 500});
        input.TouchDown(2, {800, 500});
        for (float pixels = 10; pixels < 80; pixels += 10) {
            Step();
            input.TouchMove(1, {600 - way * pixels, 500});
            input.TouchMove(2, {800 + way * pixels, 500});
        }
        input.TouchUp(1);
        input.TouchUp(2);
        Wait(0.5f);
        float before = std::exchange(distance, Distance(camera.Position(), Me()->Position()));
        EXPECT_GT(way * (before - distance), 1);
    }
    ExpectStandingAt(47, 52);

    // The joystick goes by the turned camera.
    SteerTo(47, 48);
    ExpectStandingAt(47, 48);
    engine::Vector3 ahead = Me()->Position() + Me()->Forward() * 4;
    Click("Main/Skills/Roll");
    Await("the player dashes", [] { return Plays(*Me(), "dash"); });
    ExpectStandingAt(ahead.x, ahead.z);
}

TEST_P(MainRoad, WalksByKeysBesideTheMouseAndZoomsByTheWheel) {
    engine::StickFinger keys;
    auto play = [&](int frames) {
        for (; frames > 0; --frames, Step()) {
            keys.Report(engine::Single<engine::Window>().StickPlace);
        }
    };
    const engine::Transform& camera = engine::Camera::Main()->Placement();
    using enum engine::StickFinger::Way;
    for (auto [key, degrees] : {std::pair(Up, 0.0f), {Right, 90.0f}, {Down, 180.0f}, {Left, 270.0f}}) {
        engine::Vector3 start = Me()->Position();
        keys.Hold(key, true);
        play(15);
        keys.Hold(key, false);
        play(15);
        auto way = engine::Quaternion::Euler(0, camera.EulerAngles().y + degrees, 0) * engine::Vector3::Forward;
        EXPECT_GT(Dot((Me()->Position() - start).Normalized(), way), 0.9f) << degrees;
        EXPECT_TRUE(Plays(*Me(), "idle")) << degrees;
    }

    engine::Vector3 place = Me()->Position();
    engine::Single<engine::Input>().MouseMove({700, 500});
    play(2);
    for (float turns : {1.0f, 1.0f, -1.0f, -1.0f}) {
        float before = Distance(camera.Position(), place);
        engine::Single<engine::Input>().TurnWheel(turns);
        play(20);
        EXPECT_GT(turns * (before - Distance(camera.Position(), place)), 0.2f) << turns;
    }
    EXPECT_EQ(Me()->Position(), place) << "the wheel taps nothing";

    keys.Hold(Up, true);
    play(5);
    Click("Main/Skills/Roll");
    Await("the player dashes", [] { return Plays(*Me(), "dash"); });
    Await("the key is still held", [] { return Plays(*Me(), "run"); });
}

TEST_P(MainRoad, KillsASelectedMonsterAndPicksUpItsDrop) {
    auto monster = Actor(NearBamboo);
    Tap(*monster);
    Await("it is the target", [] { return bool(Shown("Main/Target/Name")); });
    auto awaitAtABlow = [this](const std::string& what, const std::function<bool()>& isSo) {
        AwaitInAFight(what, NearBamboo, isSo);
    };
    awaitAtABlow("a ring marks it", [] { return ShowsEffect("Ring"); });
    awaitAtABlow("the player strikes", [] { return Plays(*Me(), "attack1"); });
    if (IsMage()) awaitAtABlow("a bullet flies", [] { return ShowsEffect("Wind"); });
    awaitAtABlow("sparks fly", [] { return ShowsEffect("Flash"); });
    awaitAtABlow("the hit is heard", [] { return Sounds("Hit"); });
    awaitAtABlow("a number rises", [&] { return Reads(IsMage() ? "11" : "12") && Bar("Main/Target/Health") < 1; });
    Await("the second step follows", [] { return Plays(*Me(), "attack2"); });
    EXPECT_TRUE(IsSeenTurnedAlike());
    Await("it strikes back", [] { return Bar("Main/Player/Health") < 1; });
    Await("it dies", [&] { return Plays(*monster, "death"); });
    EXPECT_EQ(HealthOnServer(NearBamboo), 0);
    Await("the player gains experience", [&] { return Reads("40") && Bar("Main/Experience") == 0.4f; });
    EXPECT_FALSE(Shown("Main/Target/Name"));

    Await("it has dropped something", [&] { return Reads("Small potion"); });
    AwaitMessage("the player picks it up", ServerKind::Game, GMI_CTOS_GS_PICK_ITEM);
    AwaitText("Main/Tip", "获得 Got 小回春丹");
    Await("it is gone", [&] { return !Actor(NearBamboo) && !Reads("Small potion"); });
    Await("and comes back", [] { return Actor(NearBamboo) && Plays(*Actor(NearBamboo), "idle"); });
}

TEST_P(MainRoad, AimsASkill) {
    SteerTo(50, 58);
    // Away from it, and then at it: up on the screen is north.
    for (float side : {-1.0f, 1.0f}) {
        engine::Vector3 way = (Actor(NearBamboo)->Position() - Me()->Position()) * side;
        Drag("Main/Skills/Skill1", engine::Vector2(way.x, way.z) * 7);
        Wait(0.5f);
        EXPECT_TRUE(ShowsEffect(IsMage() ? "BlueCircle" : "BlueSector"));
        Release();
        Await("the player casts", [] { return Plays(*Me(), "skill1"); });
        EXPECT_EQ(Staggers(*Actor(NearBamboo)), side > 0);
        EXPECT_LT(Bar("Main/Player/Mana"), 1);
        EXPECT_EQ(HealthOnServer(NearBamboo), side < 0 ? 60 : 30);
        if (side > 0) break;

        Click("Main/Skills/Skill1");
        AwaitText("Main/Tip", "技能还没有准备好");
        Wait(3.5f);
    }
    EXPECT_EQ(Actions(sample::UseSkill).size(), 2u);
    EXPECT_EQ(HealthOnServer(FarBamboo), 60);
}

TEST_P(MainRoad, HitsWithASkillThatIsTappedOnTheRun) {
    // The run leads past the monster, which strolls on meanwhile and must not get out of the skill's reach.
    SteerTo(50, 60);
    Await("the monster strolls near", [] { return DistanceTo(*Actor(NearBamboo), 54, 59) < 0.2f; });
    auto& input = engine::Single<engine::Input>();
    engine::Vector2 stick = PixelOf(*Shown("Main/Joystick"));
    input.TouchDown(1, stick);
    for (int frame = 0; frame < 10; ++frame) {
        Step();
        input.TouchMove(1, stick - engine::Vector2(0, 60));
    }
    ASSERT_TRUE(Plays(*Me(), "run"));
    input.TouchDown(2, PixelOf(*Shown("Main/Skills/Skill1")));
    Step(4);
    input.TouchUp(2);
    Await("the player casts", [] { return Plays(*Me(), "skill1"); });
    input.TouchUp(1);
    Wait(1);
    EXPECT_EQ(HealthOnServer(NearBamboo), 30);
}

TEST_P(MainRoad, UsesASkillOnTheWayToAnEnemyAndBetweenTheStrokes) {
    Tap(*Actor(NearBamboo));
    Await("the player runs to it", [] { return Plays(*Me(), "run"); });
    Click("Main/Skills/Roll");
    Await("he dashes", [] { return Plays(*Me(), "dash"); });
    Await("he stands", [] { return Plays(*Me(), "idle"); });

    Tap(*Actor(NearBamboo));
    Await("he strikes", [] { return Plays(*Me(), "attack1"); });
    Step(12);
    Click("Main/Skills/Skill1");
    Step(5);
    EXPECT_TRUE(Plays(*Me(), "skill1"));

    Await("he stands again", [] { return Plays(*Me(), "idle"); });
    Drag("Main/Skills/Attack", {});
    Await("he strikes again", [] { return Plays(*Me(), "attack1"); });
    Release();
    Step(9);
    Click("Main/Skills/Skill2");
    Step(5);
    EXPECT_TRUE(Plays(*Me(), "skill2"));
}

TEST_P(MainRoad, StaggersAMonsterThatHasStruck) {
    SteerTo(53, 57);
    // The skill's bullet has to be loaded already: nothing staggers a monster that strikes again meanwhile.
    Click("Main/Skills/Skill1");
    Settle(5);
    auto monster = Actor(NearBamboo);
    for (const char* clip : {"attack1", "idle"})
        Await("it plays " + std::string(clip), [&] { return Plays(*monster, clip); });
    Click("Main/Skills/Skill1");
    AwaitInAFight("it staggers", NearBamboo, [&] { return Plays(*monster, "hit"); });
}

TEST_P(MainRoad, AStunEndsThoughTheMonsterStaggersMeanwhile) {
    if (LoadsTakeTime()) GTEST_SKIP() << "The first use of a skill may take longer to load than the stun lasts";
    auto isStunned = [this] {
        bool found = false;
        World.InGame([&](sample::Game& game) { found = game.FindInhabitant(NearBamboo)->Buffs != 0; });
        return found;
    };
    SteerTo(53, 57);
    Click("Main/Skills/Skill1");
    Await("it is stunned", isStunned);
    Wait(1.1f);
    Click("Main/Skills/Skill2");
    Await("it staggers", [&] { return HealthOnServer(NearBamboo) < 30; });
    EXPECT_TRUE(isStunned());
    Wait(1);
    EXPECT_FALSE(isStunned());
}

TEST_P(MainRoad, AttacksWhileTheButtonIsHeld) {
    SteerTo(54, 59);
    Drag("Main/Skills/Attack", {});
    Await("the monster is hurt", [&] { return HealthOnServer(NearBamboo) < 40; });
    Release();
    Wait(2);
    EXPECT_GT(HealthOnServer(NearBamboo), 0);
}

TEST_P(MainRoad, EachClickOnTheEnemyAndEachShortPressGoesOnWithTheFight) {
    SteerTo(54, 46);
    std::mt19937 dice(7);
    auto press = [&] {
        Drag("Main/Skills/Attack", {});
        Step(int(dice() % 6));
        Release();
    };
    auto click = [this] { Tap(*Actor(NearBamboo)); };
    auto stepAsideAndClick = [&] {
        Drag("Main/Joystick", {-60, 0});
        Release();
        click();
    };
    const std::pair<const char*, std::function<void()>> touches[] = {
        {"a press", press}, {"a click", click}, {"a step aside and a click", stepAsideAndClick}};
    for (int round = 0; round < 4; ++round) {
        for (const auto& [name, touch] : touches) {
            touch();
            size_t strokes = Actions(sample::UseSkill).size();
            AwaitInAFight(fmt::format("he fights on after {}", name), NearBamboo,
                          [&] { return Actions(sample::UseSkill).size() > strokes + 2; });
            Step(int(dice() % 12));
        }
    }
    SteerTo(54, 50);
    size_t strokes = Actions(sample::UseSkill).size();
    Wait(3);
    EXPECT_EQ(Actions(sample::UseSkill).size(), strokes) << "he has turned away";
}

TEST_P(MainRoad, WhoRunsUpToTheEnemyAndPressesAttackFightsOn) {
    SteerTo(54, 50);
    engine::StickFinger keys;
    auto play = [&](int frames) {
        for (; frames > 0; --frames, Step()) keys.Report(engine::Single<engine::Window>().StickPlace);
    };
    keys.Hold(engine::StickFinger::Way::Up, true);
    // The last press counts.
    for (int press = 0; press < 2; ++press) {
        play(15);
        Click("Main/Skills/Attack");
    }
    // He sees the stroke, and lets the key go.
    play(13);
    keys.Hold(engine::StickFinger::Way::Up, false);
    play(1);
    AwaitInAFight("he fights on", NearBamboo, [this] { return Actions(sample::UseSkill).size() > 2; });
}

TEST_P(MainRoad, WhoPressesAttackOnTheRunHearsThatNobodyIsNear) {
    SteerTo(54, 20);
    auto& input = engine::Single<engine::Input>();
    engine::Vector2 stick = PixelOf(*Shown("Main/Joystick"));
    input.TouchDown(1, stick);
    Step();
    input.TouchMove(1, stick + engine::Vector2(60, 0));
    Step(5);
    Click("Main/Skills/Attack");
    AwaitText("Main/Tip", "附近没有敌人");
}

TEST_P(MainRoad, AClickLeadsToAnEnemyAsFarAsThePlayerSees) {
    SteerTo(54, 30);
    DragFrom({500, 400}, {0, 200});
    Release();
    Wait(1);
    Tap(*Actor(NearBamboo));
    Await("the monster is hurt", [&] { return HealthOnServer(NearBamboo) < 60; });
}

TEST_P(MainRoad, AShortPressOnTheWayIsForWhomThePlayerComesNear) {
    TapPlace(53, 57);
    Await("the player runs", [] { return Plays(*Me(), "run"); });
    Click("Main/Skills/Attack");
    Await("the monster is hurt", [&] { return HealthOnServer(NearBamboo) < 60; });
}

TEST_P(MainRoad, AHeldAttackGoesFromOneEnemyToTheNext) {
    SteerTo(54, 50);
    Drag("Main/Skills/Attack", {});
    for (int monster : {NearBamboo, FarBamboo}) Await("a monster dies", [&] { return HealthOnServer(monster) <= 0; });
}

TEST_P(MainRoad, AHeldAttackThatHasLedToAnEnemyEndsWithTheButton) {
    SteerTo(54, 50);
    Drag("Main/Skills/Attack", {});
    Await("the monster is hurt", [&] { return HealthOnServer(NearBamboo) < 60; });
    Release();
    Wait(4);
    EXPECT_GT(HealthOnServer(NearBamboo), 0);
}

TEST_P(MainRoad, AnAttackThatIsLetGoAsTheEnemyFallsGoesOnToNobody) {
    SteerTo(54, 57.5f);
    Drag("Main/Skills/Attack", {});
    Await("the monster dies", [&] { return HealthOnServer(NearBamboo) <= 0; });
    Release();
    Wait(4);
    EXPECT_GT(HealthOnServer(FarBamboo), 40) << "One stroke may have begun";
}

TEST_P(MainRoad, AnAttackHeldOnTheRunStrikesWhomThePlayerComesNear) {
    TapPlace(53, 57);
    Await("the player runs", [] { return Plays(*Me(), "run"); });
    Drag("Main/Skills/Attack", {});
    Await("the monster is hurt", [&] { return HealthOnServer(NearBamboo) < 40; });
}

TEST_P(MainRoad, GetsABuffThatEnds) {
    Click("Main/Skills/Skill2");
    AwaitText("Main/Player/Buffs", "回春");
    AwaitOfSkill2("it shows on the player", "Mending");
    Await("it ends", [&] { return !Reads("Mending") && !ShowsEffect("Mending"); });
}

TEST_P(MainRoad, IsStunnedUnderStars) {
    Stun(3);
    Await("stars appear", [] { return ShowsEffect("Glitter"); });
    engine::Vector3 stars = engine::FindActive("Glitter(Clone)")->Placement().Position() - Me()->Position();
    EXPECT_LT(Distance(stars, {0, 1.9f, 0}), 0.3f) << "they stand over the head";
    Stun(0);
    Await("they are gone", [] { return !ShowsEffect("Glitter"); });
}

TEST_P(MainRoad, AStunHoldsUpAHeldAttack) {
    SteerTo(54, 57.5f);
    Drag("Main/Skills/Attack", {});
    AwaitInAFight("the player strikes", NearBamboo, [] { return Plays(*Me(), "attack1"); });
    Stun(3);
    AwaitInAFight("he stands", NearBamboo, [] { return Plays(*Me(), "idle"); });
    size_t strokes = Actions(sample::UseSkill).size();
    Wait(1);
    EXPECT_EQ(Actions(sample::UseSkill).size(), strokes);
    Stun(0);
    AwaitInAFight("he strikes again", NearBamboo, [] { return Plays(*Me(), "attack1"); });
}

TEST_P(MainRoad, FightsAutomatically) {
    Click("Main/Auto");
    EXPECT_TRUE(Shown("Main/Auto/On"));
    for (int monster : {NearBamboo, FarBamboo}) Await("a monster dies", [&] { return !Actor(monster); });
    AwaitText("Main/Player/Level", "2级");

    Click("Main/Auto");
    Wait(2);
    size_t skills = Actions(sample::UseSkill).size();
    Wait(12);
    EXPECT_EQ(Actions(sample::UseSkill).size(), skills);
}

TEST_P(MainRoad, GoesThroughTheGateDiesAndRevives) {
    SteerTo(50, 80);
    AwaitWorld();
    EXPECT_EQ(engine::ActiveSceneName(), "valley");
    AwaitText("Main/Minimap/Scene", "青竹谷");
    ExpectStandingAt(50, 26);

    // Clips have their events in a second scene too.
    Click("Main/Skills/Skill2");
    AwaitOfSkill2("a skill shows", "Whirl");
    AwaitOfSkill2("its buff comes", "Mending");
    Await("its buff ends", [&] { return !ShowsEffect("Mending"); });

    SteerTo(62, 50);
    SteerTo(63.5f, 61);
    Await("the giant strikes", [] { return Plays(*Actor(Rock), "attack2"); });
    EXPECT_TRUE(Shown("Main/Target/Name")->Get<engine::Label>()->Text().find("Rock giant") != std::string::npos);
    Await("the player dies", [] { return Plays(*Me(), "death") && Shown("PlayerRevivePanel/Revive"); });
    EXPECT_EQ(Bar("Main/Player/Health"), 0);
    Wait(2);
    Click("PlayerRevivePanel/Revive");
    Await("and gets up", [] { return !Shown("PlayerRevivePanel/Revive") && Bar("Main/Player/Health") == 1; });
    ExpectStandingAt(50, 26);
    TapPlace(50, 30);
    Await("the player runs again", [] { return Plays(*Me(), "run"); });
    ExpectStandingAt(50, 30);
}

TEST_F(SlowDevice, AHeldAttackGoesOnToTheSecondStroke) {
    EnterWorld("Swordsman");
    SteerTo(54, 59);
    Drag("Main/Skills/Attack", {});
    for (const char* stroke : {"attack1", "attack2"}) Await(stroke, [&] { return Plays(*Me(), stroke); });
}
