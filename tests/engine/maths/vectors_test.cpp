#include "engine/maths/vectors.h"

#include <gtest/gtest.h>

namespace engine {

TEST(Quaternion, TurnsForwardByYawThenPitch) {
    EXPECT_EQ(Quaternion::Euler(0, 90, 0) * Vector3::Forward, Vector3::Right);
    EXPECT_EQ(Quaternion::Euler(90, 0, 0) * Vector3::Forward, Vector3::Down);
    EXPECT_EQ(Quaternion::Euler(0, 90, 90) * Vector3::Right, Vector3::Up);
}

TEST(Quaternion, ReadsBackTheAnglesItWasMadeFrom) {
    for (const Vector3& angles : {Vector3(0, 0, 0), Vector3(10, 20, 30), Vector3(340, 350, 200), Vector3(90, 45, 0),
                                  Vector3(270, 200, 0), Vector3(89.95f, 30, 20)}) {
        Vector3 read = Quaternion::Euler(angles).EulerAngles();
        EXPECT_LT(Distance(read, angles), 0.02f) << read.x << " " << read.y << " " << read.z;
    }
    Quaternion down = Quaternion::Euler(90, 45, 30);
    EXPECT_EQ(Quaternion::Euler(down.EulerAngles()), down);
}

TEST(Quaternion, TurnsAboutAnAxis) {
    EXPECT_EQ(Quaternion::AngleAxis(90, {0, 2, 0}), Quaternion::Euler(0, 90, 0));
    EXPECT_EQ(Quaternion::Yaw(Pi / 2), Quaternion::Euler(0, 90, 0));
    EXPECT_EQ(Quaternion::AngleAxis(90, {}), Quaternion());
    // The same rotation, written with the other sign.
    EXPECT_EQ(Quaternion::AngleAxis(-90, Vector3::Up), Quaternion::Euler(0, 270, 0));
}

TEST(Quaternion, LooksAlongAnyDirection) {
    for (const Vector3& direction : {Vector3::Up, Vector3::Down, Vector3::Back, Vector3(1, 2, 3).Normalized()}) {
        EXPECT_EQ(Quaternion::LookRotation(direction) * Vector3::Forward, direction);
    }
    EXPECT_EQ(Quaternion::LookRotation({}), Quaternion());
}

TEST(Vectors, HaveAnglesAndLengths) {
    EXPECT_FLOAT_EQ(Angle({1, 0, 0}, {0, 0, 3}), 90);
    EXPECT_FLOAT_EQ(Angle({1, 2, 3}, {-2, -4, -6}), 180);
    EXPECT_EQ(Angle({1, 0, 0}, {}), 0);
    EXPECT_EQ(ClampLength(Vector3(3, 0, 4), 10), Vector3(3, 0, 4));
    EXPECT_EQ(ClampLength(Vector2(3, 4), 1), Vector2(0.6f, 0.8f));
    EXPECT_EQ(Vector3(9e-6f, 0, 0).Normalized().x, 0);
}

TEST(Color, IsReadFromHexadecimalDigits) {
    const struct {
        const char* digits;
        bool withAlpha;
        Color color;
    } cases[] = {
        {"FF0033", false, {1, 0, 0.2f}},
        {"ff003300", false, {1, 0, 0.2f}},
        {"ff003300", true, {1, 0, 0.2f, 0}},
        {"0000", false, {0, 0, 1}},
        {"x0#000", false, {240 / 255.0f, 240 / 255.0f, 0}},
    };
    for (const auto& c : cases) EXPECT_EQ(Color::FromHex(c.digits, c.withAlpha), c.color) << c.digits;
}

}  // namespace engine
