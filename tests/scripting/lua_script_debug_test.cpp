#include "scripting/lua_script_debug.h"

#include <gtest/gtest.h>

#include "core/tools/file_tool.h"
#include "tests/support/log_recorder.h"

TEST(LuaScriptDebug, ReportsSlowFunctionsInLogAndFile) {
    engine::App app;
    LogRecorder log;
    LuaScriptDebug& debug = LuaScriptDebug::Instance();
    debug.PrintLog();
    EXPECT_FALSE(FileTool::ReadString(debug.logFileName()));

    // At so many frames a second each call takes too long.
    app.Clock.TargetFrameRate = 1000;
    for (int i = 0; i < 2; ++i) {
        debug.BeginCall("Bag.Sort");
        debug.EndCall("Bag.Open");
        debug.EndCall("Bag.Sort");
    }
    debug.PrintLog();
    const std::string report = FileTool::ReadString(debug.logFileName()).value_or("");
    EXPECT_TRUE(report.starts_with("[1] @elapsed time: ")) << report;
    EXPECT_TRUE(report.ends_with("ms @lua function name: Bag.Sort @execute count: 2 @stack trace: \n\n")) << report;
    EXPECT_EQ(log.Texts, std::vector<std::string>{"lua方法执行时间过长:" + report});

    // At one frame a second no call takes too long.
    app.Clock.TargetFrameRate = 1;
    debug.PrintLog();
    EXPECT_EQ(FileTool::ReadString(debug.logFileName()), "");
}
