// One sound on its way to the mixer.
#pragma once

#include "engine/audio/sound.h"

namespace engine {

// Decodes a little ahead of what is heard. Needs an open output; where the mixer has no room for another, it is silent.
class SoundStream {
 public:
    explicit SoundStream(const Sound& sound);
    ~SoundStream();
    SoundStream(const SoundStream&) = delete;

    // The pan runs from -1, left, to 1.
    void SetMix(float gain, float pan, float pitch);
    // Hands over the next pieces, and has them played.
    void Feed(bool loops);
    // Pauses the sound until the next Feed.
    void Hold();
    // All of the sound has been heard.
    bool IsDrained() const { return !m_Source || (m_IsAtEnd && m_Queued == 0); }
    bool MetDamage() const { return m_Decoder.MetDamage(); }

 private:
    void DropPlayedBlocks();
    void QueueBlock(bool loops);

    SoundDecoder m_Decoder;
    unsigned m_Source = 0;
    int m_Queued = 0;
    bool m_IsAtEnd = false;
};

}  // namespace engine
