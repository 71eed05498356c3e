/*
 * Drives two seal-drawing screens and the new player guide with simulated touches, then checks
 * what lights up, what is sent to the server and which script functions are called. OnPanel
 * supplies an open panel and the means to put buttons on it. Seals closes that panel, fills in a
 * screen's fields and only then opens it, and both screens go through one shared check of right
 * and wrong drawings. Guide replaces script functions with small ones whose answer a test can
 * switch through the global isDone. Sent and Calls report only what is new since they were last
 * asked, so the order of the checks matters.
 */
#include "engine/physics/collider.h"
#include "engine/widgets/event_listener.h"
#include "engine/widgets/sprite.h"
#include "net/candgs_msg.h"
#include "story/new_player_guide_manager.h"
#include "story/seal/new_seal_mng.h"
#include "story/seal/ui_seal_mng.h"
#include "tests/story/story_world.h"

using engine::Ref;
using engine::SceneObject;
using engine::Vector2;

namespace {

// A story with one panel that is open and takes touches.
struct OnPanel : Story {
    explicit OnPanel(int panelID) {
        TakeTouches();
        AddPanels({{panelID, "Board"}});
        Create(panelID);
        Screen = Panels->GetPanel(panelID);
        Screen->SetLayer(App.LayerNumber("UI(2D)"));
        Screen->Add<engine::Panel>();
    }
    static Object AddPart(const std::string& name, const Object& parent, bool isShown = true) {
        Object part = SceneObject::Create(name, &parent->Placement());
        part->SetActive(isShown);
        return part;
    }
    // A button of 100 by 60.
    Object AddButton(Vector2 place) const {
        Object button = AddPart("Button", Screen);
        button->Placement().SetLocalPosition(place);
        auto sprite = button->Add<engine::Sprite>();
        sprite->SetWidth(100);
        sprite->SetHeight(60);
        button->Add<engine::BoxCollider>()->SetSize({100, 60, 0});
        return button;
    }

    Object Screen;
};

struct Seals : OnPanel {
    Seals() : OnPanel(ENUM_PANEL_SEALPANEL) {
        *Missions.sealMissionData = {7, "15241"};
        // Closed here so that AddScreen can add the component and fill in its fields before Open
        // shows the panel with mission 7 and its code in place.
        Panels->DisablePanel(ENUM_PANEL_SEALPANEL, -1, true);
    }

    // Six points stand on a circle of radius 350, 60 degrees apart and counterclockwise from the
    // top: point 0 is at (0, 350), point 1 near (-303, 175) and point 3 at (0, -350).
    static Vector2 PlaceOf(int point) {
        float angle = float(point) * engine::Pi / 3 + engine::Pi / 2;
        return {350 * std::cos(angle), 350 * std::sin(angle)};
    }
    template <class T>
    Ref<T> AddScreen() {
        auto addEffect = [this] {
            auto effect = AddPart("Effect", Screen)->Add<engine::ParticleSystem>();
            effect->PlaysAutomatically = false;
            effect->Duration = 1;
            return effect;
        };
        auto seal = Screen->Add<T>();
        for (int point = 0; point < 6; ++point) {
            Object button = AddButton(PlaceOf(point));
            // Each button has its own turn, so a line hung under one must allow for its parent's
            // angle to end on the right point.
            button->Placement().SetLocalEulerAngles({0, 0, 60 * float(point)});
            seal->pointData.push_back({button, AddPart("Light", button, false)});
        }
        seal->cursor = &AddPart("Cursor", Screen)->Placement();
        seal->successEffect = addEffect();
        seal->failEffect = addEffect();
        Seal = seal;
        return seal;
    }
    Ref<NewSealMng> AddPatternScreen() {
        auto seal = AddScreen<NewSealMng>();
        Object lines = AddPart("Lines", Screen);
        // Each name is a pair of neighbouring digits in 15241, so there is one line for each
        // stretch of the seal, found by its name.
        for (const char* name : {"15", "52", "24", "41"}) AddPart(name, lines, false);
        seal->linesParent = &lines->Placement();
        seal->guide = &AddPart("Guide", Screen, false)->Placement();
        seal->dragLine = &AddPart("Drag", Screen, false)->Placement();
        return Open(), seal;
    }
    Ref<CUISealMng> AddLineScreen() {
        auto seal = AddScreen<CUISealMng>();
        seal->line = AddPart("Line", Screen, false);
        seal->line->Add<engine::ScaleTween>();
        seal->GuideHandObj = AddPart("Hand", SceneObject::Create("Hands", Screen->Placement().Parent()), false);
        return Open(), seal;
    }
    void Open() {
        Panels->CreatePanel(ENUM_PANEL_SEALPANEL, true);
        Play();
    }
    bool IsOpen() const { return Panels->IsOpenPanel(ENUM_PANEL_SEALPANEL); }
    static void Draw(const std::string& code) {
        std::vector<Vector2> places;
        for (char digit : code) places.push_back(PlaceOf(digit - '0'));
        Stroke(places);
    }
    // Gives the lit points in rising order, not in the order drawn: a finished 15241 reads "1245",
    // with point 1 named once.
    std::string Lit() const {
        std::string points;
        for (size_t i = 0; i < 6; ++i) points += Seal->pointData[i].activeEffect->Active() ? std::to_string(i) : "";
        return points;
    }

