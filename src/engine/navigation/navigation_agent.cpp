#include "engine/navigation/navigation_agent.h"

#include "engine/objects/live.h"

namespace engine {

// Rounding must not keep an agent from its stopping distance.
static constexpr float Hair = 0.01f;
// Ground that is higher than this above an agent's feet is a roof.
static constexpr float HighestLift = 2;

static Vector3 Level(const Vector3& v) {
    return {v.x, 0, v.z};
}

void NavigationAgent::OnEnable() {
    Single<Live<NavigationAgent>>().Enter(*this);
    m_Place.reset();
    if (OnMesh() && WritesPosition) StandOn(*m_Place);
}

void NavigationAgent::OnDisable() {
    Single<Live<NavigationAgent>>().Leave(*this);
    Stop();
}

bool NavigationAgent::OnMesh() {
    if (!Running()) return false;
    bool stands = m_Place && m_Place->Mesh && m_Place->Mesh->Running();
    Vector3 position = Placement().Position();
    if (stands && m_Position == position) return true;
    m_Position = position;
    Vector3 feet = position - Vector3::Up * BaseOffset;
    m_Place = Single<Navigation>().FindPlace(feet, AreaMask);
    if (m_Place && m_Place->Position.y > feet.y + HighestLift) m_Place.reset();
    if (m_Place && !m_Way.empty()) FindWay();
    return m_Place.has_value();
}

void NavigationAgent::StandOn(const Navigation::Place& place) {
    m_Place = place;
    Placement().SetPosition(place.Position + Vector3::Up * BaseOffset);
    m_Position = Placement().Position();
}

void NavigationAgent::StandBeside(float distance) {
    if (!Running() || OnMesh()) return;
    Vector3 feet = Placement().Position() - Vector3::Up * BaseOffset;
    auto beside = Single<Navigation>().FindPlace(feet, {distance, HighestLift, distance}, AreaMask);
    if (beside) StandOn(*beside);
}

bool NavigationAgent::SetDestination(const Vector3& point) {
    Stop();
    if (!OnMesh()) return false;
    m_Destination = point;
    m_Pending = Single<Navigation>().HoldPaths;
    if (m_Pending || FindWay()) return true;
    auto farSide = Single<Navigation>().FarSideOfLink(m_Place->Position, point, AreaMask);
    if (farSide && WritesPosition) StandOn(*farSide);
    return farSide.has_value();
}

bool NavigationAgent::FindWay() {
    m_PathAreas = AreaMask;
    std::optional<MeshPoint> goal = Single<Navigation>().FindGoal(*m_Place, m_Destination, AreaMask);
    m_Way = goal ? m_Place->Mesh->Ground()->FindWay(*m_Place, *goal, AreaMask) : std::vector<MeshPoint>();
    m_Next = 1;
    // At an edge the way may begin on the next polygon.
    if (!m_Way.empty()) m_Place->Polygon = m_Way[0].Polygon;
    return !m_Way.empty();
}

std::vector<Vector3> NavigationAgent::FindPath(const Vector3& point) {
    return OnMesh() ? Single<Navigation>().FindPath(*m_Place, point, AreaMask) : std::vector<Vector3>();
}

std::vector<Vector3> NavigationAgent::FindPathNear(const Vector3& point, float distance) {
    if (!OnMesh()) return {};
    return m_Place->Mesh->Ground()->FindPathNear(*m_Place, point, distance, AreaMask);
}

float NavigationAgent::RemainingDistance() const {
    float distance = 0;
    Vector3 from = m_Place ? m_Place->Position : Vector3();
    for (size_t i = m_Next; i < m_Way.size(); ++i) {
        distance += Level(m_Way[i].Position - from).Length();
        from = m_Way[i].Position;
    }
    return distance;
}

void NavigationAgent::Stop() {
    m_Way.clear();
    m_Velocity = 0;
    m_Pending = false;
}

void NavigationAgent::Move(const Vector3& offset) {
    if (!WritesPosition || !OnMesh()) return;
    StandOn({m_Place->Mesh->Ground()->Move(*m_Place, offset, AreaMask), m_Place->Mesh});
    if (m_Next >= m_Way.size()) return;
    // From each place on a polygon of the way a straight line leads to the next one.
    auto here = std::ranges::find(m_Way, m_Place->Polygon, &MeshPoint::Polygon);
    if (here == m_Way.end())
        FindWay();
    else
        m_Next = size_t(here - m_Way.begin()) + 1;
}

void NavigationAgent::Walk(float dt) {
    if (m_Pending && !Single<Navigation>().HoldPaths && OnMesh()) {
        m_Pending = false;
        FindWay();
    }
    if (m_Way.empty() || !WritesPosition || !OnMesh()) return;
    if (m_PathAreas != AreaMask && AutoRepath) FindWay();

    float remaining = RemainingDistance();
    if (remaining <= StoppingDistance) {
        m_Velocity = 0;
        return;
    }
    m_Velocity = std::min(Speed, m_Velocity + Acceleration * dt);
    if (AutoBraking) m_Velocity = std::min(m_Velocity, std::sqrt(2 * Acceleration * remaining));

    Vector3 start = m_Place->Position;
    // A long frame doesn't lead the agent past where it stops.
    float way = std::min(m_Velocity * dt, remaining - StoppingDistance + Hair);
    MeshPoint place = *m_Place;
    while (way > 0 && m_Next < m_Way.size()) {
        Vector3 offset = m_Way[m_Next].Position - place.Position;
        float distance = Level(offset).Length();
        if (distance > way)
            place.Position += offset * (way / distance);
        else
            place = m_Way[m_Next++];
        way -= distance;
    }
    StandOn({m_Place->Mesh->Ground()->OnGround(place), m_Place->Mesh});
    if (WritesRotation) TurnTo(m_Place->Position - start, dt);
}

void NavigationAgent::TurnTo(const Vector3& direction, float dt) {
    if (Level(direction).Normalized() == Vector3::Zero) return;
    Vector3 angles = Placement().EulerAngles();
    float wanted = std::atan2(direction.x, direction.z) * RadiansToDegrees;
    float turn = std::remainder(wanted - angles.y, 360.0f), most = AngularSpeed * dt;
    Placement().SetEulerAngles({angles.x, angles.y + std::clamp(turn, -most, most), angles.z});
}

}  // namespace engine
