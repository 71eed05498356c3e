#include <gtest/gtest.h>

#include "engine/assets/data_asset.h"
#include "engine/assets/instantiate.h"
#include "engine/exposed.h"
#include "tests/support/animation.h"
#include "tests/support/call_recorder.h"
#include "tests/support/content.h"
#include "tests/support/log_recorder.h"

namespace engine {
namespace {

TEST(AnimationAssets, AModelComesWithItsClips) {
    App app;
    ExposeEngine();
    LogRecorder log;
    Bundle& bundle = MakeBundle({
        {"hero/run.asset", R"({"class": "Clip", "Length": 2, "WrapMode": "Loop",
            "Events": [{"Time": 0.5, "Function": "OnStep"}],
            "Tracks": [{"Path": "Arm", "Position": [{"Keys": [[0, 0, 0, 1], [2, 2, 1, 0]]}, {"Keys": [[0, 3]]},
                                                    {"Keys": []}]}]})"},
        {"hero/idle.asset", R"({"class": "Clip", "Length": 1})"},
        {"hero/states.asset", R"({"class": "StateMachineAsset", "Clips": ["run.asset"], "DefaultState": "run_mirror",
            "States": [{"Name": "rest", "Clip": "idle.asset", "Loops": true, "Behaviours": ["StateBehaviour"]}]})"},
        {"hero/Hero.prefab", R"({"components": [{"class": "StateMachine", "Asset": "states.asset", "Speed": 2}],
            "children": [{"name": "Arm"}]})"},
    });
    Ref<SceneObject> hero = Instantiate(bundle.Load<SceneObject>("Hero"));
    EXPECT_EQ(log.Texts, std::vector<std::string>());
    Ref<StateMachine> machine = hero->Get<StateMachine>();
    Ref<CallRecorder> recorder = RecordCalls<"OnStep">(hero);
    EXPECT_EQ(machine->CurrentState().NameHash, StateHash("run_mirror"));
    EXPECT_EQ(machine->Behaviours<StateBehaviour>().size(), 1u);
    app.Step(2, 0.5f);
    EXPECT_EQ(recorder->TakeMethods(), std::vector<std::string>{"OnStep"});
    EXPECT_EQ(hero->Find("Arm")->Placement().LocalPosition(), Vector3(1, 3, 0));

    // A copy of a clip is a clip of its own.
    Ref<Clip> run = bundle.Load<Clip>("run"), copy = CopyAsset(run);
    copy->Events.clear();
    EXPECT_EQ(std::tuple(copy->Name, copy->Length, run->Events.size()), std::tuple("run", 2.0f, 1u));
}

}  // namespace
}  // namespace engine
