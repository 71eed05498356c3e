#pragma once

#include <memory>
#include <vector>

#include "engine/base/enum_names.h"
#include "engine/maths/curve.h"
#include "engine/objects/scene_object.h"

class CameraController;

NAMED_ENUM(FlyType, FT_Wing = 1, FT_Basket);
// The numbers by which the servers know the flight lines of a scene.
NAMED_ENUM(FlyLineIndex, FLI_1 = 1, FLI_2, FLI_3, FLI_4, FLI_5, FLI_6, FLI_7, FLI_8, FLI_9, FLI_10, FLI_11, FLI_12,
           FLI_13, FLI_14, FLI_15, FLI_16, FLI_17, FLI_18, FLI_19, FLI_20, FLI_21, FLI_22, FLI_23, FLI_24, FLI_25,
           FLI_26, FLI_27, FLI_28, FLI_29, FLI_30, FLI_31, FLI_32, FLI_33, FLI_34, FLI_35, FLI_36, FLI_37, FLI_38,
           FLI_39, FLI_40);
// What the server is told of the main player's flight.
struct FlyState {
    static constexpr uint8_t Asked = 1, Landed = 2;
};
// A node has its marker's rotation, or looks at the next marker.
NAMED_ENUM(eOrientationMode, NODE, TANGENT);

// A point of a flight line, with the stretch from it to the next one.
struct FlightPoint {
    using Flier = engine::Ref<engine::Transform>;
    using Rig = engine::Ref<CameraController>;

    // Seconds from this point to a marker.
    float GetCurrentLastTime(const engine::Ref<engine::Transform>& TranTarget) const;
    // The stretch begins: camera and flier turn from where they are.
    void SetStartAngle(const Rig& controller, const Flier& player, int Index);
    void UdpateStartAngle();
    void UpdateCameraCurve(const Rig& controller, float time) const;
    void UpdatePlayerCurve(const Flier& player, float time);
    // Makes the flier's turn go the shorter way.
    void UpdateAngle();
    void SetEndAngle(const Rig& controller) const;

    // Authored. Camera angles are (pitch, yaw).
    engine::Ref<engine::Transform> TransformMovePoint;
    float m_fMoveSpeed = 0;
    engine::Vector2 m_VecCameraAngle2Direction;
    engine::Curve m_CurveCameraMove, m_CurvePlayerMove;

    // Written by the flights on the line.
    engine::Vector2 m_VecCameraAngleFrom;
    float MoveStartTime = 0, MoveEndTime = 0;
    engine::Vector3 VecPlayerStartAngle, VecPlayerTargetAngle;

 private:
    float ShareAt(float time) const;
};

// A flight line as its door hands it out. "FlyEvent.SaveSpline" carries the FlyLineIndex and a
// std::shared_ptr<FlightSettings>.
struct FlightSettings {
    // The door's own list, which all flights on the line share.
    std::shared_ptr<std::vector<FlightPoint>> m_ListMovePathPoint = std::make_shared<std::vector<FlightPoint>>();
    // Holds the markers.
    engine::Ref<engine::SceneObject> SplineRoot;
    bool m_AutoClose = true;
    eOrientationMode OrientationMode = eOrientationMode::NODE;
    // The camera's yaw follows the flier's.
    bool CameraAutoPlayerMove = false;
    bool m_IsUseFog = false;
    float m_fogStartDistance = 0, m_fogEndDistance = 0;
    FlyType m_FlyType = FlyType::FT_Wing;
    FlyLineIndex m_FlyLineIndex = FlyLineIndex::FLI_1;
};
