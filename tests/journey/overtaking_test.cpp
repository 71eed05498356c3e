// The server does not wait for the client: its orders come at any moment of a change of the scene, or of a return.
#include "actors/agent_player.h"
#include "assets/asset_manager.h"
#include "core/ioo.h"
#include "engine/assets/loading.h"
#include "engine/scenes/scene_loader.h"
#include "net/candgs_msg.h"
#include "sample/server/game.h"
#include "sample/server/records.h"
#include "scene/cameras/move_camera_manager.h"
#include "shell/game_manager.h"
#include "story/films/movie_plot_event.h"
#include "story/films/movie_plot_manager.h"
#include "tables/records/scene_camera.h"
#include "tests/journey/journey.h"
#include "tests/support/tables.h"
#include "ui/load_prompt_manager.h"
#include "world/main_player_info.h"

namespace {

class Overtaking : public Journey {
 protected:
    static constexpr uint8_t Village = 1, Valley = 2;

    Overtaking() {
        PrintsStages = false;
        EnterWorld();
        // Whatever has "Loading" in its name answers after six frames, all else after one, which
        // leaves a gap before the loading screen where an order can fall in. It is set after
        // EnterWorld, once the first entry is done.
        engine::Single<engine::LoadQueue>().FramesUntilAnswer = [](const std::string& name) {
            return name.find("Loading") != name.npos ? 6 : 1;
        };
    }

    void Transfer(uint8_t scene) {
        World.InGame([&](sample::Game& game) { game.Transfer(game.Players.back(), game.World.SafePlaceIn(scene)); });
    }

    // Lets the given frames of a running change pass, then orders the village and checks that the
    // client ends there with one report of arrival, however far the first change had come.
    void ExpectOneArrivalInTheVillageAfter(int frames, float seconds = 6) {
        SCOPED_TRACE(fmt::format("after {} frames", frames));
        Step(frames);
        // Reports sent before the second order don't count, so the messages are cleared right
        // before it.
        ForgetMessages();
        Transfer(Village);
        Wait(seconds);
        EXPECT_EQ(engine::ActiveSceneName(), "village");
        EXPECT_TRUE(!Shown("Loading/LoadingBackground") && Shown("Main/Joystick") && Me());
        // Taking values uses up the message, so it comes as a copy. The id is compared first, so
        // that bodies of another kind aren't read. The scene is the short after the first two
        // bytes.
        auto isArrival = [](sample::Message message) {
            return message.Id == GMI_CTOS_GS_ENTERROOM_RETURN &&
                   (message.TakeBytes(2), message.Take<int16_t>()) == Village;
        };
        // None would leave the server waiting, and two would mean that the overtaken change was
        // carried out as well.
        EXPECT_EQ(std::ranges::count_if(World.Received(sample::ServerKind::Game), isArrival), 1);
        EXPECT_EQ(Exceptions(), std::vector<std::string>{});
        ForgetMessages();
    }
};

}  // namespace

TEST_F(Overtaking, AChangeThatIsOvertakenEndsInTheLastScene) {
    // Nine moments, from frame 1 to frame 49, spread the second order over the stages of the first
    // change. Each round ends in the village, so the next transfer is a real change again.
    for (int frames = 1; frames < 50; frames += 6) {
        Transfer(Valley);
        ExpectOneArrivalInTheVillageAfter(frames);
    }
}

// A wide scene takes many frames.
TEST_F(Overtaking, SoDoesOneThatIsOvertakenWhileItsSceneIsBeingRead) {
    engine::Single<engine::LoadQueue>().BytesPerFrame = 10'000;
    for (int frames : {0, 20, 40}) {
        Transfer(Valley);
        auto isBeingRead = [] { return engine::ActiveSceneName() == "Loading"; };
        Await("it is being read", isBeingRead);
        Step(frames);
        // If the reading were over by now, the case would no longer test what it is for.
        EXPECT_TRUE(isBeingRead());
        // No further frames pass before the order, but the wait is twice the usual one, because
        // reading is slow here.
        ExpectOneArrivalInTheVillageAfter(0, 12);
    }
}

// Here the new change does not wait for the first one.
TEST_F(Overtaking, SoDoesTheFirstOfAVisit) {
    for (int frames = 9; frames < 30; frames += 4) {
        GoTo(Valley);
        Leave(Break::ReturnToLogin);
        LogIn();
        ChooseRole();
        Await("the loading begins", [] { return bool(Shown("Loading/LoadingBackground")); });
        ExpectOneArrivalInTheVillageAfter(frames);
    }
}