    void ExpectOnlyTheRightSealToCount() {
        // The first two trace the same closed shape as 15241, one backwards and one begun at point
        // 5, so the order has to count and not just the shape. The third stops before the last
        // point, and the last touches a single one.
        for (const char* wrong : {"14251", "52415", "1524", "3"}) {
            Draw(wrong);
            Lift();
            Play(2);
            EXPECT_TRUE(Seal->failEffect->IsPlaying()) << wrong;
            EXPECT_EQ(Lit(), "");
            Wait(2.5f);
        }
        EXPECT_EQ(Sent({GMI_CTOS_LGS_SPECIAL_PANEL_COMPLETE}), Texts{});
        // The second round shows that a reopened panel starts afresh and that each opening sends
        // one message of its own.
        for (int time = 0; time < 2; ++time) {
            Draw("15241");
            EXPECT_EQ(Lit(), "1245");
            Lift();
            Wait(0.8f);
            EXPECT_TRUE(IsOpen() && Seal->successEffect->IsPlaying());
            Wait(3);
            EXPECT_FALSE(IsOpen());
            EXPECT_EQ(Sent({GMI_CTOS_LGS_SPECIAL_PANEL_COMPLETE}),
                      Texts{Wrote(GMI_CTOS_LGS_SPECIAL_PANEL_COMPLETE, 7)});
            Open();
        }
    }

    Ref<SealScreen> Seal;
};

struct Guide : OnPanel {
    Guide() : OnPanel(ENUM_PANEL_NEW_PLAYER_GUIDE_PANEL) {
        RunScript(R"(Module("NewPlayerGuideManager", "SaveAndGuideNextStep")
            function NewPlayerGuideManager.CheckNextStepUI() return isDone end
            function NewPlayerGuideManager.UpdateGuide() polls = polls + 1 end
            polls, guide = 0, user.GetPlayerGuideManager
            function Aim(widget, kind) guide:SetCurrentClickButton(widget, kind) end
            calls = {})");
    }
    // Empty parts are dropped so that no calls at all count as 0. Reading takes the calls away, so
    // a second count right after the first gives 0.
    static int Steps() { return int(engine::Split(Calls("NextStep"), ' ', engine::EmptyParts::Drop).size()); }

    Object Button = AddButton({270, 0});
    // Must stay declared after Button, since members are initialized in that order and this one
    // reads Button.
    Ref<engine::EventListener> Listener = engine::EventListener::Of(Button);
};

}  // namespace

TEST_F(Seals, OnlyTheRightSealCountsOnThePatternScreen) {
    AddPatternScreen();
    ExpectOnlyTheRightSealToCount();
}

TEST_F(Seals, OnlyTheRightSealCountsOnTheLineScreen) {
    AddLineScreen();
    ExpectOnlyTheRightSealToCount();
}

