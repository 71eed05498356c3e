#include <gtest/gtest.h>

#include "engine/log/log.h"
#include "engine/objects/app.h"
#include "engine/scenes/scene.h"

namespace engine {
namespace {

std::vector<std::string> s_Events;

std::vector<std::string> TakeEvents() {
    return std::exchange(s_Events, {});
}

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
    Frame() { s_Events.clear(); }
    App m_App;
};

TEST_F(Frame, RunsTheCallbacksInOrder) {
    m_App.Clock.FixedDelta = 0.02f;
    SceneObject::Create("a")->Add<Teller>();
    EXPECT_EQ(TakeEvents(), (Events{"a.Awake", "a.OnEnable"}));
    m_App.Step(0.04f);
    EXPECT_EQ(TakeEvents(), (Events{"a.FixedUpdate", "a.FixedUpdate", "a.Start", "a.Update", "a.LateUpdate"}));
    m_App.Step(0.001f);
    EXPECT_EQ(TakeEvents(), (Events{"a.Update", "a.LateUpdate"}));
}

TEST_F(Frame, ActivationRunsItsCallbacksInsideTheCall) {
    Ref<SceneObject> parent = SceneObject::Create("parent"), child = SceneObject::Create("child", &parent->Placement());
    parent->SetActive(false);
    child->Add<Teller>();
    parent->Add<Teller>();
    EXPECT_EQ(TakeEvents(), Events{});
    parent->SetActive(true);
    EXPECT_EQ(TakeEvents(), (Events{"parent.Awake", "parent.OnEnable", "child.Awake", "child.OnEnable"}));
    child->SetActive(false);
    child->SetActive(true);
    EXPECT_EQ(TakeEvents(), (Events{"child.OnDisable", "child.OnEnable"}));
    child->Get<Teller>()->SetEnabled(false);
    m_App.Step(0.001f);
    EXPECT_EQ(TakeEvents(), (Events{"child.OnDisable", "parent.Start", "parent.Update", "parent.LateUpdate"}));
}

TEST_F(Frame, DestructionWaitsForTheEndOfTheFrameUnlessItIsAskedForAtOnce) {
    Ref<SceneObject> later = SceneObject::Create("later"), now = SceneObject::Create("now");
    later->Add<Teller>();
    Ref<Teller> teller = now->Add<Teller>();
    TakeEvents();

    Destroy(later);
    Destroy(later);
    EXPECT_TRUE(later);
    DestroyNow(now);
    DestroyNow(now);
    EXPECT_EQ(TakeEvents(), (Events{"now.OnDisable", "now.OnDestroy"}));
    EXPECT_TRUE(now == nullptr && teller == nullptr);
    m_App.Step(0.001f);
    EXPECT_EQ(TakeEvents(),
              (Events{"later.Start", "later.Update", "later.LateUpdate", "later.OnDisable", "later.OnDestroy"}));
    EXPECT_EQ(later, nullptr);
    EXPECT_THROW(later->SetActive(true), NullReference);

    Ref<SceneObject> timed = SceneObject::Create("timed");
    DestroyAfter(timed, 0.1f);
    m_App.Step(2, 0.04f);
    EXPECT_TRUE(timed);
    m_App.Step(0.04f);
    EXPECT_FALSE(timed);
}

class Thrower : public Component {
 public:
    void Awake() override { throw std::runtime_error("no awakening"); }
    void Update() override { throw std::runtime_error("no update"); }
};

TEST_F(Frame, AThrowingCallbackHarmsNobodyElse) {
    std::vector<std::string> messages;
    m_App.Log().AddReceiver([&](const std::string& text, const std::string&, LogKind kind) {
        if (kind == LogKind::Exception) messages.push_back(text);
    });
    SceneObject::Create("a")->Add<Thrower>();
    SceneObject::Create("b")->Add<Teller>();
    TakeEvents();
    m_App.Step(2, 0.001f);
    EXPECT_EQ(messages, (Events{"no awakening", "no update", "no update"}));
    EXPECT_EQ(TakeEvents(), (Events{"b.Start", "b.Update", "b.LateUpdate", "b.Update", "b.LateUpdate"}));
}

class Follower : public Teller {
 public:
    static constexpr int LateRank = -1;
};

TEST_F(Frame, LateUpdatesFollowTheRankOfTheirClass) {
    SceneObject::Create("normal")->Add<Teller>();
    SceneObject::Create("early")->Add<Follower>();
    m_App.Step(0.001f);
    Events events = TakeEvents();
    EXPECT_EQ(Events(events.end() - 2, events.end()), (Events{"early.LateUpdate", "normal.LateUpdate"}));
}

TEST_F(Frame, ObjectsMarkedForItSurviveTheirScene) {
    Scene& scene = m_App.AddScene("first");
    m_App.SetActiveScene(scene);
    Ref<SceneObject> parent = SceneObject::Create("parent");
    parent->Placement().SetPosition({1, 2, 3});
    Ref<SceneObject> marked = SceneObject::Create("marked", &parent->Placement());
    marked->Survive();
    m_App.CloseScene(scene);
    EXPECT_FALSE(parent);
    ASSERT_TRUE(marked);
    EXPECT_EQ(marked->Placement().Position(), Vector3(1, 2, 3));
    EXPECT_EQ(FindActive("marked"), marked);
}

TEST(Run, EndsObjectsBeforeItsSingles) {
    struct Service {
        ~Service() { s_Events.push_back("service gone"); }
    };
    s_Events.clear();
    {
        App app;
        Single<Service>();
        SceneObject::Create("a")->Add<Teller>();
        TakeEvents();
        app.Pause(true);
    }
    EXPECT_EQ(TakeEvents(), (Events{"a.Paused", "a.OnQuit", "a.OnDisable", "a.OnDestroy", "service gone"}));
}

TEST_F(Frame, ADeadReferenceKeepsItsPlaceAsAKey) {
    std::unordered_map<Ref<SceneObject>, int> map;
    Ref<SceneObject> a = SceneObject::Create("a"), b = SceneObject::Create("b");
    map[a] = 1;
    map[b] = 2;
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
