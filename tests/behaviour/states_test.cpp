#include "actors/agent_player_event.h"
#include "actors/slow_motion.h"
#include "actors/target_manager.h"
#include "behaviour/action_control_manage.h"
#include "behaviour/move_execute_manage.h"
#include "behaviour/planner/goap_action.h"
#include "behaviour/point_fly_manager.h"
#include "core/events.h"
#include "engine/rendering/blob_shadow.h"
#include "models/global_fun.h"
#include "models/player_wing.h"
#include "models/ride_mount_manager.h"
#include "net/candgs_msg.h"
#include "scene/cameras/camera_controller.h"
#include "scene/flights/spline_controller.h"
#include "story/missions/mission_manager.h"
#include "tables/find.h"
#include "tables/records/buff_info.h"
#include "tables/records/model_res_info.h"
#include "tables/records/mounts.h"
#include "tables/records/skill_data_damage.h"
#include "tables/records/table_define.h"
#include "tests/behaviour/animated_arena.h"
#include "tests/support/panels.h"
#include "ui/widgets/tween_position_ex.h"
#include "world/command_records.h"

namespace {

constexpr PropKey Flinch = PropKey::TypeFightHitStraight, PushBack = PropKey::TypeFightHitRetreat,
                  Throw = PropKey::TypeFightHitFlight, Launch = PropKey::TypeFightHitFlySky,
                  Pull = PropKey::TypeFightGrabMove;

struct States : AnimatedArena {
    static constexpr int Root = 1;

    States() {
        Define(CTableDefine::TypeWingFlyReadTime, "0.25");
        Define(CTableDefine::TypeDieCollideBoxSizeRatio, "2");
        Animated(AddHero());
    }

    // Knocks the actor as a bullet from the south does.
    static void Knock(const Actor& actor, PropKey reaction) {
        bool staysOnFeet = reaction == Flinch || reaction == PushBack;
        if (auto running = staysOnFeet ? nullptr : actor->GoapManager->GetGoapState(reaction))
            running->GoapGoalStateBreak = true;
        else
            actor->GoapManager->SetGoapState(reaction, true, staysOnFeet);
        SkillManager& book = *actor->SkillMng;
        book.DirectionHit = Vector3::Back;
        book.MoveSpeed = 4;
        book.HitDuration = 0.5f;
        book.GrabTime = 0.45f;
        Raise(actor, reaction);
    }
    // Gives the actor the tween by which a launch lifts it.
    static void LetRise(const Actor& actor) {
        auto tween = actor->Host().Add<CTweenPositionEx>();
        tween->SetEnabled(false);
        tween->InGameTime = true;
        tween->m_PositionType = CTweenPositionEx::EPositionType::TypeY;
    }
    static void Kill(const Actor& actor) { actor->SetRoleDeath(0); }
    void Revive(const Actor& actor) {
        actor->BaseAttribute()->Health = 100;
        actor->BaseAttribute()->IsBirthAnimPlay = 1;
        Scene->ClientReceiveUpDateCmd(::Message(actor->BaseAttribute()->CRID, uint8_t(NUCL_RELIVE)));
    }
    static bool WalksTo(const Actor& actor, const Vector3& place) {
        actor->SetMovePath(place, nullptr);
        Play();
        return PlayUntil([&] { return Stands(actor); }) && Mathfx::Distance(actor->Position(), place) < 0.3f;
    }
};

}  // namespace

TEST_F(States, AMonsterIsBornWalksIsHurtAndDies) {
    auto wolf = Animated(AddWolf({0, 0, 5}));
    Revive(wolf);
    EXPECT_EQ(ClipsUntilRest(wolf), (Texts{"Born", "Idle"}));
    EXPECT_FALSE(wolf->Invulnerable());

    wolf->SetMovePath(Centre + Vector3(4, 0, 5), nullptr);
    EXPECT_EQ(ClipsUntilRest(wolf), (Texts{"Run", "Idle"}));
    EXPECT_TRUE(IsNear(wolf->Position(), Centre + Vector3(4, 0, 5), 0.3f));

    wolf->BaseAttribute()->ReactOnHit = true;
    wolf->WorldState->SetWsProperty(PropKey::EventType, GoapEventType::Injury);
    EXPECT_EQ(ClipsUntilRest(wolf), (Texts{"Hurt", "Idle"}));
    Play(3);
    EXPECT_TRUE(wolf->AgentActionManager->ActiveActions().empty());

    Kill(wolf);
    Play(100);
    EXPECT_EQ(wolf->AnimManager->MotionManager->GetCurrentClipName(), "Die");
    EXPECT_EQ(RunScript(fmt::format("return tostring(Ioo.SceneManager:GetSceneObj({}).CurrentGoapGoal.GoalRelevancy)",
                                    wolf->BaseAttribute()->CRID)),
              "350");
}

TEST_F(States, EachKnockPlaysItsClipsAndMovesItsVictim) {
    const struct {
        PropKey Reaction;
        float Side;
        Texts Clips;
        float Way;
    } cases[] = {
        {Flinch, 2, {"HitLeft", "Idle"}, 0},         {Flinch, 7, {"Hit", "Idle"}, 0},
        {PushBack, 3, {"HitRight", "Idle"}, 0.9f},   {Throw, 0, {"Thrown", "Lie", "Idle"}, 0.9f},
        {Launch, 0, {"Soar", "Drop", "Idle"}, 0.9f}, {Pull, 0, {}, 1.8f},
    };
    for (const auto& c : cases) {
        auto wolf = Animated(AddWolf({0, 0, 5}));
        wolf->SkillMng->HitAnimationDirection = c.Side;
        Knock(wolf, c.Reaction);
        EXPECT_EQ(ClipsUntilRest(wolf), c.Clips);
        EXPECT_TRUE(IsNear(wolf->Position(), Centre + Vector3(0, 0, 5 + c.Way), 0.15f)) << c.Reaction;
    }
}

TEST_F(States, AKnockPushesNoFartherInLongFrames) {
    auto wolf = Animated(AddWolf({0, 0, 5}));
    Knock(wolf, PushBack);
    App.Step(10, 0.2f);
    EXPECT_TRUE(IsNear(wolf->Position(), Centre + Vector3(0, 0, 5.9f), 0.05f)) << wolf->Position().z;
}

TEST_F(States, ASecondKnockStartsOverWaitsOrTakesOver) {
    constexpr int early = 5, lying = 20;
    const struct {
        PropKey First;
        int Frames;
        PropKey Second;
        Texts Clips;
    } cases[] = {
        {Flinch, early, Throw, {"Thrown", "Lie", "Idle"}}, {Throw, lying, Flinch, {"Hit", "Idle"}},
        {Throw, lying, Throw, {"Thrown", "Lie", "Idle"}},  {Launch, early, Throw, {"Thrown", "Lie", "Idle"}},
        {Launch, lying, PushBack, {"Hit", "Idle"}},        {PushBack, early, Flinch, {"Idle"}},
        {Throw, early, Flinch, {"Lie", "Hit", "Idle"}},
    };
    for (const auto& c : cases) {
        auto wolf = Animated(AddWolf({0, 0, 5}));
        Knock(wolf, c.First);
        Play(c.Frames);
        Knock(wolf, c.Second);
        EXPECT_EQ(ClipsUntilRest(wolf), c.Clips) << c.First << " then " << c.Second;
    }
}

