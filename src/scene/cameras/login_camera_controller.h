#pragma once

#include "engine/maths/curve.h"
#include "scene/cameras/pinch_camera.h"

// Lets the player come nearer to the character that is being chosen.
class LoginCameraController final : public PinchCamera {
 public:
    void LateUpdate() override;
    // Switches the camera's moves on, beginning at the near limit.
    void SetCompShow();

    // How the height follows the depth.
    engine::Curve cameraZY;
    float minZDistance = 1.5f, maxZDistance = 4.5f;
    float minYDistance = 1.5f, MaxYDistance = 2;
};
