#pragma once

#include <array>
#include <memory>
#include <optional>
#include <vector>

#include "engine/base/enum_names.h"
#include "engine/base/ordered_map.h"
#include "engine/input/input.h"
#include "engine/maths/curve.h"
#include "engine/physics/physics.h"
#include "scene/cameras/pinch.h"

class AgentPlayer;
class CameraController;
class CPlayerSettingManager;
class CTouchInputProvider;
struct CSceneCamera;
struct CShapeshiftingInfo;
namespace engine {
class Camera;
class Material;
class Renderer;
class Shader;
}  // namespace engine

// How the main camera follows the main player. It decides the pitch, yaw and distance of the rig: from the fingers,
// from the scene's default view, and from what stands in the way. The touch input owns it and runs its steps.
class CAlterCamera {
    template <class T>
    using Ref = engine::Ref<T>;
    using Vector2 = engine::Vector2;
    using Vector3 = engine::Vector3;

 public:
    // In Type2_5D no gesture changes the pitch.
    NAMED_ENUM(ECameraType, TypeNone, Type3D, Type2_5D);
    // TypeChangeModelLock: the player has a shape with a view of its own, and gestures and taps do nothing.
    NAMED_ENUM(LockType, TypeNone, TypeNormal, TypeChangeModelLock);
    using EMoveType = ::EMoveType;

    // Scenery that is see-through gets its look back.
    ~CAlterCamera();

    // The constants and the scene's view are taken the first time only.
    void InitBaseInfo(const Ref<CameraController>& camControl, const Ref<AgentPlayer>& mainPlayer,
                      const std::shared_ptr<CSceneCamera>& sceneCameraInfo);

    void SetCameraType(ECameraType type);
    ECameraType GetCameraType() const { return m_ECameraType; }
    bool Is3DCamera() const { return m_ECameraType == ECameraType::Type3D; }
    // Glides to the default view.
    void SetCameraDefaultAngle() { SetCameraDefaultProperty(m_ECameraType); }
    // Jumps to the default view.
    void SetDefaultCamera();
    // Starts the glide to the view of the type, or of the player's shape.
    void SetCameraDefaultProperty(ECameraType type);
    // Puts the rig on the view of the type or the shape at once.
    void SetShapeShiftCameraProperty(ECameraType type);

    // The turn behind the walking player.
    void SetCameraBackToPlayerStart();
    void SetCameraBackToPlayerEnd();
    bool IsRotationSccuess();

    // Every frame. True when the touches were a gesture of the camera, and so no tap.
    bool Update();
    // After the updates: keeps the view clear, then applies the frame's gestures if `bUpdate` says so.
    void CheckCameraClipPlane(bool bUpdate);
    bool IsFlyState() const;

    // False while somebody else drives the rig.
    bool WholeUpdateCamera = true;
    LockType m_lockType = LockType::TypeNone;
    // Seconds that the walk has counted towards the next turn.
    float CameraBackToPlayerUpdateLeaveTime = 0;

 private:
    struct CCameraBaseInfo {
        float CurrentDistance = 10, CurrentAngle = 35, CurrentDirection = 0;
    };
    struct CClipPlaneVertexes {
        Vector3 VecUpperLeft, VecUpperRight, VecLowerLeft, VecLowerRight;
    };
    // A renderer that is see-through for the time being.
    struct CAlphaObject {
        Ref<engine::Renderer> RenderCurrentObject;
        Ref<engine::Material> MatNew, MatOld;

        void RecoverAlphaObject() const;
    };

    // Views.
    void MeasureClipPlane();
    void ReadConstants();
    const CCameraBaseInfo* BaseInfoOf(ECameraType type) const;
    bool IsTransformed() const;
    std::shared_ptr<CShapeshiftingInfo> ShapeRow() const;
    void BeginTransition();
    void LockInShapeView(const CShapeshiftingInfo& shape);
    void SetEndDirection();
    bool UpdateAngle();
    float YawFromPlayer() const;
    float MeasureIncrementAngle();
    void UpdateCameraBackToPlayer();

    // Gestures.
    bool IsPinch(const CTouchInputProvider& input) const;
    bool UpdatePinch(CTouchInputProvider& input);
    void ZoomByWheel();
    void Zoom(EMoveType move);
    void SetCurrentCameraDistance();
    bool UpdateAngleChange(CTouchInputProvider& input, const engine::Touch& touch);
    void Drag(Vector2 way);
    bool EndDrag(CTouchInputProvider& input);
    bool SpringMove();
    void LateUpdate();

