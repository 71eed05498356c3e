#pragma once

#include <string>

#include "engine/log/log.h"
#include "engine/objects/scene_object.h"

// The client's log: messages by level, and a file for what testers send back.
class Logger {
 public:
    // 0 lets nothing through, 1 errors, 2 warnings too, 3 and 4 everything. It filters the engine's own messages as
    // well.
    static int logLevel();
    // Anything but 0 to 4 is ignored.
    static void SetLogLevel(int level);
    static bool logEnabled();
    static void SetLogEnabled(bool enabled);

    static void Log(const std::string& strContent) { DebugLog(strContent, engine::LogKind::Log); }
    static void LogWarning(const std::string& strContent) { DebugLog(strContent, engine::LogKind::Warning); }
    static void LogError(const std::string& strContent) { DebugLog(strContent, engine::LogKind::Error); }
    static void DebugLog(const std::string& strContent, engine::LogKind type);
    // Tells a step of the client to testers, who look for it among the errors, or among the kind that is given: in the
    // log file and the log console, and not in the terminal.
    static void LogStep(const std::string& strContent, engine::LogKind type = engine::LogKind::Error);

    // The object that a message is about. Only the engine's own filter applies to such messages.
    using Context = engine::Ref<engine::SceneObject>;
    static void Log(const std::string& strContent, const Context& object);
    static void LogWarning(const std::string& strContent, const Context& object);
    static void LogError(const std::string& strContent, const Context& object);
    static void DebugLog(const std::string& strContent, const Context& object, engine::LogKind type);

    // Named after the moment in which it is first asked for.
    static std::string logFileName();
    static void SetLogFileName(const std::string& name);
    // Adds a line to the log file. Its full path; empty when it can't be written.
    static std::string WriteLocalFile(const std::string& Log) { return WriteToFile(logFileName(), Log); }
    // Writes to another file of the data folder.
    static std::string WriteToFile(const std::string& fileName, const std::string& Log);
    // A receiver for the engine's log that writes to the file what the level lets through.
    static void LogCallback(const std::string& condition, const std::string& stackTrace, engine::LogKind type);

    static const char* TypeName(engine::LogKind type);

 private:
    std::string s_LogFileName;
};
