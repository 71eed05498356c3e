#include "engine/audio/sound_stream.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include <AL/al.h>
#include <AL/alext.h>

namespace engine {

// Two seconds lie ready, for the frames in which a scene loads; a start decodes only the first half of a second.
static constexpr int BlocksInASecond = 4, MostQueuedBlocks = 8, BlocksInAFeed = 2;

SoundStream::SoundStream(const Sound& sound) : m_Decoder(sound.File) {
    alGenSources(1, &m_Source);
    if (!m_Source) return;
    // The distance is in the gain already.
    alSourcei(m_Source, AL_SOURCE_RELATIVE, AL_TRUE);
    alSourcef(m_Source, AL_ROLLOFF_FACTOR, 0);
}

SoundStream::~SoundStream() {
    if (!m_Source) return;
    // All blocks of a stopped source count as played.
    alSourceStop(m_Source);
    DropPlayedBlocks();
    alDeleteSources(1, &m_Source);
}

void SoundStream::SetMix(float gain, float pan, float pitch) {
    if (!m_Source) return;
    alSourcef(m_Source, AL_GAIN, gain);
    alSourcef(m_Source, AL_PITCH, pitch);
    alSource3f(m_Source, AL_POSITION, pan, 0, -std::sqrt(1 - pan * pan));
}

void SoundStream::Feed(bool loops) {
    if (!m_Source) return;
    // The state is asked first: a source that runs dry in between would begin again with blocks that have been heard.
    ALint state = 0;
    alGetSourcei(m_Source, AL_SOURCE_STATE, &state);
    DropPlayedBlocks();
    for (int i = 0; i < BlocksInAFeed && m_Queued < MostQueuedBlocks && (loops || !m_IsAtEnd); ++i) QueueBlock(loops);
    if (state != AL_PLAYING && m_Queued > 0) alSourcePlay(m_Source);
}

void SoundStream::Hold() {
    if (m_Source) alSourcePause(m_Source);
}

void SoundStream::DropPlayedBlocks() {
    ALint played = 0;
    alGetSourcei(m_Source, AL_BUFFERS_PROCESSED, &played);
    for (; played > 0; --played, --m_Queued) {
        ALuint block = 0;
        alSourceUnqueueBuffers(m_Source, 1, &block);
        alDeleteBuffers(1, &block);
    }
}

void SoundStream::QueueBlock(bool loops) {
    std::vector<float> samples(size_t((m_Decoder.Rate() / BlocksInASecond + 1) * m_Decoder.Channels()));
    size_t count = m_Decoder.Read(samples);
    while (loops && count < samples.size()) {
        m_Decoder.Rewind();
        size_t more = m_Decoder.Read(std::span(samples).subspan(count));
        if (more == 0) break;
        count += more;
    }
    m_IsAtEnd = count < samples.size();
    if (count == 0) return;
    // One sample that is not a number would spoil the whole mix.
    for (float& sample : samples) sample = std::isfinite(sample) ? std::clamp(sample, -1.0f, 1.0f) : 0;
    ALuint block = 0;
    alGenBuffers(1, &block);
    alBufferData(block, m_Decoder.Channels() == 1 ? AL_FORMAT_MONO_FLOAT32 : AL_FORMAT_STEREO_FLOAT32, samples.data(),
                 ALsizei(count * sizeof(float)), m_Decoder.Rate());
    alSourceQueueBuffers(m_Source, 1, &block);
    ++m_Queued;
}

}  // namespace engine
