#pragma once

#include <deque>
#include <memory>
#include <string>

#include "assets/handle_param.h"
#include "engine/base/enum_names.h"
#include "engine/base/ordered_map.h"
#include "engine/objects/scene_object.h"
#include "engine/routines/routine.h"
#include "tables/kinds/load_resources_type.h"

// Hands out copies of the templates of one folder, and takes them back to hand them out again.
class CNewSpawnPool : public engine::Referable {
 public:
    using Instance = engine::Ref<engine::SceneObject>;
    // Which instances are counted: those in use, the idle ones, or both.
    NAMED_ENUM(EResourceType, TypeNone, TypeShow, TypeHide, TypeAll);

    // Idle instances are parked below the holder of the type.
    CNewSpawnPool(const std::string& szPoolName, LOAD_RESOURCES_TYPE type, const std::string& assetPath);

    const std::string poolName;
    // The folder of the templates.
    const std::string AssetPath;

    // The callback gets the instance, or null when there is no such template, and the caller's own value: inside the
    // call when the template is loaded. It may give the instance back at once. With a player's attributes as the value,
    // the instance that had that player's name is preferred.
    void BuildObj(const std::string& szAssetName, const ResCallBackHandle& hCB, const engine::Value& paramObjs,
                  const engine::Vector3& pos = {}, const engine::Quaternion& rotation = {});
    bool HasHandedOut(const Instance& instance) const { return m_DicUsingObject.Contains(instance); }
    // How many instances count as handed out, destroyed ones included.
    size_t HandedOutCount() const { return m_DicUsingObject.Count(); }
    // An instance of another pool is left alone.
    void ReleaseObj(Instance instance);
    // The user destroys the instance himself, so it no longer counts as handed out.
    void Disown(const Instance& instance);
    // Destroys the instance and the idle ones of its template. The template goes too, unless all scenes share it and
    // not everything is to go.
    void DestroyObject(Instance instance, bool bWholeResouce);

    // Instances that were destroyed with their owners are never given back.
    void ForgetDestroyed();
    // Destroys all idle instances, one of each template in a frame.
    void ClearReleaseObject();
    // Destroys all instances, and the templates as above.
    void Destroy(bool bWholeResouce);

    int GetCurrentPrefabNum(const std::string& strAssetName, EResourceType eType) const;
    // The number for all templates together.
    int GetAllPrefabNum(EResourceType eType) const;

 private:
    // A template and its instances.
    struct CObjPool {
        const std::string strPrefabName;
        const Instance ObjectPrefab;
        // Idle ones, each with the name that it had when it was given back.
        engine::OrderedMap<Instance, std::string> m_DicFreeObject = {};
        // Idle ones that are being destroyed, one in a frame.
        std::deque<Instance> Leaving = {};
        engine::Routine m_CurrentCoroutine = {};
    };
    using ObjPool = std::shared_ptr<CObjPool>;

    void OnLoadPrefabObj(const engine::Ref<engine::Object>& prefabObj, const std::shared_ptr<CHandleParam>& hP);
    void BuildObjectLocal(const ObjPool& pool, const CHandleParam& hP);
    static Instance TakeFreeObject(CObjPool& pool, const engine::Value& paramObjs);
    ObjPool FindPool(const std::string& strAssetName) const;
    void ClearPool(const std::string& strAssetName, bool bWholeResouce);
    static engine::Routine DestroyOneByOne(ObjPool pool);
    // Effects on the screen's layer are not counted.
    bool IsCounted(const Instance& instance) const;

    const LOAD_RESOURCES_TYPE m_ResoureType;
    // The pools by the name of their template.
    engine::OrderedMap<std::string, ObjPool> m_DicReleaseObjectPool;
    // The instances that are handed out, each with its pool.
    engine::OrderedMap<Instance, ObjPool> m_DicUsingObject;
};
