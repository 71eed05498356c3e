// The small world that the servers keep in memory.
#pragma once

#include <deque>
#include <map>
#include <string>
#include <vector>

#include "sample/server/message.h"

namespace sample {

// The scenes, as in the table "mapdate".
constexpr U8 Village = 1, Valley = 2, Ridge = 3, Cave = 4;

struct Place {
    U8 Scene;
    float X, Z;
};

// Endless between two scenes.
float Distance(const Place& one, const Place& other);
// The direction in radians, clockwise from the north.
float Direction(const Place& from, const Place& to);

// Clients take whoever has 1 or less for dead, so no hit leaves that little.
inline float HealthAfter(float health, float damage) {
    return health - damage > 1 ? health - damage : 0;
}

// A character's equipment, and how it gets about.
struct Outfit {
    enum Slot : U8 { Weapon = 0, Coat = 5, Wings = 11 };
    static constexpr U32 LentWings = 1141;

    std::map<Slot, U32> Worn = {};  // rows of the table "equip"
    F32 Power = 100;
    I32 Mount = 0;
    bool Rides = false;
    bool Flies = false, IsOnLine = false;  // freely with its wings; along the line of a door
    U8 Line = 0;
    float SecondsOnLine = 0;
    I32 Shape = 0;  // the row of a transformation
    double ShapeEnds = 0;
};

// A player's character.
struct Role {
    U32 Id;
    std::string Account, Name;
    U8 Profession;  // its row of the role table as well
    U8 Level = 1;
    Place Where;
    U32 Ticket = 0;  // lets its player into the game server, once

    static constexpr float MaxHealth = 200, MaxMana = 100;
    static constexpr int BagCells = 20;
    float Health = MaxHealth, Mana = MaxMana;
    I64 Experience = 0;  // since its last level
    float Facing = 0;    // in radians, clockwise from the north
    U8 Buffs = 0;        // a bit for each
    I32 Plane = 0;       // players of different planes don't see each other
    I32 Team = 0;
    bool FightsPlayers = false;
    sample::Outfit Outfit = {};

    // The id under which the client knows the role in the world.
    I32 ObjectId() const { return I32(1000 + Id); }
};

// Kinds of objects, by the client's numbers.
enum class Kind : U8 { Monster = 1, Player = 10, Npc = 11, Box = 12, Door = 41, Item = 50 };

// How a monster fights, and what its death brings.
struct Fighting {
    U16 Skill = 0;
    float Damage = 0;
    I64 Experience = 0;
    std::vector<U32> Loot = {};
    // How near it comes.
    float Reach = 2.2f;
    // The damage of every third strike to all players around the monster, unless they step aside. A monster with such a
    // blow can't be staggered or stunned.
    float Blow = 0;
};

// An inhabitant of a scene: a monster, somebody of the village, or a herb.
struct Inhabitant {
    I32 ObjectId;
    sample::Kind Kind;
    U32 Row;     // of the monster table
    I32 MapRow;  // of the table of a map's characters
    Place Home;
    float MaxHealth;
    bool Walks;
    Fighting Fights = {};
    bool ComesBack = true;  // after its death

    Place Where = Home, Goal = Home;
    bool Runs = false;
    float Health = MaxHealth;
    float Facing = 3.14f;
    U8 Buffs = 0;
    I32 Enemy = 0;  // the player whom it is after
    // Until when the monster neither strikes nor strolls, and until when it does nothing at all.
    double RestsUntil = 0, BusyUntil = 0;
    double StunnedUntil = 0;
    int Strikes = 0;

    // As it was in the beginning: at home, unhurt and without an enemy.
    void BeginAnew() { *this = {ObjectId, Kind, Row, MapRow, Home, MaxHealth, Walks, Fights, ComesBack}; }
};

// An item on the ground.
struct Drop {
    static constexpr float Seconds = 60;

    I32 ObjectId;
    U32 Item;
    Place Where;
    U32 Owner;  // the role that may take it
};

// A player who comes close to one end is taken to the other.
struct Door {
    Place From, To;
};

class World {
 public:
    World();

    std::deque<Inhabitant> Inhabitants;
    std::vector<Door> Doors;
    // The id of a role is its place, from 1 on. Roles without an account are deleted.
    std::deque<Role> Roles;
    // Where newcomers begin, and the dead get up.
    Place SafePlaceIn(U8 scene) const;

    std::vector<const Role*> RolesOf(const std::string& account) const;
    bool IsTaken(const std::string& name) const;
    Role& AddRole(const std::string& account, const std::string& name, U8 profession);
    bool DeleteRole(const std::string& account, U32 id);

    U32 TicketFor(U32 id);
    // Null when the ticket is not the role's; a ticket is good once.
    Role* Admit(U32 id, U32 ticket);

 private:
    U32 m_LastTicket = 0;
};

}  // namespace sample
