// How the follow camera keeps the player in view: it comes in before ground and walls, and looks through scenery.
#include <limits>

#include "actors/agent_player.h"
#include "behaviour/planner/world_state.h"
#include "core/logger.h"
#include "engine/cameras/camera.h"
#include "engine/maths/interpolation.h"
#include "engine/rendering/renderer.h"
#include "engine/rendering/texture.h"
#include "scene/cameras/alter_camera.h"
#include "scene/cameras/camera_controller.h"
#include "scene/scene_tools.h"

namespace {

constexpr float ViewIsClear = -1;
constexpr float WayOutSeconds = 0.1f;
constexpr float FarthestObstacle = 100;
constexpr int FramesBetweenSeeThrough = 20;
// Degrees by which a zoom that terrain prevents lifts the camera instead.
constexpr float LiftOverTerrain = 5;

bool StopsCamera(const engine::SceneObject& object) {
    const auto& layers = CLayerMaskConst::Get();
    return object.Layer() == layers.terrainLayer || object.Layer() == layers.navMeshLayer ||
           object.Tag == "SceneOcclusion";
}

bool MayTurnSeeThrough(const engine::SceneObject& object) {
    const auto& layers = CLayerMaskConst::Get();
    int layer = object.Layer();
    return layer == layers.sceneOcclusionLayer || layer == layers.sceneThingLayer || layer == layers.sceneFarLayer;
}

}  // namespace

void CAlterCamera::CheckCameraClipPlane(bool bUpdate) {
    if (!m_CameraController || !m_MainPlayer || !m_MainCamera || !WholeUpdateCamera) return;
    ComputerGroundMoveWhenMinAngle();

    float distance = m_CameraController->currentDistance, wanted = m_CameraController->WantedDistance();
    if (IsUpdateCurrentDistance()) {
        if (wanted > distance && !m_bUpdateAngle) {
            distance = engine::SmoothDamp(distance, wanted, m_fColliderDistance, WayOutSeconds,
                                          std::numeric_limits<float>::infinity(), engine::App::Get().Clock.Delta());
            m_CameraController->KeepDistance(distance, wanted);
        }
    } else if (std::abs(distance - m_fClosestDistance) > 0.001f) {
        m_fClosestDistance -= m_MainCamera->Near;
        m_CameraController->KeepDistance(Limited(m_fClosestDistance, m_fDistanceMin, m_fDistanceMax), wanted);
        m_fCurrentDistance = 0;
    }
    if (bUpdate) LateUpdate();
}

// Pulling down at the lowest pitch brings the camera nearer instead; lifting it gives that distance back.
void CAlterCamera::ComputerGroundMoveWhenMinAngle() {
    float speed = std::abs(m_fGroundMoveSpeed), owed = std::abs(m_fYEulerMoveDistance);
    if (m_fYEulerRotation > 0 && owed > 0.1f) {
        m_fCurrentDistance = owed > speed ? m_fGroundMoveSpeed : owed;
        m_fYEulerMoveDistance = owed > speed ? m_fYEulerMoveDistance - speed : 0;
        SetCurrentCameraDistance();
    }

    const CameraController& rig = *m_CameraController;
    bool pulledBelowLimit = m_fYEulerRotation < 0 && rig.currentAngle <= m_fAngleMinLimitRotation;
    if (!pulledBelowLimit || rig.currentDistance <= m_fDistanceMin || IsFlyState()) return;
    float step = std::min(rig.currentDistance - m_fDistanceMin, speed);
    m_fCurrentDistance = -step;
    m_fYEulerMoveDistance += step;
    SetCurrentCameraDistance();
}

bool CAlterCamera::IsFlyState() const {
    return m_MainPlayer && m_MainPlayer->WorldState->GetBool(PropKey::Fly);
}

// Five rays go from the focus to where the camera wants to be: to its centre, and to the corners of its near plane.
bool CAlterCamera::IsUpdateCurrentDistance() {
    const engine::Transform& view = m_MainCamera->Placement();
    Vector3 start = m_MainPlayer->Position() + m_CameraController->defaultLocal;
    Vector3 target = start - view.Forward() * m_CameraController->WantedDistance();
    m_fClosestDistance = ViewIsClear;
    SetClipPlane(target);

    engine::RayHit hit;
    if (IsSuccessCollider(start, target, hit)) m_fClosestDistance = hit.Distance - m_MainCamera->Near;

    Vector3 right = view.Right() * m_fHalfPlaneWidth, up = view.Up() * m_fHalfPlaneHeight;
    const CClipPlaneVertexes& plane = m_CurrentClipPlaneVertexes;
    const std::pair<Vector3, Vector3> corners[] = {{start - right + up, plane.VecUpperLeft},
                                                   {start + right + up, plane.VecUpperRight},
                                                   {start - right - up, plane.VecLowerLeft},
                                                   {start + right - up, plane.VecLowerRight}};
    for (const auto& [from, to] : corners) {
        if (!IsSuccessCollider(from, to, hit)) continue;
        if (hit.Distance < m_fClosestDistance || m_fClosestDistance == ViewIsClear) m_fClosestDistance = hit.Distance;
    }
    return m_fClosestDistance <= ViewIsClear;
}

