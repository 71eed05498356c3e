// Where sounds come from, and where they are heard.
#pragma once

#include <memory>

#include "engine/audio/sound.h"
#include "engine/objects/live.h"

namespace engine {

class SoundStream;

// The ears. Of several the oldest counts; without one nothing is heard.
class AudioListener final : public Component {
 public:
    static constexpr bool OnePerObject = true;

    // May be missing.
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
    // Degrees: at 0 it comes from its direction, at 180 from all around.
    float Spread = 0;
    // How much its place matters, 0 to 1.
    float SpatialBlend = 0;
    // That share falls off evenly, to silence at this distance.
    float MaxDistance = 500;

    // From the start. Nothing without a clip, or while it is not running.
    void Play();
    void Pause();
    // Goes on where it was paused.
    void Resume();
    void Stop();
    bool IsPlaying() const { return m_State == State::Playing && m_Playing; }
    bool IsPaused() const { return m_State == State::Paused; }

    void OnDisable() override { Stop(); }

 private:
    friend class Audio;
    enum class State { Stopped, Playing, Paused };

    void Advance(float seconds);
    // Tells the mixer how it sounds now.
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
