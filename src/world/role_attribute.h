#pragma once

#include <cstdint>

// A player's attributes.
// Unfinished.
class RoleAttribute {
 public:
    // The player's id among all servers.
    uint32_t GlobalDBID = 0;
    // The profession, a key of the role table.
    uint8_t ProID = 0;
};
