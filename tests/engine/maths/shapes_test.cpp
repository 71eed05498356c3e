#include "engine/maths/shapes.h"

#include <gtest/gtest.h>

namespace engine {

TEST(Bounds, EncloseAndIntersect) {
    Bounds box({1, 1, 1}, {2, 2, 2});
    box.Enclose(Vector3(4, 1, 1));
    EXPECT_EQ(box, Bounds::FromMinMax({0, 0, 0}, {4, 2, 2}));
    box.Enclose(Bounds({0, 0, 0}, {2, 2, 2}));
    EXPECT_EQ(box.Min(), Vector3(-1, -1, -1));
    EXPECT_EQ(box.Size(), Vector3(5, 3, 3));
    EXPECT_TRUE(box.Intersects(Bounds({5, 0, 0}, {2, 2, 2})));
    EXPECT_FALSE(box.Intersects(Bounds({5.1f, 0, 0}, {2, 2, 2})));
    EXPECT_EQ(Bounds().Size(), Vector3::Zero);
}

TEST(Ray, MeetsAPlaneOrMissesIt) {
    Plane ground{Vector3::Up, {7, 1, 7}};
    Ray down{{0, 5, 0}, {0, -2, 1}};
    ASSERT_TRUE(Intersect(down, ground));
    EXPECT_EQ(down.At(*Intersect(down, ground)), Vector3(0, 1, 2));
    EXPECT_FALSE(Intersect({{0, 5, 0}, Vector3::Up}, ground));
    EXPECT_FALSE(Intersect({{0, 5, 0}, Vector3::Right}, ground));
}

}  // namespace engine
