#include "engine/input/input.h"

#include <gtest/gtest.h>

namespace engine {

namespace {
std::string TouchesOf(const Input& input) {
    std::string text;
    for (const Touch& touch : input.Touches()) {
        text += fmt::format("{}:{}:{} ", touch.FingerId, touch.Position.x, EnumName(touch.Phase));
    }
    return text;
}
}  // namespace

TEST(Input, GivesEachFingerOnePhaseAFrame) {
    App app;
    Input& input = Single<Input>();
    // All of a quick tap, and the next one, are reported between two frames.
    input.TouchDown(7, {10, 0});
    input.TouchMove(7, {20, 0});
    input.TouchMove(7, {30, 0});
    input.TouchUp(7);
    input.TouchDown(7, {50, 0});
    input.TouchDown(3, {60, 0});
    const char* frames[] = {"7:10:Began 3:60:Began ", "7:30:Ended 3:60:Stationary ", "3:60:Stationary 7:50:Began ",
                            "3:60:Stationary 7:50:Stationary "};
    for (const char* frame : frames) {
        app.Step();
        EXPECT_EQ(TouchesOf(input), frame);
    }
    input.TouchCancel(3);
    input.TouchUp(7);
    app.Step();
    EXPECT_EQ(TouchesOf(input), "3:60:Cancelled 7:50:Ended ");
    app.Step();
    EXPECT_EQ(TouchesOf(input), "");
    EXPECT_EQ(input.PointerPosition(), Vector2(60, 0));
}

TEST(Input, HoldsKeysForOneFrame) {
    App app;
    Input& input = Single<Input>();
    input.KeyDown(Key::Back);
    input.KeyUp(Key::F2);
    input.TurnWheel(2);
    EXPECT_FALSE(input.WentDown(Key::Back));
    app.Step();
    EXPECT_TRUE(input.WentDown(Key::Back) && input.WentUp(Key::F2) && input.Wheel() == 2);
    EXPECT_FALSE(input.WentUp(Key::Back) || input.WentDown(Key::F2));
    app.Step();
    EXPECT_FALSE(input.WentDown(Key::Back) || input.WentUp(Key::F2) || input.Wheel() != 0);
}

}  // namespace engine
