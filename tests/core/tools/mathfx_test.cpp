/*
 * Checks the geometry, curve and rotation helpers against values that can be worked out by hand.
 * The Mathfx tests cover distances on the ground, interpolation between two numbers or points, and
 * angles from directions. The MathUtils tests cover quaternions and an easing curve. Nothing is
 * shared between the tests but one helper that compares quaternions within a tolerance.
 */
#include "core/tools/mathfx.h"

#include "core/tools/math_utils.h"

using engine::Quaternion;
using engine::Vector3;

TEST(Mathfx, MeasuresOnTheGround) {
    // Height is left out: 3 and 4 on the ground give 5, whatever the 10 in y.
    EXPECT_FLOAT_EQ(Mathfx::Distance({0, 0, 0}, {3, 10, 4}), 5);
    EXPECT_FLOAT_EQ(Mathfx::SqrDistance({0, 0, 0}, {3, 10, 4}), 25);
    EXPECT_NEAR(Mathfx::Angle({1, 5, 0}, {0, -3, 1}), 90, 1e-3);
    // The axes are compared one by one: 0.1 on two of them passes, although that is 0.141 in a
    // straight line, while 0.11 on a single one fails. A larger last argument is more lenient.
    EXPECT_TRUE(Mathfx::PositionEqual({0, 0, 0}, {0.1f, 9, -0.1f}, 1));
    EXPECT_FALSE(Mathfx::PositionEqual({0, 0, 0}, {0, 0, 0.11f}, 1));
    EXPECT_TRUE(Mathfx::PositionEqual({0, 0, 0}, {0, 0, 0.11f}, 2));
}

TEST(Mathfx, CurvesGoFromStartToEnd) {
    float (*const curves[])(float, float, float) = {Mathfx::Lerp,   Mathfx::Hermite, Mathfx::Sinerp,
                                                    Mathfx::Coserp, Mathfx::Berp,    Mathfx::Clerp};
    for (auto* curve : curves) {
        EXPECT_NEAR(curve(2, 6, 0), 2, 1e-5);
        EXPECT_NEAR(curve(2, 6, 1), 6, 1e-5);
    }
    // 3t² - 2t³ at a quarter is 5/32. SmoothStep gets to the same share because 3 lies a quarter
    // of the way from 2 to 6.
    EXPECT_FLOAT_EQ(Mathfx::Hermite(0, 32, 0.25f), 5);
    EXPECT_FLOAT_EQ(Mathfx::SmoothStep(3, 2, 6), 5.0f / 32);
    EXPECT_NEAR(Mathfx::Sinerp(0, 2, 1.0f / 3), 1, 1e-5);
    EXPECT_NEAR(Mathfx::Coserp(0, 2, 2.0f / 3), 1, 1e-5);
    // The third point is the control point: the middle is a quarter of each end plus half of (2,
    // 4, 0). The direction is the plain derivative there, not brought to unit length.
    EXPECT_EQ(Mathfx::BezInterp({0, 0, 0}, {4, 0, 0}, {2, 4, 0}, 0.5f), Vector3(2, 2, 0));
    EXPECT_EQ(Mathfx::BezDirection({0, 0, 0}, {4, 0, 0}, {2, 4, 0}, 0.5f), Vector3(4, 0, 0));
    // Angles take the short way across 360 and are not wrapped back: from 350 by 30 degrees to
    // 380, halfway 365.
    EXPECT_FLOAT_EQ(Mathfx::Clerp(350, 20, 0.5f), 365);
    EXPECT_FLOAT_EQ(Mathfx::Clerp(20, 350, 0.5f), 5);
    // The plain version takes the line as endless, the strict one stops at its ends.
    EXPECT_EQ(Mathfx::NearestPoint({0, 0, 0}, {2, 0, 0}, {5, 3, 0}), Vector3(5, 0, 0));
    EXPECT_EQ(Mathfx::NearestPointStrict({0, 0, 0}, {2, 0, 0}, {5, 3, 0}), Vector3(2, 0, 0));
    EXPECT_EQ(Mathfx::Round(-2.5f), -3);
}

