/*
 * Drives progress bars, sliders and scroll bars, by writing values and by touching them, and
 * checks the part that is drawn, the place of the thumb and the events. The bars are 200 units
 * long and centred, so a value v lies at -100 + 200 * v along the bar's direction. Values are kept
 * between 0 and 1 however they come in.
 */
#include "engine/widgets/slider.h"
#include "tests/engine/widgets/widget_stage.h"

namespace engine {

namespace {

class BarsTest : public WidgetStage {
 protected:
    // The bar is 200 units long and lies in the middle of the screen.
    template <class T>
    Ref<T> AddBar(BarDirection direction = BarDirection::LeftToRight) {
        // This relies on the enum naming the two horizontal directions before the vertical ones.
        bool horizontal = direction <= BarDirection::RightToLeft;
        Ref<Sprite> sprite = AddWidget<Sprite>("bar", {}, horizontal ? 200 : 20, horizontal ? 20 : 200);
        Ref<T> bar = sprite->Host().Add<T>();
        bar->Foreground = sprite;
        bar->Direction = direction;
        bar->Show();
        return bar;
    }
};

}  // namespace

TEST_F(BarsTest, TellOfEachNewValueInsideTheWrite) {
    Ref<ProgressBar> bar = AddBar<ProgressBar>(), other = AddBar<ProgressBar>();
    std::string heard;
    bar->Changed.Add([&] {
        // This write raises the event of the other bar inside this one. Current has to name the
        // other bar there and this bar again afterwards, which the next line records.
        other->SetValue(0);
        heard += fmt::format("{}{} ", bar->Value(), ProgressBar::Current == bar);
    });
    other->Changed.Add([&] { heard += fmt::format("other{} ", ProgressBar::Current == other); });
    // Too large a value is cut to 1, which the bar already has, so nobody is told.
    bar->SetValue(2);
    EXPECT_EQ(heard, "");
    bar->SetValue(0.5f);
    EXPECT_EQ(heard, "othertrue 0.5true ");
    // These two writes lead to 0 with a single report. The other bar is at 0 already and stays
    // silent.
    bar->SetValue(NAN);
    bar->SetValue(-1);
    EXPECT_EQ(heard, "othertrue 0.5true 0true ");
    EXPECT_EQ(ProgressBar::Current, nullptr);
}

TEST_F(BarsTest, FillTowardsTheirDirection) {
    const struct {
        BarDirection direction;
        // Left, bottom, right and top of the drawn part, as fractions of the sprite.
        Vector4 part;
        Vector2 thumb;
    } cases[] = {
        {BarDirection::LeftToRight, {0, 0, 0.25f, 1}, {-50, 0}},
        {BarDirection::RightToLeft, {0.75f, 0, 1, 1}, {50, 0}},
        {BarDirection::BottomToTop, {0, 0, 1, 0.25f}, {0, -50}},
        {BarDirection::TopToBottom, {0, 0.75f, 1, 1}, {0, 50}},
    };
    for (const auto& c : cases) {
        Ref<ProgressBar> bar = AddBar<ProgressBar>(c.direction);
        bar->Thumb = &SceneObject::Create("thumb", &panel->Placement())->Placement();
        bar->SetValue(0.25f);
        EXPECT_EQ(bar->Foreground->DrawnPart(), c.part);
        EXPECT_NEAR(Distance(bar->Thumb->LocalPosition(), c.thumb), 0, 1e-3f);
    }
}

TEST_F(BarsTest, PutTheirThumbInPlaceWhileTheirWindowGrowsFromNothing) {
    Ref<ProgressBar> bar = AddBar<ProgressBar>();
    bar->Thumb = &SceneObject::Create("thumb", &panel->Placement())->Placement();
    // With a scale of zero all points of the panel fall together in the world, so the thumb's
    // local place cannot be found by way of world positions.
    panel->Placement().SetLocalScale({});
    bar->SetValue(0.25f);
    panel->Placement().SetLocalScale(Vector3::One);
    EXPECT_EQ(bar->Thumb->LocalPosition(), Vector3(-50, 0));
}

TEST_F(BarsTest, SlidersFollowTheTouch) {
    Ref<Slider> slider = AddBar<Slider>();
    slider->Thumb = &AddWidget("thumb", {}, 40, 40)->Placement();
    // The thumb has to lie above the bar, or the bar would get the touches meant for it.
    slider->Thumb->Host().Get<Widget>()->SetDepth(1);
    int finished = 0;
    slider->DragFinished += Callback<>([&] { ++finished; });
    slider->SetValue(0);
    app.Step();

    // A touch beside the thumb makes the value jump there.
    Press({50, 0});
    // (50 + 100) / 200.
    EXPECT_NEAR(slider->Value(), 0.75f, 1e-3f);
    MoveTo({-50, 100});
    // Just the way along the bar counts, and the drag goes on outside it.
    EXPECT_NEAR(slider->Value(), 0.25f, 1e-3f);
    EXPECT_EQ(finished, 0);
    Release();
    EXPECT_EQ(finished, 1);
    // The thumb keeps its place below the finger.
    Press({-40, 0});
    EXPECT_NEAR(slider->Value(), 0.25f, 1e-3f);
    MoveTo({0, 0});
    // The finger took the thumb 10 units right of its centre, so the centre is now at -10: (-10 +
    // 100) / 200.
    EXPECT_NEAR(slider->Value(), 0.45f, 1e-3f);
    Release();

    slider->SetEnabled(false);
    Click({100, 0});
    EXPECT_NEAR(slider->Value(), 0.45f, 1e-3f);
}

TEST_F(BarsTest, ScrollBarsHaveAThumbOfTheirSize) {
    Ref<ScrollBar> bar = AddBar<ScrollBar>(BarDirection::TopToBottom);
    // A scroll bar is found as the progress bar it derives from.
    EXPECT_EQ(bar->Host().Get<ProgressBar>(), bar);
    bar->SetValue(0);
    bar->SetSize(0.5f);
    EXPECT_EQ(bar->Foreground->DrawnPart(), Vector4(0, 0.5f, 1, 1));
    app.Step();
    // The thumb can move through half of the length, here from the top quarter on.
    Press({0, 90});
    EXPECT_NEAR(bar->Value(), 0, 1e-3f);
    MoveTo({0, 65});
    // The thumb went down 25 of the 100 units that it can move.
    EXPECT_NEAR(bar->Value(), 0.25f, 1e-3f);
    Release();
    Press({0, -90});
    // The touch is beside the thumb, which jumps there and is held at the lower end.
    EXPECT_EQ(bar->Value(), 1);
}

}  // namespace engine
