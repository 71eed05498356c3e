#pragma once

#include "engine/objects/component.h"

// F5 switches between the whole screen and a window.
class FullScreenOption final : public engine::Component {
 public:
    void Update() override;
};
