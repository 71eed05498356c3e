#pragma once

#include <cstdint>
#include <utility>
#include <vector>

// Bytes whose bits are set one by one: bit i of byte n is number 8 n + i. Places outside are ignored and read as 0.
class CMultiByte {
 public:
    explicit CMultiByte(std::vector<uint8_t> bytes) : m_Bytes(std::move(bytes)) {}

    void SetBit(int position, bool on) {
        if (position < 0 || size_t(position) / 8 >= m_Bytes.size()) return;
        uint8_t& byte = m_Bytes[size_t(position) / 8];
        int mask = 1 << position % 8;
        byte = uint8_t(on ? byte | mask : byte & ~mask);
    }
    void SetByte(int position, uint8_t byte) {
        if (position >= 0 && size_t(position) < m_Bytes.size()) m_Bytes[size_t(position)] = byte;
    }
    uint8_t GetByte(int position) const {
        return position >= 0 && size_t(position) < m_Bytes.size() ? m_Bytes[size_t(position)] : uint8_t(0);
    }

 private:
    std::vector<uint8_t> m_Bytes;
};
