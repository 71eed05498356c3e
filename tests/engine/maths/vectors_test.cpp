#include "engine/maths/vectors.h"

#include <gtest/gtest.h>

namespace engine {

TEST(Quaternion, TurnsForwardByYawThenPitch) {
    EXPECT_EQ(Quaternion::Euler(0, 90, 0) * Vector3::Forward, Vector3::Right);
    EXPECT_EQ(Quaternion::Euler(90, 0, 0) * Vector3::Forward, Vector3::Down);
    EXPECT_EQ(Quaternion::Euler(0, 90, 90) * Vector3::Right, Vector3::Up);
}

TEST(Quaternion, ReadsBackTheAnglesItWasMadeFrom) {
    for (const Vector3& angles : {Vector3(0, 0, 0), Vector3(10, 20, 30), Vector3(340, 350, 200), Vector3(90, 45, 0), Vector3(270, 200, 0)}) {
        Vector3 read = Quaternion::Euler(angles).EulerAngles();
        EXPECT_LT(Distance(read, angles), 0.1f) << read.x << " " << read.y << " " << read.z;
    }
}

TEST(Quaternion, LooksAlongAnyDirection) {
    for (const Vector3& direction : {Vector3::Up, Vector3::Down, Vector3::Back, Vector3(1, 2, 3).Normalized()}) {
        EXPECT_EQ(Quaternion::LookRotation(direction) * Vector3::Forward, direction);
    }
    EXPECT_EQ(Quaternion::LookRotation({}), Quaternion());
}

}  // namespace engine
