/*
 * Keeps the claimed rewards as bit flags and compares them with the reward tables to decide on red
 * marks. ClearData gives starting values, which stand until the public fields are written or
 * DealServerData is called. The online check also sets timers, and a timer that runs out calls a
 * script.
 */
#include "features/reward_manager.h"

#include "core/ioo.h"
#include "core/time_base_info.h"
#include "core/time_manager.h"
#include "engine/base/ref.h"
#include "scripting/lua_script_mgr.h"
#include "tables/all_records.h"
#include "tables/data_table_manager.h"
#include "tables/find.h"
#include "world/main_player_info.h"
#include "world/role_attribute.h"

static bool IsClaimed(int flags, int index) {
    // Flags of 5 have the indexes 0 and 2 claimed. A shift by 32 or more would be undefined, so
    // such indexes read as unclaimed; the index must not be negative.
    return index < 32 && (uint32_t(flags) >> index & 1);
}

CRewardManager::CRewardManager(CMainPlayerInfo& userInfo) : m_userInfo(&userInfo) {
    ClearData();
    DataTableManager::Instance().OnFinishLoadTable += {this, &CRewardManager::InitRewardLvTableData};
}

void CRewardManager::ClearData() {
    EveryDayLoginState = 255;
    EveryDayRewardGetState = 63;
    OnlineTime = 60;
    // All bits from 0 to 30 are set, so the level rewards they cover show no mark until real flags
    // arrive.
    RewardLvGetState = INT32_MAX;
    ServerSendOnlineTime = OnlineRewardGetState = OfflineTimeLeft = OfflineResult = 0;
}

void CRewardManager::InitRewardLvTableData() {
    m_rewardLvTableData = Rows<CRewardLv>();
}

int CRewardManager::Level() const {
    return engine::Need(m_userInfo->RoleAttribute).Level;
}

std::vector<int> CRewardManager::GetState(int dealNum, int count) const {
    // The limit is checked before the list grows; a count of 0 or less gives an empty list.
    constexpr int MostFlags = 1 << 16;
    if (count > MostFlags)
        throw std::out_of_range(fmt::format("expected at most {} flags, found {}", MostFlags, count));
    std::vector<int> flags;
    for (int i = 0; i < count; ++i) flags.push_back(IsClaimed(dealNum, i));
    return flags;
}

void CRewardManager::DealServerData(int dealNum) {
    // The low half is the sign-in state and the high half the rewards: 0x0003001F gives 31 and 3.
    // Both halves are sign-extended alike, so equal halves stay equal for IsCanGetReward.
    EveryDayLoginState = int16_t(dealNum);
    EveryDayRewardGetState = int16_t(dealNum >> 16);
}

bool CRewardManager::IsCanShowOnlineRedHint() {
    constexpr int Rewards = 6;
    auto clock = Ioo::TimerManager();
    // With 60 seconds noted at 1000 and the clock now at 1090, 150 seconds are played. The sum is
    // made in 64 bits so that it cannot overflow an int.
    int64_t played = int64_t(OnlineTime) + clock->GetCurrentSeconds() - ServerSendOnlineTime;
    bool isDue = false;
    for (int n = 1; n <= Rewards; ++n) {
        std::string name = fmt::format("OnlineTimeHint{}", n);
        // The old countdown goes first, even for a claimed reward, so repeated calls do not pile
        // up tasks under one name.
        clock->RemoveTimeTask(name);
        auto row = IsClaimed(OnlineRewardGetState, n - 1) ? nullptr : Row<CRewardOl>(n);
        if (!row) continue;
        if (row->GetValue <= played) {
            // The loop goes on after a due reward, because later ones still need their countdowns.
            isDue = true;
            continue;
        }
        auto task = std::make_shared<CTimeBaseInfo>();
        task->EventName = name;
        task->ShowType = CTimeBaseInfo::EShowType::TypeNumberFour;
        task->OverParameter = n;
        task->SetOverTimeBySecond(int(std::min<int64_t>(row->GetValue - played, INT32_MAX)));
        task->OverTime = {this, &CRewardManager::OnlineTimeReachCallBack};
        clock->AddTimeTask(task);
    }
    return isDue;
}

void CRewardManager::OnlineTimeReachCallBack() {
    CallLua("OnlineTimePanel.TimeOverRedHintCheck");
}

bool CRewardManager::IsCanShowLevelupRewardRedHint() const {
    for (int i = 0; i < int(m_rewardLvTableData.Count()); ++i) {
        // Flags count from 0 and row ids from 1, so flag 0 belongs to row 1.
        auto row = IsClaimed(RewardLvGetState, i) ? nullptr : Row<CRewardLv>(i + 1);
        if (row && row->GetValue <= Level()) return true;
    }
    return false;
}

bool CRewardManager::IsCanShowOfflineRewardRedHint() const {
    constexpr int NoHint = 3;
    int firstLevel = Constant<int>(OFFLINE_PANEL_LEVEL_LIMITED);
    // A level without a row reads from an empty one, so there is no null to follow.
    int minTime = RowOrEmpty<COfflineExp>(Level())->MinTime;
    return Level() >= firstLevel && OfflineTimeLeft >= minTime && OfflineResult != NoHint;
}
