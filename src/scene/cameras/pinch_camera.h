#pragma once

#include "engine/objects/component.h"
#include "scene/cameras/pinch.h"

// A camera that two fingers move along its depth. The fingers change its speed, so the camera glides on after they have
// lifted.
class PinchCamera : public engine::Component {
    using Vector2 = engine::Vector2;

 public:
    void Update() override;
    EMoveType IsEnlarge(Vector2 oP1, Vector2 oP2, Vector2 nP1, Vector2 nP2) const;

    // What one frame of a pinch adds to the speed.
    float m_fDistanceSpeed = 0.1f;
    float m_fDistanceScaleStatic = PinchDeadZone;

 protected:
    struct Depth {
        float Z;
        // 0 at the near limit, 1 at the far one.
        float Share;
    };
    Depth NextDepth(float near, float far) const;

 private:
    // In local units per frame.
    float m_fCurrentDistance = 0;
    Vector2 m_vecOldPosition1, m_vecOldPosition2;
};
