/*
 * Plays short films of events in simulated time and compares what the events were told, and in
 * which order, with an expected sentence. The events append their calls to one string that the
 * fixture owns, and each check takes that string and leaves it empty, so an expectation covers
 * just what happened since the last one. Later cases let handlers throw or destroy the sequencer
 * in the middle of a step, and let timelines drive an actor by the sequencer's time.
 */
#include "engine/sequencer/sequencer.h"

#include <gtest/gtest.h>

#include "tests/support/animation.h"
#include "tests/support/log_recorder.h"

namespace engine {
namespace {

// Writes down what happens to the event, behind its object's name.
class Told final : public SequenceEvent {
 public:
    // The word is written before the handler runs, so the story has it even if the handler throws
    // or destroys the sequencer.
    void FireEvent() override { Tell("fires"), OnFire(); }
    void ProcessEvent(float seconds) override { Processed += seconds; }
    void PauseEvent() override { Tell("pauses"); }
    void ResumeEvent() override { Tell("resumes"); }
    void StopEvent() override { Tell("stops"); }
    void EndEvent() override { Tell("ends"); }
    void UndoEvent() override { Tell("undoes"); }
    void Tell(const char* what) const { *Story += (Story->empty() ? "" : ", ") + Name() + " " + what; }

    std::string* Story = nullptr;
    float Processed = 0;
    Callback<> OnFire;
};

struct Sequencing : testing::Test {
    Sequencing() {
        Film->Duration = 4;
        Film->PlaybackFinished += [this](Ref<Sequencer>) { ++Finishes; };
    }
    Ref<TimelineContainer> AddContainer(const std::string& name) {
        return SceneObject::Create(name, &Film->Placement())->Add<TimelineContainer>();
    }
    // Each event has a container of its own.
    Ref<Told> AddEvent(const std::string& name, float time, float duration) {
        auto event = AddContainer(name)->Host().Add<Told>();
        event->FireTime = time;
        event->Duration = duration;
        event->Story = &Story;
        return event;
    }
    std::string Take() { return std::exchange(Story, ""); }
    std::string After(float seconds) { return Run.Step(seconds), Take(); }

