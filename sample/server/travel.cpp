// Other ways to get about than on one's own feet: a mount, wings, the flight from the village's ring, another shape.
// All but that flight last through a change of the scene; the mount also until the next visit.
#include <utility>

#include "sample/server/game.h"
#include "sample/server/records.h"
#include "sample/server/subjects.h"

namespace sample {

namespace {

enum : int { RIDE = 11070, SHAPE_IS_OVER = 11829, USE_WINGS = 11830, RIDE_ANSWER = 22654 };
enum : U8 { Up = 1, Down = 2 };

constexpr U8 LineFlight = 12;
// Where the line of the ring ends, as in the scene. Its last point looks to the north.
constexpr Place EndOfLine{1, 57, 76};
constexpr float FacingAtEndOfLine = 0;

bool IsFree(const Player& player) {
    const Outfit& outfit = player.Character.Outfit;
    return player.InScene && player.IsAlive() && !outfit.Flies && !outfit.IsOnLine && outfit.Shape == 0;
}

void SetRiding(Game& game, Player& player, bool rides, const Player* knowsIt = nullptr) {
    Outfit& outfit = player.Character.Outfit;
    if (std::exchange(outfit.Rides, rides) == rides) return;
    game.Tell(player.Where().Scene, Change(player.Id(), Property::Rides, U8(rides)), knowsIt);
    game.Tell(player.Where().Scene, Change(player.Id(), Property::RunSpeed, RunSpeedOf(player.Character)));
}

void Ride(Game& game, Player& player, Message& request) {
    constexpr I32 Done = 1;
    const Outfit& outfit = player.Character.Outfit;
    bool mounts = request.Take<U8>() == Up;
    SetRiding(game, player, mounts && outfit.Mount != 0 && IsFree(player), &player);
    // The client does not wait for an answer; when it may not ride it has to get off again.
    if (mounts && !outfit.Rides) player.Send(Message(RIDE_ANSWER).Add(Done, U8(false)));
}

void SetFlying(Game& game, Player& player, bool flies) {
    const Place& where = player.Where();
    if (std::exchange(player.Character.Outfit.Flies, flies) == flies) return;
    game.Tell(where.Scene, Change(player.Id(), Property::Layer, LayerOf(player.Character)));
    game.Tell(where.Scene, Change(player.Id(), Property::Wings, U8(flies ? Up : Down), where.X, where.Z));
}

void UseWings(Game& game, Player& player, Message& request) {
    Outfit& outfit = player.Character.Outfit;
    bool takesOff = request.Take<U8>() == Up;
    if (takesOff ? !IsFree(player) || !outfit.Worn.contains(Outfit::Wings) : !outfit.Flies) return;
    Place& where = player.Where();
    // A player who lands before a door may be behind it by now.
    if (!takesOff && player.InScene) where = {where.Scene, request.Take<F32>(), request.Take<F32>()};
    SetRiding(game, player, false);
    SetFlying(game, player, takesOff);
}

void LeaveLine(Player& player) {
    if (!std::exchange(player.Character.Outfit.IsOnLine, false)) return;
    player.Where() = EndOfLine;
    player.Character.Facing = FacingAtEndOfLine;
}

void FlyLine(Game& game, Player& player, Message& action) {
    if (action.Take<U8>() != Up) return LeaveLine(player);
    if (!IsFree(player) || player.Where().Scene != EndOfLine.Scene) return;
    SetRiding(game, player, false);
    Outfit& outfit = player.Character.Outfit;
    outfit.IsOnLine = true;
    outfit.Line = action.Take<U8>();
    outfit.SecondsOnLine = 0;
    game.Tell(EndOfLine.Scene, Command(player.Id(), LineFlight).Add(U8(Up), outfit.Line, U8(1), Outfit::LentWings));
}

void EndShape(Game& game, Player& player) {
    constexpr I32 OwnShape = -1;
    if (std::exchange(player.Character.Outfit.Shape, 0) == 0) return;
    game.Tell(player.Where().Scene, Change(player.Id(), Property::Shape, OwnShape, F32(0)));
}

}  // namespace

void Fall(Game& game, Player& player) {
    SetRiding(game, player, false);
    SetFlying(game, player, false);
    player.Character.Outfit.IsOnLine = false;
}

void GiveMount(Game& game, Player& player) {
    constexpr I32 Horse = 11;
    game.Tell(player.Where().Scene, Change(player.Id(), Property::Mount, player.Character.Outfit.Mount = Horse));
}

void SwitchShape(Game& game, Player& player) {
    constexpr I32 RockGiant = 11;
    constexpr F32 Seconds = 20;
    if (!IsFree(player)) return EndShape(game, player);
    SetRiding(game, player, false);
    Outfit& outfit = player.Character.Outfit;
    outfit.ShapeEnds = game.Now() + Seconds;
    game.Tell(player.Where().Scene, Change(player.Id(), Property::Shape, outfit.Shape = RockGiant, Seconds));
}

void AddTravel(Game& game) {
    game.Messages[RIDE] += [&game](Player& player, Message& request) { Ride(game, player, request); };
    game.Messages[USE_WINGS] += [&game](Player& player, Message& request) { UseWings(game, player, request); };
    game.Messages[SHAPE_IS_OVER] += [&game](Player& player, Message&) { EndShape(game, player); };
    game.Actions[LineFlight] += [&game](Player& player, Message& action) { FlyLine(game, player, action); };
    game.Disappears += LeaveLine;
    game.Left += [](Player& player) {
        player.Character.Outfit.Flies = false;
        player.Character.Outfit.Shape = 0;
    };
    game.Tick += [&game](float seconds) {
        for (Player& player : game.Players) {
            if (!player.InScene) continue;
            player.Character.Outfit.SecondsOnLine += seconds;
            if (!player.IsAlive()) Fall(game, player);
            if (game.Now() > player.Character.Outfit.ShapeEnds) EndShape(game, player);
        }
    };
}

}  // namespace sample
