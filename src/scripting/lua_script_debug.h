#pragma once

#include <chrono>
#include <cstdint>
#include <string>

#include "engine/base/ordered_map.h"
#include "engine/objects/app.h"

// Finds slow functions of the scripts. It is switched off: whoever looks for one puts BeginCall and EndCall around the
// calls, and a PrintLog at the end.
class LuaScriptDebug {
 public:
    static LuaScriptDebug& Instance() { return engine::Single<LuaScriptDebug>(); }

    static constexpr bool logEnable = false;
    // Calls are counted from then on. The first BeginCall does it, too.
    void Initialize() { m_Initialized = true; }
    void BeginCall(const std::string& funcName);
    // Does nothing if another function was begun last.
    void EndCall(const std::string& funcName);

    // Reports the functions that took half a frame or longer, the slowest first, to the log and in a file.
    void PrintLog();
    const std::string& logFileName();

 private:
    struct TraceInfo {
        std::string name;
        int64_t milliseconds = 0;  // of the longest call
        int executeCount = 0;
    };
    bool m_Initialized = false;
    engine::OrderedMap<std::string, TraceInfo> m_TraceInfos;
    std::string m_LuaFuncName;
    std::chrono::steady_clock::time_point m_Start;
    std::string m_LogFileName;
};
