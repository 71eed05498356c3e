/*
 * Playback lives in an optional: Play fills it, Advance moves and poses it, and disabling or the
 * clip's end empties it.
 */
#include "engine/animation/simple_animation.h"

namespace engine {

void SimpleAnimation::OnEnable() {
    ClipPlayer::OnEnable();
    m_JustEnabled = true;
}

void SimpleAnimation::OnDisable() {
    ClipPlayer::OnDisable();
    m_Playback.reset();
}

void SimpleAnimation::Advance(float seconds, std::vector<Ref<Transform>>& posed) {
    // Not yet in OnEnable, so that others can still switch PlaysAutomatically off.
    if (std::exchange(m_JustEnabled, false) && PlaysAutomatically && !m_Playback) Play();
    if (!m_Playback) return;

    WrapMode mode = Clip ? Clip->WrapMode : WrapMode::Default;
    bool loops = mode == WrapMode::Loop || mode == WrapMode::PingPong;
    m_Playback->Advance(Clip, loops, double(seconds), m_DueEvents);
    m_Playback->Pose(Clip, loops, Host(), 1, posed);
    // Under ClampForever the playback is kept at the end, so the clip is still posed in later
    // frames and IsPlaying stays true.
    if (m_Playback->Position() >= 1 && !loops && mode != WrapMode::ClampForever) m_Playback.reset();
}

}  // namespace engine
