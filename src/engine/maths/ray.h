// Rays.
#pragma once

#include "engine/maths/vectors.h"

namespace engine {

struct Ray {
    Vector3 Origin;
    Vector3 Direction;  // of length 1

    Vector3 PointAt(float distance) const { return Origin + Direction * distance; }
};

}  // namespace engine
