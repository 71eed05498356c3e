// Opening resource bundles beside reading their files.
#include <benchmark/benchmark.h>

#include "assets/asset_manager.h"
#include "engine/assets/text_asset.h"
#include "tests/support/bundles.h"

namespace {

constexpr int Count = 1000;

// Each bundle holds a text, and depends on the one with half its number.
struct Bundles {
    Bundles() {
        for (int i = 0; i < Count; ++i) {
            std::vector<std::string> dependencies;
            if (i > 0) dependencies.push_back("bundle" + std::to_string(i / 2));
            AddTextBundle(*Manifest, "bundle" + std::to_string(i), std::string(10000, 'x'), dependencies);
        }
    }

    engine::App App;
    std::shared_ptr<CAssetManifest> Manifest = std::make_shared<CAssetManifest>();
};

void ReadTheFilesOf1000Bundles(benchmark::State& state) {
    Bundles bundles;
    for (auto _ : state) {
        for (const auto& entry : bundles.Manifest->AllFiles) {
            benchmark::DoNotOptimize(engine::File::ReadBytes(AssetPath::GetLocalFilePath(entry->Name)));
        }
    }
}
BENCHMARK(ReadTheFilesOf1000Bundles)->Unit(benchmark::kMillisecond);

void LoadFrom1000Bundles(benchmark::State& state) {
    Bundles bundles;
    auto assets = engine::SceneObject::Create("AssetManager")->Add<CAssetManager>();
    assets->SaveAssetData(bundles.Manifest, nullptr);
    for (auto _ : state) {
        for (const auto& entry : bundles.Manifest->AllFiles) assets->Load<engine::TextAsset>(entry->Name);
        state.PauseTiming();
        for (const auto& entry : bundles.Manifest->AllFiles) assets->UnloadAsset(entry->Name, entry->Name);
        bundles.App.Step();
        state.ResumeTiming();
    }
}
BENCHMARK(LoadFrom1000Bundles)->Unit(benchmark::kMillisecond);

}  // namespace
