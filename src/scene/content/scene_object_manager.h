#pragma once

#include <array>
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "scene/content/scene_object.h"

namespace engine {
class Camera;
}

// Streams a scene's static objects: makes those that the camera comes near, a few in each frame and the nearest first,
// and destroys those that the camera has left behind. The manager comes with the scene's content.
class CSceneObjectManager final : public engine::Component {
    using Object = engine::Ref<engine::SceneObject>;

 public:
    NAMED_ENUM(AssetLoadMode, SYNC, ASYNC);
    static constexpr int playerSpeed = 5, destroySeconds = 3;
    static constexpr int destroyDistance = playerSpeed * destroySeconds;
    static constexpr int sqrDestroyDistance = destroyDistance * destroyDistance;

    void Awake() override;
    void Start() override;
    void Update() override;
    void OnDestroy() override;

    // Takes the view distances from the camera; they count from the next look around.
    void OnLayerCullChanged();
    void OnSceneUnload() { Remove(); }
    // Destroys every instance, and does nothing from then on.
    void Remove();
    void CombineStaticBatching() const;

    // Called by the manager's objects and tiles.
    int64_t SqrDistanceToCamera(const engine::Bounds& box) const;
    void LoadSceneObject(CSceneObject& object);
    void ForgetSceneObject(CSceneObject& object);
    void UnloadAsset(const CSceneObject& object);
    void DestroySceneObjects(std::vector<CSceneObject>& objects, bool clear);

    // The lists keep their length while the scene runs: what waits is known by its address.
    std::vector<CSceneTile> sceneTiles;
    // Objects that are too big for a tile, and those that are never streamed.
    std::vector<CSceneObject> sceneBigObjects, staticObjects;
    engine::Ref<engine::Camera> sceneCamera;
    // The parents of the instances. There is a tile object for each of the tiles, in their order.
    std::vector<Object> tileObjects;
    Object sceneTileRoot, bigObjectRoot, staticBatchingRoot;
    // Part of the scene's content, without an effect.
    std::string sceneName;
    AssetLoadMode assetLoadMode = AssetLoadMode::SYNC;

 private:
    int ViewDistanceOf(int layer) const;
    bool CheckCameraChanged() const;
    void CheckObjectsVisible();
    void RequestTemplate(const std::string& path);
    void OnTemplateLoaded(const std::string& path, const Object& loaded);
    void OnAssetLoaded(CSceneObject& object, const Object& loaded);
    void HandleInstantiateObject();
    void InstantiateObject(CSceneObject& object, const Object& loaded);
    void SetSceneObjectParent(const CSceneObject& object);
    Object TileObjectOf(const CSceneObjectData& data);

    std::unordered_map<int, Object> m_TileObjectDict;
    // By the path of the template: the templates that are there, the objects that wait for the others, and the number
    // of living instances.
    std::unordered_map<std::string, Object> m_CachedAssets;
    std::unordered_map<std::string, std::vector<CSceneObject*>> m_WaitingForAssets;
    std::unordered_map<std::string, int> m_AssetRefCounter;
    // The templates on their way. Each look around may ask for them again: a bundle that can't be had gives no answer.
    std::unordered_set<std::string> m_AskedFor;
    std::vector<CSceneObject*> m_InstantiatingObjects;
    size_t m_LoadedStaticCount = 0;
    // Where the camera was at the last look around; far from any scene before the first one.
    engine::Vector3 m_LastCameraPosition = engine::Vector3::One * 1e9f;
    bool m_Destroyed = false;
};
