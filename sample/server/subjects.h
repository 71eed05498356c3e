// The subjects of the game, each in the file of its name.
#pragma once

namespace sample {

class Game;

void AddWalking(Game& game);
void AddTeams(Game& game);
void AddSociety(Game& game);
void AddSkills(Game& game);
void AddMonsters(Game& game);
void AddLife(Game& game);
void AddDrops(Game& game);

inline void AddSubjects(Game& game) {
    AddWalking(game);
    AddTeams(game);
    AddSociety(game);
    AddSkills(game);
    AddMonsters(game);
    AddLife(game);
    AddDrops(game);
}

}  // namespace sample
