// What is shown around the main player at the word of the server or of the scripts.
#include "behaviour/auto_fight_manager.h"
#include "engine/input/input.h"
#include "engine/rendering/png.h"
#include "engine/widgets/picture.h"
#include "models/change_model_manager.h"
#include "scene/cameras/move_camera_manager.h"
#include "tables/records/dungeon_info.h"
#include "tables/records/equip_info.h"
#include "tables/records/mounts.h"
#include "tables/records/scene_camera.h"
#include "tables/records/shapeshifting_info.h"
#include "tests/support/cameras.h"
#include "tests/world/server_world.h"

namespace {

struct AroundTheHero : ServerWorld {
    static constexpr int Flare = 3200;

    AroundTheHero() {
        AddEffectOf(CTableDefine::TypePlayerLeaderModelID, "Arrow");
        AddEffectOf(CTableDefine::TypeRransmitEffext, "Swirl");
        AddEffectOf(CTableDefine::CameraWeiMianEnter, "Ripple");
        AddEffectOf(Flare, "Flare");
        auto profession = Scene->UserInfo()->RoleAttribute->RoleDateInfo();
        profession->RoleRes = Model::Hero;
        profession->TransformBackID = AddRow(CShapeshiftingInfo{.Id = 99, .IsCanBeReplaced = 1})->Id;
        AddRow(CShapeshiftingInfo{.Id = Lion, .ModelID = Lion, .IsCanBeReplaced = 1});
        Publish();
    }
    Ref<AgentPlayer> Enter() {
        Me = Spawn(true);
        return Me;
    }
    void BecomeLion() {
        Set(Me, NUPL_APPEARANCE_ID, int(Lion), 0.0f);
        Play(15);
        ASSERT_FALSE(Me);
        Me = ModelWorld::Player();
    }
};

}  // namespace

TEST_F(AroundTheHero, AnArrowPointsToTheLeaderUntilTheServerTakesItAway) {
    // The servers tell of the leader before the player is there.
    Receive(GMI_STOC_SEND_LEADER_INFO, 30, 50, 20);
    Enter();
    auto arrows = Effects("Arrow");
    ASSERT_EQ(arrows.size(), 1u);
    EXPECT_TRUE(IsNear(arrows[0]->Placement().Forward(), {1, 0, 0}));
    Put(Me, {30, 0, 30});
    RunScript("user:OnUpdateRotation()");
    EXPECT_TRUE(IsNear(arrows[0]->Placement().Forward(), {0, 0, -1}));

    Receive(GMI_STOC_SEND_LEADER_INFO, 0, 0, 30);
    arrows = Effects("Arrow");
    ASSERT_EQ(arrows.size(), 1u);
    EXPECT_TRUE(IsNear(arrows[0]->Placement().Forward(), {-1, 0, 0}));
    Receive(GMI_STOC_CLOSE_LEADER_INFO);
    EXPECT_TRUE(Effects("Arrow").empty());
}

TEST_F(AroundTheHero, TheArrowOutlastsOtherPlayersAndAChangeOfShapeButNotTheScene) {
    Enter();
    Receive(GMI_STOC_SEND_LEADER_INFO, 30, 0, 20);
    Scene->CreateSceneObj(NewPlayer(3, 6, 1, 60));
    ASSERT_EQ(Effects("Arrow").size(), 1u);
    engine::DestroyNow(&Scene->Objects.GetSceneObj(6)->Host());
    EXPECT_EQ(Effects("Arrow").size(), 1u);
    BecomeLion();
    EXPECT_EQ(Effects("Arrow").size(), 1u);
    Scene->ReleaseSceneData();
    EXPECT_FALSE(Scene->UserInfo()->IsShowLeaderIcon);
}

TEST_F(AroundTheHero, ANewShapeFacesAndFightsAsThePlayerDidBefore) {
    auto autoFight = Scene->UserInfo()->AutoAttackManager;
    Enter()->SetRotation(engine::Quaternion::Euler({0, 90, 0}));
    autoFight->AutoFightOK();
    BecomeLion();
    EXPECT_TRUE(IsNear(Me->Placement().Forward(), {1, 0, 0}));
    EXPECT_TRUE(Attacks().IsAutoFight);

    // Automatic fighting that has ended does not begin again in the next scene.
    autoFight->AutoFightNO();
    Scene->ReleaseSceneData();
    Enter();
    EXPECT_FALSE(Attacks().IsAutoFight);

    // The shape's time runs out.
    autoFight->AutoFightOK();
    ConnectTo(Server);
    CChangeModelManager::OnChangeCallBackOver();
    Play(15);
    ASSERT_FALSE(Me);
    EXPECT_TRUE(ModelWorld::Player()->AttackManager->IsAutoFight);
}

