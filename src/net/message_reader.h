#pragma once

#include <cstdint>
#include <functional>
#include <span>
#include <vector>

// Puts the messages together again that arrive over one connection as frames and slices, cut anywhere.
class MessageReader {
 public:
    using Receiver = std::function<void(uint16_t id, std::vector<uint8_t> body)>;

    // Calls the receiver with every message that the bytes complete. Throws a ReadError for what is no frame; the
    // connection can't go on then.
    void Read(std::span<const uint8_t> bytes, const Receiver& receiver);

 private:
    void ReadFrame(std::span<const uint8_t> frame, const Receiver& receiver);

    // The beginning of a frame.
    std::vector<uint8_t> ioBuff;
    // The slices so far of a message that is not complete yet.
    std::vector<uint8_t> temp;
};