TEST_F(Seals, ThePatternScreensGuideGrowsStaysAndPausesAndTheBandFollowsTheFinger) {
    auto seal = AddPatternScreen();
    Object second = Screen->Find("Lines/52");
    // The waits add up to 0.9, 1.45, 2.45, 4.45 and 5.694 seconds. The last moment repeats the
    // second one 4.244 seconds later, which shows that the guide runs in a loop.
    const struct {
        float wait;
        const char* lit;
        float length;
    } moments[] = {{0.9f, "", 0}, {0.55f, "15", 0.484f}, {1, "1245", 1}, {2, "", 0}, {1.244f, "15", 0.484f}};
    for (const auto& moment : moments) {
        App.Step(moment.wait);
        EXPECT_EQ(Lit(), moment.lit);
        EXPECT_NEAR(second->Active() ? second->Placement().LocalScale().x : 0, moment.length, 0.01f);
    }
    Stroke({PlaceOf(0), {0, 0}});
    EXPECT_EQ(Lit(), "0");
    // From point 0 to the middle is 350, half of the 700 that a scale of 1 covers. The way leads
    // straight down, hence 270 degrees.
    EXPECT_NEAR(seal->dragLine->LocalScale().x, 0.5f, 0.01f);
    EXPECT_NEAR(seal->dragLine->LocalEulerAngles().z, 270, 0.1f);
}

TEST_F(Seals, ALongFrameDoesNotLoseARightSealAndAWrongCodeHidesTheScreen) {
    AddPatternScreen();
    Draw("15241");
    Lift();
    App.Step(2, 5);
    EXPECT_EQ(Sent({GMI_CTOS_LGS_SPECIAL_PANEL_COMPLETE}).size(), 1u);
    // The screen has points 0 to 5, so the digit 6 has no button.
    Missions.sealMissionData->sealCode = "161";
    Open();
    EXPECT_TRUE(Errors.Has("检查当前任务填写有密码错误，密码为::161"));
    EXPECT_FALSE(IsOpen());
}

TEST_F(Seals, TheLineScreensGuideEndsEachLineOnItsPointAndHidingSendsNothing) {
    auto seal = AddLineScreen();
    Wait(2);
    const std::string& code = seal->code;
    for (size_t i = 0; i + 1 < code.size(); ++i) {
        auto& line = seal->pointData[size_t(code[i] - '0')].pointObj->Find("Line(Clone)")->Placement();
        // A line is 700 long before scaling, so this is its far end with the line's own scale and
        // turn and those of its button applied.
        Vector2 tip(Screen->Placement().ToLocal(line.ToWorld({700, 0, 0})));
        EXPECT_LT(Distance(tip, PlaceOf(code[i + 1] - '0')), 1) << i;
    }
    EXPECT_LT(Distance(Vector2(seal->GuideHandObj->Placement().LocalPosition()), PlaceOf(1)), 1);
    Wait(2);
    EXPECT_FALSE(seal->GuideHandObj->Active());
    Wait(2);
    EXPECT_TRUE(seal->GuideHandObj->Active());

    // The second finger takes over, so the first one judges nothing.
    Draw("15241");
    Stroke({{0, 0}}, 1);
    Lift();
    Wait(3);
    EXPECT_TRUE(IsOpen());
    Lift(1);
    Wait(0.8f);
    // Hidden 0.8 seconds after the lift, a moment at which the shared check still finds the panel
    // open. The wait after reopening gives a leftover message time to show itself.
    Panels->DisablePanel(ENUM_PANEL_SEALPANEL, -1, true);
    Open();
    Wait(3);
    EXPECT_EQ(Sent({GMI_CTOS_LGS_SPECIAL_PANEL_COMPLETE}), Texts{});
    // Five digits make four lines, so those of the earlier opening must not pile up.
    EXPECT_EQ(Screen->GetAllInChildren<engine::ScaleTween>().size(), 4u);
}

