/*
 * Lays out single missions and the random series of daily ones. A MissionInfo row gathers what a
 * mission needs from start to end: launch conditions, people, sounds, texts, stories, the points
 * to trace, completion keys and rewards. Its three methods each pass the layer of one stage to
 * MoveLayerMark, so the caller picks the method that fits the mission's current stage.
 * CMission_Random is a plain row of level limits, task ids and factors, and applying them is left
 * to the reading code.
 */
#pragma once

#include "tables/kinds/move_layer.h"
#include "tables/record.h"

// The stages appear as three groups: the Pubilish and Publishi fields for a mission that can be
// accepted, Accept for one under way, Complete for one that is done. Within a group the columns
// ending in value1 and value2 are the first point, and value3 and value4 the second. So
// "trace_publishi_value3" is TracePublishiValue1Second, the first coordinate again and not a third
// one. Other fields also differ from their columns: TraceCanAcceptType is "trace_pubilish_type",
// TraceFinishType is "trace_complete_type" and CompleteStoryId is "accomplish_story_id".
// TraceAcceptUi has no counterpart in the other two stages.
#define MISSION_INFO_COLUMNS(column)                                  \
    column(int, Id, "id")                                             \
    column(uint8_t, TaskType, "tasC:ANk_type")                        \
    column(int, TaskRandom, "task_random")                            \
    column(int, TaskWeight, "task_weight")                            \
    column(uint16_t, TaskAcceptProID, "role_need")                    \
    column(uint16_t, TaskAcceptCampID, "camp_need")                   \
    column(uint8_t, LunchKey1, "lunch_key1")                          \
    column(int, LunchKey1Value1, "lunch_key1_value1")                 \
    column(int, LunchKey1Value2, "lunch_key1_value2")                 \
    column(int, LunchKey1Value3, "lunch_key1_value3")                 \
    column(int, TaskNextId, "task_next_id")                           \
    column(int, NpcPublishId, "npc_publish_id")                       \
    column(int, NpcCompleteId, "npc_complete_id")                     \
    column(int, NpcCnPublishSound, "npc_cn_publish_sound")            \
    column(int, NpcCnCompleteSound, "npc_cn_complete_sound")          \
    column(int, NpcKrPublishSound, "npc_kr_publish_sound")            \
    column(int, NpcKrCompleteSound, "npc_kr_complete_sound")          \
    column(int, NpcTwPublishSound, "npc_tw_publish_sound")            \
    column(int, NpcTwCompleteSound, "npc_tw_complete_sound")          \
    column(int, TaskNameId, "task_name_id")                           \
    column(int, WordPublishId, "word_publish_id")                     \
    column(int, WordCompleteId, "word_complete_id")                   \
    column(int, TaskDescribeId, "task_describe_id")                   \
    column(int, CanPublishId, "can_publish_id")                       \
    column(int, PubilishTraceId, "pubilish_trace_id")                 \
    column(int, AcceptTraceId, "accept_trace_id")                     \
    column(int, CompleteTraceId, "complete_trace_id")                 \
    column(int, ReceiveStoryId, "receive_story_id")                   \
    column(int, CompleteStoryId, "accomplish_story_id")               \
    column(int, SpecialStoryId, "special_story_id")                   \
    column(int, CanSubmitStoryId, "submit_story_id")                  \
    column(uint16_t, GoalNum, "goal_num")                             \
    column(uint8_t, TaskGiveUp, "task_give_up")                       \
    column(uint8_t, TracePubilishShow, "trace_pubilish_show")         \
    column(uint8_t, TaskAccept, "task_accept")                        \
    column(uint8_t, TaskSubmit, "task_submit")                        \
    column(uint8_t, TracePubilishKey, "trace_pubilish_key")           \
    column(uint8_t, TraceCanAcceptType, "trace_pubilish_type")        \
    column(uint16_t, PubilishMapId, "pubilish_map_id")                \
    column(uint8_t, SpaceTypePublishi, "space_type_publishi")         \
    column(float, TracePublishiValue1, "trace_publishi_value1")       \
    column(float, TracePublishiValue2, "trace_publishi_value2")       \
    column(float, TracePublishiValue1Second, "trace_publishi_value3") \
    column(float, TracePublishiValue2Second, "trace_publishi_value4") \
    column(uint8_t, TraceAcceptKey, "trace_accept_key")               \
    column(uint8_t, TaskAcceptExecute, "task_execute")                \
    column(uint8_t, TraceAcceptType, "trace_accept_type")             \
    column(uint16_t, TraceMapId, "trace_map_id")                      \
    column(uint8_t, SpaceTypeAccept, "space_type_accept")             \
    column(float, TraceAcceptValue1, "trace_accept_value1")           \
    column(float, TraceAcceptValue2, "trace_accept_value2")           \
    column(float, TraceAcceptValue1Second, "trace_accept_value3")     \
    column(float, TraceAcceptValue2Second, "trace_accept_value4")     \
    column(std::string, TraceAcceptUi, "trace_accept_ui")             \
    column(uint8_t, TraceCompleteKey, "trace_complete_key")           \
    column(uint8_t, TraceFinishType, "trace_complete_type")           \
    column(uint8_t, CompleteMapId, "complete_map_id")                 \
    column(uint8_t, SpaceTypeComplete, "space_type_complete")         \
    column(float, TraceCompleteValue1, "trace_complete_value1")       \
    column(float, TraceCompleteValue2, "trace_complete_value2")       \
    column(float, TraceCompleteValue1Second, "trace_complete_value3") \
    column(float, TraceCompleteValue2Second, "trace_complete_value4") \
    column(int, CompleteKey, "complete_key")                          \
    column(int, CompleteKeyValue1, "complete_key_value1")             \
    column(int, CompleteKeyValue2, "complete_key_value2")             \
    column(int, CompleteKeyValue3, "complete_key_value3")             \
    column(int, CompleteKeyValue4, "complete_key_value4")             \
    column(int, CompleteKeyValue5, "complete_key_value5")             \
    column(int, CompleteKeyValue6, "complete_key_value6")             \
    column(int, RewardsExp, "rewards_exp")                            \
    column(int, RewardsMoney, "rewards_money")                        \
    column(int, RewardsItemId, "rewards_id")

