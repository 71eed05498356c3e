#include "engine/objects/clock.h"

#include <algorithm>

namespace engine {

void Clock::Begin(float dt) {
    m_UnscaledDelta = dt;
    // Scripts may write any time scale. One that is no speed stands still, and beyond the greatest a frame would never
    // end.
    constexpr float GreatestScale = 100;
    m_Delta = TimeScale > 0 ? std::min(dt, MaxDelta) * std::min(TimeScale, GreatestScale) : 0;
    m_Now += double(m_Delta);
    m_FrameTime += double(dt);
    m_FrameStart = std::chrono::steady_clock::now();
    ++m_FrameCount;
}

double Clock::RealSeconds() const {
    if (!m_Real) return m_FrameTime;
    return m_FrameTime + std::chrono::duration<double>(std::chrono::steady_clock::now() - m_FrameStart).count();
}

}  // namespace engine