TEST_F(States, ALaunchRisesByTheTweenOfTheTemplateAndEndsOnTheGround) {
    auto wolf = Animated(AddWolf({0, 0, 5}));
    LetRise(wolf);
    Knock(wolf, Launch);
    Play(10);
    EXPECT_GT(wolf->Position().y, 1);
    Kill(wolf);
    Play(20);
    EXPECT_NEAR(wolf->Position().y, 0, 0.1f);
}

TEST_F(States, ARevivedActorFacesAsBeforeItsDeath) {
    Me->BaseAttribute()->ModelResInfo = std::make_shared<CModelResInfo>(
        CModelResInfo{.DeathEndFrame = 10, .DeathMinDistance = 1, .DeathMaxdistance = 1});
    Me->SetRotation(engine::Quaternion::Euler(0, 90, 0));
    Kill(Me);
    Play(60);
    EXPECT_NEAR(Me->Rotation().EulerAngles().y, 270, 1) << "along the slide";
    Revive(Me);
    Play(60);
    EXPECT_NEAR(Me->Rotation().EulerAngles().y, 90, 1);
}

TEST_F(States, ADeadlyBlowThrowsACorpseThatGoesWhenItsFlightIsOver) {
    Row<SSkillDataDamage>(Harm)->SkillFly = 0.5f;
    WolfRow->FlySpeed = 5;
    WolfRow->FlyMin = WolfRow->FlyMax = 4;
    for (bool flies : {true, false}) {
        WolfRow->DeadFly = flies;
        auto wolf = Animated(AddWolf({0, 0, 5}));
        int crid = wolf->BaseAttribute()->CRID;
        wolf->BaseAttribute()->ModelResInfo = std::make_shared<CModelResInfo>(CModelResInfo{.FlyTime1 = 24});
        wolf->SetRoleDeath(Harm);
        Play(5);
        // The server tells of the wolf's death.
        if (flies) wolf->OnDieEnd();
        Play(15);
        EXPECT_EQ(StateOf(wolf), flies ? Kind::TypeFightKnockFlight : Kind::TypeDie);
        // The corpse flies half as far as the wolf's row says, for the damage's row halves the way.
        EXPECT_TRUE(IsNear(wolf->Position(), Centre + Vector3(0, 0, flies ? 7 : 5), 0.15f));
        Play(6);
        EXPECT_EQ(bool(Scene->Objects.GetSceneObj(crid)), !flies);
    }
}

TEST_F(States, AnActorCanActWhateverWasBrokenOffAtWhicheverFrame) {
    AddWolf({0, 0, 2});
    using Event = std::pair<const char*, std::function<void()>>;
    auto fact = [&](const char* name, PropKey key) { return Event(name, [=, this] { Raise(Me, key); }); };
    auto knock = [&](const char* name, PropKey key) { return Event(name, [=, this] { Knock(Me, key); }); };
    const Event events[] = {
        knock("flinch", Flinch),
        knock("push", PushBack),
        knock("throw", Throw),
        knock("launch", Launch),
        knock("pull", Pull),
        fact("gathering", PropKey::TypeCollect),
        fact("preparation", PropKey::TypeFlyPrepare),
        fact("rise", PropKey::AttackEnd),
        fact("fall", PropKey::Giddy),
        {"walk", [&] { Me->SetMovePath(Centre + Vector3(2, 0, 0), nullptr); }},
        {"skill", [&] { Me->UseSkill(Bolt); }},
        {"death", [&] { Kill(Me), Play(2), Revive(Me); }},
    };
    for (const auto& [firstName, first] : events) {
        for (const auto& [secondName, second] : events) {
            for (int frames : {0, 1, 2, 8, 14, 15, 16, 17, 18, 24, 32, 33, 34}) {
                first();
                Play(frames);
                second();
                Play();
                SCOPED_TRACE(fmt::format("{}, {} frames, {}", firstName, frames, secondName));
                ASSERT_TRUE(PlayUntil([&] { return Stands(Me); })) << engine::EnumName(StateOf(Me));
                ASSERT_FALSE(Me->GoapManager->IsHitState());
                ASSERT_FALSE(Attacks().IsAttacking());
                ASSERT_TRUE(WalksTo(Me, Centre + Vector3(-1, 0, 0))) << engine::Format("{0}", Me->Position());
                Book().IsClickWing = false;
                Me->SetPosition(Centre);
            }
        }
    }
    Play(5);
    EXPECT_TRUE(Me->AgentActionManager->ActiveActions().empty());
}

TEST_F(States, APathOrderedJustAsTheLastEndsIsWalked) {
    auto wolf = Animated(AddWolf({}));
    int stops = 0;
    wolf->AgentOrderMng->MoveStop += [&] { ++stops; };
    wolf->SetMovePath(Centre + Vector3(2, 0, 0), nullptr);
    ASSERT_TRUE(PlayUntil([&] { return stops == 1; }));
    EXPECT_TRUE(WalksTo(wolf, Centre + Vector3(2, 0, 3)));
    EXPECT_EQ(stops, 2);
    // The next path may also come in the very frame, before the wolf could tell of its stop.
    for (int frames = 8; frames < 16; ++frames) {
        wolf->SetMovePath(wolf->Position() + Vector3(2, 0, 0), nullptr);
        Play(frames);
        EXPECT_TRUE(WalksTo(wolf, Centre + Vector3(2, 0, 0))) << frames;
    }
}

TEST_F(States, TheMainPlayerReportsHisWalkHisTurnsAndHisStop) {
    ConnectTo(Server);
    Me->AgentOrderMng->CreateOrderMove(Vector3::Forward);
    Play();
    EXPECT_EQ(TakeSent(GMI_CTOS_GS_RECEIVECOMMAND).size(), 1u);
    Play(26);
    EXPECT_EQ(TakeSent(GMI_CTOS_GS_RECEIVECOMMAND).size(), 3u);
    EXPECT_TRUE(IsNear(Me->Position(), Centre + Vector3(0, 0, 26 * 5 / 30.0f), 0.1f));

    Me->AgentOrderMng->CreateOrderMove(Vector3::Right);
    Play();
    EXPECT_EQ(TakeSent(GMI_CTOS_GS_RECEIVECOMMAND).size(), 1u);
    Me->AgentOrderMng->CreateOrderStop();
    Play(30);
    EXPECT_EQ(TakeSent(GMI_CTOS_GS_RECEIVECOMMAND).size(), 1u);
    EXPECT_TRUE(Stands(Me));
}

