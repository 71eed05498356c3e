/*
 * Checks how scenes are read from bundles and take the place of one another, at once or over many
 * frames. The fixture describes the component classes and bundles small scenes; a test asks for a
 * load, steps the App and looks at active objects, the scene name and the shared s_Events list.
 * Settings of the LoadQueue slow the reading, so that tests can interrupt a load before it is
 * done.
 */
#include <gtest/gtest.h>

#include "engine/files/file.h"
#include "engine/members/describe.h"
#include "engine/navigation/navigation_mesh.h"
#include "engine/rendering/render_settings.h"
#include "engine/scenes/scene_loader.h"
#include "tests/support/content.h"
#include "tests/support/events.h"

namespace engine {
namespace {

using Texts = std::vector<std::string>;

class Witness : public Component {
 public:
    // "Last" is the final object of the City file. Finding it from the Awake of "First" proves
    // that the whole scene was in place before its components awoke.
    void Awake() override { Tell(FindActive("Last") ? "awakes beside Last" : "awakes"); }
    void OnDestroy() override { Tell("goes"); }

 private:
    void Tell(const std::string& event) { s_Events.push_back(Name() + " " + event + " in " + ActiveSceneName()); }
};

class Scenes : public ::testing::Test {
 protected:
    // The body runs after m_App is built, and the class must be described before a scene that
    // names it is read. "Broken" holds text that is not valid JSON.
    Scenes() {
        s_Events.clear();
        Describe<Witness>("Witness").Base<Component>();
        MakeBundle({{"Scenes/City.scene", R"({"render": {"Fog": true}, "objects": [
                        {"name": "First", "components": [{"class": "Witness"}]}, {"name": "Last"}]})"},
                    {"Scenes/Cave.scene", R"({"objects": [{"name": "Bat", "survives": true}]})"},
                    {"Scenes/Broken.scene", "{"}});
    }

    App m_App;
};

TEST_F(Scenes, ASingleLoadReplacesAllAtTheEndOfTheFrame) {
    SceneObject::Create("Old")->Add<Witness>();
    Ref<SceneObject> kept = SceneObject::Create("Kept");
    kept->Survive();
    // Drops what "Old" noted when it awoke, leaving only the events of the load.
    s_Events.clear();
    LoadScene("City");
    EXPECT_TRUE(FindActive("Old"));
    m_App.Step(0.5f);
    // "Old" goes while the scene name is still empty, and "First" awakes once it is City: the name
    // changes between the two.
    EXPECT_EQ(s_Events, (Texts{"Old goes in ", "First awakes beside Last in City"}));
    EXPECT_TRUE(kept && !FindActive("Old"));
    EXPECT_TRUE(Single<RenderSettings>().Fog);
    // The step lasted 0.5 s, but a single load starts the scene's clock anew. After an additive
    // load it runs on.
    EXPECT_EQ(m_App.Clock.SceneTime(), 0);

    LoadScene("Cave");
    m_App.Step(0.5f);
    // Cave has no render settings, so fog returns to its default instead of staying as City left
    // it.
    EXPECT_FALSE(Single<RenderSettings>().Fog);
    LoadScene("City");
    m_App.Step(0.5f);
    // Surviving can be set in code, as for kept, or in the scene file, as for Bat.
    EXPECT_TRUE(kept && FindActive("Bat"));
}

TEST_F(Scenes, AnAdditiveLoadLeavesTheOthers) {
    LoadScene("City");
    m_App.Step(0.5f);
    LoadScene("Cave", SceneMode::Additive);
    m_App.Step(0.5f);
    EXPECT_TRUE(FindActive("Bat") && FindActive("First"));
    EXPECT_EQ(ActiveSceneName(), "City");
    EXPECT_TRUE(Single<RenderSettings>().Fog);
    EXPECT_EQ(m_App.Clock.SceneTime(), 0.5f);
}

class Traveller : public Component {
 public:
    Routine Travel() {
        auto load = LoadSceneAsync("City");
        co_await load;
        s_Events.push_back("arrived in " + ActiveSceneName());
    }
};

TEST_F(Scenes, AnAsynchronousLoadChangesWhenItsContentIsReady) {
    Ref<SceneObject> traveller = SceneObject::Create("Traveller");
    // Without this the traveller would go with the old scene, and its routine would end before it
    // could tell of its arrival.
    traveller->Survive();
    // Answers are held back for two frames: the name is unchanged after the first step, and City
    // is there after the second. The waiting routine has gone on by the end of the third.
    Single<LoadQueue>().FramesUntilAnswer = [](const std::string&) { return 2; };
    Ref<Traveller> component = traveller->Add<Traveller>();
    component->StartRoutine(component->Travel());
    m_App.Step();
    EXPECT_EQ(ActiveSceneName(), "");
    m_App.Step();
    EXPECT_EQ(s_Events, (Texts{"First awakes beside Last in City"}));
    m_App.Step();
    EXPECT_EQ(s_Events.back(), "arrived in City");
}

