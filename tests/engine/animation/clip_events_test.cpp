#include <gtest/gtest.h>

#include "engine/animation/simple_animation.h"
#include "tests/support/animation.h"
#include "tests/support/call_recorder.h"

namespace engine {
namespace {

using Texts = std::vector<std::string>;

class ClipEvents : public ::testing::Test {
 protected:
    ClipEvents() {
        for (const Ref<Clip>& clip : {m_Run, m_Idle}) {
            clip->Events = {{1, "End"}, {0.5f, "Half"}, {3, "Late"}, {0, "Start"}};
        }
        m_Idle->Events = {{0, "IdleStart"}, {0.25f, "IdleQuarter"}, {0.75f, "IdleLate"}};
    }
    Ref<StateMachine> Run(WrapMode mode = WrapMode::Loop) {
        m_Run->WrapMode = mode;
        Ref<StateMachine> machine = AddMachine(m_Object, {m_Run, m_Idle});
        m_Recorder = RecordCalls<"Start", "Half", "End", "Late", "IdleStart", "IdleQuarter", "IdleLate">(m_Object);
        return machine;
    }
    Texts After(float seconds) {
        m_App.Step(seconds);
        return m_Recorder->TakeMethods();
    }

    App m_App;
    Ref<Clip> m_Run = new Clip("run", 1), m_Idle = new Clip("idle", 1);
    Ref<SceneObject> m_Object = SceneObject::Create("Hero");
    Ref<CallRecorder> m_Recorder;
};

TEST_F(ClipEvents, ComeAtTheirTimeInEveryLoop) {
    Run();
    const struct {
        float seconds;
        Texts events;
    } frames[] = {
        {0.25f, {"Start"}},  // the first frame shows the beginning
        {0.25f, {}},
        {0.25f, {"Half"}},
        {0.25f, {}},
        {0.25f, {"End", "Late", "Start"}},
        {0, {}},
        {1.75f, {"Half", "End", "Late", "Start", "Half"}},
    };
    for (const auto& frame : frames) EXPECT_EQ(After(frame.seconds), frame.events);
}

TEST_F(ClipEvents, FollowTheWrapMode) {
    const struct {
        WrapMode mode;
        Texts events;
    } cases[] = {
        {WrapMode::Default, {"Half", "End", "Late"}},
        {WrapMode::Once, {"Half", "End", "Late"}},
        {WrapMode::PingPong, {"Half", "End", "Late", "Half", "Start", "Half", "End", "Late"}},
    };
    Ref<StateMachine> machine = Run();
    for (const auto& c : cases) {
        m_Run->WrapMode = c.mode;
        machine->Play("run");
        EXPECT_EQ(After(1), Texts{"Start"}) << EnumName(c.mode);
        EXPECT_EQ(After(3.25f), c.events) << EnumName(c.mode);
    }
}

TEST_F(ClipEvents, ComeFromTheStartOnAndNeverAfterAJump) {
    Ref<StateMachine> machine = Run();
    machine->Play("run_mirror", 0.5f);
    EXPECT_EQ(After(1), Texts{"Half"});
    machine->Play("idle");
    EXPECT_EQ(After(1), Texts{"IdleStart"});
    // A state that is playing starts anew.
    machine->Play("idle", 0.2f);
    EXPECT_EQ(After(1), Texts{});
    EXPECT_EQ(After(0.05f), Texts{"IdleQuarter"});
}

TEST_F(ClipEvents, AClipThatIsLeftFiresUntilItsBlendEnds) {
    Ref<StateMachine> machine = Run();
    After(1);
    machine->CrossFade("idle", 0.6f);
    EXPECT_EQ(After(0.25f), Texts{"IdleStart"});
    // The blend ends after 0.6 of these 1.25 seconds.
    EXPECT_EQ(After(1.25f), (Texts{"Half", "IdleQuarter", "IdleLate"}));
    machine->CrossFade("run", 0.5f);
    After(0.25f);
    EXPECT_EQ(After(0.25f), Texts{});
}

TEST_F(ClipEvents, StayFewWhateverTheClipTheStartAndTheSpeed) {
    Ref<StateMachine> machine = Run();
    machine->Play("run", 1e20f);
    EXPECT_EQ(After(1), Texts{"Start"});
    m_Run->Length = 1e-30f;
    m_Run->Events = {{0, "Start"}};
    machine->Play("run");
    After(1);
    EXPECT_EQ(After(2.5f), (Texts{"Start", "Start"}));
    machine->SetSpeed(1e9f);
    EXPECT_LE(After(1).size(), 101u);
}

TEST_F(ClipEvents, CarryTheirObjectToAllThatPlayTheClip) {
    Ref<SceneObject> other = SceneObject::Create("Other");
    Run();
    AddMachine(other, {m_Run});
    Ref<CallRecorder> recorder = RecordCalls<"Start">(other);
    m_Run->Events = {{0, "Start", m_Object}, {0, "NobodyHearsThis"}};
    m_App.Step();
    for (const Ref<CallRecorder>& one : {m_Recorder, recorder}) {
        ASSERT_EQ(one->Calls.size(), 1u);
        EXPECT_EQ(one->Calls[0].Argument, Value(m_Object));
    }
}

TEST_F(ClipEvents, EndWithTheirObject) {
    Run();
    m_Recorder->OnCall = [&](const CallRecorder::Call& call) {
        if (call.Method == "Half") m_Object->SetActive(false);
        if (call.Method == "End") DestroyNow(m_Object);
    };
    After(1);
    EXPECT_EQ(After(2), Texts{"Half"});
    m_Object->SetActive(true);
    m_Run->Events[1].Time = 1;
    After(1);
    m_App.Step(5.0f);
    EXPECT_FALSE(m_Object);
}

TEST_F(ClipEvents, ComeFromASimpleAnimationToo) {
    Ref<SimpleAnimation> animation = m_Object->Add<SimpleAnimation>();
    animation->Clip = m_Run;
    animation->PlaysAutomatically = false;
    m_Recorder = RecordCalls<"Start", "Half", "End", "Late">(m_Object);
    EXPECT_EQ(After(1), Texts{});
    animation->Play();
    EXPECT_EQ(After(1), Texts{"Start"});
    EXPECT_TRUE(animation->IsPlaying());
    EXPECT_EQ(After(5), (Texts{"Half", "End", "Late"}));
    EXPECT_FALSE(animation->IsPlaying());
    animation->PlaysAutomatically = true;
    animation->SetEnabled(false);
    animation->SetEnabled(true);
    EXPECT_EQ(After(1), Texts{"Start"});
}

}  // namespace
}  // namespace engine