TEST_F(States, ASkillEndsTheWalkAndIsReportedOnce) {
    AddWolf({0, 0, 6});
    int starts = 0, stops = 0;
    Me->AgentPlayerEvent->EventSkillStartCooldown += [&] { ++starts; };
    Me->AgentPlayerEvent->EventMoveOrStop += [&](bool moves) { stops += !moves; };
    Me->AgentOrderMng->CreateOrderMove(Vector3::Forward);
    Play(5);
    Me->UseSkill(Bolt);
    EXPECT_EQ(ClipsUntilRest(Me), (Texts{"skill01", "Idle"}));
    EXPECT_EQ(starts, 1);
    EXPECT_EQ(stops, 0);
}

TEST_F(States, AMountThatIsCalledBeforeASkillReallyBeginsIsSentAway) {
    AddRow(CMounts{.Id = Horse, .Modelres = Horse});
    Me->BaseAttribute()->MountID = Horse;
    Date[Bolt]->NeedTarget = NeedTargetType::NTT_One;
    bool hasBegun = false;
    Me->AgentPlayerEvent->EventSkillStartCooldown += [&] { hasBegun = true; };
    for (int frames = 1; frames < 6; ++frames) {
        hasBegun = false;
        Me->UseSkill(Bolt);
        Play(frames);
        bool isCalledLater = hasBegun;
        Me->RideMountManager->SendGetOnMountMsg(true);
        Play(30);
        EXPECT_EQ(Me->BaseAttribute()->IsOnRide, isCalledLater) << frames;
        Me->RideMountManager->StateChangeGetOffMount();
        Play(30);
    }
}

TEST_F(States, ADashCoversItsWholeWayOrNoneWithoutATime) {
    Date[Dash]->NeedTarget = NeedTargetType::NTT_One;
    for (auto [lastFrame, way] : {std::pair(6, 5.0f), {90, 5.0f}, {0, 0.0f}}) {
        Main[Dash]->DisplacementActionEnd = decltype(SSkillMain::DisplacementActionEnd)(lastFrame);
        Me->SetPosition(Centre);
        Play(40);
        Book().SetManualSelectDistance(Dash, 5, true);
        Me->UseSkill(Dash);
        ClipsUntilRest(Me);
        EXPECT_NEAR(Mathfx::Distance(Me->Position(), Centre), way, 0.05f) << lastFrame;
    }
}

TEST_F(States, TheServersAreToldWhereADashWasCutShort) {
    Date[Dash]->NeedTarget = NeedTargetType::NTT_One;
    Main[Dash]->DisplacementActionEnd = 15;
    int stops = 0;
    Me->AgentPlayerEvent->EventMoveOrStop += [&](bool moves) { stops += !moves; };
    for (bool isCut : {false, true}) {
        Book().SetManualSelectDistance(Dash, 5, true);
        Me->UseSkill(Dash);
        Play(8);
        if (isCut) Knock(Me, Flinch);
        ClipsUntilRest(Me);
        EXPECT_EQ(stops, isCut);
    }
}

TEST_F(States, ASkillOnTheRunCarriesThePlayerUntilItsFrame) {
    Main[Bolt]->SkillType = ST_AttackMove;
    Main[Bolt]->DisplacementTime = 9;
    Date[Bolt]->NeedTarget = NeedTargetType::NTT_One;
    int starts = 0;
    Me->AgentPlayerEvent->EventSkillStartCooldown += [&] { ++starts; };
    Me->UseSkill(Bolt);
    Me->AgentOrderMng->CreateOrderMove(Vector3::Right);
    ASSERT_TRUE(Enters(Me, Kind::TypeFightMove));
    Play(13);
    EXPECT_EQ(Me->AnimManager->MotionManager->GetCurrentClipName(), "skill01");
    EXPECT_TRUE(IsNear(Me->Position(), Centre + Vector3(1.6f, 0, 0), 0.15f));
    EXPECT_TRUE(Enters(Me, Kind::TypeWalk));
    EXPECT_EQ(starts, 1);
}

TEST_F(States, ARunDuringASkillEndsWithTheStickOrARootAndTheServersAreTold) {
    AddRow(CBuffInfo{.Id = Root, .BuffType = EBaseBufferType::BT_CannotMove});
    Main[Bolt]->SkillType = ST_AttackMove;
    Main[Bolt]->DisplacementTime = 15;
    Date[Bolt]->NeedTarget = NeedTargetType::NTT_One;
    int stops = 0;
    Me->AgentPlayerEvent->EventMoveOrStop += [&](bool moves) { stops += !moves; };
    for (bool isRoot : {false, true}) {
        Me->AgentOrderMng->CreateOrderMove(Vector3::Right);
        Me->UseSkill(Bolt);
        ASSERT_TRUE(Enters(Me, Kind::TypeFightMove));
        Play(4);
        isRoot ? Me->AttributeEffect->AddEffect(Root, 1, 100) : Me->AgentOrderMng->CreateOrderStop();
        stops = 0;
        Vector3 place = Me->Position();
        Play(4);
        EXPECT_EQ(StateOf(Me), Kind::TypeFightMove);
        EXPECT_TRUE(IsNear(Me->Position(), place));
        EXPECT_EQ(stops, 1);
        Me->AgentOrderMng->CreateOrderStop();
        EXPECT_TRUE(PlayUntil([&] { return Stands(Me); }));
        Play(30);
    }
}

TEST_F(States, ASkillForTheRunDoesNotWaitForTheEndOfTheRun) {
    Main[Bolt]->SkillType = ST_AttackMove;
    Main[Bolt]->DisplacementTime = 15;
    Date[Bolt]->NeedTarget = NeedTargetType::NTT_One;
    bool hasBegun = false;
    for (int frame = 0; frame < 25; ++frame) {
        // The joystick orders the walk anew in every frame.
        Me->AgentOrderMng->CreateOrderMove(Vector3::Right);
        if (frame == 10) Me->UseSkill(Bolt);
        Play();
        hasBegun |= StateOf(Me) == Kind::TypeFightMove;
    }
    EXPECT_TRUE(hasBegun);
    EXPECT_GT(Me->Position().x, Centre.x + 3);
}

TEST_F(States, APlayerWhoIsSentSomewhereDuringASkillOnTheRunStrikesWhereHeLooks) {
    Main[Bolt]->SkillType = ST_AttackMove;
    Date[Bolt]->NeedTarget = NeedTargetType::NTT_One;
    int starts = 0;
    Me->AgentPlayerEvent->EventSkillStartCooldown += [&] { ++starts; };
    Me->SetRotation(engine::Quaternion::LookRotation(Vector3::Right));
    Me->UseSkill(Bolt);
    ASSERT_TRUE(PlayUntil([&] { return starts == 1; }));
    Me->SetMovePath(Centre + Vector3(5, 0, 0), nullptr);
    Me->UseSkill(Bolt);
    ASSERT_TRUE(PlayUntil([&] { return starts == 2; }));
    EXPECT_TRUE(IsNear(Me->Forward(), Vector3::Right));
}