TEST_F(Scenes, AMissingOrBrokenSceneChangesNothing) {
    for (const char* name : {"Nowhere", "Broken"}) {
        auto load = LoadSceneAsync(name);
        // Made before the step, so its presence afterwards shows that nothing was replaced. The
        // failed load still counts as done, so that waiting for it ends.
        SceneObject::Create(name);
        m_App.Step();
        EXPECT_TRUE(load->Done() && FindActive(name));
    }
}

// Each object and each component takes a frame of its own.
class LongScenes : public Scenes {
 protected:
    // The base constructor has already built the App, so the queue can be set here.
    LongScenes() { Single<LoadQueue>().BytesPerFrame = 1; }
};

TEST_F(LongScenes, AreReadOverManyFramesAndAwakeAtOnce) {
    auto load = LoadSceneAsync("City");
    // City takes three such frames for "First", its Witness and "Last". Objects already read stay
    // out of FindActive until the scene is entered.
    m_App.Step(3);
    EXPECT_FALSE(load->Done() || FindActive("First"));
    m_App.Step(3);
    EXPECT_TRUE(load->Done());
    EXPECT_EQ(s_Events, (Texts{"First awakes beside Last in City"}));
}

TEST_F(LongScenes, GiveWayToOnesThatWereAskedForLater) {
    auto overtaken = LoadSceneAsync("City");
    m_App.Step();
    LoadScene("Cave");
    m_App.Step(9);
    // An overtaken load is reported as done although its scene was not entered; with no events,
    // its "First" never awoke.
    EXPECT_TRUE(overtaken->Done());
    EXPECT_EQ(ActiveSceneName(), "Cave");
    EXPECT_EQ(s_Events, Texts());
}

TEST_F(LongScenes, ChangeNothingWhenTheirBundleIsClosed) {
    // Town has a bundle of its own, which can be closed in the middle of the load.
    Bundle& bundle = MakeBundle({{"Town.scene", R"({"objects": [{"name": "First"}, {"name": "Last"}]})"}});
    auto load = LoadSceneAsync("Town");
    m_App.Step();
    bundle.Unload(true);
    m_App.Step(9);
    EXPECT_TRUE(load->Done());
    EXPECT_EQ(ActiveSceneName(), "");
}

TEST_F(LongScenes, MayBeHalfReadWhenTheRunEnds) {
    // There is nothing to expect: the test passes if the App can be taken down with a load half
    // read.
    auto load = LoadSceneAsync("City");
    m_App.Step(2);
}

// Counts its kind, in a scene or on the way to one.
class Cargo : public Component {
 public:
    Cargo() { ++s_Count; }
    ~Cargo() override { --s_Count; }
    // Back at zero, it shows that an abandoned load has destroyed the objects it had made.
    static inline int s_Count = 0;
};

class ScenesWithGround : public Scenes {
 protected:
    // A scene with a square field of this width.
    static std::shared_ptr<SceneLoad> LoadField(const std::string& width) {
        Describe<Cargo>("Cargo").Base<Component>();
        // The width is put in as text for both x and z, so "9" gives a field scaled by 9, 1, 9.
        MakeBundle({{"Field.scene", R"({"objects": [{"name": "Ground", "components": [{"class": "NavigationMesh"},
                        {"class": "Cargo"}], "children": [{"name": "Field", "scale": [)" +
                                        width + ", 1, " + width + R"(],
                        "components": [{"class": "MeshCollider", "Mesh": "Field.gltf"}]}]}]})"},
                    {"Field.gltf", File::ReadText("sample/resources/AllPrefabs/Shapes/Field.gltf")}});
        return LoadSceneAsync("Field");
    }
};

TEST_F(ScenesWithGround, ComeWithItMeasured) {
    auto load = LoadField("9");
    while (!load->Done()) m_App.Step();
    // The ground is measured as part of the load, so it is there as soon as Done says so.
    EXPECT_TRUE(FindActive("Ground")->Get<NavigationMesh>()->Ground());
}

TEST_F(ScenesWithGround, MeasureItNoLongerWhenAnotherSceneOvertakesThem) {
    // At this width measuring outlasts one step: the cargo exists, but the load is not done. Two
    // steps after Cave is asked for, the load has ended and its cargo is gone.
    auto load = LoadField("2000");
    m_App.Step();
    EXPECT_TRUE(!load->Done() && Cargo::s_Count == 1);
    LoadScene("Cave");
    m_App.Step(2);
    EXPECT_TRUE(load->Done() && Cargo::s_Count == 0);
}

TEST(Run, EndsWhileASceneWaits) {
    App app;
    MakeBundle({{"City.scene", R"({"objects": [{"name": "First"}]})"}});
    // No step follows, so the App ends with the request still waiting.
    LoadScene("City");
}

}  // namespace
}  // namespace engine
