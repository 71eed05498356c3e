#pragma once

class CPlayerSettingManager;

// The dungeons that the main player can enter.
// Unfinished.
class CDungeonManager {
 public:
    explicit CDungeonManager(CPlayerSettingManager& /*settings*/) {}

    void CheckAutoFight() {}
    void ClearData() {}
};
