// Lights.
#pragma once

#include "engine/objects/live.h"

namespace engine {

// Shines on everything along its object's forward.
class Light final : public Component {
 public:
    engine::Color Color;

    void OnEnable() override { Single<Live<Light>>().Enter(*this); }
    void OnDisable() override { Single<Live<Light>>().Leave(*this); }
};

}  // namespace engine
