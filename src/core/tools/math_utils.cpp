#include "core/tools/math_utils.h"

#include <cmath>

#include "core/tools/mathfx.h"

using engine::Quaternion;

namespace {

constexpr float Pi = Mathfx::Pi;

Quaternion Sum(const Quaternion& p, float pShare, const Quaternion& q, float qShare) {
    return {pShare * p.x + qShare * q.x, pShare * p.y + qShare * q.y, pShare * p.z + qShare * q.z,
            pShare * p.w + qShare * q.w};
}

bool IsSmall(float sine) {
    return !(std::abs(double(sine)) > 0.0001);
}

}  // namespace

float MathUtils::GetQuatLength(const Quaternion& q) {
    return std::sqrt(q.x * q.x + q.y * q.y + q.z * q.z + q.w * q.w);
}

Quaternion MathUtils::GetQuatConjugate(const Quaternion& q) {
    return {-q.x, -q.y, -q.z, q.w};
}

Quaternion MathUtils::GetQuatLog(const Quaternion& q) {
    float scale = 1;
    if (std::abs(q.w) < 1) {
        float angle = std::acos(q.w), sine = std::sin(angle);
        if (!IsSmall(sine)) scale = angle / sine;
    }
    return {q.x * scale, q.y * scale, q.z * scale, 0};
}

Quaternion MathUtils::GetQuatExp(const Quaternion& q) {
    float angle = std::sqrt(q.x * q.x + q.y * q.y + q.z * q.z), sine = std::sin(angle);
    float scale = IsSmall(sine) ? 1 : sine / angle;
    return {q.x * scale, q.y * scale, q.z * scale, std::cos(angle)};
}

Quaternion MathUtils::Slerp(const Quaternion& p, const Quaternion& q, float t) {
    float cosine = p.x * q.x + p.y * q.y + p.z * q.z + p.w * q.w;
    if (double(1 + cosine) > 0.00001) {
        if (!(double(1 - cosine) > 0.00001)) return Sum(p, 1 - t, q, t);
        float angle = std::acos(cosine), sine = std::sin(angle);
        return Sum(p, std::sin((1 - t) * angle) / sine, q, std::sin(t * angle) / sine);
    }
    // Nearly opposite: every way is as short, so it goes over one that is square to both.
    Quaternion square = {-p.y, p.x, -p.w, p.z};
    return Sum(p, std::sin((1 - t) * Pi * 0.5f), square, std::sin(t * Pi * 0.5f));
}

Quaternion MathUtils::GetQuatSquad(float t, const Quaternion& q0, const Quaternion& q1, const Quaternion& a0,
                                   const Quaternion& a1) {
    return Slerp(Slerp(q0, q1, t), Slerp(a0, a1, t), 2 * t * (1 - t));
}

Quaternion MathUtils::GetSquadIntermediate(const Quaternion& q0, const Quaternion& q1, const Quaternion& q2) {
    Quaternion conjugate = GetQuatConjugate(q1);
    return q1 * GetQuatExp(Sum(GetQuatLog(conjugate * q0), -0.25f, GetQuatLog(conjugate * q2), -0.25f));
}

float MathUtils::Ease(float t, float k1, float k2) {
    float whole = k1 * 2 / Pi + k2 - k1 + (1 - k2) * 2 / Pi;
    float way;
    if (t < k1)
        way = k1 * (2 / Pi) * (std::sin(t / k1 * Pi / 2 - Pi / 2) + 1);
    else if (t < k2)
        way = 2 * k1 / Pi + t - k1;
    else
        way = 2 * k1 / Pi + k2 - k1 + (1 - k2) * (2 / Pi) * std::sin((t - k2) / (1 - k2) * Pi / 2);
    return way / whole;
}
