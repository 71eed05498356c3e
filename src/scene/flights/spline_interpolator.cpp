#include "scene/flights/spline_interpolator.h"

#include <stdexcept>

#include "actors/agent.h"
#include "core/ioo.h"
#include "core/tools/math_utils.h"
#include "scene/cameras/camera_controller.h"
#include "scene/cameras/move_camera_manager.h"
#include "scene/scene_tools.h"
#include "world/main_player_info.h"

namespace {

constexpr int NodesOfOneSegment = 4;

}  // namespace

void SplineInterpolator::OnEnable() {
    if (IsRunning()) mCurrentTime += engine::App::Get().Clock.Now() - m_DisabledSince;
}

void SplineInterpolator::OnDisable() {
    m_DisabledSince = engine::App::Get().Clock.Now();
    Interrupted();
}

void SplineInterpolator::Reset() {
    bool wasRunning = IsRunning();
    m_State = State::Reset;
    CurAgent = nullptr;
    m_CurrentNodes.clear();
    SetCurrentState(0, 0);
    m_bRotations = false;
    mEndPointsMode = eEndPointsMode::AUTO;
    if (wasRunning) Interrupted();
}

void SplineInterpolator::SetCurrentState(float time, int pathIndex) {
    mCurrentTime = time;
    m_iCurrentPathIndex = pathIndex;
    mCurrentIdx = pathIndex + 1;
}

void SplineInterpolator::AddPoint(const Vector3& pos, const engine::Quaternion& quat, float timeInSeconds,
                                  engine::Vector2 easeInOut) {
    if (IsReset()) m_CurrentNodes.push_back({pos, quat, timeInSeconds, easeInOut});
}

void SplineInterpolator::SetExplicitMode() {
    if (IsReset()) mEndPointsMode = eEndPointsMode::EXPLICIT;
}

// The path gets its first node once more at its end, and a node beyond each end that gives the tangent there.
void SplineInterpolator::SetAutoCloseMode(float joiningPointTime) {
    if (!IsReset() || m_CurrentNodes.empty()) return;
    mEndPointsMode = eEndPointsMode::EXPLICIT;
    SplineNode before = m_CurrentNodes.front(), joint = before;
    joint.Time = joiningPointTime;
    Vector3 toLast = m_CurrentNodes.back().Point - joint.Point;
    m_CurrentNodes.push_back(joint);
    Vector3 toSecond = Node(1).Point - joint.Point;

    SplineNode after = joint;
    before.Point += toLast.Normalized() * toSecond.Length();
    after.Point += toSecond.Normalized() * toLast.Length();
    m_CurrentNodes.insert(m_CurrentNodes.begin(), before);
    m_CurrentNodes.push_back(after);
}

void SplineInterpolator::StartInterpolation(const OnEndCallback& endCallback, bool bRotations, eWrapMode mode) {
    if (!IsReset()) return;
    m_State = mode == eWrapMode::ONCE ? State::Once : State::Loop;
    m_bRotations = bRotations;
    mOnEndCallback = endCallback;
    PrepareNodes();
    TellSegmentStart();
}

void SplineInterpolator::PrepareNodes() {
    bool repeatsEnds = mEndPointsMode == eEndPointsMode::AUTO;
    if (NodeCount() < (repeatsEnds ? NodesOfOneSegment - 2 : NodesOfOneSegment))
        throw std::runtime_error("Invalid number of points");

    // Of the two ways to write a rotation, each node takes the one that is nearer to the node before.
    for (size_t i = 1; m_bRotations && i < m_CurrentNodes.size(); ++i) {
        engine::Quaternion& rotation = m_CurrentNodes[i].Rot;
        if (glm::dot(glm::quat(rotation), glm::quat(m_CurrentNodes[i - 1].Rot)) < 0) rotation = -glm::quat(rotation);
    }
    if (!repeatsEnds) return;
    SplineNode first = m_CurrentNodes.front(), last = m_CurrentNodes.back();
    m_CurrentNodes.insert(m_CurrentNodes.begin(), first);
    m_CurrentNodes.push_back(last);
}

