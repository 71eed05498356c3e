#pragma once

#include "engine/maths/vectors.h"

// Rotations along a spline: they go smoothly through the rotations of its points.
struct MathUtils {
    using Quaternion = engine::Quaternion;

    static float GetQuatLength(const Quaternion& q);
    static Quaternion GetQuatConjugate(const Quaternion& q);
    static Quaternion GetQuatLog(const Quaternion& q);
    static Quaternion GetQuatExp(const Quaternion& q);

    // The turn may go the longer way, and the result is not normalised.
    static Quaternion Slerp(const Quaternion& p, const Quaternion& q, float t);
    // A turn between q0 and q1, with their control points a0 and a1.
    static Quaternion GetQuatSquad(float t, const Quaternion& q0, const Quaternion& q1, const Quaternion& a0,
                                   const Quaternion& a1);
    // The control point of q1, which stands between q0 and q2.
    static Quaternion GetSquadIntermediate(const Quaternion& q0, const Quaternion& q1, const Quaternion& q2);

    // Goes from 0 to 1, speeding up until k1 and slowing down from k2 on.
    static float Ease(float t, float k1, float k2);
};
