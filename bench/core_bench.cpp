// Events on the bus.
#include <benchmark/benchmark.h>

#include "core/event_dispatcher.h"
#include "engine/objects/app.h"

namespace {

struct Listener {
    float Sum = 0;
    [[gnu::noinline]] void OnLoad(float progress) { benchmark::DoNotOptimize(Sum += progress); }
};

void TenDirectCalls(benchmark::State& state) {
    Listener listeners[10];
    for (auto _ : state) {
        for (Listener& listener : listeners) listener.OnLoad(0.5f);
    }
}
BENCHMARK(TenDirectCalls);

void AnEventWithTenListeners(benchmark::State& state) {
    engine::App app;
    Listener listeners[10];
    for (Listener& listener : listeners) {
        EventDispatcher::AddEventListener<float>("AssetLoadEvent.Load", {&listener, &Listener::OnLoad});
    }
    for (auto _ : state) EventDispatcher::TriggerEvent("AssetLoadEvent.Load", 0.5f);
}
BENCHMARK(AnEventWithTenListeners);

}  // namespace
