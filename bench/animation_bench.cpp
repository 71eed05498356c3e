// Frames of a crowd that moves.
#include <benchmark/benchmark.h>

#include "tests/support/animation.h"
#include "tests/support/call_recorder.h"

namespace engine {
namespace {

constexpr int Count = 500;

Curve Swing() {
    return Curve({{0, 0, 1, 1}, {0.5f, 1, 0, 0}, {1, 0, -1, -1}});
}

// 500 objects, each with so many bones that move, and with five clip events a second. Every tenth blends to another
// clip in each frame.
void FramesOfAnimatedObjects(benchmark::State& state) {
    App app;
    Ref<Clip> clips[] = {new Clip("run", 1), new Clip("walk", 1)};
    for (const Ref<Clip>& clip : clips) {
        clip->WrapMode = WrapMode::Loop;
        for (int i = 0; i < 5; ++i) clip->Events.push_back({0.2f * float(i), "OnAnimationEvent", clip});
        for (int i = 0; i < state.range(0); ++i) {
            clip->Tracks.push_back(
                {"Bone" + std::to_string(i), {Swing(), Swing(), Swing()}, {Swing(), Swing(), Swing()}});
        }
    }
    std::vector<Ref<StateMachine>> machines;
    std::vector<Ref<CallRecorder>> recorders;
    for (int i = 0; i < Count; ++i) {
        Ref<SceneObject> object = SceneObject::Create("Actor");
        for (int j = 0; j < state.range(0); ++j) {
            SceneObject::Create("Bone" + std::to_string(j), &object->Placement());
        }
        machines.push_back(AddMachine(object, {clips[0], clips[1]}));
        machines.back()->Play("run", float(i) / Count);
        recorders.push_back(RecordCalls<"OnAnimationEvent">(object));
    }
    size_t frame = 0, events = 0;
    for (auto _ : state) {
        for (size_t i = frame++ % 10; i < Count; i += 10) machines[i]->CrossFade("walk_mirror", 0.15f);
        app.Step();
        if (frame % 30 == 0) {
            for (const Ref<CallRecorder>& recorder : recorders) events += recorder->TakeMethods().size();
        }
    }
    state.counters["events"] = benchmark::Counter(double(events), benchmark::Counter::kAvgIterations);
}
BENCHMARK(FramesOfAnimatedObjects)->Arg(0)->Arg(30)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace engine
