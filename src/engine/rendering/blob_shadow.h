// The cheap shadow of a figure.
#pragma once

#include "engine/objects/live.h"
#include "engine/objects/transform.h"

namespace engine {

// A dark round spot that lies level under its object while it is enabled.
class BlobShadow final : public Component {
 public:
    // Across, in units of the world.
    float Girth = 1;
    // How high its object is above the ground.
    float Height = 0;

    Vector3 Centre() const { return Placement().Position() - Vector3::Up * Height; }

    void OnEnable() override { Single<Live<BlobShadow>>().Enter(*this); }
    void OnDisable() override { Single<Live<BlobShadow>>().Leave(*this); }
};

}  // namespace engine