    // Obstacles between camera and player.
    void ComputerGroundMoveWhenMinAngle();
    bool IsUpdateCurrentDistance();
    void SetClipPlane(const Vector3& pos);
    bool IsSuccessCollider(const Vector3& vecStart, const Vector3& vecTarget, engine::RayHit& hitTempInfo);
    int ComputerRay();
    void ComputerRayScaleCameraDistance();
    void UpdatAlphaObject();
    void SetAlphaObject(const Ref<engine::SceneObject>& Temp);
    std::optional<CAlphaObject> MakeSeeThrough(engine::Renderer& renderer) const;
    void RecoverAlphaObject();

    Ref<CameraController> m_CameraController;
    Ref<AgentPlayer> m_MainPlayer;
    Ref<engine::Camera> m_MainCamera;
    std::shared_ptr<CPlayerSettingManager> m_PlayerSettingMng;
    ECameraType m_ECameraType = ECameraType::TypeNone;

    // From the constants table, once m_dataInit is set.
    bool m_dataInit = false;
    float m_fDistanceSpeed = 0.4f, m_fXSpeed = 250, m_fYSpeed = 120;
    float m_fDistanceMin = 3, m_fDistanceMax = 12;
    float m_fAngleMinLimitRotation = -15, m_fAngleMaxLimitRatation = 85;
    // In pixels; a finger that moves no farther taps.
    float m_fDistanceStatic = 1.5f;
    float m_fDistaceCameraYOffset = 0, m_fGroundMoveSpeed = 0;
    float m_fAngleDistanceSpeed = 8.5f, m_fAngleXSpeed = 120, m_fAngleYSpeed = 60;
    float m_fCameraBackToPlayerMoveSpeed = 90;
    float m_fCameraBackToPlayerUpdateAngle = 0, m_fCameraBackToPlayerForwardOffsetAngle = 0;
    float m_fCameraBackToPlayerCheckAngle = 0;
    CCameraBaseInfo m_CamBaseInfo3D, m_CamBaseInfo2_5D;

    // This frame's changes of distance, yaw and pitch.
    float m_fCurrentDistance = 0, m_fXEulerRotation = 0, m_fYEulerRotation = 0;

    // The glide to a default view. A view is (pitch, yaw, distance).
    bool m_bUpdateAngle = false;
    float m_fAngleMoveTime = 0.5f, m_fAngleUpdateTime = 0;
    engine::Curve m_CurveAngleUpdate;
    Vector3 m_vecStartAngle, m_vecEndAngle;

    bool m_bCameraBackToPlayerUpdate = false;
    float m_fCameraBackToPlayerStartDirtional = 0, m_fCameraBackToPlayerEndDirtional = 0;
    float m_fCameraBackToPlayerTotalTime = 0.5f, m_fCameraBackToPlayerUpdateTime = 0;

    float m_fScreenRatio = 1;
    // The next frame with two fingers only notes where they are.
    bool m_bCanelScale = true;
    Vector2 m_vecOldPosition1, m_vecOldPosition2;
    // Frames of zooming that the wheel has still to give; below 0 the camera goes out.
    float m_WheelFrames = 0;
    // Where the finger that turns the camera went down, and where it was last; nothing after a pinch.
    Vector2 m_vecStartPosition;
    std::optional<Vector2> m_vecCurrentPosition;
    // That finger has gone too far for a tap.
    bool m_IsDrag = false;
    // The turn that goes on after a drag.
    Vector2 m_vecChangeDelta;
    engine::Curve m_CurveChangeDeltaUpdate;
    float m_fChangeDeltaTotalTime = 0, m_fChangeDeltaCurrentTime = 0;

    // How much of the distance pulling down at the lowest pitch has taken.
    float m_fYEulerMoveDistance = 0;
    float m_fHalfPlaneHeight = 0, m_fHalfPlaneWidth = 0;
    CClipPlaneVertexes m_CurrentClipPlaneVertexes;
    // The distance to the nearest obstacle; -1 while the view is clear.
    float m_fClosestDistance = -1;
    // The speed of the way back out.
    float m_fColliderDistance = 0;
    std::array<engine::RayHit, 10> m_RayHits;

    int m_iUpdateTime = 0;
    Ref<engine::Shader> m_ShaderAlpha;
    engine::OrderedMap<Ref<engine::SceneObject>, std::vector<CAlphaObject>> m_DicNewAlphaObject;
    engine::OrderedMap<Ref<engine::SceneObject>, bool> m_DicHitObject;
};