TEST(Mathfx, TurnsDirectionsIntoAngles) {
    const float half = 1.5707964f;
    const struct {
        float x, z, yaw;
    } cases[] = {{0, 1, 0}, {1, 0, half}, {0, -1, 2 * half}, {-1, 0, -half}, {1, 1, half / 2}};
    for (const auto& c : cases) EXPECT_NEAR(Mathfx::GERC_CalcYawFromDir(c.x, c.z), c.yaw, 1e-5) << c.x << " " << c.z;
    // Looking down is positive: a drop of 5 over a ground length of 5 is 45 degrees. Straight up
    // has no ground length and still gives a clean right angle.
    EXPECT_NEAR(Mathfx::GERC_CalcPitchFromDir(3, -5, 4), half / 2, 1e-5);
    EXPECT_NEAR(Mathfx::GERC_CalcPitchFromDir(0, 1, 0), -half, 1e-5);
}

// Adds up the differences of the four parts. A quaternion and its negative count as different
// here, although they turn things alike.
static void ExpectSame(const Quaternion& a, const Quaternion& b) {
    EXPECT_NEAR(std::abs(a.x - b.x) + std::abs(a.y - b.y) + std::abs(a.z - b.z) + std::abs(a.w - b.w), 0, 1e-5);
}

TEST(MathUtils, RotationsGoThroughTheirPoints) {
    const Quaternion p = Quaternion::Euler(0, 10, 0), q = Quaternion::Euler(0, 90, 0),
                     r = Quaternion::Euler(30, 120, 0);
    ExpectSame(MathUtils::Slerp(p, q, 0), p);
    ExpectSame(MathUtils::Slerp(p, q, 1), q);
    ExpectSame(MathUtils::Slerp(p, q, 0.5f), Quaternion::Euler(0, 50, 0));
    // Nearly opposite ones meet on the way.
    const Quaternion opposite = {-p.x, -p.y, -p.z, -p.w};
    // The plain formula would divide by the sine of the angle between the two, which is zero here.
    // Only the length is checked, as the path between them is not fixed.
    EXPECT_NEAR(MathUtils::GetQuatLength(MathUtils::Slerp(p, opposite, 0.5f)), 1, 1e-5);

    ExpectSame(MathUtils::GetQuatLog({0, 0, 0, 1}), {0, 0, 0, 0});
    ExpectSame(MathUtils::GetQuatExp({0, 0, 0, 0}), {0, 0, 0, 1});
    ExpectSame(MathUtils::GetQuatExp(MathUtils::GetQuatLog(r)), r);
    const Quaternion control = MathUtils::GetSquadIntermediate(p, q, r);
    // The control rotations bend the path between the ends but must not move the ends themselves.
    ExpectSame(MathUtils::GetQuatSquad(0, q, r, control, r), q);
    ExpectSame(MathUtils::GetQuatSquad(1, q, r, control, r), r);
}

TEST(MathUtils, EaseRunsWithoutAKink) {
    const float k1 = 0.3f, k2 = 0.7f, step = 1e-3f;
    EXPECT_NEAR(MathUtils::Ease(0, k1, k2), 0, 1e-5);
    EXPECT_NEAR(MathUtils::Ease(0.5f, k1, k2), 0.5, 1e-5);
    EXPECT_NEAR(MathUtils::Ease(1, k1, k2), 1, 1e-5);
    for (float k : {k1, k2}) {
        // Slopes just before and just after the joint, from differences over one small step. A
        // sudden change of speed where the curve passes from one piece to the next would set them
        // apart.
        float before = MathUtils::Ease(k, k1, k2) - MathUtils::Ease(k - step, k1, k2);
        float after = MathUtils::Ease(k + step, k1, k2) - MathUtils::Ease(k, k1, k2);
        EXPECT_NEAR(before / step, after / step, 0.02) << k;
    }
}
