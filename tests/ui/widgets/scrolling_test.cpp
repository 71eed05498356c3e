#include "scripting/lua_script_mgr.h"
#include "tests/support/log_recorder.h"
#include "tests/ui/hud/world_on_screen.h"
#include "ui/widgets/scrolling/ui_scroll_view_ex.h"
#include "ui/widgets/scrolling/ui_wrap_content_ex.h"
#include "ui/widgets/ui_button_ex.h"

namespace {

// A window of 300 by 300 in the screen's middle. Its items are 100 by 100, named by their number and lined up from the
// middle on, to the right or downwards.
struct ScrolledItems : WorldOnScreen {
    void Open(const std::string& view, const std::string& content, int count, bool vertical) {
        Window = Show(R"({"components": [{"class": "Panel", "Clipping": "Hard", "BaseRegion": [0, 0, 300, 300]}, )" +
                      view + R"(], "children": [{"name": "Content", "components": [)" + content + "]}]}");
        Content = Window->Find("Content");
        Object item = MakeTemplate(R"({"components": [{"class": "Widget"}, {"class": "CUIDragScrollViewEx"},
                                                      {"class": "BoxCollider", "Size": [100, 100, 0]}]})");
        for (int i = 0; i < count; ++i) {
            Object child = engine::AddChild(&Content->Placement(), item);
            child->Name = std::to_string(i);
            child->SetLayer(Layer->Layer());
            child->Placement().SetLocalPosition(vertical ? engine::Vector2(0, -100) * float(i)
                                                         : engine::Vector2(100, 0) * float(i));
        }
    }
    // Drags from the middle; the finger rests before it lets go.
    void Drag(engine::Vector2 way) {
        TouchDown({});
        TouchMove(way.Normalized() * 11);
        TouchMove(way.Normalized() * 11 + way);
        Step(20);
        TouchUp();
        Step(30);
    }
    engine::Vector2 PlaceOf(int item) const {
        engine::Vector3 place = Layer->Placement().ToLocal(Content->Find(std::to_string(item))->Placement().Position());
        return {std::round(place.x), std::round(place.y)};
    }
    std::string ActiveItems() const {
        std::string names;
        for (const auto& child : Content->Placement().Children()) names += child->Host().Active() ? child->Name() : "";
        return names;
    }

    static constexpr const char* Across = R"({"class": "CUIScrollViewEx"})";
    static constexpr const char* Down = R"({"class": "CUIScrollViewEx", "scale": [0, 1, 0]})";
    Object Window, Content;
};

}  // namespace

TEST_F(ScrolledItems, ShortContentKeepsToTheStartAndLongContentCoversTheWindow) {
    const struct {
        const char* view;
        int count;
        engine::Vector2 drag, firstItem;
    } cases[] = {
        {Down, 2, {0, 20}, {0, 100}},
        {Across, 1, {30, 0}, {-100, 0}},
        {Across, 3, {-30, 0}, {-100, 0}},
        {Down, 6, {0, -50}, {0, 100}},
        {Down, 6, {0, 400}, {0, 200}},
        {Down, 4, {0, 500}, {0, 200}},
        {R"({"class": "CUIScrollViewEx", "scale": [1, 1, 0]})", 1, {30, 40}, {30, 40}},
        {R"({"class": "CUIScrollViewEx", "disableDragIfFits": true})", 1, {30, 0}, {0, 0}},
    };
    for (const auto& c : cases) {
        Open(c.view, "", c.count, c.view == Down);
        Step();
        Drag(c.drag);
        EXPECT_EQ(PlaceOf(0), c.firstItem) << c.view << c.count;
        engine::DestroyNow(Window);
    }
}

TEST_F(ScrolledItems, ALongDragTurnsThePage) {
    Open(Across, R"({"class": "CUICenterOnChild", "nextPageThreshold": -30})", 4, false);
    Step();
    Drag({-15, 0});
    EXPECT_EQ(PlaceOf(0).x, 0);
    Drag({-40, 0});
    EXPECT_EQ(PlaceOf(1).x, 0);

    LogRecorder log;
    Object lost = Show(R"({"components": [{"class": "ScrollView"}, {"class": "CUICenterOnChild"}]})");
    Step();
    EXPECT_TRUE(log.Has("CUICenterOnChild requires CUIScrollViewEx on a parent object in order to work"));
    EXPECT_FALSE(lost->Get<CUICenterOnChild>()->Enabled());
}

