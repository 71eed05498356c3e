#include "engine/maths/vectors.h"

#include <glm/gtc/quaternion.hpp>

namespace engine {

Quaternion Quaternion::Euler(const Vector3& degrees) {
    Vector3 half = degrees * (0.5f * DegreesToRadians);
    Quaternion x(std::sin(half.x), 0, 0, std::cos(half.x));
    Quaternion y(0, std::sin(half.y), 0, std::cos(half.y));
    Quaternion z(0, 0, std::sin(half.z), std::cos(half.z));
    return y * x * z;
}

Quaternion Quaternion::AngleAxis(float degrees, const Vector3& axis) {
    Vector3 unit = axis.Normalized();
    float half = degrees * 0.5f * DegreesToRadians;
    float s = std::sin(half);
    return {unit.x * s, unit.y * s, unit.z * s, std::cos(half)};
}

Quaternion Quaternion::LookRotation(const Vector3& direction, const Vector3& up) {
    Vector3 forward = direction.Normalized();
    if (forward.SquaredLength() == 0) return {};
    Vector3 right = Cross(up, forward).Normalized();
    if (right.SquaredLength() == 0) {
        // Looking along the up vector: any side will do, as long as it is always the same.
        right = Cross(std::abs(forward.y) > 0.9f ? Vector3::Back * forward.y : Vector3::Up, forward).Normalized();
    }
    Vector3 top = Cross(forward, right);
    return glm::normalize(glm::quat_cast(glm::mat3(glm::vec3(right), glm::vec3(top), glm::vec3(forward))));
}

Vector3 Quaternion::EulerAngles() const {
    auto positive = [](float radians) {
        float degrees = radians * RadiansToDegrees;
        if (degrees < 0) degrees += 360.0f;
        return degrees >= 360.0f ? 0.0f : degrees;
    };
    float sine = 2.0f * (w * x - y * z);
    if (std::abs(sine) > 0.999999f) {
        // Straight up or down: yaw and roll turn about the same axis, so yaw takes it all.
        return {positive(std::copysign(Pi / 2, sine)), positive(std::atan2(2.0f * (w * y - x * z), 1.0f - 2.0f * (y * y + z * z))), 0};
    }
    return {positive(std::asin(sine)), positive(std::atan2(2.0f * (w * y + x * z), 1.0f - 2.0f * (x * x + y * y))),
            positive(std::atan2(2.0f * (w * z + x * y), 1.0f - 2.0f * (x * x + z * z)))};
}

}  // namespace engine
