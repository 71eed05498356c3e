#pragma once

#include <string>
#include <vector>

// The game's layers, in the order of their numbers.
std::vector<std::string> GameLayers();

// Loads the first scene of the application package in this folder. The rest follows by itself.
void StartGame(const std::string& packageFolder);
