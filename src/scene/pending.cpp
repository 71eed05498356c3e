// Bodies that are still to be written.
#include "scene/cameras/camera_controller.h"
#include "scene/cameras/fashion_camera.h"
#include "scene/cameras/login_camera_controller.h"
#include "scene/cameras/move_camera_manager.h"
#include "scene/flights/spline_controller.h"
#include "scene/map_manager.h"
#include "scene/touch_input_provider.h"
#include "scene/ui_joystick.h"
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-parameter"
CMapManager::CMapManager() {}
CMapManager::~CMapManager() {}
engine::Routine CMapManager::SetSceneMovePoint(Ref<engine::Component>) {
    co_return;
}
bool CMapManager::IsCanPassCurrentPosition(int, int) const {
    return true;
}
bool CMapManager::IsCanPassCurrentPosition(const Vector3&) const {
    return true;
}
std::vector<engine::Vector3>& CMapManager::SetNewPosition(std::vector<Vector3>& corners) {
    return corners;
}
auto CAlterCamera::InitBaseInfo(const Ref<CameraController>& camControl, const Ref<AgentPlayer>& mainPlayer,
                                const std::shared_ptr<CSceneCamera>& sceneCameraInfo) -> void {}
auto CAlterCamera::SetCameraType(ECameraType type) -> void {}
auto CAlterCamera::SetDefaultCamera() -> void {}
auto CAlterCamera::SetCameraDefaultProperty(ECameraType type) -> void {}
auto CAlterCamera::SetShapeShiftCameraProperty(ECameraType type) -> void {}
auto CAlterCamera::SetCameraBackToPlayerStart() -> void {}
auto CAlterCamera::SetCameraBackToPlayerEnd() -> void {}
auto CAlterCamera::IsRotationSccuess() -> bool {
    return {};
}
auto CAlterCamera::Update() -> bool {
    return {};
}
auto CAlterCamera::CheckCameraClipPlane(bool bUpdate) -> void {}
auto CAlterCamera::IsFlyState() const -> bool {
    return {};
}
auto CameraController::Start() -> void {}
auto CameraController::OnDisable() -> void {}
auto CameraController::LateUpdate() -> void {}
auto CameraController::updateTransform() -> void {}
auto CameraController::setFocus(const Focus& target, bool follow, bool followDirection) -> void {}
auto CameraController::setFocusRightNow(const Focus& target, bool follow, bool followDirection) -> void {}
auto CameraController::resetFocus() -> void {}
auto CameraController::setFocusPosition(const Vector3& position, bool slide, float slideSpeed, bool isNeedEvenPace)
    -> void {}
auto CameraController::setDistance(float destDistance, bool slide, float slideSpeed, bool isNeedEvenPace) -> void {}
auto CameraController::setDistance(float destDistance, float time) -> void {}
auto CameraController::setAngle(float destAngle, bool slide, float slideSpeed, bool isNeedEvenPace) -> void {}
auto CameraController::setAngle(float destAngle, float time) -> void {}
auto CameraController::setDirection(float destDirection, bool slide, float slideSpeed, bool isNeedEvenPace,
                                    bool isClockwise) -> void {}
auto CameraController::setDirection(float destDirection, float time, bool isNeedEvenPace, bool isClockwise) -> void {}
auto CameraController::autoResetDir() -> void {}
auto CameraController::vibrate(VibrateType type, float power, float speed) -> void {}
auto CameraController::SetShakeCameraData(int shakeID) -> void {}
auto CameraController::SetShakeDate() -> void {}
auto CameraController::UpdateNextShakeData() -> void {}
auto CameraController::UpdateShakeCamera() -> void {}
auto CameraController::ClearData() -> void {}
auto CMoveCameraManager::SetSceneMoveType() -> void {}
auto CMoveCameraManager::SetMoveCameraData(int animationID, int moveType) -> void {}
auto CMoveCameraManager::OnAnimationComplete() -> void {}
auto CMoveCameraManager::OnSetCurrentAgentAndAnimation(const Ref<Agent>& mAgent, const std::string& animId,
                                                       uint8_t shakeID) -> void {}
