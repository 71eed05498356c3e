#include "engine/navigation/solid.h"

namespace engine {

namespace {

using Triangles = std::vector<int>;  // three vertex numbers each

// The direction that the triangle faces; its length is twice the triangle's area.
Vector3 FrontOf(const std::vector<Vector3>& vertices, int a, int b, int c) {
    return Cross(vertices[b] - vertices[a], vertices[c] - vertices[a]);
}

// What holds together within a body, such as each house of a village that is a single mesh. Most faces have vertices of
// their own: one vertex at a place stands for all.
std::map<int, Triangles> FindParts(const std::vector<Vector3>& vertices, std::span<const int> body) {
    auto [low, high] = std::ranges::minmax(body);
    std::vector<int> byPlace(size_t(high - low) + 1);
    std::iota(byPlace.begin(), byPlace.end(), low);
    auto placeOf = [&](int vertex) {
        const Vector3& place = vertices[vertex];
        return std::tuple(place.x, place.y, place.z);
    };
    std::ranges::sort(byPlace, {}, placeOf);
    std::vector<int> corners(byPlace.size());
    for (size_t i = 0; i < byPlace.size(); ++i) {
        bool isKnown = i > 0 && placeOf(byPlace[i]) == placeOf(byPlace[i - 1]);
        corners[byPlace[i] - low] = isKnown ? corners[byPlace[i - 1] - low] : byPlace[i];
    }

    std::vector<int> neighbours = corners;
    auto partOf = [&](int corner) {
        while (neighbours[corner - low] != corner) {
            int& next = neighbours[corner - low];
            corner = next = neighbours[next - low];
        }
        return corner;
    };
    for (size_t i = 0; i < body.size(); ++i)
        neighbours[partOf(corners[body[i] - low]) - low] = partOf(corners[body[i / 3 * 3] - low]);
    std::map<int, Triangles> parts;
    for (int vertex : body) parts[partOf(corners[vertex - low])].push_back(corners[vertex - low]);
    return parts;
}

// The edges where a triangle has no neighbour, in the direction of that triangle.
std::vector<std::pair<int, int>> FindGap(const Triangles& part) {
    std::vector<std::array<int, 3>> edges;  // two corners, and 1 or -1 for the direction
    for (size_t i = 0; i < part.size(); ++i) {
        int from = part[i], to = part[i % 3 == 2 ? i - 2 : i + 1];
        if (from != to) edges.push_back({std::min(from, to), std::max(from, to), from < to ? 1 : -1});
    }
    std::ranges::sort(edges);
    std::vector<std::pair<int, int>> gap;
    for (size_t i = 0; i < edges.size();) {
        auto [one, other, first] = edges[i];
        int count = 0;
        for (; i < edges.size() && edges[i][0] == one && edges[i][1] == other; ++i) count += edges[i][2];
        for (; count > 0; --count) gap.emplace_back(one, other);
        for (; count < 0; ++count) gap.emplace_back(other, one);
    }
    return gap;
}

// A room has its faces inside.
bool IsFullInside(const std::vector<Vector3>& vertices, const Triangles& part) {
    double size = 0;
    for (size_t i = 0; i < part.size(); i += 3) {
        size += Dot(FrontOf(vertices, part[i], part[i + 1], part[i + 2]), vertices[part[i]] - vertices[part[0]]);
    }
    return size > 0;
}

bool IsSeenFromInside(const std::vector<Vector3>& vertices, const Triangles& part) {
    glm::dvec3 sum(0);
    for (int vertex : part) sum += glm::dvec3(glm::vec3(vertices[vertex]));
    Vector3 middle = glm::vec3(sum / double(part.size()));
    for (size_t i = 0; i < part.size(); i += 3) {
        Vector3 front = FrontOf(vertices, part[i], part[i + 1], part[i + 2]).Normalized();
        if (front != Vector3::Zero && Dot(front, vertices[part[i]] - middle) < 0.001f) return true;
    }
    return false;
}

// Adds the missing face below, and tells whether the part is closed then.
bool Close(const std::vector<Vector3>& vertices, Triangles& part) {
    std::vector<std::pair<int, int>> gap = FindGap(part);
    if (gap.empty()) return true;
    if (IsSeenFromInside(vertices, part)) return false;
    int corner = gap[0].first;
    for (auto [from, to] : gap) {
        Vector3 front = FrontOf(vertices, to, from, corner).Normalized();
        if (front != Vector3::Zero && front.y > -0.5f) return false;
        part.insert(part.end(), {to, from, corner});
    }
    return true;
}

Bounds BoxOf(const std::vector<Vector3>& vertices, const Triangles& part) {
    Bounds box(vertices[part[0]], {});
    for (int corner : part) box.Enclose(vertices[corner]);
    return box;
}

}  // namespace

std::vector<int> FindSolids(const Ground& ground) {
    std::vector<int> solids;
    for (size_t i = 0; i < ground.Bodies.size(); ++i) {
        ground.CheckWanted();
        size_t begin = size_t(ground.Bodies[i]) * 3;
        size_t end = i + 1 < ground.Bodies.size() ? size_t(ground.Bodies[i + 1]) * 3 : ground.Triangles.size();
        if (begin == end) continue;
        std::vector<Bounds> boxes;
        std::vector<Triangles> rooms;
        auto add = [&](const Triangles& part) { solids.insert(solids.end(), part.begin(), part.end()); };
        for (auto& [corner, part] :
             FindParts(ground.Vertices, std::span(ground.Triangles).subspan(begin, end - begin))) {
            if (!Close(ground.Vertices, part)) continue;
            if (!IsFullInside(ground.Vertices, part)) {
                rooms.push_back(std::move(part));
                continue;
            }
            add(part);
            boxes.push_back(BoxOf(ground.Vertices, part));
        }
        // A room within a solid, such as a sealed cave, stays empty.
        for (const Triangles& room : rooms) {
            auto holdsRoom = [box = BoxOf(ground.Vertices, room)](Bounds solid) {
                Bounds both = solid;
                both.Enclose(box);
                return both == solid;
            };
            if (std::ranges::any_of(boxes, holdsRoom)) add(room);
        }
    }
    return solids;
}

}  // namespace engine
