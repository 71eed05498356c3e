// Vectors as Bullet takes them.
#pragma once

#include <LinearMath/btVector3.h>

#include "engine/maths/vectors.h"

namespace engine {

inline btVector3 ToBullet(const Vector3& v) {
    return {v.x, v.y, v.z};
}

}  // namespace engine
