// What the mission panels of the scripts are handed.
#pragma once

#include <memory>
#include <vector>

#include "engine/base/enum_names.h"

class ItemAttribute;
struct MissionInfo;

// A line of the list of missions.
struct MisssionLuaStruct {
    int missionID = 0;
    int missionState = 0;
    // Null where the table has no such mission.
    std::shared_ptr<MissionInfo> missionInfo;
};

// The order of that list. Scripts may change its keys.
class MisssionLuaStructSort {
    using Entry = const MisssionLuaStruct&;

 public:
    NAMED_ENUM(ETaskSortType, TaskType, MissionState, EveryDayTaskType, MissionID, SortTypeCount);

    void Init();
    // Below 0 when the first one comes first.
    int Compare(Entry task1, Entry task2) const;
    static int CompareType(ETaskSortType Type, Entry item1, Entry item2);
    // Ranks: the higher one comes first.
    static int GetTaskTypeValue(uint8_t taskType);
    static int GetEveryDayTaskTypeValue(Entry temp);

    // The keys in the order in which they are tried.
    std::vector<int> MissionSortType;
};

// An item that a mission gives.
struct MissionRewardStruct {
    int rewardType = 0;
    std::shared_ptr<ItemAttribute> rewardExcelID;
    int rewardNums = 0;
};
