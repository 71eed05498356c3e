/*
 * Describes three camera tables: the follow camera of a scene, camera animations and camera
 * shakes. The records only carry settings, and nothing here links one to another.
 */
#pragma once

#include "tables/record.h"

// Six layer distances for the ground are repeated with the suffix Fly, so a new layer needs two
// columns. They are whole numbers up to 65535, while the camera's own settings are floats.
#define SCENE_CAMERA_COLUMNS(column)                           \
    column(uint16_t, Id, "id")                                 \
    column(float, Distance, "distance")                        \
    column(float, Angle, "angle")                              \
    column(float, Direction, "direction")                      \
    column(float, FieldOfView, "Field_of_View")                \
    column(uint16_t, TerrainObj, "TerrainObj")                 \
    column(uint16_t, SceneOcclusion, "Scene_Occlusion")        \
    column(uint16_t, SceneThing, "Scene_Thing")                \
    column(uint16_t, SceneGrass, "Scene_Grass")                \
    column(uint16_t, SceneFar, "Scene_Far")                    \
    column(uint16_t, Far, "Far")                               \
    column(uint16_t, TerrainObjFly, "TerrainObj_fly")          \
    column(uint16_t, SceneOcclusionFly, "Scene_Occlusion_fly") \
    column(uint16_t, SceneThingFly, "Scene_Thing_fly")         \
    column(uint16_t, SceneGrassFly, "Scene_Grass_fly")         \
    column(uint16_t, SceneFarFly, "Scene_Far_fly")             \
    column(uint16_t, FarFly, "Far_fly")

// The follow camera of a scene and how far it sees each layer, on the ground and in flight.
struct CSceneCamera {
    TABLE_RECORD(CSceneCamera, "scene_camera", SCENE_CAMERA_COLUMNS)
};

#define MOVE_DATE_INFO_COLUMNS(column)             \
    column(int, Id, "id")                          \
    column(std::string, CameraName, "camera_name") \
    column(uint8_t, Focus, "focus")                \
    column(std::string, CamerFocus, "camer_focus") \
    column(float, CameraTime, "camera_time")

// A camera animation.
struct CMoveDateInfo {
    TABLE_RECORD(CMoveDateInfo, "camera_move", MOVE_DATE_INFO_COLUMNS)
};

// Id names a single step and TypeID the whole shake. A shake is read from its first row for as
// long as TypeID stays the same, so a row of another type put in between would cut it short.
#define SHAKE_INFO_COLUMNS(column)        \
    column(int, Id, "id")                 \
    column(int, TypeID, "typeID")         \
    column(float, Time, "time")           \
    column(float, Frequency, "frequency") \
    column(float, Swing, "swing")

// A step of a camera shake; the rows of one TypeID follow one another.
struct CshakeInfo {
    TABLE_RECORD(CshakeInfo, "shake_data", SHAKE_INFO_COLUMNS)
};
