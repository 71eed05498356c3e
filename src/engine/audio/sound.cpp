#include "engine/audio/sound.h"

#include <algorithm>
#include <cstring>
#include <stdexcept>

#include <fmt/format.h>
#include <sndfile.h>

#include "engine/assets/asset_kinds.h"

namespace engine {

static constexpr int HighestSoundRate = 192000;

// A place in the file, as the library wants to move it.
struct SoundDecoder::Cursor {
    Bytes File;
    sf_count_t Place = 0;

    static Cursor& Of(void* cursor) { return *static_cast<Cursor*>(cursor); }
    static sf_count_t Size(void* cursor) { return sf_count_t(Of(cursor).File->size()); }
    static sf_count_t Tell(void* cursor) { return Of(cursor).Place; }

    static sf_count_t Seek(sf_count_t offset, int from, void* cursor) {
        sf_count_t size = Size(cursor), base = from == SEEK_SET ? 0 : from == SEEK_CUR ? Tell(cursor) : size;
        return Of(cursor).Place = base + std::clamp(offset, -base, size - base);
    }

    static sf_count_t Read(void* to, sf_count_t wanted, void* cursor) {
        sf_count_t count = std::clamp<sf_count_t>(wanted, 0, Size(cursor) - Tell(cursor));
        if (count > 0) std::memcpy(to, Of(cursor).File->data() + Tell(cursor), size_t(count));
        Of(cursor).Place += count;
        return count;
    }
};

SoundDecoder::SoundDecoder(Bytes file) : m_Cursor(new Cursor{std::move(file)}) {
    SF_VIRTUAL_IO access{Cursor::Size, Cursor::Seek, Cursor::Read, nullptr, Cursor::Tell};
    SF_INFO info{};
    m_File = sf_open_virtual(&access, SFM_READ, &info, m_Cursor.get());
    if (!m_File) throw std::runtime_error(fmt::format("Expected an Ogg, WAV or MP3 sound: {}", sf_strerror(nullptr)));
    m_Channels = info.channels, m_Rate = info.samplerate, m_Frames = info.frames;
    // The greatest count stands for a file whose end is missing.
    bool hasLength = m_Frames > 0 && m_Frames < SF_COUNT_MAX;
    if (hasLength && m_Channels <= 2 && m_Rate > 0 && m_Rate <= HighestSoundRate) return;
    sf_close(m_File);
    throw std::runtime_error(fmt::format("Expected a whole sound in mono or stereo, found {} channels at {} Hz{}",
                                         m_Channels, m_Rate, hasLength ? "" : " without a length"));
}

SoundDecoder::~SoundDecoder() {
    sf_close(m_File);
}

size_t SoundDecoder::Read(std::span<float> samples) {
    sf_count_t wanted = sf_count_t(samples.size()) / m_Channels;
    sf_count_t frames = std::max<sf_count_t>(sf_readf_float(m_File, samples.data(), wanted), 0);
    m_FramesRead += frames;
    // Encoders may pad the length a little.
    m_MetDamage |= frames < wanted && m_Frames - m_FramesRead > m_Rate / 10;
    return size_t(frames * m_Channels);
}

void SoundDecoder::Rewind() {
    sf_seek(m_File, 0, SEEK_SET);
    m_FramesRead = 0;
}

static Ref<Sound> LoadSound(AssetFile& file) {
    auto bytes = std::make_shared<const std::vector<uint8_t>>(std::move(file.Bytes));
    float length = float(SoundDecoder(bytes).Length());
    return new Sound(bytes, length);
}

void AddAudioKinds(AssetKinds& kinds) {
    kinds.Add<Sound>({".ogg", ".wav", ".mp3"}, LoadSound);
}

}  // namespace engine
