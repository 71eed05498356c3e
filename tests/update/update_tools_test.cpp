// The small helpers around the update.
#include <thread>

#include "assets/asset_path.h"
#include "assets/bundle_loader.h"
#include "core/constants.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "engine/assets/asset_store.h"
#include "engine/device/device.h"
#include "engine/files/archive.h"
#include "engine/files/file.h"
#include "tests/support/bundles.h"
#include "tests/support/log_recorder.h"
#include "tests/support/temporary_folder.h"
#include "update/asyn_play_video.h"
#include "update/async_chain.h"
#include "update/async_dynamic_background.h"
#include "update/async_load.h"
#include "update/md5_class.h"
#include "update/zip_class.h"

using engine::File;
using engine::Ref;
using engine::SceneObject;

TEST(Md5Class, GivesDigestsInCapitals) {
    TemporaryFolder folder;
    File::WriteText(folder / "empty", "");
    EXPECT_EQ(CMd5Class::Encrypt(""), "D41D8CD98F00B204E9800998ECF8427E");
    EXPECT_EQ(CMd5Class::GetHashForFile(folder / "empty"), CMd5Class::Encrypt(""));
    EXPECT_ANY_THROW(CMd5Class::GetHashForFile(folder / "missing"));
}

TEST(ZipClass, PacksAFolderWithoutItsTree) {
    engine::App app;
    TemporaryFolder folder;
    const std::string root = folder.Path + "//a.zip";
    File::WriteText(root + "/x/f", "one");
    File::WriteText(root + "/y/f", "two");
    CZipClass::ZipDir(root, "", 9);
    std::vector<std::string> texts;
    engine::Archive archive(root + ".zip");
    for (const auto& entry : archive.Entries()) {
        EXPECT_EQ(entry.Name, "f");
        texts.push_back(engine::DecodeText(archive.Read(entry)));
    }
    EXPECT_EQ(texts, (std::vector<std::string>{"one", "two"}));

    CZipClass::ZipFile(root + "//x/f", folder.Path + "//new//b", 0);
    EXPECT_TRUE(CUnZipClass::UnZip(folder.Path + "//new//b.zip", ""));
    EXPECT_EQ(File::ReadText(folder / "new/b/x/f"), "one");

    EXPECT_ANY_THROW(CZipClass::ZipFile(folder / "missing", folder.Path + "//c.zip", 0));
    EXPECT_ANY_THROW(CZipClass::ZipDir(folder / "missing", "", 0));
    EXPECT_FALSE(CUnZipClass::UnZip(folder / "missing.zip", ""));
    engine::ArchiveWriter escaping(folder / "escaping.zip", 0);
    escaping.BeginEntry("../outside");
    escaping.Close();
    EXPECT_ANY_THROW(CUnZipClass::UnZip(folder / "escaping.zip", folder / "in"));
    EXPECT_FALSE(File::Exists(folder / "outside"));
}

TEST(BundleLoader, OpensEachFileOnceAndInOrder) {
    engine::App app;
    LogRecorder errors(engine::LogKind::Error);
    WriteBundle("a", "a.txt", "");
    WriteBundle("b", "b.txt", "");
    int opened = 0;
    engine::Single<engine::LoadQueue>().FramesUntilAnswer = [&](const std::string&) { return ++opened, 1; };
    std::string answers;
    auto load = [&](const std::string& name, const char* answer) {
        CBundleLoader::Load(AssetPath::GetLocalFilePath(name), [&answers, answer](const Ref<engine::Bundle>& bundle) {
            answers += bundle ? answer : "-";
            if (*answer == '!') throw std::runtime_error("lost");
        });
    };
    load("a", "1");
    load("a", "!");
    load("missing", "2");
    load("b", "3");
    for (int frame = 0; frame < 20; ++frame) app.Step();
    EXPECT_EQ(answers, "1!-3");
    EXPECT_EQ(opened, 3);
    EXPECT_TRUE(errors.Has("CBundleLoader.OnUpdate:::Exception:::lost"));

    WriteBundle("c", "c.txt", "");
    engine::Routine waiting = CBundleLoader::LoadWait(AssetPath::GetLocalFilePath("c"), nullptr);
    EXPECT_TRUE(waiting.Running());
    app.Step(10);
    EXPECT_FALSE(waiting.Running());
}

