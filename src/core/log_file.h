// The file in which a run keeps its log. Scripts know these under the same names.
#pragma once

#include <string>

#include "engine/log/log.h"

// A receiver of the engine's log that writes all of it to the run's file.
void HandleLog(const std::string& theLogString, const std::string& theStackTrace, engine::LogKind theLogType);
// The file's path; empty when it can't be written.
std::string WriteLocalFile(const std::string& Log);
