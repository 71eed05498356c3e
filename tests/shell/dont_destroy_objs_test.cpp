/*
 * Loads a scene of three objects and then another, and checks that the object with
 * CDontDestroyObjs and the one named in m_objs stay while the third goes.
 */
#include "shell/dont_destroy_objs.h"

#include "engine/assets/asset_store.h"
#include "engine/scenes/scene_loader.h"
#include "exposed.h"

TEST(CDontDestroyObjs, KeepsItselfAndTheListedObjectsOverAChangeOfScene) {
    ExposeGame();
    engine::App app;
    engine::Single<engine::AssetStore>().SetBuiltIn(
        engine::AssetFiles::OfTexts({{"First.scene", R"({"objects": [{"name": "Listed"}, {"name": "Other"},
            {"name": "Keeper", "components": [{"class": "CDontDestroyObjs", "m_objs": ["Listed"]}]}]})"},
                                     {"Second.scene", R"({"objects": []})"}}));
    // Second has no objects, so whatever is found afterwards was carried over.
    for (const char* scene : {"First", "Second"}) {
        engine::LoadScene(scene);
        app.Step(3);
    }
    EXPECT_TRUE(engine::FindActive("Keeper"));
    EXPECT_TRUE(engine::FindActive("Listed"));
    EXPECT_FALSE(engine::FindActive("Other"));
}
