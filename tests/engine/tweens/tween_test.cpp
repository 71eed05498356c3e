/*
 * Runs tweens on one box frame by frame and compares where it stands after each frame with values
 * worked out by hand. Most cases go through a helper that moves the box from 0 to 8 along x, so a
 * duration of one second means 2 units a frame. Beginning a tween again on the same object starts
 * the motion over, which lets loops of cases share the box. Further cases cover other kinds of
 * tweens, groups of tweens, and a tween built from a template.
 */
#include <gtest/gtest.h>

#include "engine/assets/instantiate.h"
#include "engine/exposed.h"
#include "engine/rendering/light.h"
#include "engine/rendering/renderer.h"
#include "engine/tweens/tween_group.h"
#include "engine/tweens/tween_kinds.h"
#include "engine/widgets/panel.h"
#include "engine/widgets/widget.h"
#include "tests/support/call_recorder.h"
#include "tests/support/content.h"

namespace engine {
namespace {

// A quarter has an exact float, so positions can be compared with EXPECT_EQ.
constexpr float Frame = 0.25f;

class Tweening : public ::testing::Test {
 protected:
    // Returns null if the object has no such tween and `start` forbids adding one.
    Ref<PositionTween> MoveRight(float duration, const TweenStart& start = {}) {
        return BeginTween<PositionTween>(m_Object, duration, {0, 0, 0}, {8, 0, 0}, start);
    }
    float X() const { return m_Object->Placement().LocalPosition().x; }
    // Where the object is after each of the next frames.
    std::vector<float> Steps(int frames) {
        std::vector<float> steps;
        for (int i = 0; i < frames; ++i) {
            m_App.Step(Frame);
            steps.push_back(X());
        }
        return steps;
    }

