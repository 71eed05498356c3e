#pragma once

#include "scene/flights/flight_settings.h"
#include "scene/flights/spline_interpolator.h"

class Agent;
class SkillManager;
namespace engine {
class Camera;
class EventCamera;
}  // namespace engine

// Flies a player along a line of the scene. For the main player's flight it takes the widgets away, and gives them
// back however the flight ends.
class SplineController final : public engine::Component, public FlightSettings {
    template <class T>
    using Ref = engine::Ref<T>;
    using Rig = Ref<CameraController>;

 public:
    using CMovePathPoint = FlightPoint;
    static constexpr bool HasSwitch = true;

    void Awake() override;
    void OnDestroy() override { Abort(); }

    // Shows the line's root, and takes all of its settings and the flier.
    void TakeLine(const FlightSettings& line, const Ref<Agent>& flier);
    // Binds its own object's interpolator, for a flight that the main player asks for.
    void SetSplineInterp();
    // Binds the flier's, for a flight that the servers tell of, so many seconds into it.
    void SetSplineInterp(float startTime);
    // Starts the flight and tells its length in seconds.
    float SetTransforms();
    void FollowSpline();
    void SetupSplineInterpolator(SplineInterpolator& interp);
    void Clear();
    void DisableTransforms();

    // What the interpolator calls.
    void SetStartAngle(const Rig& controller, const Ref<engine::Transform>& player, int Index);
    void UpdateCameraController(const Rig& controller, const Ref<engine::Transform>& player, float time, int Index);
    void OnUpdateCameraController(const Rig& controller, const Ref<engine::Transform>& player, float time, int Index);
    void MoveEnd(const Rig& camera);

    // Null while there is none.
    Ref<engine::SceneObject> CurrentMainCamera();
    Ref<engine::Camera> Camera2D();
    Ref<engine::Camera> Camera3D();
    Ref<engine::EventCamera> CurrentUICamera();
    std::shared_ptr<SkillManager> SkillMng() const;

    // The flier.
    Ref<Agent> m_AgentPlayer;
    // False for a flight that is joined on its way, at StartTime.
    bool IsStart = true;
    float StartTime = 0;
    // Of a path that is not closed.
    float MoveDuration = 0;
    // The last marker.
    Ref<engine::Transform> EndTransform;
    eWrapMode WrapMode = eWrapMode::ONCE;
    bool m_bAutoStart = true;
    bool HideOnExecute = true;

 private:
    void Bind(const Ref<SplineInterpolator>& interpolator);
    void Resume(float startTime);
    bool IsMainPlayersFlight() const;
    engine::Quaternion NodeRotation(size_t index) const;
    // Null, and an error in the log, beyond the path.
    FlightPoint* PointAt(int index) const;
    void TakeControls();
    void GiveControlsBack();
    // Fog and follow camera.
    void RestoreView() const;
    // The flight ends without a landing.
    void Abort();

    Ref<SplineInterpolator> mSplineInterp;
    Ref<engine::SceneObject> m_CurrentMainCamera;
    Ref<engine::Camera> m_2DCamera, m_3DCamera;

    // How things were before the main player's flight.
    bool m_HoldsControls = false;
    bool CurMainCameraState = false;
    float m_iCameraMask = 0, m_i3DCamearaMask = 0;
    float m_fogStartDistanceInScene = 0, m_fogEndDistanceInScene = 0;
};
