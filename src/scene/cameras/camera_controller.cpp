#include "scene/cameras/camera_controller.h"

#include "actors/agent_player.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "effects/shake_manager.h"
#include "engine/maths/interpolation.h"
#include "scene/cameras/angles.h"
#include "scene/cameras/shown_cameras.h"
#include "scene/map_manager.h"
#include "scene/scene_tools.h"
#include "tables/records/scene_camera.h"
#include "world/main_player_info.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

namespace {

// A shake begins as if its last jitter had been so long ago.
constexpr float ShakeHeadStart = 0.03f;
// A repeated vibration without a shake lasts so long.
constexpr float VibrationSeconds = 1;
// World units for each unit of a row's swing.
constexpr float ShakeScale = 0.01f;
// Slides of angles that are given a time run at their rate divided by this, unless at an even pace.
constexpr float AngleRateDivisor = 100;

float RigDelta() {
    return engine::App::Get().Clock.Delta();
}

engine::Vector3 ViewDirection(float pitch, float yaw) {
    float a = pitch * engine::DegreesToRadians, d = yaw * engine::DegreesToRadians;
    return {std::cos(a) * std::sin(d), -std::sin(a), std::cos(a) * std::cos(d)};
}

// The wanted yaw, on that side of the shown one to which the turn goes.
float YawOnSide(float wanted, float shown, bool isClockwise) {
    if (isClockwise) return wanted > shown ? wanted - FullTurn : wanted;
    return wanted <= shown ? wanted + FullTurn : wanted;
}

}  // namespace

void CameraController::Start() {
    auto scene = Ioo::SceneManager();
    if (!scene) return;
    m_MapMng = scene->GetMapManager();
    if (m_MapMng->SceneCameraDistance > 0) currentDistance = m_MapMng->SceneCameraDistance;
}

void CameraController::OnDisable() {
    // Another shape has a distance of its own, which may be too far once the shape has ended, so it is not carried on.
    auto user = Ioo::User();
    bool isOwn = !user || !user->RoleAttribute->IsChangeModelState();
    if (m_MapMng && isOwn) m_MapMng->SceneCameraDistance = WantedDistance();
    ClearData();
}

void CameraController::LateUpdate() {
    if (!currentFocus && SetBaseInfo) {
        if (auto player = Ioo::MainPlayer()) currentFocus = player->Transform;
    }
    if (positionSlideMode == SlideMode::SM_SLIDE && mIsSlidePosition == SlidePositionType::SPT_STAY)
        mIsSlidePosition = SlidePositionType::SPT_MOVE;
    if (distanceSlideMode == SlideMode::SM_SLIDE) m_DistanceSlide.Interpolating = true;
    if (angleSlideMode == SlideMode::SM_SLIDE) m_AngleSlide.Interpolating = true;
    if (directionSlideMode == SlideMode::SM_SLIDE) m_DirectionSlide.Interpolating = true;

    updateTransform();

    if (std::exchange(testVibrate, false) && vibrateMode != VibrateType::VT_VERTICAL_REPEARTEDLY)
        vibrate(vibrateMode, vibratePower, -1);
}

void CameraController::updateTransform() {
    if (!CameraIsMove) return ShakeInPlace();
    FollowFocus();
    StepPosition();
    m_DistanceSlide.Step(mCurrentDistance, currentDistance, minDistance, defaultDistanceSlideSpeed, distanceSlideMode);
    m_AngleSlide.Step(mCurrentAngle, currentAngle, minAngle, defaultAngleSlideSpeed, angleSlideMode);
    StepDirection();
    Placement().SetPosition(mCurrentPosition - ViewDirection(mCurrentAngle, mCurrentDirection) * mCurrentDistance);
    Placement().LookAt(mCurrentPosition);
}

void CameraController::ShakeInPlace() {
    mCurrentPosition = Placement().Position();
    if (m_shakeCameraPos == Vector3::Zero) m_shakeCameraPos = mCurrentPosition;
    currentPosition = m_shakeCameraPos;
    UpdateShakeCamera();
    Placement().SetPosition(mCurrentPosition);
}

