/*
 * Checks interpolation, damping, springs and curves against worked values. The damping and spring
 * functions take the velocity by reference and update it, so the tests carry it from step to step
 * and check it along with the places.
 */
#include "engine/maths/interpolation.h"

#include <gtest/gtest.h>

#include "engine/maths/curve.h"

namespace engine {

TEST(Interpolation, ClampsOnlyWhenAsked) {
    EXPECT_EQ(Lerp(2.0f, 4.0f, 1.5f), 4);
    EXPECT_EQ(LerpUnclamped(2.0f, 4.0f, 1.5f), 5);
    EXPECT_EQ(Lerp(Vector3::Zero, Vector3(2, 4, 6), 0.5f), Vector3(1, 2, 3));
    EXPECT_EQ(LerpUnclamped(Color::Black, Color::White, 0.5f), Color::Grey);
    // A NaN position counts as the start.
    EXPECT_EQ(Lerp(1.0f, 2.0f, NAN), 1);
    // The short way from 350 to 30 degrees is 40 degrees through 0, so its middle is 10 and not
    // 190.
    Quaternion half = Lerp(Quaternion::Euler(0, 350, 0), Quaternion::Euler(0, 30, 0), 0.5f);
    EXPECT_NEAR(half.EulerAngles().y, 10, 1e-3);
    EXPECT_EQ(LerpUnclamped(Quaternion(), Quaternion::Euler(0, 30, 0), 2), Quaternion::Euler(0, 60, 0));
}

TEST(Interpolation, FloatsAreNearlyEqualRelatively) {
    EXPECT_TRUE(NearlyEqual(0, 0));
    EXPECT_TRUE(NearlyEqual(1e6f, 1e6f + 0.5f));
    EXPECT_FALSE(NearlyEqual(1e-6f, 2e-6f));
}

TEST(SmoothDamp, ReachesTheTargetAndNeverPassesIt) {
    float place = 0, velocity = 0;
    EXPECT_NEAR(SmoothDamp(0, 10, velocity, 0.5f, INFINITY, 0.1f), 0.615616f, 1e-5);
    EXPECT_NEAR(velocity, 10.725f, 1e-4);

    // So fast that the step would pass 1. The result stops exactly there and the velocity is
    // cleared.
    velocity = 1000;
    EXPECT_EQ(SmoothDamp(0, 1, velocity, 0.5f, INFINITY, 0.1f), 1);
    EXPECT_EQ(velocity, 0);

    velocity = 0;
    for (int i = 0; i < 100; ++i) place = SmoothDamp(place, 1, velocity, 0.1f, INFINITY, 1 / 30.0f);
    EXPECT_NEAR(place, 1, 1e-4);

    Vector3 way, speed;
    // Thirty steps of 1/30 make one second, so a top speed of 5 allows at most 5 units, in the
    // direction 3 to 4 of the target.
    for (int i = 0; i < 30; ++i) way = SmoothDamp(way, Vector3(300, 0, 400), speed, 0.1f, 5, 1 / 30.0f);
    EXPECT_GT(way.Length(), 4);
    EXPECT_LE(way.Length(), 5);
    EXPECT_NEAR(way.z / way.x, 4 / 3.0f, 1e-4);
}

TEST(Spring, GoesAsFarInManyStepsAsInOne) {
    float one = SpringLerp(0.0f, 10.0f, 8, 0.1f), many = 0;
    // Two copies of the speed, since SpringDampen slows the one it is given.
    Vector3 fast(6, 0, 0), slow(6, 0, 0), way;
    Vector3 once = SpringDampen(fast, 9, 0.1f);
    for (int i = 0; i < 10; ++i) {
        many = SpringLerp(many, 10.0f, 8, 0.01f);
        way += SpringDampen(slow, 9, 0.01f);
    }
    EXPECT_NEAR(one, 5.5067f, 1e-3);
    EXPECT_NEAR(many, one, 1e-4);
    // The speed 6 decays by exp(-9t) for 0.1 seconds; the factor 60 makes it a speed per sixtieth
    // of a second.
    EXPECT_NEAR(once.x, 60 * 6 * (1 - std::exp(-0.9f)) / 9, 1e-3);
    EXPECT_NEAR(way.x, once.x, 1e-3);
    EXPECT_NEAR(slow.x, fast.x, 1e-4);
    EXPECT_EQ(SpringDampen(fast, 0, 0), Vector3::Zero);
}

TEST(Curve, IsCubicBetweenItsKeys) {
    // Outside the keys the end values hold. With flat keys at 0 and 2, time 0.5 is a quarter of
    // the way: 3/16 - 2/64 = 0.15625. An outgoing slope of 2 adds 0.125 * 2 * 2 = 0.5 at the
    // middle. Keys may come unsorted, and of two at the same time the later one counts.
    const struct {
        Curve curve;
        float time, value;
    } cases[] = {
        {Curve(), 0.25f, 0.25f},
        {Curve(), -1, 0},
        {Curve(), 2, 1},
        {Curve(), NAN, 0},
        {Curve(std::vector<Curve::Key>()), 1, 0},
        {Curve({{1, 5, 0, 0}}), 3, 5},
        {Curve({{0, 0, 0, 0}, {2, 1, 0, 0}}), 0.5f, 0.15625f},
        {Curve({{0, 0, 0, 2}, {2, 1, 0, 0}}), 1, 1},
        {Curve({{1, 7, 0, 0}, {0, 1, 0, 0}, {1, 3, 0, 0}, {2, 3, 0, 0}}), 1, 3},
    };
    for (const auto& c : cases) EXPECT_FLOAT_EQ(c.curve.Evaluate(c.time), c.value) << c.time;
}

}  // namespace engine
