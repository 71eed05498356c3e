// The game shell for tests that add the managers which they need themselves.
#pragma once

#include "engine/objects/scene_object.h"
#include "shell/game_manager.h"

// Ioo::SetManager(shell->Add<BareShell>());
class BareShell final : public GameManager {
 public:
    void Awake() override {}
    void Update() override {}
    void OnPause(bool /*paused*/) override {}
    void OnDestroy() override {}
};
