// Players recover by themselves, and get up again after their death.
#include <algorithm>

#include "sample/server/game.h"
#include "sample/server/records.h"
#include "sample/server/subjects.h"

namespace sample {

static constexpr int REVIVAL = 11054;

// Health only while no monster is after them.
static void Recover(Game& game) {
    constexpr float Health = 5, Mana = 4;
    for (Player& player : game.Players) {
        if (!player.InScene || !player.IsAlive()) continue;
        auto isAfterHim = [&](const Inhabitant& one) { return one.Health > 0 && one.Enemy == player.Id(); };
        if (std::ranges::none_of(game.World.Inhabitants, isAfterHim))
            game.SetHealth(player, player.Character.Health + Health);
        game.SetMana(player, player.Character.Mana + Mana);
    }
    game.After(1, [&game] { Recover(game); });
}

static void GetUp(Game& game, Player& player) {
    constexpr U8 OnTheGround = 1;
    if (!player.InScene || player.IsAlive()) return;
    // He may ask in the moment of his death.
    Fall(game, player);
    Place& where = player.Where() = game.World.SafePlaceIn(player.Where().Scene);
    game.SetHealth(player, Role::MaxHealth);
    game.Tell(where.Scene, Command(player.Id(), SetPlace).Add(where.X, where.Z, OnTheGround));
    game.Tell(where.Scene, Command(player.Id(), Revive));
}

void AddLife(Game& game) {
    Recover(game);
    game.Messages[REVIVAL] += [&game](Player& player, Message&) { GetUp(game, player); };
    // A player with little health comes back at the safe place, away from the enemy who has nearly beaten him.
    game.Entered += [&game](Player& player) {
        if (player.Character.Health > Role::MaxHealth / 2) return;
        if (!player.IsAlive()) player.Character.Health = Role::MaxHealth;
        player.Where() = game.World.SafePlaceIn(player.Where().Scene);
    };
    game.Ready +=
        [](Player& player) { player.Send(Change(player.Id(), Property::Experience, player.Character.Experience)); };
}

}  // namespace sample
