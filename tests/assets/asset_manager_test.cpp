/*
 * Runs CAssetManager against bundle files on disk and an engine whose time passes only when
 * App.Step is called. A test describes bundles in Manifest, hands it over with Install or Patch,
 * and loads by name, at once or with a callback. Steps let the callbacks arrive, and the test then
 * compares Answers, the texts that came, with Open(), the bundles still held. Entries have to be
 * installed before a load can find them, and delays have to be set before the load that they slow
 * down.
 */
#include "assets/asset_manager.h"

#include <gtest/gtest.h>

#include <map>

#include "core/event_dispatcher.h"
#include "core/events.h"
#include "engine/assets/asset_store.h"
#include "engine/assets/text_asset.h"
#include "tests/support/bundles.h"
#include "tests/support/log_recorder.h"
#include "update/on_demand/web_bundle_manager.h"

using engine::Ref;
using engine::SceneObject;
using engine::TextAsset;

namespace {

class AssetManager : public testing::Test {
 protected:
    // One frame passes before the test body starts, so what the component does in its first frame
    // is over by then.
    AssetManager() {
        Assets = SceneObject::Create("AssetManager")->Add<CAssetManager>();
        App.Step();
    }

    // Names, each with the bundles that it depends on. The texts in them are the names too.
    void Install(const std::vector<std::pair<std::string, std::vector<std::string>>>& bundles = {}) {
        // Entries are added to the current manifest, so those that a test made with AddEntry
        // beforehand stay in it. Without arguments, this only hands the manifest over again.
        for (const auto& [name, dependencies] : bundles) AddTextBundle(*Manifest, name, name, dependencies);
        Assets->SaveAssetData(Manifest, nullptr);
    }

    // A new manifest for the same files, in which one bundle has another hash.
    void Patch(const std::vector<std::pair<std::string, std::vector<std::string>>>& bundles,
               const std::string& changed) {
        // The manifest has to be a new object: the manager holds the old one, and a change made in
        // place would leave it nothing to compare. No file is written here, so what Install wrote
        // earlier is opened again.
        Manifest = std::make_shared<CAssetManifest>();
        for (const auto& [name, dependencies] : bundles) {
            AddEntry(*Manifest, name, dependencies)->Hash = name == changed ? "new" : "";
        }
        Install();
    }

    // Counts the answers by the text that they bring.
    void LoadAsync(const std::string& name) {
        // A callback that brings no asset is counted as "nothing", which keeps it apart from a
        // callback that never comes and leaves no entry at all.
        Assets->LoadBundleAsync<TextAsset>(
            name, [this](const Ref<TextAsset>& text) { ++Answers[text ? text->Text() : "nothing"]; });
    }
    // The open bundles, without the built-in content: each was opened from a file.
    std::vector<std::string> Open() const {
        // Names are paths, and what follows the last slash is the bundle's name. Nothing removes
        // duplicates, so a bundle opened twice would be listed twice. The result is sorted, so
        // expected lists must be in alphabetical order.
        std::vector<std::string> names;
        for (const auto& asset : App.Assets()) {
            std::string path = asset->Name;
            if (dynamic_cast<engine::Bundle*>(asset.get()) && path.starts_with(AssetPath::PersistentDataPath()))
                names.push_back(path.substr(path.rfind('/') + 1));
        }
        std::sort(names.begin(), names.end());
        return names;
    }
    // The file of one bundle takes so many frames; all else comes at once.
    static void SetFrames(const std::string& bundle, int frames) {
        // This replaces the rule of an earlier call, so one bundle at a time can be slow. The
        // slash keeps "a" from matching a file such as "extra", and also leaves out the asset "a"
        // inside the bundle, which is asked for by its bare name. The rule holds copies because it
        // outlives this call.
        auto& queue = engine::Single<engine::LoadQueue>();
        queue.FramesUntilAnswer = [=](const std::string& name) { return name.ends_with("/" + bundle) ? frames : 0; };
    }

    // Stands first so that it is built before the other members and destroyed after them; the
    // references below point into its world.
    engine::App App;
    Ref<CAssetManager> Assets;
    // Shared with the manager after Install, so an entry added later appears in the same object.
    std::shared_ptr<CAssetManifest> Manifest = std::make_shared<CAssetManifest>();
    std::map<std::string, int> Answers;
    using Names = std::vector<std::string>;
};

}  // namespace