TEST_F(States, ABlowThatIsBrokenOffLeavesNoWishToFight) {
    const std::pair<const char*, std::function<void(const Actor&)>> breaks[] = {
        {"death", [](const Actor& wolf) { Kill(wolf); }},
        {"flinch", [&](const Actor& wolf) { Knock(Me, Flinch), TakeAway(wolf); }},
        {"film", [&](const Actor& wolf) { Me->GoapManager->Reset(), TakeAway(wolf); }},
    };
    for (const auto& [what, breakOff] : breaks) {
        auto wolf = AddWolf({0, 0, 2});
        Scene->OnSetSelectAgentTarget(wolf, false);
        ASSERT_TRUE(Enters(Me, Kind::TypeFightTarget)) << what;
        Play(5);
        breakOff(wolf);
        Play(60);
        EXPECT_FALSE(Me->WorldState->GetBool(PropKey::AttackTarget)) << what;
        EXPECT_TRUE(Stands(Me)) << what;
        if (Scene->Objects.GetSceneObj(wolf->BaseAttribute()->CRID)) TakeAway(wolf);
    }
}

TEST_F(States, AMonsterReactsToHitsAgainOnceItsSkillIsOver) {
    WolfRow->SkillId1 = Bolt;
    auto wolf = Animated(AddWolf({0, 0, 5}));
    wolf->AttackManager->SubSkillID = Bolt;
    wolf->TargetMng->SetTarget(Me);
    wolf->SkillMng->SetMatchConditionSkill(Bolt, Bolt);
    wolf->SkillMng->SetDesiredSkillIndex(Bolt);
    ASSERT_TRUE(Enters(wolf, Kind::TypeFightTarget));
    EXPECT_TRUE(wolf->AttackManager->IsBreakSkillMonster(true));
    ASSERT_TRUE(PlayUntil([&] { return Stands(wolf); }));
    EXPECT_FALSE(wolf->AttackManager->IsBreakSkillMonster(true));
    EXPECT_FALSE(wolf->WorldState->GetBool(PropKey::AttackTarget));
    EXPECT_FALSE(Log.Has("GetSkill::NoAativate skill list"));
}

TEST_F(States, AComboThatStopsEarlyEndsWithItsClosingClip) {
    AddWolf({0, 0, 2});
    Me->UseIsCommonAttack(true);
    ASSERT_TRUE(Enters(Me, Kind::TypeFightTarget));
    Me->UseIsCommonAttack(false);
    EXPECT_EQ(ClipsUntilRest(Me), (Texts{"skill01", "skill01_back", "Idle"}));
}

TEST_F(States, TheCameraRisesWithTheSpineDuringASkillAndComesBack) {
    AddWolf({0, 0, 2});
    auto spine = engine::SceneObject::Create("TAG_Spine", &Me->Placement());
    GlobalFun::ForgetBones(&Me->Host());
    auto camera = Me->MainCameraController = engine::SceneObject::Create("Rig")->Add<CameraController>();
    camera->SetEnabled(false);
    camera->SetDefaultPosition({0, 2, 0});
    Main[Bolt]->CameraYPos = 1;
    Me->UseSkill(Bolt);
    Play(4);
    spine->Placement().SetLocalPosition({0, 0, 3});
    Play();
    EXPECT_EQ(camera->defaultLocal.y, 5);
    Knock(Me, Flinch);
    Play(2);
    EXPECT_EQ(camera->defaultLocal.y, 2);
}

TEST_F(States, AnNpcFidgetsAndAMonsterDoesNot) {
    Define(CTableDefine::TypeStandPlayTimeMin, "2");
    Define(CTableDefine::TypeStandPlayTimeMax, "2");
    for (auto [kind, clip] : {std::pair(BrObjType::CtNpc, "Yawn"), {BrObjType::CtMonster, "Idle"}}) {
        auto actor = Animated(AddWolf({0, 0, 5}, kind));
        // The variants are looked for when the states are made.
        actor->AnimFsm->Initialize();
        Revive(actor);
        Play(25);
        EXPECT_EQ(actor->AnimManager->MotionManager->GetCurrentClipName(), clip);
    }
}

TEST_F(States, AnNpcTurnsToThePlayerWhoComesUpToItIfItsRowSaysSo) {
    for (bool turns : {true, false}) {
        WolfRow->NPCHead = turns;
        Me->SetPosition(Centre);
        auto npc = AddWolf({8, 0, 0}, BrObjType::CtNpc);
        Me->SetMovePath({}, npc);
        Play(100);
        EXPECT_TRUE(IsNear(npc->Forward(), turns ? Vector3::Left : Vector3::Forward, 0.05f));
        TakeAway(npc);
    }
}

TEST_F(States, ATravelToAnNpcEndsAtTalkingDistanceAndTurnsIt) {
    Define(CTableDefine::TypeNPCRotationSpeed, "10");
    WolfRow->NPCHead = 1;
    Scene->SceneID = 3;
    auto npc = AddWolf({8, 0, 0}, BrObjType::CtNpc);
    npc->BaseAttribute()->ModelResInfo = std::make_shared<CModelResInfo>(CModelResInfo{.NPCDistance = 2});
    Me->SetSeekTarget(3, npc->Position());
    Play(120);
    EXPECT_TRUE(IsNear(Me->Position(), Centre + Vector3(6, 0, 0), 0.2f));
    EXPECT_TRUE(IsNear(npc->Forward(), Vector3::Left, 0.05f));
}

TEST_F(States, ATravelEndsBeforeAnNpcWhoComesIntoSightOnTheWay) {
    Define(CTableDefine::TypeNPCRotationSpeed, "10");
    WolfRow->NPCHead = 1;
    Scene->SceneID = 3;
    const Vector3 goal = Centre + Vector3(8, 0, 0);
    Me->SetSeekTarget(3, goal);
    Play(10);
    auto npc = std::make_shared<MonsterAttribute>();
    npc->ExcelID = Wolf;
    npc->ModelResInfo = std::make_shared<CModelResInfo>(CModelResInfo{.NPCDistance = 2});
    auto elder = Enter<AgentMonster>(npc, BrObjType::CtNpc, goal);
    Play(120);
    EXPECT_TRUE(IsNear(Me->Position(), Centre + Vector3(6, 0, 0), 0.2f));
    EXPECT_TRUE(IsNear(elder->Forward(), Vector3::Left, 0.05f)) << "the player has arrived";
}

