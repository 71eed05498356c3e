#pragma once

#include <string>

#include "engine/objects/component.h"

// Plays music and sound effects.
// Unfinished.
class CMusicManage final : public engine::Component {
 public:
    // Keeps a clip for later.
    void AddAudioClip(const std::string& /*name*/, const engine::Ref<engine::Object>& /*clip*/) {}
};
