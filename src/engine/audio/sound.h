// Sounds and music as assets, and their decoding.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/assets/asset.h"

struct sf_private_tag;

namespace engine {

// Reads an Ogg, WAV or MP3 file in memory, piece by piece.
class SoundDecoder {
 public:
    using Bytes = std::shared_ptr<const std::vector<uint8_t>>;

    // Throws for what is no sound in mono or stereo.
    explicit SoundDecoder(Bytes file);
    ~SoundDecoder();
    SoundDecoder(const SoundDecoder&) = delete;

    int Channels() const { return m_Channels; }
    // Frames in a second; a frame has one sample of each channel.
    int Rate() const { return m_Rate; }
    double Length() const { return double(m_Frames) / m_Rate; }

    // Tells how many samples there were: fewer than fit only at the end, or where the file is damaged.
    size_t Read(std::span<float> samples);
    void Rewind();
    // The sound has ended well before its length.
    bool MetDamage() const { return m_MetDamage; }

 private:
    struct Cursor;

    std::unique_ptr<Cursor> m_Cursor;
    sf_private_tag* m_File = nullptr;
    int m_Channels = 0, m_Rate = 0;
    int64_t m_Frames = 0, m_FramesRead = 0;
    bool m_MetDamage = false;
};

// A sound stays as small as its file, and is decoded while it plays.
class Sound final : public Asset {
 public:
    Sound(SoundDecoder::Bytes file, float length) : File(std::move(file)), Length(length) {}

    const SoundDecoder::Bytes File;
    // In seconds.
    const float Length;
    // Damage is found, and logged, while the sound plays.
    bool IsDamaged = false;
};

}  // namespace engine
