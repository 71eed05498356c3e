// The way of all sounds to the loudspeaker.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/objects/app.h"

namespace engine {

// `Single<Audio>()` keeps the sources going. Without an output they play all the same, unheard.
class Audio final : public FrameService {
 public:
    static constexpr int MixRate = 44100;

    Audio();
    ~Audio() override;

    // The system's own device, or the one of this name. False, and a line in the log, when it is not to be had.
    bool OpenDevice(const std::string& name = "");
    // An output that nobody hears, for Mix.
    bool OpenBuffer();
    bool IsOpen() const { return m_Output != nullptr; }
    // The next seconds of the output that OpenBuffer opened, left and right in turns; empty for any other output.
    std::vector<float> Mix(float seconds);

    // The volume of everything, 0 to 1.
    float Volume() const { return m_Volume; }
    void SetVolume(float volume);

    void OnDrawing() override;
    void OnPause(bool paused) override;

 private:
    struct Output;
    static void Advance(float seconds);

    std::unique_ptr<Output> m_Output;
    float m_Volume = 1;
};

}  // namespace engine
