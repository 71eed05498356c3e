#pragma once

#include <cstdint>

// The mark of a movement layer, which takes the place of a target position's height. Layer 2 is the air.
inline int MoveLayerMark(uint8_t layer) {
    return layer == 2 ? 1 << 20 : 1 << 16;
}
