// Integers as the servers and tables count: every conversion has a result, and sums wrap.
#pragma once

#include <cmath>
#include <cstdint>

namespace engine {

// Cuts toward zero. Past the range of an int the low 32 bits of the 64-bit result are left. NaN, and numbers that 64
// bits can't hold, give 0.
constexpr int32_t ToInt32(double value) {
    constexpr double Limit = 9223372036854775808.0;
    if (!(value > -Limit && value < Limit)) return 0;
    return static_cast<int32_t>(static_cast<int64_t>(value));
}

// To the nearest integer, halves to the even one.
inline int32_t RoundToInt32(double value) {
    return ToInt32(std::nearbyint(value));
}
// To so many decimal places, halves likewise.
inline double RoundToPlaces(double value, int places) {
    double scale = std::pow(10.0, places);
    return std::nearbyint(value * scale) / scale;
}

constexpr int32_t WrappingAdd(int32_t a, int32_t b) {
    return static_cast<int32_t>(static_cast<uint32_t>(a) + static_cast<uint32_t>(b));
}
constexpr int32_t WrappingSubtract(int32_t a, int32_t b) {
    return static_cast<int32_t>(static_cast<uint32_t>(a) - static_cast<uint32_t>(b));
}
constexpr int32_t WrappingMultiply(int32_t a, int32_t b) {
    return static_cast<int32_t>(static_cast<uint32_t>(a) * static_cast<uint32_t>(b));
}

}  // namespace engine
