#include "engine/navigation/navigation_agent.h"
#include "engine/navigation/navigation_mesh.h"
#include "models/animation/motion_manager.h"
#include "models/player_ride.h"
#include "models/ride_mount_manager.h"
#include "net/candgs_msg.h"
#include "scene/cameras/camera_controller.h"
#include "tables/records/mounts.h"
#include "tests/actors/cast.h"
#include "tests/models/model_world.h"
#include "tests/support/cameras.h"
#include "tests/support/content.h"
#include "tests/support/scripts.h"

namespace {

template <class World>
struct Stable : World {
    Stable() {
        // Each mount has the id of its model.
        for (int id : {World::Horse, World::Camel, World::Ox, World::Lost}) AddRow(CMounts{.Id = id, .Modelres = id});
    }
    void Ride(bool rides) { this->Tell(NUPL_VEHICLESTATE, uint8_t(rides)); }
    void Choose(int mount) { this->Tell(NUPL_MOUNTID, mount); }
    CRideMountManager& Mounts() { return *this->Player()->RideMountManager; }

    void ExpectOn(const std::string& mount) {
        auto player = this->Player();
        ASSERT_TRUE(Mounts().MountObj);
        EXPECT_EQ(Mounts().MountObj->Name, player->Name() + "+" + mount);
        EXPECT_TRUE(this->Role->IsOnRide);
        EXPECT_EQ(player->Transform, &Mounts().MountObj->Placement());
        EXPECT_EQ(player->NavMeshAgent, Mounts().MountNavMeshAgent);
        EXPECT_EQ(player->Placement().Position(), engine::Vector3(10, 2, 20));
        EXPECT_EQ(this->AllInUse(), 2);
    }
    void ExpectOnFoot() {
        auto player = this->Player();
        EXPECT_FALSE(this->Role->IsOnRide);
        EXPECT_TRUE(player->Host().ActiveInTree());
        EXPECT_EQ(player->Transform, &player->Placement());
        EXPECT_EQ(player->Position(), engine::Vector3(10, 0, 20));
        EXPECT_EQ(player->NavMeshAgent, player->Host().template Get<engine::NavigationAgent>());
        EXPECT_EQ(this->AllInUse(), 1);
    }
};

struct Mounting : Stable<AnyLoadOrder> {
    Mounting() {
        Spawn(false);
        Delay({"Horse"}, {"Camel"});
    }
};
INSTANTIATE_TEST_SUITE_P(Loads, Mounting, LoadOrders());

TEST_P(Mounting, EndsOnTheMountThatWasNamedLast) {
    Ride(true);
    Choose(Horse);
    Choose(Camel);
    Step(12);
    ExpectOn("Camel");
    Ride(false);
    ExpectOnFoot();
}

TEST_P(Mounting, EndsOnFootWhenThePlayerDismountedLast) {
    Choose(Horse);
    Ride(true);
    Ride(false);
    Step(12);
    ExpectOnFoot();
    Choose(Camel);
    ExpectOnFoot();
    Ride(true);
    Step(12);
    ExpectOn("Camel");
}

TEST_P(Mounting, GivesTheMountBackWhenItsRiderIsGone) {
    Choose(Horse);
    Ride(true);
    Scene->Objects.DestroySceneObj(Crid);
    Step(12);
    EXPECT_EQ(AllInUse(), 0);
}

using Rider = Stable<ModelWorld>;

TEST_F(Rider, IsTakenAwayAlsoAfterDyingInTheSaddle) {
    Spawn(false, [](RoleAttribute& role) { role.IsOnRide = true, role.MountID = Horse; });
    ExpectOn("Horse");
    Scene->Objects.DestroySceneObj(uint8_t(1), Crid);
    Step(100);
    EXPECT_FALSE(Player());
    EXPECT_EQ(AllInUse(), 0);
}

TEST_F(Rider, StaysOnFootWithoutAUsableMountAndCanTryAnother) {
    Spawn(false);
    const std::pair<int, const char*> cases[] = {
        {77, "当前坐骑表中不存在此坐骑ID的数据:::::77"},
        {Lost, "坐骑模型数据不存在:::::模型ID17"},
        {Ox, "坐骑绑点查找失败，资源名称为:::Ox"},
    };
    for (auto [mount, message] : cases) {
        Choose(mount);
        Ride(true);
        Step(2);
        EXPECT_TRUE(Log.Has(message)) << message;
        ExpectOnFoot();
    }
    Choose(Horse);
    Step(2);
    ExpectOn("Horse");
    Choose(Ox);
    Step(2);
    ExpectOnFoot();
}

TEST_F(Rider, IsHiddenAndShownWithItsMount) {
    auto player = Spawn(false, [](RoleAttribute& role) { role.IsOnRide = true, role.MountID = Horse; });
    for (auto [plane, layer] : {std::pair(4, "NotRender"), {0, "Player"}}) {
        Tell(NUPL_PLANES_ID, plane);
        EXPECT_EQ(App.LayerName(player->Host().Layer()), layer);
        EXPECT_EQ(App.LayerName(Mounts().MountObj->Layer()), layer);
    }
}

TEST_F(Rider, MountsAndDismountsWithoutAnEffectWhileHeIsHidden) {
    Define(CTableDefine::TypeRideMountEffect, "7");
    AddEffect(7, "Neigh");
    Spawn(false, [](RoleAttribute& role) { role.MountID = Horse; });
    for (auto [plane, isSeen] : {std::pair(4, false), {0, true}}) {
        Tell(NUPL_PLANES_ID, plane);
        for (bool rides : {true, false}) {
            Ride(rides);
            Step(2);
        }
        EXPECT_EQ(EffectsInUse() > 0, isSeen);
    }
}

TEST_F(Rider, SurvivesScriptsThatTakeTheManagerOfTheMountsClipsAway) {
    auto player = Spawn(false, [](RoleAttribute& role) { role.IsOnRide = true, role.MountID = Horse; });
    Give("mount", Mounts().MountObj->Get<CPlayerRide>());
    RunScript("mount.AnimManager = nil");
    player->AnimManager->CrossFade("Idle", 0, 0, true);
    ExpectOn("Horse");
}

TEST_F(Rider, FindsTheSameBarriersShutOnFootAndInTheSaddle) {
    auto player = Spawn(true, [](RoleAttribute& role) { role.MountID = Horse; });
    auto isOpen = [&](int area) { return bool(player->NavMeshAgent->AreaMask >> area & 1); };
    player->OnSetPlayerNavType(3, false);
    Ride(true);
    Step(2);
    EXPECT_FALSE(isOpen(3));
    player->OnSetPlayerNavType(3, true);
    player->OnSetPlayerNavType(4, false);
    Ride(false);
    EXPECT_TRUE(isOpen(3));
    EXPECT_FALSE(isOpen(4));
}

TEST_F(Rider, GoesOnItsWayWhateverItSitsOnAndEachMountRuns) {
    engine::NavigationMesh::MakeFlat(std::vector<std::string>(40, std::string(80, '.')));
    Define(1257, "Run");
    MakeBundle({{"Idle.asset", R"({"class": "Clip", "Length": 1})"},
                {"Run.asset", R"({"class": "Clip", "Length": 1})"},
                {"States.asset", R"({"class": "StateMachineAsset", "Clips": ["Idle.asset", "Run.asset"]})"}});
    const std::string animated = R"("components": [{"class": "StateMachine", "Asset": "States.asset"},
        {"class": "CMotionManager", "m_AnimationClipDefault": "Idle.asset",
         "m_AllAnimations": [{"clip": "Idle.asset"}, {"clip": "Run.asset"}]}], "children": [{"name": "QIXING_ROOT"}])";
    for (int id : {Hero, Horse, Camel}) AddModel(id, fmt::format("Runner{}", id), animated);
    auto player = Spawn(false, [](RoleAttribute& role) { role.MaxRunSpeed = 5; });
    Step(20);
    player->SetMovePath({50, 0, 20}, nullptr);
    Step(5);
    Ride(true);
    for (int mount : {Horse, Camel}) {
        Choose(mount);
        Step(5);
        EXPECT_EQ(Mounts().MountObj->Get<CMotionManager>()->GetCurrentClipName(), "Run") << mount;
    }
    Ride(false);
    Step(90);
    EXPECT_NEAR(player->Position().x, 50, 1);
}

