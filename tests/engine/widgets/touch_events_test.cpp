#include "engine/widgets/event_listener.h"
#include "tests/engine/widgets/widget_stage.h"

namespace engine {

namespace {

std::string s_Heard;

// Writes down the touches that it hears of, with the name of its object.
class Recorder final : public Component, public TouchHandler {
 public:
    void OnPress(bool pressed) override { Note(pressed ? "press" : "release"); }
    void OnClick() override { Note("click"); }
    void OnDragStart() override { Note("start"); }
    void OnDrag(Vector2 delta) override { Note(fmt::format("drag{}", delta.x)); }
    void OnDragEnd() override { Note("end"); }
    void OnDragOver(const Ref<SceneObject>& dragged) override { Note("over-" + dragged->Name); }
    void OnDragOut() override { Note("out"); }
    void OnHover(bool over) override { Note(over ? "hover" : "unhover"); }
    void OnSelect(bool selected) override { Note(selected ? "select" : "unselect"); }
    void OnScroll(float delta) override { Note(fmt::format("scroll{}", delta)); }

    std::function<void(const std::string&)> Also;

 private:
    void Note(const std::string& what) {
        s_Heard += (s_Heard.empty() ? "" : " ") + Name() + ":" + what;
        if (Also) Also(what);
    }
};

class TouchEventsTest : public WidgetStage {
 protected:
    // The buttons lie side by side, with 10 pixels between them, left of the screen's centre and right of it.
    Ref<Recorder> a = AddButton("a", {-105, 0, 0}), b = AddButton("b", {105, 0, 0});
    static constexpr Vector2 OnA{855, 540}, OnB{1065, 540}, Beside{960, 10};

    TouchEventsTest() { s_Heard.clear(); }

