/*
 * Runs flights along a line of markers and takes the controls from the main player meanwhile.
 * TakeLine() copies the settings and notes the start, SetSplineInterp() binds an interpolator, and
 * FollowSpline() checks the speeds, fills the interpolator and starts it, in that order. The
 * interpolator calls back for the angles of the current point, for MoveEnd() at the end and for
 * Abort() on an interruption. m_HoldsControls makes sure that what TakeControls() took is given
 * back once, and m_Began tells how far along a resumed flight has to be.
 */
#include "scene/flights/spline_controller.h"

#include "actors/agent_player.h"
#include "combat/skills/skill_manager.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "engine/base/format.h"
#include "engine/rendering/render_settings.h"
#include "engine/widgets/touch_events.h"
#include "net/network_manager.h"
#include "scene/cameras/alter_camera.h"
#include "scene/cameras/shown_cameras.h"
#include "scene/scene_tools.h"
#include "scene/ui_joystick.h"
#include "ui/3d_scene_ui_manager.h"
#include "ui/panel_manager.h"
#include "world/main_player_info.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

namespace {

// A camera of this depth draws before the main one, which then paints over it.
constexpr float HiddenCameraDepth = -100;
constexpr engine::Vector2 NoEasing{0, 1};
constexpr int PreviewPieces = 100;

void SetFogRange(float start, float end) {
    auto& settings = engine::Single<engine::RenderSettings>();
    settings.FogStart = start;
    settings.FogEnd = end;
}

}  // namespace

void SplineController::Awake() {
    Camera2D();
    const auto& settings = engine::Single<engine::RenderSettings>();
    // RestoreView() goes back to the fog found here, not to the fog at the start of a flight.
    m_fogStartDistanceInScene = settings.FogStart;
    m_fogEndDistanceInScene = settings.FogEnd;
}

engine::Ref<engine::SceneObject> SplineController::CurrentMainCamera() {
    auto scene = Ioo::SceneManager();
    if (!m_CurrentMainCamera && scene && scene->GetMainCamera()) m_CurrentMainCamera = &scene->GetMainCamera()->Host();
    return m_CurrentMainCamera;
}

engine::Ref<engine::Camera> SplineController::Camera2D() {
    if (auto panels = Ioo::PanelManager(); panels && !m_2DCamera) m_2DCamera = panels->Get2DCamera();
    return m_2DCamera;
}

engine::Ref<engine::Camera> SplineController::Camera3D() {
    auto panels = Ioo::PanelManager();
    if (!m_3DCamera && panels && panels->M_3dSceneUIManager) m_3DCamera = panels->M_3dSceneUIManager->Camera3D;
    return m_3DCamera;
}

engine::Ref<engine::EventCamera> SplineController::CurrentUICamera() {
    if (auto camera = Camera2D(); camera && !m_CurrentUICamera)
        m_CurrentUICamera = camera->Host().Get<engine::EventCamera>();
    return m_CurrentUICamera;
}

std::shared_ptr<SkillManager> SplineController::SkillMng() const {
    auto player = Ioo::MainPlayer();
    return player ? player->SkillMng : nullptr;
}

bool SplineController::IsMainPlayersFlight() const {
    auto user = Ioo::User();
    return m_AgentPlayer && user && m_AgentPlayer->BaseAttribute()->CRID == user->RoleAttribute->CRID;
}

void SplineController::TakeLine(const FlightSettings& line, const Ref<Agent>& flier) {
    if (line.SplineRoot) line.SplineRoot->SetActive(true);
    // Copies just the settings part of this object. The point list is a shared pointer, so the
    // flight works on the door's own points and not on copies.
    static_cast<FlightSettings&>(*this) = line;
    m_AgentPlayer = flier;
    m_Began = engine::App::Get().Clock.Now();
}

void SplineController::Bind(const Ref<SplineInterpolator>& interpolator) {
    mSplineInterp = interpolator;
    IsStart = true;
    StartTime = 0;
    interpolator->SetEnabled(true);
    interpolator->Interrupted = {this, &SplineController::Abort};
    if (!m_ListMovePathPoint->empty()) EndTransform = m_ListMovePathPoint->back().TransformMovePoint;
    if (HideOnExecute) DisableTransforms();
}

void SplineController::SetSplineInterp() {
    auto interpolator = Host().Get<SplineInterpolator>();
    if (!interpolator) return;
    Bind(interpolator);
    interpolator->UpdateCameraController = {this, &SplineController::UpdateCameraController};
    interpolator->SetStartAngle = {this, &SplineController::SetStartAngle};
    interpolator->CameraAutoPlayerMove = CameraAutoPlayerMove;
}