void SplineInterpolator::Update() {
    if (!IsRunning() || NodeCount() < NodesOfOneSegment) return;
    mCurrentTime += engine::App::Get().Clock.Delta();
    UpdateCameraController(CurrentRig(), FlierTransform(), mCurrentTime, m_iCurrentPathIndex);
    // Each callback may have ended the run.
    if (IsRunning() && mCurrentTime >= Node(mCurrentIdx + 1).Time) CrossBoundary();
    Flier flier = FlierTransform();
    if (!IsRunning() || !flier) return;

    flier->SetPosition(GetHermiteInternal(mCurrentIdx, GetValue(EasedShare(mCurrentIdx, mCurrentTime))));
    if (m_bRotations) UdpateCameraMove(flier->EulerAngles().y);
}

void SplineInterpolator::CrossBoundary() {
    ++m_iCurrentPathIndex;
    TellSegmentStart();
    if (!IsRunning()) return;
    if (mCurrentIdx < NodeCount() - 3)
        ++mCurrentIdx;
    else if (m_State == State::Loop)
        SetCurrentState(0, 0);
    else
        Finish();
}

void SplineInterpolator::Finish() {
    m_State = State::Stopped;
    const SplineNode &from = Node(mCurrentIdx), &to = Node(mCurrentIdx + 1);
    if (Flier flier = FlierTransform()) {
        // A closed path ends where its way back to the first point begins, which takes no time.
        flier->SetPosition(to.Time > from.Time ? to.Point : from.Point);
        Vector3 angles = flier->EulerAngles();
        if (m_bRotations) flier->SetEulerAngles({angles.x, to.Rot.EulerAngles().y, angles.z});
    }
    m_iCurrentPathIndex = 0;
    mOnEndCallback(CurrentRig());
}

void SplineInterpolator::TellSegmentStart() {
    if (Flier flier = FlierTransform()) SetStartAngle(CurrentRig(), flier, m_iCurrentPathIndex);
}

void SplineInterpolator::UdpateCameraMove(float fDirection) {
    if (Rig rig = CurrentRig(); rig && CameraAutoPlayerMove) rig->currentDirection = fDirection;
}

SplineInterpolator::Rig SplineInterpolator::CurrentRig() const {
    auto user = Ioo::User();
    return user ? user->GetMoveCameraManager->CurrentCameraContrller() : nullptr;
}

SplineInterpolator::Flier SplineInterpolator::FlierTransform() const {
    return CurAgent ? CurAgent->Transform : nullptr;
}

float SplineInterpolator::GetValue(float value) {
    return std::isnan(value) ? 0 : value;
}

// Not a number for a time before a segment without easing, and for a segment that takes no time.
float SplineInterpolator::EasedShare(int segment, float time) const {
    const SplineNode& from = Node(segment);
    return MathUtils::Ease((time - from.Time) / (Node(segment + 1).Time - from.Time), from.EaseIO.x, from.EaseIO.y);
}

engine::Vector3 SplineInterpolator::GetHermiteInternal(int idxFirstPoint, float t) const {
    Vector3 from = Node(idxFirstPoint).Point, to = Node(idxFirstPoint + 1).Point;
    Vector3 leaving = (to - Node(idxFirstPoint - 1).Point) * 0.5f;
    Vector3 arriving = (Node(idxFirstPoint + 2).Point - from) * 0.5f;
    float t2 = t * t, t3 = t2 * t;
    return (2 * t3 - 3 * t2 + 1) * from + (3 * t2 - 2 * t3) * to + (t3 - 2 * t2 + t) * leaving + (t3 - t2) * arriving;
}

engine::Vector3 SplineInterpolator::GetHermiteAtTime(float timeParam) const {
    int last = NodeCount() - 2;
    if (timeParam >= Node(last).Time) return Node(last).Point;
    int segment = 1;
    while (segment + 1 < last && Node(segment + 1).Time <= timeParam) ++segment;
    return GetHermiteInternal(segment, EasedShare(segment, timeParam));
}

engine::Quaternion SplineInterpolator::GetSquad(int idxFirstPoint, float t) const {
    const engine::Quaternion &from = Node(idxFirstPoint).Rot, &to = Node(idxFirstPoint + 1).Rot;
    return MathUtils::GetQuatSquad(t, from, to, MathUtils::GetSquadIntermediate(Node(idxFirstPoint - 1).Rot, from, to),
                                   MathUtils::GetSquadIntermediate(from, to, Node(idxFirstPoint + 2).Rot));
}
