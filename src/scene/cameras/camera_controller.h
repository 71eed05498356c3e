#pragma once

#include <memory>
#include <vector>

#include "engine/base/enum_names.h"
#include "engine/maths/curve.h"
#include "engine/objects/transform.h"

class CMapManager;
struct CshakeInfo;
namespace engine {
class Material;
}

// SM_NONE jumps unless a setter asks for a slide.
NAMED_ENUM(SlideMode, SM_NONE, SM_SLIDE, SM_EVEN_PACE);
// How the shown focus follows. In SPT_MOVE_REPEATEDLY a shake moves it.
NAMED_ENUM(SlidePositionType, SPT_STAY, SPT_MOVE, SPT_MOVE_REPEATEDLY);
NAMED_ENUM(VibrateType, VT_VERTICAL_ONCE, VT_HORIZONTAL, VT_VERTICAL_REPEARTEDLY);

// The camera rig. After every frame's updates it places its object at a distance, pitch and yaw from a focus point.
// Callers write the wanted values (`current...`); the shown ones (`mCurrent...`) follow at once or slide after them.
class CameraController final : public engine::Component {
    using Vector3 = engine::Vector3;
    using Focus = engine::Ref<engine::Transform>;

 public:
    // After the follow camera, and before all that looks at the camera.
    static constexpr int LateRank = -1;

    void Start() override;
    void OnDisable() override;
    void LateUpdate() override;
    void updateTransform();

    void setFocus(const Focus& target, bool follow, bool followDirection);
    void setFocusRightNow(const Focus& target, bool follow, bool followDirection);
    void changeDefaultFocus(const Focus& target) { defaultFocus = target; }
    // Slides to the default focus and view.
    void resetFocus();
    void setFocusPosition(const Vector3& position, bool slide, float slideSpeed, bool isNeedEvenPace);

    void setDistance(float destDistance, bool slide, float slideSpeed, bool isNeedEvenPace);
    void setDistance(float destDistance, float time);
    void setAngle(float destAngle, bool slide, float slideSpeed, bool isNeedEvenPace);
    void setAngle(float destAngle, float time);
    // Clockwise is towards smaller values.
    void setDirection(float destDirection, bool slide, float slideSpeed, bool isNeedEvenPace, bool isClockwise);
    void setDirection(float destDirection, float time, bool isNeedEvenPace, bool isClockwise);
    void autoResetDir();

    // The distance that is wanted, though an obstacle may keep the camera nearer. Whoever writes `currentDistance` sets
    // both; only the follow camera tells them apart.
    float WantedDistance() const {
        return currentDistance == m_Obstructed.Distance ? m_Obstructed.Wanted : currentDistance;
    }
    void KeepDistance(float distance, float wanted) {
        currentDistance = distance;
        m_Obstructed = {distance, wanted};
    }

    // The offset of the focus point: set and saved, back to the saved one, and set for a while.
    void SetDefaultPosition(const Vector3& pos) { defaultLocal = m_vecDefaultPos = pos; }
    void SetDefaultPosition() { defaultLocal = m_vecDefaultPos; }
    void SetShapeShiftPosition(const Vector3& pos) { defaultLocal = pos; }
    Vector3 GetDefaultPosition() const { return defaultLocal; }
    Vector3 GetCurrentPosition() const { return mCurrentPosition; }

    // The speed has no effect.
    void vibrate(VibrateType type, float power, float speed);
    void verticalVibrate(float power, float speed) { vibrate(VibrateType::VT_VERTICAL_ONCE, power, speed); }
    void horizontalVibrate(float power, float speed) { vibrate(VibrateType::VT_HORIZONTAL, power, speed); }
    void verticalVibreateRepeatedly(float power, float speed) {
        vibrate(VibrateType::VT_VERTICAL_REPEARTEDLY, power, speed);
    }

    // Plays the rows of a shake, one after the other.
    void SetShakeCameraData(int shakeID);
    void SetShakeDate();
    void UpdateNextShakeData();
    void UpdateShakeCamera();
    // Ends the shake.
    void ClearData();
    // False keeps the camera where it is until the shake has ended.
    bool CameraIsMove = true;

