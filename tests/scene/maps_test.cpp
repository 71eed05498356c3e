#include <cstdlib>

#include "assets/handle_param.h"
#include "engine/input/screen.h"
#include "engine/rendering/png.h"
#include "engine/rendering/render_settings.h"
#include "engine/rendering/texture.h"
#include "engine/widgets/label.h"
#include "engine/widgets/picture.h"
#include "engine/window/window.h"
#include "scene/map_manager.h"
#include "scene/radar_map.h"
#include "scene/scene_map.h"
#include "tables/find.h"
#include "tables/records/map_info.h"
#include "tables/records/map_npc.h"
#include "tables/records/model_res_info.h"
#include "tables/records/monster_info.h"
#include "tables/records/table_define.h"
#include "tests/scene/field.h"

namespace {

using engine::Color32;

// The map shows the field's 60 units on 600, red in its west half and green in its east half. The window is a third
// of it, and stays in the middle of the screen.
struct Minimap : Field {
    static constexpr Color32 West{255, 0, 0}, East{0, 255, 0}, Blip{0, 0, 255};

    Minimap() {
        Radar->m_ObjectMoveParent = &Radar->Host();
        Radar->m_SpriteSelf = AddWidget<engine::Sprite>(&Radar->Host(), {}, 4);
        Radar->m_fMapScale = 10;
        Radar->m_textureSize = {600, 600};
        Radar->m_vecPosOff = {300, 0, 300};
        Radar->m_vecUVOff = {1 / 3.0f, 1 / 3.0f, 1 / 3.0f, 1 / 3.0f};
        Radar->m_dist = 9;

        std::vector<Color32> halves(60 * 60);
        for (size_t i = 0; i < halves.size(); ++i) halves[i] = i % 60 < 30 ? West : East;
        auto picture = AddWidget<engine::Picture>(&Radar->Host(), {}, 600);
        picture->SetMaterial(Material);
        Material->SetTexture("_MainTex", Painted(60, halves));
        Radar->m_objectIcon = &picture->Host();
        for (int i = 0; i < 2; ++i) {
            auto blip = AddWidget<engine::Picture>(&Radar->Host(), {}, 8);
            blip->SetTexture(Painted(1, {Blip}));
            blip->SetDepth(1);
            Radar->m_ListTextureManster.push_back(&blip->Placement());
        }
        AddRow(MapNpc{.Id = 5, .NpcType = MapNpc::ENPCype::TypeMonster});
    }
    static Ref<engine::Texture> Painted(int side, const std::vector<Color32>& pixels) {
        Ref<engine::Texture> texture = new engine::Texture(side, side);
        texture->SetPixels(pixels);
        return texture;
    }
    void AddFoe(const Vector3& offset, int plane = 0) {
        auto monster = std::make_shared<MonsterAttribute>();
        monster->MapMosterID = 5;
        monster->PlaneID = plane;
        Enter<AgentMonster>(monster, BrObjType::CtMonster, Me->Position() + offset);
    }

