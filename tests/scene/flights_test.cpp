#include "behaviour/point_fly_manager.h"
#include "core/time_manager.h"
#include "engine/rendering/render_settings.h"
#include "net/candgs_msg.h"
#include "scene/cameras/shown_cameras.h"
#include "scene/flights/spline_controller.h"
#include "scene/flights/transfer_door.h"
#include "tests/scene/field.h"
#include "tests/support/network.h"

namespace {

// Line 2: ten units north, then ten east, a second each.
struct Flights : Field {
    static constexpr Vector3 Bend{30, 0, 40}, Landing{40, 0, 40};

    Flights() {
        Door = engine::Instantiate(MakeTemplate(R"({"name": "Door", "components": [
            {"class": "BoxCollider", "IsTrigger": true, "Size": [4, 4, 4]},
            {"class": "CTransferDoor", "m_FlyRoot": "Door/Line", "m_FlyLineIndex": 2, "m_bAutoFly": true,
             "m_ListMovePathPoint": [{"TransformMovePoint": "Door/Line/A", "m_fMoveSpeed": 10},
                                     {"TransformMovePoint": "Door/Line/B", "m_fMoveSpeed": 10},
                                     {"TransformMovePoint": "Door/Line/C", "m_fMoveSpeed": 10}]}],
            "children": [{"name": "Line", "children": [{"name": "A", "position": [30, 0, 30]},
                {"name": "B", "position": [30, 0, 40]}, {"name": "C", "position": [40, 0, 40]}]}]})"))
                   ->Get<CTransferDoor>();
        Me->Host().GetOrAdd<SplineInterpolator>();
        Play();
    }
    // Begins a flight as the server's command does.
    void Fly(const Ref<Agent>& flier, float time = 0) {
        Scene->UserInfo()->PointFlyManager->SetSplineRoot(flier, 2, time);
    }
    bool HasControls() const {
        return Screen->Depth == 1 && Screen->Host().Get<engine::EventCamera>()->Enabled() && Stick->Host().Active();
    }
    static bool Reaches(const Ref<Agent>& flier, const Vector3& point) {
        return PlayUntil([&] { return Distance(flier->Position(), point) < 0.5f; });
    }

    Ref<CTransferDoor> Door;
};

TEST_F(Flights, FollowTheirSplineAndGiveTheControlsBack) {
    Rig->currentAngle = 60;
    // A panel covers the world.
    ShownCameras::Get().HideWorld(CameraUser::Panels);
    Fly(Me);
    EXPECT_TRUE(Reaches(Me, Bend));
    EXPECT_TRUE(!HasControls() && View->Host().Active());
    EXPECT_TRUE(Reaches(Me, Landing));
    Play(5);
    EXPECT_TRUE(HasControls() && !View->Host().Active());
    EXPECT_EQ(Rig->currentAngle, 35);
}

TEST_F(Flights, TellTheServerOfTheDoorAndOfTheLanding) {
    MessageServer server;
    Ioo::Manager()->Add<CTimeManager>();
    AddNetwork();
    Play();
    ConnectTo(server);
    // The next message's state, line and point.
    auto nextFlyMessage = [&] {
        while (true) {
            std::string body = server.ReadBody(GMI_CTOS_GS_RECEIVECOMMAND);
            if (body.starts_with(MessagePeer::Number(12, 2))) return body.substr(2);
        }
    };

    Door->OnTriggerEnter(*Me->Host().Get<engine::Collider>());
    EXPECT_EQ(nextFlyMessage(), "\1\2\1");
    Fly(Me);
    Play(75);
    EXPECT_EQ(nextFlyMessage(), "\2\2\1");
}

TEST_F(Flights, ThatCouldNeverEndAreRefusedWithOneMessage) {
    auto& path = *Door->GetSplineController()->m_ListMovePathPoint;
    const std::pair<const char*, std::function<void()>> faults[] = {
        {"Expected a speed above 0 at point 1", [&] { path[1].m_fMoveSpeed = 0; }},
        {"Invalid number of points", [&] { path.resize(1); }},
    };
    for (const auto& [message, spoil] : faults) {
        spoil();
        LogRecorder log;
        Fly(Me);
        Play(60);
        EXPECT_TRUE(HasControls() && !Me->WorldState->GetBool(PropKey::Fly)) << message;
        std::string_view part = message;
        EXPECT_EQ(std::ranges::count_if(log.Texts, [&](auto& text) { return text.find(part) != text.npos; }), 1);
    }
}