TEST_F(Rider, IsFollowedByTheCameraBetweenTwoMounts) {
    auto camera = AddMainCamera();
    Scene->SetMainCamera();
    auto player = Spawn(true, [](RoleAttribute& role) { role.IsOnRide = true, role.MountID = Horse; });
    auto focus = [&] { return camera->Get<CameraController>()->currentFocus; };
    EXPECT_EQ(focus(), &Mounts().MountObj->Placement());
    Delays["Camel"] = Never;
    Choose(Camel);
    EXPECT_EQ(focus(), &player->Placement());
}

TEST_F(Rider, IsFollowedByTheCameraAlsoAfterDismountingWhileHidden) {
    auto camera = AddMainCamera();
    Scene->SetMainCamera();
    auto player = Spawn(true, [](RoleAttribute& role) { role.IsOnRide = true, role.MountID = Horse; });
    auto world = Scene->CreateBrObjectManager->ObjectParent;
    world->SetActive(false);
    Ride(false);
    world->SetActive(true);
    EXPECT_EQ(camera->Get<CameraController>()->currentFocus, &player->Placement());
}

TEST_F(Rider, IsCalledBackAtTheSecondMount) {
    Spawn(true, [](RoleAttribute& role) { role.MountID = Horse; });
    int calls = 0;
    Mounts().afterGetOnMountEvent = [&] { ++calls; };
    for (int expected : {0, 1, 1}) {
        Ride(true);
        Step(2);
        EXPECT_EQ(calls, expected);
        Ride(false);
    }
}

