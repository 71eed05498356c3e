#include "engine/maths/curve.h"

#include <algorithm>

namespace engine {

static bool IsEarlier(const Curve::Key& a, const Curve::Key& b) {
    return a.Time < b.Time;
}

Curve::Curve(std::vector<Key> keys) : m_Keys(std::move(keys)) {
    std::stable_sort(m_Keys.begin(), m_Keys.end(), IsEarlier);
}

float Curve::Evaluate(float time) const {
    if (m_Keys.empty()) return 0;
    if (!(time > m_Keys.front().Time)) return m_Keys.front().Value;
    if (time >= m_Keys.back().Time) return m_Keys.back().Value;

    const Key& b = *std::upper_bound(m_Keys.begin(), m_Keys.end(), Key{time}, IsEarlier);
    const Key& a = *(&b - 1);
    float length = b.Time - a.Time;
    float t = (time - a.Time) / length;
    float t2 = t * t, t3 = t2 * t;
    return (2 * t3 - 3 * t2 + 1) * a.Value + (t3 - 2 * t2 + t) * length * a.OutSlope + (t3 - t2) * length * b.InSlope +
           (3 * t2 - 2 * t3) * b.Value;
}

}  // namespace engine
