#include <gtest/gtest.h>

#include "engine/rendering/renderer.h"
#include "tests/support/animation.h"
#include "tests/support/figures.h"
#include "tests/support/log_recorder.h"

namespace engine {
namespace {

TEST(ModelTemplate, HasTheNodesOfItsFileInItsLayerAndCanReferToThem) {
    App app;
    app.SetLayers({"Default", "Player"});
    SampleFigure("Mage");
    LogRecorder log;
    Ref<SceneObject> hero = Instantiate(MakeTemplate(R"({"name": "Hero", "layer": "Player",
        "components": [{"class": "SkinnedRenderer", "RootBone": "Hero/Figure/Bip001/Thigh_L"}],
        "children": [{"name": "Figure", "model": "AllPrefabs/Figures/Mage.glb", "children": [{"name": "Halo"}]}]})"));
    EXPECT_EQ(log.Texts, std::vector<std::string>());
    Ref<Transform> figure = hero->Placement().Find("Figure"), body = figure->Find("Body");
    EXPECT_EQ(hero->Get<SkinnedRenderer>()->RootBone, figure->Find("Bip001/Thigh_L"));
    EXPECT_EQ(body->Host().Layer(), 1);
    EXPECT_EQ(figure->Children().back()->Name(), "Halo");
    for (const Ref<Transform>& bone : body->Host().Get<SkinnedRenderer>()->Bones) EXPECT_TRUE(bone->IsChildOf(figure));
}

TEST(ModelTemplate, GoesBeforeAModelOfItsNameAndCanShowIt) {
    App app;
    LogRecorder log;
    Bundle& bundle =
        MakeBundle({{"Npc/Knight.gltf",
                     R"({"asset": {"version": "2.0"}, "scenes": [{"nodes": [0]}], "nodes": [{"name": "Body"}]})"},
                    {"Npc/Knight.prefab", R"({"model": "Knight", "children": [{"name": "Halo"}]})"}});
    Ref<SceneObject> knight = bundle.Load<SceneObject>("knight");
    EXPECT_TRUE(knight->Placement().Find("Body") && knight->Placement().Find("Halo"));
    EXPECT_EQ(bundle.Load<Object>("Npc/Knight"), knight);
    EXPECT_EQ(log.Texts, std::vector<std::string>());
}

TEST(ModelTemplate, AMissingFileOrClipGivesOneLineAndTheRestIsThere) {
    App app;
    SampleFigure("Mage");
    LogRecorder log;
    Ref<SceneObject> hero = MakeTemplate(R"({"model": "Nobody.glb", "children": [{"name": "Halo"}]})", "Hero");
    EXPECT_TRUE(hero->Placement().Find("Halo"));
    Ref<StateMachineAsset> states = MakeData<StateMachineAsset>(
        R"({"class": "StateMachineAsset", "Clips": ["AllPrefabs/Figures/Mage.glb#swim", "AllPrefabs/Figures/Mage.glb#run"]})");
    EXPECT_EQ(states->Default()->Name, "run");
    ASSERT_EQ(log.Texts.size(), 2u);
    EXPECT_EQ(log.Texts[0], R"(Hero.prefab: Hero: model: expected the path of a model file, found "Nobody.glb")");
    EXPECT_TRUE(log.Has("Mage.glb#swim"));
}

TEST(ModelTemplate, ACopyPlaysTheClipsThatWereReplacedInTheOriginal) {
    App app;
    Ref<SceneObject> actor = SceneObject::Create("Actor");
    AddMachine(actor, {new Clip("run", 1)})->ReplacedClips["run"] = new Clip("limp", 3);
    Ref<SceneObject> copy = CopyModel(actor, nullptr);
    app.Step();
    EXPECT_EQ(copy->Get<StateMachine>()->CurrentState().Length, 3);
}

}  // namespace
}  // namespace engine
