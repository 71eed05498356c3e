#include <gtest/gtest.h>

#include "engine/physics/collider.h"
#include "scene/cameras/camera_controller.h"
#include "scene/map_manager.h"
#include "tables/records/map_info.h"
#include "tables/records/scene_camera.h"
#include "tests/actors/cast.h"
#include "tests/support/cameras.h"
#include "tests/support/scripts.h"
#include "world/trigger_pet_capture.h"

// The scene's own view is from 12 away.
static engine::Ref<engine::SceneObject> AddSceneCamera(Stage& stage) {
    AddRow(MapInfo{.Id = 1, .SceneCamera = 4});
    AddRow(CSceneCamera{.Id = 4, .Distance = 12, .Angle = 30, .Direction = 45, .FieldOfView = 50, .Far = 100});
    auto camera = AddMainCamera();
    stage.Scene->SetMainCamera();
    stage.Scene->SceneID = 1;
    return camera;
}

TEST(ActorStart, TheMainPlayerTakesTheCameraWithTheViewOfTheScene) {
    Stage stage;
    AddSceneCamera(stage);
    EXPECT_FALSE(stage.Player()->TouchInput);
    auto hero = stage.Bind<AgentPlayer>(stage.Scene->UserInfo()->RoleAttribute, BrObjType::CtPlayer, 5);
    auto rig = hero->MainCameraController;
    ASSERT_TRUE(rig && hero->TouchInput);
    EXPECT_TRUE(rig->currentFocus == hero->Transform);
    EXPECT_EQ(rig->currentDistance, 12);
    EXPECT_EQ(hero->MainCamera->FieldOfView, 50);
    EXPECT_EQ(rig->GetDefaultPosition().y, 0.5f) << "a model without a spine";
}

// The templates of characters bring an actor, which gets no attributes in a panel.
TEST(ActorStart, ScriptsDoNoHarmToAnActorWithoutAttributes) {
    Stage stage;
    RunScript(ScriptVectors);
    RunScript(R"(function Try(player, scene)
        assert(not pcall(scene.AddSceneObj, scene, 7, player))
        for _, name in ipairs{'Initialize', 'InitPlayerData', 'WingFall', 'SetFlyPosition', 'OnSetChangeModelID',
            'MoveFinish', 'OnDieEnd'} do
            player[name](player)
        end
        player:OnAwake()
        player:Initialize()
        player:DestroyBrObj(3, 0)
        player:SetMovePath(Vector3.New(1, 2, 3), nil)
        return player:IsAttackByMp(1)
    end)");
    auto answer = CallLua("Try", {engine::SceneObject::Create("Figure")->Add<AgentPlayer>(), stage.Scene});
    ASSERT_TRUE(answer && !answer->empty());
    EXPECT_FALSE(answer->front().ToBool());
}

TEST(ActorStart, AnActorGoesOnWithHisAttributesWhenHeIsGivenThoseOfAnotherKind) {
    Stage stage;
    auto player = stage.Hero();
    auto monster = stage.Monster();
    auto role = player->BaseAttribute(), beast = monster->BaseAttribute();
    player->SetAgentAttribute(beast);
    monster->SetAgentAttribute(role);
    player->SetAgentAttribute(nullptr);
    stage.Play(5);
    EXPECT_EQ(player->BaseAttribute(), role);
    EXPECT_EQ(monster->BaseAttribute(), beast);
}

TEST(ActorStart, TheZoomOfTheLastSceneCarriesOver) {
    const struct {
        const char* what;
        float carried;
        bool sceneHasRig, changedBackEarlier;
        float distance;
    } cases[] = {
        {"the first scene", -1, false, false, 12},     {"a new rig", 5, false, false, 5},
        {"a rig that has started", 5, true, false, 5}, {"farther out", 14, true, false, 14},
        {"after a transformation", 5, true, true, 5},
    };
    for (const auto& c : cases) {
        Stage stage;
        Define(CTableDefine::TypeCameraHeightMin, "3");
        Define(CTableDefine::TypeCameraHeightMax, "15");
        auto camera = AddSceneCamera(stage);
        stage.Scene->GetMapManager()->SceneCameraDistance = c.carried;
        stage.Scene->UserInfo()->RoleAttribute->IsChangeModelBack = c.changedBackEarlier;
        if (c.sceneHasRig) camera->Add<CameraController>();
        stage.Play();
        auto hero = stage.Hero();
        stage.Play(30);
        EXPECT_NEAR(hero->MainCameraController->currentDistance, c.distance, 0.001f) << c.what;
        EXPECT_EQ(hero->MainCamera->FieldOfView, 50) << c.what;
    }
}