auto CMoveCameraManager::SetBoosAnimationInfo(int animationID) -> void {}
auto CMoveCameraManager::OnPlaySpecialCameraAniamtion() -> void {}
auto CMoveCameraManager::OnBossAnimationPlayComplete() -> void {}
auto CMoveCameraManager::GetAnimationInfo() -> void {}
auto CMoveCameraManager::OnClearPlotComplete() -> void {}
auto CMoveCameraManager::OnPlayDoorComplete() -> void {}
auto CMoveCameraManager::OnPlayDoorShake() -> void {}
auto CMoveCameraManager::OnAnimationStart(int effectID) -> void {}
auto CMoveCameraManager::OnCreateEffectComplete(const engine::Value& param, uint32_t key, const Ref<SceneObject>& obj)
    -> bool {
    return {};
}
auto CMoveCameraManager::OnPlayerAnimation_3() -> void {}
auto CMoveCameraManager::OnEffectPlayComplete() -> void {}
auto CMoveCameraManager::CurrentMainCamera() -> Ref<SceneObject> {
    return {};
}
auto CMoveCameraManager::CurrentCameraContrller() -> Ref<CameraController> {
    return {};
}
auto CMoveCameraManager::CameraAnimator() -> Ref<engine::StateMachine> {
    return {};
}
auto CMoveCameraManager::CurrentUICamera() const -> Ref<SceneObject> {
    return {};
}
auto CMoveCameraManager::Current3DSceneCamera() const -> Ref<SceneObject> {
    return {};
}
auto CMoveCameraManager::GetRootUIHUDObj() const -> Ref<SceneObject> {
    return {};
}
auto CMoveCameraManager::GetAgentPlayer() const -> Ref<AgentPlayer> {
    return {};
}
auto CMoveCameraManager::GetDungeonManager() const -> std::shared_ptr<CDungeonManager> {
    return {};
}
auto PinchCamera::Update() -> void {}
auto PinchCamera::IsEnlarge(Vector2 oP1, Vector2 oP2, Vector2 nP1, Vector2 nP2) const -> EMoveType {
    return {};
}
auto CFashionCamera::LateUpdate() -> void {}
auto LoginCameraController::LateUpdate() -> void {}
auto LoginCameraController::SetCompShow() -> void {}
auto CTouchInputProvider::Init(const Ref<AgentPlayer>& SelfPlayer, const std::shared_ptr<CSceneCamera>& info) -> void {}
auto CTouchInputProvider::Start() -> void {}
auto CTouchInputProvider::Update() -> void {}
auto CTouchInputProvider::LateUpdate() -> void {}
auto CTouchInputProvider::OnDestroy() -> void {}
auto CTouchInputProvider::MainCamera() -> Ref<engine::Camera> {
    return {};
}
auto CTouchInputProvider::IsTouchScale() const -> bool {
    return {};
}
auto CTouchInputProvider::IsUpdateAngle() -> bool {
    return {};
}
auto CTouchInputProvider::SetTouchEndState(int Index) -> void {}
auto CTouchInputProvider::ReleaseLiftedFingers() -> void {}
auto CTouchInputProvider::IsClickUI() -> bool {
    return {};
}
auto CTouchInputProvider::IsClickUI(const engine::Vector3& pos) -> bool {
    return {};
}
auto CTouchInputProvider::IsClickCancelSkillReleaseUI(const engine::Vector3& pos, const Ref<SceneObject>& ObjectBtn)
    -> Ref<SceneObject> {
    return {};
}
auto CTouchInputProvider::GetMainCameraRaycastHits(const engine::Ray& ray) -> int {
    return {};
}
auto CTouchInputProvider::OnMouseClick(const Ref<SceneObject>& go) -> void {}
auto CTouchInputProvider::OnMouseClickEvent(const std::vector<Ref<SceneObject>>& agentGos) -> void {}
auto CTouchInputProvider::OnSelectAgent(const std::shared_ptr<engine::LuaTable>& obj) -> void {}
auto CTouchInputProvider::InitTargetEffect() -> void {}
auto CTouchInputProvider::OnAddSelectTargetEffect(const engine::Value& pParamObj, uint32_t iKey,
                                                  const Ref<SceneObject>& pObj) -> bool {
    return {};
}
auto CUIJoystick::Instance() -> Ref<CUIJoystick> {
    return {};
}
auto CUIJoystick::IsSteering() -> bool {
    return {};
}
auto CUIJoystick::Start() -> void {}
auto CUIJoystick::GetMovementDir() const -> Vector3 {
    return {};
}
auto CUIJoystick::AgentPlayer() -> Ref<::AgentPlayer> {
    return {};
}
auto CUIJoystick::PressJoystick(const Ref<engine::SceneObject>& go, bool state) -> void {}
auto CUIJoystick::DragJoystick(const Ref<engine::SceneObject>& go, engine::Vector2 delta) -> void {}
auto CUIJoystick::CloseJoystick() -> void {}
auto SplineInterpolator::Start() -> void {}
auto SplineInterpolator::Update() -> void {}
auto SplineInterpolator::Reset() -> void {}
auto SplineInterpolator::AddPoint(const Vector3& pos, const engine::Quaternion& quat, float timeInSeconds,
                                  engine::Vector2 easeInOut) -> void {}
