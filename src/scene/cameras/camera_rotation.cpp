#include "scene/cameras/camera_rotation.h"

#include "actors/agent_player.h"
#include "core/ioo.h"
#include "engine/log/log.h"
#include "engine/maths/interpolation.h"
#include "scene/cameras/angles.h"
#include "scene/cameras/camera_controller.h"
#include "scene/scene_tools.h"
#include "scene/touch_input_provider.h"
#include "world/scene_manager.h"

void CCameraRotation::Start() {
    auto scene = Ioo::SceneManager();
    if (!scene || !m_bUnlock) return;
    EMapType type = scene->SceneType;
    if (type == EMapType::MAP_TYPE_FUBEN || type == EMapType::MAP_TYPE_DANGER || type == EMapType::MAP_TYPE_GUILD)
        engine::Destroy(this);
}

void CCameraRotation::OnEnable() {
    if (!m_MainCameraController) engine::LogError("main  CameraController is null");
    DepthVolume::OnEnable();
}

void CCameraRotation::OnDisable() {
    // No exit will be told.
    if (m_CurrentMainPlayer.Identity() != 0) LetGo();
}

void CCameraRotation::Update() {
    // A change of shape destroys the player's body, and no exit is told. His new body may not count as a player's.
    bool isGone = m_CurrentMainPlayer.Identity() != 0 && !m_CurrentMainPlayer;
    if (isGone) LetGo();
}

void CCameraRotation::LetGo() {
    m_CurrentMainPlayer = nullptr;
    SetState(Ioo::MainPlayer(), true);
}

bool CCameraRotation::IsUpdateCamere(const Player& player) const {
    using Type = CAlterCamera::ECameraType;
    if (m_ECameraType != Type::Type3D && m_ECameraType != Type::Type2_5D) return true;
    auto camera = FollowCameraOf(player);
    return camera && camera->GetCameraType() == m_ECameraType;
}

void CCameraRotation::SetState(const Player& player, bool bState) const {
    if (auto camera = FollowCameraOf(player)) camera->WholeUpdateCamera = bState;
}

void CCameraRotation::SetCameraUpdateState(const engine::Collider& Other, bool bState) const {
    if (Other.Host().Tag != "Player" || !m_ObjectMainPlayer) return;
    if (&Other.Host() == &m_ObjectMainPlayer->Host()) SetState(m_ObjectMainPlayer, bState);
}

void CCameraRotation::OnTriggerEnter(engine::Collider& other) {
    if (other.Host().Tag != "Player") return;
    m_ObjectMainPlayer = Ioo::MainPlayer();
    Player player = MainPlayerOf(other);
    if (!player || !IsUpdateCamere(player)) return;
    // The body is inside already. One that went back to its pool in here has never left, but then the player's new body
    // takes its place.
    if (m_CurrentMainPlayer == &other.Placement()) return;

    if (m_bRandomValue && m_MainCameraController) StartFromRig();
    m_CurrentMainPlayer = &other.Placement();
    SetState(player, false);
}

void CCameraRotation::StartFromRig() {
    SetStartAngle();
    m_vecCameraAngle.x = m_MainCameraController->currentAngle;
    m_vecCameraDistance.x = m_MainCameraController->currentDistance;
    m_vecCameraPosStart = m_MainCameraController->GetDefaultPosition();
}

void CCameraRotation::SetStartAngle() {
    float end = m_vecCameraDirection.y;
    m_vecCameraDirection.x = end + ShorterTurn(end, m_MainCameraController->currentDirection);
}

void CCameraRotation::OnTriggerStay(engine::Collider& other) {
    if (!IsPlayerInside() || !m_MainCameraController || !IsUpdateCamere(m_ObjectMainPlayer)) return;
    CameraController& rig = *m_MainCameraController;
    float depth = PlayerDepth();
    auto blend = [depth](engine::Vector2 range, const engine::Curve& curve) {
        return engine::LerpUnclamped(range.x, range.y, curve.Evaluate(depth));
    };
    if (m_bCameraDirection) rig.currentDirection = blend(m_vecCameraDirection, m_AnimationCurveCameraDirection);
    if (m_bCameraAngle) rig.currentAngle = blend(m_vecCameraAngle, m_AnimationCurveCameraAngle);
    if (m_bCameraDistance) rig.currentDistance = blend(m_vecCameraDistance, m_AnimationCurveCameraDistance);
    if (m_bCameraPos) {
        float share = m_AnimationCurveCameraPos.Evaluate(depth);
        rig.SetDefaultPosition(engine::LerpUnclamped(m_vecCameraPosStart, m_vecCameraPosEnd, share));
    }
    SetCameraUpdateState(other, false);
}

void CCameraRotation::OnTriggerExit(engine::Collider& other) {
    if (MainPlayerOf(other)) LetGo();
}
