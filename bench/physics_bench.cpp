// Rays and paths beside the libraries under them, called directly.
#include <DetourNavMeshQuery.h>
#include <benchmark/benchmark.h>
#include <btBulletCollisionCommon.h>

#include "engine/navigation/navigation.h"
#include "engine/navigation/walk_mesh_builder.h"
#include "engine/physics/physics.h"

namespace engine {
namespace {

constexpr int Count = 1000;

Vector3 Somewhere(Random& random) {
    return {random.Range(-100.0f, 100.0f), random.Range(-10.0f, 10.0f), random.Range(-100.0f, 100.0f)};
}

void RaysThroughPhysics(benchmark::State& state) {
    App app;
    for (int i = 0; i < Count; ++i) {
        Ref<SceneObject> object = SceneObject::Create("box");
        object->Placement().SetPosition(Somewhere(app.Random));
        object->Add<BoxCollider>()->SetSize({4, 4, 4});
    }
    Physics& physics = Single<Physics>();
    int hits = 0;
    for (auto _ : state) {
        for (int i = 0; i < Count; ++i)
            hits += physics.Raycast({Somewhere(app.Random), Vector3::Forward}, 200).has_value();
    }
    state.counters["hits"] = benchmark::Counter(hits, benchmark::Counter::kAvgIterations);
}

void RaysThroughBullet(benchmark::State& state) {
    App app;
    std::vector<btCollisionObject> objects(Count);
    btDefaultCollisionConfiguration configuration;
    btCollisionDispatcher dispatcher(&configuration);
    btDbvtBroadphase broadphase;
    btCollisionWorld world(&dispatcher, &broadphase, &configuration);
    btBoxShape shape({2, 2, 2});
    for (btCollisionObject& object : objects) {
        Vector3 position = Somewhere(app.Random);
        object.setCollisionShape(&shape);
        object.getWorldTransform().setIdentity();
        object.getWorldTransform().setOrigin({position.x, position.y, position.z});
        world.addCollisionObject(&object);
    }
    int hits = 0;
    for (auto _ : state) {
        for (int i = 0; i < Count; ++i) {
            Vector3 from = Somewhere(app.Random);
            btVector3 start(from.x, from.y, from.z), end(from.x, from.y, from.z + 200);
            btCollisionWorld::ClosestRayResultCallback closest(start, end);
            world.rayTest(start, end, closest);
            hits += closest.hasHit();
        }
    }
    state.counters["hits"] = benchmark::Counter(hits, benchmark::Counter::kAvgIterations);
}

// A screen full of widgets that rest, and some actors that walk: what a frame's fixed step costs.
void RestingWidgets(benchmark::State& state) {
    App app;
    for (int i = 0; i < 5000; ++i) {
        Ref<SceneObject> object = SceneObject::Create("widget");
        object->Placement().SetPosition({app.Random.Range(-1.0f, 1.0f), app.Random.Range(-1.0f, 1.0f), 0});
        object->Placement().SetLocalScale(Vector3::One / 540);
        Ref<BoxCollider> box = object->Add<BoxCollider>();
        box->SetSize({100, 40, 0});
        box->SetIsTrigger(true);
    }
    std::vector<Ref<SceneObject>> actors;
    for (int i = 0; i < 100; ++i) {
        actors.push_back(SceneObject::Create("actor"));
        actors.back()->Placement().SetPosition(Somewhere(app.Random));
        actors.back()->Add<CharacterController>();
    }
    Physics& physics = Single<Physics>();
    for (auto _ : state) {
        for (const Ref<SceneObject>& actor : actors) actor->Placement().Move({0.01f, 0, 0});
        physics.OnFixedStep(0.02f);
    }
}

// 100 x 100 units with 100 obstacles.
std::vector<std::string> Field() {
    Random random;
    random.Seed(1);
    std::vector<std::string> rows(100, std::string(100, '.'));
    for (int i = 0; i < 100; ++i) {
        int x = random.Range(5, 90), z = random.Range(0, 95), width = random.Range(1, 6), depth = random.Range(1, 6);
        for (int row = z; row < z + depth; ++row) std::fill_n(rows[row].begin() + x, width, '#');
    }
    return rows;
}

// The ends of a way from the left edge to the right one.
std::pair<Vector3, Vector3> Ends(Random& random) {
    return {{0.5f, 0, random.Range(1.0f, 99.0f)}, {99.5f, 0, random.Range(1.0f, 99.0f)}};
}

void PathsThroughNavigation(benchmark::State& state) {
    App app;
    app.Random.Seed(1);
    NavigationMesh::MakeFlat(Field());
    Navigation& navigation = Single<Navigation>();
    for (auto _ : state) {
        auto [start, end] = Ends(app.Random);
        if (navigation.FindPath(start, end).size() < 2) state.SkipWithError("no path");
    }
}

void PathsThroughDetour(benchmark::State& state) {
    WalkMeshData data = BuildWalkMesh(Field(), {}, 1);
    dtNavMesh mesh;
    mesh.init(data.Tiles[0].Bytes.get(), data.Tiles[0].Size, 0);
    dtNavMeshQuery query;
    query.init(&mesh, 2048);
    dtQueryFilter filter;
    Random random;
    random.Seed(1);
    const float reach[3] = {1, 5, 1};
    for (auto _ : state) {
        auto [start, end] = Ends(random);
        dtPolyRef first = 0, last = 0, polygons[256];
        float from[3], to[3], corners[256 * 3];
        int count = 0;
        query.findNearestPoly(&start.x, reach, &filter, &first, from);
        query.findNearestPoly(&end.x, reach, &filter, &last, to);
        query.findPath(first, last, from, to, &filter, polygons, &count, 256);
        query.findStraightPath(from, to, polygons, count, corners, nullptr, nullptr, &count, 256);
        if (count < 2) state.SkipWithError("no path");
    }
}

BENCHMARK(RaysThroughPhysics)->Unit(benchmark::kMicrosecond);
BENCHMARK(RaysThroughBullet)->Unit(benchmark::kMicrosecond);
BENCHMARK(PathsThroughNavigation)->Unit(benchmark::kMicrosecond);
BENCHMARK(PathsThroughDetour)->Unit(benchmark::kMicrosecond);
BENCHMARK(RestingWidgets)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
