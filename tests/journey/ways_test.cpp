// Interruptions on the player's way, and touches that change it.
#include "actors/agent_player.h"
#include "engine/cameras/camera.h"
#include "engine/physics/collider.h"
#include "engine/rendering/renderer.h"
#include "engine/rendering/texture.h"
#include "net/candgs_msg.h"
#include "sample/server/game.h"
#include "sample/server/records.h"
#include "tests/journey/journey.h"
#include "world/base_attribute.h"
#include "world/trigger_door_button.h"

namespace {

constexpr int Bamboo = 2, Giant = 5, Herb = 6;
// Commands from and to the server, and how a hit moves its victim.
constexpr sample::U8 BeatBack = 4, Touch = 8, GatherNumber = 60, Push = 2, Pull = 10;

class Ways : public Journey {
 protected:
    void SetUp() override { EnterWorld("Swordsman"); }
    void TearDown() override { EXPECT_EQ(Failures(), std::vector<std::string>{}); }

    // A monster's hit that drives the player to a place, or pulls him there at once.
    void Hit(sample::U8 kind, float x, float z) {
        World.InGame([=](sample::Game& game) {
            const sample::Player& player = game.Players.front();
            auto speed = sample::Packed(kind == Push ? 4 : 0);
            player.Send(
                sample::Command(player.Id(), BeatBack)
                    .Add(Bamboo, kind, sample::Packed(1), speed, sample::Packed(x), sample::Packed(z), sample::U8(1)));
        });
    }
    void FollowTheTracker() {
        Click("Main/Tracker");
        Await("the player runs", [] { return Plays(*Me(), "run"); });
        Wait(0.5f);
        EXPECT_TRUE(Shown("Main/Seeking"));
    }
    void ExpectNothingLeftOfTheJourney() {
        Wait(1.5f);
        EXPECT_TRUE(Plays(*Me(), "idle"));
        EXPECT_GT(DistanceTo(*Me(), 47, 53), 8);
        EXPECT_FALSE(Shown("TalkBeyond3DPanel/Text") || Shown("Main/Seeking"));
        EXPECT_EQ(Actions(Touch).size(), 0u);
        float z = Me()->Position().z;
        DragFrom(PixelOf(*Shown("Main/Joystick")), {0, 60});
        EXPECT_GT(Me()->Position().z, z) << "the stick leads him away at once";
        SteerTo(50, 70);
    }
};

}  // namespace

TEST_F(Ways, AMissionsJourneyThatIsCutShortTalksToNobodyFromAfar) {
    Await("the elder has an offer", [] { return bool(engine::FindActive("OfferMark(Clone)")); });
    SteerTo(50, 70);
    FollowTheTracker();
    Click("Main/Skills/Skill2");
    ExpectNothingLeftOfTheJourney();
    FollowTheTracker();
    ForgetMessages();
    Hit(Push, Me()->Position().x, Me()->Position().z + 3);
    Await("he tells that he stands", [this] { return Actions(sample::Stop).size() == 1; });
    ExpectNothingLeftOfTheJourney();

    FollowTheTracker();
    World.InGame(
        [](sample::Game& game) { game.Players.front().Send(sample::Message(GMI_STOC_SCENE_STORY_DATA).Add(1)); });
    AwaitText("MoviePlotPanel/Line", "得用封印");
    EXPECT_EQ(Actions(Touch).size(), 0u);
    AwaitText("TalkBeyond3DPanel/Text", "帮我赶走");
    EXPECT_LT(DistanceTo(*Me(), 47, 53), 4);
}

TEST_F(Ways, ATapLeadsAwayFromAnEnemyAfterABrokenRunToHim) {
    auto monster = Actor(Bamboo);
    Tap(*monster);
    Await("the player runs to it", [] { return Plays(*Me(), "run"); });
    engine::Vector3 beside = monster->Position() + engine::Vector3(-1, 0, -1);
    Hit(Pull, beside.x, beside.z);
    Await("it has pulled him near", [&] { return DistanceTo(*Me(), beside.x, beside.z) < 0.5f; });
    Wait(1);
    TapPlace(50, 54);
    Await("he comes away", [] { return DistanceTo(*Me(), 50, 54) < 0.7f; });
}

TEST_F(Ways, ARevivedPlayerStandsWhereTheServerHasPutHim) {
    SteerTo(50, 56);
    Kill();
    Click("Main/Tracker");
    Wait(0.5f);
    EXPECT_FALSE(Shown("Main/Seeking")) << "the dead set out for nothing";
    GetUp();
    EXPECT_LT(DistanceTo(*Me(), 50, 50), 0.01f);
}

