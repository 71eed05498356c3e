#pragma once

#include <algorithm>
#include <concepts>
#include <cstdint>
#include <cstring>
#include <span>
#include <type_traits>
#include <vector>

#include "engine/base/json_fwd.h"
#include "net/frame.h"

// Whole numbers without gaps between them, which can travel as they lie in memory.
template <class T>
concept PlainRecord = std::has_unique_object_representations_v<T> && !std::convertible_to<T, std::span<const uint8_t>>;

// Cuts the messages that go out into frames, and turns headers into bytes and back.
class PackResolver {
 public:
    using Bytes = std::vector<uint8_t>;
    using ByteView = std::span<const uint8_t>;

    // The frames of all connections are counted together, from the first number to the last and again.
    static constexpr int16_t PACK_ID_CARD_MIN = 5, PACK_ID_CARD_MAX = 2000;
    // Gives the header the next number.
    static void NeedCalIDCard(MPackHeader& header);
    // The count of the frames begins anew with each connection.
    static void ResetIDCard();

    // The frames of one message, each as two parts: its LPackHeader, and the rest. Throws std::length_error for a body
    // that is too long for them.
    std::vector<Bytes> Packing(uint16_t msgid, ByteView rawDatagram);
    std::vector<Bytes> Packing(uint16_t msgid, const PlainRecord auto& value) {
        return Packing(msgid, StructToBytes(value));
    }
    // One frame: adds its first part to the list and returns the second.
    static Bytes MakeLMPack(uint16_t msgid, uint16_t mpackflag, ByteView rawDatagram, std::vector<Bytes>& list);
    // Steps over the messages of a frame that holds several, and keeps none: the result is empty. Throws a ReadError
    // when the frame ends before the last one begins.
    static MsgStruct UnPacking(ByteView frame);

    // The record's bytes, followed by zeros up to the size.
    template <PlainRecord Record>
    static Bytes StructToBytes(const Record& record, size_t size = sizeof(Record)) {
        Bytes bytes(std::max(size, sizeof record));
        std::memcpy(bytes.data(), &record, sizeof record);
        return bytes;
    }
    // The record at the front of the bytes. Throws a ReadError when there are fewer than the size or the record.
    template <PlainRecord Record>
    static Record BytesToStruct(ByteView bytes, size_t size = sizeof(Record)) {
        size = std::max(size, sizeof(Record));
        if (bytes.size() < size) FailToRead(size, bytes.size());
        Record record;
        std::memcpy(&record, bytes.data(), sizeof record);
        return record;
    }

    // Objects of any shape, in the form in which the engine keeps them: JSON. No server takes these.
    static Bytes GetByteFromObject(const engine::Json& object);
    // Null for no bytes; throws for those that are no object.
    static engine::Json GetObjectFromByte(ByteView bytes);
    static engine::Json BytesToObject(ByteView bytes);

 private:
    [[noreturn]] static void FailToRead(size_t expected, size_t found);

    uint32_t m_nBigPackId = 0;
};
