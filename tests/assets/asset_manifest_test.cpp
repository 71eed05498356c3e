/*
 * Fixes the text form of the manifest, from exact output to the loose input that is still
 * accepted, and the rules for merging manifests. A text without its end mark gives null, while a
 * complete text with a faulty structure throws. The merge tests build small manifests from short
 * strings and turn the results back into one line, in which the order of the bundles counts too.
 */
#include "assets/asset_manifest.h"

#include <gtest/gtest.h>

#include <sstream>

#include "engine/files/file.h"
#include "engine/files/temporary_folder.h"

using Names = std::vector<std::string>;

static std::string ToText(const CAssetManifest& manifest) {
    std::ostringstream text;
    manifest.SaveToTextWriter(text);
    return text.str();
}

static std::shared_ptr<BundleInfo> ParseBundle(const std::string& lines) {
    // The name x comes first because a bundle without a name is refused. A Name among the given
    // lines replaces it.
    auto manifest = CAssetManifest::ParseOrNull("AssetInfo:\nName:x\n" + lines + "\nEndOfFile");
    return manifest->AllFiles.at(0);
}

// The writer must reproduce this to the letter, with indents and the last line break. 5000000000
// does not fit into 32 bits, so version and length are checked for being wider.
static const char* const s_Text = R"(ManifestFormat:1
BuildVersion:5000000000
BuildTime:-7
BundleInfos:
  AssetInfo:
    Name:ui_bag
    Hash:0a1b
    Type:UI
    DownMode:Normal
    Priority:0
    Length:1234
    Dependencies:{shared,fonts}
  AssetInfo:
    Name:scene_city
    Hash:2c3d
    Type:Scene
    DownMode:Web
    Priority:9
    Length:5000000000
    Dependencies:{}
EndOfFile
)";

TEST(AssetManifest, ReadsAndWritesTheSameText) {
    auto manifest = CAssetManifest::ParseOrNull(s_Text);
    ASSERT_TRUE(manifest);
    EXPECT_EQ(manifest->BuildVersion, 5000000000);
    // The keys keep the order of the file; sorted, scene_city would come first.
    EXPECT_EQ(manifest->AllAssetBundles.Keys(), (Names{"ui_bag", "scene_city"}));
    const BundleInfo& city = **manifest->AllAssetBundles.TryGet("scene_city");
    EXPECT_EQ(city.Type, BundleType::Scene);
    EXPECT_EQ(city.DownloadMode, BundleDownloadMode::Web);
    EXPECT_EQ(city.Length, 5000000000);
    EXPECT_EQ(ToText(*manifest), s_Text);

    engine::TemporaryFolder folder;
    // The file starts out longer than the new text, so a save that did not cut it would leave a
    // tail behind.
    engine::File::WriteText(folder.Path + "/manifest", "an older and longer one" + std::string(s_Text));
    manifest->SaveToFile(folder.Path + "/manifest");
    EXPECT_EQ(engine::File::ReadText(folder.Path + "/manifest"), s_Text);
}

TEST(AssetManifest, ReadsLooseLines) {
    EXPECT_EQ(ParseBundle("Name:ui bag")->Name, "uibag");
    // The value ends at the second colon.
    EXPECT_EQ(ParseBundle("Name:a:b")->Name, "a");
    EXPECT_EQ(ParseBundle("\r\n\r\n  Hash :\t7 \r\n")->Hash, "7");
    EXPECT_EQ(ParseBundle("Type:8")->Type, BundleType::Scene);
    EXPECT_EQ(ParseBundle("Length:abc")->Length, 0);
    EXPECT_EQ(ParseBundle("Dependencies:{a,,b}")->Dependencies, (Names{"a", "b"}));
    EXPECT_EQ(ParseBundle("Dependencies:{}")->Dependencies, Names());
    // Without both braces there is no list at all, which differs from the empty list that "{}"
    // gives.
    EXPECT_EQ(ParseBundle("Dependencies:a,b")->Dependencies, std::nullopt);
    EXPECT_EQ(ParseBundle("Dependencies:{")->Dependencies, std::nullopt);
}

