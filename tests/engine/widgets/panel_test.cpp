#include "engine/widgets/panel.h"

#include <gtest/gtest.h>

#include "engine/input/screen.h"
#include "engine/objects/app.h"
#include "engine/widgets/widget_root.h"
#include "tests/engine/widgets/painted_widget.h"

namespace engine {

namespace {

class PanelTest : public testing::Test {
 protected:
    App app;
    Ref<WidgetRoot> root = SceneObject::Create("root")->Add<WidgetRoot>();
    Ref<Panel> panel = SceneObject::Create("panel", &root->Placement())->Add<Panel>();

    Ref<PaintedWidget> AddWidget(Vector3 position, int width, int height, const Ref<Component>& parent = nullptr) {
        Ref<SceneObject> object = SceneObject::Create("widget", parent ? &parent->Placement() : &panel->Placement());
        object->Placement().SetLocalPosition(position);
        Ref<PaintedWidget> widget = object->Add<PaintedWidget>();
        widget->SetSize(width, height);
        return widget;
    }
    const VertexLists& Mesh(const Ref<Panel>& of) {
        EXPECT_EQ(of->DrawCalls().size(), 1u);
        return of->DrawCalls().at(0)->Mesh();
    }
};

}  // namespace

TEST_F(PanelTest, DrawsItsWidgetsByDepthInItsOwnSpace) {
    panel->Placement().SetLocalPosition({1000, 0, 0});
    auto above = AddWidget({10, 0, 0}, 4, 2);
    auto below = AddWidget({20, 5, 0}, 4, 2);
    below->SetDepth(-1);
    app.Step();
    EXPECT_EQ(Mesh(panel).Vertices,
              std::vector<Vector3>({{18, 4}, {18, 6}, {22, 6}, {22, 4}, {8, -1}, {8, 1}, {12, 1}, {12, -1}}));

    above->SetDepth(-2);
    below->Host().SetActive(false);
    AddWidget({}, 0, 0)->SetAlpha(0);
    app.Step();
    EXPECT_EQ(Mesh(panel).Vertices.size(), 4u);
    // The widget that was made first stays below the other one of its depth.
    below->SetDepth(-2);
    above->Host().SetActive(false);
    above->Host().SetActive(true);
    below->Host().SetActive(true);
    app.Step();
    EXPECT_EQ(Mesh(panel).Vertices.at(0), Vector3(8, -1));
    EXPECT_EQ(Mesh(panel).Vertices.size(), 8u);
}

TEST_F(PanelTest, DrawsOnlyWhatHasChanged) {
    auto still = AddWidget({}, 10, 10), changing = AddWidget({}, 10, 10);
    app.Step();
    uint32_t version = panel->DrawCalls()[0]->Version();
    panel->Placement().SetLocalPosition({5, 0, 0});
    changing->SetContrastAmount(1);
    app.Step(3);
    EXPECT_EQ(panel->DrawCalls()[0]->Version(), version);
    EXPECT_EQ(still->Fills + changing->Fills, 2);

    changing->SetContrastAmount(0.5f);
    app.Step();
    EXPECT_EQ(still->Fills, 1);
    EXPECT_EQ(changing->Fills, 2);
    changing->Placement().SetLocalPosition({5, 0, 0});
    app.Step();
    EXPECT_EQ(changing->Fills, 2);
    EXPECT_EQ(Mesh(panel).Vertices.at(4), Vector3(0, -5));
}

TEST_F(PanelTest, CarriesTheColourAmountsInTheNormals) {
    auto widget = AddWidget({}, 10, 10);
    const struct { float written, stored; } cases[] = {{3.5f, 2}, {-1, 0}, {0.25f, 0.25f}};
    for (const auto& c : cases) {
        widget->SetBrightnessAmount(c.written);
        app.Step();
        EXPECT_EQ(widget->BrightnessAmount(), c.stored);
        EXPECT_EQ(Mesh(panel).Normals, std::vector<Vector3>(4, {c.stored, 1, 1}));
    }
    panel->SetIsGrayScale(true);
    app.Step();
    EXPECT_EQ(Mesh(panel).Normals, std::vector<Vector3>(4, {1.0f, 0.1f, 0.75f}));
    panel->SetIsGrayScale(false);
    app.Step();
    EXPECT_EQ(Mesh(panel).Normals, std::vector<Vector3>(4, {0.25f, 1, 1}));

    EXPECT_TRUE(Mesh(panel).SecondCoordinates.empty());
    panel->SetGeneratesSecondCoordinates(true);
    widget->Placement().SetLocalPosition({7, 7, 0});
    app.Step();
    EXPECT_EQ(Mesh(panel).SecondCoordinates.at(2), Vector4(5, 5, 0, 0));
}

TEST_F(PanelTest, FadesAllBelowIt) {
    auto outer = AddWidget({}, 10, 10);
    auto inner = AddWidget({}, 10, 10, outer);
    app.Step();
    panel->SetAlpha(0.5f);
    outer->SetAlpha(0.5f);
    inner->SetAlpha(0.5f);
    app.Step();
    EXPECT_EQ(Mesh(panel).Colors.at(0).a, 0.25f);
    EXPECT_EQ(Mesh(panel).Colors.at(4).a, 0.125f);
}

TEST_F(PanelTest, TheNearestPanelDrawsAWidget) {
    auto widget = AddWidget({}, 10, 10);
    auto child = AddWidget({}, 10, 10, widget);
    app.Step();
    Ref<Panel> nearer = widget->Host().Add<Panel>();
    EXPECT_EQ(widget->Panel(), nearer);
    EXPECT_EQ(child->Panel(), nearer);
    app.Step();
    EXPECT_TRUE(panel->DrawCalls().empty());
    EXPECT_EQ(Mesh(nearer).Vertices.size(), 8u);
    int fills = child->Fills;
    panel->InvalidateAll();
    app.Step();
    EXPECT_EQ(child->Fills, fills + 1);

    child->Placement().SetParent(&panel->Placement());
    app.Step();
    EXPECT_EQ(Mesh(panel).Vertices.size(), 4u);
    EXPECT_EQ(Mesh(nearer).Vertices.size(), 4u);
    DestroyNow(nearer);
    app.Step();
    EXPECT_EQ(Mesh(panel).Vertices.size(), 8u);
}

TEST_F(PanelTest, DrawsWhateverIsHungIntoItHoweverItsOldPanelEnds) {
    struct Script final : Component {
        std::function<void()> Closing;
        void OnDisable() override { Closing(); }
    };
    for (bool isDestroyed : {false, true}) {
        for (bool hearsBeforeItsPanel : {false, true}) {
            Ref<SceneObject> window = SceneObject::Create("window", &root->Placement());
            Ref<Script> script = hearsBeforeItsPanel ? window->Add<Script>() : nullptr;
            Ref<Panel> old = window->Add<Panel>();
            if (!script) script = window->Add<Script>();

            auto widget = SceneObject::Create("widget")->Add<PaintedWidget>();
            EXPECT_EQ(widget->Panel(), nullptr);
            widget->Placement().SetParent(&old->Placement());
            EXPECT_EQ(widget->Panel(), old);
            app.Step();
            script->Closing = [&] { widget->Placement().SetParent(&panel->Placement()); };
            isDestroyed ? DestroyNow(window) : window->SetActive(false);
            EXPECT_EQ(widget->Panel(), panel);
            app.Step();
            EXPECT_EQ(Mesh(panel).Vertices.size(), 4u);
            DestroyNow(&widget->Host());
        }
    }
}

TEST_F(PanelTest, ANewOneTakesThePlaceOfTheOneThatEndsInThisFrame) {
    Ref<PaintedWidget> widget = AddWidget({}, 10, 10);
    Destroy(panel);
    Ref<Panel> next = panel->Host().Add<Panel>();
    app.Step();
    EXPECT_EQ(widget->Panel(), next);
}

TEST_F(PanelTest, TellsAtOnceWhenItsWindowMoves) {
    panel->SetClipping(Clipping::Soft);
    panel->SetBaseRegion({10, 20, 100, 50});
    int calls = 0;
    panel->ClipMoved = Callback<Ref<Panel>>([&](const Ref<Panel>&) { ++calls; });
    panel->SetClipOffset({1, 2});
    EXPECT_EQ(calls, 1);
    panel->SetClipOffset({1, 2});
    EXPECT_EQ(calls, 1);
    root->Placement().SetLocalPosition({1, 0, 0});
    EXPECT_EQ(calls, 2);
    root->Placement().SetLocalPosition({1, 0, 0});
    EXPECT_EQ(calls, 2);
    EXPECT_EQ(panel->FinalRegion(), Vector4(11, 22, 100, 50));
    EXPECT_EQ(panel->LocalCorners()[3], Vector3(61, -3));
}

TEST_F(PanelTest, SeesTheWholeScreenWithoutClipping) {
    Single<Screen>().SetSize(2160, 1080, false);
    panel->Placement().SetLocalPosition({100, 0, 0});
    Vector4 region = panel->FinalRegion();
    EXPECT_NEAR(region.x, -100, 0.01f);
    EXPECT_NEAR(region.z, 2160, 0.01f);
    EXPECT_NEAR(region.w, 1080, 0.01f);
    EXPECT_NEAR(root->Placement().Scale().x, 2.0f / 1080, 1e-7f);
}

TEST_F(PanelTest, KeepsContentInItsWindow) {
    panel->SetClipping(Clipping::Hard);
    panel->SetBaseRegion({0, 0, 100, 100});
    const struct {
        const char* what;
        Vector2 min, max, offset;
    } cases[] = {
        {"small and inside", {-10, -10}, {10, 10}, {0, 0}},
        {"small and beyond the right and the bottom", {40, -60}, {60, -40}, {-10, 10}},
        {"large and covering", {-80, -60}, {60, 80}, {0, 0}},
        {"large with gaps at the left and the top", {-40, -200}, {100, 30}, {-10, 20}},
    };
    for (const auto& c : cases) EXPECT_EQ(panel->ConstrainOffset(c.min, c.max), c.offset) << c.what;
    panel->SetClipping(Clipping::Soft);
    EXPECT_EQ(panel->ConstrainOffset({30, 0}, {50, 0}), Vector2(-4, 0));
}

}  // namespace engine