void SplineController::SetSplineInterp(float startTime) {
    // Moves the start back for a flight already under way: at clock 100 with 12 seconds flown,
    // m_Began becomes 88 and Elapsed() gives 12 at once. SecondsLeft() relies on this below, even
    // where there is no interpolator.
    m_Began -= startTime;
    auto interpolator = m_AgentPlayer ? m_AgentPlayer->Host().Get<SplineInterpolator>() : nullptr;
    if (!interpolator) {
        // The player's last shape, which can't fly, waits for the next one to take the flight over.
        IsStart = true;
        MoveDuration = SecondsLeft();
        return;
    }
    // FollowSpline() starts nothing on an interpolator that is not reset. Bind() has to come
    // before Resume(), which uses mSplineInterp and turns IsStart off again.
    interpolator->Reset();
    Bind(interpolator);
    interpolator->CurAgent = m_AgentPlayer;
    if (startTime > 0) Resume(startTime);
    interpolator->UpdateCameraController = {this, &SplineController::OnUpdateCameraController};
    if (IsMainPlayersFlight()) return;
    // The pooled object may have been the main player's, whose flights steer the camera. This one must not.
    interpolator->SetStartAngle = nullptr;
    interpolator->CameraAutoPlayerMove = false;
    // A landing still due from an earlier flight would cut this one short.
    CancelCalls(&SplineController::LandUnseen);
    CallAfter(&SplineController::LandUnseen, SecondsLeft());
}

// Adds up the stretches between the points, without the way back to the first, and takes off the
// time flown. 10 units at speed 5 and 30 at speed 10 make 2 + 3 = 5 seconds, of which 3.5 are left
// after 1.5. The result is negative once the flight is overdue.
float SplineController::SecondsLeft() const {
    const auto& path = *m_ListMovePathPoint;
    float length = 0;
    for (size_t i = 0; i + 1 < path.size(); ++i) length += path[i].GetCurrentLastTime(path[i + 1].TransformMovePoint);
    return length - Elapsed();
}

void SplineController::LandUnseen() {
    if (m_AgentPlayer && !m_AgentPlayer->Host().ActiveInTree()) Land();
}

void SplineController::Land() {
    auto flier = m_AgentPlayer;
    const auto& path = *m_ListMovePathPoint;
    // EndFlight() stands first in the condition, so it runs for an empty path too.
    if (flier->EndFlight() && !path.empty())
        flier->PutAt(flier->GetAgentPos(path.back().TransformMovePoint->Position()));
}

void SplineController::Resume(float startTime) {
    IsStart = false;
    const auto& path = *m_ListMovePathPoint;
    float segmentEnd = 0;
    for (size_t i = 0; i + 1 < path.size(); ++i) {
        segmentEnd += path[i].GetCurrentLastTime(path[i + 1].TransformMovePoint);
        // A flight that should be over by now is at its end.
        bool isLast = i + 2 == path.size();
        // With stretches ending at 2, 5 and 9 seconds, a start time of 6 picks index 2 and stays
        // 6, while 20 picks index 2 as well but is cut to 9. A time right on a border, such as 5,
        // belongs to the stretch that ends there.
        if (startTime > segmentEnd && !isLast) continue;
        StartTime = std::min(startTime, segmentEnd);
        return mSplineInterp->SetCurrentState(StartTime, int(i));
    }
}

void SplineController::DisableTransforms() {
    if (SplineRoot) SplineRoot->SetActive(false);
}

float SplineController::SetTransforms() {
    if (m_bAutoStart) FollowSpline();
    return MoveDuration;
}

void SplineController::FollowSpline() {
    if (m_ListMovePathPoint->empty() || !mSplineInterp || !mSplineInterp->IsReset()) return;
    if (!CheckSpeeds()) return Refuse();
    if (IsMainPlayersFlight()) TakeControls();
    try {
        SetupSplineInterpolator(*mSplineInterp);
        mSplineInterp->StartInterpolation({this, &SplineController::MoveEnd}, true, WrapMode);
    } catch (const std::exception&) {
        // The main player's controls are already taken here, and without this they would stay
        // taken when the start throws.
        Refuse();
        throw;
    }
}

