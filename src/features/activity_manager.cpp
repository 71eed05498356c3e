/*
 * Keeps the activity records in a map by id, and changes or reads their counts. Both forms of
 * ChangeActivity and both readers go through Find, which logs a missing id, so a failed change
 * does nothing and a failed read gives 0.
 */
#include "features/activity_manager.h"

#include "core/logger.h"
#include "engine/base/ref.h"

static constexpr const char* NoActivityToChange = "activityManager does not contain this activity which id is :::";
static constexpr const char* NoActivityToRead = "no activity info which id is::::";

// A key whose record is null counts as missing too. The pointer is borrowed from the shared record
// in the map, so don't keep it beyond the entry's life.
ActivityBaseInfo* CActivityManager::Find(int activityID, const char* complaint) const {
    auto* activity = AllActivitiesInfo->TryGet(activityID);
    if (activity && *activity) return activity->get();
    Logger::LogError(complaint + std::to_string(activityID));
    return nullptr;
}

void CActivityManager::AddActivity(const std::shared_ptr<ActivityBaseInfo>& activityInfo) {
    int id = engine::Need(activityInfo).ActivityID;
    // A repeated id is only logged, so new counts for a known activity have to come through
    // ChangeActivity.
    if (!AllActivitiesInfo->Add(id, activityInfo))
        Logger::LogError(fmt::format("activityManager already exists this activity which id is:::{}", id));
}

void CActivityManager::ChangeActivity(int activityID, uint8_t paticipateCount, uint8_t maxPaticipateCountPerDay) {
    auto* activity = Find(activityID, NoActivityToChange);
    if (!activity) return;
    activity->PaticipateCount = paticipateCount;
    activity->MaxPaticipateCountPerDay = maxPaticipateCountPerDay;
}

void CActivityManager::ChangeActivity(int activityID, uint8_t paticipateCount) {
    if (auto* activity = Find(activityID, NoActivityToChange)) activity->PaticipateCount = paticipateCount;
}

uint8_t CActivityManager::GetJoinTime(int activityID) const {
    auto* activity = Find(activityID, NoActivityToRead);
    // 0 also stands for an unknown activity; only the log tells the two apart.
    return activity ? activity->PaticipateCount : 0;
}

uint8_t CActivityManager::GetMaxJoinTime(int activityID) const {
    auto* activity = Find(activityID, NoActivityToRead);
    return activity ? activity->MaxPaticipateCountPerDay : 0;
}