TEST_F(Flights, ThatLoopStartOverAndNeedNoSpeedAtTheirLastPoint) {
    auto line = Door->GetSplineController();
    line->m_ListMovePathPoint->back().m_fMoveSpeed = 0;
    auto controller = Me->Host().Get<SplineController>();
    controller->TakeLine(*line, Me);
    controller->WrapMode = eWrapMode::LOOP;
    controller->SetSplineInterp(0);
    controller->SetTransforms();
    for (const Vector3& point : {Landing, Middle, Bend}) EXPECT_TRUE(Reaches(Me, point));
    EXPECT_FALSE(HasControls());
}

TEST_F(Flights, InABasketShowItsEffectOnTheWay) {
    Door->m_FlyType = FlyType::FT_Basket;
    Door->m_FlyEffect = SceneObject::Create("Basket");
    Door->m_FlyEffect->SetActive(false);
    Me->Host().Get<SplineController>()->TakeLine(*Door->GetSplineController(), Me);
    Me->Host().Get<SplineController>()->SetSplineInterp(0);
    Me->WorldState->SetWsProperty(PropKey::Fly, true);
    EXPECT_TRUE(Reaches(Me, Bend));
    Door->OnFlyEnd(FlyLineIndex::FLI_3);
    EXPECT_TRUE(Door->m_FlyEffect->Active());
    Play(40);
    EXPECT_FALSE(Door->m_FlyEffect->Active());
}

TEST_F(Flights, ThatADoorHasBoundTurnTheCameraByTheirPoints) {
    Door->GetSplineController()->m_ListMovePathPoint->front().m_VecCameraAngle2Direction = {65, 300};
    Door->OnTriggerEnter(*Me->Host().Get<engine::Collider>());
    Me->Host().Get<SplineInterpolator>()->CurAgent = Me;
    Me->Host().Get<SplineController>()->SetTransforms();
    Play(15);
    EXPECT_NEAR(Rig->currentAngle, 50, 0.1);
    EXPECT_NEAR(Rig->currentDirection, 330, 0.1) << "from 360 down to 300";
}

TEST_F(Flights, ArePreviewedThroughTheirPoints) {
    auto controller = Me->Host().Get<SplineController>();
    controller->TakeLine(*Door->GetSplineController(), nullptr);
    controller->Duration = 4;
    auto pieces = controller->Preview();
    ASSERT_EQ(pieces.size(), 100u);
    EXPECT_TRUE(pieces[0].From == Middle && pieces[24].To == Bend && pieces[49].To == Landing);
    EXPECT_TRUE(pieces[24].Color.r > 0 && pieces[50].Color.r == 0);
}

TEST_F(Flights, EndAtTheirLastPointHoweverLongTheFramesAre) {
    auto line = Door->GetSplineController();
    auto controller = Me->Host().Get<SplineController>();
    for (bool isClosed : {false, true}) {
        line->m_AutoClose = isClosed;
        controller->TakeLine(*line, Me);
        controller->SetSplineInterp(0);
        controller->SetTransforms();
        while (!HasControls()) App.Step(1, 0.3f);
        EXPECT_LT(Distance(Me->Position(), Landing), 0.01f) << isClosed;
    }
}

TEST_F(Flights, GiveEverythingBackHoweverTheyEnd) {
    const std::pair<const char*, std::function<void()>> ends[] = {
        {"switched off", [&] { Me->Host().Get<SplineInterpolator>()->SetEnabled(false); }},
        {"cleared", [&] { Me->Host().Get<SplineController>()->Clear(); }},
        {"destroyed", [&] { engine::DestroyNow(&Me->Host()); }},
    };
    auto& settings = engine::Single<engine::RenderSettings>();
    auto controller = Me->Host().Get<SplineController>();
    for (const auto& [name, end] : ends) {
        auto line = Door->GetSplineController();
        line->m_IsUseFog = true;
        controller->TakeLine(*line, Me);
        controller->SetSplineInterp();
        controller->SetSplineInterp(0);
        EXPECT_EQ(controller->SetTransforms(), 2);
        Play(5);
        EXPECT_TRUE(!HasControls() && settings.FogEnd == 55) << name;
        end();
        EXPECT_TRUE(HasControls() && settings.FogEnd == 300) << name;
    }
}

