// Angles in degrees that may lie any number of turns away from 0.
#pragma once

#include <cmath>

inline constexpr float FullTurn = 360, HalfTurn = 180;

// The same direction within one turn, with the angle's own sign: -30 stays -30.
inline float WithinOneTurn(float degrees) {
    return std::fmod(degrees, FullTurn);
}

// From 0 to 360.
inline float PositiveAngle(float degrees) {
    float reduced = WithinOneTurn(degrees);
    return reduced < 0 ? reduced + FullTurn : reduced;
}

// The turn of at most 180 degrees, to either side, that leads from one angle to the other.
inline float ShorterTurn(float from, float to) {
    float turn = PositiveAngle(to) - PositiveAngle(from);
    if (std::abs(turn) < HalfTurn) return turn;
    return turn > 0 ? turn - FullTurn : turn + FullTurn;
}
