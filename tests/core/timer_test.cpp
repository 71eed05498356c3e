/*
 * Checks when repeating, real-time and frame-based timers call back, and what happens when a
 * callback stops, resets or breaks a timer during the pass that calls it. The fixture holds the
 * one shared Timer and a callback that counts its calls. Tests add timers, step the application
 * through CallsIn and compare the counts. A last test covers the component that shows its object
 * after a while.
 */
#include "core/timer.h"

#include "core/delay.h"
#include "tests/support/log_recorder.h"

using Words = std::vector<std::string>;

namespace {

struct TimerTest : testing::Test {
    engine::App App;
    engine::Ref<Timer> Timers = Timer::Instance();
    int Calls = 0;
    engine::Callback<> Count = [this] { ++Calls; };

    // The calls in so many seconds.
    int CallsIn(float seconds) {
        Calls = 0;
        // An eighth of a second is exact in binary, so the sums of frames hit a duration such as
        // 0.5 exactly, here after four frames.
        App.Step(int(seconds * 8), 0.125f);
        return Calls;
    }
};

}  // namespace

TEST_F(TimerTest, CallsAsOftenAsAsked) {
    const struct {
        float duration;
        // A loop of 0 gives one call, a positive one that many calls and -1 calls without end:
        // every 2 seconds makes 5 in 10 seconds.
        int loop, calls;
    } cases[] = {{1, 0, 1}, {0.5f, 3, 3}, {2, -1, 5}};
    for (const auto& c : cases) {
        auto timer = Timers->AddTimer(c.duration, c.loop, Count);
        EXPECT_EQ(CallsIn(10), c.calls) << c.duration;
        Timers->StopTimer(timer);
        EXPECT_EQ(CallsIn(10), 0) << c.duration;
    }
}

TEST_F(TimerTest, RealTimeGoesOnWhateverTheTimeScale) {
    App.Clock.TimeScale = 0.5f;
    Timers->AddTimer(1, 0, Count, true);
    // At half scale the flagged timer of 1 is not yet due after 1.5 stepped seconds and has been
    // called by 2. At scale zero, below, one second is enough for it, while the timer without the
    // flag stands still.
    EXPECT_EQ(CallsIn(1.5f), 0);
    EXPECT_EQ(CallsIn(0.5f), 1);
    App.Clock.TimeScale = 0;
    Timers->AddTimer(1, 0, Count, true);
    Timers->AddTimer(1, 0, Count);
    EXPECT_EQ(CallsIn(1), 1);
}

TEST_F(TimerTest, ALongFrameIsMadeUpForOneCallAtATime) {
    Timers->AddTimer(1, -1, Count);
    App.Step(2.5f);
    // One call takes 1 from the 2.5 gathered and leaves 1.5. The next short frame makes that
    // 1.625, which gives the second call and leaves 0.625. Then 0.875 is too little, and exactly 1
    // is enough for the third.
    EXPECT_EQ(Calls, 1);
    App.Step(0.125f);
    EXPECT_EQ(Calls, 2);
    App.Step(0.25f);
    EXPECT_EQ(Calls, 2);
    App.Step(0.125f);
    EXPECT_EQ(Calls, 3);
}

TEST_F(TimerTest, ACallbackCanStopTheTimersThatFollow) {
    Timer::Handle second;
    // Captured by reference, since the handle is filled in only on the next line. Both timers fall
    // due in the same frame, so the second has to be looked at again before its call.
    Timers->AddTimer(1, 0, [&] { Timers->StopTimer(second); });
    second = Timers->AddTimer(1, 0, Count);
    EXPECT_EQ(CallsIn(3), 0);
    // Brought back to life.
    Timers->ResetTimer(second, 0.5f, 2, Count, false);
    EXPECT_EQ(CallsIn(3), 2);

    Timers->AddTimer(1, 0, Count);
    // Lets a frame pass, so that StopAllTimer meets a timer already running. The one added
    // straight after it must survive: the result is 10, not 11 or 0.
    CallsIn(0.125f);
    Timers->StopAllTimer();
    Timers->AddTimer(1, 0, [&] { Calls += 10; });
    EXPECT_EQ(CallsIn(3), 10);
}

TEST_F(TimerTest, ACallbackCanResetItsOwnTimer) {
    for (int loop : {0, 1, 3}) {
        Timer::Handle timer;
        timer = Timers->AddTimer(
            1, loop, [&] { Timers->ResetTimer(timer, 2, 3, Count, false); }, false);
        EXPECT_EQ(CallsIn(10), 3) << loop;
    }
    EXPECT_THROW(Timers->AddTimer(1, 0, nullptr), std::invalid_argument);
}

TEST_F(TimerTest, AFailingCallbackLosesItsTimerOnly) {
    LogRecorder errors(engine::LogKind::Error);
    Timers->AddTimer(0.5f, -1, [] { throw std::runtime_error("stuck"); });
    Timers->AddTimer(0.5f, -1, Count);
    EXPECT_EQ(CallsIn(2), 4);
    // One entry only, although the failing timer was due four times in these 2 seconds: its first
    // exception removes it, and its neighbour still gets all four calls.
    EXPECT_EQ(errors.Texts, Words{"timer call exception: stuck"});

    // A timer ends with the object that it calls.
    auto caller = engine::SceneObject::Create("Caller");
    Timers->AddTimer(0.5f, -1, {caller, [this] { ++Calls; }});
    // The bound timer goes without a call and without an error, so the 4 calls below all come from
    // the timer left over from above.
    engine::DestroyNow(caller);
    EXPECT_EQ(CallsIn(2), 4);
    EXPECT_EQ(errors.Texts.size(), 1u);
}

TEST_F(TimerTest, WaitsForFrames) {
    Timers->Yield(0, Count);
    // Waiting for no frames calls at once, before any step. The next two tell themselves apart by
    // their weight: 10 at the end of the first frame, 1 in the second.
    EXPECT_EQ(Calls, 1);
    Timers->Yield(2, Count);
    Timers->WaitEndOfFrame([&] { Calls += 10; });
    App.Step();
    EXPECT_EQ(Calls, 11);
    App.Step();
    EXPECT_EQ(Calls, 12);
}

TEST(Delay, ShowsItsObjectAfterATime) {
    engine::App app;
    auto object = engine::SceneObject::Create("Late");
    object->Add<Delay>();
    app.Step(0.5f);
    EXPECT_FALSE(object->Active());
    app.Step(0.75f);
    // No time is given, so the component's own default applies. It ends somewhere between 1.25 and
    // 1.75 stepped seconds.
    EXPECT_FALSE(object->Active());
    app.Step(0.5f);
    EXPECT_TRUE(object->Active());
}
