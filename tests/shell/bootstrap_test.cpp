#include "shell/bootstrap.h"

#include "assets/asset_manager.h"
#include "assets/async_www.h"
#include "core/config_file.h"
#include "core/constants.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "engine/files/data_roots.h"
#include "engine/preferences/preferences.h"
#include "engine/scenes/scene.h"
#include "exposed.h"
#include "shell/debug/frame_rate_counter.h"
#include "tests/support/bundles.h"
#include "tests/support/content.h"
#include "tests/support/http_server.h"
#include "tests/support/log_recorder.h"
#include "update/async_download.h"

using engine::Single;

namespace {

// An application package in a folder, and a configuration server.
class StartUp : public testing::Test {
 protected:
    StartUp() {
        ExposeGame();
        auto& roots = Single<engine::DataRoots>();
        roots.Shipped = roots.Writable + "/shipped";
        Single<engine::AssetStore>().SetBuiltIn(engine::AssetFiles::OfTexts({
            {"Splash.scene", R"({"objects": [{"name": "Splash", "components": [{"class": "CSplashView"}]}]})"},
            {"Bootstrap.scene", R"({"objects": [{"name": "Bootstrap", "components": [{"class": "CBootstrap"}]}]})"},
            {"Global.scene", R"({"objects": []})"},
            {"Prefabs/UIRoot(2D).prefab", R"-({"name": "UIRoot(2D)", "survives": true})-"},
            {"Prefabs/UnzibAndUpdate.prefab", R"({"name": "UnzibAndUpdate"})"},
            {"Prefabs/GameVersion.prefab", R"({"name": "GameVersion"})"},
        }));
        PackConfig();
        WriteManifest(AssetPath::StreamingAssetsPath(), 7);
    }

    void PackConfig(const std::string& end = "EndOfFile\n") {
        engine::File::WriteText(
            Single<engine::DataRoots>().Shipped + "/Config.bytes",
            "Regional：3\nProgramVersion：5\nIsDebug：True\nLogType：3\nSocketIp：local:1\nSocketUrl：" +
                Server.Address("/real") + "\nTestSocketUrl：" + Server.Address("/test") + "\n" + end);
    }
    static void WriteManifest(const std::string& folder, int64_t version) {
        CAssetManifest manifest;
        manifest.BuildVersion = version;
        engine::Folder::Create(folder);
        manifest.SaveToFile(folder + "/manifest");
    }

