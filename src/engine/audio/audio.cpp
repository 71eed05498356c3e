#include "engine/audio/audio.h"

#include <algorithm>

#include <AL/alc.h>
#include <AL/alext.h>

#include "engine/audio/audio_source.h"
#include "engine/audio/sound_stream.h"
#include "engine/base/integers.h"
#include "engine/log/log.h"
#include "engine/maths/interpolation.h"

namespace engine {

// The mixer's additions to the standard are reached by name.
template <class Function>
static Function MixerFunction(const char* name) {
    return reinterpret_cast<Function>(alcGetProcAddress(nullptr, name));
}

struct Audio::Output {
    ALCdevice* Device;
    ALCcontext* Context;
    bool IsBuffer;

    // Takes the device over. Null when there is none, or it cannot be used.
    static std::unique_ptr<Output> On(ALCdevice* device, const ALCint* format) {
        if (!device) return nullptr;
        std::unique_ptr<Output> output(new Output{device, alcCreateContext(device, format), format != nullptr});
        return output->Context && alcMakeContextCurrent(output->Context) ? std::move(output) : nullptr;
    }

    ~Output() {
        alcMakeContextCurrent(nullptr);
        if (Context) alcDestroyContext(Context);
        alcCloseDevice(Device);
    }
};

Audio::Audio() = default;
Audio::~Audio() = default;

bool Audio::OpenDevice(const std::string& name) {
    if (!m_Output) m_Output = Output::On(alcOpenDevice(name.empty() ? nullptr : name.c_str()), nullptr);
    if (!m_Output) LogWarning("There is no sound device: nothing will be heard");
    return IsOpen();
}

bool Audio::OpenBuffer() {
    const ALCint format[] = {ALC_FREQUENCY,  MixRate, ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT,
                             ALC_FLOAT_SOFT, 0};
    auto open = MixerFunction<LPALCLOOPBACKOPENDEVICESOFT>("alcLoopbackOpenDeviceSOFT");
    if (!m_Output && open) m_Output = Output::On(open(nullptr), format);
    return m_Output && m_Output->IsBuffer;
}

std::vector<float> Audio::Mix(float seconds) {
    if (!m_Output || !m_Output->IsBuffer) return {};
    constexpr int Piece = MixRate / 30;
    int frames = std::max(0, ToInt32(seconds * MixRate));
    std::vector<float> samples(size_t(frames) * 2);
    auto render = MixerFunction<LPALCRENDERSAMPLESSOFT>("alcRenderSamplesSOFT");
    for (int done = 0; done < frames; done += Piece) {
        Advance(0);
        render(m_Output->Device, samples.data() + size_t(done) * 2, std::min(Piece, frames - done));
    }
    return samples;
}

void Audio::SetVolume(float volume) {
    m_Volume = Clamp01(volume);
}

void Audio::Advance(float seconds) {
    for (const Ref<AudioSource>& source : Single<Live<AudioSource>>().Snapshot()) source->Advance(seconds);
}

// After the late updates, when everything stands where it is seen.
void Audio::OnDrawing() {
    Advance(App::Get().Clock.UnscaledDelta());
}

// No frame runs during a pause; the next frame lets the sources go on.
void Audio::OnPause(bool paused) {
    if (!paused) return;
    for (const auto& [id, source] : Single<Live<AudioSource>>().List()) {
        if (source->m_Stream) source->m_Stream->Hold();
    }
}

}  // namespace engine
