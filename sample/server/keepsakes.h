// What outlasts the servers: the roles, and what the subjects know of them.
#pragma once

#include <memory>
#include <nlohmann/json.hpp>
#include <string>

#include "sample/server/game.h"

namespace sample {

// Enters something that a subject wants to find again.
template <class T>
void Keep(Game& game, const std::string& name, const std::shared_ptr<T>& what) {
    game.Keepsakes[name] = {[what] { return nlohmann::json(*what); },
                            [what](const nlohmann::json& kept) { kept.get_to(*what); }};
}

void Remember(Game& game, const std::string& file);
void WriteDown(const Game& game, const std::string& file);

}  // namespace sample
