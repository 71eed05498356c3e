/*
 * Times calls between BeginCall and EndCall and reports the slow ones. Only one name and one start
 * time are kept, so pairs cannot nest: an inner BeginCall replaces the outer one, whose EndCall is
 * then ignored. PrintLog leaves the collected figures in place, so a later report includes them
 * again.
 */
#include "scripting/lua_script_debug.h"

#include <algorithm>
#include <vector>

#include "core/tools/file_tool.h"
#include "engine/base/date_time.h"
#include "engine/files/data_roots.h"
#include "engine/log/log.h"

void LuaScriptDebug::BeginCall(const std::string& funcName) {
    Initialize();
    m_LuaFuncName = funcName;
    m_Start = std::chrono::steady_clock::now();
}

void LuaScriptDebug::EndCall(const std::string& funcName) {
    if (!m_Initialized || funcName != m_LuaFuncName) return;
    auto elapsed = std::chrono::steady_clock::now() - m_Start;
    TraceInfo& info = m_TraceInfos[funcName];
    info.name = funcName;
    // The division drops fractions: 7.9 ms counts as 7.
    info.milliseconds = std::max<int64_t>(info.milliseconds, elapsed / std::chrono::milliseconds(1));
    ++info.executeCount;
}

void LuaScriptDebug::PrintLog() {
    if (m_TraceInfos.Count() == 0) return;
    // At 60 frames a second this is 1000 / 60 = 16, halved to 8 ms. A target of 0 or below counts
    // as 1 and gives 500 ms.
    int halfFrame = 1000 / std::max(1, engine::App::Get().Clock.TargetFrameRate) / 2;
    std::vector<TraceInfo> infos;
    for (const auto& [name, info] : m_TraceInfos) infos.push_back(info);
    std::ranges::stable_sort(infos, std::greater(), &TraceInfo::milliseconds);

    std::string report;
    int number = 0;
    for (const TraceInfo& info : infos) {
        // The list is sorted by falling time, so the rest is faster still.
        if (info.milliseconds < halfFrame) break;
        // Calls of C++ leave no trace to be shown.
        std::string text =
            fmt::format("[{}] @elapsed time: {}ms @lua function name: {} @execute count: {} @stack trace: \n\n",
                        ++number, info.milliseconds, info.name, info.executeCount);
        report += text;
        engine::LogWarning("lua方法执行时间过长:" + text);
    }
    FileTool::WriteString(logFileName(), report);
}

const std::string& LuaScriptDebug::logFileName() {
    // Named at the first request, so later reports use the same file.
    if (m_LogFileName.empty()) {
        m_LogFileName = engine::Single<engine::DataRoots>().Writable + "/luatime_" +
                        engine::DateTime::Now().ToText("dd-MM-yyyy_hh-mm-ss") + ".log";
    }
    return m_LogFileName;
}