TEST_F(AssetManager, ASharedBundleStaysOpenUntilItsLastUserIsGone) {
    Install({{"shared", {}}, {"a", {"shared"}}, {"b", {"shared"}}});
    for (bool async : {false, true}) {
        for (const char* name : {"a", "b"}) {
            if (async)
                LoadAsync(name);
            else
                EXPECT_EQ(Assets->Load<TextAsset>(name)->Text(), name);
        }
        App.Step(10);
        EXPECT_EQ(Open(), (Names{"a", "b", "shared"}));
        // Both a and b use shared. Giving a back takes its users from two to one, and giving b
        // back takes them to zero, which closes it. The second round starts from nothing open
        // again.
        Assets->UnloadAsset("a", "a");
        EXPECT_EQ(Open(), (Names{"b", "shared"}));
        Assets->UnloadAsset("b", "b");
        EXPECT_EQ(Open(), Names());
    }
    // Only the second round goes through LoadAsync, hence one answer for each name and not two.
    EXPECT_EQ(Answers, (std::map<std::string, int>{{"a", 1}, {"b", 1}}));
}

TEST_F(AssetManager, LoadsFromOneBundleTakeOneUse) {
    Install({{"a", {}}});
    Ref<TextAsset> text = Assets->Load<TextAsset>("a.txt");
    EXPECT_EQ(Assets->Load<TextAsset>("a"), text);
    LoadAsync("a");
    App.Step(5);
    EXPECT_EQ(Answers["a"], 1);
    // Three loads came before, two at once and one with a callback, and a single return ends them
    // all. It also destroys the text, so the reference held here turns false.
    Assets->UnloadAsset("a.txt", text);
    EXPECT_FALSE(text);
    EXPECT_EQ(Open(), Names());
}

// A change of the scene gives back what was loaded for the old one, while the new one may be loading the same.
TEST_F(AssetManager, ABundleThatIsGivenBackStaysForOtherLoads) {
    Install({{"a", {}}, {"b", {"a"}}});
    // The bare name is that of the asset, since files are asked for by path. The bundle is thus
    // open at once and only the asset inside takes 5 frames.
    engine::Single<engine::LoadQueue>().FramesUntilAnswer = [](const std::string& name) { return name == "a" ? 5 : 0; };
    LogRecorder errors(engine::LogKind::Error);
    for (bool isUsedByAnother : {false, true}) {
        if (isUsedByAnother) Assets->Load<TextAsset>("b");
        // The counts 0 to 8 lie on both sides of the 5 frames, so the return falls before the
        // answer in some rounds and after it in others.
        for (int frames = 0; frames < 9; ++frames) {
            Ref<TextAsset> text = Assets->Load<TextAsset>("a");
            Answers.clear();
            LoadAsync("a");
            App.Step(frames);
            // No answer yet means that the second load is still running. The return then ends only
            // the first load's use, and the bundle stays until the second return. Otherwise the
            // first return closes it, and the second one must do nothing and log no error.
            bool isLoading = Answers.empty();
            Assets->UnloadAsset("a", text);
            App.Step(20);
            EXPECT_EQ(Answers, (std::map<std::string, int>{{"a", 1}})) << frames;
            // From here on b holds the bundle open in all rounds, so only the answers can be
            // compared.
            if (isUsedByAnother) continue;
            EXPECT_EQ(Open(), isLoading ? Names{"a"} : Names()) << frames;
            Assets->UnloadAsset("a", "a");
            EXPECT_EQ(Open(), Names()) << frames;
        }
    }
    EXPECT_EQ(errors.Texts, std::vector<std::string>{});
}

TEST_F(AssetManager, RequestsForABundleOnItsWayAreAllAnswered) {
    Install({{"shared", {}}, {"a", {"shared"}}});
    SetFrames("shared", 20);
    LoadAsync("shared");
    LoadAsync("shared");
    LoadAsync("a");
    App.Step(10);
    EXPECT_TRUE(Answers.empty());
    App.Step(20);
    // Two requests for the same bundle share one opening, yet each gets its own answer.
    EXPECT_EQ(Answers, (std::map<std::string, int>{{"a", 1}, {"shared", 2}}));
    // The loader gives the bundle back, but the other bundle still needs it.
    Assets->UnloadAsset("shared", "shared");
    EXPECT_EQ(Open(), (Names{"a", "shared"}));
    Assets->UnloadAsset("a", "a");
    EXPECT_EQ(Open(), Names());
}

