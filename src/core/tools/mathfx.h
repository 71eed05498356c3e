#pragma once

#include <numbers>

#include "engine/base/random.h"
#include "engine/maths/vectors.h"

// Measures on the ground, which ignore the height, and curves for values that change over time.
struct Mathfx {
    using Vector = engine::Vector3;

    static constexpr float Pi = std::numbers::pi_v<float>;
    static constexpr float SixteenPi = 16 * Pi, EightPi = 8 * Pi, FourPi = 4 * Pi, ThreePi = 3 * Pi, TwoPi = 2 * Pi;
    static constexpr float ThreeHalvesPi = 3 * Pi / 2, ThreeQuartersPi = 3 * Pi / 4, TwoThirdsPi = 2 * Pi / 3;
    static constexpr float HalfPi = Pi / 2, ThirdPi = Pi / 3, QuarterPi = Pi / 4;
    static constexpr float SixthPi = Pi / 6, EighthPi = Pi / 8, SixteenthPi = Pi / 16;
    static constexpr float OneOverPi = 1 / Pi, OneOverTwoPi = 1 / TwoPi;

    // The run's generator.
    static engine::Random& Random();

    static float Distance(const Vector& from, const Vector& to);
    static float SqrDistance(const Vector& from, const Vector& to);
    // The angle between two directions: 0 to 180 degrees.
    static float Angle(const Vector& from, const Vector& to);
    // Whether somebody has as good as not moved: by a tenth of the scale at most.
    static bool PositionEqual(const Vector& lastPos, const Vector& currentPos, int scale);

    // The value goes from 0 to 1 while the result goes from start to end. Beyond that only Lerp and Clerp go on.
    static float Lerp(float start, float end, float value);
    static float Hermite(float start, float end, float value);
    static Vector Hermite(const Vector& start, const Vector& end, float value);
    static float Sinerp(float start, float end, float value);
    static Vector Sinerp(const Vector& start, const Vector& end, float value);
    static float Coserp(float start, float end, float value);
    static Vector Coserp(const Vector& start, const Vector& end, float value);
    // Overshoots and settles.
    static float Berp(float start, float end, float value);
    // The short way between angles of 0 to 360 degrees.
    static float Clerp(float start, float end, float value);
    static float SmoothStep(float x, float min, float max);
    static float Bounce(float x);

    static bool Approx(float val, float about, float range);
    static bool Approx(const Vector& val, const Vector& about, float range);

    // The nearest point on the infinite line through both points.
    static Vector NearestPoint(const Vector& lineStart, const Vector& lineEnd, const Vector& point);
    // The nearest point on the line between both points.
    static Vector NearestPointStrict(const Vector& lineStart, const Vector& lineEnd, const Vector& point);
    static float DistanceFromPointToVector(const Vector& lineStart, const Vector& lineEnd, const Vector& point);

    // A point of the curve from st to en that ctrl bends, and its direction there.
    static Vector BezInterp(const Vector& st, const Vector& en, const Vector& ctrl, float t);
    static Vector BezDirection(const Vector& st, const Vector& en, const Vector& ctrl, float t);

    // Radians, from +z towards +x.
    static float GERC_CalcYawFromDir(float x, float z);
    static float GERC_CalcPitchFromDir(float x, float y, float z);
    static float GERC_CalcPitchFromDir(const Vector& direction) {
        return GERC_CalcPitchFromDir(direction.x, direction.y, direction.z);
    }

    // Halves go away from zero.
    static int Round(float value);
};
