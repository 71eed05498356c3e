/*
 * Turns a 64-bit integer into eight bytes and back, compares it with values from the scripts, and
 * formats it. Both byte conversions work by shifts, so the result does not depend on the byte
 * order of the machine.
 */
#include "scripting/lua_int64.h"

#include <stdexcept>

#include "engine/base/format.h"
#include "engine/base/text.h"
#include "engine/members/type_of.h"

LuaInt64::LuaInt64(const Bytes& bytes) : value(0) {
    if (bytes.size() < sizeof value) {
        throw std::invalid_argument(fmt::format("LuaInt64: expected 8 bytes, found {}", bytes.size()));
    }
    // Widened before the shift, because shifting a 32-bit int by 32 or more is undefined. The
    // bytes 1, 2 and six zeros give 1 + 2 * 256 = 513.
    for (size_t i = 0; i < sizeof value; ++i) value |= int64_t(uint64_t(bytes[i]) << 8 * i);
}

LuaInt64::Bytes LuaInt64::GetBytes() const {
    Bytes bytes;
    for (size_t i = 0; i < sizeof value; ++i) bytes.push_back(uint8_t(value >> 8 * i));
    return bytes;
}

LuaInt64::Bytes LuaInt64::GetBytes(const std::string& text) {
    return LuaInt64(engine::Parse<int64_t>(text)).GetBytes();
}

int LuaInt64::CompareTo(const engine::Value& other) const {
    if (other.IsNil()) return 1;
    if (auto boxed = other.GetRecord<LuaInt64>()) return CompareTo(*boxed);
    if (other.Is<int64_t>()) return CompareTo(other.Get<int64_t>());
    throw std::invalid_argument("Value is not a LuaInt64");
}

bool LuaInt64::Equals(const engine::Value& other) const {
    // Stricter than CompareTo, which returns 0 for an equal plain int64_t as well.
    auto boxed = other.GetRecord<LuaInt64>();
    return boxed && Equals(*boxed);
}

std::string LuaInt64::ToString(const std::string& format) const {
    // Beside the formats of all numbers there are those of whole ones: a letter, and perhaps the least digits.
    std::optional<uint8_t> digits = format.size() > 1 ? engine::TryParse<uint8_t>(format.substr(1)) : 0;
    // "X" alone means 0 digits. In "000" the rest parses too, but the letter is '0', which matches
    // no case and falls through to the general format.
    char letter = digits && !format.empty() ? format[0] : 0;
    if (letter == 'X') return fmt::format("{:0{}X}", uint64_t(value), *digits);
    if (letter == 'x') return fmt::format("{:0{}x}", uint64_t(value), *digits);
    // The width includes the minus sign, hence one more place: "D3" turns -5 into "-005".
    if (letter == 'D' || letter == 'd') return fmt::format("{:0{}}", value, *digits + (value < 0));
    return engine::Format("{0:" + format + "}", value);
}
