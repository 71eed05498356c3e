// The engine's own log.
#pragma once

#include <atomic>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/callback.h"

namespace engine {

class Object;

enum class LogKind { Error = 0, Assert = 1, Warning = 2, Log = 3, Exception = 4 };

// One log for the run. Written from any thread; receivers are told on the main thread only, of what is written there
// and of all steps.
class EngineLog {
 public:
    using Receiver = Callback<const std::string&, const std::string&, LogKind>;  // text, stack trace, kind

    EngineLog();

    // Kinds up to this one pass; Error and Exception always do.
    std::atomic<LogKind> Filter = LogKind::Log;
    // Silences everything.
    std::atomic<bool> Enabled = true;

    // The output also names the object that the text is about.
    void Write(LogKind kind, std::string_view text, const Ref<Object>& context = nullptr,
               const std::string& trace = "");

    // A text that is no fault, whatever its kind: the receivers are told, and nothing is printed.
    void WriteStep(LogKind kind, std::string_view text);
    // Tells the receivers the steps that other threads have written since the last frame.
    void TellStepsOfWorkers();
    // Whether the receivers are just being told of a step.
    bool TellsStep() const { return m_TellsStep; }

    void AddReceiver(Receiver receiver);
    void RemoveReceiver(const Receiver& receiver);

 private:
    struct Entry {
        Receiver Call;
        bool Busy;
    };
    bool Passes(LogKind kind) const;
    void Tell(const std::string& text, const std::string& trace, LogKind kind, bool isStep);

    std::vector<std::shared_ptr<Entry>> m_Receivers;
    bool m_TellsStep = false;
    std::mutex m_WorkersMutex;
    std::vector<std::pair<LogKind, std::string>> m_StepsOfWorkers;
};

// Into the run's log; without a run, just to the output.
void WriteLog(LogKind kind, std::string_view text, const Ref<Object>& context = nullptr);
inline void LogError(std::string_view text, const Ref<Object>& context = nullptr) {
    WriteLog(LogKind::Error, text, context);
}
inline void LogWarning(std::string_view text, const Ref<Object>& context = nullptr) {
    WriteLog(LogKind::Warning, text, context);
}
inline void LogText(std::string_view text, const Ref<Object>& context = nullptr) {
    WriteLog(LogKind::Log, text, context);
}

}  // namespace engine
