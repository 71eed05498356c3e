// A frame in which a list is dragged costs the same, however long the list is.
#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include "engine/input/input.h"
#include "engine/objects/app.h"
#include "engine/physics/collider.h"
#include "engine/widgets/label.h"
#include "engine/widgets/panel.h"
#include "exposed.h"
#include "ui/widgets/ui_list_view.h"

namespace {

using engine::Ref;
using engine::SceneObject;

Ref<UIListView> MakeList(int items) {
    auto panel = SceneObject::Create("window")->Add<engine::Panel>();
    panel->SetClipping(engine::Clipping::Hard);
    panel->SetBaseRegion({0, 0, 400, 600});
    auto cell = SceneObject::Create("cell");
    cell->SetActive(false);
    cell->Add<engine::Label>()->SetSize(400, 40);
    cell->Add<engine::BoxCollider>();
    cell->Add<UIListCell>();

    auto list = SceneObject::Create("list", &panel->Placement())->Add<UIListView>();
    list->AddCellPrefab(cell);
    list->onInit = [](const auto&, const Ref<UIListCell>& shown, const engine::Value& data) {
        shown->Host().Get<engine::Label>()->SetText(data.ToText());
    };
    for (int i = 0; i < items; ++i) list->AddData(fmt::format("Item {:06}", i));
    return list;
}

// Up and down around the list's middle, by more than a line in each frame.
void AListScrolls(benchmark::State& state) {
    engine::App app;
    ExposeGame();
    auto list = MakeList(int(state.range(0)));
    list->JumpToIndex(list->dataCount() / 2 - 20);
    auto& input = engine::Single<engine::Input>();
    input.TouchDown(0, {});
    app.Step();
    list->OnDragStart();
    int frame = 0, fills = 0;
    list->onInit = [&, fill = list->onInit](const auto&... arguments) { ++fills, fill(arguments...); };
    for (auto _ : state) {
        input.TouchMove(0, {0, float(std::abs((++frame + 30) % 60 - 30)) * 30});
        app.Step();
    }
    state.counters["cells"] = double(list->Host().GetAllInChildren<UIListCell>(true).size());
    state.counters["fills"] = benchmark::Counter(fills, benchmark::Counter::kAvgIterations);
}
BENCHMARK(AListScrolls)->Arg(100)->Arg(100'000)->Unit(benchmark::kMicrosecond);

}  // namespace
