// The frames in which messages travel over a connection. All numbers are little-endian, without gaps between them.
#pragma once

#include <bit>
#include <cstdint>

struct LPackHeader {
    uint16_t m_wPackSize;  // of the whole frame
    uint16_t m_wPackCount = 1;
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
    MPackInfo m_wMPackInfo;
    uint16_t m_wType;  // the message's id
    uint16_t m_wConnectionID = 0;
    uint16_t m_wTransClientConnectID = 0;  // counts the frames
};

// What every frame begins with.
struct AllPack {
    LPackHeader m_lPackHeader;
    MPackHeader m_mPakcHeader;
};

// What the data of a slice begins with.
struct BigPackHeader {
    uint16_t m_wWholePackSize;  // of the whole message's body
    uint16_t m_wCurPackSize;    // of this slice's part
    uint16_t m_wSlicePackID;    // from 0
    uint16_t m_wCurPos;         // where in the body the part belongs
    uint32_t m_dwBigPackID;     // counts the sliced messages
};

static_assert(sizeof(AllPack) == 14 && sizeof(BigPackHeader) == 12 && std::endian::native == std::endian::little);
