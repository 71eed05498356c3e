// The frames in which messages travel over a connection. All numbers are little-endian, without gaps between them.
#pragma once

#include <bit>
#include <cstdint>
#include <vector>

struct LPackHeader {
    static constexpr int LPACK_HEADER_SIZE = 4;
    // The longest frame that the client sends.
    static constexpr int MAX_LPACK_SIZE = 512;

    uint16_t m_wPackSize;  // of the whole frame
    uint16_t m_wPackCount = 1;

    // Of what follows this header.
    int Length() const { return m_wPackSize - LPACK_HEADER_SIZE; }
};

struct MPackInfo {
    uint16_t m_wMPackSize;  // of the frame without its LPackHeader
    uint16_t m_wMPackFlag;
};

// Flags from BIGPACK to BIGPACK_END mark a slice of a message; all others a whole one.
enum MPackFlag {
    TCP_MESSAGE_NOMALPACK = 0,
    TCP_MESSAGE_NOMALPACK_END = 127,
    TCP_MESSAGE_TYPE_BIGPACK = 128,
    TCP_MESSAGE_TYPE_BIGPACK_END = 154,
    TCP_MESSAGE_TYPE_PING = 155,
    TCP_MESSAGE_TYPE_PING_END = 254,
    TCP_MESSAGE_TYPE_END = 255
};

struct MPackHeader {
    static constexpr int MPACK_HEADER_SIZE = 10;
    static constexpr int MPACK_MAX_SIZE = LPackHeader::MAX_LPACK_SIZE - LPackHeader::LPACK_HEADER_SIZE;
    // Longer bodies go out in slices.
    static constexpr int MPACK_MAX_DATA_SIZE = MPACK_MAX_SIZE - MPACK_HEADER_SIZE;

    MPackInfo m_wMPackInfo;
    uint16_t m_wType;  // the message's id
    uint16_t m_wConnectionID = 0;
    uint16_t m_wTransClientConnectID = 0;

    // The frames are counted in the last field.
    uint16_t& m_wPackID() { return m_wTransClientConnectID; }
    // Of what follows this header.
    int Length() const { return m_wMPackInfo.m_wMPackSize - MPACK_HEADER_SIZE; }
};

// What every frame begins with.
struct AllPack {
    LPackHeader m_lPackHeader;
    MPackHeader m_mPakcHeader;
};

// What the data of a slice begins with.
struct BigPackHeader {
    static constexpr int BPACK_HEADER_SIZE = 12;
    // How much of the body fits into one slice.
    static constexpr int MAX_BIGPACK_DATA_SIZE = 476;

    uint16_t m_wWholePackSize;  // of the whole message's body
    uint16_t m_wCurPackSize;    // of this slice's part
    uint16_t m_wSlicePackID;    // from 0
    uint16_t m_wCurPos;         // where in the body the part belongs
    uint32_t m_dwBigPackID;     // counts the sliced messages
};

// The headers travel as they lie in memory.
static_assert(std::endian::native == std::endian::little && sizeof(LPackHeader) == LPackHeader::LPACK_HEADER_SIZE &&
              sizeof(MPackHeader) == MPackHeader::MPACK_HEADER_SIZE &&
              sizeof(BigPackHeader) == BigPackHeader::BPACK_HEADER_SIZE);

// One message of a frame.
struct MsgStruct {
    MPackHeader m_mPackHeader{};
    std::vector<uint8_t> m_data;
};

// A message with its number and an error code.
struct MsgPacket {
    uint16_t id = 0;
    int32_t seq = 0;
    uint16_t errNo = 0;  // errno is the C library's macro
    std::vector<uint8_t> data;
};
