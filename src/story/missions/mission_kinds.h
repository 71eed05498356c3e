// The numbers by which the task table and the servers tell missions apart.
#pragma once

#include "engine/base/enum_names.h"
#include "story/missions/mission_npc_state.h"

NAMED_ENUM(ENUM_MISSION_BIG_TYPE, E_MSSN_TYPE_NONE = -1, E_MSSN_TYPE_MAIN, E_MSSN_TYPE_BRANCH, E_MSSN_TYPE_DAYLY,
           E_MSSN_TYPE_ACHIEVE);

// What the player has to do: the mission's kind.
NAMED_ENUM(ENUM_MISSION_TYPE, E_MSSN_TYPE_BASE_KILL_MONSTER = 101, E_MSSN_TYPE_BASE_COLLECTION, E_MSSN_TYPE_BASE_TALK,
           E_MSSN_TYPE_BASE_KILLMONSTER_DROP_ITEM, E_MSSN_TYPE_BASE_CONVOY, E_MSSN_TYPE_BASE_SPECIAL,
           E_MSSN_TYPE_BASE_LEVELUP, E_MSSN_TYPE_BASE_UseItem, E_MSSN_TYPE_BASE_Search, E_MSSN_TYPE_BASE_ACTION,
           E_MSSN_TYPE_BASE_OPERATE, E_MSSN_TYPE_BASE_EXPENDITEM, E_MSSN_TYPE_BASE_SPECIAL_PARAM,
           E_MSSN_TYPE_BASE_CULTIVATE_LEVEL = 115, E_MSSN_TYPE_BASE_DUNGEON_SUCCESS_NUM = 401,
           E_MSSN_TYPE_BASE_THE_DUNGEON_IS_SUCCESS = 404);

NAMED_ENUM(MissionOperateType, MSOperateAccept = 1, MsOperateFinish);

// The slots of daily missions; one mission is offered in each.
NAMED_ENUM(ENUM_EVERYDAY_TASKTYPE, EXP = 10, BOTHCAMP = 20, UNIONCAMP, TRIBECAMP, GUILD = 30);

NAMED_ENUM(ENUM_MISSION_OPEN_CONDITION, ENUM_MISSION_OPEN_NEED_LEVEL = 1, ENUM_MISSION_OPEN_NEED_MISSION,
           ENUM_MISSION_OPEN_NEED_ANYMISSION = 5);

// How the player gets to the place of a phase.
NAMED_ENUM(ENUM_MISSION_TRACE_ACCEPT_TYPE, ENUM_MISSION_TRACE_ACCEPT_TYPE_POS = 1, ENUM_MISSION_TRACE_ACCEPT_TYPE_PANEL,
           ENUM_MISSION_TRACE_ACCEPT_TYPE_SCENE, ENUM_MISSION_TRACE_ACCEPT_TYPE_DIRECTSEND,
           ENUM_MISSION_TRACE_ACCEPT_TYPE_DIRECTSENDANDFINDROAD);

// Short names for the values that the rules speak of all the time.
namespace mission {

using State = ENUM_MISSION_NPC_STATE;
inline constexpr State Invalid = State::ENUM_MISSION_NPC_STATE_INVALID, Over = State::ENUM_MISSION_NPC_STATE_OVER,
                       CannotAccept = State::ENUM_MISSION_NPC_STATE_CANNOT_ACCEPT,
                       CanAccept = State::ENUM_MISSION_NPC_STATE_CAN_ACCEPT,
                       Going = State::ENUM_MISSION_NPC_STATE_GOING, Complete = State::ENUM_MISSION_NPC_STATE_COMPLETE;

using Kind = ENUM_MISSION_TYPE;
using BigType = ENUM_MISSION_BIG_TYPE;
using DailySlot = ENUM_EVERYDAY_TASKTYPE;
using Condition = ENUM_MISSION_OPEN_CONDITION;

}  // namespace mission
