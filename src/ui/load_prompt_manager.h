#pragma once

#include <string>

#include "engine/objects/component.h"

// What the loading screen shows while a scene is loaded.
// Unfinished.
class CLoadPromptManager final : public engine::Component {
 public:
    void SetMessage(const std::string& /*text*/) {}
    // Puts the tip back.
    void ResetMessage() {}
};
