#pragma once

#include <vector>

#include "engine/base/enum_names.h"
#include "engine/objects/transform.h"

class Agent;
class CameraController;

NAMED_ENUM(eEndPointsMode, AUTO, AUTOCLOSED, EXPLICIT);
NAMED_ENUM(eWrapMode, ONCE, LOOP);

using OnEndCallback = engine::Callback<const engine::Ref<CameraController>&>;

// Moves an actor along a smooth curve through timed nodes. A segment runs from node i to node i + 1 and takes its
// tangents from the nodes around them.
class SplineInterpolator final : public engine::Component {
    using Vector3 = engine::Vector3;
    using Rig = engine::Ref<CameraController>;
    using Flier = engine::Ref<engine::Transform>;

 public:
    struct SplineNode {
        Vector3 Point;
        engine::Quaternion Rot;
        float Time = 0;
        // Up to x the segment speeds up, from y on it slows down.
        engine::Vector2 EaseIO;
    };
    // Called with the time of the run and the index of the path's segment.
    using EventHandleUpdateCameraController = engine::Callback<const Rig&, const Flier&, float, int>;
    using EventHandleSetStartAngle = engine::Callback<const Rig&, const Flier&, int>;

    void Update() override;
    // The flight's time goes on while the interpolator is switched off.
    void OnEnable() override;
    void OnDisable() override;

    // Forgets flier and nodes; the callbacks stay.
    void Reset();
    bool IsReset() const { return m_State == State::Reset; }
    bool IsRunning() const { return m_State == State::Once || m_State == State::Loop; }

    // Nodes and modes are taken only between a reset and the start.
    void AddPoint(const Vector3& pos, const engine::Quaternion& quat, float timeInSeconds, engine::Vector2 easeInOut);
    void SetExplicitMode();
    void SetAutoCloseMode(float joiningPointTime);
    // Throws when there are too few nodes.
    void StartInterpolation(const OnEndCallback& endCallback, bool bRotations, eWrapMode mode);
    // For a run that begins inside a segment.
    void SetCurrentState(float time, int pathIndex);

    Vector3 GetHermiteInternal(int idxFirstPoint, float t) const;
    Vector3 GetHermiteAtTime(float timeParam) const;
    engine::Quaternion GetSquad(int idxFirstPoint, float t) const;
    // 0 for what is not a number.
    static float GetValue(float value);
    void UdpateCameraMove(float fDirection);

    // Called in every frame of a run, and when a segment begins.
    EventHandleUpdateCameraController UpdateCameraController;
    EventHandleSetStartAngle SetStartAngle;
    // Called when the interpolator is switched off, or a run is reset before its end.
    engine::Callback<> Interrupted;
    bool CameraAutoPlayerMove = false;
    engine::Ref<Agent> CurAgent;

 private:
    enum class State { Reset, Once, Loop, Stopped };

    Rig CurrentRig() const;
    Flier FlierTransform() const;
    const SplineNode& Node(int index) const { return m_CurrentNodes.at(size_t(index)); }
    int NodeCount() const { return int(m_CurrentNodes.size()); }
    float EasedShare(int segment, float time) const;
    void PrepareNodes();
    void TellSegmentStart();
    void CrossBoundary();
    void Finish();

    State m_State = State::Reset;
    eEndPointsMode mEndPointsMode = eEndPointsMode::AUTO;
    std::vector<SplineNode> m_CurrentNodes;
    bool m_bRotations = false;
    OnEndCallback mOnEndCallback;
    float mCurrentTime = 0;
    float m_DisabledSince = 0;
    // The segment as the path counts, and the node with which it begins.
    int m_iCurrentPathIndex = 0, mCurrentIdx = 1;
};
