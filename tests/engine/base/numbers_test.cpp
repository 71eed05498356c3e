#include <limits>

#include <gtest/gtest.h>

#include "engine/base/integers.h"
#include "engine/base/random.h"

namespace engine {

TEST(Integers, AnyFloatHasAnInt) {
    const struct {
        double value;
        int32_t cut;
    } cases[] = {
        {2.9, 2},
        {-2.9, -2},
        {2147483648.0, INT32_MIN},
        {-2147483649.0, INT32_MAX},
        {4294967301.0, 5},
        {1e19, 0},
        {-1e19, 0},
        {-9223372036854775808.0, 0},
        {std::numeric_limits<double>::quiet_NaN(), 0},
        {INFINITY, 0},
    };
    for (const auto& c : cases) EXPECT_EQ(ToInt32(c.value), c.cut) << c.value;
    EXPECT_EQ(WrappingAdd(INT32_MAX, 1), INT32_MIN);
    EXPECT_EQ(WrappingSubtract(INT32_MIN, 1), INT32_MAX);
    EXPECT_EQ(WrappingMultiply(65537, 65537), 131073);
}

TEST(Integers, HalvesRoundToEven) {
    EXPECT_EQ(RoundToInt32(0.5), 0);
    EXPECT_EQ(RoundToInt32(1.5), 2);
    EXPECT_EQ(RoundToInt32(-2.5), -2);
    EXPECT_EQ(RoundToPlaces(2.346, 2), 2.35);
    EXPECT_EQ(RoundToPlaces(0.125, 2), 0.12);
}

TEST(Random, StaysInItsRange) {
    Random random;
    random.Seed(1);
    const struct { int a, b, lowest, highest; } cases[] = {{3, 3, 3, 3}, {0, 2, 0, 1}, {2, 0, 1, 2}, {-2, 1, -2, 0}};
    for (const auto& c : cases) {
        int lowest = INT32_MAX, highest = INT32_MIN;
        for (int i = 0; i < 200; ++i) {
            int drawn = random.Range(c.a, c.b);
            lowest = std::min(lowest, drawn);
            highest = std::max(highest, drawn);
        }
        EXPECT_EQ(lowest, c.lowest) << c.a << " " << c.b;
        EXPECT_EQ(highest, c.highest) << c.a << " " << c.b;
    }
    random.Range(INT32_MIN, INT32_MAX);
    for (int i = 0; i < 200; ++i) {
        float drawn = random.Range(2.0f, -1.0f);
        EXPECT_TRUE(drawn >= -1 && drawn <= 2) << drawn;
        EXPECT_LE(random.InsideUnitSphere().Length(), 1.0001f);
    }
}

TEST(Random, RepeatsForASeed) {
    Random random;
    random.Seed(7);
    int first = random.Range(0, 1000000);
    random.Seed(7);
    EXPECT_EQ(random.Range(0, 1000000), first);
    EXPECT_NE(random.Range(0, 1000000), first);
}

}  // namespace engine
