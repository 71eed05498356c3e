// The way from the first scene to the login, where the resources need no update; and the messages when it fails.
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/ioo.h"
#include "engine/files/data_roots.h"
#include "engine/files/file.h"
#include "engine/scenes/scene_loader.h"
#include "shell/game_manager.h"
#include "shell/start_game.h"
#include "tests/journey/journey.h"
#include "ui/panel_manager.h"
#include "world/scene_manager.h"

using sample::ServerKind;

namespace {

class StartOfTheJourney : public Journey {
 protected:
    void StartUp() {
        auto started = std::make_shared<bool>();
        EventDispatcher::AddEventListener(Events::GameManagerEvent::Startup, [started] { *started = true; });
        Await("the client has started", [&] { return *started; });
    }
    static bool IsOpen(ENUMPANELID panel) { return Ioo::PanelManager()->IsOpenPanel(panel); }

    void ExpectLastWords(const std::string& advice) {
        AwaitText("UnzibAndUpdate/Box/Message", advice);
        Click("UnzibAndUpdate/Box/One/OK");
        EXPECT_TRUE(App.QuitRequested());
    }
    static std::string ErrorOf(const std::function<void()>& start) {
        try {
            start();
        } catch (const std::exception& error) {
            return error.what();
        }
        return "";
    }
};

}  // namespace

TEST_F(StartOfTheJourney, LeadsFromTheFirstSceneToTheLogin) {
    std::vector<float> progress;
    EventDispatcher::AddEventListener<float>(Events::AssetLoadEvent::Load,
                                             [&](float value) { progress.push_back(value); });
    StartUp();
    App.Step();
    EXPECT_EQ(engine::ActiveSceneName(), "scene_start");
    EXPECT_FALSE(engine::FindActive("UnzibAndUpdate"));
    Await("the login is open", [] { return IsOpen(ENUM_PANEL_ONLOGIN); });
    EXPECT_TRUE(std::ranges::is_sorted(progress));
    EXPECT_EQ(progress.front(), 0.1f);
    EXPECT_EQ(progress.back(), 1);
}

TEST_F(StartOfTheJourney, ComesBackToTheLoginFromAnywhere) {
    StartUp();
    std::multiset<std::string> first;
    for (int round = 0; round < (LoadsTakeTime() ? 2 : 10); ++round) {
        for (auto way : {&GameManager::ChangeAccount, &GameManager::ChangeRoleClick, &GameManager::RestartNetWork}) {
            Ioo::SceneManager()->SetIsInGame(true);
            ((*Ioo::GameManager()).*way)();
            Await("it is back", [] { return Ioo::GameManager()->GetBackState() == 0; });
            EXPECT_FALSE(IsOpen(ENUM_PANEL_CHANGELOADINGPANEL));
            EXPECT_EQ(engine::ActiveSceneName(), "scene_start");
        }
        App.Step(100);
        if (round == 0) first = AllThatLives();
        EXPECT_EQ(Changes(first, AllThatLives()), "") << "in round " << round;
    }
}

TEST_F(StartOfTheJourney, EndsWithAdviceWhenTheServersAreStopped) {
    for (ServerKind server : {ServerKind::Web, ServerKind::Zones}) World.Misbehave(server, {.Refuses = true});
    ExpectLastWords("请先启动服务器，再打开游戏。");
}

TEST_F(StartOfTheJourney, EndsWithAdviceWhenTheZoneListIsCut) {
    World.Misbehave(ServerKind::Zones, {.CutAfter = 20});
    ExpectLastWords("请先启动服务器，再打开游戏。");
}

TEST_F(StartOfTheJourney, EndsWithAdviceWhenTheManifestIsDamaged) {
    engine::File::WriteText(engine::Single<engine::DataRoots>().Shipped + "/Android/manifest", "\x7f damaged");
    ExpectLastWords("请重新打开游戏；还是不行，请重新安装。");
}

TEST_F(StartOfTheJourney, EndsWithAdviceWhenThePackageIsMissingOrAPortIsTaken) {
    std::string missing = ErrorOf([] { StartGame("/nowhere"); });
    EXPECT_TRUE(missing.find("/nowhere: name its folder with --package") != missing.npos) << missing;

    int port = World.Port(ServerKind::Web);
    std::string taken = ErrorOf([&] { sample::Servers({.Port = port}); });
    EXPECT_TRUE(taken.starts_with(fmt::format("port {} can't be used", port))) << taken;
}
