#pragma once

#include "net/byte_buffer.h"

// A buff that an actor has got.
class CUpdataBuff {
 public:
    bool Serialize(ByteBuffer& buffer) {
        m_nStatusID = buffer.ReadInt();
        m_dwLGID = buffer.ReadInt();
        m_dwTime = buffer.ReadInt();
        m_yLayer = buffer.ReadByte();
        return true;
    }

    int m_nStatusID = 0;
    // The actor's CRID.
    int m_dwLGID = 0;
    int m_dwTime = 0;
    uint8_t m_yLayer = 0;
};