    Ref<Recorder> AddButton(const std::string& name, Vector3 position, const Ref<Component>& parent = nullptr,
                            int depth = 0) {
        Ref<Widget> widget = AddWidget(name, position, 200, 200, parent);
        widget->SetDepth(depth);
        return widget->Host().Add<Recorder>();
    }
    std::string Heard() {
        app.Step();
        return std::exchange(s_Heard, "");
    }
    std::string Under(Vector2 position) {
        input.TouchDown(9, position);
        app.Step();
        auto touched = events.IsOverWidget();
        input.TouchCancel(9);
        app.Step();
        std::string heard = std::exchange(s_Heard, "");
        return touched ? heard.substr(0, heard.find(':')) : "";
    }
};

}  // namespace

TEST_F(TouchEventsTest, BelongToTheObjectOnWhichTheyBegin) {
    input.TouchDown(4, OnA);
    EXPECT_EQ(Heard(), "a:press");
    input.TouchMove(4, OnA + Vector2(6, 0));
    EXPECT_EQ(Heard(), "");
    input.TouchMove(4, OnA + Vector2(12, 0));
    EXPECT_EQ(Heard(), "a:start a:over-a a:drag12");
    input.TouchMove(4, OnB);
    EXPECT_EQ(Heard(), "a:out b:over-a a:drag198");
    input.TouchUp(4);
    EXPECT_EQ(Heard(), "b:out a:end a:release");
    EXPECT_EQ(Heard(), "");
}

TEST_F(TouchEventsTest, ClickOnlyWhereTheyWerePressed) {
    const struct {
        ClickMode mode;
        Vector2 farthest, last;
        const char* heard;
    } cases[] = {
        {ClickMode::Always, OnA, OnA, "a:release a:select a:click"},
        {ClickMode::Always, OnA + Vector2(50, 0), OnA, "a:out a:end a:release a:click"},
        {ClickMode::UnlessMoved, OnA + Vector2(5, 0), OnA, "a:release a:click"},
        {ClickMode::UnlessMoved, OnA + Vector2(50, 0), OnA, "a:out a:end a:release"},
        {ClickMode::Never, OnA, OnA, "a:release"},
        {ClickMode::Always, OnA, Beside, "a:end a:release"},
    };
    a->Also = [&](const std::string&) { EXPECT_EQ(events.Current()->Id, 4); };
    for (const auto& c : cases) {
        auto setMode = [&](const Ref<SceneObject>&, bool pressed) {
            if (pressed) events.Current()->Click = c.mode;
        };
        events.Press = Callback<Ref<SceneObject>, bool>(setMode);
        input.TouchDown(4, OnA);
        app.Step();
        input.TouchMove(4, c.farthest);
        app.Step();
        input.TouchMove(4, c.last);
        app.Step();
        s_Heard.clear();
        input.TouchUp(4);
        EXPECT_EQ(Heard(), c.heard);
    }
    EXPECT_EQ(events.Current(), nullptr);
    input.TouchDown(4, OnB);
    EXPECT_EQ(Heard(), "a:unselect b:press");
    input.TouchCancel(4);
    EXPECT_EQ(Heard(), "b:release");
}

TEST_F(TouchEventsTest, GoToTheHighestObject) {
    AddButton("lower panel", {-105, 0, 0}, AddPanel("", -1), 100);
    EXPECT_EQ(Under(OnA), "a");
    AddButton("higher widget", {-105, 0, 0}, panel, 1);
    EXPECT_EQ(Under(OnA), "higher widget");
    Ref<Panel> high = AddPanel("", 1);
    AddButton("higher panel", {-105, 0, 0}, high, -1);
    EXPECT_EQ(Under(OnA), "higher panel");
    high->SetClipping(Clipping::Hard);
    high->SetBaseRegion({0, 0, 100, 100});
    EXPECT_EQ(Under(OnA), "higher widget");
    EXPECT_EQ(Under(Beside), "");

    // The highest object is found however many there are.
    for (int i = 0; i < 100; ++i) AddButton("behind", {-105, 0, 0});
    AddButton("last", {-105, 0, 0}, panel, 2);
    EXPECT_EQ(Under(OnA), "last");

    // A model stands in front of its own camera, which draws above the widgets.
    app.SetLayers({"Default", "Model"});
    Ref<Camera> modelView = AddCamera(2)->View();
    modelView->SetLayerMask(2);
    camera->View()->SetLayerMask(1);
    Ref<SceneObject> model = SceneObject::Create("model");
    model->SetLayer(1);
    model->Add<BoxCollider>();
    model->Add<Recorder>();
    EXPECT_EQ(Under(OnA), "model");
    modelView->Host().Get<EventCamera>()->SetEnabled(false);
    EXPECT_EQ(Under(OnA), "last");
}

TEST_F(TouchEventsTest, GoToWhatThePlayerSees) {
    Ref<Panel> tip = AddPanel("tip", 1);
    Ref<Widget> note = AddWidget("note", {-105, 0, 0}, 200, 200, tip);
    note->Host().Add<Recorder>();
    // It shows nothing, and is no widget.
    Ref<SceneObject> area = SceneObject::Create("area", &note->Placement());
    area->Add<BoxCollider>()->SetSize({200, 200, 0});
    area->Add<Recorder>();
    area->Placement().SetLocalPosition({0, 300, 0});
    auto expect = [&](const char* onA, const char* aboveA) {
        EXPECT_EQ(Under(OnA), onA);
        EXPECT_EQ(Under(OnA + Vector2(0, 300)), aboveA);
    };
    expect("note", "area");
    for (Ref<AnchoredRect> rect : {Ref<AnchoredRect>(tip), Ref<AnchoredRect>(note)}) {
        rect->SetAlpha(0);
        expect("a", "");
        rect->SetAlpha(0.5f);
        expect("note", "area");
    }
    tip->SetEnabled(false);
    expect("a", "");
}

TEST_F(TouchEventsTest, ReachWhatIsHungIntoAPanelInAnyLayer) {
    app.SetLayers({"Default", "Widgets", "Models", "Others"});
    root->Host().SetLayerOfAll(1);
    camera->View()->SetLayerMask(2);
    for (int layer : {0, 3}) {
        Ref<SceneObject> item = SceneObject::Create("item");
        Ref<Widget> button = AddWidget("button", {-105, 0, 0}, 200, 200, &item->Placement());
        button->SetDepth(1);
        button->Host().Add<Recorder>();
        Ref<SceneObject> model = SceneObject::Create("model", &item->Placement());
        item->SetLayerOfAll(layer);
        model->SetLayer(2);
        item->Placement().SetParent(&panel->Placement(), Attaching::KeepLocal);
        EXPECT_EQ(Under(OnA), "button");
        EXPECT_EQ(model->Layer(), 2);
        DestroyNow(item);
    }
    Ref<SceneObject> window = SceneObject::Create("window");
    window->Add<Panel>();
    window->Placement().SetParent(&root->Placement());
    EXPECT_EQ(window->Layer(), 1);
}

TEST_F(TouchEventsTest, SurviveWhatTheirHandlersDo) {
    // The pressed object goes while it is dragged; those who listen to all objects still hear of the end.
    std::string notices;
    events.Press += Callback<Ref<SceneObject>, bool>(
        [&](const Ref<SceneObject>& object, bool pressed) { notices += fmt::format("{}{} ", bool(object), pressed); });
    a->Also = [&](const std::string& what) {
        if (what == "start") DestroyNow(&a->Host());
    };
    input.TouchDown(1, OnA);
    app.Step();
    input.TouchMove(1, OnB);
    EXPECT_EQ(Heard(), "a:press a:start");
    input.TouchUp(1);
    EXPECT_EQ(Heard(), "");
    EXPECT_EQ(notices, "truetrue falsefalse ");
}

TEST_F(TouchEventsTest, ACancelledTouchReleasesItsObjectAndDoesNoMore) {
    b->Also = [&](const std::string& what) { EXPECT_EQ(events.IsCancelled(), what != "press"); };
    input.TouchDown(1, OnB);
    app.Step();
    EXPECT_TRUE(events.IsPressed(&b->Host()));
    events.ClearTouches();
    EXPECT_FALSE(events.IsPressed(&b->Host()) || events.IsCancelled());
    input.TouchUp(1);
    EXPECT_EQ(Heard(), "b:press b:release");
    EXPECT_FALSE(events.IsOverWidget());

    // ClearTouches within an event: others on the object have yet to hear of that event.
    a->Also = [&](const std::string& what) {
        if (what == "press") events.ClearTouches();
    };
    a->Host().Add<Recorder>();
    input.TouchDown(1, OnA);
    EXPECT_EQ(Heard(), "a:press a:press a:release a:release");
}

TEST_F(TouchEventsTest, TheMouseHoversAndScrolls) {
    input.MouseMove(OnA);
    EXPECT_EQ(Heard(), "a:hover");
    input.TurnWheel(-1);
    EXPECT_EQ(Heard(), "a:scroll-1");
    input.MouseButton(true, OnA);
    input.MouseMove(OnB);
    EXPECT_EQ(Heard(), "a:press");
    EXPECT_EQ(Heard(), "a:start b:over-a a:drag210");
    input.MouseButton(false, OnB);
    EXPECT_EQ(Heard(), "a:unhover b:hover b:out a:end a:release");
    EXPECT_EQ(events.Hovered(), &b->Host());
    EXPECT_EQ(events.Scheme(), ControlScheme::Mouse);

    input.StandInDown(10, Beside);
    EXPECT_EQ(Heard(), "") << "beside keys";
    input.MouseMove(OnA);
    input.TurnWheel(1);
    EXPECT_EQ(Heard(), "b:unhover a:hover a:scroll1");
    input.TouchUp(10);
    EXPECT_EQ(Heard(), "");
}

TEST_F(TouchEventsTest, ReachListenersOfOneObject) {
    std::string heard;
    Ref<EventListener> listener = EventListener::Of(&a->Host());
    EXPECT_EQ(EventListener::Of(&a->Host()), listener);
    listener->SetEnabled(false);
    listener->Click += Callback<Ref<SceneObject>>([](const Ref<SceneObject>&) { throw std::runtime_error("lost"); });
    listener->Click += Callback<Ref<SceneObject>>([&](const Ref<SceneObject>& object) { heard += object->Name; });
    input.TouchDown(1, OnA);
    input.TouchUp(1);
    app.Step(2);
    EXPECT_EQ(heard, "a");
}

TEST_F(TouchEventsTest, ReachAllThatTheCameraShows) {
    // The camera stands among the widgets, and also sees what lies behind it.
    camera->Placement().SetPosition({});
    camera->View()->Near = -20;
    camera->View()->Far = 10;
    EXPECT_EQ(Under(OnA), "a");
}

}  // namespace engine
