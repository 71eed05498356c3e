#pragma once

class CMainPlayerInfo;

// Drinks potions for the main player.
// Unfinished.
class CUseMedicineManager {
 public:
    explicit CUseMedicineManager(CMainPlayerInfo& /*userInfo*/) {}

    void Initialize() {}
    void ChangeHpCheckUseMed() {}
    void CheckByLevelUp() {}
    void ClearData() {}
};
