#pragma once

#include <cstdint>

// The main player's attributes.
// Unfinished.
class RoleAttribute {
 public:
    // The player's id among all servers.
    uint32_t GlobalDBID = 0;
};
