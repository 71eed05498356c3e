#include "core/scheduler.h"

#include "tests/support/log_recorder.h"

namespace {

struct SchedulerTest : testing::Test {
    engine::App App;
    int Calls = 0;
    engine::Callback<> Count = [this] { ++Calls; };

    // The calls in so many milliseconds, in frames of 20 ms.
    int CallsIn(int milliseconds) {
        Calls = 0;
        App.Step(milliseconds / 20, 0.02f);
        return Calls;
    }
};

}  // namespace

TEST_F(SchedulerTest, ACallbackHasOneTaskAtATime) {
    int first = Scheduler::Interval(Count, 100);
    EXPECT_EQ(Scheduler::Interval(Count, 40), first);
    int calls = CallsIn(1000);
    EXPECT_GE(calls, 8);
    EXPECT_LE(calls, 10);
    int id = first;
    EXPECT_TRUE(Scheduler::Remove(id));
    EXPECT_EQ(id, 0);
    EXPECT_FALSE(Scheduler::Remove(id));
    EXPECT_EQ(CallsIn(1000), 0);

    int second = Scheduler::Interval(Count, 40, 3);
    EXPECT_GT(second, first);
    EXPECT_EQ(CallsIn(1000), 3);
    EXPECT_GT(Scheduler::Timeout(Count), second);
    EXPECT_EQ(CallsIn(20), 1);
    EXPECT_FALSE(Scheduler::Remove(Count));
}

TEST_F(SchedulerTest, ALateTaskIsDueAgainOneIntervalAfterItsRun) {
    Scheduler::Interval(Count, 100);
    App.Step(0.14f);
    EXPECT_EQ(Calls, 1);
    App.Step(0.08f);
    EXPECT_EQ(Calls, 1);
    App.Step(0.03f);
    EXPECT_EQ(Calls, 2);
}

TEST_F(SchedulerTest, TasksOfEveryFrameComeFirst) {
    std::string order;
    Scheduler::Timeout([&] { order += "b"; }, 20);
    Scheduler::Timeout([&] { order += "a"; }, 10);
    Scheduler::Timeout([&] { order += "c"; }, 20);
    Scheduler::Update([&] { order += "*"; });
    App.Step(0.05f);
    EXPECT_EQ(order, "*abc");
}

TEST_F(SchedulerTest, GameTimeStandsStillWithTheGame) {
    App.Clock.TimeScale = 0;
    Scheduler::Timeout(Count, 100, false);
    EXPECT_EQ(CallsIn(1000), 0);
    App.Clock.TimeScale = 1;
    EXPECT_EQ(CallsIn(1000), 1);
}

TEST_F(SchedulerTest, AFailingTaskEndsTheFrameAndComesAgain) {
    LogRecorder exceptions(engine::LogKind::Exception);
    int failures = 0;
    Scheduler::Interval(
        [&] {
            ++failures;
            throw std::runtime_error("stuck");
        },
        100);
    Scheduler::Interval(Count, 100);
    App.Step(0.125f);
    EXPECT_EQ(Calls, 0);
    App.Step(0.01f);
    EXPECT_EQ(Calls, 1);
    App.Step(0.125f);
    EXPECT_EQ(failures, 2);
    EXPECT_EQ(exceptions.Texts, (std::vector<std::string>{"stuck", "stuck"}));
}

TEST_F(SchedulerTest, AProxyTakesItsTasksAlong) {
    Scheduler::Update([this] { Calls += 10; });
    {
        Scheduler::Proxy proxy;
        proxy.EnterFrame(Count);
        App.Step();
        EXPECT_EQ(Calls, 11);
    }
    App.Step();
    EXPECT_EQ(Calls, 21);
}
