#include "behaviour/move_execute_manage.h"
#include "combat/buffer_property_effect.h"
#include "core/time_manager.h"
#include "engine/navigation/navigation_mesh.h"
#include "models/animation/animator_extend.h"
#include "models/change_model_manager.h"
#include "models/player_wing.h"
#include "models/ride_mount_manager.h"
#include "net/candgs_msg.h"
#include "scene/cameras/camera_controller.h"
#include "story/missions/mission_manager.h"
#include "tables/all_records.h"
#include "tables/find.h"
#include "tables/records/mounts.h"
#include "tables/records/role_date_info.h"
#include "tables/records/shapeshifting_info.h"
#include "tests/models/model_world.h"
#include "tests/support/cameras.h"
#include "tests/support/content.h"
#include "tests/support/scripts.h"
#include "world/command_records.h"

namespace {

template <class World>
struct Shapes : World {
    Shapes() {
        // Each shape has the id of its model. The bear comes with a camera's animation.
        AddRow(
            CShapeshiftingInfo{.Id = World::Bear, .ModelID = World::Bear, .IsCanBeReplaced = 1, .isPlayCameraAni = 1});
        AddRow(CShapeshiftingInfo{.Id = World::Lion, .ModelID = World::Lion, .IsCanBeReplaced = 1});
        AddRow(CShapeshiftingInfo{.Id = 99, .IsCanBeReplaced = 1});
    }
    void Become(int shape, float seconds = 0) {
        auto update = ObjectUpdate(World::Crid, 1, uint16_t(158), uint32_t(shape), seconds);
        this->Scene->AgentManager->ClientReceiveUpDateObj(::Message(uint8_t(1), update));
    }
    std::string Body() {
        return this->Player()->Host().Find("body")->template Get<engine::SkinnedRenderer>()->Mesh->Name;
    }
    CChangeModelManager& Changes() { return *this->Player()->GetModelManager; }
};

struct Transforming : Shapes<AnyLoadOrder> {};
INSTANTIATE_TEST_SUITE_P(Loads, Transforming, LoadOrders());

TEST_P(Transforming, EndsInTheShapeThatWasNamedLast) {
    Spawn(false);
    Delay({"Bear"}, {"Lion"});
    Become(Bear);
    Become(Lion);
    Step(14);
    EXPECT_EQ(Body(), "Lion");
    EXPECT_EQ(Player()->Position(), engine::Vector3(10, 0, 20));
    EXPECT_EQ(AllInUse(), 1);
    Become(-1);
    Step(6);
    EXPECT_EQ(Body(), "Bare");
    Scene->Objects.DestroySceneObj(Crid);
    EXPECT_EQ(AllInUse(), 0);
}

TEST_P(Transforming, BringsBackNoActorThatWasReleasedMeanwhile) {
    Spawn(false);
    Delay({"Bear"}, {});
    Become(Bear);
    Scene->Objects.DestroySceneObj(Crid);
    Step(14);
    EXPECT_FALSE(Player());
    EXPECT_EQ(AllInUse(), 0);
}

struct Shape : Shapes<ModelWorld> {
    Shape() {
        Camera->Add<CameraController>();
        Scene->SetMainCamera();
    }

