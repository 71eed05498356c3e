#include "engine/assets/instantiate.h"
#include "engine/widgets/center_on_child.h"
#include "engine/widgets/drag_scroll_view.h"
#include "engine/widgets/panel_spring.h"
#include "engine/widgets/slider.h"
#include "tests/engine/widgets/widget_stage.h"
#include "tests/support/content.h"
#include "tests/support/log_recorder.h"

namespace engine {

namespace {

class ScrollViewTest : public WidgetStage {
 protected:
    // A window of 200 x 100 units in the middle of the screen, and content that is larger on all sides.
    Ref<ScrollView> view = AddView();
    Ref<Widget> content = AddWidget("content", {}, 400, 300);
    std::string heard;

    Ref<ScrollView> AddView() {
        panel->SetClipping(Clipping::Hard);
        panel->SetBaseRegion({0, 0, 200, 100});
        return panel->Host().Add<ScrollView>();
    }
    ScrollViewTest() {
        view->movement = ScrollArea::Movement::Vertical;
        content->Host().Add<DragScrollView>();
        auto note = [&](const char* what) { return Callback<>([=, this] { heard += what; }); };
        view->onDragStarted += note("start ");
        view->onDragFinished += note("finish ");
        view->onStoppedMoving += note("stop ");
        app.Step();
    }
    // Where the content has gone; the window must have stayed.
    Vector2 Moved() const {
        Vector3 position = panel->Placement().LocalPosition();
        EXPECT_EQ(panel->ClipOffset(), -Vector2(position));
        return Vector2(position);
    }
    // The first step, after which the touch counts as a drag, is not part of the way.
    void DragBy(Vector2 way) {
        Press({});
        MoveTo({20, 20});
        MoveTo(Vector2(20, 20) + way);
    }
};

}  // namespace

TEST_F(ScrollViewTest, ContentFollowsTheFingerAndGlidesOn) {
    DragBy({30, 30});
    EXPECT_NEAR(Moved().y, 30, 0.01f);
    EXPECT_EQ(Moved().x, 0);
    EXPECT_TRUE(view->IsDragging());
    EXPECT_EQ(heard, "start ");
    Release();
    EXPECT_GT(Moved().y, 35);
    app.Step(60);
    EXPECT_EQ(heard, "start finish stop ");
    float rest = Moved().y;
    app.Step();
    EXPECT_EQ(Moved().y, rest);
}

TEST_F(ScrollViewTest, ContentComesBackThoughTheItemUnderTheFingerEnds) {
    Ref<SceneObject> item = SceneObject::Create("item", &panel->Placement());
    item->Add<BoxCollider>()->SetSize({400, 300, 0});
    item->Add<Widget>()->SetDepth(1);
    item->Add<DragScrollView>();
    view->ResetPosition();
    app.Step();
    DragBy({0, -60});
    EXPECT_NE(Moved(), Vector2(0, -100));
    DestroyNow(item);
    app.Step(60);
    EXPECT_EQ(Moved(), Vector2(0, -100));
    EXPECT_FALSE(view->IsDragging());
}

TEST_F(ScrollViewTest, AnItemScrollsTheViewThatItHangsIn) {
    Ref<Panel> other = AddPanel("other", 1);
    other->SetClipping(Clipping::Hard);
    other->SetBaseRegion({0, 0, 200, 100});
    Ref<ScrollView> next = other->Host().Add<ScrollView>();
    next->movement = ScrollArea::Movement::Vertical;
    content->Placement().SetParent(&other->Placement());
    DragBy({0, 30});
    EXPECT_EQ(Moved(), Vector2());
    EXPECT_NEAR(other->Placement().LocalPosition().y, 30, 0.01f);
    EXPECT_EQ(heard, "");
}

TEST_F(ScrollViewTest, ContentComesBackInsideItsLimits) {
    for (auto effect : {ScrollArea::DragEffect::MomentumAndSpring, ScrollArea::DragEffect::Momentum}) {
        view->dragEffect = effect;
        view->ResetPosition();
        // The content's top is at the window's top; a pull downwards opens a gap.
        EXPECT_EQ(Moved(), Vector2(0, -100));
        DragBy({0, -40});
        MoveTo({20, -60});
        bool springs = effect == ScrollArea::DragEffect::MomentumAndSpring;
        EXPECT_NEAR(Moved().y, springs ? -160 : -100, 0.01f);
        Release();
        app.Step(60);
        EXPECT_EQ(Moved(), Vector2(0, -100));
    }
}

// The scripts of a panel are the first to hear that it opens.
TEST_F(ScrollViewTest, IsResetWhileItsWindowWakesUp) {
    struct Script final : Component {
        void OnEnable() override { Host().GetInChildren<ScrollView>()->ResetPosition(); }
    };
    root->Host().SetActive(false);
    Ref<SceneObject> window = SceneObject::Create("window", &root->Placement());
    window->Add<Script>();
    panel->Placement().SetParent(&window->Placement());
    for (int time = 0; time < 2; ++time) {
        root->Host().SetActive(true);
        EXPECT_EQ(Moved(), Vector2(0, -100));
        view->MoveRelative({0, 50});
        root->Host().SetActive(false);
    }
}

TEST_F(ScrollViewTest, FittingContentMayStayInPlace) {
    content->SetSize(100, 80);
    view->disableDragIfFits = true;
    DragBy({0, 30});
    Release();
    EXPECT_EQ(Moved(), Vector2());
    EXPECT_EQ(heard, "");
}

TEST_F(ScrollViewTest, TheWheelMovesItOnceAndEnds) {
    input.MouseMove(Middle);
    input.TurnWheel(-1);
    app.Step(90);
    EXPECT_GT(std::abs(Moved().y), 10);
    EXPECT_EQ(heard, "stop ");
}

// Scripts may reset the view first, and fill it afterwards.
TEST_F(ScrollViewTest, TheWheelReachesContentThatCameAfterAReset) {
    view->verticalScrollBar = AddWidget("bar", {500, 0, 0}, 20, 100, root)->Host().Add<ScrollBar>();
    content->SetSize(100, 80);
    view->ResetPosition();
    app.Step();
    float top = Moved().y;
    content->SetSize(100, 300);
    input.MouseMove(Middle);
    input.TurnWheel(-1);
    app.Step(60);
    EXPECT_GT(Moved().y, top + 10);
}

TEST_F(ScrollViewTest, ScrollBarsAndContentMoveEachOther) {
    Ref<Sprite> sprite = AddWidget<Sprite>("bar", {500, 0, 0}, 20, 100, root);
    Ref<ScrollBar> bar = sprite->Host().Add<ScrollBar>();
    bar->Foreground = sprite;
    bar->Direction = BarDirection::TopToBottom;
    view->verticalScrollBar = bar;
    view->SetEnabled(false);
    view->SetEnabled(true);
    EXPECT_EQ(bar->Alpha(), 1);

    view->ResetPosition();
    EXPECT_EQ(bar->Value(), 0);
    EXPECT_NEAR(bar->Size(), 1 / 3.0f, 1e-4f);
    view->MoveRelative({0, 50, 0});
    EXPECT_NEAR(bar->Value(), 0.25f, 1e-4f);
    bar->SetValue(1);
    EXPECT_EQ(Moved(), Vector2(0, 100));

    content->SetHeight(50);
    view->UpdateScrollbars();
    app.Step(20);
    EXPECT_EQ(bar->Alpha(), 0);
}

TEST_F(ScrollViewTest, TemplatesSetUpAScrollViewWithItsBarAndEvents) {
    LogRecorder log;
    Ref<SceneObject> list = Instantiate(MakeTemplate(R"({
        "components": [{"class": "Panel", "Clipping": "Hard", "BaseRegion": [0, 0, 200, 100]},
                       {"class": "ScrollView", "movement": "Vertical", "verticalScrollBar": "List/Bar"}],
        "children": [{"name": "Content", "components": [{"class": "DragScrollView", "scrollView": "List"},
                                                        {"class": "Grid"}],
                      "children": [{"name": "Item", "position": [5, 5, 0]}]},
                     {"name": "Bar", "components": [
                         {"class": "Sprite"},
                         {"class": "ScrollBar", "Foreground": "List/Bar", "Size": 0.5, "Value": 0.25,
                          "Changed": {"Methods": [{"Target": "List/Content#Grid", "Method": "Arrange"}]}}]}]
    })",
                                                     "List"),
                                        &root->Placement());
    Ref<ProgressBar> bar = list->Get<ScrollView>()->verticalScrollBar;
    const Transform& item = list->Find("Content/Item")->Placement();
    EXPECT_EQ(bar, list->Find("Bar")->Get<ScrollBar>());
    EXPECT_EQ(list->Find("Content")->Get<DragScrollView>()->scrollView, list->Get<ScrollView>());
    EXPECT_EQ(bar->Foreground->DrawnPart(), Vector4(0.125f, 0, 0.625f, 1));
    // Nobody has changed the bar yet.
    EXPECT_EQ(item.LocalPosition(), Vector3(5, 5));
    bar->SetValue(0);
    EXPECT_EQ(item.LocalPosition(), Vector3());
    EXPECT_EQ(log.Texts, std::vector<std::string>());
}

