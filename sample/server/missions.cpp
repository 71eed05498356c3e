// The chain of missions, one after the other, as in the table "task".
#include <algorithm>
#include <memory>
#include <utility>

#include "sample/server/game.h"
#include "sample/server/keepsakes.h"
#include "sample/server/records.h"
#include "sample/server/subjects.h"

namespace sample {

namespace {

enum : int {
    ACCEPT_MISSION = 11160,
    HAND_IN = 11161,
    SEAL_DRAWN = 11884,
    TALK = 22007,
    MISSIONS = 22051,
    MISSION_CHANGE = 22415
};
enum MissionChange : U8 { Accepted = 1, Progressed, Completed };
constexpr U8 TouchAction = 8;

struct Mission {
    U32 Id, Target;  // a row of the monster table, or the seal
    U8 Count;
    I64 Experience;
    U32 Reward = 0;
};
constexpr U32 TheSeal = 0;
constexpr Mission s_Chain[] = {{1001, 201, 2, 50}, {1002, 301, 2, 100}, {1003, TheSeal, 1, 200, 30201}};

// How far a role has got.
struct Progress {
    size_t Done = 0;
    bool HasAccepted = false;
    U8 Count = 0;

    const Mission* Next() const { return Done < std::size(s_Chain) ? &s_Chain[Done] : nullptr; }

    NLOHMANN_DEFINE_TYPE_INTRUSIVE(Progress, Done, HasAccepted, Count)
};

void TellChange(const Player& player, const Progress& progress, MissionChange change) {
    player.Send(Message(MISSION_CHANGE)
                    .Add(progress.Next()->Id, U8(change), U8(0), U8(0), U8(0), I32(0), U8(0), progress.Count));
}

void TellMissions(const Player& player, const Progress& progress) {
    Message list(MISSIONS);
    list.Add(U8(progress.HasAccepted));
    if (progress.HasAccepted) list.Add(progress.Next()->Id, U8(0), progress.Count, U8(0), U8(0), I32(0));
    list.Add(I16(progress.Done));
    for (size_t done = 0; done < progress.Done; ++done) list.Add(s_Chain[done].Id);
    player.Send(list);
}

void Accept(const Player& player, Progress& progress, U32 id) {
    if (!progress.Next() || progress.Next()->Id != id || progress.HasAccepted) return;
    progress.HasAccepted = true;
    TellChange(player, progress, Accepted);
}

void Advance(const Player& player, Progress& progress, U32 target) {
    if (!progress.HasAccepted || progress.Next()->Target != target || progress.Count == progress.Next()->Count) return;
    ++progress.Count;
    TellChange(player, progress, Progressed);
}

void HandIn(Game& game, Player& player, Progress& progress, U32 id) {
    const Mission* mission = progress.Next();
    if (!progress.HasAccepted || mission->Id != id || progress.Count < mission->Count) return;
    TellChange(player, progress, Completed);
    progress = {progress.Done + 1};
    game.GiveExperience(player, mission->Experience);
    if (mission->Reward != 0) game.PickedUp(player, mission->Reward);
}

// A herb doesn't grow under somebody's feet.
void GrowHerb(Game& game, Inhabitant& herb) {
    constexpr float GrowthSeconds = 30, Room = 2;
    game.After(GrowthSeconds, [&game, &herb] {
        auto isOnIt = [&](const Player& player) {
            return player.InScene && player.Where().Scene == herb.Where.Scene &&
                   Distance(player.Where(), herb.Where) < Room;
        };
        if (std::ranges::any_of(game.Players, isOnIt)) return GrowHerb(game, herb);
        herb.Health = herb.MaxHealth;
        game.Tell(herb.Where.Scene, CreationOf(herb));
    });
}

// False when somebody else was faster.
bool PickHerb(Game& game, Inhabitant& herb) {
    if (std::exchange(herb.Health, 0.0f) == 0) return false;
    game.Tell(herb.Where.Scene, RemovalOf(herb.ObjectId));
    GrowHerb(game, herb);
    return true;
}

}  // namespace

void AddMissions(Game& game) {
    auto all = std::make_shared<std::map<U32, Progress>>();
    Keep(game, "missions", all);
    auto of = [all](const Player& player) -> Progress& { return (*all)[player.Character.Id]; };

    game.Entered += [of](Player& player) { TellMissions(player, of(player)); };
    game.Messages[ACCEPT_MISSION] +=
        [of](Player& player, Message& request) { Accept(player, of(player), request.Take<U32>()); };
    game.Messages[HAND_IN] +=
        [of, &game](Player& player, Message& request) { HandIn(game, player, of(player), request.Take<U32>()); };
    game.Messages[SEAL_DRAWN] += [of](Player& player, Message&) { Advance(player, of(player), TheSeal); };
    game.Killed += [of](Player& killer, Inhabitant& monster) { Advance(killer, of(killer), monster.Row); };
    game.Actions[TouchAction] += [of, &game](Player& player, Message& action) {
        constexpr I32 ShowsMissions = 1;
        constexpr U8 GatherSeconds = 1;
        Inhabitant* touched = game.FindInhabitant(action.Take<I32>());
        if (!touched || touched->Where.Scene != player.Where().Scene) return;
        if (touched->Kind == Kind::Npc) {
            player.ListensAt = player.Where();
            player.Send(Message(TALK).Add(U8(0), touched->ObjectId, U32(0), ShowsMissions, U8(0), U8(0)));
        }
        if (touched->Kind != Kind::Box) return;
        player.Send(Gathering(player.Id(), touched->ObjectId, GatherSeconds));
        game.After(GatherSeconds, [of, &game, &herb = *touched, id = player.Id()] {
            Player* gatherer = game.FindPlayer(id);
            if (gatherer && PickHerb(game, herb)) Advance(*gatherer, of(*gatherer), herb.Row);
        });
    };
}

}  // namespace sample
