// Where sounds come from, and where they are heard.
#pragma once

#include <memory>

#include "engine/audio/sound.h"
#include "engine/objects/live.h"

namespace engine {

class SoundStream;

// The ears. Of several listeners the oldest counts; without one nothing is heard.
class AudioListener final : public Component {
 public:
    static constexpr bool OnePerObject = true;

    // Null when there is none.
    static Ref<AudioListener> Current();

    void OnEnable() override { Single<Live<AudioListener>>().Enter(*this); }
    void OnDisable() override { Single<Live<AudioListener>>().Leave(*this); }
};

// Plays a clip at the place of its object, in real time. It never starts by itself; deactivating stops it.
class AudioSource final : public Component {
 public:
    AudioSource();
    ~AudioSource() override;

    Ref<Sound> Clip;
    float Volume() const { return m_Volume; }
    // 0 to 1.
    void SetVolume(float volume);
    float Pitch = 1;
    bool Loops = false;
    // In degrees: at 0 the sound comes from the direction of its place, at 180 from all around.
    float Spread = 0;
    // How much the place of the sound matters, 0 to 1.
    float SpatialBlend = 0;
    // The spatial share of the sound falls off evenly, to silence at this distance.
    float MaxDistance = 500;

    // Plays the clip from its start. Without a clip, or while the source is not running, nothing happens.
    void Play();
    void Pause();
    // Plays on from where the source was paused.
    void Resume();
    void Stop();
    bool IsPlaying() const { return m_State == State::Playing && m_Playing; }
    bool IsPaused() const { return m_State == State::Paused; }

    void OnDisable() override { Stop(); }

 private:
    friend class Audio;
    enum class State { Stopped, Playing, Paused };

    void Advance(float seconds);
    // Tells the mixer how the source sounds now.
    void FeedStream();
    float SafePitch() const;

    float m_Volume = 1;
    State m_State = State::Stopped;
    Ref<Sound> m_Playing;
    double m_Time = 0;
    // Null without an output.
    std::unique_ptr<SoundStream> m_Stream;
};

}  // namespace engine
