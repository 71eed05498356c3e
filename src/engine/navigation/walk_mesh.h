// Ground as paths see it.
#pragma once

#include <memory>
#include <optional>
#include <stop_token>
#include <string>
#include <vector>

#include "engine/maths/vectors.h"

namespace engine {

// A point of a walk mesh and the polygon that it lies on.
struct MeshPoint {
    Vector3 Position;
    uint32_t Polygon = 0;
};

// Triangles to walk on; seen from above they go round clockwise.
struct Ground {
    std::vector<Vector3> Vertices;
    std::vector<int> Triangles;  // three vertex numbers each
    std::vector<uint8_t> Areas;  // the area of each triangle
    // The first triangle of each body, in their order. Solid bodies have no ground inside.
    std::vector<int> Bodies{};
    // Tells that nobody wants the ground any more. What measures it looks now and then, and throws.
    std::stop_token Ended{};

    void CheckWanted() const {
        if (Ended.stop_requested()) throw std::runtime_error("Nobody wants the ground any more");
    }
};

// Convex polygons side by side, each of one area from 0 to 31. Area masks have a bit for each area.
class WalkMesh {
 public:
    // The ground is measured in squares of the cell size: smaller ones follow it more exactly, and take longer.
    WalkMesh(const Ground& ground, float cellSize);
    // Flat ground of square cells. The first character of the first row lies at the corner, and the rows follow each
    // other along z: "." is area 0, a digit that area, anything else is blocked.
    WalkMesh(const std::vector<std::string>& rows, const Vector3& corner, float cellSize);
    ~WalkMesh();

    // The nearest point within a box around the given one.
    std::optional<MeshPoint> Nearest(const Vector3& point, const Vector3& reach, int areas) const;
    // The corners from start to end; none when there is no way.
    std::vector<Vector3> FindPath(const MeshPoint& start, const MeshPoint& end, int areas) const;
    // The same way from polygon to polygon: each point lies where it comes onto the polygon.
    std::vector<MeshPoint> FindWay(const MeshPoint& start, const MeshPoint& end, int areas) const;
    // The corners to the reachable place that is nearest to the goal; none when every such place is farther from the
    // goal than the distance.
    std::vector<Vector3> FindPathNear(const MeshPoint& start, const Vector3& goal, float distance, int areas) const;
    // The place at the height of its polygon.
    MeshPoint OnGround(MeshPoint place) const;
    // Where a step ends: it slides along the border instead of leading over it.
    MeshPoint Move(const MeshPoint& start, const Vector3& offset, int areas) const;

 private:
    struct Search;
    std::unique_ptr<Search> m_Search;
};

}  // namespace engine
