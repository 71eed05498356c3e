// A monster leaves something to its killer, who picks it up by coming close.
#include <memory>

#include "sample/server/game.h"
#include "sample/server/records.h"
#include "sample/server/subjects.h"

namespace sample {

namespace {

enum : int { PICK_UP = 16037, BAG_SIZE = 22631 };

// The drops on the ground, by object id.
struct Drops {
    std::map<I32, Drop> Lying;
    I32 LastId = 100'000;
};

void PickUp(Game& game, Drops& drops, Player& player, I32 id) {
    auto drop = drops.Lying.find(id);
    if (drop == drops.Lying.end() || drop->second.Owner != player.Character.Id) return;
    U32 item = drop->second.Item;
    drops.Lying.erase(drop);
    player.Send(EndOf(id));
    game.PickedUp(player, item);
}

}  // namespace

void AddDrops(Game& game) {
    auto drops = std::make_shared<Drops>();
    // A client picks up only what its bag has room for.
    game.Entered += [](Player& player) { player.Send(Message(BAG_SIZE).Add(U8(0), U8(Role::BagCells + 1), U8(0))); };
    game.Killed += [&game, drops](Player& killer, Inhabitant& monster) {
        for (U32 item : monster.Fights.Loot) {
            I32 id = ++drops->LastId;
            killer.Send(CreationOf(drops->Lying[id] = {id, item, monster.Where, killer.Character.Id}));
            game.After(Drop::Seconds, [drops, id] { drops->Lying.erase(id); });
        }
    };
    game.Messages[PICK_UP] += [&game, drops](Player& player, Message& request) {
        for (int count = request.Take<U8>(); count > 0; --count) PickUp(game, *drops, player, request.Take<I32>());
    };
}

}  // namespace sample