TEST_F(States, AWalkThatIsCutShortArrivesNowhereAndLeavesNothingBehind) {
    AddRow(CBuffInfo{.Id = Root, .BuffType = EBaseBufferType::BT_CannotMove});
    Date[Heal]->NeedTarget = NeedTargetType::NTT_One;
    Scene->SceneID = 3;
    auto user = Scene->UserInfo();
    auto npc = AddWolf({15, 0, 0}, BrObjType::CtNpc);
    int touches = 0, stops = 0;
    Me->AgentPlayerEvent->EventTouch += [&](const Actor&) { ++touches; };
    Me->AgentPlayerEvent->EventMoveOrStop += [&](bool moves) { stops += !moves; };
    const struct {
        const char* name;
        int stops;
        std::function<void()> cut;
    } breaks[] = {
        {"skill", 0, [&] { Me->UseSkill(Heal); }},
        {"stop order", 1, [&] { Me->AgentOrderMng->CreateOrderStop(); }},
        {"film", 1, [&] { Me->AgentOrderMng->CreateOrderStop(), Me->IsSeek = false; }},
        {"root", 1, [&] { Me->AttributeEffect->AddEffect(Root, 1, 100); }},
        {"push", 1, [&] { Knock(Me, PushBack); }},
        // A landing ends with a stop of its own.
        {"landing", 2, [&] { Raise(Me, PropKey::Giddy); }},
        {"new place", 1, [&] { Me->PutAt(Centre + Vector3(0, 0, 4)); }},
        {"death", 1, [&] { Kill(Me), Play(5), Revive(Me); }},
    };
    for (const auto& [name, expectedStops, cut] : breaks) {
        for (bool travels : {false, true}) {
            SCOPED_TRACE(fmt::format("{}, {}", name, travels ? "travels" : "walks to an NPC"));
            travels ? Me->SetSeekTarget(3, npc->Position()) : void(Me->SetMovePath({}, npc));
            user->MissionManager->FindNpcExcelId = Wolf;
            Play(15);
            stops = 0;
            cut();
            Play(90);
            EXPECT_EQ(touches, 0);
            EXPECT_EQ(stops, expectedStops);
            EXPECT_TRUE(Stands(Me));
            EXPECT_GT(Mathfx::Distance(Me->Position(), npc->Position()), 8);
            EXPECT_FALSE(Me->IsMove || Me->AutoMovePath || Me->TargetSceneId || user->AutoSeekEffectIsOn() ||
                         user->MissionManager->FindNpcExcelId);

            Me->IsSeek = true;
            Me->AttributeEffect->DelBuff(Root);
            Me->SetPosition(Centre);
            Me->AgentOrderMng->CreateOrderMove(Vector3::Back);
            Play(15);
            EXPECT_TRUE(IsNear(Me->Position(), Centre + Vector3(0, 0, -2.4f), 0.3f)) << Me->Position().z;
            Me->AgentOrderMng->CreateOrderStop();
            Play(5);
            Me->SetPosition(Centre);
        }
    }
    EXPECT_TRUE(Me->SetMovePath({}, npc) || PlayUntil([&] { return touches == 1; }));
}

TEST_F(States, AMountThatIsCalledOnTheWayKeepsTheTalkingDistance) {
    AddRow(CMounts{.Id = Horse, .Modelres = Horse});
    auto npc = AddWolf({14, 0, 0}, BrObjType::CtNpc);
    npc->BaseAttribute()->ModelResInfo = std::make_shared<CModelResInfo>(CModelResInfo{.NPCDistance = 3});
    Me->BaseAttribute()->MountID = Horse;
    Me->SetMovePath({}, npc);
    Play(10);
    Me->UpdateActor(NUPL_VEHICLESTATE, ::Message(uint8_t(1)), 1);
    EXPECT_TRUE(PlayUntil([&] { return bool(Me->RideMountManager->MountObj); }));
    Play();
    EXPECT_TRUE(Me->NavMeshAgent->WritesRotation) << "a rider turns at the corners of his way";
    EXPECT_TRUE(PlayUntil([&] { return Stands(Me); }));
    EXPECT_NEAR(npc->Position().x - Me->Position().x, 3, 0.3f);
}

TEST_F(States, AMountThatComesWhileItsRiderIsInTheAirCarriesHimInTheSaddle) {
    AddRow(CMounts{.Id = Horse, .Modelres = Horse});
    Me->BaseAttribute()->MountID = Horse;
    LetRise(Me);
    Knock(Me, Launch);
    Play(5);
    Me->UpdateActor(NUPL_VEHICLESTATE, ::Message(uint8_t(1)), 1);
    EXPECT_TRUE(PlayUntil([&] { return bool(Me->RideMountManager->MountObj); }));
    EXPECT_TRUE(PlayUntil([&] { return Stands(Me); }));
    EXPECT_EQ(Me->Placement().LocalPosition(), Vector3::Zero);
    EXPECT_NEAR(Me->Position().y, 0, 0.1f);
}

TEST_F(States, ADeathDuringATakeOffOrALandingLeavesNobodyInBetween) {
    engine::NavigationMesh::MakeFlat(std::vector(40, std::string(40, '9')), {0, 8, 0});
    Define(CTableDefine::TypeFlySpeed, "8");
    for (int frames : {0, 1, 5, 20}) {
        for (bool up : {true, false}) {
            SCOPED_TRACE(fmt::format("{}, {} frames", up ? "take-off" : "landing", frames));
            Me->BaseAttribute()->MoveLayerMode = up ? 0x10 : 1;
            up ? Me->WingFlight() : Me->WingFall();
            Play(frames);
            Kill(Me);
            Play(10);
            Revive(Me);
            Play();
            EXPECT_TRUE(PlayUntil([&] { return Stands(Me); }));
            EXPECT_EQ(Book().IsClickWing, up);
            EXPECT_NEAR(Me->Position().y, up ? 8 : 0, 0.1f);
            EXPECT_TRUE(WalksTo(Me, Centre + Vector3(float(frames % 3) - 1, 0, up)));
        }
    }
}

TEST_F(States, TheDeadFallOutOfTheAirWhenTheServersLandThem) {
    engine::NavigationMesh::MakeFlat(std::vector(40, std::string(40, '9')), {0, 8, 0});
    Define(CTableDefine::TypeFlySpeed, "8");
    for (auto [frames, isTakingOff] : {std::pair(0, false), {5, false}, {0, true}, {5, true}}) {
        Me->BaseAttribute()->MoveLayerMode = 0x10;
        isTakingOff ? Me->WingFlight() : Me->SetFlyPosition();
        Play(5);
        EXPECT_GT(Me->Position().y, 0.5f);
        Kill(Me);
        Play(frames);
        Me->BaseAttribute()->MoveLayerMode = 1;
        Me->WingFall();
        Play(5);
        EXPECT_NEAR(Me->Position().y, 0, 0.1f) << frames << isTakingOff;
        Revive(Me);
        Play();
        EXPECT_TRUE(PlayUntil([&] { return Stands(Me); }));
        EXPECT_FALSE(Me->ChangesLayer());
    }
}

TEST_F(States, ABlowHoldsUpAWalkThatTheServersHaveOrderedButDoesNotEndIt) {
    const Vector3 goal = Centre + Vector3(0, 0, 8);
    for (PropKey knock : {Flinch, PushBack, Throw, Launch}) {
        auto wolf = Animated(AddWolf({}));
        wolf->SendTo({goal, Centre});
        Play(10);
        Knock(wolf, knock);
        Play(5);
        EXPECT_NE(StateOf(wolf), Kind::TypeWalk);
        EXPECT_TRUE(PlayUntil([&] { return Stands(wolf) && IsNear(wolf->Position(), goal, 0.3f); })) << knock;
        TakeAway(wolf);
    }
}

