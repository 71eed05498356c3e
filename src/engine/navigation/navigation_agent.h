// What lets an object walk.
#pragma once

#include "engine/base/enum_names.h"
#include "engine/navigation/navigation.h"

namespace engine {

// Keeps its object on the ground: it walks to a destination by itself, or is moved step by step. Off the ground or
// switched off it finds no path and moves nothing. Wherever others put the object, the agent goes on from there.
class NavigationAgent final : public Component {
 public:
    float Speed = 3.5f;
    float Acceleration = 8;
    float AngularSpeed = 120;    // degrees per second
    float StoppingDistance = 0;  // near enough to the destination
    bool AutoBraking = true;     // slows down before the destination
    bool AutoRepath = true;      // looks for a new way when the areas have changed
    float BaseOffset = 0;        // how high the object is above the ground
    bool WritesPosition = true;  // else the agent never moves the object
    bool WritesRotation = true;  // turns the object the way it walks
    int AreaMask = Navigation::AllAreas;

    // Stored only: actors walk through each other, and are sent over every link on their way.
    NAMED_ENUM(AvoidanceKind, None, Low, Medium, Good, High);
    AvoidanceKind Avoidance = AvoidanceKind::High;
    int AvoidancePriority = 50;
    float Height = 2;
    bool CrossesLinks = true;

    bool OnMesh();
    // An agent without ground goes to the nearest ground of about its height, no farther away than the distance.
    void StandBeside(float distance);
    // Whether the destination was accepted. It may be the far side of a link at whose near side the agent stands.
    bool SetDestination(const Vector3& point);
    bool PathPending() const { return m_Pending; }
    // Along the path; 0 without one.
    float RemainingDistance() const;
    // Forgets the path.
    void Stop();

    // Moves at once, and slides along the borders of the ground.
    void Move(const Vector3& offset);
    // The corners from here to the point; empty when there is no way.
    std::vector<Vector3> FindPath(const Vector3& point);
    // The corners to the nearest place from which the point is no farther than the distance.
    std::vector<Vector3> FindPathNear(const Vector3& point, float distance);

    void OnEnable() override;
    void OnDisable() override;

 private:
    friend class Navigation;
    void Walk(float dt);
    bool FindWay();
    void StandOn(const Navigation::Place& place);
    void TurnTo(const Vector3& direction, float dt);

    std::optional<Navigation::Place> m_Place;
    Vector3 m_Position;  // of the object, when it stood on m_Place
    Vector3 m_Destination;
    std::vector<MeshPoint> m_Way;  // where it comes onto each polygon
    size_t m_Next = 0;
    int m_PathAreas = 0;
    float m_Velocity = 0;
    bool m_Pending = false;
};

}  // namespace engine
