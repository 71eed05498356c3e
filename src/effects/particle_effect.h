#pragma once

#include "engine/objects/component.h"

// Animates the material of an effect while it is enabled.
// Unfinished.
class CParticleEffect final : public engine::Component {
 public:
    static constexpr bool HasSwitch = true;
};
