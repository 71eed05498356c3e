/*
 * Turns the wheel and a two-finger pinch into a speed along the camera's depth. Update only sets
 * that speed; NextDepth adds it to the local z and returns the result without moving anything.
 * With fewer or more than two touches Update leaves the speed alone, while a pinch that keeps its
 * distance sets it to 0.
 */
#include "scene/cameras/pinch_camera.h"

#include "core/logger.h"
#include "engine/base/format.h"
#include "scene/scene_tools.h"

void PinchCamera::Update() {
    if (float turns = TurnsOfWheel()) {
        EMoveType move = turns > 0 ? EMoveType::TypeBig : EMoveType::TypeSmall;
        // Only the wheel's direction counts: at the default speed, a turn away from the player
        // changes the speed by -0.3.
        m_fCurrentDistance = ZoomAfter(move, m_fCurrentDistance, m_fDistanceSpeed * FramesPerTurn);
    }

    const auto& touches = CurrentTouches();
    if (touches.size() != 2) return;
    const engine::Touch &first = touches[0], &second = touches[1];
    if (first.Phase != engine::TouchPhase::Moved && second.Phase != engine::TouchPhase::Moved) return;

    EMoveType move = IsEnlarge(m_vecOldPosition1, m_vecOldPosition2, first.Position, second.Position);
    m_fCurrentDistance = ZoomAfter(move, m_fCurrentDistance, m_fDistanceSpeed);
    m_vecOldPosition1 = first.Position;
    m_vecOldPosition2 = second.Position;
}

EMoveType PinchCamera::IsEnlarge(Vector2 oP1, Vector2 oP2, Vector2 nP1, Vector2 nP2) const {
    float before = Distance(oP1, oP2), now = Distance(nP1, nP2);
    Logger::Log(engine::Format("IsEnlarge:::static:::{0}:::leng1:::{1}:::leng2:::{2}:::difference:::{3}:::{4}{5}{6}{7}",
                               m_fDistanceScaleStatic, before, now, before - now, oP1, oP2, nP1, nP2));
    // The :: reaches the free function, which this method's name hides.
    return ::IsEnlarge(oP1, oP2, nP1, nP2, m_fDistanceScaleStatic);
}

PinchCamera::Depth PinchCamera::NextDepth(float near, float far) const {
    float z = Limited(Placement().LocalPosition().z + m_fCurrentDistance, near, far);
    // With near 2, far 6 and z 5 the share is 0.75; equal limits give 0 instead of a division by
    // zero.
    return {z, far != near ? (z - near) / (far - near) : 0};
}
