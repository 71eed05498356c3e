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
    if (unit.SquaredLength() == 0) return {};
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

Quaternion Quaternion::OfAxes(const glm::mat3& axes) {
    const Vector3 right = Vector3(axes[0]).Normalized();
    Vector3 up = Vector3(axes[1]).Normalized(), forward = Vector3(axes[2]).Normalized();
    // Two directions tell the third.
    if (up == Vector3::Zero) up = Cross(forward, right);
    if (forward == Vector3::Zero) forward = Cross(right, up);
    return LookRotation(forward, up);
}

Vector3 Quaternion::EulerAngles() const {
    auto positive = [](float radians) {
        float degrees = radians * RadiansToDegrees;
        if (degrees < 0) degrees += 360.0f;
        return degrees >= 360.0f ? 0.0f : degrees;
    };
    Vector3 forward = *this * Vector3::Forward;
    Vector3 right = *this * Vector3::Right;
    float level = std::hypot(forward.x, forward.z);
    float pitch = positive(std::atan2(-forward.y, level));
    // Straight up or down: yaw and roll turn about the same axis, so yaw takes it all.
    if (level < 1e-4f) return {pitch, positive(std::atan2(-right.z, right.x)), 0};
    float top = (*this * Vector3::Up).y;
    return {pitch, positive(std::atan2(forward.x, forward.z)), positive(std::atan2(right.y, top))};
}

float Angle(const Vector3& a, const Vector3& b) {
    return std::atan2(Cross(a, b).Length(), Dot(a, b)) * RadiansToDegrees;
}

template <class Vector>
static Vector Cut(const Vector& vector, float length) {
    return vector.SquaredLength() > length * length ? vector.Normalized() * length : vector;
}
Vector2 ClampLength(Vector2 vector, float length) {
    return Cut(vector, length);
}
Vector3 ClampLength(const Vector3& vector, float length) {
    return Cut(vector, length);
}

Color Color::FromHex(std::string_view digits, bool withAlpha) {
    auto digit = [&](size_t place) {
        char c = place < digits.size() ? digits[place] : 'F';
        if (c >= '0' && c <= '9') return c - '0';
        if (c >= 'a' && c <= 'f') return c - 'a' + 10;
        return c >= 'A' && c <= 'F' ? c - 'A' + 10 : 15;
    };
    auto part = [&](size_t place) { return float(digit(place) * 16 + digit(place + 1)) / 255.0f; };
    return {part(0), part(2), part(4), withAlpha ? part(6) : 1.0f};
}

}  // namespace engine