    // Events hold a pointer to this string. Members are destroyed in reverse order, so it outlives
    // both the film and the app, and an event can still write to it while they go down.
    std::string Story;
    int Finishes = 0;
    App Run;
    Ref<Sequencer> Film = SceneObject::Create("Film")->Add<Sequencer>();
};

TEST_F(Sequencing, EventsFireRunAndEndOnceAndAreStoppedLatestFirst) {
    auto a = AddEvent("a", 0, 2);
    AddEvent("b", 1, 0);
    AddEvent("c", 3.5f, 9);
    AddEvent("hidden", 1, 0)->Host().SetActive(false);
    EXPECT_EQ(After(1), "");
    Film->Play();
    EXPECT_EQ(Take(), "a fires");
    // These steps reach the seconds 1 to 5. The event c begins at 3.5 and would last until 12.5,
    // but the film is over at 4, so c does not end and is merely stopped later.
    for (const char* step : {"b fires, b ends", "a ends", "", "c fires", ""}) EXPECT_EQ(After(1), step);
    // One second out of two: the step that reaches the end at 2 ends the event without processing
    // it.
    EXPECT_EQ(a->Processed, 1);
    EXPECT_EQ(Finishes, 1);
    EXPECT_FALSE(Film->IsPlaying());
    Film->Stop();
    // Events that have already ended are stopped too.
    EXPECT_EQ(Take(), "c stops, b stops, a stops");
    Film->Play();
    EXPECT_EQ(Take(), "a fires");
}

TEST_F(Sequencing, ALongStepKeepsTheOrderOfTimeAndAnEndComesBeforeTheNextBeginning) {
    // In floats the first event ends a little after the second begins, so sorting by the bare
    // times would fire the second one too early.
    static_assert(0.1f + 0.6f > 0.7f);
    AddEvent("second", 0.7f, 1);
    AddEvent("first", 0.1f, 0.6f);
    Film->Play();
    EXPECT_EQ(After(3), "first fires, first ends, second fires, second ends");
}

TEST_F(Sequencing, TimeWrittenForwardEndsInTheNextStepAndBackwardUndoes) {
    auto line = AddEvent("line", 0.5f, 1.7f);
    AddEvent("fog", 1, 0);
    Film->Play();
    EXPECT_EQ(After(0.5f), "line fires");
    Film->SetTime(line->EndTime());
    EXPECT_EQ(Take(), "");
    // Even a step of no length catches up with everything between 0.5 and the written 2.2.
    EXPECT_EQ(After(0), "fog fires, fog ends, line ends");
    Film->SetTime(0.25f);
    EXPECT_EQ(Take(), "fog undoes, line undoes");
    EXPECT_EQ(After(0.25f), "line fires");
    Film->Host().SetActive(false);
    EXPECT_EQ(After(3), "line pauses");
    Film->Host().SetActive(true);
    Film->Stop();
    // The story was not taken after the film became active again, so the resume is still in it.
    EXPECT_EQ(After(3), "line resumes, line stops");
    EXPECT_EQ(Finishes, 0);
}

TEST_F(Sequencing, EventsMayFailOrDestroyTheSequencer) {
    LogRecorder exceptions(LogKind::Exception);
    AddEvent("a", 1, 0)->OnFire = [] { throw std::runtime_error("broken"); };
    AddEvent("b", 2, 1)->OnFire = [this] { DestroyNow(&Film->Host()); };
    AddEvent("c", 3, 0);
    Film->Play();
    // The exception of a is logged and a still ends. The event b is running when its sequencer
    // goes away, so it is paused, and c is not reached.
    EXPECT_EQ(After(4), "a fires, a ends, b fires, b pauses");
    EXPECT_EQ(exceptions.Texts.size(), 1u);
    EXPECT_EQ(Finishes, 0);
}

TEST_F(Sequencing, WhoeverHearsWhatATimelineMovesMayDestroyTheSequencer) {
    auto container = AddContainer("Timelines for Actor");
    container->AffectedObject = SceneObject::Create("Actor");
    container->AffectedObject->Placement().Moved = Callback<>([this] { DestroyNow(&Film->Host()); });
    Ref<Clip> walk = new Clip("walk", 1);
    walk->Tracks = {{"", {Curve(), Curve(), Curve()}}};
    container->Host().Add<AnimationTimeline>()->Cues = {{.Clip = walk}};
    Film->Play();
    // This one step covers the whole film, so the sequencer is destroyed in the same step that
    // would otherwise report the finish.
    Run.Step(Film->Duration);
    EXPECT_FALSE(Film);
    EXPECT_EQ(Finishes, 0);
}

TEST_F(Sequencing, AnAnimationTimelineFollowsTheTimeAndAnotherObject) {
    auto makeActor = [] { return AddMachine(SceneObject::Create("Actor"), {new Clip("idle", 1), new Clip("bow", 2)}); };
    auto first = makeActor(), second = makeActor();
    auto container = AddContainer("Timelines for Actor");
    container->AffectedObject = &first->Host();
    auto timeline = container->Host().Add<AnimationTimeline>();
    timeline->Cues = {{1, "bow"}};
    Film->Play();
    Run.Step(0.5f);
    EXPECT_EQ(first->CurrentState().NameHash, StateHash("idle"));
    Film->SetTime(2);
    Run.Step(0.0f);
    EXPECT_EQ(first->CurrentState().NameHash, StateHash("bow"));
    // The cue begins at 1 and the clip lasts 2 seconds: (2 - 1) / 2.
    EXPECT_FLOAT_EQ(first->CurrentState().NormalizedTime, 0.5f);

    container->AffectedObject = &second->Host();
    timeline->StartAgain();
    Run.Step(0.5f);
    EXPECT_EQ(second->CurrentState().NameHash, StateHash("bow"));
    // The film is at 2.5 now, so the second actor joins in the middle of the clip: (2.5 - 1) / 2.
    EXPECT_FLOAT_EQ(second->CurrentState().NormalizedTime, 0.75f);
}

}  // namespace
}  // namespace engine
