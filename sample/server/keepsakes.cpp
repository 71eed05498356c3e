#include "sample/server/keepsakes.h"

#include <cstdio>
#include <fstream>

using nlohmann::json;

namespace sample {

NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(Place, Scene, X, Z)
// The outfit is stored without wings and shape: a player who comes back stands on the ground, in his own shape.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(Outfit, Worn, Power, Mount, Rides)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(Role, Id, Account, Name, Profession, Level, Where, Health, Mana, Experience, Facing,
                                   FightsPlayers, Outfit)

void Remember(Game& game, const std::string& file) {
    std::ifstream book(file);
    if (!book) return;
    try {
        json kept = json::parse(book);
        auto roles = kept.at("roles").get<std::deque<Role>>();
        for (const auto& [name, keepsake] : game.Keepsakes) keepsake.Read(kept.at(name));
        game.World.Roles = std::move(roles);
    } catch (const json::exception& error) {
        std::fprintf(stderr, "The roles in %s are lost: %s\n", file.c_str(), error.what());
    }
}

void WriteDown(const Game& game, const std::string& file) {
    json kept = {{"roles", game.World.Roles}};
    for (const auto& [name, keepsake] : game.Keepsakes) kept[name] = keepsake.Write();
    // Names are what clients have sent.
    std::ofstream(file) << kept.dump(1, ' ', false, json::error_handler_t::replace) << '\n';
}

}  // namespace sample
