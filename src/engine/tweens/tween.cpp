/*
 * Drives the tweens that are enabled. Enabling enters a tween in a shared live list and disabling
 * takes it out, while the frame service steps the running ones. A step waits for the delay, moves
 * the factor and shows it through Sample; a tween that plays once then ends in Finish.
 */
#include "engine/tweens/tween.h"

namespace engine {

void Tweens::OnMotion() {
    // A step can run handlers that enable, disable or destroy tweens, so the loop goes over a
    // snapshot and checks each tween again.
    for (const Ref<Tween>& tween : Single<Live<Tween>>().Snapshot()) {
        if (tween && tween->Running()) Guarded([&] { tween->Step(); });
    }
}

void Tween::OnEnable() {
    m_StartTime.reset();
    m_Moving = false;
    Single<Live<Tween>>().Enter(*this);
}

void Tween::OnDisable() {
    Single<Live<Tween>>().Leave(*this);
}

void Tween::Restart(float duration, const TweenStart& start) {
    Duration = duration;
    Delay = start.Delay;
    Style = TweenStyle::Once;
    Curve = {};
    if (!start.KeepHandlers) Finished.Clear();
    m_Factor = 0;
    m_StartTime.reset();
    m_Moving = false;
    Play(true);
}

void Tween::SkipIfInstant() {
    if (Duration > 0) return;
    m_Factor = 1;
    Sample(m_Factor);
    SetEnabled(false);
}

void Tween::Play(bool forward) {
    m_Forward = forward;
    SetEnabled(true);
}

void Tween::MoveTo(float factor) {
    m_Factor = factor;
    m_StartTime.reset();
    m_Moving = false;
    Sample(m_Factor);
}

void Tween::Step() {
    const Clock& clock = App::Get().Clock;
    double now = InGameTime ? clock.PreciseNow() : clock.PreciseFrameTime();
    // Taken at the first step after a reset; a later change of Delay has no effect until the next
    // reset.
    if (!m_StartTime) m_StartTime = now + double(Delay);
    if (now < *m_StartTime) return;
    // However late the frame is, the first one shows where the tween starts.
    float seconds = InGameTime ? clock.Delta() : clock.UnscaledDelta();
    Advance(std::exchange(m_Moving, true) ? seconds : 0);
}

void Tween::Advance(float seconds) {
    float step = Duration > 0 ? seconds / Duration : 1;
    m_Factor += m_Forward ? step : -step;
    if (Style == TweenStyle::Loop) {
        m_Factor -= std::floor(m_Factor);
    } else if (Style == TweenStyle::PingPong) {
        // The way there and back makes 2.
        m_Factor -= 2 * std::floor(m_Factor / 2);
        // Going forward from 0.9 by 0.3 gives 1.2, which is folded to 0.8 and turns the direction.
        // Going back, -0.1 has been wrapped to 1.9 above, which is folded to 0.1 and turns it
        // forward again.
        if (m_Factor > 1) {
            m_Factor = 2 - m_Factor;
            m_Forward = !m_Forward;
        }
    } else {
        // Added float steps may stop just short of the end, say at 0.999995, and would cost one
        // more frame.
        constexpr float rounding = 1e-5f;
        float way = m_Forward ? m_Factor : 1 - m_Factor;
        if (way > 1 - rounding) return Finish();
    }
    Sample(m_Factor);
}

void Tween::Finish() {
    m_Factor = m_Forward ? 1 : 0;
    Sample(m_Factor);
    // Switched off before the event is raised, so that a handler that starts the tween again is
    // not undone.
    SetEnabled(false);
    Finished.Raise(this);
}

}  // namespace engine