    Ref<engine::SceneObject> Camera = AddMainCamera();
};

TEST_F(Shape, ThatIsUnknownLeavesTheActorAsItIs) {
    auto player = Spawn(false);
    Become(77);
    Step(4);
    EXPECT_TRUE(Log.Has("不存在的变身配置 "));
    EXPECT_EQ(Player(), player);
}

TEST_F(Shape, DoesNotTakeUpTheWalkOnWhichItsActorCameIntoSight) {
    const engine::Vector3 goal(14, 0, 20);
    EXPECT_EQ(Spawn(false, [&](RoleAttribute& role) { role.AutoMove = true, role.VecTargetPos = goal; })->TargetPos,
              goal);
    Become(Lion);
    Step(8);
    EXPECT_NE(Player()->TargetPos, goal);
}

TEST_F(Shape, StandsWhereItsActorHasWalkedWhileItWasMade) {
    for (bool isMainPlayer : {false, true}) {
        Spawn(isMainPlayer);
        Delays["Lion"] = 4;
        Become(Lion);
        Player()->SetPosition({13, 0, 20});
        Step(10);
        EXPECT_EQ(Body(), "Lion");
        EXPECT_EQ(Player()->Position(), engine::Vector3(13, 0, 20)) << isMainPlayer;
        Scene->Objects.DestroySceneObj(Crid);
    }
}

TEST_F(Shape, GoesWhereItsActorIsSentWhileItIsMade) {
    engine::NavigationMesh::MakeFlat(std::vector<std::string>(40, std::string(40, '.')));
    for (int frames = 0; frames < 9; ++frames) {
        Spawn(false, [](RoleAttribute& role) { role.MaxRunSpeed = 5; });
        Become(Lion);
        Step(frames);
        auto packed = [](int place) { return uint16_t(place * 20); };
        Scene->ClientReceiveUpDateCmd(
            ::Message(Crid, uint8_t(NUCL_MOVE), packed(10), packed(20), packed(14), packed(20), uint8_t(0)));
        Step(30);
        EXPECT_EQ(Body(), "Lion");
        EXPECT_NEAR(Player()->Position().x, 14, 0.3f) << frames;
        Scene->Objects.DestroySceneObj(Crid);
    }
}

TEST_F(Shape, ThatEndsAfterADeathLeavesThePlayerLyingUntilHeIsRevived) {
    auto doing = [&] { return Step(8), Player()->BaseAttribute()->MotionType; };
    Spawn(true);
    Become(Lion);
    Step(8);
    Player()->SetRoleDeath(0);
    EXPECT_EQ(doing(), MotionType::Death);
    Become(-1);
    EXPECT_EQ(doing(), MotionType::Death);
    Role->Health = 100;
    Scene->ClientReceiveUpDateCmd(::Message(Crid, uint8_t(NUCL_RELIVE)));
    EXPECT_EQ(doing(), MotionType::TypePeaceIdle);
    EXPECT_FALSE(Role->ChangeModelState);
}

TEST_F(Shape, OfTheDeadFacesAsTheyDidOnceTheyAreRevived) {
    for (int model : {Hero, Lion}) {
        auto row = Row<CModelResInfo>(model);
        row->DeathEndFrame = 30;
        row->DeathMinDistance = row->DeathMaxdistance = 1;
    }
    Spawn(false)->SetRotation(engine::Quaternion::Euler({0, 90, 0}));
    Player()->SetRoleDeath(0);
    Step(8);
    Become(Lion);
    Step(8);
    Role->Health = 100;
    Scene->ClientReceiveUpDateCmd(::Message(Crid, uint8_t(NUCL_RELIVE)));
    Step(8);
    EXPECT_NEAR(Player()->Rotation().EulerAngles().y, 90, 1);
}

TEST_F(Shape, OfADyingActorGoesWithIt) {
    Spawn(false);
    Become(Lion);
    Player()->SetRoleDeath(0);
    Player()->Fadeout(2);
    Step(30);
    EXPECT_FALSE(Player());
}

TEST_F(Shape, OfARiderLeavesNoMountBehind) {
    AddRow(CMounts{.Id = Horse, .Modelres = Horse});
    Spawn(false, [](RoleAttribute& role) { role.IsOnRide = true, role.MountID = Horse; });
    Become(Lion);
    Step(8);
    EXPECT_EQ(Body(), "Lion");
    EXPECT_FALSE(Role->IsOnRide);
    EXPECT_EQ(InUse("Horse"), 0);
}

TEST_F(Shape, TakesOverSelectionAndRing) {
    AddEffect(7, "Ring");
    for (int constant : {CTableDefine::TypeSelectSelfEffect, CTableDefine::TypeSelectMonsterEffect})
        Define(constant, "7");
    auto old = Spawn(false);
    Scene->OnSetSelectAgentTarget(old, true);
    old->OnSetObjectSelectEffect(CTableDefine::TypeSelectSelfEffect);
    Become(Lion);
    Step(8);
    EXPECT_FALSE(old);
    EXPECT_TRUE(Player() && Scene->CurrentSelectAgent == Player());
    EXPECT_EQ(EffectsInUse(), 1);
    Scene->OnSetSelectAgentTarget(nullptr, true);
    EXPECT_EQ(EffectsInUse(), 0);
}

TEST_F(Shape, LeavesNoEffectBehindThatTheOldBodyGotMeanwhile) {
    AddEffect(7, "Shine");
    AddRow(CBuffInfo{.Id = 5, .EffectId = 7, .EffectPlace = 502});
    auto old = Spawn(false);
    Delays["Lion"] = 6;
    Become(Lion);
    old->AttributeEffect->AddEffect(5, 1, 100);
    Step(3);
    EXPECT_EQ(EffectsInUse(), 1);
    Step(10);
    EXPECT_FALSE(old);
    EXPECT_EQ(EffectsInUse(), 0);
}

TEST_F(Shape, OfTheMainPlayerComesWithItsEffectAfterWhichHisMissionGoesOn) {
    AddFile("AllPrefabs/Effect/Puff.prefab", R"({"components": [{"class": "ParticleSystem", "Duration": 1}]})");
    AddRow(EffectInfo{.Id = 7, .EffectName = "Puff", .Expansion = 1});
    Row<CShapeshiftingInfo>(Lion)->TranformGoEffectID = Row<CShapeshiftingInfo>(99)->TranformGoEffectID = 7;
    AddRow(MissionInfo{.Id = 4});
    DataTableManager::Instance().OnFinishLoadTable();
    RunScript("traced = 0 Main_LeftMiddle = {ChangeTraceMissionId = function() traced = traced + 1 end}");
    Delays["Lion"] = 20;
    Spawn(true);
    Scene->UserInfo()->MissionManager->CurTraceMissionID = 4;
    // The second change comes before the effect of the first is over.
    for (auto [shape, body] : {std::pair(int(Lion), "Lion"), {-1, "Bare"}}) {
        Become(shape);
        for (int frame = 0; frame < 30 && Body() != body; ++frame) Step();
        Step(3);
        EXPECT_GE(EffectsInUse(), 1) << body;
    }
    Step(40);
    EXPECT_EQ(EffectsInUse(), 0);
    EXPECT_EQ(RunScript("return traced"), "2");
}

TEST_F(Shape, OfAHiddenActorShowsNoEffect) {
    AddEffect(7, "Puff");
    Row<CShapeshiftingInfo>(Lion)->TranformGoEffectID = 7;
    Spawn(false);
    Tell(NUPL_PLANES_ID, 3);
    Become(Lion);
    Step(8);
    ASSERT_EQ(Body(), "Lion");
    ASSERT_EQ(EffectsInUse(), 1);
    EXPECT_EQ(EffectsInSight(), 0);
}

TEST_F(Shape, CallsAMountOffWhenItBeginsAndGoesOnWithOneWhenItEnds) {
    MessageServer server;
    ConnectTo(server);
    AddRow(CMounts{.Id = Horse, .Modelres = Horse});
    Delays["Horse"] = 6;
    auto player = Spawn(true, [](RoleAttribute& role) { role.MountID = Horse; });
    player->RideMountManager->SendGetOnMountMsg(true);
    Become(Lion);
    for (int request : {1, 2}) EXPECT_EQ(server.ReadBody(GMI_CTOS_LGS_RIDESTATE), MessageServer::Number(request, 1));
    Step(12);
    EXPECT_TRUE(!Role->IsOnRide && InUse("Horse") == 0);

    AddRow(CMounts{.Id = Camel, .Modelres = Camel});
    Delays["Camel"] = 6;
    Role->MountID = Camel;
    Tell(NUPL_VEHICLESTATE, uint8_t(1));
    Become(-1);
    Step(16);
    EXPECT_EQ(Body(), "Bare");
    EXPECT_TRUE(Role->IsOnRide && Player()->RideMountManager->MountObj);
}

TEST_F(Shape, ChangesBackIntoTheClothesThatWerePutOnMeanwhile) {
    AddRow(CIndividuationInfo{1011, 1, Hair, Red, 1});
    DataTableManager::Instance().OnFinishLoadTable();
    for (int model : {Mail, Robe, Helmet, Crow}) AddRow(EquipInfo{.ItemID = model, .ModelResourceID = model});
    auto change = [&](EquipType slot, int item) {
        Scene->ClientReceiveUpDateCmd(
            ::Message(Crid, uint8_t(NUCL_CHANGE_EQUIPMENT), uint8_t(slot), uint8_t(1), uint32_t(item)));
        Step(3);
    };
    auto shown = [&] { return Shown(Player()->Host()); };
    Spawn(false, [](RoleAttribute& role) { role.BodyModelID = Mail; });
    change(EquipType::ET_Helmet, Helmet);
    EXPECT_EQ(shown(), (Names{"Mail", "Helm"}));
    change(EquipType::ET_Helmet, 0);
    EXPECT_EQ(shown(), (Names{"Mail", "Curls"}));

    Become(Lion);
    Step(8);
    change(EquipType::ET_Cuirass, Robe);
    change(EquipType::ET_Helmet, Helmet);
    change(EquipType::ET_Wing, Crow);
    EXPECT_EQ(shown(), Names{"Lion"});
    Become(-1);
    Step(8);
    EXPECT_EQ(shown(), (Names{"Robe", "Helm"}));
    EXPECT_EQ(Player()->PlayerWingOpen->ModelResInfo->ModelID, Crow);
    EXPECT_EQ(Role->EquipWingID, Crow) << "its glow comes back with it";
}

TEST_F(Shape, WearsNothingAlsoWhenItsActorIsChangingBack) {
    AddRow(EquipInfo{.ItemID = Robe, .ModelResourceID = Robe});
    Spawn(false, [](RoleAttribute& role) { role.BodyModelID = Mail; });
    for (int frames = 0; frames < 8; ++frames) {
        Become(Lion);
        Step(frames);
        Become(-1);
        Scene->ClientReceiveUpDateCmd(::Message(Crid, uint8_t(NUCL_CHANGE_EQUIPMENT), uint8_t(EquipType::ET_Cuirass),
                                                uint8_t(1), uint32_t(Robe)));
        for (int i = 0; i < 8; ++i, Step()) {
            Names shown = Shown(Player()->Host());
            EXPECT_TRUE(shown == Names{"Lion"} || shown.back() == "Bald") << shown.back() << " after " << frames;
        }
        EXPECT_EQ(Shown(Player()->Host()), (Names{"Robe", "Bald"}));
    }
}

TEST_F(Shape, IsNotEndedByTheCountdownOfTheShapeBefore) {
    Spawn(true);
    Become(Lion, 50);
    Step(8);
    EXPECT_TRUE(Ioo::TimerManager()->GetTimeTask("ChangeModelEvent"));
    Role->IsChangeModelIng = false;
    Become(Bear);
    Step(8);
    EXPECT_EQ(Body(), "Bear");
    EXPECT_FALSE(Ioo::TimerManager()->GetTimeTask("ChangeModelEvent"));
}

TEST_F(Shape, ThatWaitedForTheCameraBecomesTheCurrentOne) {
    Spawn(true);
    Become(Bear);
    Become(Lion);
    EXPECT_EQ(Role->ChangeID, Bear);
    Step(3);
    Changes().OnPlayCameraAnimation();
    Changes().ChangOverCallBack();
    Step(4);
    EXPECT_EQ(Body(), "Lion");
    EXPECT_EQ(std::pair(Role->ChangeID, Role->NextChangeID), std::pair(int(Lion), 0));
}

TEST_F(Shape, WithACamerasAnimationHidesTheCameraDuringItsBirth) {
    // Without a clip for its birth, the shape is born standing.
    Define(1250, "Idle");
    MakeBundle({{"Idle.asset", R"({"class": "Clip", "Length": 1})"},
                {"States.asset", R"({"class": "StateMachineAsset", "Clips": ["Idle.asset"]})"}});
    AddModel(Bear, "Grizzly", R"("components": [{"class": "StateMachine", "Asset": "States.asset"},
        {"class": "CMotionManager", "m_AnimationClipDefault": "Idle.asset", "m_AllAnimations": [{"clip": "Idle.asset"}]}])");
    Spawn(true);
    constexpr int never = -1;
    const struct {
        int shape, stepsAt;
        bool hides;
    } changes[] = {{Bear, never, true}, {-1, never, false}, {Bear, 7, true}, {-1, never, false}, {Lion, never, false}};
    for (auto [shape, stepsAt, hides] : changes) {
        Become(shape);
        bool wasHidden = false;
        for (int frame = 0; frame < 30; ++frame, Step()) {
            wasHidden |= !Camera->Active();
            if (frame == stepsAt) Player()->AgentOrderMng->CreateOrderMove(engine::Vector3::Forward);
        }
        EXPECT_EQ(wasHidden, hides) << shape;
        EXPECT_TRUE(Camera->Active());
        EXPECT_EQ(Role->ChangeModelState, shape > 0);
    }
}

