// What cameras, flights and maps all ask for.
#pragma once

#include <memory>
#include <vector>

#include "engine/input/input.h"

class AgentPlayer;
class CAlterCamera;

// Null without a player, and before his camera is set up.
std::shared_ptr<CAlterCamera> FollowCameraOf(const engine::Ref<AgentPlayer>& player);

inline const std::vector<engine::Touch>& CurrentTouches() {
    return engine::Single<engine::Input>().Touches();
}
// Null when this finger is not down.
const engine::Touch* TouchOfFinger(int fingerId);

// Like std::clamp, but with limits in the wrong order, as tables and scenes may give them, the minimum counts first.
inline float Limited(float value, float min, float max) {
    return value < min ? min : value > max ? max : value;
}

// The numbers of the layers that scenes are made of; -1 for one that the run lacks.
struct CLayerMaskConst {
    static const CLayerMaskConst& Get() { return engine::Single<CLayerMaskConst>(); }
    static int Number(const char* name) { return engine::App::Get().LayerNumber(name); }

    int defaultLayer = Number("Default"), terrainLayer = Number("TerrainObj"), navMeshLayer = Number("NavMesh");
    int sceneFarLayer = Number("Scene_Far"), sceneThingLayer = Number("Scene_Thing");
    int sceneOcclusionLayer = Number("Scene_Occlusion"), sceneGrassLayer = Number("Scene_Grass");
    int farViewLayer = Number("FarView");
};
