// Rectangles.
#pragma once

#include "engine/maths/vectors.h"

namespace engine {

struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    friend bool operator==(const Rect& a, const Rect& b) {
        return Vector4(a.x, a.y, a.width, a.height) == Vector4(b.x, b.y, b.width, b.height);
    }
};

}  // namespace engine
