#pragma once

#include "engine/maths/curve.h"
#include "scene/cameras/pinch_camera.h"

// Lets the player come nearer to the model of the fashion panel.
class CFashionCamera final : public PinchCamera {
 public:
    void LateUpdate() override;
    void SetCameraDistance(const engine::Vector3& minDistance, const engine::Vector3& maxDistance) {
        m_MinDistance = minDistance;
        m_MaxDistance = maxDistance;
    }

    // How x and y follow the depth.
    engine::Curve m_CameraCurve;
    // The local positions at the near and the far limit.
    engine::Vector3 m_MinDistance{0.2f, 1.7f, 2}, m_MaxDistance{-0.35f, 1.7f, 8.3f};
};