TEST_F(Shape, HasItsOwnSkillsOrNone) {
    Row<RoleDateInfo>(1)->SkillId1 = 11;
    auto lion = Row<CShapeshiftingInfo>(Lion);
    lion->TransformSkill2 = 21, lion->Actionfusion = 1;
    Spawn(false);
    EXPECT_EQ(Changes().GetSkillList(), Row<RoleDateInfo>(1)->GetSkillList());
    EXPECT_EQ(Changes().IsActionfusion(), 0);
    Become(Lion);
    Step(8);
    EXPECT_EQ(Changes().GetSkillList(), std::vector<int>());
    lion->IsHaveSkill = 1;
    EXPECT_EQ(Changes().GetSkillList(), std::vector{21});
    EXPECT_EQ(Changes().IsActionfusion(), 1);
}

TEST_F(Shape, ChangedBackDropsCountdownAndQueueAndBringsTheCameraBack) {
    Spawn(true);
    Become(Bear, 50);
    Become(Lion);
    Step(3);
    Changes().OnPlayCameraAnimation();
    EXPECT_FALSE(Camera->Active());
    Become(-1);
    Step(4);
    EXPECT_EQ(Body(), "Bare");
    EXPECT_TRUE(Camera->Active());
    EXPECT_EQ(Role->NextChangeID, 0);
    EXPECT_FALSE(Ioo::TimerManager()->GetTimeTask("ChangeModelEvent"));
}