    Ref<CRadarMap> Radar = SceneObject::Create("Minimap", &Root->Placement())->Add<CRadarMap>();
    Ref<engine::Material> Material = new engine::Material(engine::Shader::Find("Engine/Map"));
};

TEST_F(Minimap, ShowsItsWindowAndBlipsWhereTheActorsStand) {
    Me->SetPosition({35, 0, 30});
    AddFoe({0, 0, 5}, 7);
    AddFoe({4, 0, 3});
    AddFoe({0, 0, -9.5f});
    AddFoe({2, 0, -6});
    AddFoe({-2, 0, -2});
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    engine::Single<engine::Screen>().SetSize(1080, 1080, false);
    engine::Single<engine::Window>().Open("test", engine::Window::Display::Any);
    std::vector<Color32> pixels;
    auto at = [&](int x, int y) { return pixels[size_t(y + 540) * 1080 + size_t(x + 540)]; };
    auto draw = [&] { Play(3), pixels = engine::Single<engine::Window>().Pixels(); };

    draw();
    EXPECT_EQ(at(-70, 20), West);
    EXPECT_EQ(at(-30, 20), East);
    EXPECT_NE(at(120, 20), East) << "beside the window";
    EXPECT_EQ(at(40, 30), Blip);
    EXPECT_EQ(at(0, 50), East) << "in another plane";
    EXPECT_EQ(at(0, -95), East) << "out of range";
    EXPECT_EQ(at(-20, -20), Blip);
    EXPECT_EQ(at(20, -60), East) << "the two blips belong to the nearest";

    Me->SetPosition({35, 50, 30});
    draw();
    EXPECT_EQ(at(40, 30), Blip) << "far below the player";

    Rig->currentDirection = 90;
    draw();
    EXPECT_EQ(at(-30, 40), Blip) << "what is ahead of the camera is up";
    EXPECT_EQ(at(20, -70), West);
}

TEST_F(Minimap, StopsAtTheEdgeOfTheMapWhereTheMarkerGoesOn) {
    Me->SetPosition({4, 0, 30});
    Play(3);
    EXPECT_EQ(Material->GetVector("_Pos").x, 0);
    EXPECT_NEAR(Radar->m_objectIcon->Placement().LocalPosition().x, 200, 0.01);
    EXPECT_NEAR(Radar->m_SpriteSelf->Placement().LocalPosition().x, -60, 0.01);
}

using Maps = Field;

TEST_F(Maps, OfTheWorldAreScaledByTheirRowAndMarkThePlayer) {
    *Row<MapInfo>(SceneId) = {.RadarmapScale = 0.5f, .ScenemapX = -100, .ScaleValue = 0.75f};
    RunScript("Module('WorldMapPanel', 'OnMapLoadSuccess')");
    auto map = SceneObject::Create("Map")->Add<CSceneMap>();
    map->m_SceneMapTexture = AddWidget<engine::Picture>(Root, {}, 1);
    map->m_SpriteSelf = AddWidget<engine::Sprite>(Root, {}, 1);
    map->m_CurrentPos = AddWidget<engine::Label>(Root, {}, 100);
    Me->SetPosition({40.9f, 0, 20});
    Play();
    auto answer = std::make_shared<CHandleParam>();
    answer->EngineObject = map->m_SceneMapTexture;
    map->SetTextureInfo(new engine::Texture(512, 512), answer);
    Play(4);
    EXPECT_EQ(map->m_SceneMapTexture->Width(), 768);
    EXPECT_LT(Distance(map->m_SpriteSelf->Placement().LocalPosition(), Vector3(-69.325f, 15, 0)), 0.01f);
    EXPECT_EQ(map->m_CurrentPos->Text(), "40,20");
    EXPECT_NE(TakeCalls().find("WorldMapPanel.OnMapLoadSuccess()"), std::string::npos);

    // A change of shape.
    Hero({10, 0, 10});
    Play(4);
    EXPECT_EQ(map->m_CurrentPos->Text(), "10,10");
}

TEST_F(Maps, KeepEveryPictureUntilTheSceneIsReleased) {
    auto png = engine::EncodePng(1, 1, std::vector<Color32>(1));
    std::string file(png.begin(), png.end());
    InstallFiles({{"Maps/first.png", file}, {"Maps/second.png", file}, {"Maps/world.png", file}});
    auto icon = AddWidget<engine::Picture>(Root, {}, 1);
    std::vector<Ref<engine::Texture>> pictures;
    auto map = Scene->GetMapManager();
    for (const char* path : {"Maps/first", "Maps/second"})
        map->SetMapIcon(path, "", nullptr, &icon->Host(), [&] { pictures.push_back(icon->Texture()); });

    Row<MapInfo>(SceneId)->RadarmapStr = "Maps/world";
    auto world = SceneObject::Create("Map")->Add<CSceneMap>();
    world->m_SceneMapTexture = AddWidget<engine::Picture>(Root, {}, 1);
    Play(10);
    pictures.push_back(world->m_SceneMapTexture->Texture());
    engine::DestroyNow(world);

    auto loaded = [&] { return std::ranges::count_if(pictures, [](const auto& picture) { return bool(picture); }); };
    EXPECT_EQ(loaded(), 3);
    map->ClearData();
    EXPECT_EQ(loaded(), 0);
}

TEST_F(Maps, ShowNoPictureOfAnEarlierScene) {
    auto png = engine::EncodePng(1, 1, std::vector<Color32>(1));
    InstallFiles({{"Maps/first.png", std::string(png.begin(), png.end())}});
    engine::Single<engine::LoadQueue>().FramesUntilAnswer = [](const std::string&) { return 5; };
    auto icon = AddWidget<engine::Picture>(Root, {}, 1);
    auto map = Scene->GetMapManager();
    auto isLoaded = [this] {
        return std::ranges::any_of(App.Assets(), [](const auto& asset) { return asset->Name == "first"; });
    };
    for (bool isNewSceneToShowIt : {false, true}) {
        map->SetMapIcon("Maps/first", "", nullptr, &icon->Host(), nullptr);
        Play(1);
        map->ClearData();
        if (isNewSceneToShowIt) map->SetMapIcon("Maps/first", "", nullptr, &icon->Host(), nullptr);
        Play(60);
        EXPECT_EQ(bool(icon->Texture()), isNewSceneToShowIt);
        EXPECT_EQ(isLoaded(), isNewSceneToShowIt);
    }
}

TEST_F(Maps, SwapTheSkyOnlyWhileTheOtherOneIsWanted) {
    const char* surface = R"({"shader": "Engine/Surface"})";
    InstallFiles({{"Skies/night.mat", surface}, {"Skies/storm.mat", surface}});
    auto& sky = engine::Single<engine::RenderSettings>().Skybox;
    auto day = sky = new engine::Material(engine::Shader::Find("Engine/Surface"));
    auto map = Scene->GetMapManager();
    map->SetDefaultSkyBox();
    map->SetSkyBox("Skies/night");
    Play(10);
    EXPECT_TRUE(sky && sky != day);
    map->SetDefaultSkyBox();
    EXPECT_EQ(sky, day);

    map->SetSkyBox("Skies/night");
    map->SetDefaultSkyBox();
    day = sky = new engine::Material(engine::Shader::Find("Engine/Surface"));
    Play(10);
    EXPECT_EQ(sky, day) << "it came too late";

    auto change = [&](SkyUser user, const char* path) {
        map->TakeSky(user, path);
        Play(10);
        return sky == day ? "day" : sky->Name;
    };
    EXPECT_EQ(change(SkyUser::Clip, "Skies/night"), "night");
    EXPECT_EQ(change(SkyUser::Clip, "Skies/storm"), "storm");
    EXPECT_EQ(change(SkyUser::Clip, ""), "day") << "not the skill's first sky";
    change(SkyUser::Script, "Skies/night");
    change(SkyUser::Clip, "Skies/storm");
    EXPECT_EQ(change(SkyUser::Clip, ""), "night");
    EXPECT_EQ(change(SkyUser::Script, ""), "day");
}

TEST_F(Maps, KnowTheSceneWithReflectionsThoughTheyComeAfterTheTables) {
    Define(CTableDefine::TypeReflectSceneID, std::to_string(SceneId));
    auto map = std::make_shared<CMapManager>();
    auto model = SceneObject::Create("Model");
    for (auto [scene, layer] : {std::pair(SceneId, "TerrainObj"), {SceneId + 1, "Player"}}) {
        Scene->SceneID = scene;
        map->SetReflectLayer(model, App.LayerNumber("Player"));
        EXPECT_EQ(model->Layer(), App.LayerNumber(layer));
    }
}

TEST_F(Maps, TurnTheNpcToThePlayerToWhomHisWayHasLed) {
    AddRow(MonsterInfo{.Id = 8, .NPCHead = 1});
    Define(CTableDefine::TypeNPCRotationSpeed, "10");
    std::vector<Ref<AgentMonster>> npcs;
    for (float x : {-3.0f, -2.0f, -1.0f}) {
        npcs.push_back(Monster(Middle + Vector3(x, 0, 0), BrObjType::CtNpc, 8));
        npcs.back()->BaseAttribute()->ModelResInfo = std::make_shared<CModelResInfo>(CModelResInfo{.NPCDistance = 2});
    }
    Me->TargetPos = Middle - Vector3(2.1f, 0, 0);
    Scene->GetMapManager()->SetNPCMove();
    Play(60);
    for (size_t i = 0; i < npcs.size(); ++i) EXPECT_NEAR(npcs[i]->Placement().EulerAngles().y, i == 1 ? 90 : 0, 1) << i;
    Me->TargetPos = {};
    Scene->GetMapManager()->SetNPCMove();
    Play(60);
    EXPECT_NEAR(npcs.back()->Placement().EulerAngles().y, 90, 1) << "he is next to the player, who went nowhere";
}

TEST_F(Maps, StopAWalkAtTheTalkingDistanceOfTheNpcAtItsEnd) {
    AddRow(MonsterInfo{.Id = 8, .NPCHead = 1});
    auto npc = Monster({10, 0, 10}, BrObjType::CtNpc, 8);
    npc->BaseAttribute()->ModelResInfo = std::make_shared<CModelResInfo>(CModelResInfo{.NPCDistance = 2});
    Me->UpdateNPCDirection = true;
    for (auto [x, stop] : {std::pair(12.6f, 0.0f), std::pair(12.4f, 2.0f)}) {
        Me->NavMeshAgent->StoppingDistance = 0;
        Me->TargetPos = {x, 50, 10};
        Scene->GetMapManager()->SetAutoPathStopDistance();
        EXPECT_EQ(Me->NavMeshAgent->StoppingDistance, stop);
    }
}

}  // namespace