    Focus defaultFocus, currentFocus;
    // Added to the focus object's position, in world axes.
    Vector3 defaultLocal{0, 1, -0.5f};
    Vector3 currentPosition;
    // The angle is the pitch, positive looking down; the direction is the yaw.
    float currentDistance = 10, currentAngle = 35, currentDirection = 0;
    bool currentFollowFocus = true, currentFollowDirection = false;
    float currentOffsetDirection = 0;
    // The main player's set-up has run: whenever the focus is gone, the main player becomes it.
    bool SetBaseInfo = false;
    // A place for the scripts to keep the scene's sky.
    engine::Ref<engine::Material> CurrentSceneSkybox;

    // The view to which resetFocus leads.
    float DefaultDistance = 25, DefaultAngle = 30, DefaultDirection = -45;
    bool DefaultFollowFocus = true, DefaultFollowDirection = false;
    float DefaultOffsetDirection = 0;

    // Authored with the scene.
    engine::Curve CurveAngleUpdate, CurveCameraBackToPlayerUpdate;
    SlideMode positionSlideMode = SlideMode::SM_NONE, distanceSlideMode = SlideMode::SM_NONE,
              angleSlideMode = SlideMode::SM_NONE, directionSlideMode = SlideMode::SM_NONE;
    float defaultPositionSlideSpeed = 10, defaultDistanceSlideSpeed = 10, defaultAngleSlideSpeed = 10,
          defaultDirectionSlideSpeed = 10;
    // A slide that is as near as this has arrived.
    float minPostion = 0.001f, minDistance = 0.001f, minAngle = 0.001f, minDirection = 0.001f;
    Vector3 verticalShake{0, 1, 0}, horizontalShake{1, 0, 1};
    // For tuning: time, frequency and swing in the place of a shake's own.
    bool bOpenShake = false;
    Vector3 vecShakeParameter{1, 1, 1};
    // For tuning: one vibration in the next frame.
    bool testVibrate = false;
    VibrateType vibrateMode = VibrateType::VT_VERTICAL_ONCE;
    float vibratePower = 1;

    Vector3 mCurrentPosition;
    float mCurrentDistance = 0, mCurrentAngle = 0, mCurrentDirection = 0;

 private:
    // How one of distance, pitch and yaw is on its way.
    struct Slide {
        bool Interpolating = false, EvenPace = false;
        float Speed = 10;

        void Begin(float speed, float defaultSpeed, SlideMode mode, bool evenPace);
        void Step(float& shown, float wanted, float tolerance, float defaultSpeed, SlideMode mode);
    };

    void EndShake();
    void FollowFocus();
    void StepPosition();
    // True when the shown focus has arrived.
    bool SnapPosition();
    void StepDirection();
    void ShakeInPlace();

    struct Obstructed {
        float Distance, Wanted;
    };
    Obstructed m_Obstructed{-1, -1};

    SlidePositionType mIsSlidePosition = SlidePositionType::SPT_STAY;
    bool mIsEvenPaceSlidePosition = false;
    float mCurrentPositionSlideSpeed = 10;
    Slide m_DistanceSlide, m_AngleSlide, m_DirectionSlide;
    // A turn at an even pace: the whole of it, and the part that is done.
    float mNeedChangeDir = 0, mChangedDir = 0;

    int mHorizontalVibrateDirection = 1, mVerticalVibreateDirection = 1;
    bool mIsShakingNow = false;

    std::vector<std::shared_ptr<CshakeInfo>> m_list;
    size_t m_shakeIndex = 0;
    std::shared_ptr<CshakeInfo> m_currentShakeInfo;
    // Seconds: left of the row, since the last jitter, and between two jitters.
    float m_shakeTime = 0, m_frameTime = 0, m_everyTime = 0;
    float m_shakeDelta = 0.005f, m_currentShakeRangeExtent = 0;
    // Where a shake in place began; zero for none.
    Vector3 m_shakeCameraPos;

    Vector3 m_vecDefaultPos;
    std::shared_ptr<CMapManager> m_MapMng;
};