TEST_F(AssetManager, ALoadWaitsForTheDependenciesOfADependencyOnItsWay) {
    Install({{"texture", {}}, {"material", {"texture"}}, {"a", {"material"}}, {"b", {"material"}}});
    SetFrames("texture", 20);
    LoadAsync("a");
    App.Step(3);
    // Only material is a direct dependency of b, and it was already asked for by a. The bundle
    // that is late lies one step deeper, so waiting for material's own file would answer b too
    // early.
    LoadAsync("b");
    App.Step(10);
    EXPECT_TRUE(Answers.empty());
    App.Step(20);
    EXPECT_EQ(Answers, (std::map<std::string, int>{{"a", 1}, {"b", 1}}));
}

TEST_F(AssetManager, ALoadAtOnceMayOvertakeOneThatIsOnItsWay) {
    Install({{"base", {}}, {"shared", {"base"}}, {"a", {"shared"}}});
    SetFrames("shared", 5);
    LoadAsync("shared");
    // The load at once needs shared while its file is still on the way, and must not wait for it.
    // When the slow request lands, it has to join the bundle that is already open, not open a
    // second one.
    EXPECT_TRUE(Assets->Load<TextAsset>("a"));
    App.Step(10);
    EXPECT_EQ(Answers["shared"], 1);
    EXPECT_EQ(Open(), (Names{"a", "base", "shared"}));
    Assets->UnloadAsset("a", "a");
    // The request by name is a use of its own, so shared outlives a, and keeps base with it.
    EXPECT_EQ(Open(), (Names{"base", "shared"}));
    Assets->UnloadAsset("shared", "shared");
    EXPECT_EQ(Open(), Names());
}

TEST_F(AssetManager, DependenciesStayWhenTheyAreGivenBackByName) {
    Install({{"shared", {}}, {"a", {"shared"}}});
    Assets->Load<TextAsset>("a");
    for (bool async : {false, true}) {
        if (async)
            LoadAsync("shared");
        else
            Assets->Load<TextAsset>("shared");
        App.Step(5);
        // This ends the use by name that the round began; the use that a has is counted apart from
        // it.
        Assets->UnloadAsset("shared", "shared");
        EXPECT_EQ(Open(), (Names{"a", "shared"})) << async;
    }
    Assets->UnloadAsset("a", "a");
    EXPECT_EQ(Open(), Names());
}

TEST_F(AssetManager, ABundleThatWasNotThereYetCanBeLoadedLater) {
    // AddEntry alone writes no file, so the manifest knows these two bundles but they cannot be
    // opened yet.
    AddEntry(*Manifest, "late");
    AddEntry(*Manifest, "later", {"late"});
    Install({{"slow", {}}, {"a", {"late", "slow"}}});
    SetFrames("slow", 5);
    for (const char* name : {"late", "later", "a", "a"}) LoadAsync(name);
    EXPECT_FALSE(Assets->Load<TextAsset>("later"));
    App.Step(20);
    EXPECT_TRUE(Answers.empty());
    // The file of slow does arrive, after the load of a can no longer succeed. It must still be
    // closed, or it would stay open with no user.
    EXPECT_EQ(Open(), Names());

    for (const char* name : {"late", "later"}) WriteBundle(name, std::string(name) + ".txt", name);
    EXPECT_TRUE(Assets->Load<TextAsset>("later"));
    for (const char* name : {"late", "a"}) LoadAsync(name);
    App.Step(20);
    // The requests that failed earlier are not revived: a was asked for three times in all and is
    // answered once. The missing "later" was loaded at once, without a callback.
    EXPECT_EQ(Answers, (std::map<std::string, int>{{"a", 1}, {"late", 1}}));
    for (const char* name : {"a", "late", "later"}) Assets->UnloadAsset(name, name);
    EXPECT_EQ(Open(), Names());
}

TEST_F(AssetManager, AnswersNothingForAnAssetThatTheBundleLacks) {
    WriteBundle("a", "other.txt", "");
    AddEntry(*Manifest, "a");
    Install();
    // The bundle opens but has no such asset, so the callback does come, with nothing in it.
    LoadAsync("a");
    App.Step(5);
    EXPECT_EQ(Answers["nothing"], 1);
}

