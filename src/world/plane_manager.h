#pragma once

#include "engine/objects/component.h"

// Remembers whether the main player of the current scene has finished loading.
class CPlaneManager final : public engine::Component {
 public:
    void Awake() override;
    void OnDestroy() override;
    void OnPlayerLoadFinish() { IsLoadPlayerFinish = true; }
    void Clear() { IsLoadPlayerFinish = false; }

    bool IsLoadPlayerFinish = false;
};
