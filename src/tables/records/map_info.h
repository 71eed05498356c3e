/*
 * Lays out scenes and what hangs on them: ways between scenes, planes, and the costs of dangerous
 * scenes. MapInfo is the one struct here with logic: its methods each test one bit of OptionsPk,
 * so they are cheap, change nothing and can be called in any order. The other structs are plain
 * rows that refer to scenes by number, and joining them to a MapInfo is up to the reading code.
 */
#pragma once

#include "tables/record.h"

// OptionsPk has to stay wider than 16 bits, because the flying flag is bit 16, worth 65536. In a
// uint16_t that bit would be cut off and IsFly would return false for every scene. The map ids
// here are 16 bits wide, and the help and reborn points are unsigned, so they cannot hold negative
// coordinates.
#define MAP_INFO_COLUMNS(column)                                    \
    column(uint16_t, Id, "id")                                      \
    column(int, SceneName, "scene_name")                            \
    column(std::string, RadarmapStr, "Radarmap_Str")                \
    column(float, RadarmapX, "RadarmapX")                           \
    column(float, RadarmapY, "RadarmapY")                           \
    column(float, RadarmapScale, "RadarmapScale")                   \
    column(float, RadarmapDist, "RadarmapDist")                     \
    column(float, ScenemapX, "ScenemapX")                           \
    column(float, ScenemapY, "ScenemapY")                           \
    column(float, Fly, "fly")                                       \
    column(float, ScaleValue, "ScaleValue")                         \
    column(std::string, CreateName, "create_name")                  \
    column(uint8_t, HasMuData, "hasMuData")                         \
    column(std::string, CreateFileName, "createFile_name")          \
    column(int, SceneStory, "scene_story")                          \
    column(uint8_t, Category, "category")                           \
    column(int, SceneMusic, "scene_music")                          \
    column(uint8_t, NeedLv, "need_lv")                              \
    column(uint8_t, OptionsFind, "options_find")                    \
    column(int, OptionsPk, "options_pk")                            \
    column(int, SceneType, "scene_type")                            \
    column(uint8_t, OptionsMount, "options_mount")                  \
    column(uint8_t, OptionsDrug, "options_drug")                    \
    column(uint8_t, SpaceTypeHelp, "space_type_help")               \
    column(uint16_t, HelpX, "help_x")                               \
    column(uint16_t, HelpY, "help_y")                               \
    column(uint8_t, SpaceTypeReborn, "space_type_reborn")           \
    column(uint16_t, RebornX, "reborn_x")                           \
    column(uint16_t, RebornY, "reborn_y")                           \
    column(uint16_t, FaceAngle, "face_angle")                       \
    column(uint16_t, SceneCamera, "scene_camera")                   \
    column(uint8_t, StoryTrigger, "story_trigger")                  \
    column(uint16_t, KeyValue1, "key_value1")                       \
    column(int, KeyValue2, "key_value2")                            \
    column(uint8_t, IsUseSkyBox, "isUseSkyBox")                     \
    column(std::string, SkyBoxPath, "SkyBoxPath")                   \
    column(uint8_t, IsCanInTactReborn, "IsCanInTactReborn")         \
    column(uint8_t, IsCanRelivePosReborn, "IsCanRelivePosReborn")   \
    column(uint8_t, IsCanCenterCityReborn, "IsCanCenterCityReborn") \
    column(uint8_t, IsCanUseRebornSkill, "IsCanUseRebornSkill")     \
    column(uint8_t, FreeRebornTimes, "FreeRebornTimes")             \
    column(uint8_t, IsCanForceReborn, "IsCanForceReborn")           \
    column(uint16_t, RelivePosRebornCD, "RelivePosRebornCD")        \
    column(uint16_t, CenterCityRebronCD, "CenterCityRebronCD")      \
    column(uint8_t, IsShowStat, "IsShowStat")                       \
    column(uint8_t, IsActivityScene, "Isactivity")

// A scene of the world.
struct MapInfo {
    TABLE_RECORD(MapInfo, "mapdate", MAP_INFO_COLUMNS)

