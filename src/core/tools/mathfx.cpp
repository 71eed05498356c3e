#include "core/tools/mathfx.h"

#include <algorithm>
#include <cmath>

#include "engine/base/integers.h"
#include "engine/maths/interpolation.h"
#include "engine/objects/app.h"

using Vector = engine::Vector3;

namespace {

Vector OnGround(const Vector& v) {
    return {v.x, 0, v.z};
}

float HermiteShare(float value) {
    return value * value * (3 - 2 * value);
}
float SineShare(float value) {
    return std::sin(value * Mathfx::HalfPi);
}
float CosineShare(float value) {
    return 1 - std::cos(value * Mathfx::HalfPi);
}

// How far along the line the point's projection lies, as a share of its length; 0 on a line without length.
float ShareOfLine(const Vector& start, const Vector& end, const Vector& point) {
    Vector line = end - start;
    float length = line.SquaredLength();
    return length > 0 ? Dot(point - start, line) / length : 0;
}

}  // namespace

engine::Random& Mathfx::Random() {
    return engine::App::Get().Random;
}

float Mathfx::Distance(const Vector& from, const Vector& to) {
    return engine::Distance(OnGround(from), OnGround(to));
}

float Mathfx::SqrDistance(const Vector& from, const Vector& to) {
    return OnGround(from - to).SquaredLength();
}

float Mathfx::Angle(const Vector& from, const Vector& to) {
    return engine::Angle(OnGround(from), OnGround(to));
}

bool Mathfx::PositionEqual(const Vector& lastPos, const Vector& currentPos, int scale) {
    float range = float(scale) * 0.1f;
    return std::abs(lastPos.x - currentPos.x) <= range && std::abs(lastPos.z - currentPos.z) <= range;
}

float Mathfx::Lerp(float start, float end, float value) {
    return (1 - value) * start + value * end;
}

float Mathfx::Hermite(float start, float end, float value) {
    return engine::Lerp(start, end, HermiteShare(value));
}

Vector Mathfx::Hermite(const Vector& start, const Vector& end, float value) {
    return engine::Lerp(start, end, HermiteShare(value));
}

float Mathfx::Sinerp(float start, float end, float value) {
    return engine::Lerp(start, end, SineShare(value));
}

Vector Mathfx::Sinerp(const Vector& start, const Vector& end, float value) {
    return engine::Lerp(start, end, SineShare(value));
}

float Mathfx::Coserp(float start, float end, float value) {
    return engine::Lerp(start, end, CosineShare(value));
}

Vector Mathfx::Coserp(const Vector& start, const Vector& end, float value) {
    return engine::Lerp(start, end, CosineShare(value));
}

float Mathfx::Berp(float start, float end, float value) {
    float v = std::clamp(value, 0.0f, 1.0f);
    float wave = std::sin(v * Pi * (0.2f + 2.5f * v * v * v));
    return engine::LerpUnclamped(start, end, (wave * std::pow(1 - v, 2.2f) + v) * (1 + 1.2f * (1 - v)));
}

float Mathfx::Clerp(float start, float end, float value) {
    float difference = end - start;
    if (difference < -180) return start + (360 - start + end) * value;
    if (difference > 180) return start - (360 - end + start) * value;
    return start + difference * value;
}

float Mathfx::SmoothStep(float x, float min, float max) {
    return HermiteShare((std::clamp(x, min, max) - min) / (max - min));
}

float Mathfx::Bounce(float x) {
    return std::abs(std::sin(6.28f * (x + 1) * (x + 1)) * (1 - x));
}

bool Mathfx::Approx(float val, float about, float range) {
    return std::abs(val - about) < range;
}

bool Mathfx::Approx(const Vector& val, const Vector& about, float range) {
    return (val - about).SquaredLength() < range * range;
}

Vector Mathfx::NearestPoint(const Vector& lineStart, const Vector& lineEnd, const Vector& point) {
    return lineStart + (lineEnd - lineStart) * ShareOfLine(lineStart, lineEnd, point);
}

Vector Mathfx::NearestPointStrict(const Vector& lineStart, const Vector& lineEnd, const Vector& point) {
    return engine::Lerp(lineStart, lineEnd, ShareOfLine(lineStart, lineEnd, point));
}

float Mathfx::DistanceFromPointToVector(const Vector& lineStart, const Vector& lineEnd, const Vector& point) {
    return engine::Distance(point, NearestPoint(lineStart, lineEnd, point));
}

Vector Mathfx::BezInterp(const Vector& st, const Vector& en, const Vector& ctrl, float t) {
    return (1 - t) * (1 - t) * st + 2 * (1 - t) * t * ctrl + t * t * en;
}

Vector Mathfx::BezDirection(const Vector& st, const Vector& en, const Vector& ctrl, float t) {
    return t * (2 * st - 4 * ctrl + 2 * en) + 2 * ctrl - 2 * st;
}

float Mathfx::GERC_CalcYawFromDir(float x, float z) {
    if (x > 0) return HalfPi - std::atan(z / x);
    if (x < 0) return -std::atan(z / x) - HalfPi;
    return z < 0 ? Pi : 0;
}

float Mathfx::GERC_CalcPitchFromDir(float x, float y, float z) {
    float ground = std::sqrt(x * x + z * z);
    if (ground == 0) return y < 0 ? HalfPi : -HalfPi;
    return -std::atan(y / ground);
}

int Mathfx::Round(float value) {
    return engine::ToInt32(value < 0 ? value - 0.5f : value + 0.5f);
}
