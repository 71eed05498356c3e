#include "core/event_dispatcher.h"

#include <thread>

#include "tests/support/log_recorder.h"

using Words = std::vector<std::string>;

namespace {

struct EventDispatcherTest : testing::Test {
    engine::App App;
    LogRecorder Errors{engine::LogKind::Error};
    Words Heard;

    // A new one at every call.
    engine::Callback<> Hears(const std::string& word) {
        return [this, word] { Heard.push_back(word); };
    }
    Words Raise(const char* name) {
        Heard.clear();
        EventDispatcher::TriggerEvent(name);
        return Heard;
    }
};

}  // namespace

TEST_F(EventDispatcherTest, CallsEachListenerAsOftenAsItWasAdded) {
    auto a = Hears("a"), b = Hears("b");
    EventDispatcher::AddEventListener("Door", a);
    EventDispatcher::AddEventListener("Door", b);
    EventDispatcher::AddEventListener("Door", a);
    EXPECT_EQ(Raise("Door"), (Words{"a", "b", "a"}));
    EventDispatcher::RemoveEventListener("Door", a);
    EXPECT_EQ(Raise("Door"), (Words{"a", "b"}));
    EXPECT_EQ(Raise("door"), Words());
}

TEST_F(EventDispatcherTest, AFailingListenerStopsNobodyElse) {
    EventDispatcher::AddEventListener("Door", Hears("first"));
    EventDispatcher::AddEventListener("Door", [] { throw std::runtime_error("stuck"); });
    EventDispatcher::AddEventListener("Door", Hears("third"));
    EXPECT_EQ(Raise("Door"), (Words{"first", "third"}));
    EXPECT_EQ(Errors.Texts, Words{"TriggerEvent::::::stuck\n"});
}

TEST_F(EventDispatcherTest, AllListenersOfAnEventTakeTheSameArguments) {
    auto plain = Hears("plain");
    EventDispatcher::AddEventListener("Load", plain);
    auto withNumber = [this](float number) { Heard.push_back(std::to_string(int(number))); };
    EXPECT_THROW(EventDispatcher::AddEventListener<float>("Load", withNumber), std::invalid_argument);
    EventDispatcher::RemoveEventListener<float>("Load", withNumber);
    EXPECT_EQ(Raise("Load"), Words{"plain"});

    // Once the last listener is gone, listeners with other arguments may come.
    EventDispatcher::RemoveEventListener("Load", plain);
    EventDispatcher::AddEventListener<float>("Load", withNumber);
    Heard.clear();
    EventDispatcher::TriggerEvent("Load", 7.0f);
    EventDispatcher::TriggerEvent("Load", 8);
    EXPECT_EQ(Heard, Words{"7"});
    EXPECT_EQ(Errors.Texts, Words());

    EventDispatcher::TriggerEvent("Load");
    EXPECT_EQ(Heard, Words{"7"});
    ASSERT_EQ(Errors.Texts.size(), 1u);
    EXPECT_TRUE(Errors.Texts[0].starts_with("TriggerEvent::::::"));
}

TEST_F(EventDispatcherTest, ChangesWhileItIsRaisedCountFromTheNextTime) {
    auto last = Hears("last"), late = Hears("late");
    EventDispatcher::AddEventListener("Door", [&] {
        EventDispatcher::RemoveEventListener("Door", last);
        EventDispatcher::AddEventListener("Door", late);
    });
    EventDispatcher::AddEventListener("Door", last);
    EXPECT_EQ(Raise("Door"), Words{"last"});
    EXPECT_EQ(Raise("Door"), Words{"late"});
}

TEST_F(EventDispatcherTest, PermanentEventsSurviveACleanup) {
    EventDispatcher::AddEventListener("Stays", Hears("stays"));
    EventDispatcher::AddEventListener("Goes", Hears("goes"));
    EventDispatcher::MarkAsPermanent("Stays");
    EventDispatcher::Cleanup();
    EXPECT_EQ(Raise("Stays"), Words{"stays"});
    EXPECT_EQ(Raise("Goes"), Words());
}

TEST(EventDispatcher, WorkersRaiseEventsWhileListenersComeAndGo) {
    engine::App app;
    std::atomic<int> heard = 0;
    EventDispatcher::AddEventListener<int>("Progress", [&](int) { ++heard; });
    std::jthread worker([] {
        for (int i = 0; i < 2000; ++i) EventDispatcher::TriggerEvent("Progress", i);
    });
    for (int i = 0; i < 2000; ++i) {
        std::string name = "Other" + std::to_string(i);
        EventDispatcher::AddEventListener(name, [] {});
        engine::Callback<int> passing = [](int) {};
        EventDispatcher::AddEventListener<int>("Progress", passing);
        EventDispatcher::RemoveEventListener<int>("Progress", passing);
    }
    worker.join();
    EXPECT_EQ(heard, 2000);
}

TEST(EventDispatcher, ANewRunHasNoListeners) {
    int heard = 0;
    {
        engine::App app;
        EventDispatcher::AddEventListener("Door", [&] { ++heard; });
        EventDispatcher::MarkAsPermanent("Door");
    }
    engine::App app;
    EventDispatcher::TriggerEvent("Door");
    EXPECT_EQ(heard, 0);
}
