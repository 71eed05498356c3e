// A float that changes over time, drawn by keys.
#pragma once

#include <vector>

namespace engine {

// Cubic between the keys; before the first and after the last one their values. Without keys it is 0.
class Curve {
 public:
    struct Key {
        float Time = 0, Value = 0;
        // The slopes with which the curve arrives and leaves.
        float InSlope = 0, OutSlope = 0;
    };

    // The line from (0, 0) to (1, 1).
    Curve() : Curve({{0, 0, 1, 1}, {1, 1, 1, 1}}) {}
    explicit Curve(std::vector<Key> keys);

    // In order of time.
    const std::vector<Key>& Keys() const { return m_Keys; }
    float Evaluate(float time) const;

 private:
    std::vector<Key> m_Keys;
};

}  // namespace engine
