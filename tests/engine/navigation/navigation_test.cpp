#include "engine/navigation/navigation.h"

#include <gtest/gtest.h>

#include <ctime>

#include "engine/navigation/navigation_agent.h"
#include "engine/physics/physics.h"
#include "tests/support/ground.h"
#include "tests/support/log_recorder.h"

namespace engine {
namespace {

class NavigationTest : public ::testing::Test {
 protected:
    Ref<NavigationAgent> PlaceAgent(const Vector3& position) {
        Ref<SceneObject> object = SceneObject::Create("agent");
        object->Placement().SetPosition(position);
        return object->Add<NavigationAgent>();
    }
    void Link(const Vector3& from, const Vector3& to, bool bothWays) {
        Ref<SceneObject> start = SceneObject::Create("link"), end = SceneObject::Create("end");
        start->Placement().SetPosition(from);
        end->Placement().SetPosition(to);
        Ref<NavigationLink> link = start->Add<NavigationLink>();
        link->End = &end->Placement();
        link->BothWays = bothWays;
    }
    App m_App;
    Navigation& m_Navigation = Single<Navigation>();
};

TEST_F(NavigationTest, MeasuresTheMeshCollidersOfAScene) {
    m_Navigation.SetAreas({"Walkable", "Not Walkable", "Jump", "Fly"});
    Ref<SceneObject> root = SceneObject::Create("scene"), ground = SceneObject::Create("ground", &root->Placement()),
                     sky = SceneObject::Create("sky", &root->Placement());
    root->SetActive(false);
    ground->Add<MeshCollider>()->SetSource(Square(10));
    sky->Add<MeshCollider>()->SetSource(Square(10));
    sky->Placement().SetLocalPosition({0, 20, 0});
    sky->Add<NavigationArea>()->Area = m_Navigation.AreaNumber("Fly");
    root->Add<NavigationMesh>();
    EXPECT_EQ(m_Navigation.Sample({1, 0, 1}, 1), std::nullopt);
    root->SetActive(true);

    int fly = m_Navigation.MaskOf(m_Navigation.AreaNumber("Fly"));
    int unknown = m_Navigation.MaskOf(m_Navigation.AreaNumber("?"));
    const struct {
        Vector3 point;
        float distance;
        int areas;
        std::optional<Vector3> found;
    } cases[] = {
        {{1, 0.4f, 1}, 0.5f, ~fly, Vector3(1, 0, 1)},  {{1, 0.6f, 1}, 0.5f, ~fly, std::nullopt},
        {{5.4f, 0.4f, 1}, 0.5f, ~fly, std::nullopt},   {{1, 0.4f, 1}, 0.5f, fly, std::nullopt},
        {{1, 19.8f, 1}, 0.5f, fly, Vector3(1, 20, 1)}, {{1, 0, 1}, 0.5f, ~unknown, Vector3(1, 0, 1)},
        {{1, 0, 1}, 0.5f, unknown, std::nullopt},
    };
    for (const auto& c : cases) {
        std::optional<Vector3> found = m_Navigation.Sample(c.point, c.distance, c.areas);
        ASSERT_EQ(found.has_value(), c.found.has_value()) << c.point.x << " " << c.point.y;
        EXPECT_LT(Distance(found.value_or(Vector3()), c.found.value_or(Vector3())), 0.001f);
    }

    DestroyNow(root);
    EXPECT_EQ(m_Navigation.Sample({1, 0, 1}, 1), std::nullopt);
    m_Navigation.SampleInstead = [](const Vector3& point, int) { return point + Vector3::Up; };
    EXPECT_EQ(m_Navigation.Sample({1, 0, 1}, 1), Vector3(1, 1, 1));
}

TEST(WideGround, IsNotMeasuredToTheEndForARunThatEnds) {
    auto workFor = [](bool isWanted) {
        // The processor's time, of all threads: on a busy machine the clock on the wall tells nothing.
        std::clock_t begin = std::clock();
        {
            App app;
            Ref<SceneObject> ground = SceneObject::Create("ground");
            ground->SetActive(false);
            ground->Add<MeshCollider>()->SetSource(Square(250));
            ground->Add<NavigationMesh>()->Measure();
            ground->SetActive(isWanted);
        }
        return std::clock() - begin;
    };
    EXPECT_LT(workFor(false), workFor(true) / 2);
}

TEST_F(NavigationTest, AForgottenColliderLeavesTheSceneItsGround) {
    LogRecorder errors(LogKind::Error);
    Ref<SceneObject> root = SceneObject::Create("scene");
    for (float x : {0.0f, 2e6f}) {
        Ref<SceneObject> ground = SceneObject::Create("ground", &root->Placement());
        ground->Placement().SetPosition({x, 0, 0});
        ground->Add<MeshCollider>()->SetSource(Square(10));
    }
    root->Add<NavigationMesh>();
    EXPECT_TRUE(m_Navigation.Sample({1, 0, 1}, 0.1f));
    EXPECT_EQ(errors.Texts.size(), 1u);
}

// Every other step is a hair too low, or begins a hair too early.
TEST_F(NavigationTest, StairsNeedNotBeExact) {
    constexpr float hair = 5e-6f;
    for (auto [lower, earlier] : {std::pair(hair, 0.0f), {0.0f, hair}}) {
        Ref<Mesh> stairs = new Mesh;
        for (uint32_t step = 0; step < 6; ++step) {
            float height = 0.5f * float(step), odd = float(step % 2);
            float y = height - odd * lower, z = height - odd * earlier;
            stairs->Vertices.insert(stairs->Vertices.end(), {{0, y, z}, {0, y, z + 0.5f}, {2, y, z + 0.5f}, {2, y, z}});
            uint32_t first = step * 4;
            stairs->SubMeshes.push_back({first, first + 1, first + 2, first, first + 2, first + 3});
        }
        Ref<SceneObject> ground = SceneObject::Create("stairs");
        ground->SetActive(false);
        ground->Add<MeshCollider>()->SetSource(stairs);
        ground->Add<NavigationMesh>()->CellSize = 0.5f;
        ground->SetActive(true);
        EXPECT_FALSE(m_Navigation.FindPath({1, 0, 0.25f}, {1, 2.5f, 2.75f}).empty()) << lower << ", " << earlier;
        DestroyNow(ground);
    }
}

TEST_F(NavigationTest, MirroredGroundCanBeWalkedOn) {
    Ref<SceneObject> ground = SceneObject::Create("ground");
    ground->Placement().SetLocalScale({-1, 1, 1});
    ground->Add<MeshCollider>()->SetSource(Square(10));
    ground->Add<NavigationMesh>();
    EXPECT_TRUE(m_Navigation.Sample({1, 0, 1}, 0.1f));
}

TEST_F(NavigationTest, FlatGroundStopsRaysToo) {
    m_App.SetLayers({"Default", "NavMesh"});
    NavigationMesh::MakeFlat({"..", ".."}, {10, 3, 10}, 2);
    auto hit = Single<Physics>().Raycast({{13.9f, 50, 10.1f}, Vector3::Down}, 100, 1 << 1);
    ASSERT_TRUE(hit);
    EXPECT_EQ(m_Navigation.Sample(hit->Point, 0.1f), hit->Point);
}

TEST_F(NavigationTest, LinksLeadFromMeshToMesh) {
    for (float x : {0.0f, 100.0f, 200.0f}) NavigationMesh::MakeFlat({"....", "...."}, {x, 0, 0});
    const Vector3 first{0.5f, 0, 0.5f}, second{100.5f, 0, 0.5f}, third{200.5f, 0, 0.5f};
    Link({3.5f, 0, 0.5f}, second, true);
    Link({103.5f, 0, 0.5f}, third, false);

    EXPECT_TRUE(m_Navigation.FindPath(first, third).empty());
    const std::vector<Vector3> way{first, {3.5f, 0, 0.5f}, second, {103.5f, 0, 0.5f}, third, {201, 0, 1}};
    EXPECT_EQ(m_Navigation.FindPathThroughLinks(first, {201, 0, 1}), way);
    EXPECT_TRUE(m_Navigation.FindPathThroughLinks(third, first).empty());
    EXPECT_EQ(m_Navigation.FindPathThroughLinks({103, 0, 1}, first).size(), 4u);

    Ref<NavigationAgent> agent = PlaceAgent(first);
    for (const Vector3& corner : way) {
        EXPECT_TRUE(agent->SetDestination(corner)) << corner.x;
        m_App.Step(60);
        EXPECT_EQ(agent->Placement().Position(), corner);
    }
}

TEST_F(NavigationTest, ALinkLeadsOntoAPlatformRightAbove) {
    NavigationMesh::MakeFlat({"....", "...."});
    NavigationMesh::MakeFlat({"....", "...."}, {0, 3, 0});
    const Vector3 below{0.5f, 0, 0.5f}, above{1, 3, 1};
    EXPECT_TRUE(m_Navigation.FindPathThroughLinks(below, above).empty());
    Link({3.5f, 0, 0.5f}, {3.5f, 3, 0.5f}, true);
    EXPECT_EQ(m_Navigation.FindPathThroughLinks(below, above).size(), 4u);
    Ref<NavigationAgent> agent = PlaceAgent({3.5f, 0, 0.5f});
    EXPECT_TRUE(agent->SetDestination({3.5f, 3, 0.5f}));
    EXPECT_EQ(agent->Placement().Position(), Vector3(3.5f, 3, 0.5f));
}

TEST_F(NavigationTest, AgentsWalkToTheirDestination) {
    NavigationMesh::MakeFlat({"..........", "..........", "#########.", ".........."});
    Ref<NavigationAgent> agent = PlaceAgent({0.5f, 0.7f, 1.5f});
    EXPECT_EQ(agent->Placement().Position(), Vector3(0.5f, 0, 1.5f));
    agent->Speed = 5;
    agent->Acceleration = 10000;
    agent->AngularSpeed = 360;
    agent->BaseOffset = 0.25f;
    agent->AutoBraking = false;
    ASSERT_TRUE(agent->SetDestination({0.5f, 0, 3.5f}));
    EXPECT_NEAR(agent->RemainingDistance(), 18.0f, 0.2f);

    m_App.Step(0.5f);
    EXPECT_NEAR(agent->RemainingDistance(), 15.5f, 0.2f);
    EXPECT_NEAR(agent->Placement().Position().y, 0.25f, 1e-5f);
    EXPECT_NEAR(agent->Placement().EulerAngles().y, 87, 2);
    agent->StoppingDistance = 1;
    m_App.Step(5.0f);
    EXPECT_LE(agent->RemainingDistance(), 1);
    EXPECT_GT(agent->RemainingDistance(), 0.85f);
    agent->StoppingDistance = 0;
    m_App.Step(1.0f);
    EXPECT_EQ(agent->RemainingDistance(), 0);
    EXPECT_EQ(agent->Placement().Position(), Vector3(0.5f, 0.25f, 3.5f));
}

TEST_F(NavigationTest, AgentsAdvanceEvenlyFromFrameToFrame) {
    NavigationMesh::MakeFlat({"..........", ".........."});
    Ref<NavigationAgent> agent = PlaceAgent({0.5f, 0, 1});
    agent->Speed = 6;
    agent->Acceleration = 10000;
    ASSERT_TRUE(agent->SetDestination({9.5f, 0, 1}));
    for (int frame = 1; frame <= 30; ++frame) {
        m_App.Step();
        EXPECT_NEAR(agent->Placement().Position().x, 0.5f + 0.2f * float(frame), 0.001f);
    }
}

TEST_F(NavigationTest, AgentsFindAnotherWayWhenAnAreaCloses) {
    NavigationMesh::MakeFlat({"....3....", "....#....", ".........", "########.", "........."});
    Ref<NavigationAgent> agent = PlaceAgent({0.5f, 0, 0.5f});
    ASSERT_TRUE(agent->SetDestination({8.5f, 0, 0.5f}));
    EXPECT_NEAR(agent->RemainingDistance(), 8, 0.1f);
    agent->AreaMask &= ~(1 << 3);
    m_App.Step(0.02f);
    EXPECT_GT(agent->RemainingDistance(), 8.5f);
    agent->Placement().SetPosition({7.5f, 0, 4.5f});
    m_App.Step(0.02f);
    EXPECT_NEAR(agent->RemainingDistance(), 4.2f, 0.3f);
}

TEST_F(NavigationTest, AgentsThatArePushedGoOnToTheirDestination) {
    NavigationMesh::MakeFlat({"..........", "..........", "#########.", ".........."});
    Ref<NavigationAgent> agent = PlaceAgent({8.5f, 0, 1.5f});
    const Vector3 destination{0.5f, 0, 3.5f};
    ASSERT_TRUE(agent->SetDestination(destination));
    m_App.Step(30);
    ASSERT_GT(agent->Placement().Position().z, 3);
    for (const Vector3& push : {Vector3(2, 0, 0), Vector3(0, 0, -2), Vector3(-4, 0, 0)}) agent->Move(push);
    ASSERT_LT(agent->Placement().Position().z, 2);
    m_App.Step(300);
    EXPECT_EQ(agent->Placement().Position(), destination);
}

TEST_F(NavigationTest, AgentsMoveOnlyOnTheGroundAndWhileEnabled) {
    NavigationMesh::MakeFlat({"....", "...."});
    Ref<NavigationAgent> agent = PlaceAgent({0.5f, 0, 0.5f});
    Transform& placement = agent->Placement();
    agent->Move({9, 0, 0.5f});
    EXPECT_EQ(placement.Position(), Vector3(4, 0, 1));

    agent->SetEnabled(false);
    placement.SetPosition({1, 30, 1});
    agent->Move({1, 0, 0});
    EXPECT_EQ(placement.Position(), Vector3(1, 30, 1));
    EXPECT_FALSE(agent->OnMesh() || agent->SetDestination({1, 0, 1}) || !agent->FindPath({1, 0, 1}).empty());
    agent->SetEnabled(true);
    EXPECT_FALSE(agent->OnMesh() || agent->SetDestination({1, 0, 1}) || !agent->FindPath({1, 0, 1}).empty());
    EXPECT_EQ(placement.Position(), Vector3(1, 30, 1));
    placement.SetPosition({1, 0, 1});
    EXPECT_TRUE(agent->OnMesh());
    EXPECT_EQ(agent->FindPath({3, 0, 1}).size(), 2u);
    EXPECT_FALSE(agent->SetDestination({30, 0, 1}));
}

TEST_F(NavigationTest, AgentsInAHouseAreNotOnItsRoof) {
    NavigationMesh::MakeFlat({"....", "...."}, {0, 3, 0});
    EXPECT_EQ(PlaceAgent({2, 0, 1})->Placement().Position().y, 0);
    EXPECT_EQ(PlaceAgent({2, 2, 1})->Placement().Position().y, 3);
    EXPECT_EQ(PlaceAgent({2, 7, 1})->Placement().Position().y, 3);

    NavigationMesh::MakeFlat({"..."}, {7, 0, 0});
    Ref<NavigationAgent> agent = PlaceAgent({2, 0, 0.5f});
    agent->StandBeside(4);
    EXPECT_FALSE(agent->OnMesh());
    agent->StandBeside(6);
    EXPECT_EQ(agent->Placement().Position(), Vector3(7, 0, 0.5f));
}

TEST_F(NavigationTest, PathsCanBeHeldPending) {
    NavigationMesh::MakeFlat({"....", "...."});
    Ref<NavigationAgent> agent = PlaceAgent({0.5f, 0, 0.5f});
    m_Navigation.HoldPaths = true;
    EXPECT_TRUE(agent->SetDestination({3.5f, 0, 0.5f}));
    m_App.Step(1.0f);
    EXPECT_TRUE(agent->PathPending());
    EXPECT_EQ(agent->Placement().Position(), Vector3(0.5f, 0, 0.5f));
    m_Navigation.HoldPaths = false;
    m_App.Step(3.0f);
    EXPECT_FALSE(agent->PathPending());
    EXPECT_EQ(agent->Placement().Position(), Vector3(3.5f, 0, 0.5f));
}

}  // namespace
}  // namespace engine
