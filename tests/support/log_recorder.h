// What the engine writes to its log during a test.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/log/log.h"
#include "engine/objects/app.h"

// Listens to the run that there is, to all kinds of messages or to one.
class LogRecorder : public engine::Referable {
 public:
    explicit LogRecorder(std::optional<engine::LogKind> kind = {}) {
        auto record = [this, kind](const std::string& text, const std::string&, engine::LogKind found) {
            if (kind && found != *kind) return;
            Texts.push_back(text);
            if (!engine::App::Get().Log().TellsStep()) Faults.push_back(text);
        };
        engine::App::Get().Log().AddReceiver({engine::Ref<LogRecorder>(this), record});
    }

    // Whether a message holds this part.
    bool Has(std::string_view part) const {
        return std::any_of(Texts.begin(), Texts.end(),
                           [&](const std::string& text) { return text.find(part) != text.npos; });
    }

    std::vector<std::string> Texts;
    // The texts without the mere steps.
    std::vector<std::string> Faults;
};
