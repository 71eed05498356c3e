#include "engine/maths/interpolation.h"

#include <glm/gtc/quaternion.hpp>

namespace engine {

Quaternion LerpUnclamped(const Quaternion& from, const Quaternion& to, float share) {
    return glm::slerp(glm::quat(from), glm::quat(to), share);
}

static float Limit(float value, float length) {
    return std::clamp(value, -length, length);
}
static Vector3 Limit(const Vector3& value, float length) {
    return ClampLength(value, length);
}

static bool HasPassed(float start, float target, float end) {
    return (target - start > 0) == (end > target);
}
static bool HasPassed(const Vector3& start, const Vector3& target, const Vector3& end) {
    return Dot(target - start, end - target) > 0;
}

// A critically damped spring, with its exponential as a quotient.
template <class T>
static T Damp(const T& current, const T& target, T& velocity, float smoothTime, float maxSpeed, float dt) {
    smoothTime = std::max(0.0001f, smoothTime);
    float omega = 2 / smoothTime;
    float x = omega * dt;
    float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
    T change = Limit(current - target, maxSpeed * smoothTime);
    T pull = (velocity + change * omega) * dt;
    velocity = (velocity - pull * omega) * decay;
    T result = (current - change) + (change + pull) * decay;
    if (!HasPassed(current, target, result)) return result;
    velocity = T();
    return target;
}

float SmoothDamp(float current, float target, float& velocity, float smoothTime, float maxSpeed, float dt) {
    return Damp(current, target, velocity, smoothTime, maxSpeed, dt);
}
Vector3 SmoothDamp(const Vector3& current, const Vector3& target, Vector3& velocity, float smoothTime, float maxSpeed,
                   float dt) {
    return Damp(current, target, velocity, smoothTime, maxSpeed, dt);
}

}  // namespace engine
