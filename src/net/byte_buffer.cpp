/*
 * Turns values into the bytes of a message and back. Writing appends to m_Bytes wherever Postion
 * is, while fixed-width reads go through Take, which checks the bounds and moves Postion on. Text
 * reads go through ReadText, which tolerates missing bytes and can leave Postion past the end. The
 * bytes carry no types, so reads must follow the order and widths of the writes.
 */
#include "net/byte_buffer.h"

#include <algorithm>
#include <bit>
#include <limits>
#include <stdexcept>

#include "engine/base/integers.h"
#include "engine/base/text.h"

void ByteBuffer::WriteBytes(const std::vector<uint8_t>& value) {
    m_Bytes.insert(m_Bytes.end(), value.begin(), value.end());
}

void ByteBuffer::WriteBytes(const std::vector<uint8_t>& value, int offset, int length) {
    if (length < 1) return;
    // The sum is made in 64 bits, as two large ints could overflow.
    if (offset < 0 || int64_t(offset) + length > int64_t(value.size())) {
        throw std::out_of_range(
            fmt::format("Expected a part of {} bytes, found {} from {} on", value.size(), length, offset));
    }
    m_Bytes.insert(m_Bytes.end(), value.begin() + offset, value.begin() + offset + length);
}

void ByteBuffer::WriteInt64(const std::string& value) {
    WriteInt64(engine::Parse<int64_t>(value));
}

void ByteBuffer::WriteFloat(float value) {
    // The bit pattern goes out unchanged: 1.0f is 0x3F800000 and is written as 00 00 80 3F.
    Write(std::bit_cast<uint32_t>(value));
}

void ByteBuffer::WriteDouble(double value) {
    Write(std::bit_cast<uint64_t>(value));
}

void ByteBuffer::WriteString(std::string_view value) {
    WriteInt(int32_t(value.size()));
    m_Bytes.insert(m_Bytes.end(), value.begin(), value.end());
}

// Runs before anything is written, so a text that is too long leaves the buffer as it was.
template <class Unsigned>
static Unsigned TextLength(std::string_view text) {
    constexpr size_t Most = std::numeric_limits<Unsigned>::max();
    if (text.size() <= Most) return Unsigned(text.size());
    throw std::length_error(fmt::format("Expected a text of at most {} bytes, found {}", Most, text.size()));
}

void ByteBuffer::WriteStringByUShort(std::string_view value) {
    WriteUShort(TextLength<uint16_t>(value));
    m_Bytes.insert(m_Bytes.end(), value.begin(), value.end());
}

void ByteBuffer::WriteStringByByte(std::string_view value) {
    WriteByte(TextLength<uint8_t>(value));
    m_Bytes.insert(m_Bytes.end(), value.begin(), value.end());
}

const uint8_t* ByteBuffer::Take(int count) {
    // Postion can hold any int, hence the test for negative values and the sum in 64 bits.
    if (count < 0 || Postion < 0 || int64_t(Postion) + count > Length()) FailToRead(count);
    const uint8_t* taken = m_Bytes.data() + Postion;
    Postion += count;
    return taken;
}

void ByteBuffer::FailToRead(int count) const {
    throw ReadError(
        fmt::format("Expected {} bytes from {} on in a message, which has {}", count, Postion, m_Bytes.size()));
}

std::vector<uint8_t> ByteBuffer::ReadInt64ToList() {
    uint64_t value = ReadUInt64();
    std::vector<uint8_t> bits(64);
    // For the value 5, entries 0 and 2 are 1 and the others 0.
    for (size_t i = 0; i < bits.size(); ++i) bits[i] = value >> i & 1;
    return bits;
}

float ByteBuffer::ReadFloat() {
    return std::bit_cast<float>(ReadUInt());
}

double ByteBuffer::ReadDouble() {
    return std::bit_cast<double>(ReadUInt64());
}

std::vector<uint8_t> ByteBuffer::ReadBytes() {
    // Only a position past the end is pulled back; a negative one goes on to Take, which throws.
    Postion = std::min(Postion, Length());
    return ReadBytes(engine::WrappingSubtract(Length(), Postion));
}

std::vector<uint8_t> ByteBuffer::ReadBytes(int length) {
    const uint8_t* bytes = Take(length);
    return {bytes, bytes + length};
}

std::string ByteBuffer::ReadString() {
    int start = Postion;
    return ReadText(ReadInt(), start);
}

std::string ByteBuffer::ReadStringByByte() {
    int start = Postion;
    return ReadText(ReadByte(), start);
}

std::string ByteBuffer::ReadText(int length, int start) {
    if (length < 1) return "";
    // With 3 bytes left, a length of 5 is accepted: 3 bytes are copied, 2 stay zero, and Postion
    // ends 2 past the end.
    if (Postion < 0 || length > std::max(LongestBody, Length())) {
        Postion = start;
        FailToRead(length);
    }
    std::string text(size_t(length), '\0');
    if (Postion < Length()) {
        std::copy_n(m_Bytes.begin() + Postion, std::min(length, Length() - Postion), text.begin());
    }
    Postion = engine::WrappingAdd(Postion, length);
    return engine::ValidText(text);
}

float ByteBuffer::ReadFinite() {
    float number = ReadFloat();
    // Catches NaN and both infinities. Postion has already moved past the 4 bytes by then.
    if (!std::isfinite(number)) throw std::domain_error(fmt::format("expected a finite number, found {}", number));
    return number;
}
