/*
 * Checks helpers that work on live objects: running routines, finding objects and components by
 * path, and adding or removing them. The tests build small trees and query them with paths, some
 * of which go through a cache supplied by the caller. The first test also ends its application on
 * purpose, to see how the helpers behave while it quits.
 */
#include "core/tools/utility_tools.h"

#include "engine/objects/app.h"
#include "engine/widgets/label.h"
#include "tests/support/scripts.h"

using engine::Ref;
using engine::SceneObject;
using engine::Transform;

namespace {

struct Marker final : engine::Component {};

// Counts at its start and once more in each frame after that. It has no end of its own, so it runs
// until it is stopped or its application goes.
engine::Routine CountFrames(int* frames) {
    for (;;) {
        ++*frames;
        co_await engine::NextFrame();
    }
}

}  // namespace

TEST(UtilityTools, RunsRoutinesUntilTheApplicationQuits) {
    struct AtTheEnd final : engine::Component {
        int* Frames;
        void OnQuit() override {
            // Both helpers refuse while the application quits and return nothing. The count
            // checked at the very end shows that the routine did not get even its first run.
            EXPECT_FALSE(UtilityTools::StartCoroutine(CountFrames(Frames)));
            EXPECT_FALSE(UtilityTools::AddComponent<Marker>());
        }
    };
    // Declared outside the block, because the object that quits with the application still holds
    // its address.
    int frames = 0;
    {
        engine::App app;
        auto routine = UtilityTools::StartCoroutine(CountFrames(&frames));
        app.Step();
        EXPECT_EQ(frames, 2);
        UtilityTools::StopCoroutine(routine);
        app.Step();
        SceneObject::Create("End")->Add<AtTheEnd>()->Frames = &frames;
    }
    EXPECT_EQ(frames, 2);
}

TEST(UtilityTools, FindsNamesAtAnyDepth) {
    engine::App app;
    auto root = SceneObject::Create("root");
    auto add = [](const Ref<SceneObject>& parent, const char* name) {
        return SceneObject::Create(name, &parent->Placement());
    };
    // Two objects are called "c": one deep below "a" and "b", the other directly below the root.
    auto a = add(root, "a"), b = add(a, "b"), deep = add(b, "c"), near = add(root, "c");
    const struct {
        const char* path;
        Ref<SceneObject> found;
    } cases[] = {{"a/c", deep}, {"c", deep}, {"a//b", b}, {"b/a", nullptr}, {"a/", nullptr}, {"", nullptr}};
    for (const auto& c : cases) EXPECT_EQ(UtilityTools::Find(root, c.path), c.found) << c.path;
    EXPECT_TRUE(UtilityTools::IsChild(&a->Placement(), &deep->Placement()));
    EXPECT_FALSE(UtilityTools::IsChild(&a->Placement(), &near->Placement()));
}

TEST(UtilityTools, RemembersThePathsOfProperties) {
    engine::App app;
    auto root = SceneObject::Create("root"), a = SceneObject::Create("a", &root->Placement());
    auto marker = SceneObject::Create("b", &a->Placement())->Add<Marker>();
    UtilityTools::PathCache cache;
    UtilityTools::Aliases aliases = {{"a", "renamed"}};
    const Ref<Transform> top = &root->Placement();
    // Finding the object through the alias table also renames it, as the next line checks.
    EXPECT_EQ(UtilityTools::FindProperty<Marker>(top, "a/b", cache, &aliases), marker);
    EXPECT_EQ(a->Name, "renamed");
    // No object is called "a" any more. The path still works because the cache remembers the
    // object found under it; a fresh cache has to search by name and fails.
    EXPECT_EQ(UtilityTools::FindProperty<Marker>(top, "a/b", cache), marker);
    UtilityTools::PathCache fresh;
    EXPECT_FALSE(UtilityTools::FindProperty<Marker>(top, "a/b", fresh));
}

TEST(UtilityTools, FindsAndRemovesComponentsByTheNameOfTheirClass) {
    engine::App app;
    RunScript("");  // makes the classes known
    auto root = SceneObject::Create("root"), child = SceneObject::Create("a", &root->Placement());
    auto first = child->Add<engine::Label>(), second = child->Add<engine::Label>();
    auto marker = child->Add<Marker>();
    UtilityTools::PathCache cache;
    EXPECT_EQ(UtilityTools::FindProperty("Label", &root->Placement(), "a", cache).get(), first.get());
    // Label is a kind of Widget, so the name of the base class removes both labels and leaves the
    // marker alone. The step after it gives the removal a frame to take place.
    UtilityTools::RemoveComponent("Widget", child);
    app.Step();
    EXPECT_FALSE(first || second);
    EXPECT_TRUE(marker);
    UtilityTools::RemoveChildren(root);
    app.Step();
    EXPECT_FALSE(child);
}
