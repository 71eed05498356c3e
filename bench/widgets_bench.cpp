// The cost of the widgets in each frame: a hundred panels with thirty pictures and labels each.
#include <benchmark/benchmark.h>

#include "engine/objects/app.h"
#include "engine/rendering/texture.h"
#include "engine/widgets/label.h"
#include "engine/widgets/panel.h"
#include "engine/widgets/picture.h"
#include "engine/widgets/widget_layout.h"
#include "engine/widgets/widget_root.h"

namespace engine {
namespace {

struct ManyWidgets {
    // Declared first, so the App exists before Root is created and is destroyed after the other
    // members.
    App Run;
    Ref<WidgetRoot> Root = SceneObject::Create("root")->Add<WidgetRoot>();
    std::vector<Ref<Panel>> Panels;
    std::vector<Ref<Label>> Labels;

    ManyWidgets() {
        Ref<Texture> texture = new Texture(64, 64);
        for (int i = 0; i < 100; ++i) {
            Panels.push_back(SceneObject::Create("panel", &Root->Placement())->Add<Panel>());
            // Fifteen cells with a picture and a label each give the thirty widgets of a panel,
            // 3000 in all. The cell itself carries no widget and only adds a level to the tree.
            for (int k = 0; k < 15; ++k) {
                Ref<SceneObject> cell = SceneObject::Create("cell", &Panels.back()->Placement());
                Ref<Picture> picture = SceneObject::Create("picture", &cell->Placement())->Add<Picture>();
                picture->SetTexture(texture);
                picture->SetType(SpriteType::Sliced);
                Labels.push_back(SceneObject::Create("label", &picture->Placement())->Add<Label>());
                Labels.back()->SetText("Level 12");
                Labels.back()->SetDepth(1);
                Labels.back()->LeftAnchor = {&picture->Placement(), 0, 5};
                Labels.back()->ResetAnchors();
            }
        }
        // One full frame runs here, so that the work of the first frame stays out of the measured
        // loops.
        Run.Step();
    }
};

void NothingChanges(benchmark::State& state) {
    ManyWidgets widgets;
    // Calls the layout directly instead of stepping the App, so the rest of a frame is not
    // counted.
    for (auto _ : state) Single<WidgetLayout>().OnDrawing();
}
BENCHMARK(NothingChanges)->Unit(benchmark::kMicrosecond);

void EveryPanelMoves(benchmark::State& state) {
    ManyWidgets widgets;
    float x = 0;
    for (auto _ : state) {
        // x goes on rising across panels and frames: the first panel moves to 1, then 101, then
        // 201, so each frame brings it a new position.
        for (const Ref<Panel>& panel : widgets.Panels) panel->Placement().SetLocalPosition({++x, 0, 0});
        Single<WidgetLayout>().OnDrawing();
    }
}
BENCHMARK(EveryPanelMoves)->Unit(benchmark::kMicrosecond);

void AHundredTextsChange(benchmark::State& state) {
    ManyWidgets widgets;
    int value = 0;
    for (auto _ : state) {
        ++value;
        // Labels lie in panel order, fifteen to a panel, so i * 15 is the first label of panel i:
        // index 30 belongs to the third. The text is a new number each frame, because setting the
        // same one again might count as no change.
        for (size_t i = 0; i < 100; ++i) widgets.Labels[i * 15]->SetText(std::to_string(value));
        Single<WidgetLayout>().OnDrawing();
    }
}
BENCHMARK(AHundredTextsChange)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
