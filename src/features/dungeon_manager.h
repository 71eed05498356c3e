#pragma once

#include <memory>

class CPlayerSettingManager;

// The client's part in dungeons; the scripts do the rest.
class CDungeonManager {
 public:
    explicit CDungeonManager(std::shared_ptr<CPlayerSettingManager> setting) : m_PlayerSetting(std::move(setting)) {}

    // -1 when the scripts know none.
    int GetDungeonIDByMapID(int mapID) const;
    bool GetDungeonState(int /*nDungeonId*/) const { return false; }
    void ClearData();
    // Starts automatic fighting in a dungeon, if the player's settings say so.
    void CheckAutoFight();

 private:
    std::shared_ptr<CPlayerSettingManager> m_PlayerSetting;
};