TEST_F(Flights, OfOtherPlayersMoveThemEveryTimeAndLeaveTheScreenAlone) {
    auto other = Player(Middle);
    other->Host().GetOrAdd<SplineInterpolator>();
    for (int flight = 0; flight < 2; ++flight) {
        Fly(other);
        EXPECT_TRUE(Reaches(other, Bend)) << flight;
        EXPECT_TRUE(HasControls());
        EXPECT_TRUE(Reaches(other, Landing)) << flight;
        Play(60);
    }
}

TEST_F(Flights, GoOnWhileTheirFlierIsHidden) {
    auto other = Player(Middle);
    other->Host().GetOrAdd<SplineInterpolator>();
    for (const Ref<Agent>& flier : {Ref<Agent>(Me), Ref<Agent>(other)}) {
        Fly(flier);
        EXPECT_TRUE(Reaches(flier, Bend));
        flier->Host().SetActive(false);
        Play(15);
        EXPECT_TRUE(HasControls());
        flier->Host().SetActive(true);
        Play(5);
        EXPECT_GT(flier->Position().x, 34);
        EXPECT_EQ(HasControls(), flier != Me);
        EXPECT_TRUE(Reaches(flier, Landing));
        Play(60);
        EXPECT_TRUE(HasControls());
    }
}

TEST_F(Flights, AreJoinedOnTheirWay) {
    Fly(Me, 1.5f);
    EXPECT_TRUE(PlayUntil([&] { return Distance(Me->Position(), Middle) > 0.5f; }));
    EXPECT_GT(Me->Position().x, 34);
}

TEST_F(Flights, AreOfferedByTheirDoorWhichEndsTheWalkIntoIt) {
    for (auto [height, beyond, ends] : {std::tuple(0, 1.1f, false), {0, 0.9f, true}, {12, 0.9f, true}}) {
        Door->Placement().SetPosition({0, float(height), 0});
        Me->TargetSceneId = SceneId;
        Me->TargetPos = {2 + beyond, 0, 0};
        Door->OnTriggerEnter(*Me->Host().Get<engine::Collider>());
        EXPECT_EQ(Me->TargetSceneId == 0, ends);
    }
    auto controller = Me->Host().Get<SplineController>();
    EXPECT_EQ(controller->m_ListMovePathPoint, Door->GetSplineController()->m_ListMovePathPoint);
    EXPECT_EQ(controller->EndTransform, Door->Placement().Find("Line/C"));
    EXPECT_TRUE(HasControls()) << "the flight waits for the server";
}

TEST_F(Flights, CrossOneNodeAFrameAndNeverGoNowhere) {
    auto run = Me->Host().Get<SplineInterpolator>();
    run->AddPoint({}, {}, 0, {0, 1});
    EXPECT_THROW(run->StartInterpolation(nullptr, false, eWrapMode::ONCE), std::runtime_error);

    run->Reset();
    run->CurAgent = Me;
    for (auto [x, time] : {std::pair(20.0f, 0.0f), {21.0f, 0.01f}, {22.0f, 0.01f}, {23.0f, 0.02f}})
        run->AddPoint({x, 0, 20}, {}, time, {0, 1});
    int ends = 0;
    run->StartInterpolation([&](const Ref<CameraController>&) { ++ends; }, false, eWrapMode::ONCE);
    for (float x : {21.0f, 22.0f, 23.0f}) {
        run->Update();
        EXPECT_EQ(Me->Position(), Vector3(x, 0, 20));
    }
    run->Update();
    EXPECT_EQ(ends, 1);
}

TEST(FlightPoint, TurnsCameraAndFlierTheShorterWay) {
    FlightPoint point;
    point.m_VecCameraAngleFrom = {0, 350};
    point.m_VecCameraAngle2Direction = {0, 10};
    point.UdpateStartAngle();
    EXPECT_EQ(point.m_VecCameraAngleFrom.y, -10);

    for (auto [from, to, turn] : {std::tuple(350.0f, 10.0f, 20.0f), {10.0f, 350.0f, -20.0f}, {10.0f, 100.0f, 90.0f}}) {
        point.VecPlayerStartAngle.y = from;
        point.VecPlayerTargetAngle.y = to;
        point.UpdateAngle();
        EXPECT_EQ(point.VecPlayerTargetAngle.y - point.VecPlayerStartAngle.y, turn);
    }
}

}  // namespace
