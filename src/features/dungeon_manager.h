#pragma once

#include <memory>

class CPlayerSettingManager;

// What the client has to know of dungeons; the scripts know the rest.
class CDungeonManager {
 public:
    explicit CDungeonManager(std::shared_ptr<CPlayerSettingManager> setting) : m_PlayerSetting(std::move(setting)) {}

    // -1 when the scripts know none.
    int GetDungeonIDByMapID(int mapID) const;
    bool GetDungeonState(int /*nDungeonId*/) const { return false; }
    void ClearData();
    // In a dungeon the player fights by himself, if his settings say so.
    void CheckAutoFight();

 private:
    std::shared_ptr<CPlayerSettingManager> m_PlayerSetting;
};
