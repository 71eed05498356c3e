// The static objects of a scene, as its content lists them.
#pragma once

#include <string>
#include <vector>

#include "engine/base/enum_names.h"
#include "engine/maths/shapes.h"
#include "engine/objects/scene_object.h"

class CSceneObjectManager;

// How one node of an instance was left by the scene's author.
struct CPrefabInstanceData {
    // The node's name, for all but the root with the path below the root.
    std::string name;
    int layer = 0, staticFlags = 0;
    bool activeSelf = true, isPrefabRoot = false;
    // Position and rotation in the world; the scale is local.
    engine::Vector3 position;
    engine::Quaternion rotation;
    engine::Vector3 scale = engine::Vector3::One;

    bool hasRender = false, renderEnabled = true;
    int lightmapIndex = -1;
    engine::Vector4 lightmapOffset{1, 1, 0, 0};
    bool materialChanged = false;
    std::string materialPath;

    bool hasCollider = false, isTrigger = false;
    std::string colliderType;
    engine::Bounds colliderBounds;
};

struct CSceneObjectData {
    int tileX() const;
    int tileZ() const;
    int tileId() const;

    // The path of the template.
    std::string prefabPath;
    std::string assetName, bundleName, parentPath;
    // The layer decides how far the object is seen.
    int layer = 0;
    bool staticBatching = false;
    engine::Bounds bounds;
    std::vector<CPrefabInstanceData> prefabDatas;
};

// Something that has an instance only while the camera is near.
class CSceneObject {
 public:
    NAMED_ENUM(State, None, Invilid, Loading, Loaded, Destoryed);

    // Wider or deeper than a tile.
    bool isBigObject() const;

    void CheckVisible(CSceneObjectManager& manager, int64_t sqrDistanceToCamera);
    void SetVisible(CSceneObjectManager& manager, bool show);
    // The instance has been made, or could not be.
    void OnLoadFinish();
    // Also ends a load that is under way: what the camera has left behind comes anew with it.
    void Destroy(CSceneObjectManager& manager);
    static void InitObjectProperties(engine::SceneObject& root, const CPrefabInstanceData& record);

    CSceneObjectData data;
    State state = State::None;
    engine::Ref<engine::SceneObject> Instance;
    bool visible = false;
    int maxViewDistance = 0;

 private:
    void Load(CSceneObjectManager& manager);
    void InitObject();
};

// A square of the ground, whose objects are looked at only while the camera is near it.
class CSceneTile {
 public:
    static constexpr int TILE_WIDTH = 16, TILE_HEIGHT = 16;
    static constexpr int TILE_SQRMAMAGNITUDE = TILE_WIDTH * TILE_HEIGHT;
    // The square of the way after which the camera looks around again.
    static constexpr int TILE_HALF_SQRMAMAGNITUDE = 64;

    // Cut toward zero, so that tile 0 is twice as wide as the others.
    static int GetTileX(float x);
    static int GetTileZ(float z);
    static int GetTileId(int tileX, int tileZ);
    static int GetTileId(const engine::Vector3& position);
    int tileId() const { return GetTileId(tileX, tileZ); }

    void CheckVisible(CSceneObjectManager& manager, int64_t sqrDistanceToCamera);

    int tileX = 0, tileZ = 0;
    engine::Bounds bounds;
    std::vector<CSceneObject> sceneObjects{};
    bool visible = false;
    // The view distance of the object that is seen farthest.
    int maxViewDistance = 0;
};
