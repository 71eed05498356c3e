// The follow camera's views: the default one, the glide to it, and the turn behind the player.
#include "scene/cameras/alter_camera.h"

#include "actors/agent_player.h"
#include "core/ioo.h"
#include "engine/cameras/camera.h"
#include "engine/maths/interpolation.h"
#include "engine/rendering/shader.h"
#include "features/player_setting_manager.h"
#include "scene/cameras/angles.h"
#include "scene/cameras/camera_controller.h"
#include "scene/scene_tools.h"
#include "tables/find.h"
#include "tables/records/scene_camera.h"
#include "tables/records/shapeshifting_info.h"
#include "tables/records/table_define.h"
#include "ui/panel_manager.h"
#include "world/main_player_info.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

namespace {

// In seconds. A glide that would be shorter than the first time takes the second one.
constexpr float ShortestGlide = 0.1f, StretchedGlide = 0.5f;

// Without a speed the way takes no time.
float SecondsFor(float way, float speed) {
    // The sign of the way does not matter: -90 degrees at 120 a second take 0.75 seconds.
    return speed > 0 ? std::abs(way) / speed : 0;
}

float ShareOf(float elapsed, float duration) {
    // A duration of 0 counts as finished, which avoids the division and brings the movement to its
    // end in one step.
    return duration > 0 ? elapsed / duration : 1;
}

void PutOnView(CameraController& rig, float angle, float direction, float distance) {
    rig.setDistance(distance, 0);
    rig.setAngle(angle, 0);
    rig.setDirection(direction, 0.0f, false, false);
}

}  // namespace

void CAlterCamera::InitBaseInfo(const Ref<CameraController>& camControl, const Ref<AgentPlayer>& mainPlayer,
                                const std::shared_ptr<CSceneCamera>& sceneCameraInfo) {
    // Taken again on every call, unlike the constants and the scene's view, because the main
    // camera can be another one by then.
    MeasureClipPlane();
    m_CameraController = camControl;
    m_MainPlayer = mainPlayer;
    m_PlayerSettingMng = Ioo::User()->PlayerSettingManager;
    m_ShaderAlpha = engine::Shader::Find("Custom/Alpha");
    if (auto panels = Ioo::PanelManager()) m_fScreenRatio = panels->GetScreenRatio();

    // The exchange returns the old flag, so this block runs once. If there is no scene row at that
    // time, the view keeps the defaults of CCameraBaseInfo, and a row passed later is not read.
    if (!std::exchange(m_dataInit, true)) {
        ReadConstants();
        if (const auto& row = sceneCameraInfo) m_CamBaseInfo3D = {row->Distance, row->Angle, row->Direction};
        m_CamBaseInfo2_5D = m_CamBaseInfo3D;
    }
    if (!camControl) return;

    m_CurveAngleUpdate = camControl->CurveAngleUpdate;
    SetCameraType(ECameraType(int(m_PlayerSettingMng->CameraType)));
    // SetCameraType has just begun a glide from the rig's former view. The rig already stands on
    // the new one, so the glide is called off.
    m_bUpdateAngle = false;
}

void CAlterCamera::MeasureClipPlane() {
    m_MainCamera = engine::Camera::Main();
    // While a panel hides the world, the main camera is off and can only be had from the scene manager.
    if (auto scene = Ioo::SceneManager(); scene && !m_MainCamera) m_MainCamera = scene->GetMainCamera();
    // Without a camera the corners are cleared, but the half sizes keep their last values.
    m_CurrentClipPlaneVertexes = {};
    if (!m_MainCamera) return;
    float halfFieldOfView = m_MainCamera->FieldOfView * 0.5f * engine::DegreesToRadians;
    // Half the height of the near plane is its distance times the tangent of half the field of
    // view. Example: 0.3 and 60 degrees give 0.3 * tan(30°), about 0.173; with an aspect of 2 the
    // half width is about 0.346.
    m_fHalfPlaneHeight = m_MainCamera->Near * std::tan(halfFieldOfView);
    m_fHalfPlaneWidth = m_fHalfPlaneHeight * m_MainCamera->Aspect();
}