TEST_F(ScrollViewTest, SpringsPullThePanelToTheirTarget) {
    Ref<PanelSpring> spring = PanelSpring::Begin(&panel->Host(), {0, 50, 0}, 8);
    spring->Finished += Callback<>([&] { heard += spring->Enabled() ? "too early" : "arrived "; });
    app.Clock.TimeScale = 0;
    app.Step(5);
    EXPECT_GT(Moved().y, 20);
    EXPECT_EQ(heard, "");
    app.Step(30);
    EXPECT_EQ(Moved(), Vector2(0, 50));
    EXPECT_EQ(heard, "arrived ");
    // The next start uses the same spring, and forgets who listened.
    EXPECT_EQ(PanelSpring::Begin(&panel->Host(), {}, 8), spring);
    app.Step(60);
    EXPECT_EQ(Moved(), Vector2());
    EXPECT_EQ(heard, "arrived ");
}

// Between two pixels its letters would be blurred.
TEST_F(ScrollViewTest, RestsOnWholeUnitsHoweverItWasMoved) {
    Ref<ScrollBar> bar = AddWidget("bar", {500, 0, 0}, 20, 100, root)->Host().Add<ScrollBar>();
    Ref<SceneObject> child = SceneObject::Create("child", &content->Placement());
    child->Placement().SetLocalPosition({0, 20.3f, 0});
    const struct {
        const char* what;
        std::function<void()> move;
    } cases[] = {
        {"flung",
         [&] {
             DragBy({0, 33.3f}), Release();
         }},
        {"let go without momentum",
         [&] {
             view->dragEffect = ScrollArea::DragEffect::None;
             DragBy({0, 7.3f}), Release();
         }},
        {"by the wheel", [&] { input.MouseMove(Middle), input.TurnWheel(-1); }},
        {"by a spring",
         [&] {
             PanelSpring::Begin(&panel->Host(), {0, 12.4f, 0}, 8);
         }},
        {"centred on a child", [&] { content->Host().Add<CenterOnChild>()->CenterOn(&child->Placement()); }},
        {"by its bar",
         [&] {
             view->verticalScrollBar = bar;
             view->SetEnabled(false);
             view->SetEnabled(true);
             bar->SetValue(0.333f);
         }},
    };
    for (const auto& [what, move] : cases) {
        Vector2 before = Moved();
        move();
        app.Step(200);
        EXPECT_NE(Moved().y, before.y) << what;
        EXPECT_EQ(Moved().y, std::round(Moved().y)) << what;
    }
}

