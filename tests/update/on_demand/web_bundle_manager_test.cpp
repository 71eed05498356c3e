#include "update/on_demand/web_bundle_manager.h"

#include <gtest/gtest.h>

#include <thread>

#include "assets/asset_manager.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "engine/assets/text_asset.h"
#include "engine/files/data_roots.h"
#include "engine/scenes/scene_loader.h"
#include "tests/support/bundles.h"
#include "tests/support/faulty_disk.h"
#include "tests/support/http_server.h"
#include "tests/support/temporary_folder.h"

using engine::File;
using Info = std::shared_ptr<WebBundleInfo>;
using State = WebBundleInfo::State;
using Notice = Events::DownloadEvent;

namespace {

class WebBundleManager : public testing::Test {
 protected:
    WebBundleManager() {
        Assets = engine::SceneObject::Create("AssetManager")->Add<CAssetManager>();
        Assets->LKGManifest = std::make_shared<CAssetManifest>();
        Assets->LKGManifest->BuildVersion = 12;
        Assets->VersionPath = Server.Address("/patches");
        App.Step(2);
        Manager = Assets->WebBundleManager;
        for (const char* event : {Notice::WebBundleDownloaded, Notice::WebBundleDownloadError}) {
            EventDispatcher::AddEventListener<Info>(
                event, [this, event](const Info& info) { Events += info->hash() + &event[strlen("DownloadEvent")]; });
        }
        EventDispatcher::AddEventListener<>(Notice::WebBundleDownloadFinish, [this] { Events += "all"; });
    }