// Replaces the values that the header gives these fields.
void CAlterCamera::ReadConstants() {
    using Id = CTableDefine::EDefineContentID;
    auto read = [](int id) { return Constant<float>(id); };
    m_fDistanceSpeed = read(Id::TypeCameraTouchMoveSpeed);
    m_fXSpeed = read(Id::TypeCameraTouchRorationSpeedX);
    m_fYSpeed = read(Id::TypeCameraTouchRorationSpeedY);
    m_fDistanceMax = read(Id::TypeCameraHeightMax);
    m_fDistanceMin = read(Id::TypeCameraHeightMin);
    m_fAngleMaxLimitRatation = read(Id::TypeCameraYAngleMax);
    m_fAngleMinLimitRotation = read(Id::TypeCameraYAngleMin);
    m_fDistanceStatic = read(Id::TypeCameraMoveDistanceMin);
    m_fDistaceCameraYOffset = read(Id::TypeCameraYPositonOffset);
    m_fGroundMoveSpeed = read(Id::TypeCameraGroundMoveSpeeed);
    m_fAngleDistanceSpeed = read(Id::TypeCameraRecoverDistanceSpeed);
    // X and Y name the axes of the finger's way, not those of the view: SetEndDirection uses the X
    // speed for the yaw and the Y speed for the pitch.
    m_fAngleXSpeed = read(Id::TypeCameraRecoverAngleXSpeed);
    m_fAngleYSpeed = read(Id::TypeCameraRecoverAngleYSpeed);
    // This is the speed of the yaw in the turn behind the player, in degrees a second, whatever
    // the id's name says.
    m_fCameraBackToPlayerMoveSpeed = read(Id::TypeCameraAutoPathAngleYSpeed);
    m_fCameraBackToPlayerUpdateAngle = read(Id::TypeCameraToPlayerUpdateAngle);
    m_fCameraBackToPlayerForwardOffsetAngle = read(Id::TypeCameraToPlayerForwardOffsetAngle);
    m_fCameraBackToPlayerCheckAngle = read(Id::TypeCameraToPlayerCheckAngle);
}

// The type is stored first, because LockInShapeView may replace it with Type3D. The glide is begun
// before the rig is put on its view, since BeginTransition has to note where the rig stood until
// now.
void CAlterCamera::SetCameraType(ECameraType type) {
    m_ECameraType = type;
    SetCameraDefaultProperty(type);
    SetShapeShiftCameraProperty(type);
}

// The 2.5D view serves every type here; InitBaseInfo fills it as a copy of the 3D one.
void CAlterCamera::SetDefaultCamera() {
    if (!m_CameraController) return;
    m_CameraController->currentAngle = m_CamBaseInfo2_5D.CurrentAngle;
    m_CameraController->currentDirection = m_CamBaseInfo2_5D.CurrentDirection;
    m_CameraController->currentDistance = m_CamBaseInfo2_5D.CurrentDistance;
}

// Null for TypeNone, and the callers then leave the rig where it is.
const CAlterCamera::CCameraBaseInfo* CAlterCamera::BaseInfoOf(ECameraType type) const {
    if (type == ECameraType::Type3D) return &m_CamBaseInfo3D;
    return type == ECameraType::Type2_5D ? &m_CamBaseInfo2_5D : nullptr;
}

bool CAlterCamera::IsTransformed() const {
    return m_MainPlayer && m_MainPlayer->BaseAttribute()->IsChangeModelState();
}

std::shared_ptr<CShapeshiftingInfo> CAlterCamera::ShapeRow() const {
    if (!IsTransformed()) return nullptr;
    return Row<CShapeshiftingInfo>(m_MainPlayer->BaseAttribute()->ChangeID);
}

