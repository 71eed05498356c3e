#include "engine/widgets/grid.h"
#include "engine/widgets/scroll_area.h"
#include "engine/widgets/widget_tools.h"
#include "engine/widgets/wrap_content.h"
#include "tests/engine/widgets/widget_stage.h"
#include "tests/support/peak_memory.h"

namespace engine {

namespace {

class LayoutsTest : public WidgetStage {
 protected:
    Ref<SceneObject> parent = SceneObject::Create("parent", &panel->Placement());

    std::string Places() const {
        std::string places;
        for (int i = 0; i < parent->Placement().ChildCount(); ++i) {
            Vector3 place = parent->Placement().Child(i)->LocalPosition();
            places += fmt::format("{:.0f},{:.0f} ", place.x, place.y);
        }
        return places;
    }
};

}  // namespace

TEST_F(LayoutsTest, GridsPlaceTheirChildrenInCells) {
    Ref<Grid> grid = parent->Add<Grid>();
    for (int i = 0; i < 5; ++i) SceneObject::Create("child", &parent->Placement());
    parent->Placement().Child(1)->Host().SetActive(false);
    grid->CellWidth = 10;
    grid->CellHeight = 100;
    const struct {
        GridArrangement arrangement;
        int maxPerLine;
        Pivot pivot;
        bool skipsInactive;
        const char* places;
    } cases[] = {
        {GridArrangement::Rows, 0, Pivot::TopLeft, false, "0,0 10,0 20,0 30,0 40,0 "},
        {GridArrangement::Rows, 2, Pivot::TopLeft, false, "0,0 10,0 0,-100 10,-100 0,-200 "},
        {GridArrangement::Columns, 2, Pivot::TopLeft, false, "0,0 0,-100 10,0 10,-100 20,0 "},
        {GridArrangement::Rows, 3, Pivot::Center, false, "-10,50 0,50 10,50 -10,-50 0,-50 "},
        {GridArrangement::Columns, 3, Pivot::BottomRight, false, "-10,200 -10,100 -10,0 0,200 0,100 "},
        {GridArrangement::Rows, 0, Pivot::TopLeft, true, "0,0 -10,100 10,0 20,0 30,0 "},
    };
    for (const auto& c : cases) {
        grid->Arrangement = c.arrangement;
        grid->MaxPerLine = c.maxPerLine;
        grid->Pivot = c.pivot;
        grid->SkipsInactive = c.skipsInactive;
        grid->Arrange();
        EXPECT_EQ(Places(), c.places);
    }
}

TEST_F(LayoutsTest, WhatEndsWithTheFrameLeavesNoGap) {
    Ref<Grid> grid = parent->Add<Grid>();
    Ref<TableLayout> table = parent->Add<TableLayout>();
    grid->CellWidth = 100;
    for (int depth : {5, 0}) AddWidget("old", {-500, 0, 0}, 100, 100, parent->Get<Transform>())->SetDepth(depth);
    for (const Ref<Transform>& child : parent->Placement().Children()) Destroy(&child->Host());
    for (int i = 0; i < 2; ++i) AddWidget("new", {}, 100, 100, parent->Get<Transform>());
    grid->Arrange();
    EXPECT_EQ(Places(), "-500,0 -500,0 0,0 100,0 ");
    EXPECT_EQ(WidgetBounds(&parent->Placement()).Size(), Vector3(200, 100));
    EXPECT_EQ(NextDepth(parent), 1);
    table->Arrange();
    EXPECT_EQ(Places(), "-500,0 -500,0 50,-50 150,-50 ");
}

TEST_F(LayoutsTest, TablesMakeRoomForEachWidget) {
    Ref<TableLayout> table = parent->Add<TableLayout>();
    for (auto [width, height] : {std::pair(20, 10), {40, 30}, {60, 10}}) {
        AddWidget("child", {5, 5, 0}, width, height, parent->Get<Transform>());
    }
    AddWidget("hidden", {}, 500, 500, parent->Get<Transform>())->Host().SetActive(false);
    table->Columns = 2;
    table->Padding = {1, 2};
    table->Arrange();
    EXPECT_EQ(Places(), "11,-7 83,-17 31,-41 0,0 ");

    // Columns without a child take no memory.
    long before = PeakKilobytes();
    table->Columns = 400'000'000;
    table->Arrange();
    EXPECT_EQ(Places(), "11,-7 43,-17 95,-7 0,0 ");
    EXPECT_LT(PeakKilobytes() - before, 100'000);
}

TEST_F(LayoutsTest, AStripWrapsAroundTheWindow) {
    panel->SetClipping(Clipping::Hard);
    panel->SetBaseRegion({0, 0, 200, 100});
    Ref<ScrollView> view = panel->Host().Add<ScrollView>();
    for (int i = 0; i < 5; ++i) SceneObject::Create("child", &parent->Placement());
    Ref<WrapContent> strip = parent->Add<WrapContent>();
    std::string taken;
    strip->InitializeItem = [&](const Ref<SceneObject>&, int number, int place) {
        taken += fmt::format("{}:{} ", number, place);
    };
    app.Step();
    EXPECT_EQ(taken, "0:0 1:1 2:2 3:3 4:4 3:-2 4:-1 ");
    EXPECT_EQ(Places(), "0,0 100,0 200,0 -200,0 -100,0 ");
    EXPECT_FALSE(parent->Placement().Child(2)->Host().Active());
    EXPECT_TRUE(parent->Placement().Child(1)->Host().Active());
    EXPECT_FALSE(view->restrictWithinPanel);

    // With limits the strip comes to an end, and the scroll view holds it there.
    taken.clear();
    strip->MaxIndex = 3;
    view->MoveRelative({-200, 0, 0});
    EXPECT_EQ(taken, "3:3 ");
    EXPECT_EQ(Places(), "0,0 100,0 200,0 300,0 -100,0 ");
    EXPECT_TRUE(view->restrictWithinPanel);
}

}  // namespace engine
