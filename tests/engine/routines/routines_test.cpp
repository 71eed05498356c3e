/*
 * Checks routines, which are coroutines run in slices by the frames of an App, and the timed calls
 * of a component. A Worker holds the routines under test and notes what happens in Events; a test
 * starts one, steps the App and takes the events noted since its last look. Much of it concerns
 * what is left running after a routine stops itself, loses its host or waits for another.
 */
#include <gtest/gtest.h>

#include "engine/objects/app.h"

namespace engine {
namespace {

class Worker : public Component {
 public:
    std::vector<std::string> Events;
    Routine Running;

    // The part before the first wait runs inside StartRoutine. Count(2) notes "slice 0" at once,
    // "slice 1" in the next frame and "end" in the one after; Count(0) would note only "end".
    Routine Count(int slices) {
        for (int i = 0; i < slices; ++i) {
            Events.push_back("slice " + std::to_string(i));
            co_await NextFrame();
        }
        Events.push_back("end");
    }
    Routine Wait(float seconds) {
        co_await Seconds(seconds);
        Events.push_back("waited");
    }
    Routine Nest() {
        co_await Count(1);
        Events.push_back("parent goes on");
        // The exception ends the child alone. The parent resumes after this wait as if the child
        // had finished.
        co_await Fail();
        Events.push_back("also after a failure");
    }
    Routine Fail() {
        co_await NextFrame();
        throw std::runtime_error("lost");
    }
    Routine StopItself() {
        co_await NextFrame();
        // This stops the running routine too, but only from its next wait on. The Count started
        // afterwards is not affected and runs its first slice inside StartRoutine, so "slice 0"
        // comes before "still in the slice".
        StopRoutines();
        Running = StartRoutine(Count(1));
        Events.push_back("still in the slice");
        co_await NextFrame();
        Events.push_back("never");
    }
    Routine DestroyHost() {
        co_await NextFrame();
        DestroyNow(&Host());
        Events.push_back("finished");
        *Survivor = Events.back();
        co_await NextFrame();
        *Survivor = "never";
    }
    // Has no end of its own, so it lasts until it is stopped or its host goes. The counter belongs
    // to the test.
    Routine FrameEnds(int* count) {
        while (true) {
            co_await EndOfFrame();
            ++*count;
        }
    }
    Routine Await(Routine other, std::string name) {
        co_await other;
        Events.push_back(name);
    }
    // The stopped slice goes on to its next wait, which is for a routine that has not started.
    Routine StopAndAwait() {
        co_await NextFrame();
        StopRoutines();
        co_await Count(0);
        Events.push_back("never");
    }
    // The first increment belongs to the slice that destroys the host and still happens; the
    // second lies behind a wait and is not reached, so the count stays at 1.
    Routine DestroyAndAwait(int* slices) {
        co_await NextFrame();
        DestroyNow(&Host());
        ++*slices;
        co_await Count(1);
        ++*slices;
    }
    // Points to a string of the test, which can be read after the worker is destroyed.
    std::string* Survivor = nullptr;

    // With ComesBack set, the object is activated again while its deactivation is still under way.
    void OnDisable() override {
        if (ComesBack) Host().SetActive(true);
    }
    bool ComesBack = false;

    void Call() { Events.push_back("call"); }
    // Cancels its own schedule from inside the call, so repeats that are already due in the same
    // step must be dropped as well.
    void CancelMe() {
        Events.push_back("cancel");
        CancelCalls(&Worker::CancelMe);
    }
};

class RoutineTest : public ::testing::Test {
 protected:
    // Empties the list as it returns it, so a check sees only what came after the previous one.
    std::vector<std::string> Take() { return std::exchange(m_Worker->Events, {}); }
    using Events = std::vector<std::string>;