void CAlterCamera::SetCameraDefaultProperty(ECameraType type) {
    if (!m_CameraController) return;
    // Only a shape with isSelfView 1 locks the view. In all other cases the lock is released
    // below, which gives the gestures back once such a shape ends.
    if (auto shape = ShapeRow(); shape && shape->isSelfView == 1) return LockInShapeView(*shape);

    m_lockType = LockType::TypeNormal;
    const CCameraBaseInfo* view = BaseInfoOf(type);
    if (!view) return;
    if (!IsTransformed()) BeginTransition();
    // The end has to be in place before SetEndDirection, which corrects its yaw and takes the
    // duration from the way between start and end.
    m_vecEndAngle = {view->CurrentAngle, view->CurrentDirection, view->CurrentDistance};
    SetEndDirection();
}

void CAlterCamera::BeginTransition() {
    const CameraController& rig = *m_CameraController;
    m_bUpdateAngle = true;
    m_fAngleUpdateTime = 0;
    // A glide that is already running is restarted from the view it has reached, so the camera
    // does not jump.
    m_vecStartAngle = {rig.currentAngle, rig.currentDirection, rig.currentDistance};
}

void CAlterCamera::LockInShapeView(const CShapeshiftingInfo& shape) {
    BeginTransition();
    // Overrides the type that SetCameraType has stored, so GetCameraType reports Type3D while the
    // shape's view holds.
    m_ECameraType = ECameraType::Type3D;
    m_lockType = LockType::TypeChangeModelLock;
    m_vecEndAngle = {shape.cameraAngle, shape.cameraDirection, shape.cameraDistance};
    m_MainPlayer->Placement().SetLocalEulerAngles({0, shape.cameraDirection, 0});
    m_CameraController->SetDefaultPosition({0, shape.cameraDefaultPosY, 0});
    SetEndDirection();
}

void CAlterCamera::SetShapeShiftCameraProperty(ECameraType type) {
    if (!m_CameraController) return;
    CameraController& rig = *m_CameraController;
    if (auto shape = ShapeRow()) {
        PutOnView(rig, shape->cameraAngle, shape->cameraDirection, shape->cameraDistance);
        rig.SetShapeShiftPosition({0, shape->cameraDefaultPosY, 0});
    }
    // Asked separately and not as an else: a transformed player whose shape has no row must not be
    // put on the view of the type.
    if (IsTransformed()) return;

    m_lockType = LockType::TypeNormal;
    if (const CCameraBaseInfo* view = BaseInfoOf(type)) {
        PutOnView(rig, view->CurrentAngle, view->CurrentDirection, view->CurrentDistance);
        rig.SetDefaultPosition();
    }
}

// The yaw goes the shorter way, and the slowest of the three values decides how long the glide takes.
void CAlterCamera::SetEndDirection() {
    float yaw = m_CameraController->currentDirection;
    float turn = ShorterTurn(yaw, m_vecEndAngle.y);
    // The end may lie outside 0 to 360 so that the interpolation runs straight. Example: from yaw
    // 350 to 10 the turn is 20 and the end 370; with 10 as the end the camera would swing back
    // through 340 degrees.
    m_vecEndAngle.y = yaw + turn;
    Vector3 way = m_vecEndAngle - m_vecStartAngle;
    // Example: a turn of 60 at 120 a second and a pitch of 30 at 60 take 0.5 seconds each, a
    // distance of 8.5 at 8.5 takes 1, so the whole glide lasts 1 second.
    m_fAngleMoveTime = std::max({SecondsFor(turn, m_fAngleXSpeed), SecondsFor(way.x, m_fAngleYSpeed),
                                 SecondsFor(way.z, m_fAngleDistanceSpeed)});
    // Example: a turn of 6 degrees at 120 a second would be over in 0.05 seconds and gets 0.5
    // instead. So does a glide with no way at all.
    if (m_fAngleMoveTime < ShortestGlide) m_fAngleMoveTime = StretchedGlide;
}