TEST_F(States, AKnockThatHitsTheDeadDoesNotMoveTheRevived) {
    for (PropKey knock : {Flinch, PushBack, Throw, Launch, Pull}) {
        Kill(Me);
        Play(5);
        Knock(Me, knock);
        Play(5);
        Revive(Me);
        EXPECT_EQ(ClipsUntilRest(Me), (Texts{"Rise", "Idle"})) << knock;
        EXPECT_TRUE(IsNear(Me->Position(), Centre)) << knock;
    }
}

TEST_F(States, TheActionsThatNoGoalNeedsStillLeadToTheirPlaces) {
    auto goals = [&] {
        std::vector<Vector3> places;
        for (const auto& command : Me->AgentActionManager->ActiveActions()) {
            if (auto run = std::dynamic_pointer_cast<CDynamicObjectActionMoveTo>(command))
                places.push_back(run->FinalPosition);
        }
        return places;
    };
    auto toPlace = GoapActionFactory::Create(GoapActionType::Goto, *Me);
    Me->BaseAttribute()->DesiredPosition = {1, 0, 2};
    toPlace->Activate();
    toPlace->Update();
    Me->BaseAttribute()->DesiredPosition = {3, 0, 4};
    toPlace->Update();
    EXPECT_EQ(goals(), (std::vector<Vector3>{{1, 0, 2}, {3, 0, 4}}));

    auto wolf = AddWolf({0, 0, 15});
    Attacks().SetAttackData(Book().GetActivatedSkill(Bolt), wolf);
    auto intoRange = GoapActionFactory::Create(GoapActionType::GotoAttackRange, *Me);
    intoRange->Activate();
    // The run stops at 95% of the skill's reach, and aims anew only when the target has gone half a unit.
    for (auto [distance, way] : {std::pair(15.0f, 5.5f), {15.4f, 5.5f}, {15.6f, 6.1f}}) {
        wolf->SetPosition(Me->Position() + Vector3(0, 0, distance));
        intoRange->Update();
        EXPECT_TRUE(IsNear(goals().back(), Me->Position() + Vector3(0, 0, way), 0.06f));
        EXPECT_FALSE(intoRange->IsActionComplete());
    }
    wolf->SetPosition(Me->Position() + Vector3(9, 0, 0));
    intoRange->Update();
    EXPECT_TRUE(intoRange->IsActionComplete() && IsNear(Me->Forward(), Vector3::Right));
}

TEST_F(States, GatheringLastsAsLongAsTheServersSay) {
    Me->AgentPlayerEvent->GatherTime = 3;
    float start = App.Clock.Now();
    Raise(Me, PropKey::TypeCollect);
    EXPECT_EQ(ClipsUntilRest(Me), (Texts{"Bend", "Pick", "GetUp", "Idle"}));
    EXPECT_NEAR(App.Clock.Now() - start, 3.9f, 0.2f);
}

TEST_F(States, OnlyPlayersRunToAPointAndTheRunEndsThere) {
    auto wolf = AddWolf({});
    for (Actor actor : {Actor(Me), Actor(wolf)}) {
        for (Vector3 place : {Centre, Centre + Vector3(2, 0, 1)}) {
            auto command = CDynamicObjectActionManage::Create<CDynamicObjectActionMoveTo>();
            command->FinalPosition = place;
            actor->AgentActionManager->ActionAdd(command);
            // Without a goal the machine would go back to standing.
            auto state = actor->AnimFsm->CurrentState;
            ASSERT_EQ(state->Kind == Kind::MoveTo, actor->IsPlayer());
            if (!actor->IsPlayer()) continue;
            for (int frame = 0; frame < 30 && !state->IsFinished(); ++frame) state->Update();
            EXPECT_TRUE(state->IsFinished());
            EXPECT_TRUE(IsNear(actor->Position(), place, 0.15f));
        }
    }
    auto commands = wolf->AgentActionManager;
    EXPECT_EQ(commands->ActiveActions().size(), 2u);
    TakeAway(wolf);
    EXPECT_TRUE(commands->ActiveActions().empty());
}

TEST_F(States, ADeadPlayersBodyGrowsUntilHeIsRevived) {
    Me->CharacterController = Me->Host().Get<engine::CharacterController>();
    float radius = Me->CharacterController->Radius();
    Kill(Me);
    Play(35);
    EXPECT_EQ(Me->CharacterController->Radius(), 2 * radius);
    Revive(Me);
    EXPECT_EQ(ClipsUntilRest(Me), (Texts{"Rise", "Idle"}));
    EXPECT_EQ(Me->CharacterController->Radius(), radius);
}

TEST_F(States, ADeadPlayersBodyGoesBackToThePoolAsItWas) {
    auto other = Animated(WithBody(Cast::Player(Centre)));
    other->InitializeController();
    other->Host().Find("Bip001")->Placement().SetLocalPosition({0, 0, -1});
    Kill(other);
    Play(35);
    EXPECT_EQ(other->CharacterController->Center(), Vector3(0, 1, -1));
    TakeAway(other);
    EXPECT_EQ(other->CharacterController->Center(), Vector3::Up);
}

TEST_F(States, APlayerWhoAppearedDeadAndWasRevivedIsAliveInHisNextShape) {
    auto role = std::make_shared<RoleAttribute>();
    role->BattleUnitLogic = RoleAttribute::DeadOnArrival;
    auto other = Enter<AgentPlayer>(role, BrObjType::CtPlayer, Centre);
    ASSERT_TRUE(Enters(other, Kind::TypeDie));
    Revive(other);
    ASSERT_TRUE(Enters(other, Kind::Stand));
    auto next = Enter<AgentPlayer>(role, BrObjType::CtPlayer, Centre);
    Play(5);
    EXPECT_TRUE(Stands(next));
}

TEST_F(States, SlowMotionEndsWithTheDeathOrWithItsActor) {
    for (bool released : {false, true}) {
        auto wolf = Animated(AddWolf({0, 0, 5}));
        Kill(wolf);
        ASSERT_TRUE(Enters(wolf, Kind::TypeDie));
        App.Clock.TimeScale = 0.5f;
        Play(40);
        EXPECT_EQ(App.Clock.TimeScale, 0.5f);
        released ? TakeAway(wolf) : Play(25);
        EXPECT_EQ(App.Clock.TimeScale, 1);
    }
}

TEST_F(States, TheSlowMotionOfABossEndsOnlyWithThatBoss) {
    Ioo::SceneManager()->SetIsInGame(true);
    auto boss = AddWolf({0, 0, 9}), wolf = Animated(AddWolf({0, 0, 5}));
    SlowDown(*boss, 0.5f);
    Kill(wolf);
    ASSERT_TRUE(Enters(wolf, Kind::TypeDie));
    Play(70);
    EXPECT_EQ(App.Clock.TimeScale, 0.5f);
    AddWolf({0, 0, 9})->TakeOver(*boss);
    EXPECT_EQ(App.Clock.TimeScale, 1) << "in another shape";
    SlowDown(*boss, 0.5f);
    TakeAway(boss);
    EXPECT_EQ(App.Clock.TimeScale, 1);
}