auto SplineInterpolator::SetExplicitMode() -> void {}
auto SplineInterpolator::SetAutoCloseMode(float joiningPointTime) -> void {}
auto SplineInterpolator::StartInterpolation(const OnEndCallback& endCallback, bool bRotations, eWrapMode mode) -> void {
}
auto SplineInterpolator::SetCurrentState(float time, int pathIndex) -> void {}
auto SplineInterpolator::GetHermiteInternal(int idxFirstPoint, float t) const -> Vector3 {
    return {};
}
auto SplineInterpolator::GetHermiteAtTime(float timeParam) const -> Vector3 {
    return {};
}
auto SplineInterpolator::GetSquad(int idxFirstPoint, float t) const -> engine::Quaternion {
    return {};
}
auto SplineInterpolator::GetValue(float value) -> float {
    return {};
}
auto SplineInterpolator::UdpateCameraMove(float fDirection) -> void {}
auto SplineController::Awake() -> void {}
auto SplineController::TakeLine(const FlightSettings& line, const Ref<Agent>& flier) -> void {}
auto SplineController::SetSplineInterp() -> void {}
auto SplineController::SetSplineInterp(float startTime) -> void {}
auto SplineController::SetTransforms() -> float {
    return {};
}
auto SplineController::FollowSpline() -> void {}
auto SplineController::SetupSplineInterpolator(SplineInterpolator& interp) -> void {}
auto SplineController::Clear() -> void {}
auto SplineController::DisableTransforms() -> void {}
auto SplineController::SetStartAngle(const Rig& controller, const Ref<engine::Transform>& player, int Index) -> void {}
auto SplineController::UpdateCameraController(const Rig& controller, const Ref<engine::Transform>& player, float time,
                                              int Index) -> void {}
auto SplineController::OnUpdateCameraController(const Rig& controller, const Ref<engine::Transform>& player, float time,
                                                int Index) -> void {}
auto SplineController::MoveEnd(const Rig& camera) -> void {}
auto SplineController::CurrentMainCamera() -> Ref<engine::SceneObject> {
    return {};
}
auto SplineController::Camera2D() -> Ref<engine::Camera> {
    return {};
}
auto SplineController::Camera3D() -> Ref<engine::Camera> {
    return {};
}
auto SplineController::CurrentUICamera() -> Ref<engine::EventCamera> {
    return {};
}
auto SplineController::SkillMng() const -> std::shared_ptr<SkillManager> {
    return {};
}
auto CMapManager::ClearData() -> void {}
auto CMapManager::AgentMain() -> Ref<AgentPlayer> {
    return {};
}
auto CMapManager::ReadZone(engine::Rect rect, float gridSize) -> engine::Routine {
    return {};
}
auto CMapManager::IsArrayIndex(int nX, int nY) const -> bool {
    return {};
}
auto CMapManager::IsCurrentPositionMove(const Vector3& position, Vector3& target) const -> bool {
    return {};
}
auto CMapManager::SetReflectSceneID() -> void {}
auto CMapManager::IsReflectScene() const -> bool {
    return {};
}
auto CMapManager::SetReflectLayer(const Ref<SceneObject>& current, int iLayer) const -> void {}
auto CMapManager::SetNPCMove() -> void {}
auto CMapManager::SetAutoPathStopDistance() -> void {}
auto CMapManager::SetMapIcon(const std::string& strMapResourePath, const std::string& strMaskPath,
                             const Ref<SceneObject>& objectMapParent, const Ref<SceneObject>& objectMapIcon,
                             const engine::Callback<>& OverEvent) -> void {}
auto CMapManager::SetIconInfo(const Ref<engine::Object>& loaded, const std::shared_ptr<CHandleParam>& param) -> void {}
auto CMapManager::SetMatrialInfo(const Ref<engine::Object>& loaded, const engine::Value& material) -> void {}
auto CMapManager::SetSkyBox(const std::string& strMapResourePath) -> void {}
auto CMapManager::SetDefaultSkyBox() -> void {}
auto CMapManager::SetMateral(const Ref<engine::Object>& loaded, const std::shared_ptr<CHandleParam>& param) -> void {}
void SplineController::Abort() {}
#pragma GCC diagnostic pop
