// What fingers do to the follow camera: one turns it, two zoom it.
#include "actors/agent_player.h"
#include "engine/input/screen.h"
#include "engine/maths/interpolation.h"
#include "features/player_setting_manager.h"
#include "scene/cameras/alter_camera.h"
#include "scene/cameras/camera_controller.h"
#include "scene/scene_tools.h"
#include "scene/touch_input_provider.h"
#include "scene/ui_joystick.h"

namespace {

// Degrees for each pixel and unit of speed.
constexpr float DragScale = 0.02f;
// After a drag the camera turns on for so long, beginning with this share of the last step.
constexpr float SpringSeconds = 0.5f, SpringShareOfDrag = 0.2f;

}  // namespace

bool CAlterCamera::Update() {
    UpdatAlphaObject();
    if (!WholeUpdateCamera || !m_CameraController || UpdateAngle()) return false;
    UpdateCameraBackToPlayer();

    size_t touches = CurrentTouches().size();
    if (touches == 0) return SpringMove();
    if (touches > 2 || !m_MainPlayer || !m_MainPlayer->TouchInput) return false;

    CTouchInputProvider& input = *m_MainPlayer->TouchInput;
    if (IsPinch(input)) return UpdatePinch(input);
    // While one finger holds the joystick, the other turns the camera.
    const auto& finger = input.TouchOne.IsTouchUI ? input.TouchTwo : input.TouchOne;
    return !finger.IsTouchUI && UpdateAngleChange(input, finger.FingerID);
}

bool CAlterCamera::IsPinch(const CTouchInputProvider& input) const {
    return CurrentTouches().size() == 2 && CUIJoystick::Instance() && !CUIJoystick::IsSteering() &&
           !input.TouchOne.IsTouchUI && !input.TouchTwo.IsTouchUI;
}

bool CAlterCamera::UpdatePinch(CTouchInputProvider& input) {
    using engine::TouchPhase;
    const engine::Touch first = CurrentTouches()[0], second = CurrentTouches()[1];
    if (first.Phase != TouchPhase::Moved && second.Phase != TouchPhase::Moved) {
        if (first.Phase != TouchPhase::Ended && second.Phase != TouchPhase::Ended) return false;
        m_bCanelScale = true;
        input.ReleaseLiftedFingers();
        return true;
    }

    Vector2 firstBefore = std::exchange(m_vecOldPosition1, first.Position);
    Vector2 secondBefore = std::exchange(m_vecOldPosition2, second.Position);
    if (std::exchange(m_bCanelScale, false)) return true;

    EMoveType move = IsEnlarge(firstBefore, secondBefore, first.Position, second.Position);
    bool zooms = move != EMoveType::TypeStatic;
    m_fCurrentDistance = ZoomAfter(move, m_fCurrentDistance, m_fDistanceSpeed);
    if (zooms) ComputerRayScaleCameraDistance();
    SetCurrentCameraDistance();
    if (first.Phase == TouchPhase::Moved) input.TouchOne.MoveDistance += std::abs(m_fCurrentDistance);
    if (second.Phase == TouchPhase::Moved) input.TouchTwo.MoveDistance += std::abs(m_fCurrentDistance);
    return zooms;
}

void CAlterCamera::SetCurrentCameraDistance() {
    CameraController& rig = *m_CameraController;
    float wanted = Limited(rig.WantedDistance() + m_fCurrentDistance, m_fDistanceMin, m_fDistanceMax);
    rig.KeepDistance(rig.currentDistance, wanted);
}

bool CAlterCamera::UpdateAngleChange(CTouchInputProvider& input, int fingerId) {
    if (const engine::Touch* touch = TouchOfFinger(fingerId)) m_CurrentTouch = *touch;
    if (!m_CurrentTouch) return false;
    m_bCanelScale = true;

    const engine::Touch touch = *m_CurrentTouch;
    bool isTracked = touch.FingerId == fingerId;
    if (touch.Over()) return EndDrag(input, isTracked);
    if (touch.Phase == engine::TouchPhase::Began) {
        m_vecCurrentPosition = m_vecStartPosition = touch.Position;
        m_fMoveDistaceSqrMagnitude = 0;
    }
    if (touch.Phase != engine::TouchPhase::Moved) return false;

    // The finger that is left of a pinch turns nothing.
    if (input.IsTouchScale()) return true;
    if (isTracked) Drag(touch.Position);
    m_vecStartPosition = touch.Position;
    return true;
}

void CAlterCamera::Drag(Vector2 position) {
    // The finger's way on the display, however coarse the picture is.
    float pixelSize = engine::Single<engine::Screen>().PixelSize();
    m_fMoveDistaceSqrMagnitude += ((position - m_vecStartPosition) * pixelSize).SquaredLength();
    Vector2 delta = (position - std::exchange(m_vecCurrentPosition, position)) * pixelSize;
    m_fXEulerRotation = delta.x * m_fXSpeed * DragScale / m_fScreenRatio;
    m_fYEulerRotation = delta.y * m_fYSpeed * -DragScale / m_fScreenRatio;
    m_vecChangeDelta = Vector2(m_fXEulerRotation, m_fYEulerRotation) * SpringShareOfDrag;
}

bool CAlterCamera::EndDrag(CTouchInputProvider& input, bool spring) {
    m_fXEulerRotation = m_fYEulerRotation = 0;
    m_fChangeDeltaTotalTime = spring ? SpringSeconds : 0;
    m_fChangeDeltaCurrentTime = 0;
    input.ReleaseLiftedFingers();
    return m_fMoveDistaceSqrMagnitude > m_fDistanceStatic * m_fDistanceStatic || input.IsTouchScale();
}

bool CAlterCamera::SpringMove() {
    if (m_fChangeDeltaTotalTime <= 0) return false;
    m_fChangeDeltaCurrentTime += engine::App::Get().Clock.Delta();
    Vector2 step;
    if (m_fChangeDeltaCurrentTime > m_fChangeDeltaTotalTime) {
        m_fChangeDeltaTotalTime = m_fChangeDeltaCurrentTime = 0;
    } else {
        float share = m_CurveChangeDeltaUpdate.Evaluate(m_fChangeDeltaCurrentTime / m_fChangeDeltaTotalTime);
        step = engine::LerpUnclamped(m_vecChangeDelta, Vector2(), share);
    }
    m_fXEulerRotation = step.x;
    m_fYEulerRotation = step.y;
    return true;
}

void CAlterCamera::LateUpdate() {
    if (m_lockType == LockType::TypeNormal) {
        CameraController& rig = *m_CameraController;
        float pitchChange = Is3DCamera() ? m_fYEulerRotation : 0;
        rig.currentDirection += m_fXEulerRotation;
        rig.currentAngle = Limited(rig.currentAngle + pitchChange, m_fAngleMinLimitRotation, m_fAngleMaxLimitRatation);
        rig.KeepDistance(Limited(rig.currentDistance + m_fCurrentDistance, m_fDistanceMin, m_fDistanceMax),
                         Limited(rig.WantedDistance(), m_fDistanceMin, m_fDistanceMax));
        m_PlayerSettingMng->SetShadowQuality(rig.currentDistance);
    }
    m_fCurrentDistance = m_fXEulerRotation = m_fYEulerRotation = 0;
}
