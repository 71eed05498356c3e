#include "core/event_dispatcher.h"
#include "core/events.h"
#include "engine/rendering/render_settings.h"
#include "scene/content/dressing.h"
#include "scene/content/fog_effect.h"
#include "scene/content/scene_object_manager.h"
#include "tests/scene/field.h"

namespace {

struct Streaming : ::testing::Test, GameShell {
    Streaming() {
        App.SetLayers(GameLayers());
        ShipFiles({{"Rock.prefab", R"({"name": "Rock", "children": [{"name": "Moss"}]})"}});
        Host->SetActive(false);
        Manager = Host->Add<CSceneObjectManager>();
        Manager->sceneCamera = SceneObject::Create("Camera")->Add<engine::Camera>();
        Manager->sceneTileRoot = Host;
    }
    // A rock that is seen from a distance of 45 units.
    CSceneObject Rock(const Vector3& place) {
        CSceneObject rock;
        rock.data = {.prefabPath = "Rock", .layer = App.LayerNumber("Scene_Thing"), .bounds = {place, Vector3::One}};
        rock.data.prefabDatas = {{.name = "Rock", .isPrefabRoot = true, .position = place}};
        return rock;
    }
    void AddTile(size_t rocks) {
        Vector3 middle(100, 0, 0);
        Manager->sceneTiles.push_back({6, 0, {middle, {16, 1, 16}}, std::vector(rocks, Rock(middle))});
    }
    std::vector<Ref<engine::Transform>> Instances() const {
        std::vector<Ref<engine::Transform>> all;
        for (const auto& tile : Host->Placement().Children()) std::ranges::copy(tile->Children(), back_inserter(all));
        return all;
    }
    void LookFrom(const Vector3& place) {
        Manager->sceneCamera->Placement().SetPosition(place);
        App.Step();
    }

    Ref<SceneObject> Host = SceneObject::Create("Streamed");
    Ref<CSceneObjectManager> Manager;
};

TEST_F(Streaming, HoldsOnlyWhatIsNearTheCameraAndMakesFiveAFrame) {
    for (int tile = 0; tile < 50 * 50; ++tile) {
        Vector3 centre(float(tile % 50 * 16 + 8), 0, float(tile / 50 * 16 + 8));
        Manager->sceneTiles.push_back({tile % 50, tile / 50, {centre, {16, 1, 16}}});
        for (Vector3 corner : {Vector3(-4, 0, -4), Vector3(4, 0, -4), Vector3(-4, 0, 4), Vector3(4, 0, 4)})
            Manager->sceneTiles.back().sceneObjects.push_back(Rock(centre + corner));
    }
    Host->SetActive(true);

    int newest = 0;
    for (float along = 100; along < 700; along += 0.5f) {
        Vector3 camera(along, 0, along);
        LookFrom(camera);
        auto instances = Instances();
        auto isNew = [newest](const auto& instance) { return instance->InstanceId() > newest; };
        ASSERT_LE(std::ranges::count_if(instances, isNew), 5);
        for (const auto& instance : instances) {
            newest = std::max(newest, instance->InstanceId());
            ASSERT_LT(Distance(instance->Position(), camera), 75) << along;
        }
    }
    App.Step(10);
    EXPECT_GT(Instances().size(), 90u);

    EventDispatcher::TriggerEvent(Events::SceneEvent::SceneUnload);
    LookFrom({300, 0, 300});
    EXPECT_EQ(Instances().size(), 0u);
}

TEST_F(Streaming, MakesTheNearestFirstAndEachOnlyOnce) {
    for (int i = 20; i > 0; --i) Manager->sceneBigObjects.push_back(Rock({100 + float(i), 0, 0}));
    Host->SetActive(true);
    LookFrom({100, 0, 0});
    for (const auto& instance : Instances()) EXPECT_LE(instance->Position().x, 105);

    LookFrom({300, 0, 0});
    LookFrom({100, 0, 0});
    App.Step(10);
    EXPECT_EQ(Instances().size(), 20u);
}

TEST_F(Streaming, WhatIsLeftBehindBeforeItIsMadeComesWithTheCamera) {
    for (int i = 0; i < 20; ++i) Manager->sceneBigObjects.push_back(Rock({100, 0, 0}));
    AddTile(20);
    Host->SetActive(true);
    LookFrom({100, 0, 0});
    LookFrom({300, 0, 0});
    App.Step(10);
    EXPECT_EQ(Instances().size(), 0u);
    LookFrom({100, 0, 0});
    App.Step(10);
    EXPECT_EQ(std::ranges::count_if(Instances(), [](const auto& rock) { return rock->Host().Active(); }), 40);
}

TEST_F(Streaming, BeginsWhereverTheCameraStands) {
    Manager->sceneBigObjects.push_back(Rock({1, 0, 1}));
    Host->SetActive(true);
    App.Step();
    EXPECT_EQ(Instances().size(), 1u);
}

TEST_F(Streaming, AsksAgainForABundleThatWasNotToBeHad) {
    Constants::Instance().IsUpdateAsset = true;
    AddTile(1);
    Host->SetActive(true);
    LookFrom({100, 0, 0});
    Install({"Rock"});
    LookFrom({300, 0, 0});
    LookFrom({100, 0, 0});
    App.Step(10);
    EXPECT_EQ(Instances().size(), 1u);
}

TEST_F(Streaming, GivesAuthoredInstancesTheirSavedState) {
    ExposeGame();
    LogRecorder errors(engine::LogKind::Error);
    auto scene = engine::Instantiate(MakeTemplate(R"({"name": "Scene", "children": [{"name": "Fixed"}], "components": [
        {"class": "Camera"}, {"class": "CSceneObjectManager", "sceneCamera": "Scene", "staticBatchingRoot": "Scene/Fixed",
         "staticObjects": [{"data": {"prefabPath": "Rock", "staticBatching": true, "prefabDatas": [
            {"name": "Boulder", "isPrefabRoot": true, "position": [1, 2, 3]}, {"name": "Lichen"},
            {"name": "Moss", "position": [1, 3, 3], "hasCollider": true, "colliderType": "BoxCollider",
             "colliderBounds": {"Size": [2, 4, 6]}}]}}]}]})"));
    App.Step();
    auto moss = scene->Find("Fixed/Boulder/Moss");
    ASSERT_TRUE(moss);
    EXPECT_EQ(moss->Placement().LocalPosition(), Vector3::Up);
    EXPECT_EQ(moss->Get<engine::BoxCollider>()->Size(), Vector3(2, 4, 6));
    EXPECT_EQ(errors.Texts, std::vector<std::string>{"SceneObject: 没找到Prefab 'Boulder'中的子节点'Lichen'"});
}

