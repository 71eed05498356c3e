#pragma once

#include <cstdint>
#include <span>
#include <vector>

// Cuts the messages that go out into frames.
class PackResolver {
 public:
    // The frames of all connections are counted together, from the first number to the last and again.
    static constexpr int PACK_ID_CARD_MIN = 5, PACK_ID_CARD_MAX = 2000;
    // With the next connection the count begins anew.
    static void ResetIDCard();

    // The frames of one message, each as two parts: its LPackHeader, and the rest. Throws std::length_error for a body
    // that is too long for them.
    std::vector<std::vector<uint8_t>> Packing(uint16_t msgid, std::span<const uint8_t> rawDatagram);

 private:
    uint32_t m_nBigPackId = 0;
};
