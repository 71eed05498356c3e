// Players walk where they say, are seen doing it, and go through doors.
#include <algorithm>

#include "sample/server/game.h"
#include "sample/server/records.h"
#include "sample/server/subjects.h"

namespace sample {

static void GoThroughDoor(Game& game, Player& player) {
    constexpr float DoorWidth = 2;
    auto isClose = [&](const Door& door) { return Distance(door.From, player.Where()) < DoorWidth; };
    auto door = std::ranges::find_if(game.World.Doors, isClose);
    if (door != game.World.Doors.end()) game.Transfer(player, door->To);
}

void AddWalking(Game& game) {
    game.Actions[Stop] += [&game](Player& player, Message& action) {
        Place& where = player.Where() = TakePlace(action, player.Where().Scene);
        U16 direction = action.Take<U16>();
        player.Character.Facing = FacingOf(direction);
        game.Tell(where.Scene, Halt(player.Id(), where, direction), &player);
        GoThroughDoor(game, player);
    };
    // A move tells where the player is and where he will be soon.
    game.Actions[Move] += [&game](Player& player, Message& action) {
        Place& where = player.Where() = TakePlace(action, player.Where().Scene);
        Place goal = TakePlace(action, where.Scene);
        player.Character.Facing = Direction(where, goal);
        game.Tell(where.Scene, Walk(player.Id(), where, goal), &player);
        GoThroughDoor(game, player);
    };
}

}  // namespace sample
