#pragma once

#include "engine/objects/app.h"
#include "engine/preferences/preferences.h"

namespace engine {

// Keeps the run's preferences on disk, once somebody uses them.
class PreferencesSaver final : public FrameService {
 public:
    void OnFrameEnd() override {
        if (Target) Target->Flush();
    }
    void OnPause(bool paused) override {
        if (Target && paused) Target->Save();
    }

    Preferences* Target = nullptr;
};

}  // namespace engine
