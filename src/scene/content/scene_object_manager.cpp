#include "scene/content/scene_object_manager.h"

#include "assets/asset_manager.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/ioo.h"
#include "core/tools/util.h"
#include "engine/assets/instantiate.h"
#include "engine/base/format.h"
#include "engine/base/integers.h"
#include "engine/cameras/camera.h"
#include "engine/rendering/static_batching.h"
#include "scene/scene_tools.h"

namespace {

constexpr size_t InstantiateCountPerFrame = 5;

std::string TileName(int x, int z) {
    return engine::Format("Tile_{0}_{1}", x, z);
}

engine::Ref<engine::Transform> PlacementOrNone(const engine::Ref<engine::SceneObject>& object) {
    return object ? &object->Placement() : nullptr;
}

}  // namespace

void CSceneObjectManager::Awake() {
    OnLayerCullChanged();
    EventDispatcher::AddEventListener<>(Events::CameraEvent::LayerCullChange,
                                        {this, &CSceneObjectManager::OnLayerCullChanged});
    EventDispatcher::AddEventListener<>(Events::SceneEvent::SceneUnload, {this, &CSceneObjectManager::OnSceneUnload});
    for (size_t i = 0; i < std::min(sceneTiles.size(), tileObjects.size()); ++i) {
        if (!tileObjects[i]) continue;
        tileObjects[i]->Name = TileName(sceneTiles[i].tileX, sceneTiles[i].tileZ);
        m_TileObjectDict[sceneTiles[i].tileId()] = tileObjects[i];
    }
}

void CSceneObjectManager::Start() {
    for (CSceneObject& object : staticObjects) object.SetVisible(*this, true);
}

void CSceneObjectManager::OnDestroy() {
    EventDispatcher::RemoveEventListener<>(Events::CameraEvent::LayerCullChange,
                                           {this, &CSceneObjectManager::OnLayerCullChanged});
    EventDispatcher::RemoveEventListener<>(Events::SceneEvent::SceneUnload,
                                           {this, &CSceneObjectManager::OnSceneUnload});
}

void CSceneObjectManager::OnLayerCullChanged() {
    if (!sceneCamera) return;
    for (CSceneObject& object : sceneBigObjects) object.maxViewDistance = ViewDistanceOf(object.data.layer);
    for (CSceneTile& tile : sceneTiles) {
        tile.maxViewDistance = 0;
        for (CSceneObject& object : tile.sceneObjects) {
            object.maxViewDistance = ViewDistanceOf(object.data.layer);
            tile.maxViewDistance = std::max(tile.maxViewDistance, object.maxViewDistance);
        }
    }
}

int CSceneObjectManager::ViewDistanceOf(int layer) const {
    const auto& culling = sceneCamera->LayerCullDistances;
    int farClipPlane = engine::ToInt32(sceneCamera->Far);
    if (size_t(layer) >= culling.size()) return farClipPlane;
    if (int distance = engine::ToInt32(culling[size_t(layer)])) return distance;

    const auto& layers = CLayerMaskConst::Get();
    const std::pair<int, int> defaults[] = {{layers.terrainLayer, 80},
                                            {layers.sceneOcclusionLayer, 65},
                                            {layers.sceneThingLayer, 45},
                                            {layers.sceneFarLayer, 80},
                                            {layers.farViewLayer, 120}};
    for (auto [number, distance] : defaults) {
        if (number == layer) return distance;
    }
    return farClipPlane;
}

void CSceneObjectManager::Update() {
    if (m_Destroyed) return;
    if (CheckCameraChanged()) CheckObjectsVisible();
    HandleInstantiateObject();
}

bool CSceneObjectManager::CheckCameraChanged() const {
    return sceneCamera && (sceneCamera->Placement().Position() - m_LastCameraPosition).SquaredLength() >=
                              CSceneTile::TILE_HALF_SQRMAMAGNITUDE;
}

void CSceneObjectManager::CheckObjectsVisible() {
    m_LastCameraPosition = sceneCamera->Placement().Position();
    m_AskedFor.clear();
    for (CSceneTile& tile : sceneTiles) tile.CheckVisible(*this, SqrDistanceToCamera(tile.bounds));
    for (CSceneObject& object : sceneBigObjects) object.CheckVisible(*this, SqrDistanceToCamera(object.data.bounds));
}

int64_t CSceneObjectManager::SqrDistanceToCamera(const engine::Bounds& box) const {
    engine::Vector3 nearest = glm::clamp(glm::vec3(m_LastCameraPosition), glm::vec3(box.Min()), glm::vec3(box.Max()));
    return engine::ToInt32(std::min((nearest - m_LastCameraPosition).SquaredLength(), 2e9f));
}

