#pragma once

#include "tables/kinds/move_layer.h"
#include "tables/record.h"

#define AREA_INFO_COLUMNS(column)                       \
    column(uint16_t, Id, "id")                          \
    column(int, SceneId, "scene_id")                    \
    column(uint8_t, SpaceType, "space_type")            \
    column(int, PlaneId, "plane_id")                    \
    column(float, DownLeftX, "down_left_x")             \
    column(float, DownLeftZ, "down_left_z")             \
    column(float, TopRightX, "top_right_x")             \
    column(float, TopRightZ, "top_right_z")             \
    column(int, Type, "type")                           \
    column(float, HpRcu, "HpRcu")                       \
    column(float, MpRcu, "MpRcu")                       \
    column(float, MoveSpeed, "MoveSpeed")               \
    column(float, AttackSpeed, "AttackSpeed")           \
    column(float, Attack, "Attack")                     \
    column(float, AntiPetrifaction, "AntiPetrifaction") \
    column(float, AntiFreeze, "AntiFreeze")             \
    column(float, AntiPoison, "AntiFPoison")

// A rectangle on the ground of a scene: a safe zone, a transfer point or the target of a mission.
struct AreaInfo {
    TABLE_RECORD(AreaInfo, "area_date", AREA_INFO_COLUMNS)

    // The mark of the area's layer, which takes the place of a height.
    int GetSpaceTypeLayerTittle() const { return MoveLayerMark(SpaceType); }
};