TEST_F(ScrollViewTest, CentresOnTheChildNearestToWhereItGlides) {
    view->movement = ScrollArea::Movement::Horizontal;
    content->SetWidth(2000);
    content->Host().Get<BoxCollider>()->SetSize({2000, 300, 0});
    // Four pages, each as wide as the window.
    for (int i = 0; i < 4; ++i) {
        SceneObject::Create(std::to_string(i), &content->Placement())->Placement().SetLocalPosition({i * 200.0f, 0, 0});
    }
    Ref<CenterOnChild> centering = content->Host().Add<CenterOnChild>();
    app.Step();
    EXPECT_EQ(centering->CenteredObject()->Name, "0");
    const struct {
        const char* what;
        float threshold;
        bool usesRatio;
        float way;
        const char* centered;
    } cases[] = {
        {"nearest", 0, false, -120, "1"},
        {"stays", 0, false, -60, "1"},
        {"a long drag turns the page", 50, false, -60, "2"},
        {"a short one does not", 50, false, -40, "2"},
        {"back", 50, false, 60, "1"},
        {"past the ratio", 0, true, -40, "2"},
        {"before it", 0, true, -20, "2"},
        {"past it to the other side", 0, true, 40, "1"},
    };
    for (const auto& c : cases) {
        // Momentum moves the choice, unless it is made by the way of the touch alone.
        view->momentumAmount = c.threshold > 0 || c.usesRatio ? 35 : 0;
        centering->nextPageThreshold = c.threshold;
        centering->isOpenMoveRatio = c.usesRatio;
        Press({});
        MoveTo({c.way / 2, 0});
        // With a jump at the start the content follows the whole way.
        view->smoothDragStart = false;
        MoveTo({c.way, 0});
        Release();
        EXPECT_EQ(centering->CenteredObject()->Name, c.centered) << c.what;
        app.Step(60);
        EXPECT_NEAR(Moved().x, -200 * std::stoi(c.centered), 0.01f) << c.what;
    }

    centering->onCenter +=
        Callback<Ref<SceneObject>>([&](const Ref<SceneObject>& child) { heard = child ? "" : "none"; });
    for (int i = 0; i < 4; ++i) content->Placement().Child(i)->Host().SetActive(false);
    centering->Recenter();
    EXPECT_EQ(heard, "none");
}

}  // namespace engine