TEST_F(AroundTheHero, ANewShapeBeginsWhereThePlayerHasWalkedWhileItWasLoading) {
    constexpr float step = 0.2f;
    Enter();
    Delays["Lion"] = 10;
    Set(Me, NUPL_APPEARANCE_ID, int(Lion), 0.0f);
    for (float place = Me->Position().x; Me;) {
        Me->NavMeshAgent->Move({step, 0, 0});
        Play();
        float next = Ioo::MainPlayer()->Position().x;
        EXPECT_GE(next, place);
        EXPECT_LE(next, place + 1.1f * step);
        place = next;
    }
}

TEST_F(AroundTheHero, ANewShapeBeginsWhereThePlayerIsPulledWhileItIsLoading) {
    Enter();
    // The first shape still loads, the second one starts up.
    for (int shape : {int(Lion), -1}) {
        Delays["Lion"] = 10;
        Vector3 goal = Me->Position() + Vector3(4, 0, 0);
        Set(Me, NUPL_APPEARANCE_ID, shape, 0.0f);
        Order(Me, NUCL_GRAB, 0.5f, goal.x, goal.z);
        Play(30);
        ASSERT_FALSE(Me);
        Me = ModelWorld::Player();
        EXPECT_TRUE(IsNear(Me->Position(), goal, 0.2f)) << shape;
    }
}

TEST_F(AroundTheHero, ANewShapeFightsOnAfterABossEntranceHasHeldThePlayerUp) {
    constexpr int Entrance = 2;
    AddRow(CMoveDateInfo{.Id = Entrance, .CameraTime = 60});
    Publish();
    auto autoFight = Scene->UserInfo()->AutoAttackManager;
    auto camera = Scene->UserInfo()->GetMoveCameraManager;
    Enter();
    for (bool endsBeforeHeIsThere : {false, true}) {
        autoFight->AutoFightOK();
        camera->SetBoosAnimationInfo(Entrance);
        camera->OnPlaySpecialCameraAniamtion();
        EXPECT_FALSE(Attacks().IsAutoFight);
        Delays["Lion"] = Delays["Hero"] = 4;
        Set(Me, NUPL_APPEARANCE_ID, endsBeforeHeIsThere ? -1 : int(Lion), 0.0f);
        if (endsBeforeHeIsThere) camera->OnBossAnimationPlayComplete();
        Play(15);
        ASSERT_FALSE(Me);
        Me = ModelWorld::Player();
        camera->OnBossAnimationPlayComplete();
        EXPECT_TRUE(Attacks().IsAutoFight) << endsBeforeHeIsThere;
    }
    camera->SetBoosAnimationInfo(Entrance);
    camera->OnPlaySpecialCameraAniamtion();
    Me->SetRoleDeath(0);
    Play(5);
    camera->OnBossAnimationPlayComplete();
    EXPECT_FALSE(Attacks().IsAutoFight) << "a death ends it";
}

TEST_F(AroundTheHero, TheLastWordAboutAnArrowCountsWhileItStillLoads) {
    Enter();
    Delays["Arrow"] = 4;
    Receive(GMI_STOC_SEND_LEADER_INFO, 30, 0, 20);
    Receive(GMI_STOC_SEND_LEADER_INFO, 40, 0, 20);
    Receive(GMI_STOC_CLOSE_LEADER_INFO);
    EXPECT_TRUE(Effects("Arrow").empty());
    EXPECT_FALSE(Scene->UserInfo()->IsShowLeaderIcon);
}

TEST_F(AroundTheHero, ATeleportSwirlsOnceUntilItIsStopped) {
    Enter();
    // This teleport is stopped before its effect has loaded.
    Delays["Swirl"] = 4;
    RunScript("user:PlayTransferEffect() user:StopTransferEffect()");
    EXPECT_TRUE(Effects("Swirl").empty());

    RunScript("user:PlayTransferEffect() user:PlayTransferEffect()");
    auto swirls = Effects("Swirl");
    ASSERT_EQ(swirls.size(), 1u);
    Put(Me, {30, 0, 30});
    EXPECT_TRUE(IsNear(swirls[0]->Placement().Position(), {30, 0, 30}));
    RunScript("user:StopTransferEffect()");
    EXPECT_TRUE(Effects("Swirl").empty());
    EXPECT_EQ(EffectsInUse(), 0);
}

