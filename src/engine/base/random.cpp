/*
 * Draws integers, floats and points from one seeded engine, so the same seed and order of calls
 * repeat the results.
 */
#include "engine/base/random.h"

namespace engine {

int Random::Range(int a, int b) {
    if (a == b) return a;
    // Unsigned, because the distance between two ints can exceed the range of int.
    uint32_t span = a < b ? uint32_t(b) - uint32_t(a) : uint32_t(a) - uint32_t(b);
    uint32_t step = std::uniform_int_distribution<uint32_t>(0, span - 1)(m_Engine);
    return int(a < b ? uint32_t(a) + step : uint32_t(a) - step);
}

float Random::Range(float a, float b) {
    double share = double(m_Engine()) / double(std::mt19937::max());
    return float(a * (1 - share) + b * share);
}

Vector3 Random::InsideUnitSphere() {
    while (true) {
        Vector3 point(Range(-1.0f, 1.0f), Range(-1.0f, 1.0f), Range(-1.0f, 1.0f));
        // Points in the cube's corners are drawn again, which keeps the density even; about half
        // pass.
        if (point.SquaredLength() <= 1) return point;
    }
}

}  // namespace engine
