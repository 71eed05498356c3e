// The chain of missions, by touches alone.
#include "actors/agent_player.h"
#include "engine/cameras/camera.h"
#include "engine/input/input.h"
#include "engine/scenes/scene_loader.h"
#include "models/ride_mount_manager.h"
#include "net/candgs_msg.h"
#include "sample/server/game.h"
#include "sample/server/records.h"
#include "sample/server/subjects.h"
#include "tables/records/filmdata_info.h"
#include "tests/journey/journey.h"
#include "tests/support/tables.h"

namespace {

class Chain : public Journey {
 protected:
    static constexpr int FirstHerb = 6;

    void SetUp() override { EnterWorld(); }
    void TearDown() override { EXPECT_EQ(Failures(), std::vector<std::string>{}); }

    void Answer(const std::string& words) {
        AwaitText("TalkBeyond3DPanel/Text", words);
        Wait(0.2f);
        Click("TalkBeyond3DPanel/Answer");
    }
    void DoubleClick(const std::string& path) {
        // The first click may take it away.
        engine::Vector2 pixel = PixelOf(*Shown(path));
        for (int click = 0; click < 2; ++click) {
            DragFrom(pixel, {});
            Release();
        }
    }
    void FollowToTheFight() {
        Await("the guide points at the tracker", [] { return bool(Shown("NewPlayerGuidePanel/Pointer")); });
        Await("the elder has an offer", [] { return ShowsMark("Offer"); });
        Wait(0.2f);
        DoubleClick("NewPlayerGuidePanel/Pointer/Bubble");
        Answer("帮我赶走");
        EXPECT_FALSE(Shown("NewPlayerGuidePanel/Pointer"));
        Await("he is told how to fight", [this] { return Reads("Press Attack, at"); });
        EXPECT_TRUE(Reads("攻击竹妖 Attack them 0/2")) << "nobody fights for him";
        FightUntil("攻击竹妖 Attack them 1/2");
        Await("the marks say so", [] { return ShowsMark("Task") && ShowsMark("Prey") && !ShowsMark("Offer"); });
    }
    void FightUntil(const std::string& step) {
        Await("the tracker reads " + step, [&] {
            bool stands = Plays(*Me(), "idle");
            if (!Reads(step) && stands) Click("Main/Skills/Attack");
            return Reads(step);
        });
    }
    void FollowToTheFilm() {
        FollowToTheFight();
        FightUntil("回去见村长");
        Answer("多谢");
        Await("he is told of the mission and of his level",
              [this] { return Reads("Mission finished") && Shown("EffectsPanel/LevelUp/Number"); });
        AwaitText("EffectsPanel/LevelUp/Number", "2");
        AwaitWorld();
        // If loads take their time, the film begins before the mark has come, and hides the tracker.
        if (!LoadsTakeTime()) {
            AwaitText("Main/Tracker/Step", "采药 Gather them 1/2");
            EXPECT_FALSE(Actor(FirstHerb));
            EXPECT_TRUE(ShowsMark("Prey"));
        }
        AwaitText("MoviePlotPanel/Line", "岩怪醒了");
    }
    void SendFilm(int id) {
        World.InGame([id](sample::Game& game) {
            game.Players.front().Send(sample::Message(GMI_STOC_SCENE_STORY_DATA).Add(id));
        });
    }
    static bool ShowsMark(const std::string& name) { return bool(engine::FindActive(name + "Mark(Clone)")); }
    void Draw(const std::string& points) {
        auto& input = engine::Single<engine::Input>();
        for (size_t i = 0; i < points.size(); ++i) {
            engine::Vector2 pixel = PixelOf(*Shown(std::string("SealPanel/Board/Point") + points[i]));
            i == 0 ? input.MouseButton(true, pixel) : input.MouseMove(pixel);
            Step(3);
        }
        Release();
    }
};

}  // namespace

