/*
 * Checks where a child ends up in the world when its parent changes, how points pass between its
 * space and the world's, and how children are found and ordered. Expected places are worked out by
 * hand and compared within a small distance, since rotations leave rounding errors.
 */
#include "engine/objects/transform.h"

#include <gtest/gtest.h>

#include "engine/objects/app.h"

namespace engine {

TEST(Transform, KeepsOrGivesUpItsPlacementWithANewParent) {
    App app;
    Transform& parent = SceneObject::Create("parent")->Placement();
    parent.SetPosition({10, 0, 0});
    parent.SetEulerAngles({0, 90, 0});
    parent.SetLocalScale({2, 2, 2});

    // What the child should have in the world afterwards. For KeepLocal, (1, 2, 3) is doubled to
    // (2, 4, 6), turned by 90 degrees to (6, 4, -2) and moved by 10 to (16, 4, -2); the yaws add
    // up to 120 and the scales multiply to 6. Centered takes over the parent's place and turn but
    // keeps the child's size in the world, while Reset takes over the size too.
    const struct {
        Attaching attaching;
        Vector3 position, scale;
        float yaw;
    } cases[] = {
        {Attaching::KeepWorld, {1, 2, 3}, {3, 3, 3}, 30},
        {Attaching::KeepLocal, {16, 4, -2}, {6, 6, 6}, 120},
        {Attaching::Centered, {10, 0, 0}, {3, 3, 3}, 90},
        {Attaching::Reset, {10, 0, 0}, {2, 2, 2}, 90},
    };
    for (const auto& c : cases) {
        Transform& child = SceneObject::Create("child")->Placement();
        child.SetPosition({1, 2, 3});
        child.SetEulerAngles({0, 30, 0});
        child.SetLocalScale({3, 3, 3});
        child.SetParent(&parent, c.attaching);
        EXPECT_LT(Distance(child.Position(), c.position), 1e-4f) << int(c.attaching);
        EXPECT_LT(Distance(child.Scale(), c.scale), 1e-4f) << int(c.attaching);
        EXPECT_NEAR(child.EulerAngles().y, c.yaw, 1e-3f) << int(c.attaching);
    }
}

TEST(Transform, ChangesPointsBetweenLocalAndWorld) {
    App app;
    Transform& parent = SceneObject::Create("parent")->Placement();
    Transform& child = SceneObject::Create("child", &parent)->Placement();
    parent.SetPosition({1, 0, 0});
    parent.SetLocalScale({2, 2, 2});
    child.SetLocalPosition({0, 1, 0});
    child.SetLocalEulerAngles({0, 90, 0});
    // (0, 0, 1) turns to (1, 0, 0), moves up to (1, 1, 0), doubles to (2, 2, 0) and shifts to (3,
    // 2, 0). The next two lines go back by both ways.
    EXPECT_LT(Distance(child.ToWorld({0, 0, 1}), {3, 2, 0}), 1e-5f);
    EXPECT_LT(Distance(child.ToLocal({3, 2, 0}), {0, 0, 1}), 1e-5f);
    EXPECT_LT(Distance(TransformPoint(child.ToLocalMatrix(), {3, 2, 0}), {0, 0, 1}), 1e-5f);
}

TEST(Transform, FindsChildrenByPathAndKeepsTheirOrder) {
    App app;
    Ref<SceneObject> root = SceneObject::Create("root");
    Ref<SceneObject> a = SceneObject::Create("a", &root->Placement()), b = SceneObject::Create("b", &root->Placement());
    Ref<SceneObject> deep = SceneObject::Create("deep", &b->Placement());
    // An inactive object and those below it can still be found by path, but not by FindActive.
    b->SetActive(false);
    EXPECT_EQ(root->Find("b/deep"), deep);
    EXPECT_EQ(FindByPath("root/b/deep"), deep);
    EXPECT_EQ(root->Find("deep"), nullptr);
    EXPECT_EQ(root->FindDescendant("deep"), deep);
    EXPECT_EQ(FindActive("deep"), nullptr);
    // Moving b to the front pushes a to index 1.
    b->Placement().SetSiblingIndex(0);
    EXPECT_EQ(root->Placement().Child(1), &a->Placement());
}

}  // namespace engine