TEST(AssetManifest, AManifestThatIsCutShortIsRefused) {
    std::string text = s_Text;
    // Two characters are the line break and the last letter of the end mark. Without the line
    // break alone the text would still be complete.
    EXPECT_FALSE(CAssetManifest::ParseOrNull(text.substr(0, text.size() - 2)));
    EXPECT_FALSE(CAssetManifest::ParseOrNull(""));
}

TEST(AssetManifest, RefusesAFaultyStructure) {
    // In turn: a field outside any bundle, a bundle without a name, a type in the wrong case, an
    // empty mode, and a name used twice.
    for (const char* lines : {
             "Name:a",
             "AssetInfo:\nHash:1",
             "AssetInfo:\nName:a\nType:scene",
             "AssetInfo:\nName:a\nDownMode:",
             "AssetInfo:\nName:a\nAssetInfo:\nName:a",
         }) {
        EXPECT_THROW(CAssetManifest::ParseOrNull(std::string(lines) + "\nEndOfFile"), std::runtime_error) << lines;
    }
}

// Bundles as "name=hash", with "*" behind those on demand.
static CAssetManifest::Pointer Manifest(int64_t version, int64_t time, const Names& bundles) {
    auto manifest = std::make_shared<CAssetManifest>();
    manifest->BuildVersion = version;
    manifest->BuildTime = time;
    for (const std::string& text : bundles) {
        auto bundle = std::make_shared<BundleInfo>();
        bundle->Name = text.substr(0, text.find('='));
        // One character only, so that "w=5*" gives the hash 5 without the star.
        bundle->Hash = text.substr(text.find('=') + 1, 1);
        if (text.ends_with('*')) bundle->DownloadMode = BundleDownloadMode::Web;
        manifest->AllFiles.push_back(bundle);
    }
    // Only AllFiles was filled above; Summary reads AllAssetBundles, which has to be brought in
    // line first.
    manifest->RefreshFileLists();
    return manifest;
}

static std::string Summary(const CAssetManifest::Pointer& manifest) {
    std::string text = std::to_string(manifest->BuildVersion);
    for (const auto& [name, bundle] : manifest->AllAssetBundles) text += " " + name + "=" + bundle->Hash;
    return text;
}

TEST(AssetManifest, MergesByVersionAndTime) {
    auto old = Manifest(3, 0, {"a=1", "b=2", "c=3"}), recent = Manifest(5, 1, {"a=1", "b=9"});
    // The second has the higher version and is returned as it is, the same object.
    EXPECT_EQ(CAssetManifest::MergePair(old, recent), recent);
    // Now the first is newer. It gives the version and the order, but the entries of the second go
    // over it: b turns from 9 to 2, and c is added.
    EXPECT_EQ(Summary(CAssetManifest::MergePair(recent, old)), "5 a=1 b=2 c=3");
    auto later = Manifest(5, 2, {"b=8"});
    // With equal versions the later time gives the base, here b=8. The other's entries go over it,
    // so b becomes 9 and a follows.
    EXPECT_EQ(Summary(CAssetManifest::MergePair(recent, later)), "5 b=9 a=1");
    EXPECT_EQ(Summary(CAssetManifest::Merge({nullptr, recent, old})), "5 a=1 b=2 c=3");
    // Merging worked on a copy; its input is unchanged.
    EXPECT_EQ(Summary(recent), "5 a=1 b=9");

    auto next = Manifest(6, 0, {"a=1", "b=3", "d=4", "w=5*"});
    // The same a drops out, b has a new hash, d is new, and w is left out because it is on demand.
    EXPECT_EQ(Summary(CAssetManifest::Difference({recent, next})), "6 b=3 d=4");
}
