/*
 * Defines the records of dungeons and of the team room's entries. A team room entry names up to
 * three dungeons through DungeonId1 to DungeonId3, ints like the Id of CDungeonInfo, and adds its
 * own level range and camp. Texts, icons and models appear as numbers in both.
 */
#pragma once

#include "tables/record.h"

// MapId is a uint16_t, so map numbers stop at 65535, while the dungeon's own Id is an int.
#define DUNGEON_INFO_COLUMNS(column)                  \
    column(int, Id, "id")                             \
    column(uint16_t, MapId, "map_id")                 \
    column(uint8_t, DungeonType, "dungeonType")       \
    column(int, DropId, "drop_id")                    \
    column(int, Exp, "exp")                           \
    column(int, Money, "money")                       \
    column(int, Level, "level")                       \
    column(uint8_t, TeamNum, "teamNum")               \
    column(int, Icon, "icon")                         \
    column(int, Model, "model")                       \
    column(int, NameId, "nameId")                     \
    column(int, DescId, "descId")                     \
    column(int, DescId2, "descId2")                   \
    column(int, FightPower, "fightPower")             \
    column(int, ChapterEnterId, "chapter_enter_id")   \
    column(int, ChapterWinId, "chapter_win_id")       \
    column(int, RewardId, "rewardId")                 \
    column(int, CameraId, "camera_id")                \
    column(uint8_t, FightAuto, "fightAuto")           \
    column(int, RewardType, "rewardType")             \
    column(int, RewardTypeIconId, "rewardTypeIconId") \
    column(int, StarDifficulty, "star_difficulty")

// A dungeon, by its activity id.
struct CDungeonInfo {
    // ChapterEnterId and ChapterWinId are separate columns, so entering and winning can each have
    // a chapter of their own.
    TABLE_RECORD(CDungeonInfo, "dungeon_data", DUNGEON_INFO_COLUMNS)
};

// Level and LevelMax are uint8_t and stop at 255, while CDungeonInfo keeps its Level as an int.
// Title is a number too, not a string.
#define TEAM_ROOM_COLUMNS(column)                \
    column(int, Id, "id")                        \
    column(uint8_t, Title, "title")              \
    column(uint8_t, TypeId, "type_id")           \
    column(uint8_t, DiffVisible, "diff_visible") \
    column(uint8_t, TypeDungeon, "type_dungeon") \
    column(int, DungeonId1, "dungeon_id1")       \
    column(int, DungeonId2, "dungeon_id2")       \
    column(int, DungeonId3, "dungeon_id3")       \
    column(int, NameId, "name_id")               \
    column(int, DescId, "desc_id")               \
    column(uint8_t, Level, "level")              \
    column(uint8_t, LevelMax, "level_max")       \
    column(uint8_t, Camp, "camp")                \
    column(uint8_t, JumpType, "jumpType")        \
    column(std::string, JumpValue, "jumpValue")  \
    column(int, PromptTxt, "prompt_txt")

// An entry of the team room's list.
struct CTeamRoom {
    // JumpValue is text whatever JumpType says, so a numeric target has to be converted before
    // use.
    TABLE_RECORD(CTeamRoom, "team_room", TEAM_ROOM_COLUMNS)
};
