#pragma once

class CMainPlayerInfo;

// Unfinished.
class CRewardManager {
 public:
    explicit CRewardManager(CMainPlayerInfo& /*userInfo*/) {}

    void ClearData() {}
};
