#include "core/logger.h"

#include "engine/base/date_time.h"
#include "engine/base/text.h"
#include "engine/files/data_roots.h"
#include "engine/files/file.h"
#include "engine/objects/app.h"

using engine::LogKind;

namespace {

engine::EngineLog& Output() {
    return engine::App::Get().Log();
}

bool LevelLetsThrough(LogKind type) {
    switch (type) {
        case LogKind::Error:
            return Logger::logLevel() > 0;
        case LogKind::Warning:
            return Logger::logLevel() > 1;
        case LogKind::Log:
            return Logger::logLevel() > 2;
        default:
            return false;
    }
}

}  // namespace

int Logger::logLevel() {
    return int(Output().Filter.load());
}

void Logger::SetLogLevel(int level) {
    if (level >= int(LogKind::Error) && level <= int(LogKind::Exception)) Output().Filter = LogKind(level);
}

bool Logger::logEnabled() {
    return Output().Enabled;
}

void Logger::SetLogEnabled(bool enabled) {
    Output().Enabled = enabled;
}

void Logger::DebugLog(const std::string& strContent, LogKind type) {
    // A worker may still have something to say when the run is over.
    if (!engine::App::Exists() || LevelLetsThrough(type)) engine::WriteLog(type, strContent);
}

void Logger::LogStep(const std::string& strContent, LogKind type) {
    if (engine::App::Exists() && LevelLetsThrough(type)) Output().WriteStep(type, strContent);
}

void Logger::Log(const std::string& strContent, const Context& object) {
    DebugLog(strContent, object, LogKind::Log);
}

void Logger::LogWarning(const std::string& strContent, const Context& object) {
    DebugLog(strContent, object, LogKind::Warning);
}

void Logger::LogError(const std::string& strContent, const Context& object) {
    DebugLog(strContent, object, LogKind::Error);
}

void Logger::DebugLog(const std::string& strContent, const Context& object, LogKind type) {
    if (type != LogKind::Assert && type != LogKind::Exception) engine::WriteLog(type, strContent, object);
}

std::string Logger::logFileName() {
    std::string& name = engine::Single<Logger>().s_LogFileName;
    // The name has the time on the 12-hour clock, so that a run may go on with the file of half a day ago.
    if (name.empty()) name = engine::DateTime::Now().ToText("dd-MM-yyyy_hh-mm-ss") + "Log.txt";
    return name;
}

void Logger::SetLogFileName(const std::string& name) {
    engine::Single<Logger>().s_LogFileName = name;
}

std::string Logger::WriteToFile(const std::string& fileName, const std::string& Log) {
    std::string path = engine::Single<engine::DataRoots>().Writable + "/" + fileName;
    std::string line = engine::ValidText(Log) + "\n";
    try {
        if (engine::File::Exists(path)) {
            engine::File::AppendText(path, line);
        } else {
            std::string time = engine::DateTime::Now().ToText("dd-MM-yyyy hh:mm:ss");
            engine::File::WriteText(path, "Log created at: " + time + "\n" + line, true);
        }
        return path;
    } catch (const std::exception& exception) {
        engine::LogError(exception.what());
        return "";
    }
}

void Logger::LogCallback(const std::string& condition, const std::string& stackTrace, LogKind type) {
    if (!LevelLetsThrough(type)) return;
    WriteLocalFile(fmt::format("Type::{}::condition::{}::stackTrace::{}", TypeName(type), condition, stackTrace));
}

const char* Logger::TypeName(LogKind type) {
    static const char* const names[] = {"Error", "Assert", "Warning", "Log", "Exception"};
    return names[int(type)];
}
