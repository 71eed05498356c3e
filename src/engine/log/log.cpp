/*
 * Sends each text that passes the filter to stderr, to the receivers, or to both. Write prints
 * and, on the main thread, also tells the receivers, while WriteStep only tells them. Steps from
 * other threads wait in a list under a mutex until TellStepsOfWorkers passes them on. The thread
 * that constructs the log counts as the main one. While no App exists, WriteLog goes straight to
 * the output, past filter and receivers.
 */
#include "engine/log/log.h"

#include <cstdio>
#include <thread>

#include "engine/objects/app.h"

namespace engine {

namespace {

std::thread::id s_MainThread;

void Print(LogKind kind, std::string_view text, const std::string& trace) {
    static const char* const marks[] = {"error: ", "assert: ", "warning: ", "", "exception: "};
    std::string line = marks[int(kind)];
    line.append(text).append("\n");
    if (!trace.empty()) line.append(trace).append("\n");
    std::fwrite(line.data(), 1, line.size(), stderr);
}

}  // namespace

EngineLog::EngineLog() {
    s_MainThread = std::this_thread::get_id();
}

bool EngineLog::Passes(LogKind kind) const {
    // Exception, 4, stands above Log, 3, so it must be named to pass the default filter. With
    // Filter at Warning, 2, an Assert passes and a Log does not.
    return Enabled && (kind == LogKind::Error || kind == LogKind::Exception || kind <= Filter);
}

void EngineLog::Write(LogKind kind, std::string_view text, const Ref<Object>& context, const std::string& trace) {
    if (!Passes(kind)) return;
    if (std::this_thread::get_id() != s_MainThread) return Print(kind, text, trace);

    std::string message(text);
    std::string about = context ? context->Describe() : "";
    // Many texts name their object themselves.
    bool isNamed = message.find(about) != message.npos;
    Print(kind, isNamed ? message : message + " [" + about + "]", trace);
    Tell(message, trace, kind, false);
}

void EngineLog::WriteStep(LogKind kind, std::string_view text) {
    if (!Passes(kind)) return;
    if (std::this_thread::get_id() == s_MainThread) return Tell(std::string(text), "", kind, true);
    std::lock_guard lock(m_WorkersMutex);
    m_StepsOfWorkers.emplace_back(kind, text);
}

void EngineLog::TellStepsOfWorkers() {
    std::unique_lock lock(m_WorkersMutex);
    // Taken out under the lock but told after it, so threads that write steps need not wait for
    // the receivers.
    auto steps = std::exchange(m_StepsOfWorkers, {});
    lock.unlock();
    for (const auto& [kind, text] : steps) Tell(text, "", kind, true);
}

void EngineLog::Tell(const std::string& text, const std::string& trace, LogKind kind, bool isStep) {
    bool outer = std::exchange(m_TellsStep, isStep);
    // A copy of the list, as a receiver may add or remove receivers while it is told. One removed
    // meanwhile is still called in this round.
    for (const auto& receiver : std::vector<std::shared_ptr<Entry>>(m_Receivers)) {
        // What a receiver writes itself goes to the others only.
        if (receiver->Busy) continue;
        receiver->Busy = true;
        Guarded([&] { receiver->Call(text, trace, kind); });
        receiver->Busy = false;
    }
    m_TellsStep = outer;
}

void EngineLog::AddReceiver(Receiver receiver) {
    m_Receivers.push_back(std::make_shared<Entry>(Entry{std::move(receiver), false}));
}

void EngineLog::RemoveReceiver(const Receiver& receiver) {
    for (size_t i = m_Receivers.size(); i-- > 0;) {
        if (!(m_Receivers[i]->Call == receiver)) continue;
        m_Receivers.erase(m_Receivers.begin() + ptrdiff_t(i));
        return;
    }
}

void WriteLog(LogKind kind, std::string_view text, const Ref<Object>& context) {
    if (App::Exists())
        App::Get().Log().Write(kind, text, context);
    else
        Print(kind, text, "");
}

void ReportException() {
    try {
        // Needs a current exception, so call it from a catch block only: without one this ends the
        // program.
        throw;
    } catch (const std::exception& exception) {
        WriteLog(LogKind::Exception, exception.what());
    }
}

}  // namespace engine
