// The cheap shadow of a figure.
#pragma once

#include "engine/objects/live.h"

namespace engine {

// A dark round spot that lies level at the foot of its object while it is enabled.
class BlobShadow final : public Component {
 public:
    // Across, in units of the world.
    float Girth = 1;

    void OnEnable() override { Single<Live<BlobShadow>>().Enter(*this); }
    void OnDisable() override { Single<Live<BlobShadow>>().Leave(*this); }
};

}  // namespace engine
