/*
 * Lays out widgets whose sides hang on other widgets and compares their place after a step with
 * sums done by hand. An anchor names a target, a point on it from 0 to 1, and an offset in units,
 * and the four sides are anchored independently. The cases cover moving and stretching, chains of
 * anchors, changes made to a widget that is already anchored, and a change of pivot.
 */
#include <gtest/gtest.h>

#include "engine/input/screen.h"
#include "engine/objects/app.h"
#include "engine/widgets/widget.h"
#include "engine/widgets/widget_root.h"

namespace engine {

namespace {

class AnchorsTest : public testing::Test {
 protected:
    App app;
    Ref<WidgetRoot> root = SceneObject::Create("root")->Add<WidgetRoot>();
    Ref<Widget> box = AddWidget(&root->Placement());

    Ref<Widget> AddWidget(const Ref<Transform>& parent) { return SceneObject::Create("widget", parent)->Add<Widget>(); }
    // Gives x, y, width and height. The position is that of the pivot, which is the centre unless
    // a test changes it.
    static Vector4 Place(const Ref<Widget>& widget) {
        Vector3 position = widget->Placement().LocalPosition();
        return {position.x, position.y, float(widget->Width()), float(widget->Height())};
    }
};

}  // namespace

TEST_F(AnchorsTest, MoveAndStretch) {
    box->SetSize(200, 100);
    // The box now reaches from -50 to 150 across and from 0 to 100 upward, which the places below
    // are worked out from.
    box->Placement().SetLocalPosition({50, 50, 0});
    Ref<Transform> target = &box->Placement();
    const struct {
        const char* what;
        Anchor left, bottom, right, top;
        // With both sides anchored the widget is stretched: from -50 + 10 to 150 - 10 is 180 wide
        // around 50. With one side it only moves: 150 + 5 is its left side, so its centre is at
        // 170.
        Vector4 place;
    } cases[] = {
        {"stretched, with a border",
         {target, 0, 10},
         {target, 0, 20},
         {target, 1, -10},
         {target, 1, 0},
         {50, 60, 180, 80}},
        {"beside the right side", {target, 1, 5}, {}, {}, {}, {170, 0, 30, 30}},
        {"its top at the middle", {}, {}, {}, {target, 0.5f, 0}, {0, 35, 30, 30}},
    };
    for (const auto& c : cases) {
        Ref<Widget> widget = AddWidget(&root->Placement());
        widget->SetSize(30, 30);
        widget->LeftAnchor = c.left, widget->BottomAnchor = c.bottom;
        widget->RightAnchor = c.right, widget->TopAnchor = c.top;
        widget->ResetAnchors();
        EXPECT_TRUE(widget->IsAnchored());
        app.Step();
        EXPECT_EQ(Place(widget), c.place) << c.what;
    }
}

TEST_F(AnchorsTest, FollowWhateverTheyDependOnInOneFrame) {
    // `last` is made first, although it hangs on widgets that come later.
    Ref<Widget> last = AddWidget(&root->Placement()), middle = AddWidget(&root->Placement());
    last->LeftAnchor = {&middle->Placement(), 1, 0};
    middle->LeftAnchor = {&box->Placement(), 1, 0};
    box->RightAnchor = {&root->Placement(), 1, 0};
    for (const auto& widget : {last, middle, box}) widget->ResetAnchors();
    app.Step();
    // The right side of the box is at 960, half the screen. The middle widget takes the next 100
    // units, and the centre of the last is 50 further.
    EXPECT_EQ(Place(last), Vector4(960 + 150, 0, 100, 100));
    Single<Screen>().SetSize(2160, 1080, false);
    app.Step();
    EXPECT_EQ(Place(last), Vector4(1080 + 150, 0, 100, 100));
    middle->SetWidth(10);
    last->UpdateAnchors();
    // The middle widget narrows around its centre at 1080 + 50, so its right side is at 1080 + 55,
    // where the last one begins.
    EXPECT_EQ(Place(last).x, 1080 + 55 + 50);
}

TEST_F(AnchorsTest, MoveWithTheirWidget) {
    Ref<Widget> widget = AddWidget(&box->Placement());
    widget->LeftAnchor = {&box->Placement(), 0, 0};
    widget->RightAnchor = {&box->Placement(), 1, 0};
    widget->ResetAnchors();
    app.Step();
    widget->MoveBy(7, 3);
    widget->SetWidth(120);
    // Moving and resizing must change the offsets as well: the left one becomes -3 and the right
    // one 17. With the old offsets of 0, the next step would bring back a width of 100 around 0.
    EXPECT_EQ(Place(widget), Vector4(7, 3, 120, 100));
    app.Step(2);
    EXPECT_EQ(Place(widget), Vector4(7, 3, 120, 100));
}

TEST_F(AnchorsTest, ANewPivotLeavesTheRectangleInPlace) {
    box->SetSize(200, 100);
    box->SetPivot(Pivot::TopLeft);
    EXPECT_EQ(Place(box), Vector4(-100, 50, 200, 100));
    // Corner 3 is the lower right one. The screen is 1080 units high and 2 high in the world,
    // hence the factor 540.
    EXPECT_EQ(box->WorldCorners()[3] * 540, Vector3(100, -50));
}

}  // namespace engine
