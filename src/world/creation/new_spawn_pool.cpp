/*
 * Hands out instances of prefabs and takes them back for another use. BuildObj finds or loads the
 * template, BuildObjectLocal takes an idle instance or makes a new one, and the callback receives
 * it; ReleaseObj parks it again. m_DicReleaseObjectPool holds an entry for each asset name with
 * the template and the idle instances, while m_DicUsingObject maps an instance in use to the entry
 * it came from. Clearing or reloading replaces the entry, so an instance of an older entry is
 * recognised at its release and destroyed instead of parked.
 */
#include "world/creation/new_spawn_pool.h"

#include "assets/asset_manager.h"
#include "assets/resource_manager.h"
#include "audio/music_manage.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "effects/particle_update_order.h"
#include "engine/assets/instantiate.h"
#include "engine/base/format.h"
#include "engine/members/type_of.h"
#include "engine/navigation/navigation_agent.h"
#include "world/creation/load_order_manager.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

using engine::Ref;
using engine::SceneObject;
using engine::Transform;

// An object that the template doesn't have takes the layer of its parent.
static void RestoreLayers(SceneObject& object, const SceneObject& original) {
    object.SetLayer(original.Layer());
    // Children are matched with the template's by name, level by level, so something attached
    // during the last use finds no counterpart.
    for (const auto& child : object.Placement().Children()) {
        if (auto originalChild = original.Find(child->Name()))
            RestoreLayers(child->Host(), *originalChild);
        else
            child->Host().SetLayerOfAll(original.Layer());
    }
}

// The last use may have left its layers behind: hidden actors and their effects are in another one, and so are effects
// in panels.
static void ForgetLastUse(SceneObject& instance, const SceneObject& original) {
    // The layer of the root alone decides whether the whole tree is walked.
    if (instance.Layer() != original.Layer()) RestoreLayers(instance, original);
    if (auto order = instance.Get<CParticleUpdateOrder>()) order->Restore();
}

CNewSpawnPool::CNewSpawnPool(const std::string& szPoolName, LOAD_RESOURCES_TYPE type, const std::string& assetPath)
    : poolName(szPoolName), AssetPath(assetPath), m_ResoureType(type) {}

// Null for a template that is not loaded, or not any more.
CNewSpawnPool::ObjPool CNewSpawnPool::FindPool(const std::string& strAssetName) const {
    const ObjPool* pool = m_DicReleaseObjectPool.TryGet(strAssetName);
    return pool && (*pool)->ObjectPrefab ? *pool : nullptr;
}

// Without a callback nothing is built, and an empty name is answered with null at once. If the
// template is loaded, the callback runs before this method returns, else after the load, so
// callers must be ready for both.
void CNewSpawnPool::BuildObj(const std::string& szAssetName, const ResCallBackHandle& hCB,
                             const engine::Value& paramObjs, const engine::Vector3& pos,
                             const engine::Quaternion& rotation) {
    if (!hCB) return;
    if (szAssetName.empty()) return hCB(nullptr, paramObjs);
    auto param = std::make_shared<CHandleParam>();
    param->AssetName = szAssetName;
    param->CallBackH = hCB;
    param->SystemObj = paramObjs;
    param->position = pos;
    param->rotation = rotation;
    if (ObjPool pool = FindPool(szAssetName)) return BuildObjectLocal(pool, *param);
    Ioo::ResourceManager()->LoadResource(AssetPath + szAssetName + ".prefab", {this, &CNewSpawnPool::OnLoadPrefabObj},
                                         param);
}

void CNewSpawnPool::OnLoadPrefabObj(const Ref<engine::Object>& prefabObj, const std::shared_ptr<CHandleParam>& hP) {
    // Another request may have loaded it meanwhile.
    ObjPool pool = FindPool(hP->AssetName);
    // When two requests for one asset are loading at once, the first to return creates the entry
    // and the second uses it.
    if (!pool) {
        Ref<SceneObject> prefab = dynamic_cast<SceneObject*>(prefabObj.get());
        if (!prefab) {
            Logger::LogError(prefabObj ? engine::Format("OnLoadPrefabObj:Load resource faile::hP.AssetName::::{0}::::"
                                                        "prefabObj::::{1}",
                                                        hP->AssetName, prefabObj)
                                       : "资源为空::::::" + hP->AssetName);
            // The requester hears of the failure through null and gets its own parameter back.
            return hP->CallBackH(nullptr, hP->SystemObj);
        }
        // Another pool may have unloaded the template that the idle instances were made of.
        ClearPool(hP->AssetName, true);
        // This is a new entry even for a known name. Instances still in use keep pointing to the
        // old one, so ReleaseObj destroys them rather than mixing them with instances of the new
        // template.
        pool = std::make_shared<CObjPool>(CObjPool{hP->AssetName, prefab});
        m_DicReleaseObjectPool.Set(hP->AssetName, pool);
    }
    BuildObjectLocal(pool, *hP);
}

