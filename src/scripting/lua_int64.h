#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/value.h"

// A 64-bit integer in the hands of the scripts, whose own numbers cannot hold it exactly. Its bytes begin with the
// lowest.
class LuaInt64 {
 public:
    using Bytes = std::vector<uint8_t>;

    explicit LuaInt64(int64_t number) : value(number) {}
    // The first eight.
    explicit LuaInt64(const Bytes& bytes);

    int64_t value;

    Bytes GetBytes() const;
    // The bytes of a decimal number; throws for any other text.
    static Bytes GetBytes(const std::string& text);

    // 1 when this one is greater, -1 when it is smaller.
    int CompareTo(int64_t other) const { return (value > other) - (value < other); }
    int CompareTo(const LuaInt64& other) const { return CompareTo(other.value); }
    // Nil is smaller than any; throws for what is no 64-bit integer.
    int CompareTo(const engine::Value& other) const;
    bool Equals(int64_t other) const { return value == other; }
    bool Equals(const LuaInt64& other) const { return value == other.value; }
    // True only for an equal LuaInt64.
    bool Equals(const engine::Value& other) const;
    int GetHashCode() const { return int(value ^ value >> 32); }
    // In a format such as "000".
    std::string ToString(const std::string& format = "") const;
};
