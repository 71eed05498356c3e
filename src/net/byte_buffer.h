#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

// Thrown where a message ends before what is read from it.
struct ReadError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// The body of a message on its way to or from a server. Writing appends; reading starts at Postion and moves it on.
// Numbers are little-endian, texts UTF-8 behind their length in bytes.
class ByteBuffer {
 public:
    // The longest that a message between client and server can be.
    static constexpr int LongestBody = 65535;

    ByteBuffer() = default;
    explicit ByteBuffer(std::vector<uint8_t> data) : m_Bytes(std::move(data)) {}

    // Where the next read starts. It may be set to anything.
    int Postion = 0;

    int Length() const { return int(m_Bytes.size()); }
    // All bytes, the ones already read included.
    const std::vector<uint8_t>& Buffer() const { return m_Bytes; }

    void WriteByte(uint8_t value) { m_Bytes.push_back(value); }
    void WriteBytes(const std::vector<uint8_t>& value);
    // A part outside the value throws std::out_of_range.
    void WriteBytes(const std::vector<uint8_t>& value, int offset, int length);
    void WriteBoolean(bool value) { WriteByte(value); }
    void WriteShort(int16_t value) { Write(uint16_t(value)); }
    void WriteUShort(uint16_t value) { Write(value); }
    void WriteInt(int32_t value) { Write(uint32_t(value)); }
    void WriteUInt(uint32_t value) { Write(value); }
    void WriteInt64(int64_t value) { Write(uint64_t(value)); }
    // A decimal number; anything else throws std::invalid_argument.
    void WriteInt64(const std::string& value);
    void WriteChar(char16_t value) { Write(uint16_t(value)); }
    void WriteFloat(float value);
    void WriteDouble(double value);
    void WriteString(std::string_view value);
    // Texts that are too long for the width of their length throw std::length_error.
    void WriteStringByUShort(std::string_view value);
    void WriteStringByByte(std::string_view value);

    // All reading functions throw a ReadError when too few bytes are left, and then leave the position alone.
    uint8_t ReadByte() { return Read<uint8_t>(); }
    bool ReadBoolean() { return ReadByte() != 0; }
    int16_t ReadShort() { return int16_t(Read<uint16_t>()); }
    uint16_t ReadUShort() { return Read<uint16_t>(); }
    int32_t ReadInt() { return int32_t(Read<uint32_t>()); }
    uint32_t ReadUInt() { return Read<uint32_t>(); }
    int64_t ReadInt64() { return int64_t(Read<uint64_t>()); }
    uint64_t ReadUInt64() { return Read<uint64_t>(); }
    // As text, since the numbers of scripts don't hold 64 bits.
    std::string ReadInt64ToString() { return std::to_string(ReadInt64()); }
    // The 64 bits, lowest first, each 0 or 1.
    std::vector<uint8_t> ReadInt64ToList();
    float ReadFloat();
    // A place or a direction: throws for what is no number, so that its message is lost.
    float ReadFinite();
    double ReadDouble();
    char16_t ReadChar() { return Read<uint16_t>(); }
    // The rest, which is nothing where a text has led the position past the end.
    std::vector<uint8_t> ReadBytes();
    std::vector<uint8_t> ReadBytes(int length);

    // In a text, zeros stand for bytes that are missing at the end of the message. Only a length that no message can
    // have is an error.
    std::string ReadString();
    std::string ReadString(int length) { return ReadText(length, Postion); }
    // In the encoding of the platform, which is UTF-8 too.
    std::string ReadStringEx(int length) { return ReadString(length); }
    std::string ReadStringByByte();

 private:
    template <class Unsigned>
    void Write(Unsigned value) {
        for (size_t i = 0; i < sizeof value; ++i) m_Bytes.push_back(uint8_t(value >> 8 * i));
    }
    template <class Unsigned>
    Unsigned Read() {
        const uint8_t* bytes = Take(sizeof(Unsigned));
        Unsigned value = 0;
        for (size_t i = 0; i < sizeof value; ++i) value = Unsigned(value | Unsigned(bytes[i]) << 8 * i);
        return value;
    }
    // The next bytes; moves the position past them.
    const uint8_t* Take(int count);
    // After a failure the position is back at the start, which lies before the text's length.
    std::string ReadText(int length, int start);
    [[noreturn]] void FailToRead(int count) const;

    std::vector<uint8_t> m_Bytes;
};
