#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/ordered_map.h"
#include "engine/maths/vectors.h"

// Records of the scripts, which alone know what the days and times mean.
struct ActivityOpenTime {
    int OpenTimeSegmentsOfDayBegin = 0, OpenTimeSegmentOfDayEnd = 0;
};
struct ActivityBaseInfo {
    int ActivityID = 0;
    uint8_t PaticipateCount = 0, MaxPaticipateCountPerDay = 0;
    int OpenMonthDay = 0, OpenDayOfWeek = 0;
    std::vector<std::shared_ptr<ActivityOpenTime>> OpenTimeSegment;
    int16_t MinLevel = 0, MaxLevel = 0;
};
struct ActivityWorldBoss {
    int WorldBossCount = 0;
    std::vector<int> WorldBossIDList, WorldBossStateList;
    int WorldBossID = 0;
    uint8_t WorldBossState = 0;
};
struct CActivityList {
    int Id = 0, ActivityNameID = 0, ActivitySecondNameID = 0, AListPicID = 0;
    int AListTagID1 = 0, AListTagID2 = 0, AListTagID3 = 0, AListTagID4 = 0;
    uint16_t AListLevel = 0;
    int AListQuestID = 0;
    uint8_t AListCondition = 0;
    std::string AListUIType;
};

// The activities that the main player can take part in, and how often he has.
class CActivityManager {
 public:
    // After the next change of the scene the player goes on to this place.
    bool IsSeekEvent = false;
    int SceneID = -1;
    engine::Vector3 m_bossPos;

    using Activities = engine::OrderedMap<int, std::shared_ptr<ActivityBaseInfo>>;
    std::shared_ptr<Activities> AllActivitiesInfo = std::make_shared<Activities>();

    void ClearData() { AllActivitiesInfo->Clear(); }
    // The first of an id stays.
    void AddActivity(const std::shared_ptr<ActivityBaseInfo>& activityInfo);
    void ChangeActivity(int activityID, uint8_t paticipateCount, uint8_t maxPaticipateCountPerDay);
    void ChangeActivity(int activityID, uint8_t paticipateCount);
    uint8_t GetJoinTime(int activityID) const;
    uint8_t GetMaxJoinTime(int activityID) const;

 private:
    // Logs the complaint and the id when there is none.
    ActivityBaseInfo* Find(int activityID, const char* complaint) const;
};
