#pragma once

#include <memory>

class CMainPlayerInfo;
struct MapInfo;

// Drinks potions for the main player.
// Unfinished.
class CUseMedicineManager {
 public:
    explicit CUseMedicineManager(CMainPlayerInfo& /*userInfo*/) {}

    // The scene's; null when it has no row.
    std::shared_ptr<MapInfo> CurrentSceneMapInfo;

    void Initialize() {}
    void ChangeHpCheckUseMed() {}
    void CheckByLevelUp() {}
    void ClearData() {}
};