TEST_F(Ways, TheButtonToGatherStaysWhileThePlayerStandsAtItsPlace) {
    GoTo(2);
    Await("the places are there", [] { return Actor(Herb) && Actor(Giant); });
    for (auto [id, z] : {std::pair(Herb, 31.0f), {Giant, 35.0f}}) {
        auto handle = engine::SceneObject::Create("Handle", &Actor(id)->Placement());
        handle->Placement().SetPosition({57, 0, z});
        handle->Add<CTriggerDoorButton>();
        auto volume = handle->Add<engine::BoxCollider>();
        volume->SetSize(engine::Vector3::One * (4 / Actor(id)->Placement().LocalScale().x));
        volume->SetIsTrigger(true);
    }
    Actor(Giant)->BaseAttribute()->SecondType = MonsterSecondType::NPC_SECOND_TYPE_FUBEN_COLLECTION;
    SteerTo(55.5f, 31);
    Await("he can gather", [] { return bool(Shown("Main/Skills/Collect")); });
    // The player goes to the other place and back.
    SteerTo(55.5f, 33);
    SteerTo(55.5f, 31);
    EXPECT_TRUE(Shown("Main/Skills/Collect"));
    // Where both places overlap, the first one keeps the button.
    SteerTo(55.5f, 35);
    EXPECT_TRUE(Shown("Main/Skills/Collect"));
    SteerTo(55.5f, 31);
    World.InGame(
        [](sample::Game& game) { game.Players.front().Send(sample::Command(Giant, GatherNumber).Add(sample::U8(0))); });
    Wait(0.5f);
    ForgetMessages();
    Click("Main/Skills/Collect");
    Wait(0.3f);
    ASSERT_EQ(Actions(Touch).size(), 1u);
    EXPECT_EQ(Actions(Touch).front().Take<int32_t>(), Herb);
}

TEST_F(Ways, ATapMeetsTheGroundFromTheHighestPlaceOfTheCamera) {
    for (int turn = 0; turn < 20; ++turn, Wait(0.2f)) engine::Single<engine::Input>().TurnWheel(-3);
    DragFrom({500, 600}, {0, -400});
    Release();
    Wait(1);
    EXPECT_GT(engine::Camera::Main()->Placement().Position().y, 15);
    TapPlace(50, 55);
    Await("the player has come", [] { return DistanceTo(*Me(), 50, 55) < 0.3f; });
    EXPECT_NEAR(Me()->Position().y, 0, 0.1f);
}

TEST_F(Ways, AHutIsSeeThroughWhileItHidesThePlayer) {
    World.InGame([](sample::Game& game) { game.Transfer(game.Players.front(), {1, 40, 60}); });
    AwaitWorld();
    auto walls = engine::FindByPath("Ground/Hut/Walls")->Get<engine::MeshRenderer>();
    auto isSeeThrough = [&] { return walls->SharedMaterial()->ShaderName() == "Custom/Alpha"; };
    auto picture = walls->SharedMaterial()->GetTexture("_MainTex");
    EXPECT_TRUE(picture);
    Await("the hut is see-through", isSeeThrough);
    EXPECT_EQ(walls->SharedMaterial()->GetTexture("_MainTex"), picture);
    SteerTo(46, 57);
    Await("it is whole again", [&] { return !isSeeThrough(); });
}

TEST_F(Ways, TheServersKnowWhereAWallHasEndedADash) {
    SteerTo(45, 54);
    SteerTo(44, 54);
    Click("Main/Skills/Roll");
    Await("the player dashes", [] { return Plays(*Me(), "dash"); });
    Await("he stands at the hut", [] { return Plays(*Me(), "idle"); });
    Wait(0.5f);
    EXPECT_LT(DistanceTo(*Me(), OnServer().Where.X, OnServer().Where.Z), 0.3f);
}

TEST_F(Ways, TheFirstPressOfTheAttackButtonLeadsToAnEnemyInSight) {
    EXPECT_GT(DistanceTo(*Me(), Actor(Bamboo)->Position().x, Actor(Bamboo)->Position().z), 8);
    Click("Main/Skills/Attack");
    Await("the player runs", [] { return Plays(*Me(), "run"); });
    Await("he strikes", [] { return Plays(*Me(), "attack1"); });
    Await("he hits", [this] {
        bool isHurt = false;
        World.InGame([&](sample::Game& game) {
            for (int one : {Bamboo, Bamboo + 1}) isHurt |= game.FindInhabitant(one)->Health < 60;
        });
        return isHurt;
    });
    EXPECT_FALSE(Reads("No enemy is near"));
}

TEST_F(Ways, ANewcomerSeesTheMonstersWalkOn) {
    World.InGame([](sample::Game& game) { game.FindInhabitant(Giant)->Where = {sample::Valley, 50, 64}; });
    GoTo(sample::Valley);
    Await("the giant comes home", [] { return Actor(Giant) && DistanceTo(*Actor(Giant), 64, 64) < 1; });
}
