#include "engine/audio/audio_source.h"

#include <cmath>

#include "engine/audio/audio.h"
#include "engine/audio/sound_stream.h"
#include "engine/log/log.h"
#include "engine/maths/interpolation.h"

namespace engine {

static constexpr float LowestPitch = 0.01f, HighestPitch = 8;

Ref<AudioListener> AudioListener::Current() {
    const auto& listeners = Single<Live<AudioListener>>().List();
    return listeners.empty() ? nullptr : listeners.begin()->second;
}

AudioSource::AudioSource() = default;
AudioSource::~AudioSource() = default;

void AudioSource::SetVolume(float volume) {
    m_Volume = Clamp01(volume);
}

void AudioSource::Play() {
    Stop();
    // While an object wakes up, one of its scripts may ask for the sound before the source is awake.
    SetEnabled(Enabled());
    if (!Clip || !Running()) return;
    m_Playing = Clip;
    m_State = State::Playing;
    m_Time = 0;
    if (Single<Audio>().IsOpen()) m_Stream = std::make_unique<SoundStream>(*Clip);
    Single<Live<AudioSource>>().Enter(*this);
}

void AudioSource::Pause() {
    if (m_State != State::Playing) return;
    m_State = State::Paused;
    if (m_Stream) m_Stream->Hold();
}

void AudioSource::Resume() {
    if (m_State == State::Paused) m_State = State::Playing;
}

void AudioSource::Stop() {
    if (m_State == State::Stopped) return;
    m_State = State::Stopped;
    m_Stream = nullptr;
    Single<Live<AudioSource>>().Leave(*this);
}

float AudioSource::SafePitch() const {
    return Pitch > LowestPitch ? std::min(Pitch, HighestPitch) : LowestPitch;
}

void AudioSource::Advance(float seconds) {
    if (!m_Playing) return Stop();
    if (m_State != State::Playing) return;
    m_Time += seconds * SafePitch();
    FeedStream();
    // What is heard lags behind the clock, and is not cut short.
    bool isOver = m_Time + Clock::Tolerance >= m_Playing->Length && (!m_Stream || m_Stream->IsDrained());
    if (isOver && !Loops) Stop();
}

void AudioSource::FeedStream() {
    if (!m_Stream) return;
    float gain = 0, pan = 0;
    if (Ref<AudioListener> listener = AudioListener::Current()) {
        const Transform& ears = listener->Placement();
        Vector3 way = ears.DirectionToLocal(Placement().Position() - ears.Position());
        float distance = way.Length(), blend = Clamp01(SpatialBlend);
        bool isAway = distance > 1e-3f;
        float nearness = !isAway ? 1 : distance < MaxDistance ? 1 - distance / MaxDistance : 0;
        gain = m_Volume * Single<Audio>().Volume() * Lerp(1, nearness, blend);
        if (isAway && nearness > 0) pan = way.x / distance * blend * (1 - Clamp01(Spread / 180));
    }
    m_Stream->SetMix(gain, std::clamp(pan, -1.0f, 1.0f), SafePitch());
    m_Stream->Feed(Loops);
    if (m_Stream->MetDamage() && !std::exchange(m_Playing->IsDamaged, true))
        LogError("Sound \"" + m_Playing->Name + "\" cannot be played whole: it is damaged");
}

}  // namespace engine
