// The subjects of the game, each in the file of its name.
#pragma once

namespace sample {

class Game;
struct Player;

void AddWalking(Game& game);
void AddTeams(Game& game);
void AddSociety(Game& game);
void AddSkills(Game& game);
void AddMonsters(Game& game);
void AddLife(Game& game);
void AddDrops(Game& game);
void AddBag(Game& game);
void AddTravel(Game& game);
void AddDungeon(Game& game);
void AddMissions(Game& game);

// The uses of the bag's things for a traveller.
void GiveMount(Game& game, Player& player);
void SwitchShape(Game& game, Player& player);
// Ends his ride or his flight.
void Fall(Game& game, Player& player);

inline void AddSubjects(Game& game) {
    AddWalking(game);
    AddTeams(game);
    AddSociety(game);
    AddSkills(game);
    AddMonsters(game);
    AddLife(game);
    AddDrops(game);
    AddBag(game);
    AddTravel(game);
    AddDungeon(game);
    AddMissions(game);
}

}  // namespace sample
