#include <gtest/gtest.h>

#include "engine/assets/asset_store.h"
#include "engine/assets/text_asset.h"
#include "engine/base/regex.h"
#include "engine/files/file.h"
#include "tests/support/temporary_folder.h"
#include "tests/support/tool.h"

namespace engine {
namespace {

int Pack(const std::string& arguments) {
    return RunTool("pack", arguments);
}

std::string Entry(const char* name, const char* type, const char* mode, int priority, const char* dependencies) {
    return fmt::format(
        "  AssetInfo:\n    Name:{}\n    Hash:#\n    Type:{}\n    DownMode:{}\n    Priority:{}\n"
        "    Length:#\n    Dependencies:{{{}}}\n",
        name, type, mode, priority, dependencies);
}

TEST(Pack, MakesBundlesAndTheirManifest) {
    App app;
    TemporaryFolder folder;
    const std::pair<const char*, const char*> files[] = {
        {"AllPrefabs/UI/Bag Panel.prefab", R"({"help": ["help.txt"]})"},
        {"AllPrefabs/UI/Bag Panel.gltf", R"({"uri": "../Icons/my%20bag.png"})"},
        {"AllPrefabs/UI/Bag Panel.txt", "Scenes/City.scene"},
        {"AllPrefabs/UI/help.txt", "help"},
        {"AllPrefabs/Icons/my bag.png", "picture"},
        {"Scenes/City.scene", R"({"objects": [{"template": "../AllPrefabs/UI/Bag Panel.prefab"}]})"},
        {"Root.txt", ""},
        {".hidden", ""},
    };
    for (const auto& [path, text] : files) File::WriteText(folder / "in/" + path, text);
    std::string in = folder / "in ", options = " --version 7 --time 8 --web AllPrefabs/Icons=3";
    ASSERT_EQ(Pack(in + (folder / "out") + options), 0);

    std::string manifest = File::ReadText(folder / "out/manifest");
    manifest = Regex("Hash:[0-9a-f]{32}").Replace(manifest, "Hash:#");
    manifest = Regex("Length:[1-9][0-9]*").Replace(manifest, "Length:#");
    EXPECT_EQ(manifest,
              "ManifestFormat:1\nBuildVersion:7\nBuildTime:8\nBundleInfos:\n" +
                  Entry("Root", "Default", "Normal", 0, "") + Entry("allprefabs_icons_mybag", "Picture", "Web", 3, "") +
                  Entry("allprefabs_ui_bagpanel", "Default", "Normal", 0, "allprefabs_icons_mybag,allprefabs_ui_help") +
                  Entry("allprefabs_ui_help", "Default", "Normal", 0, "") +
                  Entry("scene_city", "Scene", "Normal", 0, "allprefabs_ui_bagpanel") + "EndOfFile\n");
    Ref<Bundle> bundle = Bundle::Open(folder / "out/allprefabs_ui_bagpanel");
    EXPECT_EQ(bundle->Load<TextAsset>("bag panel")->Text(), "Scenes/City.scene");
    EXPECT_EQ(Folder::List(folder / "out/WebBundles").size(), 1u);
}

TEST(Pack, RefusesWhatCannotBeLoaded) {
    TemporaryFolder folder;
    File::WriteText(folder / "in/a.prefab", R"(["b.prefab"])");
    File::WriteText(folder / "in/b.prefab", R"(["a.prefab"])");
    EXPECT_NE(Pack(folder / "in " + (folder / "out")), 0);
    EXPECT_NE(Pack(folder / "none " + (folder / "out")), 0);
}

}  // namespace
}  // namespace engine