TEST_F(AssetManager, NeverAnswersWhenABundleCannotBeHad) {
    // Four ways to fail: a needs a bundle without an entry, stuck has a file that does not arrive,
    // lost has an entry but no file, and unknown has no entry.
    Install({{"a", {"missing"}}, {"stuck", {}}});
    AddEntry(*Manifest, "lost");
    Install();
    SetFrames("stuck", engine::LoadQueue::Never);
    LogRecorder errors(engine::LogKind::Error);
    for (const char* name : {"a", "a", "stuck", "lost", "unknown"}) LoadAsync(name);
    // The wait has to be long enough for the manager to give up on stuck, as its error is expected
    // too.
    App.Step(1100);
    EXPECT_TRUE(Answers.empty());
    for (const char* name : {"a", "stuck", "lost", "unknown"})
        EXPECT_TRUE(errors.Has(fmt::format("Load {} Is Error!!!!!!", name))) << name;
    // Given back, the name can be loaded anew.
    SetFrames("stuck", 0);
    Assets->UnloadAsset("stuck", "stuck");
    LoadAsync("stuck");
    App.Step(5);
    EXPECT_EQ(Answers["stuck"], 1);
}

TEST_F(AssetManager, AssetsThatNoBundleHoldsAreBuiltIn) {
    auto& store = engine::Single<engine::AssetStore>();
    store.SetBuiltIn(engine::AssetFiles::OfTexts({{"a.txt", "built in"}}));
    // The suffix asked for differs from that of the file, and the text is found all the same.
    EXPECT_EQ(Assets->Load<TextAsset>("a.bytes")->Text(), "built in");
    EXPECT_FALSE(Assets->Load<TextAsset>("b"));
    // The name stays with it until it is given back.
    Install({{"a", {}}});
    EXPECT_EQ(Assets->Load<TextAsset>("a")->Text(), "built in");
    Assets->UnloadAsset("a", "a");
    EXPECT_EQ(Assets->Load<TextAsset>("a")->Text(), "a");
}

TEST_F(AssetManager, CopiesOfATemplateHaveItsName) {
    // The bundle's name follows from the asset's path: "UI/Bag.prefab" loses its suffix, goes to
    // lower case and gets "_" for the slash, which gives "ui_bag".
    WriteBundle("ui_bag", "UI/Bag.prefab", R"({"name": "Bag"})");
    AddEntry(*Manifest, "ui_bag");
    Install();
    EXPECT_EQ(Assets->InstantiateFromLoad("UI/Bag.prefab")->Name, "Bag");
    EXPECT_FALSE(Assets->InstantiateFromLoad("UI/Other"));
}

TEST_F(AssetManager, TheSuffixTellsWhichOfSeveralFilesIsMeant) {
    engine::Folder::Create(AssetPath::PersistentDataPath());
    engine::ArchiveWriter bundle(AssetPath::GetLocalFilePath("npc_knight"), 0);
    for (const char* name : {"Npc/Knight.asset", "Npc/Knight.prefab", "Npc/Knight.txt"}) {
        bundle.BeginEntry(name);
        // All three files have the same content, so only the suffix can decide what kind of object
        // comes out.
        const std::string_view text = R"({"class": "StateMachineAsset"})";
        bundle.Write({reinterpret_cast<const uint8_t*>(text.data()), text.size()});
    }
    bundle.Close();
    AddEntry(*Manifest, "npc_knight");
    Install();
    std::vector<std::string> answers;
    for (const char* suffix : {".prefab", ".asset", ".txt"}) {
        Assets->LoadAsync("Npc/Knight" + std::string(suffix),
                          [&](const Ref<engine::Object>& asset) { answers.push_back(asset->Describe()); });
    }
    App.Step(10);
    EXPECT_EQ(answers, (Names{"Knight (SceneObject)", "Knight (StateMachineAsset)", "Knight (TextAsset)"}));
}

TEST_F(AssetManager, ANewManifestKeepsTheBundlesThatStayTheSame) {
    Install({{"a", {}}, {"b", {}}});
    Ref<TextAsset> a = Assets->Load<TextAsset>("a"), b = Assets->Load<TextAsset>("b");
    Manifest = std::make_shared<CAssetManifest>();
    AddEntry(*Manifest, "a");
    AddEntry(*Manifest, "b")->Hash = "new";
    WriteBundle("b", "b.txt", "new content");
    Install();
    // The hash of a is unchanged, so the very same object comes back. The hash of b differs, so
    // its file is read anew, while the old text in b remains readable.
    EXPECT_EQ(Assets->Load<TextAsset>("a"), a);
    EXPECT_EQ(Assets->Load<TextAsset>("b")->Text(), "new content");
    EXPECT_EQ(b->Text(), "b");
}

