#include "core/log_file.h"

#include "core/ioo.h"
#include "core/logger.h"
#include "engine/base/date_time.h"
#include "shell/game_manager.h"

static const char* LevelWord(engine::LogKind kind) {
    using engine::LogKind;
    if (kind == LogKind::Error || kind == LogKind::Exception) return "eError";
    if (kind == LogKind::Assert) return "eFatal";
    return kind == LogKind::Warning ? "eWarning" : "eInfo";
}

void HandleLog(const std::string& theLogString, const std::string& theStackTrace, engine::LogKind theLogType) {
    WriteLocalFile(fmt::format("{}:::HandleLog::::::{}::theLogString::{}:::theStackTrace:::{}",
                               engine::DateTime::Now().ToText(), LevelWord(theLogType), theLogString, theStackTrace));
}

std::string WriteLocalFile(const std::string& Log) {
    if (auto shell = Ioo::GameManager()) return Logger::WriteToFile(shell->StrFileName, Log);
    return Logger::WriteToFile(engine::DateTime::Now().ToText("dd-MM-yyyy_hh-mm-ss") + "CheckToolLog.txt", Log);
}