TEST_F(Overtaking, APlayerWhoLeavesWhileABossHidesTheScreenSeesTheLoadingScreen) {
    AddRow(CMoveDateInfo{.Id = 1, .CameraTime = 8});
    // Every way out must bring the joystick back. The animation is started anew in each round,
    // since the round before has ended it.
    for (Break cause : {Break::SceneChange, Break::ReturnToLogin, Break::LostConnection}) {
        auto moves = Ioo::User()->GetMoveCameraManager;
        moves->SetBoosAnimationInfo(1);
        moves->OnPlaySpecialCameraAniamtion();
        EXPECT_FALSE(Shown("Main/Joystick"));
        if (cause == Break::SceneChange)
            GoTo(Valley);
        else
            Leave(cause), ComeBack();
        EXPECT_TRUE(Shown("Main/Joystick"));
    }
    EXPECT_EQ(Exceptions(), std::vector<std::string>{});
}

TEST_F(Overtaking, ABossThatComesWhileThePlayerLeavesHidesNothing) {
    // The camera time is far longer than the wait below, so a screen that was hidden by mistake
    // would still be hidden at the check.
    AddRow(CMoveDateInfo{.Id = 1, .CameraTime = 60});
    // The transfer comes first because it leaves the player in the game. The change of account
    // ends at the login, where no further round could start.
    for (bool returns : {false, true}) {
        returns ? Ioo::GameManager()->ChangeAccount() : Transfer(Valley);
        Await("he leaves", [] { return Ioo::User()->LoadPromptManager->IsLeaving(); });
        auto moves = Ioo::User()->GetMoveCameraManager;
        moves->SetBoosAnimationInfo(1);
        moves->OnPlaySpecialCameraAniamtion();
        EXPECT_TRUE(Shown("Main/Joystick"));
        Wait(5);
        EXPECT_TRUE(Shown(returns ? "OnLogin/Login" : "Main/Joystick"));
    }
}

TEST_F(Overtaking, ABossThatComesWhileAFilmLoadsHidesNoneOfItsLines) {
    AddRow(CMoveDateInfo{.Id = 1, .CameraTime = 20});
    MoviePlotEvent::Request(1);
    Await("the film has begun", [] { return Ioo::User()->GetMoviePlotManager->HasBegun(); });
    auto moves = Ioo::User()->GetMoveCameraManager;
    moves->SetBoosAnimationInfo(1);
    moves->OnPlaySpecialCameraAniamtion();
    AwaitText("MoviePlotPanel/Line", "岩怪醒了");
}

TEST_F(Overtaking, WithoutTheSceneBehindTheLoadingScreenThePlayerIsBackAtTheLogin) {
    auto& bundles = Ioo::AssetBundleManager()->LKGManifest->AllAssetBundles;
    // Kept so that the bundle can be put back. Without it, ComeBack could not pass the loading
    // screen.
    auto scene = bundles["scene_loading"];
    bundles.Remove("scene_loading");
    Transfer(Valley);
    Await("the login is open", [] { return Ioo::GameManager()->GetBackState() == 0 && Shown("OnLogin/Login"); });
    bundles.Set("scene_loading", scene);
    Wait(3);
    ComeBack();
    // The server had moved him before the client failed, so his next visit begins in the valley.
    EXPECT_EQ(engine::ActiveSceneName(), "valley");
}

TEST_F(Overtaking, TheServersOrdersAreVoidForAPlayerWhoLeaves) {
    Ioo::GameManager()->ChangeAccount();
    // Await asks again and again, and each question sends both orders anew while the server still
    // has him in a scene. So they hit many moments of his leaving.
    Await("the login is open", [this] {
        World.InGame([](sample::Game& game) {
            const sample::Player& player = game.Players.front();
            if (!player.InScene) return;
            player.Send(sample::SceneToEnter(game.World.SafePlaceIn(Valley)));
            player.Send(sample::Change(player.Id(), sample::Property::Health, 0.0f));
        });
        return Ioo::GameManager()->GetBackState() == 0;
    });
    // Orders that are still on their way get time to do harm before the scene is checked.
    Wait(3);
    ASSERT_EQ(engine::ActiveSceneName(), "scene_start");
    ComeBack();
    // The zero health was sent to the client alone. The server's own figure was left as it was, so
    // he must come back alive.
    EXPECT_TRUE(Me()->IsAlive());
    EXPECT_EQ(Exceptions(), std::vector<std::string>{});
}
