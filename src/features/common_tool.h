#pragma once

#include <cstdint>

// What the scripts, and many classes of the game, use to reach the data tables and a set of helpers.
// Unfinished.
class CCommonTool {
 public:
    // The mark of a movement layer, which takes the place of a target position's height.
    static int GetMoveLayer(uint8_t iLayer) { return iLayer == 2 ? 1 << 20 : 1 << 16; }
};
