#include "ui/3d_scene_ui_manager.h"

#include <gtest/gtest.h>

#include "actors/agent_monster.h"
#include "actors/agent_player.h"
#include "engine/navigation/navigation_agent.h"
#include "engine/navigation/navigation_mesh.h"
#include "engine/physics/collider.h"
#include "engine/rendering/render_settings.h"
#include "engine/widgets/drag_spin.h"
#include "models/animation/motion_manager.h"
#include "models/animation/player_on_ui_anim.h"
#include "models/change_model_manager.h"
#include "tables/records/model_res_info.h"
#include "tables/records/monster_info.h"
#include "tables/records/role_date_info.h"
#include "tables/records/shapeshifting_info.h"
#include "tests/support/animation.h"
#include "tests/support/cameras.h"
#include "tests/support/log_recorder.h"
#include "tests/support/panels.h"
#include "tests/ui/panel_ids.h"
#include "world/creation/pool_manage.h"
#include "world/main_player_info.h"
#include "world/role_attribute.h"

using engine::Ref;
using engine::SceneObject;
using engine::Vector3;

namespace {

constexpr int Gift = ENUM_PANEL_FIRSTCHARGE;
constexpr int Hero = 1, Cat = 2, Dog = 3;

class SceneUI : public testing::Test, protected PanelShell {
 protected:
    SceneUI() {
        AddPanels({{Main, "Main"}, {Bag, "Bag"}, {Pet, "Pet"}, {Gift, "Gift"}});
        Install({"AllPrefabs/UI/Main", "AllPrefabs/UI/Bag", "AllPrefabs/UI/Pet", "AllPrefabs/UI/Gift",
                 "AllPrefabs/Npc/Hero", "AllPrefabs/Npc/Cat", "AllPrefabs/Npc/Dog"});
        App.SetLayers({"Default", "NotRender", "UI(2D)", "UI(3D)", "UI_NPC", "Effect", "UI_Effect"});
        engine::Single<engine::AssetStore>().SetBuiltIn(engine::AssetFiles::OfTexts({{"scene_UI.scene", R"({
            "render": {"AmbientSky": [0, 0, 1, 1]},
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
        for (auto [panel, place] : {std::pair(ENUM_PANEL_TALKPANEL, 0),
                                    {ENUM_PANEL_MOVIEPLOTPANEL, 1},
                                    {ENUM_PANEL_MOVIEPLOTPANEL, 2},
                                    {ENUM_PANEL_CAMPPANEL, 1},
                                    {ENUM_PANEL_TEAMPANEL, 1},
                                    {ENUM_PANEL_TEAMPANEL, 2},
                                    {ENUM_PANEL_OTHER_PLAYER_ROLE_PANEL, 0},
                                    {ENUM_PANEL_CULTIVATECHANGEPANEL, 0}})
            AddRow(
                CUI3dResInfo{.keyID = ++key, .modelID = Hero, .panelID = panel, .key1 = place, .posX = float(place)});
        for (int panel : {Bag, Pet, Gift}) {
            PanelRow(panel).IsCreateSceneUI = 1;
            PanelRow(panel).PosX = float(panel);
            PanelRow(panel).FieldOfView = 30;
        }
        Views().SceneUIInit(nullptr);
        App.Step(10);
    }

    C3DSceneUIManager& Views() { return *Panels->M_3dSceneUIManager; }
    static void Ask(const std::string& numbers) { RunScript(Request(numbers)); }
    static std::string Request(const std::string& numbers) {
        return "local buffer = ByteBuffer.New() for _, number in ipairs{" + numbers +
               "} do buffer:WriteInt(number) end Ioo.PanelManager:SetSceneUIdataByLua(buffer)";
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

    // The panel shows one model at a time.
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

TEST_F(SceneUI, AModelThatWasAnActorIsNoLongerOne) {
    Ref<SceneObject> left;
    auto take = [&](const Ref<engine::Object>& model, const engine::Value&) { left = engine::As<SceneObject>(model); };
    Scene->PoolMng->Player->BuildObj("Hero", take, nullptr);
    App.Step(20);
    ASSERT_TRUE(left);
    left->Add<AgentPlayer>();
    Scene->PoolMng->Player->ReleaseObj(left);
    Ask("162, 1, 2");
    App.Step(20);
    EXPECT_EQ(Model("162Hero02"), left);
    EXPECT_FALSE(left->Get<AgentPlayer>());
}

TEST_F(SceneUI, AModelStandsWhereItsPanelSaysAndNotOnTheGroundOfTheWorld) {
    engine::NavigationMesh::MakeFlat({"....", "....", "....", "...."});
    auto model = SceneObject::Create("Hero");
    model->Add<engine::NavigationAgent>();
    Views().CreateFinish(model, Views().GetMatchInfo(Hero, Bag, 0));
    EXPECT_EQ(model->Placement().Position(), Vector3(1, 2, 3));
}

TEST_F(SceneUI, AModelDoesNotKeepThePaceOfItsLastClipInTheWorld) {
    auto hurried = [] {
        auto model = SceneObject::Create("Hero");
        AddMachine(model, {new engine::Clip("Idle01_AQ", 1)});
        model->Add<CMotionManager>()->SetSpeed(2.5f);
        return model;
    };
    Ref<SceneObject> player = hurried(), pooled = hurried();
    Scene->UserInfo()->RoleAttribute->CRID = 77;
    Scene->Objects.CreateSceneObjs->Set(77, player->Add<AgentPlayer>());

    Ref<SceneObject> copy = Views().Create3dUIPlayer(Views().GetMatchInfo(Hero, Bag, 0));
    Views().CreateFinish(pooled, Views().GetMatchInfo(Hero, ENUM_PANEL_TEAMPANEL, 1));
    EXPECT_EQ(copy->Get<engine::StateMachine>()->Speed(), 1);
    EXPECT_EQ(pooled->Get<engine::StateMachine>()->Speed(), 1);
    EXPECT_EQ(player->Get<engine::StateMachine>()->Speed(), 2.5f);
}

TEST_F(SceneUI, ReadsFromARequestWhatItsPanelNeeds) {
    AddRow(RoleDateInfo{.Id = 4, .RoleRes = Hero});
    AddRow(MonsterInfo{.Id = 6, .RoleRes = Hero});
    Scene->UserInfo()->RoleAttribute->ProID = 4;
    Scene->UserInfo()->RoleAttribute->CRID = 77;
    Scene->Objects.CreateSceneObjs->Set(77, SceneObject::Create("Player")->Add<AgentPlayer>());
    auto npc = SceneObject::Create("Elder")->Add<AgentMonster>();
    npc->ExcelId = 6;
    Scene->Objects.CreateSceneObjs->Set(78, npc);
    const struct {
        const char *request, *model;
        float place;
    } cases[] = {{"142, 78", "142Hero", 0},     {"144, 100, 2", "144Hero", 2}, {"144, 1, 1", "144Hero", 1},
                 {"147, 1, 1", "147Hero01", 1}, {"162, 1, 2", "162Hero02", 2}, {"162, 1, 1", "162Hero01", 1},
                 {"162, 1, 2", "162Hero02", 2}, {"161, 4", "161Hero", 0},      {"1111", "1111Hero", 0}};
    for (const auto& c : cases) {
        Ask(c.request);
        App.Step(20);
        ASSERT_TRUE(Model(c.model)) << c.request;
        EXPECT_TRUE(Model(c.model)->Active()) << c.request;
        EXPECT_EQ(Model(c.model)->Placement().LocalPosition().x, c.place) << c.request;
    }
    EXPECT_TRUE(Model("1111Hero")->Get<CPlayerOnUIAnim>());
    RunScript("Ioo.PanelManager:SetSceneUIObjNotShowByLua(162)");
    EXPECT_FALSE(Model("162Hero02")->Active());

    LogRecorder log;
    for (const char* request : {"142, 77", "142, 404", "147, 1, 404", "161, 404"}) Ask(request);
    App.Step(20);
    EXPECT_TRUE(log.Has("scene does not contain object which crid is:::404"));
    EXPECT_EQ(Model("142Hero")->Placement().Parent()->ChildCount(), 7) << "one for each key, none for a wrong request";
}

// The scene change that waited first has been given up.
TEST_F(SceneUI, TellsOnlyTheLastWaiterForTheModelsScene) {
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

TEST_F(SceneUI, GivesBackModelsThatArriveAfterTheirPanelHasClosed) {
    for (auto [request, panel] : {std::pair("116, 2", "116"), {"116, 3", "116"}, {"162, 1, 2", "162"}}) {
        Ask(request);
        Ask(request);
        RunScript(std::string("Ioo.PanelManager:SetSceneUIObjNotShowByLua(") + panel + ")");
        App.Step(20);
        EXPECT_FALSE(engine::FindByPath("SceneUIDontNeedShow")) << request;
    }
}

TEST_F(SceneUI, GivesBackTheModelOfAPanelThatWasClosedBeforeItStarted) {
    RunScript("function Pet.Awake() Ioo.PanelManager:DisablePanel(116, -1, true) end");
    RunScript("function Pet.Start() " + Request("116, 2") + " end");
    Create(Pet);
    App.Step(20);
    EXPECT_FALSE(Model("116Cat"));
}

TEST_F(SceneUI, ShowsTheModelThatWasChosenLastHoweverLateTheOthersCome) {
    Create(Pet);
    Ask("116, 2");
    App.Step(20);
    for (bool closesMeanwhile : {false, true}) {
        Ask("116, 3");
        if (closesMeanwhile) {
            Panels->DisablePanel(Pet, -1, true);
            Panels->CreatePanel(Pet, true);
        }
        Ask("116, 2");
        App.Step(20);
        EXPECT_FALSE(Model("116Dog") && Model("116Dog")->Active());
        EXPECT_TRUE(Model("116Cat")->Active());
    }
}

TEST_F(SceneUI, GivesBackAModelThatArrivesInTheNextScene) {
    Ask("116, 2");
    Views().SceneUIInit(nullptr);
    App.Step(20);
    EXPECT_FALSE(Model("116Cat"));
    EXPECT_EQ(Scene->PoolMng->Player->GetCurrentPrefabNum("Cat", CNewSpawnPool::EResourceType::TypeHide), 1);
}

TEST_F(SceneUI, ShowsACopyOfTheMainPlayersLooks) {
    AddRow(RoleDateInfo{.Id = 4, .RoleRes = Hero, .TransformBackID = 5});
    AddRow(CShapeshiftingInfo{.Id = 5, .ModelID = Hero});
    auto& role = *Scene->UserInfo()->RoleAttribute;
    role.ProID = role.ExcelID = 4;
    role.CRID = 77;
    auto hero = SceneObject::Create("Hero");
    auto actor = hero->Add<AgentPlayer>();
    Scene->Objects.CreateSceneObjs->Set(77, actor);
    hero->Add<engine::CharacterController>();
    SceneObject::Create("Hat", &hero->Placement());

    Create(Bag);
    Ask("112");
    Ref<SceneObject> copy = Model("112Hero");
    ASSERT_TRUE(copy);
    EXPECT_TRUE(copy->Find("Hat"));
    EXPECT_FALSE(copy->Get<AgentPlayer>());
    EXPECT_FALSE(copy->Get<engine::CharacterController>());
    EXPECT_EQ(copy->GetAll<engine::DragSpin>().size(), 2u);
    // The copy is shown again, not copied again.
    Panels->DisablePanel(Bag, -1, true);
    Ask("112");
    EXPECT_TRUE(copy->Active());
    EXPECT_EQ(copy->GetAll<engine::DragSpin>().size(), 2u);

    // While the player has another shape, he is shown by a model of the pool.
    role.ChangeID = 9;
    Scene->Objects.CreateSceneObjs->Remove(77);
    engine::DestroyNow(copy);
    Ask("112");
    App.Step(20);
    Ref<SceneObject> untransformed = Model("112Hero");
    EXPECT_TRUE(untransformed && untransformed->Active());
    // Back in his own shape, the player is copied again.
    role.ChangeID = 0;
    Scene->Objects.CreateSceneObjs->Set(77, actor);
    Ask("112");
    EXPECT_FALSE(untransformed->Active());
    EXPECT_TRUE(untransformed->Placement().Parent()->Host().FindDescendant("Hat"));

    // The old shape is not copied while the player's own body is on its way.
    while (auto model = Model("112Hero")) engine::DestroyNow(model);
    actor->m_baseAttribute = Scene->UserInfo()->RoleAttribute;
    actor->OnAwake();
    actor->GetModelManager->SetChangeModelID(-1);
    Ask("112");
    App.Step(20);
    ASSERT_TRUE(Model("112Hero"));
    EXPECT_FALSE(Model("112Hero")->Find("Hat"));
}

TEST_F(SceneUI, LightsTheModelsApartFromTheWorld) {
    auto& settings = engine::Single<engine::RenderSettings>();
    const engine::Color ofModels(0, 0, 1, 1);
    settings.AmbientSky = engine::Color::Red;
    settings.Fog = false;
    Views().GetRenderSetting();
    PanelRow(Pet).IsShowMainCamera = 0;
    auto camera = AddMainCamera();
    Scene->SetMainCamera();

    Create(Pet);
    EXPECT_EQ(settings.AmbientSky, ofModels);
    EXPECT_FALSE(camera->Active());
    Panels->DisablePanel(Pet, -1, true);
    EXPECT_EQ(settings.AmbientSky, engine::Color::Red);
    EXPECT_TRUE(camera->Active());
}

TEST_F(SceneUI, DressesAModelAsItsPanelWants) {
    RunScript(R"(
        for name in ([[FashionManager.RefreshFashion CultivateChangePanel.SaveAnimator CampInfoPanel.CreateModelFinish
                       MyTeamPanel.CreateModelFinish OtherPlayerRolePanel.UpdatePlayerEquipInfo
                       FashionPanel.OnCreateModelFinish]]):gmatch('%S+') do
            local module, f = name:match('(.*)%.(.*)')
            _G[module] = {[f] = function(...) calls[#calls + 1] = module .. select('#', ...) end}
        end)");
    const struct {
        int panel;
        const char *name, *calls;
        bool spins, idles;
    } cases[] = {{111, "111Cat", "FashionManager1", true, true},
                 {112, "112Cat", "FashionManager1", true, true},
                 {114, "114Cat", "FashionManager1", false, false},
                 {144, "144Cat", "", false, true},
                 {147, "147Cat23", "CampInfoPanel2", false, true},
                 {161, "161Cat", "OtherPlayerRolePanel1", true, false},
                 {162, "162Cat23", "MyTeamPanel2", false, true},
                 {173, "173Cat", "", true, false},
                 {186, "186Cat", "FashionPanel3", true, true},
                 {188, "188Cat", "", false, true},
                 {1111, "1111Cat", "FashionManager1 CultivateChangePanel1", true, false}};
    for (const auto& [panel, name, calls, spins, idles] : cases) {
        auto model = SceneObject::Create("Cat");
        AddMachine(model, {new engine::Clip("Idle01_AQ", 1)});
        Views().CreateFinish(model, std::make_shared<CUI3dResInfo>(
                                        CUI3dResInfo{.modelID = Cat, .panelID = panel, .key1 = 3, .key2 = 2}));
        EXPECT_EQ(model->Name, name);
        EXPECT_EQ(TakeCalls(), calls) << panel;
        EXPECT_EQ(model->Get<engine::DragSpin>() != nullptr, spins) << panel;
        // The pose before the clip is not drawn.
        EXPECT_EQ(model->Layer(), App.LayerNumber(idles ? "NotRender" : "UI_NPC")) << panel;
        App.Step();
        EXPECT_EQ(model->Layer(), App.LayerNumber(idles ? "UI(3D)" : "UI_NPC")) << panel;
    }
}

TEST_F(SceneUI, LeavesCameraAndCurrencyBarToThePanelThatStaysOpen) {
    constexpr int Coins = ENUM_PANEL_COINPANEL;
    AddPanels({{Coins, "Coins"}, {Bag, "Bag"}, {Pet, "Pet"}});
    RunScript("Module('CoinPanel', 'CreateCoinPanelByPanelID')");
    for (int panel : {Bag, Pet}) {
        PanelRow(panel).IsCreateSceneUI = PanelRow(panel).IsCreateCoinPanel = 1;
        PanelRow(panel).PosX = float(panel);
    }
    PanelRow(Bag).CoinPanelShowType = 4;
    for (int panel : {Coins, Bag, Pet}) Create(panel);
    TakeCalls();

    Panels->DisablePanel(Pet, -1, true);
    EXPECT_TRUE(TakeCalls().starts_with("CoinPanel.CreateCoinPanelByPanelID(112,4)"));
    EXPECT_TRUE(Views().Camera3D->Host().Active());
    EXPECT_FLOAT_EQ(Views().Camera3D->Placement().LocalPosition().x, float(Bag));
    EXPECT_EQ(Open(), (std::vector{Coins, Bag}));
    Panels->DisablePanel(Bag, -1, true);
    EXPECT_EQ(Open(), std::vector<int>{});
}
