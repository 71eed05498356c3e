// What the game server tells of the world's characters.
#pragma once

#include "sample/server/world.h"

namespace sample {

Message CreationOf(const Role& role);
Message CreationOf(const Inhabitant& inhabitant);
Message RemovalOf(I32 objectId);

// The player's own: money, strength, settings.
Message PossessionsOf(const Role& role);

Message SceneToEnter(const Place& place);

// A command for a character; its values follow.
Message Command(I32 objectId, U8 kind);
Message Walk(I32 objectId, const Place& from, const Place& to);
Message HealthOf(I32 objectId, float health);

// Coordinates travel in twentieths.
inline U16 Packed(float coordinate) {
    return U16(coordinate * 20 + 0.5f);
}
inline float Unpacked(U16 coordinate) {
    return float(coordinate) / 20;
}

}  // namespace sample
