#include "engine/navigation/navigation.h"

#include "engine/navigation/navigation_agent.h"
#include "engine/objects/live.h"

namespace engine {

// How far beside the ground the ends of a path and the feet of agents may be.
static constexpr Vector3 Reach{1, 5, 1};

int Navigation::AreaNumber(std::string_view name) const {
    auto found = std::find(m_Areas.begin(), m_Areas.end(), name);
    return found == m_Areas.end() || name.empty() ? -1 : int(found - m_Areas.begin());
}

std::optional<Navigation::Place> Navigation::FindPlace(const Vector3& point, const Vector3& reach, int areas) const {
    std::optional<Place> nearest;
    for (const auto& [id, mesh] : Single<Live<NavigationMesh>>().List()) {
        std::optional<MeshPoint> found = mesh->Ground() ? mesh->Ground()->Nearest(point, reach, areas) : std::nullopt;
        if (!found) continue;
        if (nearest && Distance(nearest->Position, point) <= Distance(found->Position, point)) continue;
        nearest = Place{*found, mesh};
    }
    return nearest;
}

std::optional<Navigation::Place> Navigation::FindPlace(const Vector3& point, int areas) const {
    return FindPlace(point, Reach, areas);
}

std::optional<Vector3> Navigation::Sample(const Vector3& point, float distance, int areas) const {
    if (SampleInstead) return SampleInstead(point, areas);
    std::optional<Place> place = FindPlace(point, Vector3::One * distance, areas);
    if (!place || Distance(place->Position, point) > distance) return std::nullopt;
    return place->Position;
}

Vector3 Navigation::Push(const Vector3& start, const Vector3& offset, int areas) const {
    std::optional<Place> place = FindPlace(start, areas);
    return place ? place->Mesh->Ground()->Move(*place, offset, areas).Position : start;
}

std::vector<Vector3> Navigation::FindPath(const Vector3& start, const Vector3& end, int areas) const {
    std::optional<Place> place = FindPlace(start, areas);
    return place ? FindPath(*place, end, areas) : std::vector<Vector3>();
}

std::optional<MeshPoint> Navigation::FindGoal(const Place& start, const Vector3& end, int areas) const {
    // Meshes may overlap where they meet.
    constexpr float overlap = 0.5f;
    std::optional<MeshPoint> goal = start.Mesh->Ground()->Nearest(end, Reach, areas);
    bool isElsewhere = goal && Distance(FindPlace(end, areas)->Position, end) + overlap < Distance(goal->Position, end);
    return isElsewhere ? std::nullopt : goal;
}

std::vector<Vector3> Navigation::FindPath(const Place& start, const Vector3& end, int areas) const {
    std::optional<MeshPoint> goal = FindGoal(start, end, areas);
    return goal ? start.Mesh->Ground()->FindPath(start, *goal, areas) : std::vector<Vector3>();
}

namespace {

// One direction of a link, and the shortest way found so far that leads to it.
struct Crossing {
    Vector3 From, To;
    std::vector<Vector3> Path{};
    float Length = std::numeric_limits<float>::infinity();
    bool Done = false;
};

std::vector<Crossing> AllCrossings() {
    std::vector<Crossing> crossings;
    for (const auto& [id, link] : Single<Live<NavigationLink>>().List()) {
        if (!link->End) continue;
        Vector3 from = link->Placement().Position(), to = link->End->Position();
        crossings.push_back({from, to});
        if (link->BothWays) crossings.push_back({to, from});
    }
    return crossings;
}

float Length(const std::vector<Vector3>& path) {
    float length = 0;
    for (size_t i = 1; i < path.size(); ++i) length += Distance(path[i - 1], path[i]);
    return length;
}

}  // namespace

std::vector<Vector3> Navigation::FindPathThroughLinks(const Vector3& start, const Vector3& end, int areas) const {
    std::vector<Vector3> direct = FindPath(start, end, areas);
    if (!direct.empty()) return direct;

    // Start and end count as links that lead nowhere else; the nearest one not done yet always goes on.
    std::vector<Crossing> crossings = AllCrossings();
    crossings.push_back({end, end});
    crossings.push_back({start, start, {}, 0});
    const Crossing& goal = crossings[crossings.size() - 2];
    while (!goal.Done) {
        Crossing& next =
            *std::min_element(crossings.begin(), crossings.end(), [](const Crossing& a, const Crossing& b) {
                return std::pair(a.Done, a.Length) < std::pair(b.Done, b.Length);
            });
        if (next.Done || std::isinf(next.Length)) return {};
        next.Done = true;
        for (Crossing& other : crossings) {
            if (other.Done || &next == &goal) continue;
            std::vector<Vector3> path = FindPath(next.To, other.From, areas);
            float length = next.Length + Length(path);
            if (path.empty() || length >= other.Length) continue;
            other.Path = next.Path;
            other.Path.insert(other.Path.end(), path.begin(), path.end());
            other.Length = length;
        }
    }
    return goal.Path;
}

std::optional<Navigation::Place> Navigation::FarSideOfLink(const Vector3& from, const Vector3& to, int areas) const {
    for (const Crossing& crossing : AllCrossings()) {
        if (Distance(crossing.From, from) <= Reach.x && Distance(crossing.To, to) <= Reach.x)
            return FindPlace(to, areas);
    }
    return std::nullopt;
}

void Navigation::OnMovement() {
    for (const Ref<NavigationAgent>& agent : Single<Live<NavigationAgent>>().Snapshot()) {
        if (agent) agent->Walk(App::Get().Clock.Delta());
    }
}

}  // namespace engine