void CameraController::FollowFocus() {
    if (!currentFocus) return;
    if (currentFollowFocus) currentPosition = currentFocus->Position() + defaultLocal;
    if (currentFollowDirection) currentDirection = currentFocus->EulerAngles().y + currentOffsetDirection;
}

void CameraController::StepPosition() {
    float step = RigDelta() * mCurrentPositionSlideSpeed;
    bool endsOnArrival = positionSlideMode == SlideMode::SM_NONE;
    if (mIsEvenPaceSlidePosition) {
        mCurrentPosition += ClampLength(currentPosition - mCurrentPosition, step);
        if (SnapPosition() && endsOnArrival) mIsEvenPaceSlidePosition = false;
    } else if (mIsSlidePosition == SlidePositionType::SPT_MOVE) {
        mCurrentPosition = engine::Lerp(mCurrentPosition, currentPosition, step);
        if (SnapPosition() && endsOnArrival) mIsSlidePosition = SlidePositionType::SPT_STAY;
    } else if (mIsSlidePosition == SlidePositionType::SPT_MOVE_REPEATEDLY) {
        UpdateShakeCamera();
    } else {
        mIsShakingNow = false;
        mCurrentPosition = currentPosition;
    }
}

bool CameraController::SnapPosition() {
    if (Distance(mCurrentPosition, currentPosition) > minPostion) return false;
    mCurrentPosition = currentPosition;
    mCurrentPositionSlideSpeed = defaultPositionSlideSpeed;
    return true;
}

void CameraController::Slide::Begin(float speed, float defaultSpeed, SlideMode mode, bool evenPace) {
    Speed = speed > 0 ? speed : defaultSpeed;
    if (mode == SlideMode::SM_NONE) (evenPace ? EvenPace : Interpolating) = true;
}

void CameraController::Slide::Step(float& shown, float wanted, float tolerance, float defaultSpeed, SlideMode mode) {
    if (!EvenPace && !Interpolating) {
        shown = wanted;
        return;
    }
    float step = RigDelta() * std::abs(Speed);
    shown = EvenPace ? shown + Limited(wanted - shown, -step, step) : engine::Lerp(shown, wanted, step);
    if (std::abs(shown - wanted) > tolerance) return;
    shown = wanted;
    Speed = defaultSpeed;
    if (mode == SlideMode::SM_NONE) (EvenPace ? EvenPace : Interpolating) = false;
}

void CameraController::StepDirection() {
    if (!m_DirectionSlide.EvenPace) {
        m_DirectionSlide.Step(mCurrentDirection, currentDirection, minDirection, defaultDirectionSlideSpeed,
                              directionSlideMode);
        return;
    }
    float step = RigDelta() * m_DirectionSlide.Speed;
    mCurrentDirection += step;
    mChangedDir += step;
    if (std::abs(mChangedDir) < std::abs(mNeedChangeDir)) return;

    mCurrentDirection = currentDirection;
    m_DirectionSlide.Speed = defaultDirectionSlideSpeed;
    if (directionSlideMode != SlideMode::SM_EVEN_PACE) return;
    m_DirectionSlide.EvenPace = false;
    mNeedChangeDir = mChangedDir = 0;
    directionSlideMode = SlideMode::SM_NONE;
}

void CameraController::setDistance(float destDistance, bool slide, float slideSpeed, bool isNeedEvenPace) {
    KeepDistance(destDistance, destDistance);
    if (slide)
        m_DistanceSlide.Begin(slideSpeed, defaultDistanceSlideSpeed, distanceSlideMode, isNeedEvenPace);
    else
        mCurrentDistance = destDistance;
}

void CameraController::setDistance(float destDistance, float time) {
    bool slide = time > 0;
    setDistance(destDistance, slide, slide ? std::abs(destDistance - mCurrentDistance) / time : 0, false);
}

