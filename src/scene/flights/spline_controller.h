#pragma once

#include "engine/widgets/event_camera.h"
#include "scene/flights/flight_settings.h"
#include "scene/flights/spline_interpolator.h"

class Agent;
class SkillManager;

// Flies a player along a line of the scene. The main player's flight takes the widgets away, and gives them back
// however it ends.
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
    // Binds the interpolator of this object, for a flight that the main player asks for.
    void SetSplineInterp();
    // Binds the flier's interpolator, for a flight that the servers tell of, so many seconds after its start.
    void SetSplineInterp(float startTime);
    // Starts the flight and tells its length in seconds.
    float SetTransforms();
    void FollowSpline();
    void SetupSplineInterpolator(SplineInterpolator& interp);
    void Clear();
    // The flier was hidden on the way, or before the start, and comes out where the flight has led meanwhile.
    void GoOn();
    // The seconds since the start, and those until the end.
    float Elapsed() const;
    float SecondsLeft() const;
    // Puts another player than the main one at the end of the line.
    void Land();
    void DisableTransforms();

    // The path's first `Duration` seconds as its author sees them: the faster a piece is flown, the redder it is. Empty
    // while the object's interpolator has a flight.
    struct PreviewPiece {
        engine::Vector3 From, To;
        engine::Color Color;
    };
    std::vector<PreviewPiece> Preview();

    // Called by the interpolator.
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
    void SetCamera2D(const Ref<engine::Camera>& camera) { m_2DCamera = camera; }
    void SetCamera3D(const Ref<engine::Camera>& camera) { m_3DCamera = camera; }
    void SetCurrentUICamera(const Ref<engine::EventCamera>& events) { m_CurrentUICamera = events; }

    // The flier.
    Ref<Agent> m_AgentPlayer;
    // False for a flight that is joined on its way, at StartTime.
    bool IsStart = true;
    float StartTime = 0;
    // The length of the flight in seconds, of a path that is not closed.
    float MoveDuration = 0;
    // The last marker.
    Ref<engine::Transform> EndTransform;
    eWrapMode WrapMode = eWrapMode::ONCE;
    bool m_bAutoStart = true;
    bool HideOnExecute = true;
    // The seconds that the preview shows.
    float Duration = 10;

 private:
    void Bind(const Ref<SplineInterpolator>& interpolator);
    void Resume(float startTime);
    // A hidden flier lands in time, since his next orders begin on the ground.
    void LandUnseen();
    bool IsMainPlayersFlight() const;
    // False, and an error in the log, when a stretch of the path would never end.
    bool CheckSpeeds() const;
    // Gives the flight up: nothing starts until the next binding, and its length is 0.
    void Refuse();
    // Null, and an error in the log, beyond the path.
    FlightPoint* PointAt(int index) const;
    void TakeControls();
    void GiveControlsBack();
    // Fog and follow camera.
    void RestoreView() const;
    // The flight ends without a landing, or rests while its flier is hidden.
    void Abort();

    float m_Began = 0;
    Ref<SplineInterpolator> mSplineInterp;
    Ref<engine::SceneObject> m_CurrentMainCamera;
    Ref<engine::Camera> m_2DCamera, m_3DCamera;
    Ref<engine::EventCamera> m_CurrentUICamera;

    // How things were before the main player's flight.
    bool m_HoldsControls = false;
    float m_iCameraMask = 0, m_i3DCamearaMask = 0;
    float m_fogStartDistanceInScene = 0, m_fogEndDistanceInScene = 0;
};
