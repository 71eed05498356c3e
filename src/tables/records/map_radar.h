#pragma once

#include "tables/kinds/move_layer.h"
#include "tables/record.h"

#define MAP_RADAR_COLUMNS(column)               \
    column(int, RadarID, "id")                  \
    column(int, SceneID, "scene_id")            \
    column(int, MonsterLevel, "level")          \
    column(int, NameTxtID, "name_txt")          \
    column(int, DesID, "function_txt")          \
    column(uint16_t, RoleType, "function_type") \
    column(uint8_t, SpaceType, "space_type")    \
    column(float, PositionX, "find_x")          \
    column(float, PositionZ, "find_z")          \
    column(int, TxtId, "txt_id")                \
    column(int, TxtSize, "size")                \
    column(int, PicterId, "picture")

// A mark on the map of a scene.
struct CMapRadar {
    TABLE_RECORD(CMapRadar, "map_radar", MAP_RADAR_COLUMNS)

    // The mark of the layer in which the radar's mark stands.
    int GetLayerTittle() const { return MoveLayerMark(SpaceType); }
};

#define MAP_WORLD_COLUMNS(column)      \
    column(uint8_t, Index, "id")       \
    column(int, SceneId, "scene_id")   \
    column(int, SceneName, "txt_name") \
    column(int, Level, "lv_txt")

// A scene on the world map.
struct CMapWorld {
    TABLE_RECORD(CMapWorld, "map_world", MAP_WORLD_COLUMNS)
};
