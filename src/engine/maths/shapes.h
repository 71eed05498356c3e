// Boxes, rectangles, rays and planes.
#pragma once

#include <optional>

#include "engine/maths/vectors.h"

namespace engine {

// A box along the axes; an empty one lies at the origin.
struct Bounds {
    Vector3 Center, Extents;

    Bounds() = default;
    Bounds(const Vector3& center, const Vector3& size) : Center(center), Extents(size * 0.5f) {}
    static Bounds FromMinMax(const Vector3& min, const Vector3& max) { return {(min + max) * 0.5f, max - min}; }

    Vector3 Size() const { return Extents * 2; }
    Vector3 Min() const { return Center - Extents; }
    Vector3 Max() const { return Center + Extents; }

    // Grows until it holds the point or the box.
    void Enclose(const Vector3& point);
    void Enclose(const Bounds& box);
    // Touching is enough.
    bool Intersects(const Bounds& other) const;

    friend bool operator==(const Bounds&, const Bounds&) = default;
};

struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    friend bool operator==(const Rect&, const Rect&) = default;
};

struct Ray {
    Vector3 Origin, Direction;

    Vector3 At(float distance) const { return Origin + Direction * distance; }
};

struct Plane {
    Vector3 Normal, Point;
};

// How far along the ray the plane is hit, in lengths of the ray's direction. Nothing when the plane lies behind or
// beside it.
std::optional<float> Intersect(const Ray& ray, const Plane& plane);

}  // namespace engine
