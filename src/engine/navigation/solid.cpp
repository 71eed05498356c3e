#include "engine/navigation/solid.h"

namespace engine {

// The direction that the triangle faces; its length is 0 for a triangle without an area.
static Vector3 FrontOf(const std::vector<Vector3>& vertices, int a, int b, int c) {
    return Cross(vertices[b] - vertices[a], vertices[c] - vertices[a]).Normalized();
}

static bool IsSeenFromInside(const std::vector<Vector3>& vertices, std::span<const int> triangles) {
    glm::dvec3 sum(0);
    for (int vertex : triangles) sum += glm::dvec3(glm::vec3(vertices[vertex]));
    Vector3 middle = glm::vec3(sum / double(triangles.size()));
    for (size_t i = 0; i < triangles.size(); i += 3) {
        Vector3 front = FrontOf(vertices, triangles[i], triangles[i + 1], triangles[i + 2]);
        if (front != Vector3::Zero && Dot(front, vertices[triangles[i]] - middle) < 0.001f) return true;
    }
    return false;
}

// The edges that only one triangle has, in the direction of that triangle.
static std::set<std::pair<int, int>> FindGap(const std::vector<Vector3>& vertices, std::span<const int> triangles) {
    // Most faces have vertices of their own: the first vertex at a place stands for all.
    std::map<std::array<float, 3>, int> corners;
    auto cornerAt = [&](size_t i) {
        const Vector3& place = vertices[triangles[i]];
        return corners.try_emplace({place.x, place.y, place.z}, triangles[i]).first->second;
    };
    std::set<std::pair<int, int>> gap;
    for (size_t i = 0; i < triangles.size(); ++i) {
        int from = cornerAt(i), to = cornerAt(i % 3 == 2 ? i - 2 : i + 1);
        if (from != to && !gap.erase({to, from})) gap.emplace(from, to);
    }
    return gap;
}

std::vector<Solid> FindSolids(const Ground& ground) {
    const std::vector<Vector3>& vertices = ground.Vertices;
    std::vector<Solid> solids;
    for (size_t i = 0; i < ground.Bodies.size(); ++i) {
        size_t begin = size_t(ground.Bodies[i]) * 3;
        size_t end = i + 1 < ground.Bodies.size() ? size_t(ground.Bodies[i + 1]) * 3 : ground.Triangles.size();
        auto triangles = std::span(ground.Triangles).subspan(begin, end - begin);
        if (triangles.empty() || IsSeenFromInside(vertices, triangles)) continue;

        Solid solid{{triangles.begin(), triangles.end()}, {vertices[triangles[0]], {}}};
        bool standsOnGap = true;
        auto gap = FindGap(vertices, triangles);
        for (auto [from, to] : gap) {
            int corner = gap.begin()->first;
            Vector3 front = FrontOf(vertices, to, from, corner);
            if (front != Vector3::Zero && front.y > -0.5f) standsOnGap = false;
            solid.Triangles.insert(solid.Triangles.end(), {to, from, corner});
        }
        for (int vertex : triangles) solid.Box.Enclose(vertices[vertex]);
        if (standsOnGap) solids.push_back(std::move(solid));
    }
    return solids;
}

}  // namespace engine
