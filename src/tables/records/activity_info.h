/*
 * Declares four record classes for activities: the list, the details, the calendar and the weights
 * by level. Each is only a column list handed to TABLE_RECORD, and a row is found by the Id in
 * column 0. Other ids, such as ActivityId, are plain values that the caller has to look up.
 */
#pragma once

#include "tables/record.h"

// Property and header may differ: IsRemind is filled from "isshow". Renaming a property changes
// the name that code and scripts use, while the header must go on matching the table's file.
#define ACTIVITY_INFO_COLUMNS(column)                 \
    column(int, Id, "id")                             \
    column(int, Name, "name")                         \
    column(int, Icon, "icon")                         \
    column(uint8_t, TagId, "tagId")                   \
    column(int, ShowLevel, "showLevel")               \
    column(int, HideLevel, "hideLevel")               \
    column(uint8_t, RewardType, "rewardType")         \
    column(int, RewardTypeIconId, "rewardTypeIconId") \
    column(int, RewardTypeTextId, "rewardTypeTextId") \
    column(int, Desc, "desc")                         \
    column(int, Desc2, "desc2")                       \
    column(int, JoinTypeTextId, "joinTypeTextId")     \
    column(uint8_t, JumpType, "jumpType")             \
    column(std::string, JumpValue, "jumpValue")       \
    column(uint8_t, IsLimit, "isLimit")               \
    column(uint8_t, ShowRemind, "showRemind")         \
    column(uint8_t, ShowReward, "showReward")         \
    column(int, RewardId, "rewardId")                 \
    column(int, TeamTypeTextId, "TeamTypeTextId")     \
    column(uint8_t, Condition, "condition")           \
    column(uint8_t, IsRemind, "isshow")

// An activity in the list of activities.
struct CActivityInfo {
    // JumpValue is a std::string, so a record has to be copied as an object and not as raw bytes.
    TABLE_RECORD(CActivityInfo, "Activity_list", ACTIVITY_INFO_COLUMNS)
};

// Level is text here, unlike the int levels ShowLevel and HideLevel of the list, so it can't be
// compared as a number without parsing.
#define ACTIVITY_GENERAL_INFO_COLUMNS(column) \
    column(int, Id, "id")                     \
    column(int, ActivityId, "activityId")     \
    column(int, Name, "name")                 \
    column(int, Icon, "icon")                 \
    column(int, Desc, "desc")                 \
    column(std::string, Level, "level")       \
    column(int, JoinType, "joinType")         \
    column(int, RewardId, "rewardId")         \
    column(uint8_t, IsTeam, "isTeam")         \
    column(uint8_t, JumpType, "jumpType")     \
    column(std::string, JumpValue, "jumpValue")

// The details of an activity.
struct CActivityGeneralInfo {
    // The key is Id, not ActivityId. Row<CActivityGeneralInfo>(7) gives the row whose Id is 7,
    // whatever its ActivityId.
    TABLE_RECORD(CActivityGeneralInfo, "Activity_General", ACTIVITY_GENERAL_INFO_COLUMNS)
};

// Five slots laid out flat, each an activity and the text id of its time. The number at the end of
// the names ties the two together.
#define ACTIVITY_WEEKLY_COLUMNS(column)     \
    column(int, Id, "id")                   \
    column(int, WeekTextId, "weekTextId")   \
    column(int, ActivityId1, "activityId1") \
    column(int, TimeTextId1, "timeTextId1") \
    column(int, ActivityId2, "activityId2") \
    column(int, TimeTextId2, "timeTextId2") \
    column(int, ActivityId3, "activityId3") \
    column(int, TimeTextId3, "timeTextId3") \
    column(int, ActivityId4, "activityId4") \
    column(int, TimeTextId4, "timeTextId4") \
    column(int, ActivityId5, "activityId5") \
    column(int, TimeTextId5, "timeTextId5")

// A day of the activity calendar.
struct CActivityWeekly {
    TABLE_RECORD(CActivityWeekly, "Activity_Weekly", ACTIVITY_WEEKLY_COLUMNS)
};

// Eight pairs of activity and weight follow the level range. The key is Id, so finding the row for
// a level means going through the rows and comparing MinLevel and MaxLevel.
#define ACTIVITY_WEIGHT_INFO_COLUMNS(column) \
    column(int, Id, "id")                    \
    column(int, MinLevel, "minLevel")        \
    column(int, MaxLevel, "maxLevel")        \
    column(int, ActivityId1, "activityId1")  \
    column(int, Weight1, "weight1")          \
    column(int, ActivityId2, "activityId2")  \
    column(int, Weight2, "weight2")          \
    column(int, ActivityId3, "activityId3")  \
    column(int, Weight3, "weight3")          \
    column(int, ActivityId4, "activityId4")  \
    column(int, Weight4, "weight4")          \
    column(int, ActivityId5, "activityId5")  \
    column(int, Weight5, "weight5")          \
    column(int, ActivityId6, "activityId6")  \
    column(int, Weight6, "weight6")          \
    column(int, ActivityId7, "activityId7")  \
    column(int, Weight7, "weight7")          \
    column(int, ActivityId8, "activityId8")  \
    column(int, Weight8, "weight8")

// How much each activity counts for a range of levels.
struct CActivityWeightInfo {
    // All columns are four-byte ints, so the offsets rise by 4: ActivityId1 is at 12 and Weight1
    // at 16.
    TABLE_RECORD(CActivityWeightInfo, "Activity_Weight", ACTIVITY_WEIGHT_INFO_COLUMNS)
};