TEST_F(States, WingsAreAskedForOnlyWhenThePlayerHoldsStill) {
    ConnectTo(Server);
    // The preparation takes a frame to begin, one to start the clip, and eight that can be broken.
    for (auto [stillFrames, requests] : {std::pair(4, 0u), {9, 0u}, {10, 1u}}) {
        Raise(Me, PropKey::TypeFlyPrepare);
        Play(stillFrames);
        Me->AgentOrderMng->CreateOrderMove(Vector3::Forward);
        EXPECT_TRUE(Enters(Me, Kind::TypeWalk));
        EXPECT_EQ(TakeSent(GMI_CTOS_LGS_VEHICLE_INFO).size(), requests) << stillFrames;
        Me->AgentOrderMng->CreateOrderStop();
        Play(5);
    }
}

TEST_F(States, ATakeOffRisesToTheFlightLayerOrAtOnceWithoutASpeed) {
    engine::NavigationMesh::MakeFlat(std::vector(40, std::string(40, '9')), {0, 8, 0});
    Me->WingFlight();
    Texts clips = ClipsUntilRest(Me);
    EXPECT_EQ(Texts(clips.begin(), clips.begin() + 2), (Texts{"Climb", "Level"}));
    Me->WingFall();
    EXPECT_EQ(ClipsUntilRest(Me), (Texts{"Glide", "Touch", "Idle"}));
    EXPECT_TRUE(IsNear(Me->Position(), Centre, 0.1f));

    Define(CTableDefine::TypeFlySpeed, "8");
    Me->m_ShadowSimple->SetEnabled(true);
    Me->WingFlight();
    Play(16);
    EXPECT_NEAR(Me->Position().y, 4, 0.1f);
    EXPECT_NEAR(Me->m_ShadowSimple->Centre().y, 0, 0.1f);
    ClipsUntilRest(Me);
    EXPECT_NEAR(Me->Position().y, 8, 0.1f);
}

TEST_F(States, AWayToTheOtherLayerIsFlownBetweenTakeOffAndLanding) {
    using Requests = std::vector<std::vector<uint8_t>>;
    constexpr float inTheAir = 1048576, onTheGround = 65536;
    engine::NavigationMesh::MakeFlat(std::vector(40, std::string(40, '9')), {0, 8, 0});
    Define(CTableDefine::TypeFlySpeed, "8");
    Scene->MapInfo->OptionsPk = MapInfo::SCENE_ATTRIB_IS_CAN_WALK | MapInfo::SCENE_ATTRIB_IS_CAN_FLY;
    ConnectTo(Server);
    engine::SceneObject::Create("CB_gen", &Me->Placement());
    Me->PlayerChangerEquip->SetChangeEquip(Swan);
    Play(5);
    auto answer = [&](uint8_t state, uint8_t layer, const Vector3& place) {
        Me->UpdateActor(NUPL_MOVEMODE, ::Message(layer), 1);
        Me->UpdateActor(NUPL_WING_FLYSTATE, ::Message(state, place.x, place.z), 9);
        Play(120);
    };

    Me->SetMovePath(Centre + Vector3(4, inTheAir, 0), nullptr);
    Play(30);
    EXPECT_TRUE(IsNear(Me->Position(), Centre, 0.1f));
    EXPECT_EQ(TakeSent(GMI_CTOS_LGS_VEHICLE_INFO), Requests{{1}});
    answer(1, 0x10, Centre);
    EXPECT_TRUE(IsNear(Me->Position(), Centre + Vector3(4, 8, 0), 0.3f));

    const Vector3 clearing = Centre + Vector3(4, 0, 4);
    Me->SetMovePath(clearing + Vector3(0, onTheGround, 0), nullptr);
    Play(60);
    EXPECT_TRUE(IsNear(Me->Position(), clearing + Vector3(0, 8, 0), 0.3f));
    EXPECT_EQ(TakeSent(GMI_CTOS_LGS_VEHICLE_INFO),
              Requests{::Message(uint8_t(2), Me->Position().x, Me->Position().z)->Buffer()});
    answer(2, 0x01, clearing);
    EXPECT_TRUE(IsNear(Me->Position(), clearing, 0.3f));
    EXPECT_TRUE(WalksTo(Me, Centre));
}

TEST_F(States, APlayerInTheAirHoversAsSoonAsHisWingsHaveLoaded) {
    Me->BaseAttribute()->PlayerWingFlyState = CPlayerWing::Flying;
    engine::SceneObject::Create("CB_gen", &Me->Placement());
    auto clip = [&] { return Me->AnimManager->MotionManager->GetCurrentClipName(); };
    EXPECT_EQ(clip(), "Idle");
    Me->PlayerChangerEquip->SetChangeEquip(Swan);
    Play(5);
    EXPECT_EQ(clip(), "Hover");
}

TEST_F(States, AFlightAlongALinePlaysItsClipsToTheLinesTimes) {
    const struct {
        FlyType Type;
        float Joined;
        Texts Clips;
    } cases[] = {
        {FlyType::FT_Wing, 0, {"Lift", "Sail", "Land", "Idle"}},
        {FlyType::FT_Wing, 1.5f, {"Sail", "Land", "Idle"}},
        {FlyType::FT_Basket, 0, {}},
    };
    auto flights = Scene->UserInfo()->PointFlyManager;
    auto flier = Animated(Cast::Player(Centre));
    flier->Host().GetOrAdd<SplineInterpolator>();
    EventDispatcher::AddEventListener<FlyLineIndex>(Events::FlyEvent::FlyEnd,
                                                    [](FlyLineIndex) { ADD_FAILURE() << "not the main player's"; });
    for (const auto& c : cases) {
        flights->Clear();
        flights->SetSplineRoot(flier, FlyLineIndex::FLI_1, 0);
        EXPECT_FALSE(flier->WorldState->GetBool(PropKey::Fly));

        AnnounceLine(c.Type);
        float start = App.Clock.Now();
        flights->SetSplineRoot(flier, FlyLineIndex::FLI_1, c.Joined);
        EXPECT_EQ(ClipsUntilRest(flier), c.Clips);
        EXPECT_NEAR(App.Clock.Now() - start, 3 - c.Joined, 0.25f);
        EXPECT_TRUE(IsNear(flier->Position(), Centre + Vector3(9, 0, 4), 0.3f));
        EXPECT_TRUE(WalksTo(flier, Centre));
    }
}

