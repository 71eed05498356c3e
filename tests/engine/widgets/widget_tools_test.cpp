#include "engine/widgets/widget_tools.h"

#include <gtest/gtest.h>

#include "engine/objects/app.h"
#include "engine/widgets/widget.h"

namespace engine {

TEST(WidgetTools, MeasureTheActiveWidgetsOfATree) {
    App app;
    Ref<SceneObject> root = SceneObject::Create("root");
    root->Placement().SetPosition({1000, 0, 0});
    EXPECT_EQ(WidgetBounds(&root->Placement()), Bounds());
    EXPECT_EQ(NextDepth(root), 0);

    auto add = [&](float x, int depth) {
        Ref<SceneObject> object = SceneObject::Create("widget", &root->Placement());
        object->Placement().SetLocalPosition({x, 50, 0});
        object->Add<Widget>()->SetDepth(depth);
        return object;
    };
    add(100, -5)->Placement().SetLocalScale({2, 2, 2});
    add(200, 3);
    add(5000, 9)->SetActive(false);
    EXPECT_EQ(WidgetBounds(&root->Placement()), Bounds({125, 50, 0}, {250, 200, 0}));
    EXPECT_EQ(WidgetBounds(&root->Placement(), nullptr), Bounds({1125, 50, 0}, {250, 200, 0}));
    EXPECT_EQ(NextDepth(root), 4);
}

}  // namespace engine