void CameraController::setAngle(float destAngle, bool slide, float slideSpeed, bool isNeedEvenPace) {
    if (!slide) {
        currentAngle = mCurrentAngle = WithinOneTurn(destAngle);
        return;
    }
    currentAngle = destAngle;
    mCurrentAngle = WithinOneTurn(mCurrentAngle);
    m_AngleSlide.Begin(slideSpeed, defaultAngleSlideSpeed, angleSlideMode, isNeedEvenPace);
}

void CameraController::setAngle(float destAngle, float time) {
    bool slide = time > 0;
    float way = std::abs(destAngle - WithinOneTurn(mCurrentAngle));
    setAngle(destAngle, slide, slide ? way / time / AngleRateDivisor : 0, false);
}

void CameraController::setDirection(float destDirection, bool slide, float slideSpeed, bool isNeedEvenPace,
                                    bool isClockwise) {
    if (!slide) {
        currentDirection = mCurrentDirection = WithinOneTurn(destDirection);
        return;
    }
    mCurrentDirection = WithinOneTurn(mCurrentDirection);
    currentDirection = YawOnSide(destDirection, mCurrentDirection, isClockwise);
    m_DirectionSlide.Speed = slideSpeed != 0 ? slideSpeed : defaultDirectionSlideSpeed;
    if (isNeedEvenPace) {
        m_DirectionSlide.EvenPace = true;
        directionSlideMode = SlideMode::SM_EVEN_PACE;
    } else if (directionSlideMode == SlideMode::SM_NONE) {
        m_DirectionSlide.Interpolating = true;
    }
}

void CameraController::setDirection(float destDirection, float time, bool isNeedEvenPace, bool isClockwise) {
    if (time <= 0) return setDirection(destDirection, false, 0, isNeedEvenPace, isClockwise);
    float shown = WithinOneTurn(mCurrentDirection);
    mNeedChangeDir = YawOnSide(destDirection, shown, isClockwise) - shown;
    float rate = mNeedChangeDir / time;
    setDirection(destDirection, true, isNeedEvenPace ? rate : rate / AngleRateDivisor, isNeedEvenPace, isClockwise);
}

void CameraController::autoResetDir() {
    mCurrentDirection = PositiveAngle(mCurrentDirection);
    setDirection(DefaultDirection, true, defaultDirectionSlideSpeed, false, mCurrentDirection <= HalfTurn);
}

void CameraController::setFocus(const Focus& target, bool follow, bool followDirection) {
    currentFocus = target;
    currentFollowFocus = follow;
    currentFollowDirection = followDirection;
    if (target) setFocusPosition(target->Position(), true, defaultPositionSlideSpeed, false);
}

void CameraController::setFocusRightNow(const Focus& target, bool follow, bool followDirection) {
    currentFocus = target;
    currentFollowFocus = follow;
    currentFollowDirection = followDirection;
    if (target) currentPosition = mCurrentPosition = target->Position();
}

void CameraController::resetFocus() {
    mIsShakingNow = false;
    currentOffsetDirection = 0;
    mIsSlidePosition = SlidePositionType::SPT_STAY;
    mIsEvenPaceSlidePosition = false;
    m_DistanceSlide = m_AngleSlide = m_DirectionSlide = {};

    setFocus(defaultFocus, true, false);
    setDistance(DefaultDistance, true, defaultDistanceSlideSpeed, false);
    setAngle(DefaultAngle, true, defaultAngleSlideSpeed, false);
    autoResetDir();
}

void CameraController::setFocusPosition(const Vector3& position, bool slide, float slideSpeed, bool isNeedEvenPace) {
    currentPosition = position;
    if (!slide) {
        mCurrentPosition = position;
        return;
    }
    mCurrentPositionSlideSpeed = slideSpeed > 0 ? slideSpeed : defaultPositionSlideSpeed;
    if (positionSlideMode != SlideMode::SM_NONE) return;
    if (isNeedEvenPace)
        mIsEvenPaceSlidePosition = true;
    else
        mIsSlidePosition = SlidePositionType::SPT_MOVE;
}

