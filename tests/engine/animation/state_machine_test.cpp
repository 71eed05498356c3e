#include <gtest/gtest.h>

#include "engine/animation/simple_animation.h"
#include "engine/base/format.h"
#include "engine/members/describe.h"
#include "tests/support/animation.h"
#include "tests/support/log_recorder.h"

namespace engine {
namespace {

using Texts = std::vector<std::string>;

class StateMachines : public ::testing::Test {
 protected:
    Ref<StateMachine> Machine() { return AddMachine(m_Object, {m_Idle, m_Run}); }

    App m_App;
    LogRecorder m_Log;
    Ref<Clip> m_Idle = new Clip("idle", 2), m_Run = new Clip("run", 1);
    Ref<SceneObject> m_Object = SceneObject::Create("Hero");
};

TEST(StateHash, IsTheChecksumOfTheName) {
    EXPECT_EQ(StateHash("123456789"), int(0xCBF43926));
}

TEST_F(StateMachines, StayInAStateUntilTheBlendHasEnded) {
    Ref<StateMachine> machine = Machine();
    m_App.Step(0.5f);
    machine->CrossFade("run_mirror", 0.25f, 0.5f);  // half a second
    EXPECT_EQ(machine->CurrentState().NameHash, StateHash("idle"));
    const struct {
        const char* state;
        float time;
    } frames[] = {{"idle", 0.125f}, {"idle", 0.25f}, {"run_mirror", 1}, {"run_mirror", 1.25f}};
    for (const auto& frame : frames) {
        m_App.Step(0.25f);
        EXPECT_EQ(machine->CurrentState().NameHash, StateHash(frame.state));
        EXPECT_FLOAT_EQ(machine->CurrentState().NormalizedTime, frame.time);
    }
}

TEST_F(StateMachines, TellAllAboutTheirState) {
    Ref<StateMachineAsset> asset = new StateMachineAsset({m_Idle});
    asset->States = {{.Name = "hit", .Group = "fight", .Clip = m_Run, .Speed = 2, .Loops = true, .Tag = "busy"}};
    Ref<StateMachine> machine = m_Object->Add<StateMachine>();
    machine->SetAsset(asset);
    StateInfo info = machine->CurrentState();
    EXPECT_EQ(std::tuple(info.NameHash, info.PathHash, info.TagHash),
              std::tuple(StateHash("hit"), StateHash("fight.hit"), StateHash("busy")));
    EXPECT_EQ(std::tuple(info.Length, info.Speed, info.SpeedFactor, info.Loops), std::tuple(0.5f, 2.0f, 1.0f, true));
    machine->SetSpeed(0.5f);
    m_App.Step(2, 2);
    EXPECT_EQ(machine->CurrentState().NormalizedTime, 2);
    machine->SetSpeed(-1);
    m_App.Step(1);
    EXPECT_EQ(machine->CurrentState().NormalizedTime, 2);
}

TEST_F(StateMachines, AnUnknownStateIsLoggedOnce) {
    Ref<StateMachine> machine = Machine();
    m_App.Step();
    machine->Play("fly");
    machine->CrossFade(7, 0.5f);
    m_App.Step(2);
    EXPECT_EQ(m_Log.Texts,
              (Texts{"Hero (StateMachine) has no state \"fly\"", "Hero (StateMachine) has no state with the hash 7"}));
    EXPECT_EQ(machine->CurrentState().NameHash, StateHash("idle"));
}

TEST_F(StateMachines, ForgetTheirStateWithTheirObject) {
    Ref<StateMachine> machine = Machine();
    machine->Play("run");
    m_App.Step();
    machine->SetEnabled(false);
    machine->SetEnabled(true);
    EXPECT_EQ(machine->CurrentState().NameHash, StateHash("run"));
    machine->Play("run");
    m_Object->SetActive(false);
    EXPECT_FALSE(machine->Initialized());
    machine->Play("run");
    m_Object->SetActive(true);
    m_App.Step();
    EXPECT_EQ(machine->CurrentState().NameHash, StateHash("idle"));

    // The state is forgotten also while the machine itself is switched off; requests wait until it is on.
    machine->Play("run");
    m_App.Step();
    machine->SetEnabled(false);
    m_Object->SetActive(false);
    m_Object->SetActive(true);
    EXPECT_EQ(machine->CurrentState().NameHash, 0);
    machine->SetEnabled(true);
    EXPECT_EQ(machine->CurrentState().NameHash, StateHash("idle"));
    machine->SetEnabled(false);
    m_Object->SetActive(false);
    m_Object->SetActive(true);
    machine->Play("run");
    machine->SetEnabled(true);
    m_App.Step();
    EXPECT_EQ(machine->CurrentState().NameHash, StateHash("run"));

    Single<Animation>().HoldsMachines = true;
    EXPECT_FALSE(machine->Initialized());
}

struct Reviver : Component {
    void OnDisable() override { Host().SetActive(true); }
};

TEST_F(StateMachines, BeginAnewWhereACallbackBringsTheirObjectBack) {
    m_Object->Add<Reviver>();
    Ref<StateMachine> machine = Machine();
    machine->Play("run");
    m_App.Step();
    m_Object->SetActive(false);
    m_App.Step();
    EXPECT_EQ(machine->CurrentState().NameHash, StateHash("idle"));
}

struct Observer : StateBehaviour {};

TEST_F(StateMachines, TellTheirBehaviours) {
    Describe<Observer>("Observer").Base<StateBehaviour>();
    Ref<StateMachineAsset> asset = new StateMachineAsset;
    asset->States = {{.Name = "idle", .Clip = m_Idle, .Behaviours = {"Observer"}},
                     {.Name = "hit", .Group = "fight", .Clip = m_Run, .Behaviours = {"Observer"}},
                     {.Name = "fall", .Group = "fight", .Clip = m_Run, .Behaviours = {"Observer", "Clip"}}};
    Ref<StateMachine> machine = m_Object->Add<StateMachine>();
    machine->SetAsset(asset);
    Texts events;
    std::unordered_map<int, std::string> names;
    for (const char* name : {"idle", "hit", "fall", "fight"}) names[StateHash(name)] = name;
    auto note = [&](const char* what) {
        return [&events, &names, what](Ref<StateMachine>, StateInfo info, int) {
            events.push_back(what + names[info.NameHash]);
        };
    };
    auto noteGroup = [&](const char* what) {
        return [&events, &names, what](Ref<StateMachine>, int group) { events.push_back(what + names[group]); };
    };
    auto observers = machine->Behaviours<Observer>();
    ASSERT_EQ(observers.size(), 3u);
    EXPECT_EQ(m_Log.Texts.size(), 1u);
    for (const auto& observer : observers) {
        observer->OnEnter += StateBehaviour::StateEvent::Entry(note("enter "));
        observer->OnExit += StateBehaviour::StateEvent::Entry(note("exit "));
        observer->OnGroupEnter += StateBehaviour::GroupEvent::Entry(noteGroup("group enter "));
        observer->OnGroupExit += StateBehaviour::GroupEvent::Entry(noteGroup("group exit "));
    }
    observers[0]->OnUpdate += StateBehaviour::StateEvent::Entry(note("update "));

    auto frame = [&] {
        m_App.Step(0.5f);
        return std::exchange(events, {});
    };
    EXPECT_EQ(frame(), Texts{"enter idle"});
    machine->CrossFade("hit", 0.5f);  // a second
    EXPECT_EQ(frame(), (Texts{"update idle", "group enter fight", "enter hit"}));
    EXPECT_EQ(frame(), Texts{"update idle"});
    EXPECT_EQ(frame(), (Texts{"update idle", "exit idle"}));
    machine->Play("fall");
    EXPECT_EQ(frame(), (Texts{"exit hit", "enter fall"}));
    // A state that a listener plays begins in the next frame.
    observers[0]->OnEnter =
        StateBehaviour::StateEvent::Entry([&](Ref<StateMachine> same, StateInfo, int) { same->Play("hit"); });
    machine->Play("idle");
    EXPECT_EQ(frame(), (Texts{"exit fall", "group exit fight"}));
    EXPECT_EQ(frame(), (Texts{"exit idle", "group enter fight", "enter hit"}));
}

Curve Line(float from, float to) {
    return Curve({{0, from, 0, to - from}, {1, to, to - from, 0}});
}

TEST_F(StateMachines, MoveWhatTheirClipsHaveCurvesFor) {
    Ref<SceneObject> arm = SceneObject::Create("Arm", &m_Object->Placement());
    arm->Placement().SetLocalPosition({9, 9, 9});
    m_Idle->Length = 1;
    m_Idle->Tracks = {{"", {Line(0, 8), Line(0, 0), Line(0, 0)}},
                      {"Arm", {}, {Line(0, 0), Line(0, 90), Line(0, 0)}},
                      {"Leg", {Line(0, 0), Line(0, 0), Line(0, 0)}}};
    m_Run->Tracks = {{"", {Line(16, 16), Line(0, 0), Line(0, 0)}, {}, {Line(2, 2), Line(2, 2), Line(2, 2)}}};
    Ref<StateMachine> machine = Machine();
    const Transform& body = m_Object->Placement();
    m_App.Step(2, 0.5f);
    EXPECT_EQ(body.LocalPosition(), Vector3(4, 0, 0));
    EXPECT_NEAR(arm->Placement().LocalEulerAngles().y, 45, 1e-3);
    EXPECT_EQ(arm->Placement().LocalPosition(), Vector3(9, 9, 9));

    machine->CrossFade("run", 1);
    m_App.Step(2, 0.5f);
    EXPECT_EQ(body.LocalPosition(), Vector3(12, 0, 0));  // half way from 8 to 16
    m_App.Step(0.5f);
    EXPECT_EQ(body.LocalPosition(), Vector3(16, 0, 0));
    EXPECT_EQ(body.LocalScale(), Vector3(2, 2, 2));
}

TEST_F(StateMachines, AllThatIsAnimatedHasMovedBeforeAnybodyHearsOfIt) {
    Ref<SceneObject> other = SceneObject::Create("Other");
    m_Idle->Tracks = {{"", {Line(0, 8), Line(0, 0), Line(0, 0)}}, {"Arm", {Line(0, 8), Line(0, 0), Line(0, 0)}}};
    Machine();
    other->Add<SimpleAnimation>()->Clip = m_Idle;
    Texts places;
    for (const Ref<SceneObject>& object : {m_Object, other}) {
        SceneObject::Create("Arm", &object->Placement());
        object->Placement().Moved = Callback<>([&, object] {
            places.push_back(Format("{0} {1}", object->Find("Arm")->Placement().Position().x, other->Active()));
            // Who hears of it may switch off what is moving.
            for (const Ref<SceneObject>& one : {m_Object, other}) one->SetActive(false);
        });
    }
    m_App.Step(2, 0.5f);
    EXPECT_EQ(places, (Texts{"8 True", "8 False"}));
}

TEST_F(StateMachines, PlayOtherClipsInThePlaceOfTheirOwn) {
    Ref<StateMachine> machine = Machine();
    machine->ReplacedClips["idle"] = new Clip("idle", 4);
    EXPECT_EQ(machine->CurrentState().Length, 4);
    machine->ReplacedClips["idle"] = nullptr;
    EXPECT_EQ(machine->CurrentState().Length, 2);
}

}  // namespace
}  // namespace engine