    App m_App;
    Ref<Worker> m_Worker = SceneObject::Create("worker")->Add<Worker>();
};

TEST_F(RoutineTest, RunsAtOnceAndThenOneSliceAFrame) {
    Routine routine = m_Worker->StartRoutine(m_Worker->Count(2));
    EXPECT_EQ(Take(), Events{"slice 0"});
    m_App.Step();
    EXPECT_EQ(Take(), Events{"slice 1"});
    m_App.Step();
    EXPECT_EQ(Take(), Events{"end"});
    EXPECT_FALSE(routine.Running());
}

TEST_F(RoutineTest, WaitsForSecondsWithoutSlippingAFrame) {
    m_Worker->StartRoutine(m_Worker->Wait(1.0f / 30));
    m_App.Step(1.0f / 30);
    EXPECT_EQ(Take(), Events{"waited"});
    m_Worker->StartRoutine(m_Worker->Wait(0.1f));
    // Two steps reach about 0.067 s of the 0.1 s. The third reaches 0.1 s only to within float
    // rounding, and must still count as enough rather than cost one more frame.
    m_App.Step(2, 1.0f / 30);
    EXPECT_EQ(Take(), Events{});
    m_App.Step(1.0f / 30);
    EXPECT_EQ(Take(), Events{"waited"});
}

TEST_F(RoutineTest, AParentGoesOnWhereItsChildEnds) {
    m_Worker->StartRoutine(m_Worker->Nest());
    // In this one step the child ends, the parent goes on and Fail runs up to its wait. A finished
    // child costs its parent no extra frame.
    m_App.Step();
    EXPECT_EQ(Take(), (Events{"slice 0", "end", "parent goes on"}));
    m_App.Step();
    EXPECT_EQ(Take(), Events{"also after a failure"});
}

TEST_F(RoutineTest, MayStopItselfAndStartAnother) {
    m_Worker->StartRoutine(m_Worker->StopItself());
    m_App.Step();
    EXPECT_EQ(Take(), (Events{"slice 0", "still in the slice"}));
    m_App.Step(2);
    EXPECT_EQ(Take(), Events{"end"});
}

TEST_F(RoutineTest, FinishesItsSliceWhenItDestroysItsHost) {
    std::string last;
    m_Worker->Survivor = &last;
    m_Worker->StartRoutine(m_Worker->DestroyHost());
    m_App.Step(3);
    EXPECT_EQ(last, "finished");
}

TEST_F(RoutineTest, EndsWhenItsObjectStopsBeingActive) {
    m_Worker->StartRoutine(m_Worker->Count(5));
    // Disabling the component does not stop its routines, as "slice 1" shows. Deactivating the
    // object does, and activating it again does not bring them back.
    m_Worker->SetEnabled(false);
    m_App.Step();
    EXPECT_EQ(Take(), (Events{"slice 0", "slice 1"}));
    m_Worker->Host().SetActive(false);
    // On an inactive object nothing is started, and the returned routine tests as false.
    EXPECT_FALSE(m_Worker->StartRoutine(m_Worker->Count(1)));
    m_Worker->Host().SetActive(true);
    m_App.Step();
    EXPECT_EQ(Take(), Events{});
}

TEST_F(RoutineTest, EndsEvenWhenItsObjectIsActivatedAgainAtOnce) {
    m_Worker->StartRoutine(m_Worker->Count(5));
    m_Worker->ComesBack = true;
    // OnDisable undoes this before it returns, so the object ends up active. The routine has ended
    // all the same, and only its first slice was noted.
    m_Worker->Host().SetActive(false);
    EXPECT_TRUE(m_Worker->Host().Active());
    m_App.Step();
    EXPECT_EQ(Take(), Events{"slice 0"});
}

TEST_F(RoutineTest, SeveralRoutinesMayWaitForTheSameOne) {
    Routine counted = m_Worker->StartRoutine(m_Worker->Count(1));
    m_Worker->StartRoutine(m_Worker->Await(counted, "first"));
    m_Worker->StartRoutine(m_Worker->Await(counted, "second"));
    m_App.Step();
    // Both waiters resume in the frame in which the counted routine ends, in the order in which
    // they began to wait.
    EXPECT_EQ(Take(), (Events{"slice 0", "end", "first", "second"}));
}

TEST_F(RoutineTest, AStoppedSliceEndsAtItsWaitForAnotherRoutine) {
    m_Worker->StartRoutine(m_Worker->StopAndAwait());
    m_App.Step(3);
    EXPECT_EQ(Take(), Events{});
    int slices = 0;
    m_Worker->StartRoutine(m_Worker->DestroyAndAwait(&slices));
    m_App.Step(3);
    EXPECT_EQ(slices, 1);
}

TEST_F(RoutineTest, ResumesOnceAtTheEndOfEachFrame) {
    int count = 0;
    m_Worker->StartRoutine(m_Worker->FrameEnds(&count));
    for (int frame = 1; frame <= 3; ++frame) {
        m_App.Step();
        EXPECT_EQ(count, frame);
    }
}

TEST_F(RoutineTest, TimedCallsKeepTheirAverageRate) {
    m_Worker->CallRepeating(&Worker::Call, 0, 0.1f);
    EXPECT_EQ(Take(), Events{});
    m_App.Step(0.05f);
    EXPECT_EQ(Take().size(), 1u);
    // The first step made the call due at 0. This one reaches 0.4 s and makes those due at 0.1,
    // 0.2, 0.3 and 0.4 together, so a long frame loses none.
    m_App.Step(0.35f);
    EXPECT_EQ(Take().size(), 4u);
    // Unlike routines, timed calls go on while the object is inactive.
    m_Worker->Host().SetActive(false);
    m_App.Step(0.1f);
    EXPECT_EQ(Take().size(), 1u);
    m_Worker->CancelCalls(&Worker::Call);

    m_Worker->CallRepeating(&Worker::Call, 0, 0.1f, true);
    m_App.Step(1);
    EXPECT_EQ(Take().size(), 1u);
    m_Worker->CancelCalls();

    m_Worker->CallRepeating(&Worker::CancelMe, 0.05f, 0.1f);
    EXPECT_TRUE(m_Worker->IsCallPending(&Worker::CancelMe));
    // Calls at 0.05, 0.15, 0.25, 0.35 and 0.45 s would all fall in this step; the first cancels
    // the rest.
    m_App.Step(0.5f);
    EXPECT_EQ(Take(), Events{"cancel"});
    EXPECT_FALSE(m_Worker->IsCallPending(&Worker::CancelMe));
}

TEST_F(RoutineTest, TimedCallsAddUpUntilTheyStartAnew) {
    // CallAfter adds to what is pending, so both calls come.
    for (float delay : {0.1f, 0.2f}) m_Worker->CallAfter(&Worker::Call, delay);
    m_App.Step(0.3f);
    EXPECT_EQ(Take().size(), 2u);

    // RestartCall replaces the pending call, so only the delay of 0.3 s counts: nothing after 0.2
    // s, one call after 0.4 s.
    for (float delay : {0.1f, 0.3f}) m_Worker->RestartCall(&Worker::Call, delay);
    m_App.Step(0.2f);
    EXPECT_EQ(Take(), Events{});
    m_App.Step(0.2f);
    EXPECT_EQ(Take(), Events{"call"});

    for (int i = 0; i < 2; ++i) m_Worker->RestartRepeating(&Worker::Call, 0, 0.1f);
    m_App.Step(0.05f);
    EXPECT_EQ(Take(), Events{"call"});
}

TEST_F(RoutineTest, CallsThatALoadSchedulesWaitForTheNextFrame) {
    struct Answer final : FrameService {
        void OnCalls() override {
            // Target is cleared as it is used, so just one call is scheduled. Its delay is 0, yet
            // it waits for the next frame because it was made during OnCalls.
            if (Target) std::exchange(Target, nullptr)->CallAfter(&Worker::Call, 0);
        }
        Ref<Worker> Target;
    } answer;
    answer.Target = m_Worker;
    m_App.AddService(answer);
    m_App.Step();
    EXPECT_EQ(Take(), Events{});
    m_App.Step();
    EXPECT_EQ(Take(), Events{"call"});
}

}  // namespace
}  // namespace engine
