/*
 * Loads one small bundle through the resource manager, from C++ and from scripts, and checks who
 * gets which object and when. The fixture creates the asset manager first and registers it in Ioo,
 * then writes the bundle and hands over the manifest that lists it. Loads are answered in later
 * steps of the app, except for a bullet that is already kept.
 */
#include "assets/resource_manager.h"

#include <gtest/gtest.h>

#include "assets/asset_manager.h"
#include "core/ioo.h"
#include "tests/support/bare_shell.h"
#include "tests/support/bundles.h"
#include "tests/support/scripts.h"

using engine::Object;
using engine::Ref;
using engine::SceneObject;

namespace {

class ResourceManagerTest : public testing::Test {
 protected:
    ResourceManagerTest() {
        Assets = SceneObject::Create("AssetManager")->Add<CAssetManager>();
        Ioo::SetAssetBundleManager(Assets);
        Resources = SceneObject::Create("GameManager")->Add<ResourceManager>();
        App.Step();
        // The bundle name is the asset path in small letters with underscores, so that
        // "AllPrefabs/Others/Bullet/Fire.asset" leads here. The file and its manifest entry must
        // use the same name.
        WriteBundle("allprefabs_others_bullet_fire", "Fire.bytes", "");
        AddEntry(*Manifest, "allprefabs_others_bullet_fire");
        Assets->SaveAssetData(Manifest, nullptr);
    }

    // Members are built in this order and destroyed in reverse, so the app exists before the
    // manifest and the references and outlives them.
    engine::App App;
    std::shared_ptr<CAssetManifest> Manifest = std::make_shared<CAssetManifest>();
    Ref<CAssetManager> Assets;
    Ref<ResourceManager> Resources;
};

}  // namespace

TEST_F(ResourceManagerTest, BulletsStayLoadedUntilTheDataIsCleared) {
    std::vector<std::pair<Ref<Object>, int>> answers;
    auto load = [&](int number) {
        Resources->LoadAssetBullet(
            "Fire",
            [&](const Ref<Object>& bullet, const engine::Value& value) { answers.emplace_back(bullet, value.ToInt()); },
            number);
    };
    load(1);
    load(2);
    // Both requests are made before the first answer. They must share one load, since the answers
    // below carry the same object.
    EXPECT_TRUE(answers.empty());
    App.Step(10);
    ASSERT_EQ(answers.size(), 2u);
    Ref<Object> bullet = answers[0].first;
    EXPECT_TRUE(bullet);
    // This one is answered inside the call, without a step, because the bullet is still held.
    // Callers must be ready for their callback to run before LoadAssetBullet returns.
    load(3);
    EXPECT_EQ(answers, (std::vector<std::pair<Ref<Object>, int>>{{bullet, 1}, {bullet, 2}, {bullet, 3}}));

    Resources->ClearData();
    // A Ref turns false once its object is destroyed, so clearing ends the bullet for other
    // holders too. The next request has to load again and waits for steps.
    EXPECT_FALSE(bullet);
    load(4);
    EXPECT_EQ(answers.size(), 3u);
    App.Step(10);
    ASSERT_EQ(answers.size(), 4u);
    EXPECT_TRUE(answers[3].first);
}

TEST_F(ResourceManagerTest, GivesTheCallersRecordBack) {
    auto param = std::make_shared<CHandleParam>();
    std::shared_ptr<CHandleParam> answer;
    Resources->LoadResource(
        "AllPrefabs/Others/Bullet/Fire.asset",
        [&](const Ref<Object>&, const std::shared_ptr<CHandleParam>& given) { answer = given; }, param);
    App.Step(10);
    // Pointers are compared: the caller gets its own record back, not an equal copy.
    EXPECT_EQ(answer, param);
}

TEST_F(ResourceManagerTest, ReadsSmallFiles) {
    engine::File::WriteText(AssetPath::GetLocalFilePath("notice.txt"), "城");
    EXPECT_EQ(Resources->LoadFileAllText("notice.txt"), "城");
    // The stream holds bytes, and this one character takes three in UTF-8. LoadFileStream is given
    // the full path, while LoadFileAllText takes the name below the local folder.
    EXPECT_EQ(Resources->LoadFileStream(AssetPath::GetLocalFilePath("notice.txt")).size(), 3u);
    EXPECT_THROW(Resources->LoadFileStream("nowhere"), engine::FileError);
}

TEST_F(ResourceManagerTest, ScriptsLoadAndGiveBack) {
    Ioo::SetManager(Resources->Host().Add<BareShell>());
    // Three of the calls pass the function itself and the last one passes its global name. Answers
    // are collected in the order they come, so index 3 is the bullet with its 7 and index 4 the
    // load whose second value is the path.
    RunScript(R"(
        path, answers = 'AllPrefabs/Others/Bullet/Fire.asset', {}
        function keep(asset, value) answers[#answers + 1] = {asset, value} end
        Ioo.AssetBundleManager:LoadAsync(path, keep)
        Ioo.ResourceManager:LoadResource(path, nil, keep, nil)
        Ioo.ResourceManager:LoadAssetBullet('Fire', keep, 7)
        Ioo.ResourceManager:LoadAssetByLua(path, nil, 'keep')
    )");
    App.Step(10);
    EXPECT_EQ(RunScript("return #answers, answers[3][2], answers[4][2]"), "4, 7, AllPrefabs/Others/Bullet/Fire.asset");
    RunScript("Ioo.AssetBundleManager:UnloadAsset(path, answers[1][1])");
    EXPECT_EQ(RunScript("return Util.IsNull(answers[1]), Util.IsNull(answers[4])"), "True, True");
}