TEST(AsyncLoad, RunsLoadsOnTheMainThreadUntilItIsClosed) {
    engine::App app;
    auto loader = SceneObject::Create("Loader")->Add<CAsyncLoad>();
    std::string events;
    const std::thread::id mainThread = std::this_thread::get_id();
    auto run = [&](const char* event) {
        return [&, event] { events += std::this_thread::get_id() == mainThread ? event : "elsewhere "; };
    };
    loader->Load(run("load "), run("end"));
    while (events.empty()) app.Step();
    loader->Close();
    app.Step(3);
    EXPECT_EQ(events, "load end");
    EXPECT_FALSE(loader);
}

TEST(AsyncChain, RunsOneActionAtATime) {
    CAsyncChain chain;
    std::string events;
    chain.Enqueue([&] { events += "a"; });
    chain.Enqueue([&] { events += "b"; });
    chain.Next();
    EXPECT_EQ(events, "a");
    chain.Next();
    chain.Next();
    EXPECT_EQ(events, "ab");
}

TEST(DynamicBackground, ShowsItsPicturesUntilItIsClosed) {
    engine::App app;
    std::atomic<int> shown = 0;
    EventDispatcher::AddEventListener<Ref<engine::Texture>>(Events::GameVersionUpdateEvent::SwitchBackground,
                                                            [&](const Ref<engine::Texture>&) { ++shown; });
    engine::Single<engine::AssetStore>().SetBuiltIn(
        engine::AssetFiles::OfTexts({{"Textures/LoadingPrompt/UI_Loading_000.png", "no picture, but a texture"}}));
    for (bool rotates : {false, true}) {
        Constants::Instance().IsSwitchBackground = rotates;
        Constants::Instance().BackgroundMaxNum = 3;
        auto background = CAsyncDynamicBackground::StartSwitchBackground();
        background->Interval = std::chrono::milliseconds(1);
        app.Step(5);
        while (rotates && shown < 3) std::this_thread::yield();
        background->Stop();
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        int before = shown;
        background->Close();
        // The default one comes back.
        EXPECT_EQ(shown, before + 1);
        app.Step();
        EXPECT_FALSE(background);
        if (!rotates) shown = 0;
    }
}

TEST(DynamicBackground, TakesADownloadedPictureAndRestsDuringAPause) {
    engine::App app;
    std::atomic<int> shown = 0;
    EventDispatcher::AddEventListener<Ref<engine::Texture>>(Events::GameVersionUpdateEvent::SwitchBackground,
                                                            [&](const Ref<engine::Texture>&) { ++shown; });
    WriteBundle(AssetPath::GetAssetBundleName("AllPrefabs/Textures/LoadingPrompt/UI_Loading_000"), "UI_Loading_000.png",
                "no picture, but a texture");
    Constants::Instance().IsSwitchBackground = true;
    Constants::Instance().BackgroundMaxNum = 1;
    auto background = CAsyncDynamicBackground::StartSwitchBackground();
    background->Interval = std::chrono::milliseconds(1);
    // One more picture may have been on its way.
    auto rotatesWithin = [&](int milliseconds) {
        int enough = shown + 2;
        for (; milliseconds > 0 && shown < enough; --milliseconds) {
            app.Step();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return shown >= enough;
    };
    EXPECT_TRUE(rotatesWithin(10'000));
    app.Pause(true);
    EXPECT_FALSE(rotatesWithin(20));
    app.Pause(false);
    EXPECT_TRUE(rotatesWithin(10'000));
    background->Close();
    app.Step();
}

TEST(PlayVideo, PlaysADownloadedFilmFirst) {
    engine::App app;
    auto& device = engine::Single<engine::Device>();
    device.OperatingSystem = "iOS 11.2";
    File::WriteText(AssetPath::GetLocalFilePath("film_new.mp4"), "");
    for (const char* film : {"Film/New", "Film/Old"}) {
        CAsynPlayVideo::PlayVideo(film);
        app.Step(8);
        EXPECT_FALSE(engine::FindActive("AsynPlayVideo"));
    }
    EXPECT_EQ(device.Films, std::vector<std::string>{AssetPath::GetLocalFilePath("film_new.mp4")});
    EXPECT_EQ(CAsynPlayVideo::GetMoviePath("Film/Old"), AssetPath::StreamingAssetsPath() + "/film_old.mp4");
}
