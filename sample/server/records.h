// The game server's messages about the world's characters.
#pragma once

#include <array>
#include <cmath>

#include "sample/server/world.h"

namespace sample {

// Speeds in units a second, which fit the strides of the figures.
constexpr F32 PlayerRunSpeed = 5, MonsterRunSpeed = 3.5f, WalkSpeed = 1.4f;
// The only one there is.
constexpr I32 SampleGuild = 7;
// Nobody has more.
constexpr U16 CultivationLevel = 1;

inline F32 RunSpeedOf(const Role& role) {
    constexpr F32 RidingSpeed = 8;
    return role.Outfit.Rides ? RidingSpeed : PlayerRunSpeed;
}
inline U8 LayerOf(const Role& role) {
    constexpr U8 Ground = 1, Air = 0x10;
    return role.Outfit.Flies ? Air : Ground;
}

constexpr float South = 3.14159f;
// The beginning that the records of all objects share. A second type tells kinds of boxes apart.
Message BeginObject(I32 objectId, Kind kind, U32 row, const Place& where, U8 layer = 0, U8 secondType = 0,
                    float facing = South, I32 plane = 0);
Message CreationOf(const Role& role);
// A character that is born makes its entrance; others have been there before.
Message CreationOf(const Inhabitant& inhabitant, bool isBorn = false);
Message CreationOf(const Drop& drop);
// A removal takes the object away at once; an end shows a monster's death or a drop's flight to the player.
Message RemovalOf(I32 objectId);
Message EndOf(I32 objectId);

// The player's own: money, strength, settings.
Message PossessionsOf(const Role& role);

Message SceneToEnter(const Place& place);

// A command for a character; its values follow.
Message Command(I32 objectId, U8 kind);
Message Walk(I32 objectId, const Place& from, const Place& to, bool runs = true);
Message Halt(I32 objectId, const Place& where, U16 direction);
// The player works with his hands, as at a herb or a lever, and is told so.
Message Gathering(I32 playerId, I32 objectId, U8 seconds);

// The use of a skill.
struct Cast {
    Place Aim, From;
    F32 Direction;
    I32 Target;
    U16 Skill;
    U8 ByHand = 0;  // the player has aimed it
};
Message SkillUse(I32 objectId, const Cast& cast);
// The number that rises over a head: below 0 for a hit.
Message HealthChange(I32 objectId, I32 cause, float amount, bool dies);
// One message for the list of buffs and one for what the character shows. The buff ends at 0 seconds; the others, a bit
// for each, stay.
std::array<Message, 2> BuffChange(I32 objectId, int buff, int seconds, U8 others = 0);

enum class Property : U16 {
    Level = 3,
    Experience = 4,
    Name = 5,
    Health = 13,
    Mana = 16,
    RunSpeed = 21,
    Layer = 23,
    FightMode = 105,
    States = 108,
    Guild = 120,
    Shape = 158,
    Wings = 165,
    Rides = 166,
    Mount = 167,
    Door = 226,
    Team = 281,
    Plane = 293
};
Message ChangeToBytes(I32 objectId, Property property, std::string_view value);
template <class... Values>
Message Change(I32 objectId, Property property, Values... values) {
    return ChangeToBytes(objectId, property, Message(0).Add(values...).Body);
}

// Coordinates travel in twentieths.
inline U16 Packed(float coordinate) {
    return U16(std::fmin(std::fmax(coordinate * 20 + 0.5f, 0.0f), 65535.0f));
}
inline float Unpacked(I16 coordinate) {
    return float(coordinate) / 20;
}
Place TakePlace(Message& message, U8 scene);
// A direction of commands, in radians.
inline float FacingOf(U16 direction) {
    constexpr float StepsOfATurn = 23040;
    return float(direction) / StepsOfATurn * 2 * South;
}
// Whom a player fights. One who fights everybody is everybody's enemy.
enum class FightMode : U16 { Peace = 1, All };
inline FightMode FightModeOf(const Role& role) {
    return role.FightsPlayers ? FightMode::All : FightMode::Peace;
}

}  // namespace sample
