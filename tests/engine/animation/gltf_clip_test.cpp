#include <gtest/gtest.h>

#include "tests/support/animation.h"
#include "tests/support/content.h"

namespace engine {
namespace {

// A file that moves, turns and scales the node Hips/Arm, with its data in a file of its own.
Bundle& BundleWithClip() {
    constexpr float half = 0.70710678f;
    const std::vector<float> numbers = {
        0, 1, 2,                                           // 0: the times
        0, 0, 0, 4, 0, 0,     4, 2,     0,                 // 1: translations
        0, 0, 0, 1, 0, -half, 0, -half, 0, half, 0, half,  // 2: a quarter turn, written with both signs
        1, 1, 1, 2, 2, 2,     3, 3,     3,                 // 3: scales
        0, 0, 0, 0, 0, 0,     2, 0,     0,                 // 4: slopes and values of a curve
        0, 0, 0, 1, 0, 0,     0, 0,     0,                 //
        0, 0, 0, 1, 0, 0,     0, 0,     0,
    };
    const char* text = R"({
        "asset": {"version": "2.0"},
        "buffers": [{"uri": "run.bin"}],
        "bufferViews": [{"buffer": 0, "byteOffset": 0, "byteLength": 12}, {"buffer": 0, "byteOffset": 12, "byteLength": 36},
                        {"buffer": 0, "byteOffset": 48, "byteLength": 48}, {"buffer": 0, "byteOffset": 96, "byteLength": 36},
                        {"buffer": 0, "byteOffset": 132, "byteLength": 108}],
        "accessors": [{"bufferView": 0, "componentType": 5126, "count": 3, "type": "SCALAR"},
                      {"bufferView": 1, "componentType": 5126, "count": 3, "type": "VEC3"},
                      {"bufferView": 2, "componentType": 5126, "count": 3, "type": "VEC4"},
                      {"bufferView": 3, "componentType": 5126, "count": 3, "type": "VEC3"},
                      {"bufferView": 4, "componentType": 5126, "count": 9, "type": "VEC3"}],
        "nodes": [{"name": "Arm"}, {"name": "Hips", "children": [0]}],
        "animations": [{
            "samplers": [{"input": 0, "output": 1}, {"input": 0, "output": 2},
                         {"input": 0, "output": 3, "interpolation": "STEP"},
                         {"input": 0, "output": 4, "interpolation": "CUBICSPLINE"}],
            "channels": [{"sampler": 0, "target": {"node": 0, "path": "translation"}},
                         {"sampler": 1, "target": {"node": 0, "path": "rotation"}},
                         {"sampler": 2, "target": {"node": 0, "path": "scale"}},
                         {"sampler": 3, "target": {"node": 1, "path": "translation"}}]}]
    })";
    std::string data(reinterpret_cast<const char*>(numbers.data()), numbers.size() * sizeof(float));
    return MakeBundle({{"hero/run.gltf", text}, {"hero/run.bin", data}});
}

TEST(GltfClip, MovesAsTheFileSays) {
    App app;
    Ref<Clip> clip = BundleWithClip().Load<Clip>("run");
    ASSERT_TRUE(clip);
    EXPECT_EQ(std::tuple(clip->Name, clip->Length), std::tuple("run", 2.0f));

    Ref<SceneObject> hero = SceneObject::Create("Hero"), hips = SceneObject::Create("Hips", &hero->Placement()),
                     arm = SceneObject::Create("Arm", &hips->Placement());
    AddMachine(hero, {clip});
    const struct {
        Vector3 position;
        float turn, scale, hips;
    } frames[] = {
        // The file is right-handed, so x and the turn change their signs.
        {{0, 0, 0}, 0, 1, 0},
        {{-2, 0, 0}, 315, 1, -0.75f},
        {{-4, 0, 0}, 270, 2, -1},
        {{-4, 1, 0}, 270, 2, -1},
    };
    for (const auto& frame : frames) {
        app.Step(0.5f);
        const Transform& placement = arm->Placement();
        EXPECT_EQ(placement.LocalPosition(), frame.position);
        EXPECT_NEAR(placement.LocalEulerAngles().y, frame.turn, 1e-3);
        EXPECT_EQ(placement.LocalScale().x, frame.scale);
        EXPECT_FLOAT_EQ(hips->Placement().LocalPosition().x, frame.hips);
    }
}

// Of what the last clip has moved, a clip of the same file may leave out what stands still in it.
TEST(GltfClip, PutsBackWhatOnlyOtherClipsMove) {
    App app;
    const std::vector<float> numbers = {1, 5, 5, 5, 0, 1, 0, 0};
    const char* text = R"({
        "asset": {"version": "2.0"},
        "buffers": [{"uri": "the%20robot.bin"}],
        "bufferViews": [{"buffer": 0, "byteLength": 32}],
        "accessors": [{"bufferView": 0, "componentType": 5126, "count": 1, "type": "SCALAR"},
                      {"bufferView": 0, "componentType": 5126, "count": 1, "type": "VEC3", "byteOffset": 4},
                      {"bufferView": 0, "componentType": 5126, "count": 1, "type": "VEC4", "byteOffset": 16}],
        "scenes": [{"nodes": [0]}],
        "nodes": [{"name": "Leg", "translation": [0, 2, 0], "scale": [3, 3, 3]}],
        "animations": [
            {"name": "walk", "samplers": [{"input": 0, "output": 1}, {"input": 0, "output": 2}], "channels": [
                {"sampler": 0, "target": {"node": 0, "path": "translation"}},
                {"sampler": 0, "target": {"node": 0, "path": "scale"}},
                {"sampler": 1, "target": {"node": 0, "path": "rotation"}}]},
            {"name": "wait", "samplers": [], "channels": []}]
    })";
    std::string data(reinterpret_cast<const char*>(numbers.data()), numbers.size() * sizeof(float));
    Bundle& bundle = MakeBundle({{"Robot.gltf", text}, {"the robot.bin", data}});
    Ref<SceneObject> robot = Instantiate(bundle.Load<SceneObject>("Robot"));
    Ref<StateMachine> machine =
        AddMachine(robot, {bundle.Load<Clip>("Robot.gltf#walk"), bundle.Load<Clip>("Robot.gltf#wait")});
    const Transform& leg = robot->Find("Leg")->Placement();
    app.Step();
    EXPECT_EQ(leg.LocalPosition(), Vector3(-5, 5, 5));
    machine->Play("wait");
    app.Step();
    EXPECT_EQ(leg.LocalPosition(), Vector3(0, 2, 0));
    EXPECT_EQ(leg.LocalRotation(), Quaternion());
    EXPECT_EQ(leg.LocalScale(), Vector3(3, 3, 3));
}

}  // namespace
}  // namespace engine
