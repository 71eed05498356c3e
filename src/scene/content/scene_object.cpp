#include "scene/content/scene_object.h"

#include "core/logger.h"
#include "engine/base/format.h"
#include "engine/base/integers.h"
#include "engine/physics/collider.h"
#include "engine/rendering/renderer.h"
#include "scene/content/scene_object_manager.h"

namespace {

constexpr int TilesPerRow = 1000;

// Between in view and far out of view, things stay as they are, so that nothing flickers at the edge.
bool IsInView(int64_t sqrDistance, int64_t viewDistance) {
    return sqrDistance < viewDistance * viewDistance;
}
bool IsFarOutOfView(int64_t sqrDistance, int64_t viewDistance) {
    return sqrDistance - viewDistance * viewDistance >= CSceneObjectManager::sqrDestroyDistance;
}

void RestoreCollider(engine::SceneObject& node, const CPrefabInstanceData& record) {
    auto collider = node.Get<engine::Collider>();
    if (!collider) collider = engine::As<engine::Collider>(node.Add(record.colliderType));
    if (!collider) return;
    collider->SetIsTrigger(record.isTrigger);
    const engine::Bounds& shape = record.colliderBounds;
    if (auto box = engine::As<engine::BoxCollider>(collider)) {
        box->SetCenter(shape.Center);
        box->SetSize(shape.Size());
    } else if (auto capsule = engine::As<engine::CapsuleCollider>(collider)) {
        capsule->SetCenter(shape.Center);
        capsule->SetRadius(shape.Size().x);
        capsule->SetHeight(shape.Size().y);
    }
}

}  // namespace

int CSceneObjectData::tileX() const {
    return CSceneTile::GetTileX(bounds.Center.x);
}

int CSceneObjectData::tileZ() const {
    return CSceneTile::GetTileZ(bounds.Center.z);
}

int CSceneObjectData::tileId() const {
    return CSceneTile::GetTileId(bounds.Center);
}

bool CSceneObject::isBigObject() const {
    engine::Vector3 size = data.bounds.Size();
    return size.x > CSceneTile::TILE_WIDTH || size.z > CSceneTile::TILE_HEIGHT;
}

void CSceneObject::CheckVisible(CSceneObjectManager& manager, int64_t sqrDistanceToCamera) {
    if (IsInView(sqrDistanceToCamera, maxViewDistance))
        SetVisible(manager, true);
    else if (IsFarOutOfView(sqrDistanceToCamera, maxViewDistance))
        SetVisible(manager, false);
}

void CSceneObject::SetVisible(CSceneObjectManager& manager, bool show) {
    if (std::exchange(visible, show) == show) return;
    if (!show)
        Destroy(manager);
    else if (!Instance)
        Load(manager);
}

void CSceneObject::Load(CSceneObjectManager& manager) {
    if (state == State::Invilid) return;
    state = State::Loading;
    manager.LoadSceneObject(*this);
}

void CSceneObject::OnLoadFinish() {
    if (!Instance) {
        Logger::LogError(engine::Format("场景资源 Prefab: '{0}' 资源不存在!", data.prefabPath));
        state = State::Invilid;
        return;
    }
    InitObject();
    state = State::Loaded;
}

void CSceneObject::InitObject() {
    for (const CPrefabInstanceData& record : data.prefabDatas) InitObjectProperties(*Instance, record);
}

void CSceneObject::InitObjectProperties(engine::SceneObject& root, const CPrefabInstanceData& record) {
    engine::Ref<engine::SceneObject> node = record.isPrefabRoot ? &root : root.Find(record.name);
    if (!node)
        return Logger::LogError(
            engine::Format("SceneObject: 没找到Prefab '{0}'中的子节点'{1}'", root.Name, record.name));
    // A node that is named after its whole path would hide its own children from the records that follow.
    if (record.isPrefabRoot) node->Name = record.name;
    node->SetLayer(record.layer);
    node->SetActive(record.activeSelf);
    node->Placement().SetPosition(record.position);
    node->Placement().SetRotation(record.rotation);
    node->Placement().SetLocalScale(record.scale);

    if (auto renderer = node->Get<engine::Renderer>(); renderer && record.hasRender) {
        renderer->SetEnabled(record.renderEnabled);
        renderer->LightmapIndex = record.lightmapIndex;
        renderer->LightmapScaleOffset = record.lightmapOffset;
    }
    if (record.hasCollider) RestoreCollider(*node, record);
}

void CSceneObject::Destroy(CSceneObjectManager& manager) {
    visible = false;
    if (state == State::Loading) {
        manager.ForgetSceneObject(*this);
    } else if (Instance) {
        engine::Destroy(std::exchange(Instance, nullptr));
        manager.UnloadAsset(*this);
    } else {
        return;
    }
    state = State::Destoryed;
}

int CSceneTile::GetTileX(float x) {
    return engine::ToInt32(x) / TILE_WIDTH;
}

int CSceneTile::GetTileZ(float z) {
    return engine::ToInt32(z) / TILE_HEIGHT;
}

int CSceneTile::GetTileId(int tileX, int tileZ) {
    return engine::WrappingAdd(engine::WrappingMultiply(tileX, TilesPerRow), tileZ);
}

int CSceneTile::GetTileId(const engine::Vector3& position) {
    return GetTileId(GetTileX(position.x), GetTileZ(position.z));
}

void CSceneTile::CheckVisible(CSceneObjectManager& manager, int64_t sqrDistanceToCamera) {
    if (IsInView(sqrDistanceToCamera, maxViewDistance)) {
        for (CSceneObject& object : sceneObjects)
            object.CheckVisible(manager, manager.SqrDistanceToCamera(object.data.bounds));
        visible = true;
    } else if (visible && IsFarOutOfView(sqrDistanceToCamera, maxViewDistance)) {
        manager.DestroySceneObjects(sceneObjects, false);
        visible = false;
    }
}
