#pragma once

#include <string>
#include <vector>

// The game's layers, in the order of their numbers.
std::vector<std::string> GameLayers();
// The areas of the navigation meshes, in the order of their numbers: 3 to 8 are barriers that can open, 9 is the flight
// layer.
std::vector<std::string> GameAreas();

// Loads the first scene of the application package in this folder. The rest follows by itself.
void StartGame(const std::string& packageFolder);
// Whether something is being loaded while the player sees only a loading screen.
bool IsLoadingBehindScreen();
