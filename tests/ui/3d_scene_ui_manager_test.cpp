#include "ui/3d_scene_ui_manager.h"

#include <gtest/gtest.h>

#include "actors/agent_player.h"
#include "engine/cameras/camera.h"
#include "engine/physics/collider.h"
#include "engine/rendering/render_settings.h"
#include "engine/widgets/drag_spin.h"
#include "tables/records/model_res_info.h"
#include "tables/records/role_date_info.h"
#include "tests/support/panels.h"
#include "world/main_player_info.h"
#include "world/role_attribute.h"

using engine::Ref;
using engine::SceneObject;
using engine::Vector3;

namespace {

constexpr int Main = ENUM_PANEL_MAIN, Bag = ENUM_PANEL_BAGPANEL, Pet = ENUM_PANEL_PETPANEL,
              Gift = ENUM_PANEL_FIRSTCHARGE;
constexpr int Hero = 1, Cat = 2, Dog = 3;

class SceneUI : public testing::Test, protected PanelShell {
 protected:
    SceneUI() {
        AddPanels({{Main, "Main"}, {Bag, "Bag"}, {Pet, "Pet"}, {Gift, "Gift"}});
        Install({"AllPrefabs/UI/Main", "AllPrefabs/UI/Bag", "AllPrefabs/UI/Pet", "AllPrefabs/UI/Gift",
                 "AllPrefabs/Npc/Hero", "AllPrefabs/Npc/Cat", "AllPrefabs/Npc/Dog"});
        App.SetLayers({"Default", "NotRender", "UI(2D)", "UI(3D)", "UI_NPC", "Effect", "UI_Effect"});
        engine::Single<engine::AssetStore>().SetBuiltIn(engine::AssetFiles::OfTexts({{"scene_UI.scene", R"({
            "objects": [{"name": "Camera", "tag": "Camera3D", "components": [{"class": "Camera"}]},
                        {"name": "SceneUINeedShow", "children": [{"name": "Models"}]}]})"}}));
        for (auto [id, name] : {std::pair(Hero, "Hero"), {Cat, "Cat"}, {Dog, "Dog"}})
            AddRow(CModelResInfo{.ModelID = id, .ResourceName = name});
        int key = 0;
        for (auto [model, panel] : {std::pair(Hero, Bag), {Cat, Pet}, {Dog, Pet}, {Cat, Gift}, {Dog, Gift}}) {
            AddRow(CUI3dResInfo{.keyID = ++key,
                                .modelID = model,
                                .panelID = panel,
                                .posX = 1,
                                .posY = 2,
                                .posZ = 3,
                                .sclX = 1,
                                .sclY = 1,
                                .sclZ = 1});
        }
        for (int panel : {Bag, Pet, Gift}) {
            Row(panel).IsCreateSceneUI = 1;
            Row(panel).PosX = float(panel);
            Row(panel).FieldOfView = 30;
        }
        Views().SceneUIInit(nullptr);
        App.Step(10);
    }

    C3DSceneUIManager& Views() { return *Panels->M_3dSceneUIManager; }
    static void Ask(const std::string& numbers) {
        RunScript("local buffer = ByteBuffer.New() for _, number in ipairs{" + numbers +
                  "} do buffer:WriteInt(number) end Ioo.PanelManager:SetSceneUIdataByLua(buffer)");
    }
    static Ref<SceneObject> Model(const std::string& name) { return engine::FindByPath("SceneUIDontNeedShow/" + name); }
};

}  // namespace

TEST_F(SceneUI, ShowsTheModelsThatTheScriptsAskFor) {
    Create(Pet);
    EXPECT_TRUE(Views().Camera3D->Host().Active());
    EXPECT_FLOAT_EQ(Views().Camera3D->Placement().LocalPosition().x, float(Pet));
    Ask("116, 2");
    App.Step(20);
    Ref<SceneObject> cat = Model("116Cat");
    ASSERT_TRUE(cat);
    EXPECT_TRUE(cat->Active());
    EXPECT_EQ(cat->Placement().LocalPosition(), Vector3(1, 2, 3));
    EXPECT_TRUE(cat->Get<engine::DragSpin>());

    // One at a time.
    Ask("116, 3");
    App.Step(20);
    EXPECT_FALSE(cat->Active());
    EXPECT_TRUE(Model("116Dog")->Active());
    Ask("116, 2");
    EXPECT_TRUE(cat->Active());

    Panels->DisablePanel(Pet, -1, true);
    EXPECT_FALSE(cat->Active());
    EXPECT_FALSE(Views().Camera3D->Host().Active());
    Ask("406, 2");
    Ask("406, 3");
    App.Step(20);
    EXPECT_TRUE(Model("406Cat")->Active() && Model("406Dog")->Active());
}

// The scene change that waited first has been given up.
TEST_F(SceneUI, TellsOnlyTheLastOneThatWaitsForTheModelsScene) {
    std::string told;
    Views().IsHave3DSceneUI = false;
    Views().SceneUIInit([&] { told += "first "; });
    Views().SceneUIInit([&] { told += "second "; });
    App.Step(10);
    EXPECT_EQ(told, "second ");
}

TEST_F(SceneUI, RefusesARequestWithoutAMessage) {
    EXPECT_EQ(RunScript("return (pcall(Ioo.PanelManager.SetSceneUIdataByLua, Ioo.PanelManager, nil))"), "False");
}

TEST_F(SceneUI, HidesAModelThatArrivesAfterItsPanelHasClosed) {
    Create(Pet);
    Ask("116, 2");
    Panels->DisablePanel(Pet, -1, true);
    App.Step(20);
    ASSERT_TRUE(Model("116Cat"));
    EXPECT_FALSE(Model("116Cat")->Active());
}

TEST_F(SceneUI, ShowsACopyOfTheMainPlayersLooks) {
    AddRow(RoleDateInfo{.Id = 4, .RoleRes = Hero});
    auto& role = *Scene->UserInfo()->RoleAttribute;
    role.ProID = 4;
    role.CRID = 77;
    auto hero = SceneObject::Create("Hero");
    auto actor = hero->Add<AgentPlayer>();
    Scene->CreateSceneObjs->Set(77, actor);
    SceneObject::Create("Hat", &hero->Placement());

    Create(Bag);
    Ask("112");
    Ref<SceneObject> copy = Model("112Hero");
    ASSERT_TRUE(copy);
    EXPECT_TRUE(copy->Find("Hat"));
    EXPECT_FALSE(copy->Get<AgentPlayer>());
    EXPECT_EQ(copy->GetAll<engine::DragSpin>().size(), 2u);
    // Shown again, not copied again.
    Panels->DisablePanel(Bag, -1, true);
    Ask("112");
    EXPECT_TRUE(copy->Active());
    EXPECT_EQ(copy->GetAll<engine::DragSpin>().size(), 2u);

    // The pool's model while the player is something else.
    role.ChangeID = 9;
    Scene->CreateSceneObjs->Remove(77);
    engine::DestroyNow(copy);
    Ask("112");
    App.Step(20);
    EXPECT_TRUE(Model("112Hero"));
}

TEST_F(SceneUI, LightsTheModelsApartFromTheWorld) {
    auto& settings = engine::Single<engine::RenderSettings>();
    engine::Color ofModels = engine::RenderSettings().AmbientSky;
    settings.AmbientSky = engine::Color::Red;
    settings.Fog = false;
    Views().GetRenderSetting();
    Row(Pet).IsShowMainCamera = 0;
    auto camera = SceneObject::Create("Main Camera");
    camera->Tag = "MainCamera";
    camera->Add<engine::Camera>();
    Scene->SetMainCamera();

    Create(Pet);
    EXPECT_EQ(settings.AmbientSky, ofModels);
    EXPECT_FALSE(camera->Active());
    Panels->DisablePanel(Pet, -1, true);
    EXPECT_EQ(settings.AmbientSky, engine::Color::Red);
    EXPECT_TRUE(camera->Active());
}
