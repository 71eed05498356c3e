#pragma once

#include "engine/objects/app.h"

// Players talk to each other through the vendor's voice engine.
// Unfinished.
class CVoiceManager final : public engine::Component {
 public:
    static engine::Ref<CVoiceManager> Instance() { return engine::Single<engine::Ref<CVoiceManager>>(); }

    void Awake() override { engine::Single<engine::Ref<CVoiceManager>>() = this; }

    // Leaves the room.
    void Quit() {}
};
