/*
 * Pins down the order in which components hear their callbacks as objects are created, switched,
 * moved, destroyed and carried over from one scene to the next. Components write their name and
 * the event into the shared list s_Events, and the tests take that list after each act and compare
 * it whole, so a missing, doubled or misplaced callback shows. Actor goes further and runs a
 * function of the test inside a callback, which is how changes in the middle of the engine's own
 * work are tried. Activation and immediate destruction run their callbacks within the call, while
 * the rest needs a step of the App.
 */
#include <gtest/gtest.h>

#include "engine/scenes/scene.h"
#include "tests/support/events.h"
#include "tests/support/log_recorder.h"

namespace engine {
namespace {

// Writes each callback as the object's name and the event, such as "a.Start", so that one list
// shows the order across several objects.
class Teller : public Component {
 public:
    void Awake() override { Tell("Awake"); }
    void OnEnable() override { Tell("OnEnable"); }
    void OnDisable() override { Tell("OnDisable"); }
    void Start() override { Tell("Start"); }
    void FixedUpdate() override { Tell("FixedUpdate"); }
    void Update() override { Tell("Update"); }
    void LateUpdate() override { Tell("LateUpdate"); }
    void OnPause(bool paused) override { Tell(paused ? "Paused" : "Resumed"); }
    void OnQuit() override { Tell("OnQuit"); }
    void OnDestroy() override { Tell("OnDestroy"); }