TEST_F(Rider, KeepsTheMountOfItsLookHiddenAndOnlyTheLastOne) {
    for (int id : {40, 41})
        AddModel(id, fmt::format("Pony{}", id), R"("children": [{"name": "QIXING_ROOT", "position": [0, 2, 0]}])",
                 EChangeType::TypeRide);
    auto player = Spawn(true);
    for (int id : {40, 41}) {
        Look().SetChangeEquip(id);
        Step(2);
        EXPECT_EQ(player->PlayerRide->ModelResInfo->ModelID, id);
        EXPECT_FALSE(player->PlayerRide->Host().Active());
        EXPECT_EQ(player->PlayerRide->Placement().LocalPosition(), engine::Vector3(0, -2, 0));
        EXPECT_EQ(AllInUse(), 2);
    }
}

TEST_F(Rider, IsPutOnFootWhereMountsAreForbidden) {
    Scene->MapInfo->OptionsPk = MapInfo::SCENE_ATTRIB_RIDE_FORBIDDEN;
    Spawn(false, [](RoleAttribute& role) { role.IsOnRide = true, role.MountID = Horse; });
    EXPECT_TRUE(Log.Has("服务器错误，当前人物在骑乘状态，但是地图不能上马"));
    ExpectOnFoot();
}

TEST_F(Rider, AsksTheServerWithoutWaitingAndMountsByItselfForAJourney) {
    MessageServer server;
    ConnectTo(server);
    Spawn(true, [](RoleAttribute& role) { role.MountID = Horse; });
    RunScript("SystemOpenMng = {IsRideSystemUnlock = function() return true end}");
    EXPECT_FALSE(Mounts().CheckCanGetOnMount());
    RunScript("EveryDayTaskManager = {GetIsCamionFollow = function() return true end}");
    EXPECT_TRUE(Mounts().CheckCanGetOnMount());
    Step(2);
    EXPECT_EQ(server.ReadBody(GMI_CTOS_LGS_RIDESTATE), "\x01");
    ExpectOn("Horse");

    Mounts().StoCGetOnMount(::Message(3, uint8_t(0)));
    EXPECT_TRUE(Log.Has("服务器回复上坐骑失败:::错误号:::3"));
    ExpectOn("Horse");
    Mounts().StateChangeGetOffMount();
    EXPECT_EQ(server.ReadBody(GMI_CTOS_LGS_RIDESTATE), "\x02");
    ExpectOnFoot();
}

// A dead player's body would slide away under a living mount.
TEST_F(Rider, StaysOnFootWhileDead) {
    MessageServer server;
    ConnectTo(server);
    Spawn(true, [](RoleAttribute& role) { role.MountID = Horse; });
    Role->Health = 0;
    Mounts().SendGetOnMountMsg(true);
    Step(2);
    ExpectOnFoot();
}

}  // namespace
