/*
 * Averages the frame rate over windows of at least half a second: 31 frames in 0.5 s show as "62
 * FPS". The label is empty until the first window ends.
 */
#include "shell/debug/frame_rate_counter.h"

void FrameRateCounter::OnOverlay(engine::DebugOverlay& overlay) {
    ++m_Frames;
    m_Seconds += engine::App::Get().Clock.UnscaledDelta();
    if (m_Seconds >= 0.5f) {
        m_Text = fmt::format("{:.0f} FPS", float(m_Frames) / m_Seconds);
        m_Frames = 0;
        m_Seconds = 0;
    }
    overlay.Label(m_Text);
}