TEST_F(AssetManager, APatchedBundleGivesItsDependenciesBack) {
    Install({{"base", {}}, {"own", {"base"}}, {"shared", {}}, {"a", {"own", "shared"}}, {"b", {"shared"}}});
    for (const char* name : {"a", "b"}) Assets->Load<TextAsset>(name);
    Ref<TextAsset> shown = Assets->LoadBundle("base", "own")->Load<TextAsset>("base");
    Assets->UnloadAsset("base", "own");

    Patch({{"base", {}}, {"own", {"base"}}, {"shared", {}}, {"a", {}}, {"b", {"shared"}}}, "a");
    // The changed hash closes a. That takes the last user from own, and with it the last one from
    // base, while b still holds shared.
    EXPECT_EQ(Open(), (Names{"b", "shared"}));
    EXPECT_TRUE(shown);
    Assets->UnloadAsset("b", "b");
    EXPECT_EQ(Open(), Names());
}

TEST_F(AssetManager, ABundleThatStaysUsesTheDependenciesOfThePatch) {
    Install({{"old", {}}, {"new", {}}, {"shared", {}}, {"a", {"shared", "old"}}, {"b", {"shared"}}});
    Assets->Load<TextAsset>("a");
    Patch({{"old", {}}, {"new", {}}, {"shared", {}}, {"a", {"shared", "new"}}, {"b", {"shared"}}}, "shared");
    // Here a itself stays open, but its list has changed: old loses its only user, new is opened,
    // and shared is opened again for its new hash. No frame passes, so all this happens within
    // Install.
    EXPECT_EQ(Open(), (Names{"a", "new", "shared"}));
    Assets->Load<TextAsset>("b");
    Assets->UnloadAsset("a", "a");
    EXPECT_EQ(Open(), (Names{"b", "shared"}));
}

TEST_F(AssetManager, APatchKeepsTheUsersOfABundleOnItsWay) {
    Install({{"shared", {}}, {"a", {"shared"}}, {"b", {"shared"}}});
    SetFrames("shared", 5);
    for (const char* name : {"a", "b"}) LoadAsync(name);
    // The patch arrives while both loads still wait for shared. Their uses must carry over, or
    // giving a back below would close the bundle under b.
    Patch({{"shared", {}}, {"a", {"shared"}}, {"b", {"shared"}}}, "");
    App.Step(15);
    Assets->UnloadAsset("a", "a");
    EXPECT_EQ(Open(), (Names{"b", "shared"}));
}

TEST_F(AssetManager, ASceneComesOutOfItsBundleAndTheLastOneIsGivenBack) {
    for (const char* name : {"City", "Wood"}) {
        // Scenes have bundle names of their own: "City" gives "scene_city".
        std::string bundle = AssetPath::GetSceneName(name);
        WriteBundle(bundle, "Scenes/" + std::string(name) + ".scene", R"({"objects": []})");
        AddEntry(*Manifest, bundle);
    }
    Install();
    Assets->LoadScene("City");
    App.Step();
    EXPECT_EQ(engine::ActiveSceneName(), "City");
    engine::Routine loading = Assets->LoadSceneAsync("Wood", engine::SceneMode::Single);
    App.Step(3);
    EXPECT_FALSE(loading.Running());
    EXPECT_EQ(engine::ActiveSceneName(), "Wood");
    EXPECT_EQ(Open(), (Names{"scene_city", "scene_wood"}));
    Assets->UnLoadLastScene();
    // The first call gives City back. The second finds no earlier scene and must leave the bundle
    // of the active one alone.
    Assets->UnLoadLastScene();
    EXPECT_EQ(Open(), Names{"scene_wood"});
}