 private:
    void Tell(const char* event) { s_Events.push_back(Name() + "." + event); }
};

using Events = std::vector<std::string>;

class Frame : public ::testing::Test {
 protected:
    // The list outlives each test, and the end of an App adds events of its own, so it is emptied
    // before a test begins.
    Frame() { s_Events.clear(); }
    App m_App;
};

TEST_F(Frame, RunsTheCallbacksInOrder) {
    m_App.Clock.FixedDelta = 0.02f;
    SceneObject::Create("a")->Add<Teller>();
    EXPECT_EQ(TakeEvents(), (Events{"a.Awake", "a.OnEnable"}));
    // 0.04 s holds two fixed steps of 0.02 s. They run before Start, which waits for the first
    // frame's updates. The next step of 0.001 s doesn't fill another fixed step and so brings only
    // the updates.
    m_App.Step(0.04f);
    EXPECT_EQ(TakeEvents(), (Events{"a.FixedUpdate", "a.FixedUpdate", "a.Start", "a.Update", "a.LateUpdate"}));
    m_App.Step(0.001f);
    EXPECT_EQ(TakeEvents(), (Events{"a.Update", "a.LateUpdate"}));
}

TEST_F(Frame, ActivationRunsItsCallbacksInsideTheCall) {
    Ref<SceneObject> parent = SceneObject::Create("parent"), child = SceneObject::Create("child", &parent->Placement());
    // Components added below an inactive parent stay silent. Switching the parent on then wakes
    // the tree from the top, each object getting Awake and OnEnable before its child does.
    parent->SetActive(false);
    child->Add<Teller>();
    parent->Add<Teller>();
    EXPECT_EQ(TakeEvents(), Events{});
    parent->SetActive(true);
    EXPECT_EQ(TakeEvents(), (Events{"parent.Awake", "parent.OnEnable", "child.Awake", "child.OnEnable"}));
    // Awake comes once in a lifetime; switching off and on again repeats only OnDisable and
    // OnEnable.
    child->SetActive(false);
    child->SetActive(true);
    EXPECT_EQ(TakeEvents(), (Events{"child.OnDisable", "child.OnEnable"}));
    // Disabled before its first frame, the child's component gets neither Start nor any update.
    child->Get<Teller>()->SetEnabled(false);
    m_App.Step(0.001f);
    EXPECT_EQ(TakeEvents(), (Events{"child.OnDisable", "parent.Start", "parent.Update", "parent.LateUpdate"}));
}

TEST_F(Frame, DestructionWaitsForTheEndOfTheFrameUnlessItIsAskedForAtOnce) {
    Ref<SceneObject> later = SceneObject::Create("later"), now = SceneObject::Create("now");
    later->Add<Teller>();
    Ref<Teller> teller = now->Add<Teller>();
    TakeEvents();

    // Asking twice does no harm and gives no second set of callbacks. The object stays usable and
    // goes through the whole frame, even its first Start, before it ends.
    Destroy(later);
    Destroy(later);
    EXPECT_TRUE(later);
    DestroyNow(now);
    // The reference is already null here, and destroying it again does nothing.
    DestroyNow(now);
    EXPECT_EQ(TakeEvents(), (Events{"now.OnDisable", "now.OnDestroy"}));
    EXPECT_TRUE(now == nullptr && teller == nullptr);
    m_App.Step(0.001f);
    EXPECT_EQ(TakeEvents(),
              (Events{"later.Start", "later.Update", "later.LateUpdate", "later.OnDisable", "later.OnDestroy"}));
    EXPECT_EQ(later, nullptr);
    // A reference to a dead object compares equal to null, and using it throws instead of touching
    // freed memory.
    EXPECT_THROW(later->SetActive(true), NullReference);

    Ref<SceneObject> timed = SceneObject::Create("timed");
    DestroyAfter(timed, 0.1f);
    // Two steps of 0.04 s make 0.08 s, short of the 0.1 s asked for; the third makes 0.12 s and
    // ends the object.
    m_App.Step(2, 0.04f);
    EXPECT_TRUE(timed);
    m_App.Step(0.04f);
    EXPECT_FALSE(timed);
}

TEST_F(Frame, NoTimeScaleCanStopTheClockForGood) {
    // Scale and the delta expected for a step of 0.01 s: 0.5 gives 0.005, NaN and negative scales
    // give 0, and an infinite one gives 1. The cases share one clock, so a NaN that got stuck in
    // it would spoil those after it.
    const std::pair<float, float> cases[] = {{0.5f, 0.005f}, {NAN, 0}, {-1, 0}, {INFINITY, 1}};
    for (auto [scale, delta] : cases) {
        m_App.Clock.TimeScale = scale;
        m_App.Step(0.01f);
        EXPECT_FLOAT_EQ(m_App.Clock.Delta(), delta) << scale;
    }
}

class Thrower : public Component {
 public:
    void Awake() override { throw std::runtime_error("no awakening"); }
    void Update() override { throw std::runtime_error("no update"); }
};

TEST_F(Frame, AThrowingCallbackHarmsNobodyElse) {
    LogRecorder log(LogKind::Exception);
    // Created first, so its exceptions come before the Teller's turn in each frame. An Awake that
    // throws doesn't keep the component from being updated: one line from Awake and one from each
    // of the two updates.
    SceneObject::Create("a")->Add<Thrower>();
    SceneObject::Create("b")->Add<Teller>();
    TakeEvents();
    m_App.Step(2, 0.001f);
    EXPECT_EQ(log.Texts, (Events{"no awakening", "no update", "no update"}));
    EXPECT_EQ(TakeEvents(), (Events{"b.Start", "b.Update", "b.LateUpdate", "b.Update", "b.LateUpdate"}));
}

class Follower : public Teller {
 public:
    // Found through the class, not the instance. The lower rank runs first in LateUpdate, even
    // though the object with the usual rank was created earlier.
    static constexpr int LateRank = -1;
};

TEST_F(Frame, LateUpdatesFollowTheRankOfTheirClass) {
    SceneObject::Create("normal")->Add<Teller>();
    SceneObject::Create("early")->Add<Follower>();
    m_App.Step(0.001f);
    Events events = TakeEvents();
    EXPECT_EQ(Events(events.end() - 2, events.end()), (Events{"early.LateUpdate", "normal.LateUpdate"}));
}

// Does something of the test's choice in one of its callbacks.
class Actor : public Teller {
 public:
    // May be empty, in which case the component only records. Start, Update and FixedUpdate still
    // come from Teller and never call it.
    std::function<void(const std::string& event)> Act;

    void Awake() override { Do("Awake"); }
    void OnEnable() override { Do("OnEnable"); }
    void OnDisable() override { Do("OnDisable"); }
    void LateUpdate() override { Do("LateUpdate"); }
    void OnDestroy() override { Do("OnDestroy"); }

