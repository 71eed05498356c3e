#include "engine/maths/shapes.h"

#include <glm/common.hpp>

namespace engine {

void Bounds::Enclose(const Vector3& point) {
    Enclose(Bounds(point, {}));
}

void Bounds::Enclose(const Bounds& box) {
    *this =
        FromMinMax(glm::min(glm::vec3(Min()), glm::vec3(box.Min())), glm::max(glm::vec3(Max()), glm::vec3(box.Max())));
}

bool Bounds::Intersects(const Bounds& other) const {
    Vector3 low = Min(), high = Max(), otherLow = other.Min(), otherHigh = other.Max();
    return low.x <= otherHigh.x && high.x >= otherLow.x && low.y <= otherHigh.y && high.y >= otherLow.y &&
           low.z <= otherHigh.z && high.z >= otherLow.z;
}

std::optional<float> Intersect(const Ray& ray, const Plane& plane) {
    float approach = Dot(ray.Direction, plane.Normal);
    if (std::abs(approach) < 1e-6f) return {};
    float distance = Dot(plane.Point - ray.Origin, plane.Normal) / approach;
    return distance >= 0 ? std::optional(distance) : std::nullopt;
}

}  // namespace engine
