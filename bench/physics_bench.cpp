// Rays and paths beside the libraries under them, called directly.
#include <benchmark/benchmark.h>
#include <btBulletCollisionCommon.h>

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

BENCHMARK(RaysThroughPhysics)->Unit(benchmark::kMicrosecond);
BENCHMARK(RaysThroughBullet)->Unit(benchmark::kMicrosecond);
BENCHMARK(RestingWidgets)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
