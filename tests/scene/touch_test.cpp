#include "behaviour/planner/world_state.h"
#include "core/event_dispatcher.h"
#include "features/player_setting_manager.h"
#include "models/player_ride.h"
#include "models/player_wing.h"
#include "tables/find.h"
#include "tables/records/shapeshifting_info.h"
#include "tests/scene/field.h"

namespace {

using Touches = Field;

TEST_F(Touches, TurnTheCameraWithinItsLimitsAndWalkNobody) {
    Down(0, {900, 500});
    Move(0, {1000, 450});
    EXPECT_NEAR(Rig->currentDirection, 20, 1e-3);
    EXPECT_NEAR(Rig->currentAngle, 45, 1e-3);
    Move(0, {1000, 20});
    EXPECT_EQ(Rig->currentAngle, 85);

    Move(0, {1050, 20});
    Up(0);
    Play(20);
    float rested = Rig->currentDirection;
    EXPECT_NEAR(rested, 30 + 14, 0.1) << "it turns on for half a second, ever slower";
    Play(5);
    EXPECT_EQ(Rig->currentDirection, rested);
    EXPECT_LT(Distance(Me->Position(), Middle), 0.2f);
}

TEST_F(Touches, AreADragOnceTheyHaveGoneFarHoweverSlowlyOrQuickly) {
    Define(1160, "10");
    Me->TouchInput->Init(Me, Row<CSceneCamera>(1));
    // Several steps take a frame each. A single one falls into the frame of the touch.
    auto walksAfter = [&](std::vector<float> steps) {
        Vector2 place = OnScreen(Me->Position() + Vector3(4, 0, 3));
        Vector3 start = Me->Position();
        Fingers.TouchDown(0, place);
        for (float step : steps) Fingers.TouchMove(0, place += Vector2(step, 0)), steps.size() > 1 ? Play() : void();
        Up(0);
        Play(60);
        return Distance(Me->Position(), start) > 1;
    };
    EXPECT_TRUE(walksAfter({2, -2, 4, -4, 4, -4, 4, -4})) << "no hand keeps quite still";
    EXPECT_FALSE(walksAfter(std::vector<float>(30, 1)));
    float before = Rig->currentDirection;
    EXPECT_FALSE(walksAfter({100})) << "all within a frame";
    EXPECT_GT(Rig->currentDirection, before + 19);
}

TEST_F(Touches, TurnTheCameraOnlyWhileTheyMoveIt) {
    Down(0, {900, 500});
    Move(0, {1000, 500});
    Up(0);
    Play(30);
    float rested = Rig->currentDirection;
    Tap({900, 900});
    Play(30);
    EXPECT_EQ(Rig->currentDirection, rested);

    Down(0, {900, 500});
    Down(1, {1500, 500});
    Up(0);
    Move(1, {1510, 500});
    Move(1, {1520, 500});
    EXPECT_NEAR(Rig->currentDirection, rested + 2, 1e-3) << "the other finger was elsewhere";
}

TEST_F(Touches, LeaveThePitchAloneInTheFlatView) {
    Scene->UserInfo()->PlayerSettingManager->CameraType = 2;
    Play(20);
    Down(0, {900, 500});
    Move(0, {1000, 300});
    EXPECT_NEAR(Rig->currentDirection, 20, 1e-3);
    EXPECT_EQ(Rig->currentAngle, 35);
}

TEST_F(Touches, ZoomByOneStepAFrameWithinTheLimits) {
    Down(0, {900, 500});
    Down(1, {1000, 500});
    float x = 1000;
    auto spread = [&](float pixels, int frames) {
        while (frames-- > 0) Move(1, {x += pixels, 500});
        return Rig->currentDistance;
    };
    EXPECT_EQ(spread(20, 1), 10) << "the first frame only notes the fingers";
    EXPECT_EQ(spread(2, 1), 10) << "within the dead zone";
    EXPECT_EQ(spread(4, 1), 9.5f);
    EXPECT_EQ(spread(20, 30), 3);
    EXPECT_EQ(spread(-20, 30), 12);

    Up(1);
    Move(0, {700, 500});
    Up(0);
    Play(10);
    EXPECT_EQ(Rig->currentDirection, 0) << "the finger that is left neither turns nor taps";
    EXPECT_LT(Distance(Me->Position(), Middle), 0.2f);
}

TEST_F(Touches, WalkThePlayerToTheTappedGround) {
    Vector3 goal = Middle + Vector3(4, 0, 3);
    Tap(OnScreen(goal));
    EXPECT_TRUE(PlayUntil([&] { return Distance(Me->Position(), goal) < 0.6f; }));
    EXPECT_FALSE(Scene->UserInfo()->AutoSeekEffectIsOn());
}

TEST_F(Touches, ThatBeganInAnotherSceneOrShapeNeverWalkThePlayer) {
    Down(0, {900, 500});
    Me->TouchInput->Init(Me, Row<CSceneCamera>(1));
    Up(0);
    Play(30);
    EXPECT_LT(Distance(Me->Position(), Middle), 0.2f);
}

TEST_F(Touches, MarkTheTappedGround) {
    AddGlow(CTableDefine::TypeSelecTargetEffect);
    Me->TouchInput->Init(Me, nullptr);
    Play();
    Tap(OnScreen({34, 0, 33}));
    ASSERT_TRUE(PlayUntil([] { return bool(Glow()); }));
    Play(3);
    EXPECT_LT(Distance(Glow()->Placement().Position(), Vector3(33.8f, 0.2f, 32.8f)), 0.15f);
}

TEST_F(Touches, SelectTheRiderOfAMountUnlessItIsThePlayersOwn) {
    Vector3 place = Middle + Vector3(3, 1, 0);
    auto mount = AddBox(place, Vector3::One, "Player")->Add<CPlayerRide>();
    Ref<Agent> other = Player(Middle + Vector3(-5, 0, 0));
    for (auto [rider, selected] : {std::pair<Ref<Agent>, Ref<Agent>>(Me, nullptr), {other, other}}) {
        mount->Agent = rider;
        Tap(OnScreen(place));
        EXPECT_EQ(Scene->CurrentSelectAgent, selected);
    }
}

TEST_F(Touches, WalkThePlayerToAnNpcThatCanBeTalkedTo) {
    auto npc = Monster(Middle + Vector3(6, 0, 4), BrObjType::CtNpc);
    AddBody(npc, "Monster");
    npc->MonsterAttribute->MonsterType = ENUM_NPC_TYPE_PHONE::NPC_TYPE_NO_INTERACTIVE_PHONE;
    Tap(OnScreen(npc->Position() + Vector3::Up));
    EXPECT_FALSE(Scene->CurrentSelectAgent);

    npc->MonsterAttribute->MonsterType = ENUM_NPC_TYPE_PHONE::NPC_TYPE_NPC_PHONE;
    Me->SetSeekTarget(SceneId, Middle);
    Play(30);
    Tap(OnScreen(npc->Position() + Vector3::Up));
    EXPECT_EQ(Scene->CurrentSelectAgent, npc);
    Play(90);
    EXPECT_LT(Distance(Me->Position(), npc->Position()), 1);
}

TEST_F(Touches, SteerThePlayerAsTheCameraSeesItWhileAnotherFingerTurnsIt) {
    Rig->currentDirection = 90;
    Down(0, StickPlace);
    EXPECT_EQ(Stick->GetMovementDir(), Vector3::Zero);
    Move(0, StickPlace + Vector2(0, 200));
    EXPECT_NEAR(Stick->cursor->LocalPosition().y, 80, 0.1);
    EXPECT_LT(Distance(Stick->GetMovementDir(), Vector3::Right), 1e-3f);
    EXPECT_TRUE(PlayUntil([&] { return Me->Position().x > Middle.x + 3; }));
    EXPECT_EQ(Rig->currentDirection, 90);

    Down(1, {1200, 600});
    Move(1, {1300, 600});
    EXPECT_NEAR(Rig->currentDirection, 110, 1e-3);
    EXPECT_LT(Distance(Stick->GetMovementDir(), engine::Quaternion::Euler(0, 110, 0) * Vector3::Forward), 1e-3f)
        << "though its own finger rests";
    App.Pause(true);
    EXPECT_EQ(Stick->GetMovementDir(), Vector3::Zero);
}

TEST_F(Touches, SteerAfterATakeOffAlsoIfTheyWentDownMeanwhile) {
    Me->PlayerWingOpen = SceneObject::Create("Wings", &Me->Placement())->Add<CPlayerWing>();
    Me->PlayerWingOpen->Init(Me);
    Me->WorldState->SetWsProperty(PropKey::AttackEnd, true);
    ASSERT_FALSE(Me->PlayerWingOpen->IsMovement());
    Down(0, StickPlace);
    Move(0, StickPlace + Vector2(0, 200));
    Me->WorldState->SetWsProperty(PropKey::AttackEnd, false);
    Play();
    EXPECT_LT(Distance(Stick->GetMovementDir(), Vector3::Forward), 1e-3f);
}

TEST_F(Touches, GoOnTurningTheCameraWhenTheJoystickIsLetGoFirst) {
    for (int first : {0, 1}) {
        float before = Rig->currentDirection;
        Down(first, first == 0 ? StickPlace : Vector2(1200, 600));
        Down(1 - first, first == 1 ? StickPlace : Vector2(1200, 600));
        Move(0, StickPlace + Vector2(0, 200));
        Up(0);
        Move(1, {1300, 600});
        EXPECT_NEAR(Rig->currentDirection, before + 20, 1e-3);
        Up(1);
        Play(20);
    }

    Down(0, StickPlace);
    Move(0, StickPlace + Vector2(0, 200));
    Down(1, {1200, 600});
    Move(1, {1300, 600});
    Up(1);
    Play(30);
    float rested = Rig->currentDirection;
    Up(0);
    Play(20);
    EXPECT_EQ(Rig->currentDirection, rested);

    // The joystick is held still.
    Down(0, StickPlace);
    Down(1, {1200, 600});
    Fingers.TouchMove(1, {1300, 600});
    Up(1);
    Up(0);
    Play(20);
    EXPECT_EQ(Rig->currentDirection, rested);
}

TEST_F(Touches, LeaveTheWheelToZoom) {
    auto turn = [&](float turns) {
        float before = Rig->currentDistance;
        Fingers.TurnWheel(turns);
        Play(10);
        return Rig->currentDistance - before;
    };
    Fingers.MouseMove(StickPlace);
    Play();
    EXPECT_EQ(turn(1), 0) << "a widget may take it";
    Fingers.MouseMove({1200, 600});
    Play();
    EXPECT_EQ(turn(1), -1.5f);
    Fingers.StandInDown(10, StickPlace);
    Play();
    Fingers.TouchMove(10, StickPlace + Vector2(0, 200));
    Play();
    EXPECT_EQ(turn(1), -1.5f);
    Fingers.MouseButton(true, {1200, 600});
    Play();
    EXPECT_NEAR(turn(-1), 1.5f, 1e-3);
    EXPECT_LT(turn(1000), -3);
    EXPECT_EQ(turn(-1000), 4.5f);
    EXPECT_EQ(Rig->currentDirection, 0);

    AddRow(CShapeshiftingInfo{.Id = 3, .isSelfView = 1, .cameraDistance = 5, .cameraAngle = 35});
    Me->BaseAttribute()->ChangeID = 3;
    Me->TouchInput->Init(Me, nullptr);
    EXPECT_EQ(turn(-1), 0) << "with a view of its own";
}

TEST_F(Touches, ThatSteerTakeOverAPathAtOnce) {
    Me->SetMovePath(Middle - Vector3(20, 0, 0), nullptr);
    for (float x : {22.0f, 23.0f, 24.0f, 25.0f, 26.0f}) Me->SeekPaths.emplace_back(Middle.x - x, 0, Middle.z);
    Play(5);
    Rig->currentDirection = 90;
    Down(0, StickPlace);
    Move(0, StickPlace + Vector2(0, 200));
    float turned = Me->Position().x;
    Play(4);
    EXPECT_GT(Me->Position().x, turned + 0.4f);
}

TEST_F(Touches, ThatBeganOnAWidgetNeverWalkThePlayerWhenTheyLift) {
    Down(0, StickPlace);
    Move(0, {1400, 800});
    Up(0);
    Play(10);
    Vector3 stopped = Me->Position();
    Play(30);
    EXPECT_LT(Distance(Me->Position(), stopped), 0.01f);
    EXPECT_LT(Distance(stopped, Middle), 1);
}

TEST_F(Touches, WalkThePlayerBesideTheWindowOfAListButNotThroughAClearCover) {
    Vector2 place = OnScreen(Middle + Vector3(4, 0, 3));
    auto list = engine::SceneObject::Create("List", &Root->Placement())->Add<engine::Panel>();
    auto cell = AddWidget<engine::Sprite>(&list->Host(), place - Vector2(960, 540), 200);
    cell->Host().Add<engine::BoxCollider>()->SetSize({200, 200, 1});
    const struct {
        float alpha;
        engine::Clipping clipping;
        bool walks;
    } cases[] = {
        {1, engine::Clipping::None, false}, {0, engine::Clipping::None, false}, {1, engine::Clipping::Hard, true}};
    list->SetBaseRegion({0, 0, 10, 10});
    for (const auto& c : cases) {
        cell->SetAlpha(c.alpha);
        list->SetClipping(c.clipping);
        Tap(place);
        Play(30);
        EXPECT_EQ(Distance(Me->Position(), Middle) > 1, c.walks) << "case " << &c - cases;
    }
}

TEST_F(Touches, LeadNoBodyThatThePlayerHasLeft) {
    Scene->UserInfo()->ClearMainPlayer();
    Tap(OnScreen(Middle + Vector3(4, 0, 3)));
    Play(30);
    EXPECT_LT(Distance(Me->Position(), Middle), 0.2f);
}

TEST_F(Touches, SelectTheCharacterInFrontOfTheGround) {
    auto monster = Monster(Middle + Vector3(3, 0, 2));
    monster->MonsterAttribute->MonsterType = ENUM_NPC_TYPE_PHONE::NPC_TYPE_MONST_PHONE;
    AddBody(monster, "Monster");
    Tap(OnScreen(monster->Position() + Vector3::Up));
    EXPECT_EQ(Scene->CurrentSelectAgent, monster);
    EXPECT_FALSE(Scene->AutoSelectTarget);
    Play(10);
    EXPECT_LT(Distance(Me->Position(), Middle), 0.2f);
}

TEST_F(Touches, PickTheMonsterOutOfACrowdWithoutAsking) {
    auto other = Player(Middle + Vector3(3, 0, 0));
    other->BaseAttribute()->Name = "Ann";
    auto monster = Monster(Middle + Vector3(3, 0, 1));
    monster->MonsterAttribute->MonsterType = ENUM_NPC_TYPE_PHONE::NPC_TYPE_MONST_PHONE;
    for (CampType camp : {CampType::CT_Opposed_N, CampType::CT_Allied_P}) {
        monster->MonsterAttribute->Camp = camp;
        Scene->OnSetSelectAgentTarget(nullptr, false);
        Me->TouchInput->OnMouseClickEvent({&other->Host(), &monster->Host()});
        EXPECT_EQ(Scene->CurrentSelectAgent, monster);
    }
}

TEST_F(Touches, OfferSeveralFriendsToTheScriptsWhichChooseOnce) {
    Me->TouchInput->Init(Me, nullptr);
    Play();
    for (const char* name : {"Zoe", "Ann"}) {
        auto other = Player(Middle + Vector3(3, 0, 0));
        other->Host().Name = other->BaseAttribute()->Name = name;
        AddBody(other, "Player");
    }
    RunScript("SelectAgentPanel = {Show = function(list) offered = list end}");
    Tap(OnScreen(Middle + Vector3(3, 1, 0)));
    EXPECT_FALSE(Scene->CurrentSelectAgent);
    EXPECT_EQ(RunScript("return offered.Count"), "2");

    RunScript("LuaEventDispatcher.TriggerEvent('SelectAgentPanel.SelectAgent', {offered[0]})");
    ASSERT_TRUE(Scene->CurrentSelectAgent);
    EXPECT_EQ(Scene->CurrentSelectAgent->Name(), "Ann");
    EXPECT_EQ((*EventDispatcher::TheRouter().TryGet("SelectAgentPanel.SelectAgent"))->Count(), 1u);
}

}  // namespace