TEST_F(Shape, ThatCutsTheCamerasAnimationShortBringsTheCameraBack) {
    Spawn(true);
    Become(Bear);
    Step(3);
    Changes().OnPlayCameraAnimation();
    // A change that has waited its turn begins like this.
    Role->IsChangeModelIng = false;
    Become(Lion);
    Step(4);
    EXPECT_EQ(Body(), "Lion");
    EXPECT_TRUE(Camera->Active());
}

TEST_F(Shape, ThatCutsASkillShortShowsTheWorldThatTheSkillHasHidden) {
    Spawn(true);
    Become(Lion);
    // The last body plays on until the next one is there.
    Ref<CAnimatorExecuteEventObject> hides = new CAnimatorExecuteEventObject;
    hides->AnimName = "cast";
    hides->AnimEvent = std::make_shared<CAnimatorBaseEvent>();
    hides->AnimEvent->EventType = CAnimatorExecuteType::TypeCameraVisible;
    engine::CallByName(&Player()->Host(), "OnAnimationEvent", hides);
    EXPECT_FALSE(Camera->Active());
    Step(8);
    EXPECT_EQ(Body(), "Lion");
    EXPECT_TRUE(Camera->Active());
}

// The main player has become a lion for two seconds.
struct TimedShape : Shape {
    TimedShape() {
        ConnectTo(Server);
        Ioo::TimerManager()->SetCurrentTime(1000000);
        Spawn(true);
        Become(Lion, 2.9f);
        Step(8);
    }
    MessageServer Server;
};

TEST_F(TimedShape, EndsWithItsCountdownAndTellsTheServerItsId) {
    EXPECT_EQ(Body(), "Lion");
    Step(36);
    EXPECT_EQ(Body(), "Bare");
    EXPECT_EQ(Server.ReadBody(GMI_CTOS_LGS_CLINET_END_APPEARANCE), MessageServer::Number(Lion, 4));
}

TEST_F(TimedShape, ThatRunsOutBetweenTwoScenesIsEndedByTheServers) {
    Scene->Objects.DestroySceneObj(Crid);
    Step(36);
    EXPECT_EQ(Server.ReadBody(GMI_CTOS_LGS_CLINET_END_APPEARANCE), MessageServer::Number(Lion, 4));
    EXPECT_EQ(Role->ChangeID, Lion) << "the next body is made for it";

    Scene->CreateSceneObj(NewPlayer(0, Crid, 1, 1));
    Step(8);
    Become(Bear);
    Step(8);
    EXPECT_EQ(Body(), "Bear") << "no change of the last scene holds it up";
}

}  // namespace
