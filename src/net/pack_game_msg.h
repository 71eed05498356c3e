#pragma once

#include <cstdint>

// Coordinates as messages carry them: in 16 bits, so that one which is too far out wraps.
struct PositionPacking {
    static constexpr float MSG_POS_PRECISION = 0.05f;      // world units to a packed unit
    static constexpr float MSG_POS_PRECISION_INV = 20.0f;  // and the other way round

    static uint16_t PackMsgPosValue(float fPos);
    static float UnpackMsgPosValue(uint16_t shPos) { return float(shPos) * MSG_POS_PRECISION; }
};

// Packs positions and directions into the small integers that messages carry.
class PackGameMsg : public PositionPacking {
 public:
    static constexpr float OU_1PI = 3.1415927f;
    static constexpr float OU_2PI = 6.2831855f;
    static constexpr float OU_2PI_R = 0.15915494f;
    static constexpr int MAX_ROLENAME_LENGTH = 20;

    // An error and 0 for what is too far out.
    static uint16_t PackMsgPosValue(float fPos);

    // Angles in radians. The exact ones have 23040 steps to the turn.
    static uint16_t WriteExactDir(float fDir);
    static float ReadExactDir(uint16_t usDir) { return float(usDir) * 0.00027270769f; }
    static float ReadDir256(uint8_t yValue) { return float(yValue) * OU_2PI / 256; }
    // Throws std::out_of_range for an angle outside the turn.
    static uint8_t WriteDir256(float fValue);

    // Whether all bits of the flag are set.
    static bool IsHaveFlag(uint32_t dwValue, uint32_t dwFlag) { return (dwValue & dwFlag) == dwFlag; }
};
