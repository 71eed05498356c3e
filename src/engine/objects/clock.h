// The clocks of a run.
#pragma once

#include <chrono>
#include <cstdint>

namespace engine {

// Constant during a frame, but for RealTime and TickCount, which are read at the moment of the call. Sums are kept in
// double and handed out as float.
class Clock {
 public:
    // A time as near as this counts as due, so that 1/30 s takes one frame at 30 frames per second.
    static constexpr double Tolerance = 0.0005;

    // dt, at most MaxDelta, times the time scale.
    float Delta() const { return m_Delta; }
    // dt itself, also at time scale 0.
    float UnscaledDelta() const { return m_UnscaledDelta; }
    float FixedDelta = 0.02f;
    float MaxDelta = 1e30f;
    // Scaled seconds since the start.
    float Now() const { return float(m_Now); }
    // Scaled seconds since the last single scene load ended.
    float SceneTime() const { return float(m_Now - m_SceneStart); }
    // Unscaled seconds since the start.
    float FrameTime() const { return float(m_FrameTime); }
    float RealTime() const { return float(RealSeconds()); }
    int64_t TickCount() const { return int64_t(RealSeconds() * 1000); }
    int FrameCount() const { return m_FrameCount; }

    double PreciseNow() const { return m_Now; }
    double PreciseFrameTime() const { return m_FrameTime; }

    // Counts from the next frame.
    float TimeScale = 1;
    int TargetFrameRate = 30;

    // For tests: the clocks go on from here.
    void SetNow(double seconds) { m_Now = seconds; }
    void SetFrameTime(double seconds) { m_FrameTime = seconds; }
    // From now on RealTime runs on between the frames, as in a run with a window.
    void FollowRealTime() { m_FrameStart = std::chrono::steady_clock::now(), m_Real = true; }

 private:
    friend class App;
    void Begin(float dt);
    double RealSeconds() const;

    float m_Delta = 0, m_UnscaledDelta = 0;
    double m_Now = 0, m_FrameTime = 0, m_SceneStart = 0;
    int m_FrameCount = 0;
    bool m_Real = false;
    std::chrono::steady_clock::time_point m_FrameStart;
};

}  // namespace engine