TEST_F(ScrolledItems, AStripWrapsScalesAndTellsItsMiddle) {
    Open(Across, R"({"class": "CUICenterOnChild"}, {"class": "CUIWrapContentEx"})", 5, false);
    auto strip = Content->Get<CUIWrapContentEx>();
    strip->m_CurveItemScale = engine::Curve({{0, 1}, {0.5f, 0.8f}});
    std::map<int, int> places;
    strip->onInitializeItem = [&](const Object&, int index, int place) { places[index] = place; };
    RunScript(
        "function Watch(o) CCommonTool.OnAddListSpringPanelObjectEvent(o, function(c) middle = c end, 1) end "
        "function Middle() return middle end");
    CallLua("Watch", {Content});
    Step(3);
    EXPECT_EQ(places[4], -1);

    for (int i = 0; i < 3; ++i) Drag({-130, 0});
    auto middle = AskLua("Middle").GetObject<engine::SceneObject>();
    int chosen = std::stoi(middle->Name);
    EXPECT_GE(places[chosen], 3);
    EXPECT_EQ(PlaceOf(chosen).x, 0);

    int next = (chosen + 1) % 5;
    strip->OnNext(nullptr);
    Step(30);
    EXPECT_EQ(PlaceOf(next).x, 0);
    EXPECT_EQ(places[next], places[chosen] + 1);
    EXPECT_NEAR(middle->Placement().LocalScale().x, 0.8f, 0.001f);
    strip->OnClickMove(middle);
    Step(30);
    EXPECT_NEAR(middle->Placement().LocalScale().x, 1, 0.001f);
}

TEST_F(ScrolledItems, AStripComesToRestWithAnItemInTheMiddleHoweverItIsFlung) {
    Open(Across, R"({"class": "CUICenterOnChild"}, {"class": "CUIWrapContentEx", "cullContent": false})", 5, false);
    Content->Get<CUIWrapContentEx>()->m_CurveItemScale = engine::Curve({{0, 1}, {1, 1}});
    Step(3);
    auto& input = engine::Single<engine::Input>();
    auto play = [&](int frames) {
        while (frames-- > 0) App.Step(1.0f / 60);
    };
    for (int fling = 0; fling < 100; ++fling) {
        input.TouchDown(0, Middle);
        for (int frame = 0; frame < 8; ++frame) {
            play(1);
            input.TouchMove(0, Middle - engine::Vector2(float(frame) * (3 + 0.37f * float(fling)), 0));
        }
        play(1);
        input.TouchUp(0);
        play(240);
        float off = INFINITY;
        for (int item = 0; item < 5; ++item) off = std::min(off, std::abs(PlaceOf(item).x));
        EXPECT_EQ(off, 0) << fling;
    }
}

TEST_F(ScrolledItems, FindsItsPlaceWhileItsWindowHasNoSizeYet) {
    for (const char* content : {"", R"({"class": "CUICenterOnChild"})"}) {
        Layer->Placement().SetLocalScale({});
        Open(Across, content, 5, false);
        Window->Get<CUIScrollViewEx>()->MoveRelative({-80, 0});
        if (!*content) Window->Get<CUIScrollViewEx>()->ResetPosition();
        Step(30);
        Layer->Placement().SetLocalScale(engine::Vector3::One);
        EXPECT_EQ(PlaceOf(*content ? 1 : 0).x, *content ? 0 : -100);
        engine::DestroyNow(Window);
    }
}

TEST_F(ScrolledItems, AStripEndsWithItsRange) {
    Open(Down, R"({"class": "CUICenterOnChild"}, {"class": "CUIWrapContentEx", "minIndex": -9})", 5, true);
    auto view = Window->Get<CUIScrollViewEx>();
    Step();
    EXPECT_TRUE(view->restrictWithinPanel);
    EXPECT_EQ(ActiveItems(), "012");
    view->MoveRelative({0, 400});
    EXPECT_FALSE(view->restrictWithinPanel);
    view->MoveRelative({0, 500});
    EXPECT_TRUE(view->restrictWithinPanel);
    EXPECT_EQ(PlaceOf(4).y, 0);
    EXPECT_EQ(PlaceOf(0).y, 400);
}

