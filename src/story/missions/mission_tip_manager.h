#pragma once

// Remembers which tips the player has seen.
// Unfinished.
class MissionTipManager {
 public:
    void SetFirstEnterRoomTip(int /*iFlag*/) {}
};