using Dressing = Field;

TEST_F(Dressing, BlendsTheFogByThePlayersDepthAndLeavesItSo) {
    auto fog = AddBox(Middle + Vector3(0, 0, -2.5f), {4, 6, 10})->Add<CFogEffect>();
    fog->m_bFogStartDistance = true;
    fog->m_vecFogStartDistance = {20, 60};
    Play(2);
    EXPECT_NEAR(engine::Single<engine::RenderSettings>().FogStart, 30, 0.1);
    fog->Placement().SetPosition({});
    Play(2);
    EXPECT_NEAR(engine::Single<engine::RenderSettings>().FogStart, 30, 0.1);
}

TEST_F(Dressing, LightsTintsAndScrollsItsObjectUntilItsLifeIsOver) {
    auto thing = engine::Instantiate(MakeTemplate(R"({"components": [{"class": "MeshRenderer"},
        {"class": "CLightmapProperty", "lightmapIndex": 3, "lightmapScaleOffset": [1, 2, 3, 4]},
        {"class": "BaseMaterial", "life": 1, "_TintColor": [1, 0, 0, 0.5], "UVTile": [2, 3], "UVSpeed": [3, 0]}]})"));
    auto renderer = thing->Get<engine::Renderer>();
    Ref<engine::Material> shared = new engine::Material(engine::Shader::Find("Engine/Surface"));
    renderer->SetMaterial(shared);
    Play(10);
    EXPECT_TRUE(renderer->LightmapIndex == 3 && renderer->LightmapScaleOffset == engine::Vector4(1, 2, 3, 4));
    EXPECT_FALSE(thing->Get<CLightmapProperty>());

    auto own = renderer->OwnMaterial();
    EXPECT_EQ(own->GetColor("_TintColor"), engine::Color(1, 0, 0, 0.5f));
    EXPECT_EQ(own->GetTextureTiling("_MainTex"), Vector2(2, 3));
    EXPECT_NEAR(own->GetTextureOffset("_MainTex").x, 1, 1e-3);
    EXPECT_EQ(shared->GetTextureOffset("_MainTex"), Vector2());
    Play(22);
    EXPECT_FALSE(thing);
}

TEST(RenderQueueShifts, AddUpAndAreUndoneOnlyWhereTheyWereMade) {
    engine::App app;
    Ref<engine::Material> shared = new engine::Material(engine::Shader::Find("Engine/Surface"));
    auto shift = [&] {
        auto shifter = SceneObject::Create("Thing")->Add<CSetRenderQueue>();
        shifter->m_CurrentRender = shifter->Host().Add<engine::MeshRenderer>();
        shifter->m_CurrentRender->SetMaterial(shared);
        shifter->m_iRenderQ = 10;
        return shifter;
    };
    auto first = shift();
    shift();
    engine::DestroyNow(shift());
    app.Step();
    EXPECT_EQ(shared->RenderQueue, 2020);
    engine::DestroyNow(&first->Host());
    EXPECT_EQ(shared->RenderQueue, 2010);
}

TEST(Vortex, KeepsOnlyTheSpeedAlongItsAxis) {
    engine::App app;
    auto system = SceneObject::Create("Swirl")->Add<engine::ParticleSystem>();
    auto vortex = system->Host().Add<Vortex>();
    app.Step();
    const engine::Particle particles[] = {{{2, 0, 0}, {5, 5, 3}, 1, 1, 1, {}}, {{0, 0, 2}, {5, 5, 3}, 1, 1, 1, {}}};
    system->SetParticles(particles);
    vortex->LateUpdate();
    EXPECT_EQ(system->Particles()[0].Velocity, Vector3(0, -2, 3));
    EXPECT_EQ(system->Particles()[1].Velocity, Vector3(0, 0, 3));
}

}  // namespace
