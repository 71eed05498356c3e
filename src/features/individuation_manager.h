#pragma once

// The hair styles, hair colours and faces of players.
// Unfinished.
class CIndividuationManager {
 public:
    int GetHairResID(int /*profession*/, int /*hair*/) const { return 0; }
    int GetHeadResID(int /*profession*/, int /*head*/) const { return 0; }
    int GetHairColorResID(int /*profession*/, int /*hair*/, uint32_t /*colour*/) const { return 0; }
};