    // Bits of OptionsPk.
    enum EOptionType {
        // The values are the stored format of the column, so a bit cannot be moved without
        // changing the table's data. An example: 98336 is 65536 + 32768 + 32, which allows flying
        // and walking and forbids mounts.
        SCENE_ATTRIB_TOWNSCROLL_FORBIDDEN = 1 << 0,
        SCENE_ATTRIB_RESURRECT_FORBIDDEN = 1 << 1,
        SCENE_ATTRIB_TEAM_FORBIDDEN = 1 << 2,
        SCENE_ATTRIB_TRADE_FORBIDDEN = 1 << 3,
        SCENE_ATTRIB_DISCARD_FORBIDDEN = 1 << 4,
        SCENE_ATTRIB_RIDE_FORBIDDEN = 1 << 5,
        SCENE_ATTRIB_SAFETY_ZONE = 1 << 6,
        SCENE_ATTRIB_RESURRECT_POS = 1 << 7,
        SCENE_ATTRIB_SPECIFIED_MUSIC = 1 << 8,
        SCENE_ATTRIB_ONLINE_AT_RELIVE_POS = 1 << 9,
        // This and the next four are separate bits, so the data can set several at once;
        // IsLockPeace looks at this one alone.
        SCENE_ATTRIB_LOCK_PKTYPE_HEPING = 1 << 10,
        SCENE_ATTRIB_LOCK_PKTYPE_ZHENYING = 1 << 11,
        SCENE_ATTRIB_LOCK_PKTYPE_GONGHUI = 1 << 12,
        SCENE_ATTRIB_LOCK_PKTYPE_LUANDOU = 1 << 13,
        // A bit of its own, worth 16384, and not the mere absence of the four locks above.
        SCENE_ATTRIB_LOCK_PKTYPE_NONE = 1 << 14,
        // The last two bits permit, where the first six forbid. An OptionsPk of 0 therefore
        // forbids no mount, yet makes both IsWalk and IsFly false.
        SCENE_ATTRIB_IS_CAN_WALK = 1 << 15,
        SCENE_ATTRIB_IS_CAN_FLY = 1 << 16,
    };

    // Reads the bit alone; the separate OptionsMount column plays no part in the answer.
    bool IsForbidMount() const { return (OptionsPk & SCENE_ATTRIB_RIDE_FORBIDDEN) != 0; }
    // Whether the player may land, and take off.
    bool IsWalk() const { return (OptionsPk & SCENE_ATTRIB_IS_CAN_WALK) != 0; }
    // Independent of IsWalk: a scene may allow both, one or neither.
    bool IsFly() const { return (OptionsPk & SCENE_ATTRIB_IS_CAN_FLY) != 0; }
    // Whether players stay in the peace mode.
    bool IsLockPeace() const { return (OptionsPk & SCENE_ATTRIB_LOCK_PKTYPE_HEPING) != 0; }
};

// Id has 8 bits, so the table can tell apart at most 256 ways. The scene numbers are ints, wider
// than the 16 bits of MapInfo::Id.
#define SCENE_TRANSFER_COLUMNS(column)       \
    column(uint8_t, Id, "id")                \
    column(int, LeaveScene, "leave_scene")   \
    column(int, TargetScene, "target_scene") \
    column(int, TransferId, "transfer_id")

// A way from one scene to another; TransferId is the area where it starts.
struct SceneTransfer {
    TABLE_RECORD(SceneTransfer, "scene_transfer", SCENE_TRANSFER_COLUMNS)
};

// MapId has the same 16-bit width as MapInfo::Id.
#define PLANE_COLUMNS(column)          \
    column(int, Id, "id")              \
    column(uint16_t, MapId, "map_id")  \
    column(int, NameId, "name_id")     \
    column(uint16_t, Time, "time")     \
    column(int, AreaInto, "area_into") \
    column(int, AreaDate, "area_date")

// A plane of a scene.
struct CPlane {
    TABLE_RECORD(CPlane, "plane", PLANE_COLUMNS)
};

// The two points have X and Z but no height. The energy interval and amount are 8-bit, so neither
// can exceed 255.
#define DANGEROUS_SCENE_DATA_COLUMNS(column)                  \
    column(uint16_t, SceneID, "SceneID")                      \
    column(uint16_t, MinLevel, "MinLevel")                    \
    column(uint16_t, MaxLevel, "MaxLevel")                    \
    column(uint8_t, CostEnergyInterval, "CostEnergyInterval") \
    column(uint8_t, CostEnergyVal, "CostEnergyVal")           \
    column(uint8_t, IsUnionPoion, "IsUnionPoion")             \
    column(float, FirstPosX, "FirstPosX")                     \
    column(float, FirstPosZ, "FirstPosZ")                     \
    column(float, SecondPosX, "SecondPosX")                   \
    column(float, SecondPosZ, "SecondPosZ")

// What staying in a dangerous scene costs, and who may.
struct CDangerousSceneData {
    TABLE_RECORD(CDangerousSceneData, "DangerousSceneData", DANGEROUS_SCENE_DATA_COLUMNS)
};
