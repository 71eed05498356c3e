#include <gtest/gtest.h>

#include "engine/physics/physics.h"
#include "tests/support/ground.h"

namespace engine {
namespace {

template <class T>
Ref<T> Place(const char* name, const Vector3& position, const Vector3& scale = Vector3::One) {
    Ref<SceneObject> object = SceneObject::Create(name);
    object->Placement().SetPosition(position);
    object->Placement().SetLocalScale(scale);
    return object->Add<T>();
}

class Rays : public ::testing::Test {
 protected:
    std::string Names(const Ray& ray, int most = 10, int layers = Physics::AllLayers) {
        std::vector<RayHit> hits(most);
        int count = m_Physics.RaycastAll(ray, hits, Physics::Unlimited, layers);
        std::string names;
        for (int i = 0; i < count; ++i) names += hits[i].Object()->Name;
        return names;
    }
    App m_App;
    Physics& m_Physics = Single<Physics>();
};

TEST_F(Rays, MeetEveryShapeWhereItStands) {
    Place<BoxCollider>("box", {10, 0, 0}, {2, 2, 4});
    Place<SphereCollider>("sphere", {20, 0, 0}, {1, 4, 2});
    Ref<CapsuleCollider> capsule = Place<CapsuleCollider>("capsule", {30, 0, 0}, {2, 3, 1});
    capsule->SetCenter({0, 1, 0});
    Place<MeshCollider>("ground", {40, 0, 0}, {3, 1, 1})->SetSource(Square(2));
    Place<MeshCollider>("nothing", {60, 0, 0}, {0, 0, 0})->SetSource(Square(2));
    Ref<BoxCollider> turned = Place<BoxCollider>("turned", {50, 0, 0});
    turned->Placement().SetEulerAngles({0, 45, 0});

    const struct {
        Vector3 from, direction;
        const char* name;
        float distance;
    } cases[] = {
        {{10, 50, 1.9f}, Vector3::Down, "box", 49},
        {{10, 50, 2.1f}, Vector3::Down, "", 0},
        {{20, 0, -5000}, Vector3::Forward, "sphere", 4998},
        {{20, 0, 1.9f}, {0, 0, -3}, "", 0},  // starts inside
        {{30, 50, 0}, Vector3::Down, "capsule", 44},
        {{30, -50, 0}, Vector3::Up, "capsule", 50},
        {{30, 5, -50}, Vector3::Forward, "capsule", 49},
        {{30, 5, -50}, Vector3::Back, "", 0},
        {{42.9f, 1, 0}, Vector3::Down, "ground", 1},
        {{43.1f, 1, 0}, Vector3::Down, "", 0},
        {{40, -1, 0}, Vector3::Up, "", 0},  // its back
        {{60, 1, 0}, Vector3::Down, "", 0},
        {{50, 0, -10}, Vector3::Forward, "turned", 10 - std::sqrt(0.5f)},
    };
    for (const auto& c : cases) {
        std::optional<RayHit> hit = m_Physics.Raycast({c.from, c.direction});
        SCOPED_TRACE(fmt::format("{} from {} {} {}", c.name, c.from.x, c.from.y, c.from.z));
        ASSERT_EQ(hit ? hit->Object()->Name : "", c.name);
        if (!hit) continue;
        EXPECT_NEAR(hit->Distance, c.distance, 0.001f);
        EXPECT_LT(Distance(hit->Point, c.from + c.direction * c.distance), 0.001f);
    }
}

TEST_F(Rays, GiveTheNearestHitsFirstAndDropTheFarther) {
    for (const char* name : {"d", "b", "a", "c"}) Place<BoxCollider>(name, {0, 0, 10.0f * (name[0] - 'a')});
    Place<BoxCollider>("B", {0, 0, 10});
    Ray ray{{0, 0, -5}, Vector3::Forward};
    EXPECT_EQ(Names(ray), "abBcd");
    EXPECT_EQ(Names(ray, 3), "abB");
    EXPECT_EQ(Names(ray, 1), "a");
    EXPECT_EQ(m_Physics.Raycast(ray, 4.4f), std::nullopt);
    m_Physics.ReorderHits = [](std::span<RayHit> hits) { std::reverse(hits.begin(), hits.end()); };
    EXPECT_EQ(Names(ray, 3), "Bba");
}

TEST_F(Rays, SeeTheCollidersAsTheyStandAtTheCall) {
    Ref<SceneObject> parent = SceneObject::Create("parent");
    Ref<BoxCollider> box = Place<BoxCollider>("box", {0, 0, 0});
    box->Placement().SetParent(&parent->Placement());
    Ray ray{{100, 0, -5}, Vector3::Forward};
    auto hit = [&] { return Names(ray) == "box"; };

    EXPECT_FALSE(hit());
    parent->Placement().SetPosition({100, 0, 0});
    EXPECT_TRUE(hit());
    box->Placement().SetLocalPosition({1, 0, 0});
    EXPECT_FALSE(hit());
    box->SetSize({3, 1, 1});
    EXPECT_TRUE(hit());
    box->SetEnabled(false);
    EXPECT_FALSE(hit());
    box->SetEnabled(true);
    parent->SetActive(false);
    EXPECT_FALSE(hit());
    parent->SetActive(true);
    box->SetIsTrigger(true);
    EXPECT_TRUE(hit());
    box->Host().SetLayer(3);
    EXPECT_EQ(Names(ray, 10, 1 << 3), "box");
    EXPECT_EQ(Names(ray, 10, ~(1 << 3)), "");
    DestroyNow(&box->Host());
    EXPECT_FALSE(hit());
}

// A screen is 2 units high, so a pixel is smaller than many a tolerance.
TEST_F(Rays, TellFlatBoxesApartThatAreAPixelWide) {
    constexpr float pixel = 2.0f / 1080;
    Place<BoxCollider>("a", {0, 0, 0}, {pixel, pixel, 0});
    Place<BoxCollider>("b", {pixel, 0, 0}, {pixel, pixel, 0});
    EXPECT_EQ(Names({{0.45f * pixel, 0, -1}, Vector3::Forward}), "a");
    EXPECT_EQ(Names({{0.55f * pixel, 0, -1}, Vector3::Forward}), "b");
}

TEST_F(Rays, MeetCollidersThatAreAddedByTypeName) {
    for (const char* name : {"BoxCollider", "SphereCollider", "CapsuleCollider", "CharacterController"}) {
        Ref<SceneObject> object = SceneObject::Create(name);
        ASSERT_TRUE(object->Add(name)) << name;
        EXPECT_EQ(Names({{0, 0, -5}, Vector3::Forward}), name);
        DestroyNow(object);
    }
}

TEST_F(Rays, WorldBoundsHoldTheShape) {
    Ref<BoxCollider> box = Place<BoxCollider>("box", {1, 2, 3}, {2, 4, 6});
    box->SetEnabled(false);
    box->Placement().SetEulerAngles({0, 90, 0});
    EXPECT_EQ(box->WorldBounds().Center, Vector3(1, 2, 3));
    EXPECT_EQ(box->WorldBounds().Size(), Vector3(6, 4, 2));
    EXPECT_EQ(Place<CharacterController>("body", {})->WorldBounds().Size(), Vector3(1, 2, 1));
}

}  // namespace
}  // namespace engine