TEST_F(Chain, LeadsFromTheElderToTheReward) {
    FollowToTheFilm();
    EXPECT_TRUE(engine::FindActive("Giant"));
    AwaitText("MoviePlotPanel/Line", "得用封印");
    Await("the film is over", [] { return !Shown("MoviePlotPanel/Line") && !engine::FindActive("Giant"); });

    AwaitText("Main/Tracker/Step", "画封印");
    Await("the guide points there again", [] { return bool(Shown("NewPlayerGuidePanel/Pointer")); });
    Click("Main/Tracker");
    Await("the seal is there", [] { return bool(Shown("SealPanel/Board")); });
    Wait(0.5f);
    EXPECT_FALSE(Shown("NewPlayerGuidePanel/Pointer"));
    Draw("1531");
    Wait(3);
    EXPECT_TRUE(Reads("Draw it 0/1"));
    Draw("1351");
    AwaitText("Main/Tracker/Name", "任务完成");
    DoubleClick("Main/Tracker");
    Await("it leads to the ring in the village", [] { return engine::ActiveSceneName() == "village"; });
    AwaitWorld();
    EXPECT_TRUE(Reads("金环")) << "until he is there";
    Await("he flies", [] { return Plays(*Me(), "fly02"); });
    Await("he lands", [this] { return Plays(*Me(), "idle") && !OnServer().Outfit.IsOnLine; });
    Click("Main/Tracker");
    Await("the next click leads to the valley's cave", [] { return engine::ActiveSceneName() == "valley"; });
    AwaitWorld();
    GoTo(sample::Cave);
    GoTo(sample::Village);
    AwaitText("Main/Tracker/Step", "Bag");
    Click("Main/Tracker");
    Await("the bag is open", [] { return bool(Shown("BagPanel/Close")); });
    Wait(0.5f);
    Click("BagPanel/Close");
    AwaitText("Main/Tracker/Step", "跟随");
}

TEST_F(Chain, NoMonsterDisturbsAPlayerWhoListensToTheElder) {
    Click("Main/Tracker");
    AwaitText("TalkBeyond3DPanel/Text", "帮我赶走");
    World.InGame([](sample::Game& game) {
        sample::Inhabitant& monster = *game.FindInhabitant(2);
        const sample::Player& player = game.Players.front();
        monster.Enemy = player.Id();
        monster.Where = monster.Goal = player.Where();
    });
    Wait(3);
    EXPECT_EQ(OnServer().Health, sample::Role::MaxHealth);
}

TEST_F(Chain, AFilmThatOvertakesAnotherTakesTheScreenAndGivesAllBackButTheHorse) {
    constexpr int Mending = 2;
    World.InGame([](sample::Game& game) {
        sample::Player& player = game.Players.front();
        sample::GiveMount(game, player);
        for (const auto& message : sample::BuffChange(player.Id(), Mending, 100)) player.Send(message);
    });
    Await("a buff shows", [] { return ShowsEffect("Mending"); });
    Click("Main/Ride");
    Await("he rides", [] { return bool(Me()->RideMountManager->MountObj); });
    auto own = engine::Camera::Main();

    SendFilm(1);
    AwaitText("MoviePlotPanel/Line", "得用封印");
    SendFilm(AddRow(CFilmdataInfo{3, 1, 1})->Id);
    AwaitText("MoviePlotPanel/Line", "岩怪醒了");
    EXPECT_FALSE(Shown("Main/Tracker") || ShowsEffect("Mending") || own->Host().Active());
    engine::Vector3 eye = engine::Camera::Main()->Placement().Position();
    Wait(1);
    EXPECT_GT(Distance(engine::Camera::Main()->Placement().Position(), eye), 0.3f);

    Click("MoviePlotPanel/Skip");
    Await("screen and buff are back", [] { return Shown("Main/Tracker") && ShowsEffect("Mending"); });
    EXPECT_EQ(engine::Camera::Main(), own);
    EXPECT_FALSE(Me()->RideMountManager->MountObj);
    SteerTo(47, 48);
    EXPECT_EQ(std::ranges::count(World.Received(sample::ServerKind::Game), GMI_CTOS_END_FILM, &sample::Message::Id), 1);
}

TEST_F(Chain, TheBackKeySkipsAFilm) {
    auto pressBack = [this] {
        auto& input = engine::Single<engine::Input>();
        input.KeyDown(engine::Key::Back), Step();
        input.KeyUp(engine::Key::Back), Step();
    };
    SendFilm(1);
    AwaitText("MoviePlotPanel/Line", "岩怪醒了");
    pressBack();
    Await("the film is over", [] { return bool(Shown("Main/Tracker")); });
    EXPECT_FALSE(Shown("MessageTextBox/No"));
}

