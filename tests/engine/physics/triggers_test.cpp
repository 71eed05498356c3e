#include <gtest/gtest.h>

#include "engine/physics/physics.h"
#include "tests/support/events.h"
#include "tests/support/ground.h"

namespace engine {
namespace {

class Witness : public Component {
 public:
    void OnTriggerEnter(Collider& other) override { Tell(" enter ", other); }
    void OnTriggerStay(Collider& other) override { Tell(" stay ", other); }
    void OnTriggerExit(Collider& other) override { Tell(" exit ", other); }

    std::function<void()> Then;

 private:
    void Tell(const char* event, Collider& other) {
        s_Events.push_back(Name() + event + other.Name());
        if (Then) Then();
    }
};

using Events = std::vector<std::string>;

class Triggers : public ::testing::Test {
 protected:
    Triggers() { s_Events.clear(); }
    template <class T>
    Ref<T> Place(const char* name, const Vector3& position, bool isTrigger = false) {
        Ref<SceneObject> object = SceneObject::Create(name);
        object->Placement().SetPosition(position);
        object->Add<Witness>();
        Ref<T> collider = object->Add<T>();
        collider->SetIsTrigger(isTrigger);
        return collider;
    }
    Events Step() {
        m_App.Step(m_App.Clock.FixedDelta);
        return TakeEvents();
    }
    App m_App;
};

TEST_F(Triggers, TellBothSidesOfEnterStayAndExit) {
    Ref<BoxCollider> zone = Place<BoxCollider>("zone", {}, true);
    Ref<CharacterController> actor = Place<CharacterController>("actor", {5, 0, 0});
    EXPECT_EQ(Step(), Events{});
    actor->Placement().SetPosition({0.5f, 0, 0});
    EXPECT_EQ(Step(), (Events{"zone enter actor", "actor enter zone"}));
    zone->Host().Get<Witness>()->SetEnabled(false);
    EXPECT_EQ(Step(), (Events{"zone stay actor", "actor stay zone"}));
    zone->Placement().SetPosition({0, 0, 50});
    EXPECT_EQ(Step(), (Events{"zone exit actor", "actor exit zone"}));
    EXPECT_EQ(Step(), Events{});
}

TEST_F(Triggers, NeedOneTriggerAndTwoObjects) {
    Ref<BoxCollider> a = Place<BoxCollider>("a", {});
    a->Host().Add<SphereCollider>()->SetIsTrigger(true);
    Place<BoxCollider>("b", {});
    Single<Physics>().IgnoreLayers(0, 0);
    EXPECT_EQ(Step(), (Events{"a enter b", "b enter a"}));
}

TEST_F(Triggers, NoticeShapesThatTouchAndNoneThatAreOnlyNear) {
    const Vector3 far{1500, 20, -1800};
    Place<MeshCollider>("ground", far)->SetSource(Square(1800));
    Place<BoxCollider>("box", far + Vector3(0, 30, 0));
    Place<SphereCollider>("ball", far + Vector3(20, 30, 0));
    Ref<SphereCollider> probe = Place<SphereCollider>("probe", {}, true);
    const struct {
        Vector3 offset;
        const char* meets;
    } cases[] = {
        {{0, 0.49f, 0}, "ground"}, {{400, -0.5f, 300}, "ground"}, {{0, 0.51f, 0}, ""},         {{0, 31, 0}, "box"},
        {{0, 31.01f, 0}, ""},      {{0.85f, 30.85f, 0}, "box"},   {{0.86f, 30.86f, 0}, ""},    {{0, 30, 0}, "box"},
        {{20, 31, 0}, "ball"},     {{20.8f, 30.7f, 0}, ""},       {{20.7f, 30.7f, 0}, "ball"},
    };
    for (const auto& c : cases) {
        probe->Placement().SetPosition({});
        Step();
        probe->Placement().SetPosition(far + c.offset);
        Events events = Step();
        EXPECT_EQ(events.empty() ? "" : events[0], *c.meets ? std::string(c.meets) + " enter probe" : "")
            << c.offset.x << " " << c.offset.y << " " << c.offset.z;
    }
}

TEST_F(Triggers, SayNothingWhenASideIsSwitchedOffAndEnterAnewWhenItIsBack) {
    Ref<BoxCollider> zone = Place<BoxCollider>("zone", {}, true), actor = Place<BoxCollider>("actor", {});
    const Events entered{"zone enter actor", "actor enter zone"};
    EXPECT_EQ(Step(), entered);
    actor->SetEnabled(false);
    EXPECT_EQ(Step(), Events{});
    actor->SetEnabled(true);
    EXPECT_EQ(Step(), entered);
    zone->Host().SetActive(false);
    zone->Host().SetActive(true);
    EXPECT_EQ(Step(), entered);
    DestroyNow(&zone->Host());
    EXPECT_EQ(Step(), Events{});
}

TEST_F(Triggers, ReachAComponentThatIsAddedLater) {
    Ref<SceneObject> plain = SceneObject::Create("plain"), other = SceneObject::Create("other");
    for (const Ref<SceneObject>& object : {plain, other}) {
        object->Add<BoxCollider>()->SetIsTrigger(true);
    }
    EXPECT_EQ(Step(), Events{});
    plain->Add<Witness>();
    EXPECT_EQ(Step(), Events{"plain enter other"});
}

TEST_F(Triggers, NobodyHearsOfAMovementWhenOneIsAdded) {
    Ref<BoxCollider> zone = Place<BoxCollider>("zone", {}, true);
    int moves = 0;
    zone->Placement().Moved = Callback<>([&] { ++moves; });
    zone->Host().Add<Witness>();
    EXPECT_EQ(moves, 0);
}

TEST_F(Triggers, EndWithTheSideThatACallbackDestroys) {
    Place<BoxCollider>("zone", {}, true);
    Place<BoxCollider>("first", {});
    Ref<BoxCollider> second = Place<BoxCollider>("second", {});
    FindActive("zone")->Get<Witness>()->Then = [&] {
        if (second) DestroyNow(&second->Host());
        throw std::runtime_error("harms nobody else");
    };
    EXPECT_EQ(Step(), (Events{"zone enter first", "first enter zone"}));
    EXPECT_EQ(Step(), (Events{"zone stay first", "first stay zone"}));
}

TEST_F(Triggers, FollowTheOrderOfCreation) {
    Place<BoxCollider>("a", {});
    Ref<BoxCollider> zone = Place<BoxCollider>("zone", {}, true);
    Place<BoxCollider>("b", {});
    Place<BoxCollider>("c", {});
    const Events entered{"a enter zone", "zone enter a", "zone enter b",
                         "b enter zone", "zone enter c", "c enter zone"};
    EXPECT_EQ(Step(), entered);
    zone->Host().SetActive(false);
    zone->Host().SetActive(true);
    EXPECT_EQ(Step(), entered);
}

}  // namespace
}  // namespace engine
