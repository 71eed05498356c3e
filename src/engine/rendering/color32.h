// Colours as pictures and vertices hold them.
#pragma once

#include <cstdint>

#include "engine/maths/vectors.h"

namespace engine {

struct Color32 {
    uint8_t r = 0, g = 0, b = 0, a = 0;

    constexpr Color32() = default;
    constexpr Color32(uint8_t r, uint8_t g, uint8_t b, uint8_t a = 255) : r(r), g(g), b(b), a(a) {}
    // Cut to 0..1 and rounded.
    Color32(const Color& color) : r(Byte(color.r)), g(Byte(color.g)), b(Byte(color.b)), a(Byte(color.a)) {}
    operator Color() const { return {r / 255.0f, g / 255.0f, b / 255.0f, a / 255.0f}; }

    friend bool operator==(const Color32&, const Color32&) = default;

 private:
    static uint8_t Byte(float share) { return share > 0 ? uint8_t(share < 1 ? share * 255 + 0.5f : 255) : 0; }
};

}  // namespace engine
