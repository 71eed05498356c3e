#pragma once

#include <cstdint>

// Operations on the bits of 32-bit integers, for the scripts. Shifts count modulo 32; an index above 31 gives 0.
struct BitUtil {
    static constexpr int IntAnd(int a, int b) { return a & b; }
    static constexpr int IntOr(int a, int b) { return a | b; }
    static constexpr int IntXor(int a, int b) { return a ^ b; }
    static constexpr int IntNot(int value) { return ~value; }
    static constexpr int IntLeft(int value, int count) { return int(UIntLeft(uint32_t(value), count)); }
    // Copies the sign in.
    static constexpr int IntRight(int value, int count) { return value >> (count & 31); }
    static constexpr int IntSet(int value, uint8_t index, bool on) { return int(UIntSet(uint32_t(value), index, on)); }
    // Sets the bit or leaves it.
    static constexpr int IntOr(int value, uint8_t index, bool on) { return int(UIntOr(uint32_t(value), index, on)); }
    // Flips the bit, whatever the last argument is.
    static constexpr int IntXor(int value, uint8_t index, bool on) { return int(UIntXor(uint32_t(value), index, on)); }

    static constexpr uint32_t UIntAnd(uint32_t a, uint32_t b) { return a & b; }
    static constexpr uint32_t UIntOr(uint32_t a, uint32_t b) { return a | b; }
    static constexpr uint32_t UIntXor(uint32_t a, uint32_t b) { return a ^ b; }
    static constexpr uint32_t IntNot(uint32_t value) { return ~value; }
    static constexpr uint32_t UIntLeft(uint32_t value, int count) { return value << (count & 31); }
    static constexpr uint32_t UIntRight(uint32_t value, int count) { return value >> (count & 31); }
    static constexpr uint32_t UIntSet(uint32_t value, uint8_t index, bool on) {
        return index > 31 ? 0 : on ? value | 1u << index : value & ~(1u << index);
    }
    static constexpr uint32_t UIntOr(uint32_t value, uint8_t index, bool on) {
        return index > 31 ? 0 : value | uint32_t(on) << index;
    }
    static constexpr uint32_t UIntXor(uint32_t value, uint8_t index, bool) {
        return index > 31 ? 0 : value ^ 1u << index;
    }

    // Logs the value in decimal and binary digits.
    static void Print(uint32_t value);
};