void CSceneObjectManager::LoadSceneObject(CSceneObject& object) {
    std::string path = object.data.prefabPath;
    if (Object cached = m_CachedAssets[path]) return OnAssetLoaded(object, cached);

    m_WaitingForAssets[path].push_back(&object);
    if (m_AskedFor.insert(path).second) RequestTemplate(path);
}

void CSceneObjectManager::ForgetSceneObject(CSceneObject& object) {
    std::erase(m_InstantiatingObjects, &object);
    std::erase(m_WaitingForAssets[object.data.prefabPath], &object);
}

void CSceneObjectManager::RequestTemplate(const std::string& path) {
    auto assets = Ioo::AssetBundleManager();
    if (!assets) return;
    engine::Ref<CSceneObjectManager> self = this;
    assets->LoadBundleAsync<engine::SceneObject>(
        path, {self, [self, path](const Object& loaded) { self->OnTemplateLoaded(path, loaded); }});
}

void CSceneObjectManager::OnTemplateLoaded(const std::string& path, const Object& loaded) {
    m_AskedFor.erase(path);
    auto waiting = m_WaitingForAssets.extract(path);
    if (!waiting) return;
    m_CachedAssets[path] = loaded;
    for (CSceneObject* object : waiting.mapped()) OnAssetLoaded(*object, loaded);
}

void CSceneObjectManager::OnAssetLoaded(CSceneObject& object, const Object& loaded) {
    if (loaded)
        m_InstantiatingObjects.push_back(&object);
    else
        object.state = CSceneObject::State::Invilid;
}

void CSceneObjectManager::HandleInstantiateObject() {
    auto distance = [this](const CSceneObject* object) {
        return (object->data.bounds.Center - m_LastCameraPosition).SquaredLength();
    };
    // Something that an instance does on waking may empty the list.
    for (size_t made = 0; made < InstantiateCountPerFrame && !m_InstantiatingObjects.empty(); ++made) {
        auto nearest = std::ranges::min_element(m_InstantiatingObjects, {}, distance);
        CSceneObject& object = **nearest;
        m_InstantiatingObjects.erase(nearest);
        InstantiateObject(object, m_CachedAssets[object.data.prefabPath]);
    }
}

void CSceneObjectManager::InstantiateObject(CSceneObject& object, const Object& loaded) {
    Object instance = loaded ? engine::Instantiate(loaded) : nullptr;
    if (m_Destroyed) return engine::Destroy(instance);
    object.Instance = instance;
    if (instance) {
        SetSceneObjectParent(object);
        ++m_AssetRefCounter[object.data.prefabPath];
    }
    bool isStatic = object.data.staticBatching;
    object.OnLoadFinish();
    if (isStatic && ++m_LoadedStaticCount == staticObjects.size()) CombineStaticBatching();
}

void CSceneObjectManager::CombineStaticBatching() const {
    engine::BatchStatic(staticBatchingRoot);
}

void CSceneObjectManager::SetSceneObjectParent(const CSceneObject& object) {
    Object parent = object.data.staticBatching ? staticBatchingRoot
                    : object.isBigObject()     ? bigObjectRoot
                                               : TileObjectOf(object.data);
    object.Instance->Placement().SetParent(PlacementOrNone(parent));
}

CSceneObjectManager::Object CSceneObjectManager::TileObjectOf(const CSceneObjectData& data) {
    Object& tile = m_TileObjectDict[data.tileId()];
    if (!tile) tile = engine::SceneObject::Create(TileName(data.tileX(), data.tileZ()), PlacementOrNone(sceneTileRoot));
    return tile;
}

void CSceneObjectManager::UnloadAsset(const CSceneObject& object) {
    auto count = m_AssetRefCounter.find(object.data.prefabPath);
    if (count != m_AssetRefCounter.end() && --count->second <= 0) m_AssetRefCounter.erase(count);
}

void CSceneObjectManager::DestroySceneObjects(std::vector<CSceneObject>& objects, bool clear) {
    for (CSceneObject& object : objects) object.Destroy(*this);
    if (clear) objects.clear();
}

void CSceneObjectManager::Remove() {
    m_Destroyed = true;
    for (CSceneTile& tile : sceneTiles) DestroySceneObjects(tile.sceneObjects, true);
    DestroySceneObjects(sceneBigObjects, true);
    DestroySceneObjects(staticObjects, true);
    tileObjects.clear();
    sceneTiles.clear();
    m_TileObjectDict.clear();
    m_CachedAssets.clear();
    m_WaitingForAssets.clear();
    m_AssetRefCounter.clear();
    m_InstantiatingObjects.clear();
    Util::ClearMemory();
}
