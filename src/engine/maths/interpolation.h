// Ways from one value to another: straight, smoothed, and pulled by a spring.
#pragma once

#include <algorithm>
#include <cmath>
#include <type_traits>

#include "engine/maths/vectors.h"

namespace engine {

// 0 for what is not a number.
constexpr float Clamp01(float value) {
    return value > 0 ? std::min(value, 1.0f) : 0.0f;
}
inline bool NearlyEqual(float a, float b) {
    return std::abs(a - b) <= 1e-6f * std::max(std::abs(a), std::abs(b));
}

inline float LerpUnclamped(float from, float to, float share) {
    return from + (to - from) * share;
}
// Turns the short way.
Quaternion LerpUnclamped(const Quaternion& from, const Quaternion& to, float share);
// For vectors and colours.
template <class T>
requires std::is_class_v<T> T LerpUnclamped(const T& from, const T& to, float share) {
    return from + (to - from) * share;
}

// Stays between the two.
inline float Lerp(float from, float to, float share) {
    return LerpUnclamped(from, to, Clamp01(share));
}
template <class T>
requires std::is_class_v<T> T Lerp(const T& from, const T& to, float share) {
    return LerpUnclamped(from, to, Clamp01(share));
}

// One step of dt seconds toward the target, which is reached in about the smooth time and never passed. The caller
// keeps the velocity from step to step.
float SmoothDamp(float current, float target, float& velocity, float smoothTime, float maxSpeed, float dt);
Vector3 SmoothDamp(const Vector3& current, const Vector3& target, Vector3& velocity, float smoothTime, float maxSpeed,
                   float dt);

// How much of the way a spring pulls in dt seconds, in any number of steps.
inline float SpringShare(float strength, float dt) {
    return 1 - std::exp(-strength * dt);
}
template <class T>
T SpringLerp(const T& from, const T& to, float strength, float dt) {
    return LerpUnclamped(from, to, SpringShare(strength, dt));
}
// Slows the velocity, which is the way in a 60th of a second, and gives the way that it makes meanwhile.
template <class T>
T SpringDampen(T& velocity, float strength, float dt) {
    float share = SpringShare(strength, dt);
    T way = velocity * (60 * (strength == 0 ? dt : share / strength));
    velocity = velocity * (1 - share);
    return way;
}

}  // namespace engine
