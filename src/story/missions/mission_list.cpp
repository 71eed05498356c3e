/*
 * Orders the entries of the mission list by trying one key after another until one tells two
 * entries apart. Init fills in the keys, Compare walks them, and CompareType turns a single key
 * into a sign, with states and ranks turned round so that the greater comes first. While the list
 * of keys is empty, as it is before Init, Compare finds all entries equal.
 */
#include "story/missions/mission_list.h"

#include "story/missions/mission_rules.h"

void MisssionLuaStructSort::Init() {
    MissionSortType = {ETaskSortType::TaskType, ETaskSortType::MissionState, ETaskSortType::EveryDayTaskType,
                       ETaskSortType::MissionID};
}

int MisssionLuaStructSort::Compare(Entry task1, Entry task2) const {
    for (int key : MissionSortType) {
        if (int order = CompareType(ETaskSortType(key), task1, task2)) return order;
    }
    return 0;
}

int MisssionLuaStructSort::CompareType(ETaskSortType Type, Entry item1, Entry item2) {
    // Gives -1, 0 or 1 from two comparisons, since a difference of two large values could
    // overflow: 3 and 7 give 0 - 1 = -1.
    auto ascending = [](int first, int second) { return int(first > second) - int(first < second); };
    auto rankOfType = [](Entry entry) { return entry.missionInfo ? GetTaskTypeValue(entry.missionInfo->TaskType) : 0; };
    switch (Type) {
        case ETaskSortType::TaskType:
            return -ascending(rankOfType(item1), rankOfType(item2));
        case ETaskSortType::MissionState:
            return -ascending(item1.missionState, item2.missionState);
        case ETaskSortType::EveryDayTaskType:
            return -ascending(GetEveryDayTaskTypeValue(item1), GetEveryDayTaskTypeValue(item2));
        case ETaskSortType::MissionID:
            return ascending(item1.missionID, item2.missionID);
        // A number that is no key counts as a tie, so the next key decides.
        default:
            return 0;
    }
}

int MisssionLuaStructSort::GetTaskTypeValue(uint8_t taskType) {
    if (taskType == mission::BigType::E_MSSN_TYPE_MAIN) return 2;
    return taskType == mission::BigType::E_MSSN_TYPE_DAYLY ? 1 : 0;
}

int MisssionLuaStructSort::GetEveryDayTaskTypeValue(Entry temp) {
    if (!temp.missionInfo) return 0;
    if (temp.missionInfo->TaskType == mission::BigType::E_MSSN_TYPE_MAIN) return 4;
    if (temp.missionInfo->TaskType != mission::BigType::E_MSSN_TYPE_DAYLY) return 0;
    int slot = mission::DailySlotOf(*temp.missionInfo).value_or(0);
    if (slot == mission::DailySlot::EXP) return 3;
    return slot == mission::DailySlot::GUILD ? 2 : 1;
}
