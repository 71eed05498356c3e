// The cost of instances of templates, and of frames with many components.
#include <benchmark/benchmark.h>
#include <fmt/format.h>
#include <malloc.h>

#include "engine/assets/instantiate.h"
#include "engine/members/describe.h"
#include "tests/support/content.h"

namespace engine {
namespace {

class Part : public Component {
 public:
    std::string Text;
    float Size = 1;
    Vector3 Offset;
    Ref<SceneObject> Target;
};

class Counter : public Component {
 public:
    void Update() override { ++Count; }
    int Count = 0;
};

// 20 objects with a component each.
std::string TemplateText() {
    std::string children;
    for (int i = 1; i < 20; ++i) {
        children += fmt::format(R"({}{{"name": "Part{}", "components": [{{"class": "Part", "Text": "part", "Size": 2,
                                "Offset": [1, 2, 3], "Target": "Root/Part1"}}]}})",
                                i > 1 ? "," : "", i);
    }
    return R"({"name": "Root", "components": [{"class": "Part"}], "children": [)" + children + "]}";
}

void InstantiateTemplate(benchmark::State& state) {
    App app;
    Describe<Part>("Part").Base<Component>().Fields<&Part::Text, &Part::Size, &Part::Offset, &Part::Target>();
    Ref<SceneObject> original = MakeTemplate(TemplateText());
    std::vector<Ref<SceneObject>> instances;
    size_t bytes = 0;
    for (auto _ : state) {
        size_t before = mallinfo2().uordblks;
        for (int i = 0; i < 1000; ++i) instances.push_back(Instantiate(original));
        bytes = mallinfo2().uordblks - before;
        state.PauseTiming();
        for (const auto& instance : std::exchange(instances, {})) DestroyNow(instance);
        app.Step();
        state.ResumeTiming();
    }
    state.counters["bytes each"] = double(bytes) / 1000;
}
BENCHMARK(InstantiateTemplate)->Unit(benchmark::kMillisecond);

void StepComponents(benchmark::State& state) {
    App app;
    for (int i = 0; i < 10000; ++i) SceneObject::Create("counter")->Add<Counter>();
    app.Step();
    for (auto _ : state) app.Step();
}
BENCHMARK(StepComponents)->Unit(benchmark::kMicrosecond);

// The measure of the above: it may take three times as long.
void CallVirtually(benchmark::State& state) {
    App app;
    std::vector<Component*> calls;
    for (int i = 0; i < 10000; ++i) calls.push_back(SceneObject::Create("counter")->Add<Counter>().get());
    for (auto _ : state) {
        for (Component* component : calls) component->Update();
    }
}
BENCHMARK(CallVirtually)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
