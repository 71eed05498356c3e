#include <gtest/gtest.h>

#include "engine/assets/text_asset.h"
#include "engine/files/archive_writer.h"
#include "engine/rendering/renderer.h"
#include "tests/support/content.h"
#include "tests/support/log_recorder.h"
#include "tests/support/temporary_folder.h"

namespace engine {
namespace {

using Texts = std::vector<std::string>;

struct Picture : Asset {
    Ref<TextAsset> Caption;
};

Ref<Picture> LoadPicture(AssetFile& file) {
    auto* picture = new Picture;
    picture->Caption = file.Load<TextAsset>(DecodeText(file.Bytes));
    return picture;
}

class Bundles : public ::testing::Test {
 protected:
    Bundles() { Single<AssetKinds>().Add<Picture>({".icon"}, LoadPicture); }

    void Write(const std::string& path, const std::vector<std::pair<std::string, std::string>>& files) {
        ArchiveWriter archive(path, 6);
        for (const auto& [name, text] : files) {
            archive.BeginEntry(name);
            archive.Write({reinterpret_cast<const uint8_t*>(text.data()), text.size()});
        }
        archive.Close();
    }

    App m_App;
    TemporaryFolder m_Folder;
};

std::string TextOf(const Ref<TextAsset>& text) {
    return text ? text->Text() : "none";
}

TEST_F(Bundles, OpenFromAFileOrFromInsideThePackage) {
    Write(m_Folder / "ui", {{"AllPrefabs/UI/Bag.txt", "bag"}, {"AllPrefabs/Empty/", ""}, {"AllPrefabs/Ant.txt", ""}});
    std::vector<uint8_t> bytes = File::ReadBytes(m_Folder / "ui");
    Write(m_Folder / "package.zip", {{"assets/Android/ui", std::string(bytes.begin(), bytes.end())}});

    for (const char* path : {"ui", "package.zip!assets/Android/ui"}) {
        Ref<Bundle> bundle = Bundle::Open(m_Folder / path);
        ASSERT_TRUE(bundle) << path;
        EXPECT_EQ(bundle->AssetNames(), (Texts{"AllPrefabs/UI/Bag.txt", "AllPrefabs/Ant.txt"}));
        EXPECT_EQ(TextOf(bundle->Load<TextAsset>("bag")), "bag");
    }
    for (const char* path : {"none", "package.zip!assets/Android/none"}) EXPECT_FALSE(Bundle::Open(m_Folder / path));
    File::WriteText(m_Folder / "text", "no archive");
    EXPECT_FALSE(Bundle::Open(m_Folder / "text"));
}

TEST_F(Bundles, FindAssetsByNameAndClass) {
    Bundle& bundle = MakeBundle({{"icons/bag.icon", "one.txt"}, {"texts/Bag.txt", "t"}, {"other/bag.txt", "o"}});
    EXPECT_EQ(TextOf(bundle.Load<TextAsset>("bag")), "t");
    EXPECT_EQ(TextOf(bundle.Load<TextAsset>("other/bag")), "o");
    EXPECT_EQ(TextOf(bundle.Load<TextAsset>("Other/Bag.txt")), "o");
    EXPECT_EQ(bundle.Load<TextAsset>("ag"), nullptr);
    EXPECT_EQ(bundle.Load<TextAsset>("icons/bag"), nullptr);
    EXPECT_EQ(bundle.Load<Object>("bag"), bundle.Load<Picture>("bag"));
    EXPECT_EQ(bundle.Load<Picture>("bag")->Name, "bag");
}

TEST_F(Bundles, ReferencesLeadToTheSameFolderOtherBundlesAndBuiltInContent) {
    Single<AssetStore>().SetBuiltIn(AssetFiles::OfTexts({{"fonts/a.txt", "built in"}}));
    MakeBundle({{"shared/b.txt", "other"}});
    Bundle& bundle = MakeBundle({{"ui/c.txt", "beside"},
                                 {"ui/1.icon", "c.txt"},
                                 {"ui/2.icon", "shared/b.txt"},
                                 {"ui/3.icon", "../fonts/a.txt"},
                                 {"ui/4.icon", "d.txt"}});
    Texts captions;
    for (const char* name : {"1", "2", "3", "4"}) captions.push_back(TextOf(bundle.Load<Picture>(name)->Caption));
    EXPECT_EQ(captions, (Texts{"beside", "other", "built in", "none"}));
}

TEST_F(Bundles, UnloadWithOrWithoutWhatWasLoaded) {
    Bundle &kept = MakeBundle({{"a.txt", "a"}}), &gone = MakeBundle({{"b.icon", "b"}, {"b.txt", "b"}});
    Ref<TextAsset> a = kept.Load<TextAsset>("a"), b = gone.Load<TextAsset>("b");
    Ref<Picture> picture = gone.Load<Picture>("b");
    auto bytes = b->Bytes;
    kept.Unload(false);
    gone.Unload(true);
    EXPECT_EQ(TextOf(a), "a");
    EXPECT_FALSE(b);
    EXPECT_FALSE(picture);
    EXPECT_EQ(*bytes, (std::vector<uint8_t>{'b'}));
}

TEST_F(Bundles, UnloadingUnusedAssetsTakesCopiesWhoseRendererIsGone) {
    Bundle& bundle = MakeBundle({{"a.txt", "a"}, {"b.txt", "b"}});
    Ref<TextAsset> loaded = bundle.Load<TextAsset>("a");
    Ref<Material> shared = new Material(Ref<Shader>());
    Ref<MeshRenderer> renderers[3];
    Ref<Material> own[3];
    for (int i = 0; i < 3; ++i) {
        renderers[i] = SceneObject::Create("shape")->Add<MeshRenderer>();
        renderers[i]->SetMaterial(shared);
        own[i] = renderers[i]->OwnMaterial();
    }
    renderers[2]->SetMaterial(own[1]);
    DestroyNow(renderers[0]);
    DestroyNow(renderers[1]);
    bundle.Unload(false);
    UnloadUnusedAssets();
    EXPECT_TRUE(!own[0] && own[1] && own[2] && shared && loaded);
}

TEST_F(Bundles, ADestroyedAssetIsLoadedAgain) {
    Bundle& bundle = MakeBundle({{"a.txt", "a"}});
    Ref<TextAsset> first = bundle.Load<TextAsset>("a");
    EXPECT_EQ(bundle.Load<TextAsset>("a"), first);
    UnloadAsset(first);
    EXPECT_FALSE(first);
    EXPECT_EQ(TextOf(bundle.Load<TextAsset>("a")), "a");
}

TEST_F(Bundles, ADamagedFileIsReadAndReportedOnceUntilAnotherBundleIsOpen) {
    const std::string tree =
        R"({"model": "Tree.gltf", "components": [{"class": "MeshCollider", "Mesh": "Tree.gltf"}]})";
    Bundle& bundle = MakeBundle({
        {"Tree.gltf", R"({"asset": {"version": "2.0"}, "buffers": [{"uri": "Tree.bin"}], "scenes": [{}]})"},
        {"Wood.prefab", R"({"children": [)" + tree + "," + tree + "," + tree + "]}"},
    });
    LogRecorder log;
    bundle.Load<SceneObject>("Wood");
    for (int i = 0; i < 3; ++i) EXPECT_FALSE(bundle.Load<SceneObject>("Tree"));
    EXPECT_EQ(log.Texts,
              (Texts{"Tree.gltf: expected the data of the file in Tree.bin",
                     R"(Wood.prefab: Wood/Wood: model: expected the path of a model file, found "Tree.gltf")",
                     R"(Wood.prefab: Wood/Wood: MeshCollider.Mesh: expected a reference to Mesh, found "Tree.gltf")"}));
    MakeBundle({{"Tree.bin", ""}});
    EXPECT_TRUE(bundle.Load<SceneObject>("Tree"));
}

TEST_F(Bundles, ADamagedFileIsNotQuotedWhole) {
    LogRecorder log;
    EXPECT_FALSE(MakeBundle({{"a.asset", "[\"" + std::string(100000, 'a')}}).Load<Asset>("a"));
    ASSERT_EQ(log.Texts.size(), 1u);
    EXPECT_LT(log.Texts[0].size(), 1000u);
}

TEST_F(Bundles, BuiltInContentIsAskedByItsPath) {
    File::WriteText(m_Folder / "content/Textures/Loading/Start.000.txt", "picture");
    Write(m_Folder / "package.zip", {{"content/Textures/Loading/Start.000.txt", "packed"}});
    const struct {
        const char *root, *path, *text;
    } cases[] = {
        {"content", "Textures/Loading/Start.000", "picture"},
        {"content", "Start.000", "none"},
        {"package.zip!content", "Textures/Loading/Start.000", "packed"},
        {"nowhere", "Textures/Loading/Start.000", "none"},
    };
    for (const auto& c : cases) {
        Single<AssetStore>().SetBuiltIn(AssetFiles::OfFolder(m_Folder / c.root));
        EXPECT_EQ(TextOf(LoadBuiltIn<TextAsset>(c.path)), c.text) << c.root << " " << c.path;
    }
}

TEST_F(Bundles, LoadsAnswerWhenCallsAreDueOrWhenATestSaysSo) {
    Texts answers;
    Bundle& bundle = MakeBundle({{"a.txt", "a"}, {"b.txt", "b"}});
    auto load = [&](const char* name) {
        return bundle.LoadAsync<TextAsset>(
            name, [&answers, name](const Ref<TextAsset>& text) { answers.push_back(name + (": " + TextOf(text))); });
    };
    load("a"), load("c");
    EXPECT_EQ(answers, Texts{});
    m_App.Step();
    EXPECT_EQ(answers, (Texts{"a: a", "c: none"}));

    answers.clear();
    Single<LoadQueue>().FramesUntilAnswer = [](const std::string& name) {
        return name == "a" ? 2 : name == "b" ? 0 : LoadQueue::Never;
    };
    auto a = load("a"), b = load("b"), c = load("c");
    EXPECT_EQ(answers, (Texts{"b: b"}));
    m_App.Step();
    EXPECT_FALSE(a->Done());
    m_App.Step();
    EXPECT_EQ(answers, (Texts{"b: b", "a: a"}));
    EXPECT_TRUE(a->Done() && b->Done() && !c->Done());
}

TEST_F(Bundles, LoadsSpreadOverFrames) {
    Single<LoadQueue>().BytesPerFrame = 10;
    Bundle& bundle = MakeBundle({{"a.txt", "12345678"}, {"b.txt", "12345678"}, {"c.txt", "12345678"}});
    auto a = bundle.LoadAsync<TextAsset>("a"), b = bundle.LoadAsync<TextAsset>("b"),
         c = bundle.LoadAsync<TextAsset>("c");
    m_App.Step();
    EXPECT_TRUE(b->Done() && !c->Done());
    m_App.Step();
    EXPECT_TRUE(c->Done());
}

}  // namespace
}  // namespace engine
