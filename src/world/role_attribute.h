#pragma once

#include <cstdint>
#include <string>

// A player's attributes.
// Unfinished.
class RoleAttribute {
 public:
    // The name of the player's scene object.
    std::string PlayerName() const { return "Player::::" + std::to_string(GlobalDBID); }
    // The player's id among all servers.
    uint32_t GlobalDBID = 0;
    // The profession, a key of the role table.
    uint8_t ProID = 0;
};
