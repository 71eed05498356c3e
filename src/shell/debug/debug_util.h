#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/date_time.h"
#include "engine/log/log.h"

class DebugPanel;

// Keeps all messages of the engine's log for the console that testers open.
class DebugUtil {
 public:
    struct Item {
        engine::LogKind logType;
        std::string message;
        // When the line was logged, by the device's clock.
        engine::DateTime logTime;
        std::string stackTrace;
        // Shown with its stack trace.
        bool expended = false;
    };
    using Items = std::vector<std::shared_ptr<Item>>;

    // A receiver of the engine's log.
    static void OnReceivedLogMessage(const std::string& msg, const std::string& stackTrace, engine::LogKind logType);

    // Switch the log itself.
    static void OpenLog();
    static void CloseLog();

    static void OpenLogPanel();
    static void CloseLogPanel();
    static void Clear();
    // The next start asks the test server, or again the real one.
    static void SetTestSocket();

    static const Items& AllItems();
    static const Items& ItemsOf(engine::LogKind kind);

    // The open console.
    engine::Ref<DebugPanel> panel;

 private:
    Items& ListOf(engine::LogKind kind);

    Items allItems, errorItems, assertItems, warningItems, logItems, exceptionItems;
};