TEST_F(Guide, AStepEndsOnceWithTheClickOrThePressThatItsWidgetTakes) {
    for (int i = 0; i < 2; ++i) CallLua("Aim", {Button, 1});
    // Assigning replaces the whole list of handlers, including whatever Aim may have put there,
    // and the click must end the step all the same. Later the list holds one handler again, this
    // one.
    Listener->Click = engine::Callback<Object>([](Object) {});
    Play(3);
    Stroke({{270, 0}});
    EXPECT_EQ(Steps(), 0);
    Lift();
    EXPECT_EQ(Steps(), 1);
    EXPECT_EQ(Listener->Click.Copy().size(), 1u);

    Listener->Click = nullptr;
    Listener->Press += [](Object, bool) {};
    // While the widget is hidden nothing may be added to its handlers, so Press still holds just
    // the test's own. With a Press handler and no Click handler, the step then ends as the finger
    // goes down and the lift adds nothing.
    Screen->SetActive(false);
    CallLua("Aim", {Button, 1});
    Play();
    EXPECT_EQ(Listener->Press.Copy().size(), 1u);
    Screen->SetActive(true);
    Play(2);
    Stroke({{270, 0}});
    EXPECT_EQ(Steps(), 1);
    Lift();
    EXPECT_EQ(Steps(), 0);
}

TEST_F(Guide, AReplacedWidgetEndsNoStep) {
    Object other = AddButton({0, 0});
    for (int kind : {1, 7}) {
        CallLua("Aim", {Button, kind});
        Play();
        CallLua("Aim", {other, 1});
        // With the scripts agreeing, a drag would end a step if the first aim of kind 7 were still
        // in force.
        RunScript("isDone = true");
        Stroke({{270, 0}, {270, 200}}), Lift();
        Stroke({{270, 0}}), Lift();
        EXPECT_EQ(Steps(), 0) << kind;
        Stroke({{0, 0}}), Lift();
        EXPECT_EQ(Steps(), 1) << kind;
    }
}

TEST_F(Guide, ADragEndsAStepWhenTheScriptsAgreeAndNotAfterTheGuideHasStopped) {
    AddButton({0, 0});
    // The commas run from left to right, so the steps are counted after the lift. The drag passes
    // over the other button, not the one aimed at.
    auto drag = [] { return Stroke({{0, 0}, {0, 200}}), Lift(), Steps(); };
    CallLua("Aim", {Button, 7});
    EXPECT_EQ(drag(), 0);
    // Nothing is aimed anew here: a drag that the scripts turned down leaves the step waiting.
    RunScript("isDone = true");
    EXPECT_EQ(drag(), 1);
    CallLua("Aim", {Button, 7});
    // The widget goes first, so the guide has to stop while its target no longer exists. isDone is
    // still true, so only the stop can keep the next drag from counting.
    engine::DestroyNow(Button);
    RunScript("guide:StopGuide()");
    EXPECT_EQ(drag(), 0);
}

TEST_F(Guide, TheGuideIsPolledInTheWorldOnlyAndGetsItsWidgetsRectangle) {
    RunScript("guide:StartGuide(nil)");
    Wait(1);
    EXPECT_EQ(RunScript("return polls"), "0");
    Scene->SetIsInGame(true);
    Wait(1);
    // Twenty polls in a second is one every 0.05 seconds, with one to spare for where the frames
    // fall.
    EXPECT_NEAR(engine::Parse<int>(RunScript("return polls")), 20, 1);

    auto measure = [&](const Object& widget) {
        auto step = std::make_shared<CJackaroo>(CJackaroo{.ObjWidth = 10, .ObjHeight = 4});
        return User->GetPlayerGuideManager->GetGameObjectWorldPosition(widget, step);
    };
    EXPECT_EQ(measure(nullptr), engine::Vector4());
    // The button's left edge is 270 - 50 = 220 and its top edge 30, both divided by 540, half the
    // screen's height. The size is the button's plus the step's: 100 + 10 and 60 + 4.
    EXPECT_LT((measure(Button) - engine::Vector4(220.0f / 540, 30.0f / 540, 110, 64)).Length(), 0.01f);
}