void CAlterCamera::SetClipPlane(const Vector3& pos) {
    const engine::Transform& view = m_MainCamera->Placement();
    Vector3 right = view.Right() * m_fHalfPlaneWidth, up = view.Up() * m_fHalfPlaneHeight;
    Vector3 ahead = view.Forward() * m_MainCamera->Near;
    m_CurrentClipPlaneVertexes = {pos - right + up + ahead, pos + right + up + ahead, pos - right - up + ahead,
                                  pos + right - up + ahead};
}

bool CAlterCamera::IsSuccessCollider(const Vector3& vecStart, const Vector3& vecTarget, engine::RayHit& hitTempInfo) {
    Vector3 way = vecTarget - vecStart, direction = way.Normalized();
    int count = engine::Single<engine::Physics>().RaycastAll({vecStart, direction}, m_RayHits, way.Length());
    float nearest = FarthestObstacle;
    for (const engine::RayHit& hit : std::span(m_RayHits).first(size_t(count))) {
        if (!hit.Collider || !StopsCamera(hit.Collider->Host()) || hit.Distance >= nearest) continue;
        // A hit at the ray's very start has no direction.
        if (Dot((hit.Point - vecStart).Normalized(), direction) <= 0.9f) continue;
        nearest = hit.Distance;
        hitTempInfo = hit;
    }
    return nearest < FarthestObstacle;
}

int CAlterCamera::ComputerRay() {
    if (!m_MainPlayer || !m_CameraController) return 0;
    Vector3 feet = m_MainPlayer->Position();
    Vector3 way = m_CameraController->Placement().Position() - Vector3::Up * m_fDistaceCameraYOffset - feet;
    engine::Ray ray{feet + Vector3::Up * 0.5f, way.Normalized()};
    return engine::Single<engine::Physics>().RaycastAll(ray, m_RayHits, way.Length());
}

void CAlterCamera::ComputerRayScaleCameraDistance() {
    m_fYEulerMoveDistance = 0;
    for (const engine::RayHit& hit : std::span(m_RayHits).first(size_t(ComputerRay()))) {
        if (!hit.Collider || hit.Collider->Host().Layer() != CLayerMaskConst::Get().terrainLayer) continue;
        m_fCurrentDistance = 0;
        m_fYEulerRotation = LiftOverTerrain;
    }
}

void CAlterCamera::UpdatAlphaObject() {
    if (++m_iUpdateTime < FramesBetweenSeeThrough) return;
    m_iUpdateTime = 0;

    m_DicHitObject.Clear();
    for (const engine::RayHit& hit : std::span(m_RayHits).first(size_t(ComputerRay()))) {
        if (!hit.Collider) continue;
        m_DicHitObject.Set(hit.Object(), true);
        SetAlphaObject(hit.Object());
    }
    RecoverAlphaObject();
}

void CAlterCamera::SetAlphaObject(const Ref<engine::SceneObject>& Temp) {
    if (!Temp || !MayTurnSeeThrough(*Temp) || m_DicNewAlphaObject.Contains(Temp)) return;
    std::vector<CAlphaObject> changed;
    for (const auto& renderer : Temp->GetAllInChildren<engine::Renderer>()) {
        if (auto entry = MakeSeeThrough(*renderer)) changed.push_back(*entry);
    }
    m_DicNewAlphaObject.Set(Temp, std::move(changed));
}

std::optional<CAlterCamera::CAlphaObject> CAlterCamera::MakeSeeThrough(engine::Renderer& renderer) const {
    Ref<engine::Material> shared = renderer.SharedMaterial();
    if (!shared) {
        Logger::LogError("SetAlphaObject:::renderTemp.gameObject:::" + renderer.Host().Describe() +
                         ":::sharedMaterial is null:::");
        return {};
    }
    if (!m_ShaderAlpha) {
        Logger::LogError("SetAlphaObject:::m_ShaderAlpha (Custom/Alpha) is null:::");
        return {};
    }
    // A renderer below two occluders is see-through already. The first occluder knows its true material, and gives that
    // back.
    if (shared->ShaderName() == m_ShaderAlpha->Name && shared->Owner == &renderer) return {};

    CAlphaObject entry{&renderer, new engine::Material(m_ShaderAlpha), new engine::Material(shared)};
    entry.MatNew->Owner = entry.MatOld->Owner = &renderer;
    entry.MatNew->SetTexture("_MainTex", shared->GetTexture("_MainTex"));
    renderer.SetMaterial(entry.MatNew);
    return entry;
}

void CAlterCamera::RecoverAlphaObject() {
    for (const auto& object : m_DicNewAlphaObject.Keys()) {
        if (m_DicHitObject.Contains(object)) continue;
        for (const CAlphaObject& entry : *m_DicNewAlphaObject.TryGet(object)) entry.RecoverAlphaObject();
        m_DicNewAlphaObject.Remove(object);
    }
}

void CAlterCamera::CAlphaObject::RecoverAlphaObject() const {
    if (RenderCurrentObject)
        RenderCurrentObject->SetMaterial(MatOld);
    else
        engine::Destroy(MatOld);
    engine::Destroy(MatNew);
}

CAlterCamera::~CAlterCamera() {
    if (!engine::App::Exists() || engine::App::Quitting()) return;
    m_DicHitObject.Clear();
    RecoverAlphaObject();
}
