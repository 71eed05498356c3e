#pragma once

#include <string>

#include "engine/objects/component.h"

class CMainPlayerInfo;

// The loading screen with its tips.
// Unfinished.
class CLoadPromptManager final : public engine::Component {
 public:
    void SetMessage(const std::string& /*text*/) {}
    // Puts the tip back.
    void ResetMessage() {}
    void InitUI(CMainPlayerInfo& /*userInfo*/) {}
};
