#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/base/ref.h"

class CMainPlayerInfo;
struct CRewardLv;

// How far the main player has claimed the rewards, as the scripts note it, and which rewards deserve a red mark.
class CRewardManager : public engine::Referable {
 public:
    explicit CRewardManager(CMainPlayerInfo& userInfo);
    void ClearData();

    // The days on which the player signed in, and those whose reward is taken.
    int EveryDayLoginState, EveryDayRewardGetState;
    // The seconds that the player had played at a moment of the server's clock.
    int OnlineTime, ServerSendOnlineTime;
    // A bit for each reward that is taken.
    int OnlineRewardGetState, RewardLvGetState;
    int OfflineTimeLeft, OfflineResult;

    // The lowest bits, one by one.
    std::vector<int> GetState(int dealNum, int count) const;
    // Takes both states of signing in, 16 bits each.
    void DealServerData(int dealNum);
    bool IsCanGetReward() const { return EveryDayLoginState != EveryDayRewardGetState; }
    // Whether a reward waits; starts a countdown for each one that is still to come.
    bool IsCanShowOnlineRedHint();
    void OnlineTimeReachCallBack();
    bool IsCanShowLevelupRewardRedHint() const;
    bool IsCanShowOfflineRewardRedHint() const;

 private:
    // The constant with the first level that gets an offline reward.
    static constexpr int OFFLINE_PANEL_LEVEL_LIMITED = 3531;

    void InitRewardLvTableData();
    int Level() const;

    engine::Ref<CMainPlayerInfo> m_userInfo;
    engine::OrderedMap<int, std::shared_ptr<CRewardLv>> m_rewardLvTableData;
};