TEST_F(AroundTheHero, ADungeonAndAPlaneHaveTheirEffects) {
    auto camera = AddMainCamera();
    Scene->SetMainCamera();
    Set(Enter(), NUPL_PLANES_ID, 7);
    auto ripples = Effects("Ripple");
    ASSERT_EQ(ripples.size(), 1u);
    EXPECT_TRUE(ripples[0]->Placement().IsChildOf(&camera->Placement()));

    RunScript("scene:OnScenePlayDungeonEffectByDungeonType(3200, 1, 2)");
    auto flares = Effects("Flare");
    ASSERT_EQ(flares.size(), 1u);
    EXPECT_TRUE(IsNear(flares[0]->Placement().Position(), Me->Position()));
}

TEST_F(AroundTheHero, TheScreenWarnsOfLowHealthButNotOfDeath) {
    auto root = engine::SceneObject::Create("UIRoot(2D)");
    root->Tag = "UI(2D)";
    auto overlay = engine::SceneObject::Create("LowHpEffect",
                                               &engine::SceneObject::Create("Camera", &root->Placement())->Placement());
    Define(CTableDefine::TypeScreenHpPercent, "30");
    Enter();
    EXPECT_FALSE(overlay->Active());
    for (auto [health, warns] : {std::pair(30.0f, true), {31.0f, false}, {2.0f, true}, {0.0f, false}}) {
        Set(Me, NUPL_HP, health);
        EXPECT_EQ(overlay->Active(), warns) << health;
    }
}

TEST_F(AroundTheHero, ScriptsDressThePlayerAndLoadAnIcon) {
    AddRow(EquipInfo{.ItemID = 500, .ModelResourceID = Mail});
    std::vector<uint8_t> png = engine::EncodePng(2, 1, std::vector<engine::Color32>(2));
    AddFile("AllPrefabs/Icons/Forge.png", {png.begin(), png.end()});
    Enter();
    auto icon = engine::SceneObject::Create("Icon");
    auto picture = icon->Add<engine::Picture>();
    RunScript(
        "function Show(icon) user:UpdatePlayerModel(500) user:SetNewSystemIcon('AllPrefabs/Icons/Forge', icon) end");
    CallLua("Show", {icon});
    Step(8);
    EXPECT_EQ(std::ranges::count(Shown(Me->Host()), "Mail"), 1);
    ASSERT_TRUE(picture->Texture());
    EXPECT_EQ(picture->Texture()->Width(), 2);
}

TEST_F(AroundTheHero, TheServersAnswerPutsThePlayerOnHisMountAndOffIt) {
    AddRow(CMounts{.Id = Horse, .Modelres = Horse});
    Set(Enter(), NUPL_MOUNTID, int(Horse));
    constexpr int success = 1;
    for (u8 state : {u8(1), u8(2)}) {
        Receive(GMI_STOC_CHANGEVEHICLESTATE_RETURN, success, state);
        Step(8);
        EXPECT_EQ(InUse("Horse"), state == 1 ? 1 : 0);
        EXPECT_EQ(Role->IsOnRide, state == 1);
    }
}

TEST_F(AroundTheHero, OnlyTheWayIntoADungeonBringsItsFilm) {
    constexpr int16_t field = 1, cave = 2;
    AddRow(MapInfo{.Id = field});
    AddRow(MapInfo{.Id = cave})->Category = EMapType::MAP_TYPE_FUBEN;
    AddRow(CDungeonInfo{.Id = 7})->ChapterEnterId = 40;
    ConnectTo(Server);
    const struct {
        int16_t scene;
        u8 entry;
        int activity, film;
    } cases[] = {{field, 0, 7, 0}, {cave, 1, 7, 0}, {cave, 0, -1, 0}, {cave, 0, 7, 40}, {cave, 2, 7, 40}};
    for (const auto& c : cases) {
        Scene->UserInfo()->MoviePlotID = 0;
        Receive(GMI_STOC_ENTERROOM, c.scene, int16_t(1), Zeros(17), c.entry, c.activity);
        EXPECT_EQ(Scene->UserInfo()->MoviePlotID, c.film) << &c - cases;
    }
}

TEST_F(AroundTheHero, ScriptsReadTheKeyOfThisFrame) {
    auto& input = engine::Single<engine::Input>();
    input.KeyDown(engine::Key::Down);
    input.KeyDown(engine::Key::Up);
    for (const char* key : {"UpArrow", "none"}) {
        Play();
        EXPECT_EQ(RunScript("return user:GetKeyBoardValue()"), key);
    }
}