    App m_App;
    Ref<SceneObject> m_Object = SceneObject::Create("Box");
};
using Floats = std::vector<float>;

TEST_F(Tweening, ShowsTheStartFirstAndTheEndLast) {
    m_Object->Placement().SetLocalPosition({-1, 0, 0});
    Ref<PositionTween> tween = MoveRight(1, {.Delay = 0.5f});
    // Two frames pass in the delay and leave the box at -1. The third shows the start, and the end
    // follows four frames later.
    EXPECT_EQ(Steps(8), (Floats{-1, -1, 0, 2, 4, 6, 8, 8}));
    EXPECT_FALSE(tween->Enabled());

    tween->PlayBack();
    // Two frames of delay, then one that shows the end from which the tween plays back.
    EXPECT_EQ(Steps(3), (Floats{8, 8, 8}));  // the delay counts again
    EXPECT_EQ(Steps(4), (Floats{6, 4, 2, 0}));
}

TEST_F(Tweening, ALongFrameEndsLoopsOrTurnsAsTheStyleSays) {
    const struct {
        TweenStyle style;
        Floats steps;
    } cases[] = {
        {TweenStyle::Once, {0, 6, 8, 8, 8, 8}},
        {TweenStyle::Loop, {0, 6, 4, 2, 0, 6}},
        {TweenStyle::PingPong, {0, 6, 4, 2, 8, 2}},
    };
    for (const auto& c : cases) {
        // One frame covers three quarters of the duration, which is 6 units. What goes beyond an
        // end is carried over: the third frame is at 1.5, which Loop takes as 0.5 of a new round
        // and PingPong as 0.5 on the way back, both at 4.
        MoveRight(Frame / 0.75f)->Style = c.style;
        EXPECT_EQ(Steps(6), c.steps) << EnumName(c.style);
    }
}

TEST_F(Tweening, HandlersHearOfTheEndAndMayStartAgain) {
    int calls = 0;
    Ref<PositionTween> tween = MoveRight(Frame);
    // Both handlers hear of the same end, although the first has already started the tween anew by
    // the time the second is called. The limit of 4 bounds the restarts should the calls go on.
    Callback<> again = [&] {
        EXPECT_EQ(tween->Enabled(), calls == 1);  // the first call has started it
        if (++calls < 4) MoveRight(Frame, {.KeepHandlers = true});
    };
    tween->Finished.AddAgain(again);
    tween->Finished.AddAgain(again);
    // The first frame shows the start and the second reaches the end, where the two handlers run
    // once each.
    m_App.Step(2, Frame);
    EXPECT_EQ(calls, 2);
    EXPECT_TRUE(tween->Enabled());

    // Beginning anew forgets the handlers unless it is told to keep them.
    MoveRight(Frame);
    m_App.Step(2, Frame);
    EXPECT_EQ(calls, 2);
}

TEST_F(Tweening, WithoutADurationTheEndIsThereAtOnce) {
    // The box has no tween yet and none may be added, so nothing comes back.
    EXPECT_FALSE(MoveRight(0, {.AddMissing = false}));
    int calls = 0;
    MoveRight(1)->Finished.Add([&] { ++calls; });
    // The handler is kept, yet an end that is there at once does not call it, neither now nor in
    // later frames.
    Ref<PositionTween> tween = MoveRight(0, {.KeepHandlers = true});
    EXPECT_EQ(X(), 8);
    EXPECT_FALSE(tween->Enabled());
    m_App.Step(2);
    EXPECT_EQ(calls, 0);
}

TEST_F(Tweening, GameTimeStandsStillInAPause) {
    m_App.Clock.TimeScale = 0;
    for (bool inGameTime : {false, true}) {
        MoveRight(1)->InGameTime = inGameTime;
        // The first frame shows the start, so after two frames a tween in real time has gone one
        // quarter of its way.
        EXPECT_EQ(Steps(2).back(), inGameTime ? 0 : 2);
    }
}

TEST_F(Tweening, OnlyRotationsAndAlphaKeepWithinTheirEnds) {
    Ref<AlphaTween> alpha = m_Object->Add<AlphaTween>();
    Ref<Widget> widget = m_Object->Add<Widget>();
    Ref<ScaleTween> scale = m_Object->Add<ScaleTween>();
    Ref<RotationTween> rotation = m_Object->Add<RotationTween>();
    alpha->From = 0;
    scale->To = {3, 1, 1};
    rotation->To = {0, 270, 0};
    for (Ref<Tween> tween : {Ref<Tween>(alpha), Ref<Tween>(scale), Ref<Tween>(rotation)}) {
        // A straight line with slope 1.5, so sampling at 1 asks for one and a half times the way.
        tween->Curve = Curve({{0, 0, 1.5f, 1.5f}, {1, 1.5f, 1.5f, 1.5f}});
        tween->Sample(1);
    }
    EXPECT_EQ(widget->Alpha(), 1);
    // The scale may overshoot: 1 + 1.5 * (3 - 1) = 4. A rotation doing the same would turn by 405
    // degrees and show 45.
    EXPECT_EQ(m_Object->Placement().LocalScale(), Vector3(4, 1, 1));
    EXPECT_NEAR(m_Object->Placement().LocalEulerAngles().y, 270, 1e-3);
}

TEST_F(Tweening, ColoursTheWidgetElseTheMaterialElseTheLight) {
    // Without a duration the colour is there at once. Each call chooses its target among the
    // components the object has by then.
    auto shine = [&] { BeginTween<ColorTween>(m_Object, 0, Color::Red); };
    Ref<Light> light = m_Object->Add<Light>();
    shine();
    EXPECT_EQ(light->Color, Color::Red);

    light->Color = Color::Blue;
    Ref<Shader> shader = new Shader("Test", {{"_Color", Vector4()}});
    Ref<Material> shared = new Material(shader);
    shared->SetColor("_Color", Color::Green);
    Ref<MeshRenderer> renderer = m_Object->Add<MeshRenderer>();
    renderer->SetMaterial(shared);
    shine();
    // The renderer has a material of its own now, so others that use the shared one keep their
    // green.
    EXPECT_EQ(renderer->SharedMaterial()->GetColor("_Color"), Color::Red);
    EXPECT_EQ(shared->GetColor("_Color"), Color::Green);

    Ref<Widget> widget = m_Object->Add<Widget>();
    shine();
    EXPECT_EQ(widget->Color(), Color::Red);
    // The light has stayed blue since it was set, as the renderer and then the widget came before
    // it.
    EXPECT_EQ(light->Color, Color::Blue);
}

TEST_F(Tweening, AnAnchoredWidgetKeepsItsNewPlace) {
    Ref<SceneObject> root = SceneObject::Create("Panel");
    root->Add<Panel>();
    m_Object->Placement().SetParent(&root->Placement());
    Ref<Widget> widget = m_Object->Add<Widget>();
    widget->LeftAnchor = {&root->Placement(), 0.5f, 0};
    widget->ResetAnchors();
    MoveRight(1);
    // The end is reached in the fifth frame. The sixth shows that the anchor does not pull the
    // widget back.
    EXPECT_EQ(Steps(6).back(), 8);
    // The anchor takes over the new place: its target point is the middle of the panel, at 0, and
    // the left side of the widget is half a width left of 8.
    EXPECT_EQ(widget->LeftAnchor.Offset, 8 - widget->Width() / 2);
}

TEST_F(Tweening, AGroupPlaysForwardAndBack) {
    Ref<TweenGroup> group = SceneObject::Create("Play")->Add<TweenGroup>();
    group->Target = m_Object;
    group->Group = 2;
    Ref<SceneObject> child = SceneObject::Create("Child", &m_Object->Placement());
    for (const Ref<SceneObject>& object : {m_Object, child}) {
        Ref<PositionTween> tween = object->Add<PositionTween>();
        tween->To = {8, 0, 0};
        tween->Group = object == child ? 2 : 1;
        // An enabled tween would play by itself, before the group asks for it.
        tween->SetEnabled(false);
    }
    auto childX = [&] { return child->Placement().LocalPosition().x; };
    for (int round = 0; round < 2; ++round) {
        group->Play();
        // In the second round the child stands at 8 from the first one, and Play puts it back to
        // the start at once.
        EXPECT_EQ(childX(), 0);
        m_App.Step(5, Frame);
        EXPECT_EQ(childX(), 8);
    }
    group->Play(false);
    m_App.Step(3, Frame);
    // The frames show 8, 6 and 4.
    EXPECT_EQ(childX(), 4);
    // The tween on the target itself has another group number and was left alone.
    EXPECT_EQ(X(), 0);
}

TEST_F(Tweening, ATweenOfATemplatePlaysByItselfAndCallsBoundMethods) {
    ExposeEngine();
    RecordCalls<"OnMoved">(m_Object);
    Ref<SceneObject> card = Instantiate(MakeTemplate(R"({"name": "Card", "components": [
        {"class": "PositionTween", "To": [8, 0, 0], "Duration": 0.25,
         "Finished": {"Methods": [{"Target": "Card#CallRecorder", "Method": "OnMoved"}]}},
        {"class": "CallRecorder"}]})"));
    // Nobody starts this tween: it is enabled when the card is made. One frame shows the start and
    // the second the end.
    m_App.Step(2, Frame);
    EXPECT_EQ(card->Placement().LocalPosition().x, 8);
    Ref<CallRecorder> recorder = card->Get<CallRecorder>();
    ASSERT_EQ(recorder->Calls.size(), 1u);
    // The bound method gets the tween that has finished as its argument.
    EXPECT_EQ(recorder->Calls[0].Argument, Value(card->Get<PositionTween>()));
}

}  // namespace
}  // namespace engine
