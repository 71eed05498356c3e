/*
 * Works out how long a stretch of a flight line takes, and turns the camera and the flier while it
 * is flown. SetStartAngle() fixes the angles to turn from. The update methods then blend towards
 * the targets by the share of MoveStartTime to MoveEndTime that has passed, so those times must be
 * set first.
 */
#include "scene/flights/flight_settings.h"

#include "core/logger.h"
#include "engine/maths/interpolation.h"
#include "scene/cameras/angles.h"
#include "scene/cameras/camera_controller.h"

namespace {

void TurnRig(CameraController& rig, engine::Vector2 pitchAndYaw) {
    rig.currentAngle = pitchAndYaw.x;
    rig.currentDirection = pitchAndYaw.y;
}

}  // namespace

float FlightPoint::GetCurrentLastTime(const engine::Ref<engine::Transform>& TranTarget) const {
    return Distance(TransformMovePoint->Position(), TranTarget->Position()) / m_fMoveSpeed;
}

void FlightPoint::SetStartAngle(const Rig& controller, const Flier& player, int Index) {
    if (controller) {
        m_VecCameraAngleFrom = {controller->currentAngle, controller->currentDirection};
        UdpateStartAngle();
        TurnRig(*controller, m_VecCameraAngleFrom);
    }
    // The first point keeps the start angle from SetupSplineInterpolator(); later ones turn on
    // from the angle the flier really has.
    if (Index > 0 && player) VecPlayerStartAngle = player->LocalEulerAngles();
}

// The view at the start, written so that the camera turns the shorter way.
void FlightPoint::UdpateStartAngle() {
    float end = m_VecCameraAngle2Direction.y;
    m_VecCameraAngleFrom.y = end + ShorterTurn(end, m_VecCameraAngleFrom.y);
}

float FlightPoint::ShareAt(float time) const {
    float duration = MoveEndTime - MoveStartTime;
    // A stretch without length counts as done, which avoids a division by zero. With times 4 to
    // 10, time 7 gives 0.5.
    return duration > 0 ? (time - MoveStartTime) / duration : 1;
}

void FlightPoint::UpdateCameraCurve(const Rig& controller, float time) const {
    if (!controller) return Logger::LogError("ERROR::::::UpdateCurve:::CameraController is null");
    float share = m_CurveCameraMove.Evaluate(ShareAt(time));
    TurnRig(*controller, engine::LerpUnclamped(m_VecCameraAngleFrom, m_VecCameraAngle2Direction, share));
}

void FlightPoint::UpdateAngle() {
    float &start = VecPlayerStartAngle.y, &target = VecPlayerTargetAngle.y;
    // From 10 to 350 the turn is 340, so the target becomes -10; from 350 to 10 the start becomes
    // -10. Either way 20 degrees remain, which the next frame's call leaves alone.
    float turn = target - start;
    if (turn >= HalfTurn) target = start - (FullTurn - turn);
    if (turn <= -HalfTurn) start = target - (FullTurn + turn);
}

void FlightPoint::UpdatePlayerCurve(const Flier& player, float time) {
    UpdateAngle();
    if (!player) return Logger::LogError("ERROR::::::UpdateCurve:::Player is null");
    float share = m_CurvePlayerMove.Evaluate(ShareAt(time));
    player->SetLocalEulerAngles({0, engine::LerpUnclamped(VecPlayerStartAngle.y, VecPlayerTargetAngle.y, share), 0});
}

void FlightPoint::SetEndAngle(const Rig& controller) const {
    if (controller) TurnRig(*controller, m_VecCameraAngle2Direction);
}
