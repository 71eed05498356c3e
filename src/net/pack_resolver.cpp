#include "net/pack_resolver.h"

#include <stdexcept>

#include "engine/objects/app.h"
#include "engine/preferences/preferences.h"
#include "net/frame.h"

using Bytes = std::vector<uint8_t>;

static constexpr size_t LongestBody = 65535;
static constexpr size_t LongestFrameData = 498;
static constexpr size_t LongestSlice = LongestFrameData - sizeof(BigPackHeader) - 10;

// The count is kept with the settings.
static constexpr const char* IDCard = "m_wCurIDCard";

static uint16_t NextIDCard() {
    auto& preferences = engine::Single<engine::Preferences>();
    int current = preferences.GetInt(IDCard, PackResolver::PACK_ID_CARD_MIN);
    bool isLast = current >= PackResolver::PACK_ID_CARD_MAX;
    preferences.SetInt(IDCard, isLast ? PackResolver::PACK_ID_CARD_MIN : current + 1);
    return uint16_t(current);
}

void PackResolver::ResetIDCard() {
    engine::Single<engine::Preferences>().SetInt(IDCard, PACK_ID_CARD_MIN);
}

template <class Record>
static void AppendBytes(std::vector<uint8_t>& bytes, const Record& record) {
    static_assert(std::has_unique_object_representations_v<Record>);
    auto* begin = reinterpret_cast<const uint8_t*>(&record);
    bytes.insert(bytes.end(), begin, begin + sizeof record);
}

static void AppendFrame(std::vector<Bytes>& frames, uint16_t id, MPackFlag flag, const Bytes& data) {
    uint16_t size = uint16_t(sizeof(MPackHeader) + data.size());
    AppendBytes(frames.emplace_back(), LPackHeader{.m_wPackSize = uint16_t(sizeof(LPackHeader) + size)});
    Bytes& rest = frames.emplace_back();
    AppendBytes(rest, MPackHeader{{size, uint16_t(flag)}, id, 0, NextIDCard()});
    rest.insert(rest.end(), data.begin(), data.end());
}

std::vector<Bytes> PackResolver::Packing(uint16_t msgid, std::span<const uint8_t> rawDatagram) {
    size_t length = rawDatagram.size();
    if (length > LongestBody) {
        throw std::length_error(
            fmt::format("Expected at most {} bytes in message {}, found {}", LongestBody, msgid, length));
    }
    std::vector<Bytes> frames;
    if (length <= LongestFrameData) {
        AppendFrame(frames, msgid, TCP_MESSAGE_NOMALPACK, {rawDatagram.begin(), rawDatagram.end()});
        return frames;
    }
    for (uint16_t slice = 0; slice * LongestSlice < length; ++slice) {
        size_t position = slice * LongestSlice;
        auto part = rawDatagram.subspan(position, std::min(LongestSlice, length - position));
        Bytes data;
        AppendBytes(data,
                    BigPackHeader{uint16_t(length), uint16_t(part.size()), slice, uint16_t(position), m_nBigPackId});
        data.insert(data.end(), part.begin(), part.end());
        AppendFrame(frames, msgid, TCP_MESSAGE_TYPE_BIGPACK, data);
    }
    ++m_nBigPackId;
    return frames;
}
