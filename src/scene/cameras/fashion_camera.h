#pragma once

#include "engine/objects/component.h"

// Lets the player come nearer to the model of the fashion panel.
// Unfinished.
class CFashionCamera final : public engine::Component {
 public:
    static constexpr bool HasSwitch = true;
};
