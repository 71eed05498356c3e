// What fingers do to the follow camera: one turns it, two zoom it, and so does the wheel.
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
// However fast the wheel spins.
constexpr float MostWheelFrames = 9;

}  // namespace

bool CAlterCamera::Update() {
    UpdatAlphaObject();
    if (!WholeUpdateCamera || !m_CameraController || UpdateAngle()) return false;
    UpdateCameraBackToPlayer();
    // A turn that another finger on a widget held back does not follow later.
    m_fXEulerRotation = m_fYEulerRotation = 0;
    ZoomByWheel();

    size_t touches = CurrentTouches().size();
    if (touches == 0) return SpringMove();
    if (touches > 2 || !m_MainPlayer || !m_MainPlayer->TouchInput) return false;

    CTouchInputProvider& input = *m_MainPlayer->TouchInput;
    if (IsPinch(input)) return UpdatePinch(input);
    // While one finger holds the joystick, the other turns the camera.
    for (const auto& finger : {input.TouchOne, input.TouchTwo}) {
        const engine::Touch* touch = finger.IsTouchUI ? nullptr : TouchOfFinger(finger.FingerID);
        if (touch) return UpdateAngleChange(input, *touch);
    }
    // What is left of the last turn would go on only when the joystick is let go.
    m_fChangeDeltaTotalTime = 0;
    return false;
}

bool CAlterCamera::IsPinch(const CTouchInputProvider& input) const {
    return CurrentTouches().size() == 2 && CUIJoystick::Instance() && !CUIJoystick::IsSteering() &&
           !input.TouchOne.IsTouchUI && !input.TouchTwo.IsTouchUI;
}

bool CAlterCamera::UpdatePinch(CTouchInputProvider& input) {
    using engine::TouchPhase;
    const engine::Touch first = CurrentTouches()[0], second = CurrentTouches()[1];
    m_vecCurrentPosition.reset();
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
    Zoom(move);
    if (first.Phase == TouchPhase::Moved) input.TouchOne.MoveDistance += std::abs(m_fCurrentDistance);
    if (second.Phase == TouchPhase::Moved) input.TouchTwo.MoveDistance += std::abs(m_fCurrentDistance);
    return move != EMoveType::TypeStatic;
}

void CAlterCamera::ZoomByWheel() {
    m_WheelFrames = std::clamp(m_WheelFrames + TurnsOfWheel() * FramesPerTurn, -MostWheelFrames, MostWheelFrames);
    if (std::abs(m_WheelFrames) < 1) return;
    bool comesNearer = m_WheelFrames > 0;
    m_WheelFrames -= comesNearer ? 1 : -1;
    Zoom(comesNearer ? EMoveType::TypeBig : EMoveType::TypeSmall);
    // At once, since fingers on widgets hold back what other fingers do.
    LateUpdate();
}

void CAlterCamera::Zoom(EMoveType move) {
    m_fCurrentDistance = ZoomAfter(move, m_fCurrentDistance, m_fDistanceSpeed);
    if (move != EMoveType::TypeStatic) ComputerRayScaleCameraDistance();
    SetCurrentCameraDistance();
}

void CAlterCamera::SetCurrentCameraDistance() {
    // A shape with a view of its own keeps its distance.
    if (m_lockType != LockType::TypeNormal) return;
    CameraController& rig = *m_CameraController;
    float wanted = Limited(rig.WantedDistance() + m_fCurrentDistance, m_fDistanceMin, m_fDistanceMax);
    rig.KeepDistance(rig.currentDistance, wanted);
}

bool CAlterCamera::UpdateAngleChange(CTouchInputProvider& input, const engine::Touch& touch) {
    m_bCanelScale = true;
    if (touch.Phase == engine::TouchPhase::Began) {
        m_vecStartPosition = touch.Position;
        m_vecCurrentPosition = touch.Position;
        m_vecChangeDelta = {};
        m_IsDrag = false;
        return false;
    }

    // On a slow machine all of a drag may lie in its last frame.
    Vector2 way = touch.Position - std::exchange(m_vecCurrentPosition, touch.Position).value_or(touch.Position);
    // The finger's way on the display, however coarse the picture is.
    float pixelSize = engine::Single<engine::Screen>().PixelSize();
    m_IsDrag |= Distance(touch.Position, m_vecStartPosition) * pixelSize > m_fDistanceStatic;
    // The finger that is left of a pinch turns nothing.
    if (!input.IsTouchScale()) Drag(way * pixelSize);
    return touch.Over() ? EndDrag(input) : way != Vector2();
}

void CAlterCamera::Drag(Vector2 way) {
    m_fXEulerRotation = way.x * m_fXSpeed * DragScale / m_fScreenRatio;
    m_fYEulerRotation = way.y * m_fYSpeed * -DragScale / m_fScreenRatio;
    if (way != Vector2()) m_vecChangeDelta = Vector2(m_fXEulerRotation, m_fYEulerRotation) * SpringShareOfDrag;
}

bool CAlterCamera::EndDrag(CTouchInputProvider& input) {
    m_fChangeDeltaTotalTime = SpringSeconds;
    m_fChangeDeltaCurrentTime = 0;
    input.ReleaseLiftedFingers();
    return m_IsDrag || input.IsTouchScale();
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