// A mission. Each stage (can accept, going, complete) has its own point, and a second one for when no path leads
// there.
struct MissionInfo {
    // The row does not record which stage a player has reached; that has to come from elsewhere
    // before a point or a layer is chosen. The launch key has three values and the completion key
    // six, and the row itself does not say how many of them count.
    TABLE_RECORD(MissionInfo, "task", MISSION_INFO_COLUMNS)

    // The marks of the layers in which the points of the three stages lie.
    int GetTracePubilishMapIdLayerTittle() const { return MoveLayerMark(SpaceTypePublishi); }
    // For a mission under way. The result depends on the layer column alone, not on TraceMapId, so
    // the caller still has to check which map the point is on.
    int GetSpaceTypeAcceptLayerTittle() const { return MoveLayerMark(SpaceTypeAccept); }
    // For a mission whose goal is reached. The layer is that of the place of completion, which may
    // differ from the one where the goal was pursued.
    int GetSpaceTypeCompleteLayerTittle() const { return MoveLayerMark(SpaceTypeComplete); }
};

// TaskStart and StartTask are different columns, "task_first" and "start_task", and are easily
// swapped because both are ints. Star1 to Star5 are 16-bit integers and go with the floats
// StarValue1 to StarValue5 by number. TaskValue1 to TaskValue20 are separate fields, so a factor
// chosen by a number at run time needs a switch or a table of member pointers, not an index. The
// level limits are 8-bit and end at 255.
#define MISSION_RANDOM_COLUMNS(column)           \
    column(int, ID, "id")                        \
    column(uint8_t, TaskType, "task_type")       \
    column(int, TxtId, "txt_id")                 \
    column(uint8_t, LvMin, "lv_min")             \
    column(uint8_t, LvMax, "lv_max")             \
    column(int, TaskStart, "task_first")         \
    column(int, TaskLast, "task_last")           \
    column(int, StartTask, "start_task")         \
    column(int, FinishTask, "finish_task")       \
    column(uint8_t, RandomType, "random_type")   \
    column(uint8_t, EverydayNum, "everyday_num") \
    column(int, StartReward, "start_reword")     \
    column(int, FinishReward, "finish_reword")   \
    column(uint8_t, star_byte, "star_byte")      \
    column(uint16_t, CostNum, "cost_num")        \
    column(uint16_t, StarAll, "star_all")        \
    column(uint16_t, Star1, "star_1")            \
    column(uint16_t, Star2, "star_2")            \
    column(uint16_t, Star3, "star_3")            \
    column(uint16_t, Star4, "star_4")            \
    column(uint16_t, Star5, "star_5")            \
    column(float, StarValue1, "star_value1")     \
    column(float, StarValue2, "star_value2")     \
    column(float, StarValue3, "star_value3")     \
    column(float, StarValue4, "star_value4")     \
    column(float, StarValue5, "star_value5")     \
    column(float, TaskValue1, "task_value1")     \
    column(float, TaskValue2, "task_value2")     \
    column(float, TaskValue3, "task_value3")     \
    column(float, TaskValue4, "task_value4")     \
    column(float, TaskValue5, "task_value5")     \
    column(float, TaskValue6, "task_value6")     \
    column(float, TaskValue7, "task_value7")     \
    column(float, TaskValue8, "task_value8")     \
    column(float, TaskValue9, "task_value9")     \
    column(float, TaskValue10, "task_value10")   \
    column(float, TaskValue11, "task_value11")   \
    column(float, TaskValue12, "task_value12")   \
    column(float, TaskValue13, "task_value13")   \
    column(float, TaskValue14, "task_value14")   \
    column(float, TaskValue15, "task_value15")   \
    column(float, TaskValue16, "task_value16")   \
    column(float, TaskValue17, "task_value17")   \
    column(float, TaskValue18, "task_value18")   \
    column(float, TaskValue19, "task_value19")   \
    column(float, TaskValue20, "task_value20")

// A series of daily missions and the factors of its rewards.
struct CMission_Random {
    // An int reward multiplied by one of these float factors is computed in float, which holds
    // whole numbers exactly up to 16777216. With a factor of 1, a reward of 16777217 would come
    // out as 16777216. Large rewards need a conversion to double before the multiplication, and
    // the result is cut towards zero when stored in an int: 15 times 1.5 is 22.5 and becomes 22.
    TABLE_RECORD(CMission_Random, "task_random", MISSION_RANDOM_COLUMNS)
};