void CNewSpawnPool::BuildObjectLocal(const ObjPool& pool, const CHandleParam& hP) {
    Instance instance = TakeFreeObject(*pool, hP.SystemObj);
    if (instance) {
        Transform &placement = instance->Placement(), &original = pool->ObjectPrefab->Placement();
        // Leaves the holder first: the local scale set next would otherwise be multiplied by the
        // scale of the holder.
        placement.SetParent(nullptr);
        placement.SetLocalScale(original.LocalScale());
        placement.SetPosition(hP.position);
        placement.SetRotation(hP.rotation);
        ForgetLastUse(*instance, original.Host());
        // Comes last, so that the instance wakes up with its place, scale and layers already set.
        instance->SetActive(true);
    } else {
        instance = engine::Instantiate(pool->ObjectPrefab, hP.position, hP.rotation);
    }
    // Entered before the callback runs, because ReleaseObj ignores an instance that is not in this
    // map.
    m_DicUsingObject.Set(instance, pool);
    // The callback may give the instance back, or destroy it.
    hP.CallBackH(instance, hP.SystemObj);
}

CNewSpawnPool::Instance CNewSpawnPool::TakeFreeObject(CObjPool& pool, const engine::Value& paramObjs) {
    auto& idle = pool.m_DicFreeObject;
    auto player = paramObjs.GetRecord<RoleAttribute>();
    // Each round removes one entry, so the loop ends even if all idle instances are dead. With the
    // idle names A, B and C, player B gets the second and player D the third; a request without a
    // player takes the first.
    while (!idle.empty()) {
        // A player gets the instance with his name, else the last one.
        size_t index = 0;
        while (player && index + 1 < idle.Count() && idle.EntryAt(index).second != player->PlayerName()) ++index;
        auto [instance, name] = idle.EntryAt(index);
        if (player && name == player->PlayerName()) {
            Logger::Log(engine::Format("GetPlayerObject:::same player::{0}:::strPlayerName::::{1}", instance, name));
        }
        idle.Remove(instance);
        // An idle instance may have been destroyed by others.
        if (instance) return instance;
    }
    return nullptr;
}

bool CNewSpawnPool::IsCounted(const Instance& instance) const {
    // Effects in the panel layer are left out of the number in use; instances of other kinds count
    // in whatever layer they are.
    return m_ResoureType != RESOURCES_TYPE_EFFECTS || instance->Layer() != engine::App::Get().LayerNumber("UI(2D)");
}

void CNewSpawnPool::ReleaseObj(Instance instance) {
    const ObjPool* found = m_DicUsingObject.TryGet(instance);
    // A second release of the same instance ends here, since the first one removed it from the
    // map. Instances that were disowned or come from another pool are ignored in the same way.
    if (!instance || !found) return;
    // Copied because found points into the map, and the entry is removed next.
    ObjPool pool = *found;
    m_DicUsingObject.Remove(instance);
    Ioo::SceneManager()->LoadOrderMng()->SetObjectParent(instance, m_ResoureType);
    Ioo::MusicManager()->StopInstanceAllMusicByInstanceID(instance);
    // BuildObjectLocal does not switch the agent on again; that is left to whoever uses the
    // instance.
    if (auto agent = instance->Get<engine::NavigationAgent>()) agent->SetEnabled(false);
    instance->SetActive(false);
    // Deactivating runs code of the instance's own components, which may have destroyed it.
    if (!instance) return;
    // The entries are compared and not just the names: after ClearPool or a reload the name may
    // lead to a new entry, to which this instance doesn't belong.
    if (FindPool(pool->strPrefabName) == pool)
        pool->m_DicFreeObject.Set(instance, instance->Name);
    else
        engine::Destroy(instance);
}

// The instance lives on, but the pool no longer counts it, takes it back or destroys it with the
// others.
void CNewSpawnPool::Disown(const Instance& instance) {
    m_DicUsingObject.Remove(instance);
}

// Goes further than the one instance: the idle instances of the same asset are destroyed too, and
// its template may be unloaded. An instance that the pool doesn't know is simply destroyed.
void CNewSpawnPool::DestroyObject(Instance instance, bool bWholeResouce) {
    if (const ObjPool* found = m_DicUsingObject.TryGet(instance)) {
        std::string name = (*found)->strPrefabName;
        m_DicUsingObject.Remove(instance);
        ClearPool(name, bWholeResouce);
    }
    engine::Destroy(instance);
}