TEST(ActorStart, WhoChangesBackStillLooksTheSameWay) {
    Stage stage;
    AddSceneCamera(stage);
    stage.Play();
    auto shape = stage.Hero();
    stage.Play(30);
    auto rig = shape->MainCameraController;
    rig->setDirection(70, 0.0f, false, false);
    engine::DestroyNow(&shape->Host());
    stage.Scene->UserInfo()->RoleAttribute->IsChangeModelBack = true;
    auto hero = stage.Hero();
    stage.Play(30);
    EXPECT_EQ(hero->MainCameraController, rig);
    EXPECT_NEAR(rig->currentDirection, 70, 0.001f);
}

TEST(ActorStart, ADoorIsAsOpenAsTheServersSayWhateverItWasInItsLastLife) {
    Stage stage;
    AddRow(MonsterInfo{.Id = 1, .DeadNavMesh = 3});
    auto hero = stage.Hero();
    auto door = stage.Monster({}, BrObjType::Ct_MonsterDoor, 1);
    auto isOpen = [&] { return (hero->NavMeshAgent->AreaMask & 1 << 3) != 0; };
    door->OnSetOpenOrCloseState(Message(uint8_t(1), uint8_t(0), 0));
    stage.Play(2);
    EXPECT_TRUE(isOpen());
    for (uint8_t state : {uint8_t(0), uint8_t(1), uint8_t(2)}) {
        door->BaseAttribute()->MachineDoorState = state;
        door->SetAgentAttribute(door->BaseAttribute());
        door->OnAnimationComplete();
        EXPECT_EQ(isOpen(), state == 1);
    }
}

TEST(ActorStart, ASelectedAllyIsSelectedWhileHeIsInSight) {
    Stage stage;
    auto ally = stage.Player();
    stage.Scene->SelectAlliedPlayer(ally);
    stage.Scene->Objects.DestroySceneObj(ally->BaseAttribute()->CRID);
    EXPECT_FALSE(stage.Scene->CurSelectAlliedPlayer);
    ally->SetAgentAttribute(ally->BaseAttribute());
    EXPECT_EQ(stage.Scene->CurSelectAlliedPlayer, ally);
}

TEST(ActorStart, TheBarriersKeptForAnotherShapeEndWithTheirScene) {
    Stage stage;
    stage.Scene->UserInfo()->UserAreaMask = 5;
    EXPECT_EQ(stage.Hero()->NavMeshAgent->AreaMask, 5);
    stage.Scene->ReleaseSceneData();
    EXPECT_EQ(stage.Hero()->NavMeshAgent->AreaMask, engine::Navigation::AllAreas);
}

TEST(ActorStart, APetWithoutItsTriggerGetsOneOnce) {
    Stage stage;
    auto pet = stage.Monster();
    pet->MonsterAttribute->SecondType = MonsterSecondType::NPC_SECOND_TYPE_CAPTURE_PET;
    pet->PetCaptureInfoInit();
    pet->DisablePetCaptureTrigger();
    pet->PetCaptureInfoInit();
    EXPECT_TRUE(stage.Errors.Has("<CTriggerPetCapture>"));
    auto triggers = pet->Host().GetAllInChildren<CTriggerPetCapture>();
    ASSERT_EQ(triggers.size(), 1u);
    EXPECT_TRUE(triggers[0]->Enabled() && triggers[0]->AgentMonster == pet);
    EXPECT_TRUE(triggers[0]->Host().Get<engine::BoxCollider>()->IsTrigger());
}

TEST(ActorStart, AnAreaIsShutWhileAGuardLivesInThePlayersPlane) {
    Stage stage;
    AddRow(MonsterInfo{.Id = 1, .DeadNavMesh = 3});
    auto first = stage.Monster({}, BrObjType::CtMonster, 1), second = stage.Monster({}, BrObjType::CtMonster, 1);
    auto hero = stage.Hero();
    auto isOpen = [&] { return (hero->NavMeshAgent->AreaMask & 1 << 3) != 0; };
    EXPECT_FALSE(isOpen()) << "the guards were there before the player";
    first->SetRoleDeath(0);
    EXPECT_FALSE(isOpen()) << "one guard is left";
    for (int plane : {7, 0}) {
        second->BaseAttribute()->PlaneID = plane;
        stage.Scene->AgentManager->SetPlaneAgentLayer(second);
        EXPECT_EQ(isOpen(), plane == 7);
    }
    stage.Scene->Objects.DestroySceneObj(second->BaseAttribute()->CRID);
    EXPECT_TRUE(isOpen());
}
