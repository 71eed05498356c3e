#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <unordered_set>
#include <vector>

#include "assets/handle_param.h"
#include "engine/base/enum_names.h"
#include "engine/objects/scene_object.h"
#include "tables/kinds/load_resources_type.h"

struct CLoadOrderInfo;
struct CResGroup;

// A resource that is created ahead of time.
struct CloadInfo {
    int Id = 0;
    uint16_t Mapdate = 0;
    uint8_t Type = 0;
    int Num = 0;

    // The resource's key in the creation queue.
    std::string GetKey() const { return std::to_string(Id) + "|" + std::to_string(Num); }
};

// Creates ahead of time what the tables say that a scene will need, so that it lies ready in the instance pools. The
// pools park their idle instances below objects of this manager.
class CLoadOrderManager : public engine::Referable {
 public:
    using EventLoadOrderEventHandler = engine::Callback<>;
    // The resources that a pass creates.
    NAMED_ENUM(ELoadResourceType, TypeNone, TypeCommonUI, TypeScenePlot, TypeCommonOtherResource,
               TypeSceneOtherResource, TypeSceneAllResource);

    // Queues the first kind of the resources that all scenes share, and the second kind of those that this scene needs.
    // With nothing to queue the callback comes at once; else the loading step of the caller tells when all has been
    // created.
    void OnSetResourcesData(int sceneID, const EventLoadOrderEventHandler& callBackLoadOrder,
                            ELoadResourceType eLoadCommonResource, ELoadResourceType eLoadSceneResource);
    // Called by the creation queue when the resource's turn has come.
    void OnCreateResources(const std::shared_ptr<CloadInfo>& currentInfo);
    // A build has ended: with its object, or null, and its CHandleParam.
    void CreateResourcesFinish(const engine::Ref<engine::Object>& prefabObj, const engine::Value& param);

    // Parks an object: panels below the screen's root, all others below the holder of their kind.
    void SetObjectParent(const engine::Ref<engine::SceneObject>& object, LOAD_RESOURCES_TYPE type);
    engine::Ref<engine::Transform> GetBrObjTypeParent(LOAD_RESOURCES_TYPE type);
    // Whether all scenes share the asset. Pools keep such a one when they are cleared.
    bool IsShareResources(const std::string& assetName) const { return m_DicShareObject.contains(assetName); }

    bool IsFirstEnterGame() const { return !m_isLoadShareResources; }
    // Whether the resource goes with its scene.
    bool IsAddDeleteList(const CloadInfo& info) const;

    // The main player's class and level choose the rows. New ones count when the tables are read again, in the first
    // pass after ClearData.
    void SetRoleLevel(int level) { m_iCurrentLevel = level; }
    void SetRoleInfo(int level, int classId);
    void ClearData();

 private:
    using Row = std::shared_ptr<CLoadOrderInfo>;

    void ReadTables();
    void OnCreateShareResources(ELoadResourceType type);
    void OnStarCreateResources(ELoadResourceType type);
    void SetLoadResource(ELoadResourceType type, const CLoadOrderInfo& row);
    void QueueGroup(const CLoadOrderInfo& row);
    void Queue(const CloadInfo& info);
    // The parameter that travels with a build. Its name is the asset's alone, without the path.
    static std::shared_ptr<CHandleParam> Param(const std::shared_ptr<CloadInfo>& info, const std::string& assetName);
    void Build(const std::shared_ptr<CloadInfo>& info, const std::string& path, const std::string& assetName);
    void Build(const std::shared_ptr<CloadInfo>& info, const std::string& path) { Build(info, path, path); }
    void ReleaseResourceObject(int type, const engine::Ref<engine::Object>& object, const std::string& name);

    // The rows that all scenes share, those of each scene, and the members of each group.
    std::vector<Row> m_ListShareLoadInfo;
    std::map<int, std::vector<Row>> m_DicDeleteResource;
    std::map<int, std::vector<std::shared_ptr<CResGroup>>> m_AllGroupLoadInfo;
    bool m_InitData = false;
    bool m_isLoadShareResources = false;
    // The passes that have asked for what all scenes share.
    int m_iCurrentNum = 0;
    int m_iCurrentProID = 0;
    int m_iCurrentLevel = 0;

    int m_currentSceneID = 0;
    EventLoadOrderEventHandler m_OnInitObjectEventHandler;
    // Whether the current pass has queued anything.
    bool m_isResourcesLoadState = false;

    // The names of the assets that all scenes share.
    std::unordered_set<std::string> m_DicShareObject;
    // The builds that have been answered.
    int m_currentLoadCount = 0;
    engine::Ref<engine::SceneObject> m_ObjectParent;
};
