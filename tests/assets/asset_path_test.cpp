/*
 * Checks how the path of an asset becomes the name of its bundle, and how that name becomes a
 * place on disk or inside the package. Naming is tested on plain text, while the tests of places
 * first create an engine::App and then set the package root in DataRoots. Whether a file exists
 * decides between the download and the package, so that test writes files between its checks.
 */
#include "assets/asset_path.h"

#include <gtest/gtest.h>

#include "assets/asset_manifest.h"
#include "engine/files/data_roots.h"
#include "engine/files/file.h"
#include "engine/objects/app.h"

TEST(AssetPath, NamesTheBundleOfAnAsset) {
    const struct {
        const char *path, *bundle;
    } cases[] = {
        {"AllPrefabs/UI/Bag Panel.bytes", "allprefabs_ui_bagpanel"},
        {"Global", "Global"},
        {"a.b/c", "a"},
        {"UI/Main", "ui_main"},
        {"", ""},
        {".bytes", ""},
    };
    // The name ends at the first dot, even if a slash follows, so "a.b/c" gives "a". "Global" has
    // neither slash nor dot and keeps its capital.
    for (const auto& c : cases) EXPECT_EQ(AssetPath::GetAssetBundleName(std::string(c.path)), c.bundle);
    EXPECT_EQ(AssetPath::GetSceneName("Scenes/Map_01.level"), "scene_map_01");
    EXPECT_EQ(AssetPath::GetAllAssetBundleName("/UI/Main"), "ui");
    EXPECT_EQ(AssetPath::GetAllAssetBundleName("/"), "/");
}

TEST(AssetPath, FindsTheDownloadedBundleBeforeThatOfThePackage) {
    engine::App app;
    auto& roots = engine::Single<engine::DataRoots>();
    roots.Package = "game.zip";
    auto bundle = std::make_shared<BundleInfo>();
    bundle->Name = "ui_main";
    bundle->Hash = "0a1b";
    EXPECT_EQ(AssetPath::GetAssetBundlePath(bundle), "game.zip!assets/Android/ui_main");

    std::string normal = roots.Writable + "/Android/ui_main", web = roots.Writable + "/Android/WebBundles/0a1b";
    engine::File::WriteText(normal, "");
    EXPECT_EQ(AssetPath::GetAssetBundlePath(bundle), normal);
    EXPECT_EQ(AssetPath::GetAssetBundlePath(std::string("UI/Main.prefab")), normal);
    // In web mode the file is sought by hash instead of name. The normal file still exists here,
    // yet the package is the answer until WebBundles/0a1b is written.
    bundle->DownloadMode = BundleDownloadMode::Web;
    EXPECT_EQ(AssetPath::GetAssetBundlePath(bundle), "game.zip!assets/Android/ui_main");
    engine::File::WriteText(web, "");
    EXPECT_EQ(AssetPath::GetAssetBundlePath(bundle), web);
}

TEST(AssetPath, FormsTheFoldersOfScriptsAndTools) {
    engine::App app;
    engine::Single<engine::DataRoots>().Package = "/app/game.zip";
    // Dots part the folders, but a final ".LUA" counts as the file type, whatever its case.
    EXPECT_EQ(AssetPath::GetLuaPath("Game.UI.Bag.LUA"), "/app/game.zip/lua/Game/UI/Bag.lua");
    EXPECT_EQ(AssetPath::EditorBundleArtResourceActorInputPath(), "/app/game.zip/../Assets/ArtResourceData//Actor/");
    EXPECT_EQ(AssetPath::EditorWebDownloadOutputPath(), "/app/game.zip/../../BundleDownloadable/Android/1/WebBundles");
    EXPECT_EQ(AssetPath::EditorBuildGamePackOutputPath(), "/app/BuildGamePack");
}