TEST_F(ScrolledItems, AStripOfUnequalSizesIsMovedByTheButtonsOfItsTemplate) {
    Open(Down, R"({"class": "CUICenterOnChild"}, {"class": "CUIWrapContentEx", "itemSize": 150, "cullContent": false})",
         5, true);
    auto strip = Content->Get<CUIWrapContentEx>();
    strip->m_CurveItemScale = engine::Curve({{0, 1}, {1, 1}});
    std::string nearMiddle;
    strip->OnUpdateCenterObject = [&](const Object& item) { nearMiddle = item->Name; };
    auto button = Content->Find("1")->Add<CUIButtonEx>();
    button->onClick.Methods = {{strip, "OnClickMove"}};
    Step(3);
    // Going round, the strip is as long as the middle item and the steps to the others.
    EXPECT_EQ(PlaceOf(4).y, 150);
    Tap({0, -100});
    Step(30);
    EXPECT_EQ(nearMiddle, "1");
    button->onClick.Methods = {{strip, "OnLeft"}};
    Tap({});
    Step(30);
    EXPECT_EQ(nearMiddle, "2");
    EXPECT_EQ(PlaceOf(2).y, 0);

    Content->Find("0")->Name = "9";
    strip->SortAlphabetically();
    EXPECT_EQ(Content->Find("9")->Placement().LocalPosition().y, -400);
}

TEST_F(ScrolledItems, OlderTemplatesKeepTheirMeaning) {
    Open(R"({"class": "CUIScrollViewEx", "scale": [0.5, 1, 0], "relativePositionOnReset": [0, 1]})", "", 6, true);
    auto view = Window->Get<CUIScrollViewEx>();
    Object handle = Show(R"({"active": false, "components": [{"class": "CUIDragScrollViewEx"},
                             {"class": "BoxCollider", "Size": [10, 10, 0]}]})");
    handle->Get<CUIDragScrollViewEx>()->draggablePanel = view;
    handle->SetActive(true);
    view->ResetPosition();
    EXPECT_EQ(PlaceOf(5), engine::Vector2(-100, -100));
    Drag({40, -40});
    EXPECT_EQ(PlaceOf(5), engine::Vector2(-80, -140));
}

TEST_F(ScrolledItems, AGridKeepsOnlyWhatIsNearTheWindow) {
    Open(R"({"class": "ScrollView", "movement": "Vertical"})", R"({"class": "UIWrapGrid"})", 9, true);
    Step();
    EXPECT_EQ(ActiveItems(), "012");
    Window->Get<engine::ScrollView>()->MoveRelative({0, 500});
    EXPECT_EQ(ActiveItems(), "34567");
}

TEST_F(ScrolledItems, AGridThatHidesWhatIsFarAwayIsScrolledAsAWhole) {
    Open(R"({"class": "ScrollView", "movement": "Vertical"})", R"({"class": "UIWrapGrid"})", 500, true);
    Step();
    auto view = Window->Get<engine::ScrollView>();
    EXPECT_EQ(view->Bounds().Size().y, 50'000);
    for (auto [pivot, item] : {std::pair(engine::Pivot::Bottom, 499), {engine::Pivot::Top, 0}}) {
        view->contentPivot = pivot;
        view->ResetPosition();
        EXPECT_EQ(PlaceOf(item).y, item == 0 ? 100 : -100);
        EXPECT_TRUE(Content->Find(std::to_string(item))->Active());
    }
    // The fling is not stopped where the hidden items begin.
    view->SetCurrentMomentum(view->Placement().DirectionToWorld({0, 3, 0}));
    Step(100);
    EXPECT_GT(PlaceOf(0).y, 1000);
    // Another grid may have taken its place.
    Content->SetActive(false);
    view->InvalidateBounds();
    EXPECT_EQ(view->Bounds().Size().y, 0);
}

TEST_F(ScrolledItems, AScriptAcceleratesThePanelToItsTarget) {
    Open(Down, "", 1, true);
    RunScript(R"lua(function Rise(window, target)
        local spring = CUIAccelerateSpringPanel.Begin(window, target, 0)
        spring.accceleration = 200
        spring.onFinished = function() Record("end")(tostring(CUIAccelerateSpringPanel.current == spring)) end
    end)lua");
    RunScript("Vector3 = {New = function(x, y, z) return {class = 'Vector3', x, y, z} end, Get = unpack}");
    CallLua("Rise", {Window, engine::Vector3(5, 90.5f, 0)});
    Step(5);
    EXPECT_EQ(PlaceOf(0), engine::Vector2(0, 25));
    Step(10);
    EXPECT_EQ(Window->Placement().LocalPosition(), engine::Vector3(5, 90.5f, 0));
    EXPECT_EQ(Window->Get<engine::Panel>()->ClipOffset(), engine::Vector2(-5, -90.5f));
    EXPECT_EQ(TakeCalls(), "end(true)");
}