// The last point needs no speed, since nobody flies on from there.
bool SplineController::CheckSpeeds() const {
    const auto& path = *m_ListMovePathPoint;
    for (size_t i = 0; i + 1 < path.size(); ++i) {
        if (path[i].m_fMoveSpeed > 0) continue;
        Logger::LogError(engine::Format("Expected a speed above 0 at point {0} of the flight line {1}, found {2}",
                                        int(i), m_FlyLineIndex, path[i].m_fMoveSpeed));
        return false;
    }
    return true;
}

void SplineController::Refuse() {
    // Gives back controls that were taken, and does nothing if there were none. With mSplineInterp
    // null afterwards, FollowSpline() and GoOn() return at once until the next Bind().
    Abort();
    if (mSplineInterp) mSplineInterp->Reset();
    mSplineInterp = nullptr;
    MoveDuration = 0;
}

std::vector<SplineController::PreviewPiece> SplineController::Preview() {
    auto run = Host().Get<SplineInterpolator>();
    // The preview borrows this object's own interpolator, which must therefore be idle and without
    // a flier, and resets it at the end.
    if (m_ListMovePathPoint->size() < 2 || !run || !run->IsReset() || run->CurAgent || !CheckSpeeds()) return {};
    SetupSplineInterpolator(*run);
    run->StartInterpolation(nullptr, false, WrapMode);

    std::vector<PreviewPiece> pieces;
    engine::Vector3 from = m_ListMovePathPoint->front().TransformMovePoint->Position();
    for (int i = 1; i <= PreviewPieces; ++i) {
        engine::Vector3 to = run->GetHermiteAtTime(float(i) * Duration / PreviewPieces);
        pieces.push_back({from, to, {2 * Distance(from, to), 0, 0, 1}});
        from = to;
    }
    run->Reset();
    return pieces;
}

void SplineController::SetupSplineInterpolator(SplineInterpolator& interp) {
    using engine::Quaternion;
    auto& path = *m_ListMovePathPoint;
    // The index wraps round, so the last point can look on to the first: with 3 points, index 3 is
    // marker 0 and index 4 is marker 1.
    auto markerAt = [&path](size_t index) { return path[index % path.size()].TransformMovePoint; };
    float start = 0;
    for (size_t i = 0; i < path.size(); ++i) {
        // Each stretch starts when the one before it ends: stretches of 2 and 3 seconds give three
        // points the starts 0, 2 and 5, and the last start is the length of the run.
        if (i > 0) start = path[i - 1].MoveEndTime;
        FlightPoint& point = path[i];
        point.MoveStartTime = start;
        // For the last point this measures the way back to the first marker. No start is built on
        // it, so a last speed of 0 does not upset the times.
        point.MoveEndTime = start + point.GetCurrentLastTime(markerAt(i + 1));

        engine::Vector3 here = markerAt(i)->Position(), next = markerAt(i + 1)->Position(), up = markerAt(i)->Up();
        Quaternion towardsNext = Quaternion::LookRotation(next - here, up);
        point.VecPlayerStartAngle = towardsNext.EulerAngles();
        point.VecPlayerTargetAngle = Quaternion::LookRotation(markerAt(i + 2)->Position() - next, up).EulerAngles();

        // On an open path the last point has no stretch ahead, so it keeps its marker's rotation
        // in TANGENT mode too.
        bool looksAhead = OrientationMode == eOrientationMode::TANGENT && (m_AutoClose || i + 1 < path.size());
        interp.AddPoint(here, looksAhead ? towardsNext : markerAt(i)->Rotation(), start, NoEasing);
    }
    // The way back to the first point takes no time, so the run of a closed path ends at the last point all the same.
    if (m_AutoClose)
        interp.SetAutoCloseMode(start);
    else
        MoveDuration = start;
}

FlightPoint* SplineController::PointAt(int index) const {
    auto& path = *m_ListMovePathPoint;
    // A negative index becomes a huge size_t, so this one test catches both ends.
    if (size_t(index) < path.size()) return &path[size_t(index)];
    Logger::LogError(
        engine::Format("ERROR::m_ListMovePathPoint.count:::{0}:::CurrentIndex::::{1}", int(path.size()), index));
    return nullptr;
}

void SplineController::SetStartAngle(const Rig& controller, const Ref<engine::Transform>& player, int Index) {
    FlightPoint* point = PointAt(Index);
    if (!point) return;
    point->SetStartAngle(controller, player, Index);
    if (m_IsUseFog) SetFogRange(m_fogStartDistance, m_fogEndDistance);
}