    std::shared_ptr<BundleInfo> Add(const std::string& hash, const std::string& content, int priority = 0) {
        auto entry = AddEntry(*Assets->LKGManifest, "bundle_" + hash);
        entry->Hash = hash;
        entry->Length = int64_t(content.size());
        entry->Priority = priority;
        entry->DownloadMode = BundleDownloadMode::Web;
        Serve(hash, {.Body = content});
        return entry;
    }
    void Serve(const std::string& hash, HttpServer::Reply reply) {
        Server.Serve("/patches/Android/12/WebBundles/" + hash, std::move(reply));
    }
    // The update of the resources is over.
    void Begin() {
        EventDispatcher::TriggerEvent(Events::AssetDownloadEvent::DownloadSucceed);
        ASSERT_TRUE(Wait([&] { return Manager->BundlesSize > 0; }));
    }
    // Runs until something holds. Game time goes faster than real time.
    template <class Test>
    bool Wait(const Test& test) {
        for (int i = 0; i < 3000 && !test(); ++i) {
            App.Step(0.05f);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return test();
    }
    static std::string Path(const std::string& file) { return AssetPath::WebBundlePath() + "/" + file; }
    static void Write(const std::string& file, const std::string& text) { File::WriteText(Path(file), text); }
    // The ranges of a bundle that were asked for.
    std::string Ranges(const std::string& hash) const {
        std::string ranges;
        for (const auto& request : Server.Requests()) {
            if (!request.Range.empty() && request.Path.ends_with("/" + hash))
                ranges += (ranges.empty() ? "" : " ") + request.Range;
        }
        return ranges;
    }

    HttpServer Server;
    engine::App App;
    engine::Ref<CAssetManager> Assets;
    engine::Ref<CWebBundleManager> Manager;
    std::string Events;
};

}  // namespace

TEST_F(WebBundleManager, KnowsWhichBundlesAreThere) {
    TemporaryFolder shipped;
    engine::Single<engine::DataRoots>().Shipped = shipped.Path;
    auto packed = Add("packed", "12345"), listed = Add("listed", "1");
    WriteBundle("bundle_packed", "a.txt", "");
    Assets->LKGManifest->SaveToFile(AssetPath::StreamingAssetsPath() + "/manifest");
    Add("complete", "1234");
    auto partial = Add("partial", "123"), missing = Add("missing", "12", 1);
    Add("../outside", "1");
    for (const char* file : {"complete", "partial_temp", "complete_temp", "packed_temp", "stranger"}) Write(file, "1");

    bool answer = true;
    Manager->DownloadBundle(missing, [&](bool found) { answer = found; });
    EXPECT_FALSE(answer);
    ASSERT_TRUE(Wait([&] { return Manager->BundlesSize > 0; }));
    EXPECT_EQ(packed->DownloadMode, BundleDownloadMode::Normal);
    EXPECT_EQ(Manager->m_Bundles.Keys(), (std::vector<std::string>{"listed", "complete", "partial", "missing"}));
    EXPECT_EQ(Manager->GetInfo(partial)->state, State::Downloading);
    EXPECT_EQ(Manager->GetInfo(missing)->state, State::NoDownload);
    EXPECT_EQ(listed->DownloadMode, BundleDownloadMode::Web);
    EXPECT_EQ(Manager->BundlesSize, 10);
    EXPECT_EQ(Manager->DownloadSize, 5);
    EXPECT_EQ(Manager->GetLoadingCount(), 3);
    EXPECT_EQ(engine::Folder::List(AssetPath::WebBundlePath()).size(), 2);
}

TEST_F(WebBundleManager, FetchesTheRestOfABundle) {
    std::string content(1000, 'x');
    auto bundle = Add("a", content);
    Write("a_temp", content.substr(0, 300));
    Begin();
    int answers = 0, syncs = FaultyDisk::Syncs;
    Manager->DownloadBundle(bundle, [&](bool) { answers += 10; });
    Manager->DownloadBundle(bundle, [&](bool success) { answers += success; });
    EXPECT_TRUE(Wait([&] { return answers > 0; }));
    EXPECT_EQ(answers, 1);
    EXPECT_EQ(FaultyDisk::Syncs - syncs, 1);
    EXPECT_EQ(Ranges("a"), "300-1000");
    EXPECT_EQ(File::ReadText(Path("a")), content);
    EXPECT_FALSE(File::Exists(Path("a_temp")));
    EXPECT_EQ(Events, "a.WebBundleDownloadedall");
    EXPECT_TRUE(Manager->IsDownload(bundle));
    EXPECT_TRUE(Manager->IsComplete());
}

TEST_F(WebBundleManager, FetchesInTheFirstRunAfterANewerPackage) {
    auto bundle = Add("a", "1234");
    // The start-up has found old downloads.
    engine::Folder::Delete(AssetPath::PersistentDataPath());
    Begin();
    Manager->StartDownload();
    EXPECT_TRUE(Wait([&] { return Manager->IsDownload(bundle); }));
}

TEST_F(WebBundleManager, KeepsNothingOfAnErrorPage) {
    auto bundle = Add("a", "0123456789");
    Serve("a", {.Body = "Sorry", .TakesRanges = false});
    Begin();
    Manager->DownloadBundle(bundle, nullptr);
    ASSERT_TRUE(Wait([&] { return Manager->GetInfo(bundle)->retry > 0; }));
    EXPECT_EQ(File::ReadText(Path("a_temp")), "");
}

TEST_F(WebBundleManager, KeepsNothingOfAPageThatTellsNoLength) {
    auto bundle = Add("a", "0123456789");
    Serve("a", {.Body = "Sorry", .TakesRanges = false, .TellsLength = false});
    Begin();
    Manager->DownloadBundle(bundle, nullptr);
    ASSERT_TRUE(Wait([&] { return Manager->GetInfo(bundle)->retry > 0; }));
    EXPECT_EQ(File::TryReadText(Path("a_temp")).value_or(""), "");
}

TEST_F(WebBundleManager, ARequestedBundleGoesBeforeTheBackgroundPass) {
    Add("low", "12", 1);
    Add("high", "1234", 3);
    auto wanted = Add("wanted", "123", 2);
    Serve("high", {.Body = "1234", .StallAfter = 1});
    Begin();
    Manager->StartDownload();
    ASSERT_TRUE(Wait([&] { return Manager->DownloadSize == 1; }));
    Serve("high", {.Body = "1234"});
    Manager->DownloadBundle(wanted, nullptr);
    EXPECT_TRUE(Wait([&] { return Manager->IsComplete() && !Manager->IsLoading(); }));
    EXPECT_EQ(Events, "wanted.WebBundleDownloadedhigh.WebBundleDownloadedlow.WebBundleDownloadedall");
    EXPECT_EQ(Ranges("high"), "0-4 1-4");
    EXPECT_FALSE(Manager->IsLoading());
}

TEST_F(WebBundleManager, GivesABundleUpAfterFourAttempts) {
    auto bundle = Add("a", "1234");
    Serve("a", {.Status = 500});
    Begin();
    bool answer = false;
    float start = App.Clock.Now();
    Manager->DownloadBundle(bundle, [&](bool success) { answer = success; });
    ASSERT_TRUE(Wait([&] { return Manager->GetErrorCount() == 1; }));
    EXPECT_GT(App.Clock.Now() - start, 15);
    EXPECT_EQ(Events, "a.WebBundleDownloadError");
    EXPECT_EQ(Ranges("a"), "0-4 0-4 0-4 0-4");
    EXPECT_EQ(Manager->GetInfo(bundle)->state, State::DownloadError);
    EXPECT_EQ(Manager->GetLoadingCount(), 0);

    // A listener that hears of the error may try again at once.
    int errors = 0;
    EventDispatcher::AddEventListener<Info>(Notice::WebBundleDownloadError, [&](const Info&) {
        if (++errors == 1) Manager->StartDownload();
    });
    Manager->StartDownload();
    ASSERT_TRUE(Wait([&] { return errors == 2; }));
    EXPECT_FALSE(answer);

    Serve("a", {.Body = "1234"});
    Manager->StartDownload();
    EXPECT_TRUE(Wait([&] { return answer; }));
    EXPECT_EQ(Manager->GetErrorCount(), 0);
}

TEST_F(WebBundleManager, NeverKeepsABundleOfTheWrongSize) {
    const struct {
        const char* hash;
        std::string found;  // in the partial file
        HttpServer::Reply firstReply;
        const char* ranges;
    } cases[] = {
        {"server-without-ranges", "xx", {.Body = "1234", .TakesRanges = false}, "2-4"},
        {"cut-transfer", "", {.Body = "1234", .CutAfter = 2}, "0-4 2-4"},
        {"file-too-long", "12345", {}, "0-4"},
        {"answer-too-long", "", {.Body = "12345", .TakesRanges = false}, "0-4 0-4"},
    };
    std::vector<std::shared_ptr<BundleInfo>> bundles;
    for (const auto& c : cases) {
        bundles.push_back(Add(c.hash, "1234"));
        Serve(c.hash, c.firstReply);
        if (!c.found.empty()) Write(c.hash + std::string("_temp"), c.found);
    }
    Begin();
    for (const auto& bundle : bundles) {
        Info info = Manager->GetInfo(bundle);
        Manager->DownloadBundle(bundle, nullptr);
        EXPECT_TRUE(Wait([&] { return info->retry == 1 || info->state == State::Downloaded; }));
        Serve(bundle->Hash, {.Body = "1234"});
        EXPECT_TRUE(Wait([&] { return info->state == State::Downloaded; })) << bundle->Hash;
        EXPECT_EQ(File::ReadText(Path(bundle->Hash)), "1234") << bundle->Hash;
    }
    for (const auto& c : cases) EXPECT_EQ(Ranges(c.hash), c.ranges) << c.hash;
}

TEST_F(WebBundleManager, ABundleWithOneDamagedBitIsFetchedAnew) {
    const char* endOfArchive = "PK\5\6";
    const char* beginOfText = "{\"objects";  // a brace alone can be a time in the archive, too
    const struct {
        std::string name, suffix, damaged;
    } cases[] = {{"City", ".scene", beginOfText},
                 {"Wood", ".scene", "Wood"},  // it has another name then
                 {"Lake", ".scene", endOfArchive},
                 {"note", ".txt", beginOfText},
                 {"song", ".txt", endOfArchive}};
    std::vector<std::shared_ptr<BundleInfo>> bundles;
    for (const auto& c : cases) {
        WriteBundle("whole", c.name + c.suffix, R"({"objects": []})");
        std::vector<uint8_t> bytes = File::ReadBytes(AssetPath::GetLocalFilePath("whole"));
        std::string content(bytes.begin(), bytes.end());
        bundles.push_back(Add(c.name, content));
        bundles.back()->Name = c.suffix == ".txt" ? c.name : AssetPath::GetSceneName(c.name);
        content[content.rfind(c.damaged)] ^= 1;
        Write(c.name, content);
    }
    Assets->LKGManifest->RefreshFileLists();
    Begin();
    Assets->SaveAssetData(Assets->LKGManifest, nullptr);

    for (size_t i = 0; i < bundles.size(); ++i) {
        const auto& [name, suffix, damaged] = cases[i];
        SCOPED_TRACE(name);
        auto load = [&, name = name] {
            bool found = false;
            if (suffix == ".scene")
                Assets->LoadSceneAsync(name, engine::SceneMode::Single);
            else
                Assets->LoadBundleAsync<engine::TextAsset>(name, [&](const auto& text) { found = bool(text); });
            App.Step(20);
            return found || engine::ActiveSceneName() == name;
        };
        EXPECT_FALSE(load());
        ASSERT_TRUE(Wait([&] { return Manager->IsDownload(bundles[i]); }));
        EXPECT_TRUE(load());
    }
}

TEST_F(WebBundleManager, ASceneThatWasReadInVainLeavesTheNewFileAlone) {
    auto bundle = Add("lake", "no archive");
    bundle->Name = AssetPath::GetSceneName("Lake");
    Write("lake", "no archive");
    Assets->LKGManifest->RefreshFileLists();
    Begin();
    Assets->SaveAssetData(Assets->LKGManifest, nullptr);
    constexpr int frames = 3000;
    engine::Single<engine::LoadQueue>().FramesUntilAnswer = [](const std::string&) { return frames; };
    Assets->LoadSceneAsync("Lake", engine::SceneMode::Single);
    EXPECT_TRUE(Wait([&] { return !Manager->IsDownload(bundle); }));
    EXPECT_TRUE(Wait([&] { return Manager->IsDownload(bundle); }));
    App.Step(frames);
    EXPECT_TRUE(Manager->IsDownload(bundle));
}

TEST_F(WebBundleManager, ABundleThatIsDamagedOnTheServerIsNotFetchedAgainAndAgain) {
    auto bundle = Add("a", "no archive");
    Write("a", "no archive");
    Begin();
    for (int time = 0; time < 3; ++time) {
        engine::Bundle::Open(Path("a"));
        EXPECT_FALSE(Manager->IsDownload(bundle));
        Wait([&] { return Manager->IsDownload(bundle); });
    }
    EXPECT_EQ(Ranges("a"), "0-10");
    bool found = false;
    Manager->DownloadBundle(bundle, [&](bool success) { found = success; });
    EXPECT_TRUE(Wait([&] { return found; }));
    // New damage, much later, has nothing to do with it.
    for (int second = 0; second < 60; ++second) App.Step(1);
    engine::Bundle::Open(Path("a"));
    EXPECT_TRUE(Wait([&] { return Manager->IsDownload(bundle); }));
}