TEST_F(Chain, AFilmBeginsWhateverThePlayerOpensInTheSameMoment) {
    auto panels = Ioo::PanelManager();
    int films = 0;
    for (int panel : {ENUM_PANEL_BAGPANEL, ENUM_PANEL_WORLDMAPPANEL, ENUM_PANEL_BAGPANEL}) {
        for (int later : {0, 2, 4, 6}) {
            SendFilm(1);
            Await("the film is asked for", [] { return Ioo::User()->MoviePlotID == 1; });
            Step(later);
            panels->CreatePanel(panel, true);
            Await("the film plays", [] { return bool(engine::FindActive("Giant")); });
            // A panel that takes longer to load than the film may lie over it.
            if (Shown("MoviePlotPanel/Skip")) Click("MoviePlotPanel/Skip");
            AwaitMessage("its end is known", sample::ServerKind::Game, GMI_CTOS_END_FILM, ++films);
            panels->DisablePanel(panel, -1, true);
            Await("he can go on", [] { return bool(Shown("Main/Tracker")); });
        }
    }
    SteerTo(47, 48);
}

TEST_F(Chain, AFilmThatComesWhileASceneLoadsPlaysInThatScene) {
    World.InGame([](sample::Game& game) { game.Transfer(game.Players.front(), game.World.SafePlaceIn(2)); });
    Await("the old scene is gone", [] { return !Me(); });
    SendFilm(1);
    Await("its panel is there", [] { return bool(Shown("MoviePlotPanel/Skip")); });
    bool isCovered = bool(Shown("Loading/LoadingBackground"));
    EXPECT_TRUE(isCovered || LoadsTakeTime());
    if (isCovered) Click("MoviePlotPanel/Skip");
    AwaitText("MoviePlotPanel/Line", "得用封印");
    EXPECT_FALSE(Shown("Main/Tracker") || Shown("Loading/LoadingBackground"));
    Await("the film is over", [] { return bool(Shown("Main/Tracker")); });
    SteerTo(53, 28);
}

namespace {

class BrokenChain : public Chain, public testing::WithParamInterface<Break> {
 protected:
    // Answers what lives in the village afterwards.
    Names Interrupt() {
        if (GetParam() != Break::SceneChange) Leave(GetParam()), ComeBack();
        GoTo(1);
        EXPECT_FALSE(Shown("MoviePlotPanel/Line") || engine::FindByPath("Giant"));
        Wait(5);
        Await("the figure is merged", [] { return bool(Me()->Host().Find("CombineObject")); });
        return AllThatLives();
    }
    // Compares the third round with the second. The first one fills the pools.
    void ExpectNothingLeftOf(const std::function<void()>& begin) {
        Names rounds[3];
        for (Names& living : rounds) {
            begin();
            living = Interrupt();
            if (LoadsTakeTime()) return;
        }
        EXPECT_EQ(Changes(rounds[1], rounds[2]), "");
    }
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(, BrokenChain,
                         testing::Values(Break::SceneChange, Break::LostConnection, Break::ReturnToLogin));

TEST_P(BrokenChain, GoesOnAfterABreakInTheFight) {
    FollowToTheFight();
    Interrupt();
    AwaitText("Main/Tracker/Step", "攻击竹妖");
    FightUntil("回去见村长");
    Click("Main/Tracker");
    Answer("多谢");
    AwaitText("Main/Tracker/Name", "谷中采药");
}

TEST_P(BrokenChain, GoesOnAfterABreakInTheFilm) {
    FollowToTheFilm();
    Interrupt();
    AwaitText("Main/Tracker/Step", "画封印");
    SteerTo(47, 48);
    Click("Main/Tracker");
    Await("the seal is there", [] { return bool(Shown("SealPanel/Board")); });
}

TEST_P(BrokenChain, KeepsNothingOfAFightAndAFilm) {
    ExpectNothingLeftOf([this] {
        size_t casts = Actions(sample::UseSkill).size();
        SteerTo(53, 55);
        Click("Main/Skills/Attack");
        Await("he strikes", [&] { return Actions(sample::UseSkill).size() > casts; });
        World.InGame([](sample::Game& game) {
            for (sample::Inhabitant& one : game.World.Inhabitants) one.Health = one.MaxHealth;
        });
        SendFilm(1);
        AwaitText("MoviePlotPanel/Line", "岩怪醒了");
    });
}
