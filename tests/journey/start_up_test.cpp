#include <filesystem>
#include <thread>

#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/game_manager.h"
#include "core/ioo.h"
#include "core/start_game.h"
#include "engine/base/text.h"
#include "engine/files/data_roots.h"
#include "engine/files/file.h"
#include "engine/scenes/scene_loader.h"
#include "exposed.h"
#include "sample/server/servers.h"
#include "ui/panel_manager.h"
#include "world/scene_manager.h"

namespace {

// The whole client on the sample world, whose resources need no update.
class StartOfTheJourney : public testing::Test {
 protected:
    StartOfTheJourney() {
        [[maybe_unused]] static const bool exposed = (ExposeGame(), true);
        std::string package = std::filesystem::canonical("/proc/self/exe").parent_path().string() + "/sample";
        StartGame(package);
        // The package's own files, with the address of these servers.
        auto& roots = engine::Single<engine::DataRoots>();
        roots.Shipped = roots.Writable + "/shipped";
        std::string web = fmt::format("127.0.0.1:{}", Servers.Port(sample::ServerKind::Web));
        std::string config = engine::File::ReadText(package + "/assets/Config.bytes");
        engine::File::WriteText(roots.Shipped + "/Config.bytes", engine::ReplaceAll(config, "127.0.0.1:5580", web));
        engine::File::WriteText(roots.Shipped + "/Android/manifest",
                                engine::File::ReadText(package + "/assets/Android/manifest"));
    }

    // False when it does not come about within twenty seconds.
    template <class Condition>
    bool Await(const Condition& isSo) {
        for (auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20); !isSo(); App.Step()) {
            if (std::chrono::steady_clock::now() > end) return false;
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return true;
    }
    bool StartUp() {
        bool started = false;
        EventDispatcher::AddEventListener(Events::GameManagerEvent::Startup, [&] { started = true; });
        return Await([&] { return started; });
    }
    static bool IsOpen(ENUMPANELID panel) { return Ioo::PanelManager()->IsOpenPanel(panel); }

    sample::Servers Servers{{}};
    engine::App App;
};

}  // namespace

TEST_F(StartOfTheJourney, LeadsFromTheFirstSceneToTheLogin) {
    std::vector<float> progress;
    EventDispatcher::AddEventListener<float>(Events::AssetLoadEvent::Load,
                                             [&](float value) { progress.push_back(value); });
    ASSERT_TRUE(StartUp());
    App.Step();
    EXPECT_EQ(engine::ActiveSceneName(), "scene_start");
    EXPECT_FALSE(engine::FindActive("UnzibAndUpdate"));
    EXPECT_TRUE(Await([] { return IsOpen(ENUM_PANEL_ONLOGIN); }));
    EXPECT_TRUE(std::ranges::is_sorted(progress));
    EXPECT_EQ(progress.front(), 0.1f);
    EXPECT_EQ(progress.back(), 1);
}

TEST_F(StartOfTheJourney, ComesBackToTheLoginFromAnywhere) {
    ASSERT_TRUE(StartUp());
    size_t assets = 0;
    for (int round = 0; round < 10; ++round) {
        for (auto way : {&GameManager::ChangeAccount, &GameManager::ChangeRoleClick, &GameManager::RestartNetWork}) {
            Ioo::SceneManager()->SetIsInGame(true);
            ((*Ioo::GameManager()).*way)();
            ASSERT_TRUE(Await([] { return Ioo::GameManager()->GetBackState() == 0; }));
            EXPECT_FALSE(IsOpen(ENUM_PANEL_CHANGELOADINGPANEL));
            EXPECT_EQ(engine::ActiveSceneName(), "scene_start");
        }
        App.Step(100);
        if (round == 0) assets = App.Assets().size();
    }
    // Which picture a return shows is drawn by lot, so that there may be fewer.
    EXPECT_LE(App.Assets().size(), assets);
}
