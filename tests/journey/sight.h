// What a player can see of a character, in words and numbers that can be compared.
#pragma once

#include <nlohmann/json.hpp>
#include <string>

class Agent;

// Place, height, facing, clip, mount, wings, shape, looks, health, buffs, name and colours.
nlohmann::json SightOf(const Agent& actor);

// The parts that differ by more than the eye would notice, and how: "facing" and "10 instead of 90".
std::vector<std::pair<std::string, std::string>> Differences(const nlohmann::json& seen,
                                                             const nlohmann::json& expected);
