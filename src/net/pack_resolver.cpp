/*
 * Cuts a message into frames for sending. Packing decides between one frame and several slices,
 * and MakeLMPack builds each frame as two list entries, the outer header and then the rest. Every
 * frame takes its number from a count in the preferences, which all resolvers share; the id that
 * ties slices together belongs to the single resolver.
 */
#include "net/pack_resolver.h"

#include <stdexcept>

#include "engine/base/json.h"
#include "engine/objects/app.h"
#include "engine/preferences/preferences.h"
#include "net/byte_buffer.h"

using Bytes = PackResolver::Bytes;

// The count is kept with the settings.
static constexpr const char* IDCard = "m_wCurIDCard";

// The header gets the stored number, and the next one is stored: after 2000 comes 5, which is also
// the start when nothing is stored yet.
void PackResolver::NeedCalIDCard(MPackHeader& header) {
    auto& preferences = engine::Single<engine::Preferences>();
    int current = preferences.GetInt(IDCard, PACK_ID_CARD_MIN);
    preferences.SetInt(IDCard, current >= PACK_ID_CARD_MAX ? PACK_ID_CARD_MIN : current + 1);
    header.m_wPackID() = uint16_t(current);
}

void PackResolver::ResetIDCard() {
    engine::Single<engine::Preferences>().SetInt(IDCard, PACK_ID_CARD_MIN);
}

static Bytes WithHeader(const PlainRecord auto& header, PackResolver::ByteView data) {
    Bytes bytes = PackResolver::StructToBytes(header, sizeof header + data.size());
    std::ranges::copy(data, bytes.begin() + sizeof header);
    return bytes;
}

Bytes PackResolver::MakeLMPack(uint16_t msgid, uint16_t mpackflag, ByteView rawDatagram, std::vector<Bytes>& list) {
    // The sizes nest: this one covers the inner header and the data, and the outer header adds its
    // own length to it.
    uint16_t size = uint16_t(MPackHeader::MPACK_HEADER_SIZE + rawDatagram.size());
    list.push_back(StructToBytes(LPackHeader{.m_wPackSize = uint16_t(LPackHeader::LPACK_HEADER_SIZE + size)}));
    MPackHeader header{{size, mpackflag}, msgid};
    NeedCalIDCard(header);
    return WithHeader(header, rawDatagram);
}

std::vector<Bytes> PackResolver::Packing(uint16_t msgid, ByteView rawDatagram) {
    size_t length = rawDatagram.size();
    if (length > ByteBuffer::LongestBody) {
        throw std::length_error(
            fmt::format("Expected at most {} bytes in message {}, found {}", ByteBuffer::LongestBody, msgid, length));
    }
    std::vector<Bytes> frames;
    if (length <= MPackHeader::MPACK_MAX_DATA_SIZE) {
        // MakeLMPack adds the outer header to the list before push_back adds the result, so the
        // two parts stand in sending order.
        frames.push_back(MakeLMPack(msgid, TCP_MESSAGE_NOMALPACK, rawDatagram, frames));
        return frames;
    }
    constexpr size_t LongestSlice = BigPackHeader::MAX_BIGPACK_DATA_SIZE;
    // A body of two and a half times the longest slice gives three slices, the last one half full;
    // an exact multiple leaves no empty slice at the end.
    for (uint16_t slice = 0; slice * LongestSlice < length; ++slice) {
        size_t position = slice * LongestSlice;
        auto part = rawDatagram.subspan(position, std::min(LongestSlice, length - position));
        BigPackHeader header{uint16_t(length), uint16_t(part.size()), slice, uint16_t(position), m_nBigPackId};
        frames.push_back(MakeLMPack(msgid, TCP_MESSAGE_TYPE_BIGPACK, WithHeader(header, part), frames));
    }
    // Raised only after the loop, so that all slices of a message carry the same id.
    ++m_nBigPackId;
    return frames;
}

MsgStruct PackResolver::UnPacking(ByteView frame) {
    int count = BytesToStruct<LPackHeader>(frame).m_wPackCount;
    for (ByteView left = frame.subspan(LPackHeader::LPACK_HEADER_SIZE); count > 0; --count) {
        size_t size = BytesToStruct<MPackInfo>(left).m_wMPackSize;
        // A size beyond the end is cut to what is left, so a shortened last message passes, while
        // another one expected after it throws.
        left = left.subspan(std::min(size, left.size()));
    }
    return {};
}

void PackResolver::FailToRead(size_t expected, size_t found) {
    throw ReadError(fmt::format("Expected a header of {} bytes, found {}", expected, found));
}

Bytes PackResolver::GetByteFromObject(const engine::Json& object) {
    std::string text = object.dump();
    return {text.begin(), text.end()};
}

engine::Json PackResolver::GetObjectFromByte(ByteView bytes) {
    return engine::ParseJson(std::string(bytes.begin(), bytes.end()));
}

engine::Json PackResolver::BytesToObject(ByteView bytes) {
    return GetObjectFromByte(bytes);
}