void SplineController::UpdateCameraController(const Rig& controller, const Ref<engine::Transform>& player, float time,
                                              int Index) {
    FlightPoint* point = PointAt(Index);
    if (!point) return;
    point->UpdateCameraCurve(controller, time);
    point->UpdatePlayerCurve(player, time);
}

void SplineController::OnUpdateCameraController(const Rig& /*controller*/, const Ref<engine::Transform>& player,
                                                float time, int Index) {
    if (FlightPoint* point = PointAt(Index)) point->UpdatePlayerCurve(player, time);
}

void SplineController::TakeControls() {
    // A second call must not save the depths again, or it would take HiddenCameraDepth for the
    // cameras' own depth and GiveControlsBack() would leave them hidden.
    if (std::exchange(m_HoldsControls, true)) return;
    if (auto camera = Camera2D()) {
        m_iCameraMask = std::exchange(camera->Depth, HiddenCameraDepth);
        engine::Single<engine::TouchEvents>().ClearTouches();
    }
    if (auto camera = Camera3D()) m_i3DCamearaMask = std::exchange(camera->Depth, HiddenCameraDepth);
    ShownCameras::Get().WatchWorld(CameraUser::Flight);
    if (auto events = CurrentUICamera()) events->SetEnabled(false);
    if (auto joystick = CUIJoystick::Instance()) joystick->Host().SetActive(false);
    if (auto skills = SkillMng()) skills->HideSkillTouchUI(false);
}

// Only the cameras that were there at the start have a depth to go back to.
void SplineController::GiveControlsBack() {
    m_HoldsControls = false;
    if (m_2DCamera) m_2DCamera->Depth = m_iCameraMask;
    // A panel that was opened on the way has given the camera of the models a depth of its own.
    if (m_3DCamera && m_3DCamera->Depth == HiddenCameraDepth) m_3DCamera->Depth = m_i3DCamearaMask;
    ShownCameras::Get().WatchWorld(CameraUser::Flight, false);
    if (auto events = CurrentUICamera()) events->SetEnabled(true);
    if (auto joystick = CUIJoystick::Instance()) joystick->Host().SetActive(true);
}

void SplineController::RestoreView() const {
    // The fog comes before the camera check, so it is restored even when the main player has no
    // follow camera.
    SetFogRange(m_fogStartDistanceInScene, m_fogEndDistanceInScene);
    auto camera = FollowCameraOf(Ioo::MainPlayer());
    if (!camera) return;
    if (camera->GetCameraType() == CAlterCamera::ECameraType::Type2_5D)
        camera->SetCameraType(CAlterCamera::ECameraType::Type2_5D);
    else
        camera->SetDefaultCamera();
}

void SplineController::MoveEnd(const Rig& camera) {
    // Flights that took no controls stop here, and so does a call that comes after Abort().
    if (!m_HoldsControls) return;
    // The player may have stood on the ground for a frame already, and the last point of the path lies above it.
    if (m_AgentPlayer) m_AgentPlayer->SetCurrentPosition();
    GiveControlsBack();
    if (!m_ListMovePathPoint->empty()) m_ListMovePathPoint->back().SetEndAngle(camera);
    RestoreView();
    if (auto network = Ioo::NetworkManager()) network->SendFlyMsgToServer(FlyState::Landed, uint8_t(m_FlyLineIndex), 1);
    // Drops the flier, so it has to follow SetCurrentPosition(). Should the reset set off Abort(),
    // that finds no controls held and does nothing.
    Clear();
}

// Unlike MoveEnd(), this neither reports a landing nor drops the flier, so GoOn() can take the
// flight up again.
void SplineController::Abort() {
    if (!m_HoldsControls || engine::App::Quitting()) return;
    GiveControlsBack();
    RestoreView();
}

void SplineController::GoOn() {
    if (!mSplineInterp) return;
    mSplineInterp->SetEnabled(true);
    // The flight rejoins the line where it would be by now: begun at 88 and with the clock at 103,
    // it is 15 seconds along. If it then runs, the main player's flight takes back the controls
    // that Abort() returned.
    if (mSplineInterp->IsReset()) Resume(Elapsed());
    if (!mSplineInterp->IsRunning()) return;
    if (IsMainPlayersFlight()) TakeControls();
}

float SplineController::Elapsed() const {
    return engine::App::Get().Clock.Now() - m_Began;
}

void SplineController::Clear() {
    if (mSplineInterp) mSplineInterp->Reset();
    // From here on IsMainPlayersFlight() is false, and a LandUnseen() still due does nothing.
    m_AgentPlayer = nullptr;
}