    // Runs the start-up to its end, or to a stop.
    std::string Run() {
        // The one before is over.
        EventDispatcher::TriggerEvent(Events::GameManagerEvent::Startup);
        engine::LoadScene("Splash");
        App.Step(2);
        for (int idle = 0; idle < 50 && engine::ActiveSceneName() != "Global"; ++idle) {
            App.Step();
            if (engine::FindComponent<CAsyncWWW>()) idle = 0;
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return engine::ActiveSceneName();
    }
    std::string AskedFor() const {
        auto requests = Server.Requests();
        return requests.empty() ? "" : requests.back().Path;
    }

    HttpServer Server;
    engine::App App;
    LogRecorder Log;
};

}  // namespace

TEST_F(StartUp, LeadsToTheGameShellAndItsScreenGoesWithTheLoginScene) {
    EXPECT_EQ(Run(), "Global");
    EXPECT_TRUE(Log.Has("SDK Init::True"));
    EXPECT_TRUE(engine::FindByPath("UIRoot(2D)/UnzibAndUpdate"));
    const Constants& constants = Constants::Instance();
    EXPECT_EQ(constants.RegionalId, 3);
    EXPECT_TRUE(constants.ShowVersion());
    EXPECT_EQ(constants.BuildVersion, 7);
    EXPECT_EQ(Ioo::AssetBundleManager()->LKGManifest->BuildVersion, 7);
    // The server has no configuration, so that the package's stands.
    EXPECT_TRUE(Log.Has("GetServerConfig is Error!==> "));
    EXPECT_EQ(constants.SocketIps, std::vector<std::string>{"local:1"});
    EXPECT_TRUE(Logger::logEnabled());

    EventDispatcher::TriggerEvent(Events::GameManagerEvent::Startup);
    App.Step();
    EXPECT_FALSE(engine::FindActive("UnzibAndUpdate"));
    EXPECT_FALSE(engine::FindActive("Bootstrap"));
    EXPECT_TRUE(engine::FindByPath("UIRoot(2D)/GameVersion"));
    EXPECT_TRUE(Ioo::AssetBundleManager());
    EventDispatcher::TriggerEvent(Events::GameManagerEvent::Startup);
    App.Step();
}

TEST_F(StartUp, StopsWithoutAConfigurationOrAManifest) {
    const std::string shipped = Single<engine::DataRoots>().Shipped;
    const struct {
        std::function<void()> damage;
        const char* error;
        LoadErrorType shown = LET_None;
    } cases[] = {
        {[&] { engine::File::Delete(AssetPath::StreamingAssetsPath() + "/manifest"); },
         "DownloadManifest is Error!==> ", LET_AssetInitError2},
        {[&] { engine::File::WriteText(AssetPath::StreamingAssetsPath() + "/manifest", "Hash : lost\nEndOfFile"); },
         "当前游戏包中没有资源数据信息！！！！", LET_AssetInitError2},
        {[&] { PackConfig(""); }, ""},
        {[&] { engine::File::Delete(shipped + "/Config.bytes"); }, "DownloadConfig is Error!==> "},
    };
    engine::File::WriteText(AssetPath::PersistentDataPath() + "/kept", "");
    LoadErrorType shown;
    EventDispatcher::AddEventListener<LoadErrorType, engine::Ref<CAsyncDownload>>(
        Events::GameVersionUpdateEvent::DownloadError,
        [&](LoadErrorType type, const engine::Ref<CAsyncDownload>&) { shown = type; });
    for (const auto& c : cases) {
        shown = LET_None;
        c.damage();
        EXPECT_EQ(Run(), "Bootstrap") << c.error;
        EXPECT_TRUE(Log.Has(c.error)) << c.error;
        EXPECT_EQ(shown, c.shown) << c.error;
    }
    EXPECT_EQ(AskedFor(), "");
    EXPECT_TRUE(engine::File::Exists(AssetPath::PersistentDataPath() + "/kept"));
}

TEST_F(StartUp, KeepsDownloadsOnlyWhileTheyAreNewerThanThePackage) {
    const struct {
        int64_t downloaded, used;
        bool kept;
    } cases[] = {{8, 8, true}, {7, 7, false}, {6, 7, false}, {-9, 7, false}};
    std::string file = AssetPath::PersistentDataPath() + "/bundle";
    for (const auto& c : cases) {
        WriteManifest(AssetPath::PersistentDataPath(), c.downloaded);
        engine::File::WriteText(file, "");
        Run();
        EXPECT_EQ(Constants::Instance().BuildVersion, c.used);
        EXPECT_EQ(engine::File::Exists(file), c.kept) << c.downloaded;
        EXPECT_TRUE(engine::Folder::Exists(AssetPath::PersistentDataPath()));
    }
    // A manifest that can't be read counts as none, and nothing is deleted.
    engine::File::WriteText(AssetPath::ManifestPathLKG(), "EndOf");
    engine::File::WriteText(file, "");
    Run();
    EXPECT_EQ(Constants::Instance().BuildVersion, 7);
    EXPECT_TRUE(engine::File::Exists(file));
}

TEST_F(StartUp, TheServerNamesTestersAndTheZoneListServers) {
    using Ips = std::vector<std::string>;
    const struct {
        const char *address, *level, *tester;
        Ips ips;
        bool isTester;
    } cases[] = {{"10.0.0.1", "2", "1", {"10.0.0.1:80"}, true}, {"", "1", "", {"local:1"}, false}};
    auto& preferences = Single<engine::Preferences>();
    preferences.SetText("BootstrapUserName", "Ann/中%20");
    preferences.SetInt("DebugTestSocket", 1);
    Constants::Instance().IsUpdateAsset = false;
    const std::string path = "/test/2-5-1-Quorlin-Ann%2F%E4%B8%AD%20";
    for (const auto& c : cases) {
        Server.Serve(path, {fmt::format(R"({{"type": "", "detail": {{"serverAddress": "{}", "serverPort": "80",
            "serverAddress2": "", "serverPort2": "", "logLevel": "{}", "testUser": "{}"}}}})",
                                        c.address, c.level, c.tester)});
        EXPECT_EQ(Run(), "Global");
        EXPECT_EQ(AskedFor(), path);
        const Constants& constants = Constants::Instance();
        EXPECT_EQ(constants.SocketIps, c.ips);
        EXPECT_EQ(constants.IsTestUser, c.isTester);
        EXPECT_EQ(Logger::logEnabled(), c.isTester);
        EXPECT_EQ(Logger::logLevel(), c.isTester ? 2 : 3);
        EXPECT_EQ(bool(engine::FindComponent<FrameRateCounter>()), true);
    }
    // An answer that makes no sense is none.
    Server.Serve(path, {"<html>"});
    EXPECT_EQ(Run(), "Global");
    EXPECT_TRUE(Constants::Instance().IsDebug);
}
