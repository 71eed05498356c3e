// Shapes as they stand in the world: what a ray hits and which ones touch.
#pragma once

#include <cstdint>
#include <memory>
#include <mutex>
#include <optional>
#include <vector>

#include "engine/maths/shapes.h"

namespace engine {

// Triangles that rays and other shapes can meet; may be shared by many shapes.
class TriangleMesh {
 public:
    // Three vertex numbers for each triangle; seen from its front they go round clockwise.
    TriangleMesh(std::vector<Vector3> vertices, std::vector<uint32_t> triangles);
    ~TriangleMesh();

    const std::vector<Vector3> Vertices;
    const std::vector<uint32_t> Triangles;

    struct Tree;
    // Null without triangles. The tree is built for the first who asks, on any thread.
    Tree* Search() const;

 private:
    mutable std::once_flag m_Asked;
    mutable std::unique_ptr<Tree> m_Search;
};

// A box rounded by a radius, or triangles. A sphere is a point with a radius, a capsule a line along y with one.
struct Shape {
    // For the rounded box without scale, for triangles with it.
    glm::mat4 Placement{1};
    Vector3 Extents;
    float Radius = 0;
    std::shared_ptr<TriangleMesh> Triangles{};

    Bounds Box() const;
    // The way along a ray of this length and a direction of length 1 to where it enters the shape. A ray that starts
    // inside does not enter, and triangles are met from their front only.
    std::optional<float> Meet(const Ray& ray, float length) const;
    // Touching is enough.
    bool Touches(const Shape& other) const;
};

}  // namespace engine