bool CAlterCamera::UpdateAngle() {
    if (!m_bUpdateAngle) return false;
    m_fAngleUpdateTime += engine::App::Get().Clock.Delta();
    if (m_fAngleUpdateTime > m_fAngleMoveTime) {
        m_bUpdateAngle = false;
        // The last step is computed at exactly the full time, however long the frame was, so the
        // glide ends where the curve ends. That step still returns true.
        m_fAngleUpdateTime = m_fAngleMoveTime;
    }
    float share = m_CurveAngleUpdate.Evaluate(ShareOf(m_fAngleUpdateTime, m_fAngleMoveTime));
    // Unclamped, so a curve that rises above 1 can carry the view past its end: from 35 to 45, a
    // value of 1.1 gives 46.
    Vector3 view = engine::LerpUnclamped(m_vecStartAngle, m_vecEndAngle, share);
    m_CameraController->currentAngle = view.x;
    m_CameraController->currentDirection = view.y;
    m_CameraController->currentDistance = view.z;
    return true;
}

float CAlterCamera::YawFromPlayer() const {
    // The difference is not wrapped: a camera at 350 and a player at 10 give 340, not -20.
    // SetCameraBackToPlayerStart deals with such values.
    return m_CameraController->Placement().EulerAngles().y - m_MainPlayer->Placement().EulerAngles().y;
}

float CAlterCamera::MeasureIncrementAngle() {
    return std::abs(YawFromPlayer() + m_fCameraBackToPlayerForwardOffsetAngle);
}

void CAlterCamera::SetCameraBackToPlayerStart() {
    if (!m_CameraController || !m_MainPlayer) return;
    m_fCameraBackToPlayerUpdateTime = 0;
    float increment = MeasureIncrementAngle(), side = YawFromPlayer();
    float turn = side > 0 ? -increment : increment;
    // From half a turn on, the other way round is shorter. Example with an offset of 0: a side of
    // 90 turns by -90, a side of 300 by 360 - 300 = 60, and a side of -300 by 300 - 360 = -60.
    if (increment >= HalfTurn) turn = side >= 0 ? FullTurn - increment : increment - FullTurn;

    m_fCameraBackToPlayerStartDirtional = m_CameraController->currentDirection;
    m_fCameraBackToPlayerEndDirtional = m_fCameraBackToPlayerStartDirtional + turn;
    float way = std::abs(m_fCameraBackToPlayerStartDirtional - m_fCameraBackToPlayerEndDirtional);
    m_fCameraBackToPlayerTotalTime = SecondsFor(way, m_fCameraBackToPlayerMoveSpeed);
    // A turn smaller than the update angle is not worth starting, and one that was running stops
    // here too.
    m_bCameraBackToPlayerUpdate = way >= m_fCameraBackToPlayerUpdateAngle;
}

void CAlterCamera::SetCameraBackToPlayerEnd() {
    m_bCameraBackToPlayerUpdate = false;
    // The walk has to count its seconds from the start again before the next turn.
    CameraBackToPlayerUpdateLeaveTime = 0;
}

bool CAlterCamera::IsRotationSccuess() {
    // The comparison is strict, so with a check angle of 0 a turn is never ended early.
    return m_MainPlayer && m_CameraController && MeasureIncrementAngle() < m_fCameraBackToPlayerCheckAngle;
}

void CAlterCamera::UpdateCameraBackToPlayer() {
    // Comes before the check of the flag, so that a touch also resets the walk's count while no
    // turn is running.
    if (!CurrentTouches().empty()) return SetCameraBackToPlayerEnd();
    if (!m_bCameraBackToPlayerUpdate) return;

    m_fCameraBackToPlayerUpdateTime += engine::App::Get().Clock.Delta();
    if (m_fCameraBackToPlayerUpdateTime > m_fCameraBackToPlayerTotalTime) {
        m_bCameraBackToPlayerUpdate = false;
        m_fCameraBackToPlayerUpdateTime = m_fCameraBackToPlayerTotalTime;
    }
    float share = m_CurveAngleUpdate.Evaluate(ShareOf(m_fCameraBackToPlayerUpdateTime, m_fCameraBackToPlayerTotalTime));
    m_CameraController->currentDirection =
        engine::LerpUnclamped(m_fCameraBackToPlayerStartDirtional, m_fCameraBackToPlayerEndDirtional, share);
    // The end yaw was fixed when the turn began, but the player may have turned since. This
    // measures against the player's present yaw and can stop the turn before its time is up.
    if (IsRotationSccuess()) m_bCameraBackToPlayerUpdate = false;
}
