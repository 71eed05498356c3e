/*
 * Cuts the received bytes into frames and hands complete messages to the receiver. Read appends to
 * ioBuff and takes frames off its front by the length in their first two bytes; ReadFrame passes a
 * whole message on at once or gathers slices in temp. Both buffers carry unfinished data over to
 * the next call, so a reader belongs to one connection and needs its bytes in order.
 */
#include "net/message_reader.h"

#include <utility>

#include "net/byte_buffer.h"
#include "net/pack_resolver.h"

// Takes the record off the front. Throws a ReadError when there are too few bytes.
template <class Record>
static Record TakeRecord(std::span<const uint8_t>& bytes) {
    auto record = PackResolver::BytesToStruct<Record>(bytes);
    bytes = bytes.subspan(sizeof record);
    return record;
}

void MessageReader::Read(std::span<const uint8_t> bytes, const Receiver& receiver) {
    ioBuff.insert(ioBuff.end(), bytes.begin(), bytes.end());
    std::span<const uint8_t> left(ioBuff);
    while (left.size() >= sizeof(uint16_t)) {
        size_t length = PackResolver::BytesToStruct<uint16_t>(left);
        // The length counts both headers, 4 and 10 bytes, so an empty message is a frame of 14.
        if (length < sizeof(AllPack)) {
            throw ReadError(fmt::format("Expected a frame of at least {} bytes, found {}", sizeof(AllPack), length));
        }
        if (length > left.size()) break;
        ReadFrame(left.first(length), receiver);
        left = left.subspan(length);
    }
    // Erased only after the loop, because left points into ioBuff.
    ioBuff.erase(ioBuff.begin(), ioBuff.end() - ptrdiff_t(left.size()));
}

void MessageReader::ReadFrame(std::span<const uint8_t> frame, const Receiver& receiver) {
    MPackHeader header = TakeRecord<AllPack>(frame).m_mPakcHeader;
    int flag = header.m_wMPackInfo.m_wMPackFlag;
    if (flag < TCP_MESSAGE_TYPE_BIGPACK || flag > TCP_MESSAGE_TYPE_BIGPACK_END) {
        return receiver(header.m_wType, {frame.begin(), frame.end()});
    }

    // The slices of a message come one after the other, so their numbers don't matter.
    auto slice = TakeRecord<BigPackHeader>(frame);
    size_t length = temp.size() + slice.m_wCurPackSize;
    if (slice.m_wCurPackSize > frame.size() || length > slice.m_wWholePackSize) {
        throw ReadError(fmt::format("Expected slices of together {} bytes, found {}, {} of them in a frame of {}",
                                    slice.m_wWholePackSize, length, slice.m_wCurPackSize, frame.size()));
    }
    temp.insert(temp.end(), frame.begin(), frame.begin() + slice.m_wCurPackSize);
    // A body of 1000 bytes in parts of 476, 476 and 48 is complete at position 952, as 952 + 48 =
    // 1000.
    if (slice.m_wCurPos + slice.m_wCurPackSize == slice.m_wWholePackSize) {
        receiver(header.m_wType, std::exchange(temp, {}));
    }
}
