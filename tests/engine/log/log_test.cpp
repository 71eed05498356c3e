/*
 * Checks which lines the engine log lets through, who hears them and how they are printed. An App
 * comes first in each test, then the lines are written, and what a LogRecorder gathered or what
 * reached stderr is compared with the expected texts.
 */
#include <gtest/gtest.h>

#include <thread>

#include "tests/support/log_recorder.h"

namespace engine {
namespace {

using Texts = std::vector<std::string>;

TEST(Log, FiltersByKind) {
    App app;
    LogRecorder log;
    // A filter passes the kinds numbered up to its own, and exceptions besides: Assert passes
    // kinds 0, 1 and 4.
    const struct {
        LogKind filter;
        bool enabled;
        Texts passed;
    } cases[] = {
        {LogKind::Log, true, {"error", "assert", "warning", "log", "exception"}},
        {LogKind::Assert, true, {"error", "assert", "exception"}},
        {LogKind::Error, true, {"error", "exception"}},
        {LogKind::Log, false, {}},
    };
    for (const auto& c : cases) {
        log.Texts.clear();
        app.Log().Filter = c.filter;
        app.Log().Enabled = c.enabled;
        // Counts along with the texts, so these must stand in the numeric order of LogKind.
        int kind = 0;
        for (const char* text : {"error", "assert", "warning", "log", "exception"}) WriteLog(LogKind(kind++), text);
        EXPECT_EQ(log.Texts, c.passed) << int(c.filter);
    }
}

TEST(Log, AReceiverDoesNotHearItself) {
    App app;
    LogRecorder before;
    // Logs and throws while it is being told of a line. The recorder gets "heard a" and the
    // exception's text, but no "heard heard a".
    EngineLog::Receiver echo = [](const std::string& text, const std::string&, LogKind) {
        LogText("heard " + text);
        throw std::runtime_error("deaf");
    };
    app.Log().AddReceiver(echo);
    LogError("a");
    EXPECT_EQ(before.Texts, (Texts{"a", "heard a", "deaf"}));
    app.Log().RemoveReceiver(echo);
    std::thread([] { LogError("of a worker"); }).join();
    LogError("b");
    EXPECT_FALSE(before.Has("heard b") || before.Has("worker"));
}

TEST(Log, TheOutputNamesTheObject) {
    App app;
    Ref<SceneObject> hero = SceneObject::Create("Hero");
    testing::internal::CaptureStderr();
    app.Log().Write(LogKind::Error, "is lost", hero, "at sea");
    // The text already holds the object's name, so no brackets follow it, unlike the line before.
    LogWarning("Hero (SceneObject) is found", hero);
    EXPECT_EQ(testing::internal::GetCapturedStderr(),
              "error: is lost [Hero (SceneObject)]\nat sea\nwarning: Hero (SceneObject) is found\n");
}

}  // namespace
}  // namespace engine
