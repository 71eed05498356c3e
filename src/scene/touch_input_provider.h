#pragma once

#include <memory>

#include "engine/objects/component.h"
#include "scene/cameras/alter_camera.h"

// Turns touches of the world into moves of the camera and deeds of the main player.
// Unfinished.
class CTouchInputProvider final : public engine::Component {
 public:
    std::shared_ptr<CAlterCamera> AlterCamera;
};