 private:
    // Records before it acts, so that an event stands in the list ahead of those its act sets off.
    void Do(const std::string& event) {
        s_Events.push_back(Name() + "." + event);
        if (Act) Act(event);
    }
};

// The actor's object is inactive, so that the test can still say what the actor does.
Ref<Actor> MakeActor(const std::string& name, std::function<void(const std::string& event)> act) {
    Ref<SceneObject> object = SceneObject::Create(name);
    object->SetActive(false);
    Ref<Actor> actor = object->Add<Actor>();
    actor->Act = std::move(act);
    return actor;
}

TEST_F(Frame, AwakeIsOverBeforeItsSwitchesCount) {
    // Declared before it is assigned because the function captures it by reference and needs it
    // only later, when the object wakes.
    Ref<Actor> actor;
    actor = MakeActor("a", [&](const std::string& event) {
        if (event != "Awake") return;
        // Switching inside Awake must cause no callbacks of its own. The "awake" entry marks the
        // end of the function, and the single OnEnable comes after it.
        actor->SetEnabled(true);
        actor->Host().SetActive(false);
        actor->Host().SetActive(true);
        s_Events.push_back("awake");
    });
    actor->Host().SetActive(true);
    EXPECT_EQ(TakeEvents(), (Events{"a.Awake", "awake", "a.OnEnable"}));

    // A component that is destroyed before its turn never wakes.
    Ref<Teller> other;
    actor = MakeActor("b", [&](const std::string& event) {
        if (event == "Awake") DestroyNow(other);
    });
    // Sits on the same object after the actor, so its turn to wake comes second. Both would write
    // the name "b", and a second "b.Awake" would give it away.
    other = actor->Host().Add<Teller>();
    actor->Host().SetActive(true);
    EXPECT_EQ(TakeEvents(), (Events{"b.Awake", "b.OnEnable"}));
}

TEST_F(Frame, AnObjectThatComesIntoADyingTreeDiesWithIt) {
    Ref<SceneObject> guest = SceneObject::Create("guest"), child;
    guest->Add<Teller>();
    Ref<Actor> actor = MakeActor("a", [&](const std::string& event) {
        if (event != "OnDestroy") return;
        // While the actor is being destroyed, one object leaves its tree and another enters. The
        // child must live on, and the guest must get both OnDisable and OnDestroy before
        // DestroyNow returns.
        child->Placement().SetParent(nullptr);
        guest->Placement().SetParent(&actor->Host().Placement());
    });
    child = SceneObject::Create("child", &actor->Placement());
    actor->Host().SetActive(true);
    TakeEvents();
    DestroyNow(&actor->Host());
    EXPECT_EQ(TakeEvents(), (Events{"a.OnDisable", "a.OnDestroy", "guest.OnDisable", "guest.OnDestroy"}));
    EXPECT_FALSE(guest);
    // The child has left in time.
    EXPECT_TRUE(child && child->ActiveInTree());
    m_App.Step(2, 0.001f);
    EXPECT_EQ(TakeEvents(), Events{});
}

TEST_F(Frame, WhatIsDestroyedWhileItsTreeIsSwitchedOffHearsOfBoth) {
    Ref<SceneObject> child;
    Ref<Actor> actor = MakeActor("a", [&](const std::string& event) {
        // The child is destroyed after its tree was switched off but before its own OnDisable. It
        // must still hear OnDisable first, and each of the two just once.
        if (event == "OnDisable") DestroyNow(child);
    });
    child = SceneObject::Create("child", &actor->Placement());
    child->Add<Teller>();
    actor->Host().SetActive(true);
    TakeEvents();
    actor->Host().SetActive(false);
    EXPECT_EQ(TakeEvents(), (Events{"a.OnDisable", "child.OnDisable", "child.OnDestroy"}));
}

TEST_F(Frame, AnEndMayTakeWhatIsAboveWithIt) {
    for (bool isWhole : {true, false}) {
        Ref<SceneObject> parent = SceneObject::Create("parent");
        Ref<Actor> actor = MakeActor("a", [&](const std::string& event) {
            // Destroys the parent from inside the end of something below it, so the engine meets
            // the actor a second time while it is still ending it. The two rounds start from the
            // whole object and from the component alone.
            if (event == "OnDestroy") DestroyNow(parent);
        });
        actor->Placement().SetParent(&parent->Placement());
        actor->Host().SetActive(true);
        isWhole ? DestroyNow(&actor->Host()) : DestroyNow(actor);
        EXPECT_FALSE(parent || actor);
        // A further frame would stumble over anything left in the engine's lists.
        m_App.Step();
    }
}

TEST_F(Frame, WhatEndsOnItsWayIntoAnInactiveTreeStartsNothingAnyMore) {
    Ref<SceneObject> attic = SceneObject::Create("attic");
    attic->SetActive(false);
    // Starts as true, so the test also fails if OnDestroy never comes.
    bool isActive = true;
    Ref<Actor> actor;
    actor = MakeActor("a", [&](const std::string& event) {
        if (event == "OnDestroy") isActive = actor->Host().ActiveInTree();
    });
    actor->Host().SetActive(true);
    // Moved is called within SetParent, so the tree is destroyed while the actor is still on its
    // way into it. By the time of OnDestroy it must already count as inactive.
    actor->Placement().Moved = Callback<>([&] { DestroyNow(attic); });
    actor->Placement().SetParent(&attic->Placement());
    EXPECT_FALSE(isActive || actor);
}

TEST_F(Frame, ANewLateRankLeavesTheOthersTheirTurn) {
    Ref<Actor> actor = MakeActor("a", [](const std::string& event) {
        // Adds a component with a new, lower rank while the late updates are running. The actor
        // must neither lose its turn nor get a second one; the check for "early" keeps it from
        // being added again.
        if (event == "LateUpdate" && !FindActive("early")) SceneObject::Create("early")->Add<Follower>();
    });
    actor->Host().SetActive(true);
    m_App.Step(0.001f);
    Events events = TakeEvents();
    EXPECT_EQ(std::count(events.begin(), events.end(), "a.LateUpdate"), 1);
}

TEST_F(Frame, ComponentsRunInOrderOfTheirCreation) {
    Ref<SceneObject> older = SceneObject::Create("older");
    // Added first but woken last. The order of running follows creation, not waking, and all
    // Starts come before the first Update.
    older->SetActive(false);
    older->Add<Teller>();
    SceneObject::Create("younger")->Add<Teller>();
    older->SetActive(true);
    TakeEvents();
    m_App.Step(0.001f);
    EXPECT_EQ(TakeEvents(), (Events{"older.Start", "younger.Start", "older.Update", "younger.Update",
                                    "older.LateUpdate", "younger.LateUpdate"}));
}

TEST_F(Frame, ATransformGoesOnlyWithItsObject) {
    Ref<SceneObject> object = SceneObject::Create("a");
    Ref<Transform> placement = &object->Placement();
    // A Transform can't be destroyed apart from its object, nor can a second one be added: Add
    // gives null.
    DestroyNow(placement);
    EXPECT_TRUE(placement);
    EXPECT_FALSE(object->Add<Transform>());
}

TEST_F(Frame, AnUnknownLayerMatchesNothing) {
    m_App.SetLayers({"Default", "Player"});
    EXPECT_EQ(m_App.LayerNumber("Player"), 1);
    EXPECT_EQ(m_App.LayerNumber("Sky"), -1);
    Ref<SceneObject> parent = SceneObject::Create("a"), child = SceneObject::Create("b", &parent->Placement());
    parent->SetLayerOfAll(1);
    LogRecorder log;
    // Numbers outside 0 to 30 are logged and change nothing, so both objects keep layer 1 and the
    // sum is 2. Setting the whole tree logs one line, not one for each object.
    parent->SetLayerOfAll(-1);
    child->SetLayer(31);
    EXPECT_EQ(parent->Layer() + child->Layer(), 2);
    EXPECT_EQ(log.Texts,
              (Events{"Expected a layer between 0 and 30, found -1", "Expected a layer between 0 and 30, found 31"}));
}

TEST_F(Frame, ObjectsAreFoundByPathNameAndTag) {
    Ref<SceneObject> root = SceneObject::Create("root");
    // A first sibling with the same name but no leaf: the path "a/leaf" must go on to the second
    // one. FindActive passes it over because it is inactive.
    SceneObject::Create("a", &root->Placement())->SetActive(false);
    Ref<SceneObject> second = SceneObject::Create("a", &root->Placement());
    Ref<SceneObject> leaf = SceneObject::Create("leaf", &second->Placement());
    leaf->Tag = "Player";
    EXPECT_EQ(root->Find("a/leaf"), leaf);
    EXPECT_EQ(root->Find("leaf"), nullptr);
    EXPECT_EQ(root->FindDescendant("leaf"), leaf);
    EXPECT_EQ(FindByPath("root/a/leaf"), leaf);
    EXPECT_EQ(FindActive("a"), second);
    EXPECT_EQ(FindTagged("Player"), leaf);
    // Paths still lead to inactive objects, while searches by active name and by tag no longer
    // find them.
    second->SetActive(false);
    EXPECT_EQ(FindByPath("root/a/leaf"), leaf);
    EXPECT_EQ(FindActive("leaf"), nullptr);
    EXPECT_EQ(FindAllTagged("Player").size(), 0u);
}

TEST_F(Frame, ObjectsMarkedForItSurviveTheirScene) {
    Scene& scene = m_App.AddScene("first");
    m_App.SetActiveScene(scene);
    Ref<SceneObject> parent = SceneObject::Create("parent");
    parent->Placement().SetPosition({1, 2, 3});
    Ref<SceneObject> marked = SceneObject::Create("marked", &parent->Placement());
    // Marked while it is below a parent that isn't. When the scene closes it has to leave that
    // parent, keeping its place in the world, which it had only through the parent.
    marked->Survive();
    m_App.CloseScene(scene);
    EXPECT_FALSE(parent);
    ASSERT_TRUE(marked);
    EXPECT_EQ(marked->Placement().Position(), Vector3(1, 2, 3));
    EXPECT_EQ(FindActive("marked"), marked);
}

TEST_F(Frame, ASurvivorMayMoveOnAsItWakesUp) {
    Scene& scene = m_App.AddScene("first");
    m_App.SetActiveScene(scene);
    Ref<SceneObject> home = SceneObject::Create("home"), parent = SceneObject::Create("parent");
    home->Survive();
    Ref<Actor> actor;
    actor = MakeActor("a", [&](const std::string& event) {
        // Runs while the scene is being closed: once out of its inactive parent, the actor wakes
        // up and at once moves below another survivor.
        if (event == "OnEnable") actor->Placement().SetParent(&home->Placement());
    });
    parent->SetActive(false);
    actor->Placement().SetParent(&parent->Placement());
    actor->Host().SetActive(true);
    actor->Host().Survive();
    m_App.CloseScene(scene);
    ASSERT_TRUE(actor && home);
    EXPECT_EQ(actor->Placement().Parent(), &home->Placement());
    // Only home may be a root here; the actor must not be listed as one after moving below it.
    EXPECT_EQ(m_App.Scenes().front()->Roots(), std::vector{&home->Placement()});
}

class Quitter : public Component {
 public:
    void OnQuit() override { s_Events.push_back(App::Quitting() ? "quitting" : "not quitting"); }
    void OnDestroy() override { s_Events.push_back("survivor gone"); }
};

// Ending the App sends OnQuit to the running components, then ends the scene's objects, then the
// survivors, and the singles last, so a component can still reach a service in its OnDestroy.
TEST(Run, EndsObjectsBeforeItsSingles) {
    struct Service {
        ~Service() { s_Events.push_back("service gone"); }
    };
    s_Events.clear();
    {
        App app;
        Single<Service>();
        Ref<SceneObject> survivor = SceneObject::Create("survivor");
        survivor->Survive();
        survivor->Add<Quitter>();
        Ref<SceneObject> asleep = SceneObject::Create("asleep");
        asleep->SetActive(false);
        Ref<SceneObject> child = SceneObject::Create("child", &asleep->Placement());
        // Marked to survive, but below an inactive parent, so it never woke. Its Teller must stay
        // silent to the end, and no "child" event may appear.
        child->Survive();
        child->Add<Teller>();
        SceneObject::Create("a")->Add<Teller>();
        TakeEvents();
        app.Pause(true);
    }
    EXPECT_EQ(TakeEvents(), (Events{"a.Paused", "quitting", "a.OnQuit", "a.OnDisable", "a.OnDestroy", "survivor gone",
                                    "service gone"}));
}

TEST_F(Frame, ADeadReferenceKeepsItsPlaceAsAKey) {
    std::unordered_map<Ref<SceneObject>, int> map;
    Ref<SceneObject> a = SceneObject::Create("a"), b = SceneObject::Create("b");
    map[a] = 1;
    map[b] = 2;
    // The dead key must keep its hash and stay different from other keys, including that of an
    // object made later. Otherwise map[a] would add a new entry with 0 instead of finding 1.
    DestroyNow(a);
    m_App.Step();
    Ref<SceneObject> c = SceneObject::Create("c");
    map[c] = 3;
    EXPECT_EQ(map.size(), 3u);
    EXPECT_EQ(map[a], 1);
    EXPECT_EQ(map[b], 2);
}

}  // namespace
}  // namespace engine