void CameraController::vibrate(VibrateType type, float power, float /*speed*/) {
    if (type == VibrateType::VT_VERTICAL_REPEARTEDLY) {
        mVerticalVibreateDirection = -mVerticalVibreateDirection;
        mCurrentPosition += verticalShake * float(mVerticalVibreateDirection) * power;
        mIsSlidePosition = SlidePositionType::SPT_MOVE_REPEATEDLY;
        mIsShakingNow = true;
        if (m_shakeTime <= 0) m_shakeTime = VibrationSeconds;
        return;
    }
    if (mIsShakingNow) return;
    if (type == VibrateType::VT_HORIZONTAL) {
        mHorizontalVibrateDirection = -mHorizontalVibrateDirection;
        mCurrentPosition += horizontalShake * float(mHorizontalVibrateDirection) * power;
    } else {
        mCurrentPosition += verticalShake * power;
    }
    if (positionSlideMode == SlideMode::SM_NONE) mIsSlidePosition = SlidePositionType::SPT_MOVE;
}

void CameraController::SetShakeCameraData(int shakeID) {
    auto user = Ioo::User();
    auto rows = user ? user->GetShakeManager->GetShakeDataByTypeID(shakeID) : nullptr;
    if (!rows || rows->empty()) {
        Logger::LogError("不存在的震动数据");
        // A request for a shake in place has stopped the camera, and without a shake nothing would set it free.
        if (!m_currentShakeInfo) EndShake();
        return;
    }
    m_list = *rows;
    SetShakeDate();
}

void CameraController::SetShakeDate() {
    if (m_list.empty()) return;
    // A shake that interrupts another begins at the row where the other one was, if it has as many rows.
    if (m_shakeIndex >= m_list.size()) m_shakeIndex = 0;
    m_frameTime = ShakeHeadStart;
    m_shakeDelta = ShakeScale;
    m_currentShakeInfo = m_list[m_shakeIndex];
    CshakeInfo& row = *m_currentShakeInfo;
    if (bOpenShake) {
        row.Time = vecShakeParameter.x;
        row.Frequency = vecShakeParameter.y;
        row.Swing = vecShakeParameter.z;
    }
    m_shakeTime = row.Time;
    m_everyTime = 1 / row.Frequency;
    mIsSlidePosition = SlidePositionType::SPT_MOVE_REPEATEDLY;
}

void CameraController::UpdateShakeCamera() {
    if (m_shakeTime <= 0 && !m_currentShakeInfo) return;
    m_shakeTime -= RigDelta();
    // A repeated vibration has no rows.
    if (m_shakeTime <= 0) return m_currentShakeInfo ? UpdateNextShakeData() : EndShake();

    m_frameTime += RigDelta();
    if (m_frameTime <= m_everyTime) return;
    m_frameTime = 0;
    if (m_currentShakeInfo) m_currentShakeRangeExtent = m_currentShakeInfo->Swing;
    float lift = m_shakeDelta * m_currentShakeRangeExtent * engine::App::Get().Random.Range(0.0f, 1.0f);
    mCurrentPosition = currentPosition + Vector3(0, lift, bOpenShake ? lift * 0.5f : 0);
}

void CameraController::UpdateNextShakeData() {
    if (++m_shakeIndex >= m_list.size()) return EndShake();
    m_currentShakeInfo = m_list[m_shakeIndex];
    if (!m_currentShakeInfo) return Logger::LogError("震动数据不存在===");
    m_shakeTime = m_currentShakeInfo->Time;
}

void CameraController::EndShake() {
    ClearData();
    // Somebody else may be moving the camera, who has lent the rig for the shake.
    ShownCameras::Get().SettleRig();
}

void CameraController::ClearData() {
    m_frameTime = ShakeHeadStart;
    m_shakeDelta = ShakeScale;
    m_shakeTime = VibrationSeconds;
    m_shakeIndex = 0;
    m_currentShakeInfo = nullptr;
    mCurrentPosition = currentPosition;
    mIsSlidePosition = SlidePositionType::SPT_STAY;
    CameraIsMove = true;
    m_shakeCameraPos = {};
}
