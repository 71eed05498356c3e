// Whole frames of a crowd that is drawn.
#include <cstdlib>

#include <benchmark/benchmark.h>

#include "engine/assets/instantiate.h"
#include "engine/cameras/camera.h"
#include "engine/input/screen.h"
#include "engine/rendering/light.h"
#include "engine/rendering/renderer.h"
#include "engine/window/gpu.h"
#include "engine/window/window.h"
#include "tests/support/animation.h"

namespace engine {
namespace {

constexpr int FigureCount = 500, FiguresInARow = 25, BoneCount = 30;
constexpr uint32_t Rings = 100, RingVertices = 30;

// Two units high, with 3,000 vertices that each follow two bones.
Ref<Mesh> MakeColumn() {
    Ref<Mesh> mesh = new Mesh;
    mesh->BindPoses.assign(BoneCount, glm::mat4(1));
    std::vector<uint32_t>& corners = mesh->SubMeshes.emplace_back();
    for (uint32_t i = 0; i < Rings * RingVertices; ++i) {
        uint32_t ring = i / RingVertices, beside = ring * RingVertices + (i + 1) % RingVertices;
        Vector3 outward = Quaternion::Yaw(2 * Pi * float(i % RingVertices) / RingVertices) * Vector3::Forward;
        auto bone = uint16_t(ring * (BoneCount - 1) / Rings);
        mesh->Vertices.push_back(outward * 0.3f + Vector3::Up * (2.0f * float(ring) / Rings));
        mesh->Normals.push_back(outward);
        mesh->Weights.push_back({{bone, uint16_t(bone + 1)}, {0.5f, 0.5f}});
        if (ring > 0)
            corners.insert(corners.end(),
                           {i, i - RingVertices, beside, beside, i - RingVertices, beside - RingVertices});
    }
    return mesh;
}

Ref<SceneObject> MakeFigure(bool skinned) {
    Ref<SceneObject> figure = SceneObject::Create("Figure");
    Ref<Material> material = new Material(Shader::Find("Engine/Character"));
    if (!skinned) {
        figure->Add<MeshRenderer>()->Mesh = MakeColumn();
        figure->Get<Renderer>()->SetMaterial(material);
        return figure;
    }
    Ref<SkinnedRenderer> skin = figure->Add<SkinnedRenderer>();
    skin->Mesh = MakeColumn();
    skin->SetMaterial(material);
    Ref<Clip> sway = new Clip("sway", 1);
    sway->WrapMode = WrapMode::Loop;
    for (int i = 0; i < BoneCount; ++i) {
        skin->Bones.push_back(&SceneObject::Create("Bone" + std::to_string(i), &figure->Placement())->Placement());
        sway->Tracks.push_back({skin->Bones.back()->Name(), {}, {Curve(), Curve(), Curve()}});
    }
    AddMachine(figure, {sway});
    return figure;
}

// 500 figures, which stand before the camera or behind it. The counters are the bytes and the draws of the last frame.
void FramesOfFigures(benchmark::State& state, bool skinned, bool inView) {
    App app;
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    Single<Screen>().SetSize(1280, 720, false);
    Window& window = Single<Window>();
    if (!window.Open("bench", Window::Display::Any)) return state.SkipWithError("There is nothing to draw with");
    SceneObject& camera = SceneObject::Create("Camera")->Add<Camera>()->Host();
    camera.Tag = "MainCamera";
    camera.Placement().SetPosition({0, 8, 0});
    SceneObject::Create("Sun")->Add<Light>()->Placement().SetEulerAngles({50, 30, 0});
    Ref<SceneObject> original = MakeFigure(skinned);
    for (int i = 0; i < FigureCount; ++i) {
        float distance = 20 + float(i / FiguresInARow);
        Instantiate(original, {float(i % FiguresInARow - FiguresInARow / 2), 0, inView ? distance : -distance}, {});
    }
    DestroyNow(original);
    app.Step(2);
    for (auto _ : state) {
        app.Step();
        // Reading the picture waits until the driver has drawn it.
        benchmark::DoNotOptimize(window.Pixels());
    }
    const GpuTraffic& traffic = Single<GpuTraffic>();
    state.counters["bones"] = double(traffic.Bones);
    state.counters["shapes"] = double(traffic.Shapes);
    state.counters["pictures"] = double(traffic.Pictures);
    state.counters["draws"] = double(traffic.Draws);
}
BENCHMARK_CAPTURE(FramesOfFigures, SkinnedInView, true, true)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK_CAPTURE(FramesOfFigures, SkinnedBehindTheCamera, true, false)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK_CAPTURE(FramesOfFigures, StillInView, false, true)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
}  // namespace engine