// Destroys the idle instances and drops the entry. Instances in use are not touched here and go
// when they are released.
void CNewSpawnPool::ClearPool(const std::string& strAssetName, bool bWholeResouce) {
    const ObjPool* found = m_DicReleaseObjectPool.TryGet(strAssetName);
    if (!found) return;
    ObjPool pool = *found;
    for (const auto& [instance, name] : pool->m_DicFreeObject) engine::Destroy(instance);
    m_DicReleaseObjectPool.Remove(strAssetName);
    // A shared asset keeps its template under a fresh, empty entry, so the next BuildObj needs no
    // loading. With bWholeResouce set it is unloaded like the others.
    if (!bWholeResouce && Ioo::SceneManager()->LoadOrderMng()->IsShareResources(strAssetName))
        m_DicReleaseObjectPool.Set(strAssetName,
                                   std::make_shared<CObjPool>(CObjPool{strAssetName, pool->ObjectPrefab}));
    else if (pool->ObjectPrefab)
        Ioo::AssetBundleManager()->UnloadAsset(AssetPath + strAssetName, pool->ObjectPrefab);
}

void CNewSpawnPool::Destroy(bool bWholeResouce) {
    // The map is emptied before the first instance goes, so a release that arrives meanwhile finds
    // nothing to park.
    for (const auto& [instance, pool] : std::exchange(m_DicUsingObject, {})) engine::Destroy(instance);
    // Runs over the names, because ClearPool removes entries from the map and may add them again.
    for (const std::string& name : m_DicReleaseObjectPool.Keys()) ClearPool(name, bWholeResouce);
}

// Drops the entries of instances that were destroyed without being given back; they would
// otherwise stay in the map.
void CNewSpawnPool::ForgetDestroyed() {
    for (const Instance& instance : m_DicUsingObject.Keys()) {
        if (!instance) m_DicUsingObject.Remove(instance);
    }
}

void CNewSpawnPool::ClearReleaseObject() {
    for (const auto& [name, pool] : m_DicReleaseObjectPool) {
        // Moved out of the idle ones at once, so that TakeFreeObject can't hand out an instance
        // that is about to be destroyed.
        for (const auto& [instance, oldName] : std::exchange(pool->m_DicFreeObject, {}))
            pool->Leaving.push_back(instance);
        // A routine from an earlier call is replaced. What it had not yet destroyed is still in
        // Leaving, and the new routine goes on with it.
        Ioo::MusicManager()->StopRoutine(pool->m_CurrentCoroutine);
        pool->m_CurrentCoroutine = Ioo::MusicManager()->StartRoutine(DestroyOneByOne(pool));
    }
}

// Spreads the work over frames: three instances take three frames. The entry is passed by value,
// so it stays alive for the routine even if ClearPool drops it from the map meanwhile.
engine::Routine CNewSpawnPool::DestroyOneByOne(ObjPool pool) {
    while (!pool->Leaving.empty()) {
        auto instance = pool->Leaving.front();
        // Taken off the list before it is destroyed, so a routine that is started anew doesn't
        // meet it again.
        pool->Leaving.pop_front();
        engine::DestroyNow(instance);
        co_await engine::EndOfFrame();
    }
}

// The flags can be combined. With three instances in use and two idle, TypeShow gives 3, TypeHide
// gives 2 and both together 5. Instances made from an older entry of the same name are not
// counted.
int CNewSpawnPool::GetCurrentPrefabNum(const std::string& strAssetName, EResourceType eType) const {
    ObjPool pool = FindPool(strAssetName);
    if (!pool) return 0;
    // Counted afresh: an instance that is destroyed with its owner is never given back.
    auto isInUse = [&](const auto& entry) { return entry.second == pool && entry.first && IsCounted(entry.first); };
    int inUse = eType & EResourceType::TypeShow
                    ? int(std::count_if(m_DicUsingObject.begin(), m_DicUsingObject.end(), isInUse))
                    : 0;
    int idle = eType & EResourceType::TypeHide ? int(pool->m_DicFreeObject.Count()) : 0;
    return inUse + idle;
}

int CNewSpawnPool::GetAllPrefabNum(EResourceType eType) const {
    int number = 0;
    // An entry whose template is gone adds 0, because FindPool doesn't return it.
    for (const auto& [name, pool] : m_DicReleaseObjectPool) number += GetCurrentPrefabNum(name, eType);
    return number;
}