TEST_F(AssetManager, ASceneThatComesLateDoesNotReplaceItsSuccessor) {
    for (const char* name : {"City", "Wood"}) {
        std::string bundle = AssetPath::GetSceneName(name);
        WriteBundle(bundle, "Scenes/" + std::string(name) + ".scene", R"({"objects": [{"name": "Ground"}]})");
        AddEntry(*Manifest, bundle);
    }
    Install();
    engine::Single<engine::LoadQueue>().FramesUntilAnswer = [](const std::string& name) {
        // The bare name is the scene, not its bundle file. City is asked for first but is ready
        // well after Wood.
        return name == "City" ? 9 : 1;
    };
    engine::Routine first = Assets->LoadSceneAsync("City", engine::SceneMode::Single);
    engine::Routine second = Assets->LoadSceneAsync("Wood", engine::SceneMode::Single);
    App.Step(20);
    EXPECT_FALSE(first.Running() || second.Running());
    EXPECT_EQ(engine::ActiveSceneName(), "Wood");
    EXPECT_EQ(Open(), Names{"scene_wood"});
}

TEST_F(AssetManager, ASceneOnDemandWaitsForItsDownload) {
    auto entry = AddEntry(*Manifest, "scene_city");
    entry->Hash = "0a1b";
    entry->DownloadMode = BundleDownloadMode::Web;
    Install();
    // The download records are found by the hash of the entry, so this key must equal entry->Hash.
    auto info = Assets->WebBundleManager->m_Bundles["0a1b"] = std::make_shared<WebBundleInfo>();
    engine::Callback<bool> answer;
    EventDispatcher::AddEventListener<std::shared_ptr<WebBundleInfo>, engine::Callback<bool>>(
        Events::DownloadEvent::DownloadWebBundleConfirm,
        [&](const std::shared_ptr<WebBundleInfo>& asked, const engine::Callback<bool>& callback) {
            EXPECT_EQ(asked, info);
            // Kept, not called, so that the test chooses the frame in which the player's answer
            // comes.
            answer = callback;
        });
    WriteBundle("scene_wood", "Wood.scene", R"({"objects": []})");
    AddEntry(*Manifest, "scene_wood");

    engine::Routine refused = Assets->LoadSceneAsync("City", engine::SceneMode::Single);
    App.Step(10);
    EXPECT_TRUE(refused.Running());
    answer(false);
    App.Step(2);
    EXPECT_FALSE(refused.Running());
    EXPECT_NE(engine::ActiveSceneName(), "City");

    // A downloaded bundle lies in its own folder under its hash, not its name. With the file in
    // place, a yes can be followed by the load.
    WriteBundle("WebBundles/0a1b", "City.scene", R"({"objects": []})");
    // The scene is no longer wanted, or another one has taken its place.
    for (bool isOvertaken : {false, true}) {
        engine::Routine forgotten = Assets->LoadSceneAsync("City", engine::SceneMode::Single);
        App.Step(3);
        isOvertaken ? Assets->LoadScene("Wood") : Assets->ForgetAwaitedScene();
        answer(true);
        App.Step(6);
        EXPECT_FALSE(forgotten.Running());
        EXPECT_EQ(engine::ActiveSceneName(), isOvertaken ? "Wood" : "");
    }

    // The routine is not kept here, and the load still runs to its end.
    Assets->LoadSceneAsync("City", engine::SceneMode::Single);
    answer(true);
    App.Step(6);
    EXPECT_EQ(engine::ActiveSceneName(), "City");
}

TEST_F(AssetManager, MissingBundlesThatNameEachOtherAreTriedOnce) {
    // A ring: 0 needs 1, and 39 needs 0 again. Each entry names its successor twice, so a walk
    // that tried a missing bundle at each mention would double its work at each step, up to 2^40
    // tries.
    for (int i = 0; i < 40; ++i) AddEntry(*Manifest, std::to_string(i), Names(2, std::to_string((i + 1) % 40)));
    Install();
    EXPECT_FALSE(Assets->LoadBundle("0", "0"));
}

TEST_F(AssetManager, BundlesOfThePackageStayThereUnderANewManifest) {
    AddEntry(*Manifest, "a")->TakeFromPackage();
    Install();
    Manifest = std::make_shared<CAssetManifest>();
    auto entry = AddEntry(*Manifest, "a");
    entry->DownloadMode = BundleDownloadMode::Web;
    Install();
    // Install changes the entry in the manifest that it is given: the new one asks for a download,
    // but the bundle was already in the package.
    EXPECT_EQ(entry->DownloadMode, BundleDownloadMode::Normal);
}
