// Many small pictures that fly about.
#pragma once

#include "engine/objects/component.h"

namespace engine {

// Unfinished.
class ParticleSystem final : public Component {
 public:
    void Play() {}
    // Those that are there live on.
    void Stop() {}
};

}  // namespace engine