TEST_F(States, APlayerWhoAppearsInFlightWalksOnceHeHasLanded) {
    for (bool isAnnounced : {false, true}) {
        if (isAnnounced) AnnounceLine(FlyType::FT_Wing);
        auto role = std::make_shared<RoleAttribute>();
        role->IsFlying = 1, role->LineIndex = FlyLineIndex::FLI_1;
        auto flier = Enter<AgentPlayer>(role, BrObjType::CtPlayer, Centre);
        Play();
        EXPECT_EQ(flier->m_IsFixedPostionFly, isAnnounced);
        EXPECT_TRUE(PlayUntil([&] { return Stands(flier); }));
        EXPECT_TRUE(WalksTo(flier, Centre + Vector3(0, 0, 3)));
        EXPECT_EQ(role->IsFlying, !isAnnounced);
    }
}

TEST_F(States, AFlightThatBeginsWhileThePlayerLoadsEndsInTime) {
    AnnounceLine(FlyType::FT_Wing);
    auto flier = Animated(Cast::Player(Centre));
    flier->Host().GetOrAdd<SplineInterpolator>();
    auto flyBefore = [&](double seconds) {
        flier->LiveAt(App.Clock.PreciseFrameTime() - seconds);
        Scene->ClientReceiveUpDateCmd(::Message(flier->BaseAttribute()->CRID, uint8_t(NUCL_FLYSTATE), uint8_t(1),
                                                uint8_t(FlyLineIndex::FLI_1), uint8_t(0), 0));
    };
    float shown = App.Clock.Now();
    flyBefore(2);
    flier->LiveAt({});
    Play();
    EXPECT_TRUE(PlayUntil([&] { return Stands(flier); }));
    EXPECT_NEAR(App.Clock.Now() - shown, 1, 0.25f);
    EXPECT_TRUE(IsNear(flier->Position(), Centre + Vector3(9, 0, 4), 0.3f));

    flyBefore(5);
    flier->LiveAt(App.Clock.PreciseFrameTime() - 1);
    flier->SendTo({Centre, Centre, true});
    flier->LiveAt({});
    Play(30);
    EXPECT_TRUE(IsNear(flier->Position(), Centre, 0.2f)) << "where he has gone since he landed";
}

TEST_F(States, AShapeThatCannotFlyHoldsTheFlightForTheNextOne) {
    AnnounceLine(FlyType::FT_Wing);
    auto giant = Animated(Cast::Player(Centre));
    Scene->UserInfo()->PointFlyManager->SetSplineRoot(giant, FlyLineIndex::FLI_1, 0);
    Play(75);
    EXPECT_TRUE(giant->WorldState->GetBool(PropKey::Fly));
}

TEST_F(States, APlayerWhoIsPutSomewhereDuringAFlightStaysThere) {
    AnnounceLine(FlyType::FT_Wing);
    auto flier = Animated(Cast::Player(Centre));
    flier->Host().GetOrAdd<SplineInterpolator>();
    Scene->UserInfo()->PointFlyManager->SetSplineRoot(flier, FlyLineIndex::FLI_1, 0);
    Play(30);
    Scene->ClientReceiveUpDateCmd(
        ::Message(flier->BaseAttribute()->CRID, uint8_t(NUCL_SETPOS), Centre.x, Centre.z, uint8_t(0)));
    Play(30);
    EXPECT_TRUE(IsNear(flier->Position(), Centre, 0.1f));
}

TEST_F(States, TheMainPlayersBasketHangsOnHimFromStartToEnd) {
    auto root = engine::SceneObject::Create("ROOT", &Me->Placement());
    Me->Host().GetOrAdd<SplineInterpolator>();
    Me->RoleAttribute->FlyExlID = Kite;
    Texts told;
    for (const char* event : {Events::FlyEvent::FlyStart, Events::FlyEvent::FlyEnd})
        EventDispatcher::AddEventListener<FlyLineIndex>(event, [&told, event](FlyLineIndex) { told.push_back(event); });
    AnnounceLine(FlyType::FT_Basket);
    Scene->UserInfo()->PointFlyManager->SetSplineRoot(Me, FlyLineIndex::FLI_1, 0);
    Play(30);
    ASSERT_EQ(root->Placement().ChildCount(), 1);
    EXPECT_TRUE(IsNear(root->Placement().Child(0)->LocalRotation() * Vector3::Up, Vector3::Forward));
    EXPECT_EQ(told, Texts{"FlyEvent.FlyStart"});
    EXPECT_TRUE(PlayUntil([&] { return Stands(Me); }));
    EXPECT_EQ(told, (Texts{"FlyEvent.FlyStart", "FlyEvent.FlyEnd"}));
    EXPECT_EQ(InUse("Kite"), 0);
}

TEST_F(States, TheMainPlayerTravelsOnAfterAFlight) {
    const Vector3 goal = Centre + Vector3(9, 0, 10);
    Scene->SceneID = 3;
    Me->Host().GetOrAdd<SplineInterpolator>();
    AnnounceLine(FlyType::FT_Wing);
    Me->SetSeekTarget(3, goal);
    Play(3);
    Scene->UserInfo()->PointFlyManager->SetSplineRoot(Me, FlyLineIndex::FLI_1, 0);
    EXPECT_EQ(ClipsUntilRest(Me), (Texts{"Lift", "Sail", "Land", "Run", "Idle"}));
    EXPECT_TRUE(IsNear(Me->Position(), goal, 0.3f));
}

TEST(ProgressBars, AreBrokenOffWhenTheMainPlayerDoesSomethingElse) {
    PanelShell shell;
    Cast cast;
    engine::NavigationMesh::MakeFlat({"......", "......"});
    auto hero = cast.Hero({1, 0, 1}), other = cast.Player({1, 0, 1});
    shell.AddPanels({{ENUM_PANEL_COLLECTBARPANEL, "CollectBar"}, {ENUM_PANEL_USETASKITEMPANEL, "UseTaskItemPanel"}});
    RunScript("Module('CollectBar', 'InterruptBarFunc') Module('UseTaskItemPanel', 'InterruptBar')");
    for (int panel : {ENUM_PANEL_COLLECTBARPANEL, ENUM_PANEL_USETASKITEMPANEL}) shell.Create(panel);
    TakeCalls();
    other->SetMovePath({5, 0, 1}, nullptr);
    hero->WorldState->SetWsProperty(PropKey::TypeFlyPrepare, true);
    Cast::Play(1);
    EXPECT_EQ(TakeCalls(), "");
    hero->SetMovePath({5, 0, 1}, nullptr);
    Cast::Play(5);
    EXPECT_TRUE(TakeCalls().ends_with("CollectBar.InterruptBarFunc(TypeWalk) UseTaskItemPanel.InterruptBar()"));
}

TEST_F(States, ADestroyedActorGivesItsCommandsBack) {
    auto wolf = Animated(AddWolf({0, 0, 3}));
    auto command = CDynamicObjectActionManage::Create<CDynamicObjectActionMoveTo>();
    command->FinalPosition = Centre;
    wolf->AgentActionManager->ActionAdd(command);
    engine::DestroyNow(&wolf->Host());
    EXPECT_TRUE(command->IsUnused());
}
