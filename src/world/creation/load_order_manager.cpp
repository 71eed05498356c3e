/*
 * Turns rows of the load order tables into build requests and parks what comes back, so that later
 * requests find idle instances. A pass starts in OnSetResourcesData, which reads the tables if
 * needed and puts the chosen rows into the creation queue. The queue calls OnCreateResources for
 * each request, a pool or the resource manager does the work, and CreateResourcesFinish reports
 * the end to the queue and gives the object to its pool or to the music manager. The CloadInfo
 * made in Queue travels through all these steps, and its key ties the report to the request.
 */
#include "world/creation/load_order_manager.h"

#include "assets/resource_manager.h"
#include "audio/music_manage.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "engine/assets/asset.h"
#include "engine/base/format.h"
#include "engine/members/type_of.h"
#include "features/player_setting_manager.h"
#include "tables/find.h"
#include "tables/records/effect_info.h"
#include "tables/records/filmdata_info.h"
#include "tables/records/game_audio.h"
#include "tables/records/load_order_info.h"
#include "tables/records/model_res_info.h"
#include "tables/records/panel_name_info.h"
#include "tables/records/table_define.h"
#include "ui/panel_manager.h"
#include "world/creation/pool_manage.h"
#include "world/creation/scene_resource_load.h"
#include "world/main_player_info.h"
#include "world/scene_manager.h"

using engine::Ref;
using engine::SceneObject;
using engine::Transform;

namespace {

// In the place of a scene, this number stands for all of them.
constexpr int ShareType = 65000;
// What all scenes share is created in so many passes: first the panels, then the rest.
constexpr int MostSharePasses = 2;

Ref<CSceneResourceLoad> CreationQueue() {
    return Ioo::SceneManager()->GetSceneResLoadMng();
}

// Null for sounds and for all else that has no pool.
std::shared_ptr<CNewSpawnPool> PoolOf(int type) {
    const CPoolManage& pools = *Ioo::SceneManager()->PoolMng;
    switch (type) {
        case RESOURCES_TYPE_EFFECTS:
            return pools.Particle;
        case RESOURCES_TYPE_PLAYER:
        case RESOURCES_TYPE_Head:
            return pools.Player;
        case RESOURCES_TYPE_PANELNAME:
            return pools.UI;
        case RESOURCES_TYPE_BULLET:
            return pools.Bullet;
        case RESOURCES_TYPE_ITEM:
            return pools.SpdItem;
        case RESOURCES_TYPE_NPC:
            return pools.Npc;
        case RESOURCES_TYPE_PLOT:
            return pools.Plot;
        default:
            return nullptr;
    }
}

// The names double as keys: GetBrObjTypeParent looks a holder up by its name, so kinds with the
// same name here share one holder, as players and heads do.
const char* HolderName(int type) {
    switch (type) {
        case RESOURCES_TYPE_EFFECTS:
            return "Effect";
        case RESOURCES_TYPE_PLAYER:
        case RESOURCES_TYPE_Head:
            return "Player";
        case RESOURCES_TYPE_PANELNAME:
            return "Panel";
        case RESOURCES_TYPE_BULLET:
            return "Bullet";
        case RESOURCES_TYPE_ITEM:
            return "Item";
        case RESOURCES_TYPE_NPC:
            return "NPC";
        case RESOURCES_TYPE_PLOT:
            return "Plot";
        default:
            return "Other";
    }
}

// The row of a request in the table of its kind. A missing one is an error that names what is missing.
template <class T>
std::shared_ptr<T> RowFor(const CloadInfo& info, const char* missing) {
    auto row = Row<T>(info.Num);
    if (!row) Logger::LogError(fmt::format("资源 {}不存在=====currentInfo.Num = {}加载下一个", missing, info.Num));
    return row;
}

}  // namespace

void CLoadOrderManager::OnSetResourcesData(int sceneID, const EventLoadOrderEventHandler& callBackLoadOrder,
                                           ELoadResourceType eLoadCommonResource,
                                           ELoadResourceType eLoadSceneResource) {
    // The callback and the scene must be set before the two passes below, because the second one
    // looks up the scene's rows and may call back before this method returns.
    m_OnInitObjectEventHandler = callBackLoadOrder;
    m_currentSceneID = sceneID;
    if (!m_InitData) ReadTables();
    // Reset once for both passes: Queue sets it, and OnStarCreateResources reads it at the end, so
    // a request from the shared pass alone is enough to hold back the immediate callback.
    m_isResourcesLoadState = false;
    OnCreateShareResources(eLoadCommonResource);
    OnStarCreateResources(eLoadSceneResource);
}

// Sorts the rows that pass the platform and memory checks into shared ones and ones by scene. It
// appends to the containers, so they have to be empty at the start; ClearData empties them and
// resets m_InitData together.
void CLoadOrderManager::ReadTables() {
    int quality = Ioo::User()->PlayerSettingManager->GetCurrentModileSetting();
    for (const auto& [id, row] : Rows<CLoadOrderInfo>()) {
        if (!row || !row->IsPlatformLimit() || !row->IsMemoryLimit(quality)) continue;
        // A row for all scenes whose level or class check fails is not dropped. It lands in
        // m_DicDeleteResource under 65000, where the lookup by an ordinary scene number does not
        // reach it.
        bool isShared = row->Mapdate == ShareType && row->IsLoadResource(m_iCurrentLevel, m_iCurrentProID);
        (isShared ? m_ListShareLoadInfo : m_DicDeleteResource[row->Mapdate]).push_back(row);
    }
    // Groups are keyed by Sort, the number that a row of type RESOURCES_TYPE_MODELRE refers to
    // with its Num.
    for (const auto& [id, row] : Rows<CResGroup>()) {
        if (row) m_AllGroupLoadInfo[row->Sort].push_back(row);
    }
    m_InitData = true;
}

bool CLoadOrderManager::IsAddDeleteList(const CloadInfo& info) const {
    auto rows = m_DicDeleteResource.find(info.Mapdate);
    if (rows == m_DicDeleteResource.end()) return false;
    // Only the row's Id is compared, so the members of a group match too, since QueueGroup gives
    // them the Id of their row. The check of Mapdate is needed because ReadTables also files
    // shared rows here when they don't fit the level or class.
    return std::any_of(rows->second.begin(), rows->second.end(), [&](const Row& row) {
        return row->Id == info.Id && row->Mapdate != ShareType && row->Type != RESOURCES_TYPE_SOUND;
    });
}

void CLoadOrderManager::OnCreateShareResources(ELoadResourceType type) {
    if (type == ELoadResourceType::TypeNone) return;
    if (m_ListShareLoadInfo.empty()) return Logger::LogError("没有读取读取表");
    // The calls numbered 1 and 2 queue rows and the third returns here. TypeNone has returned
    // above without using up a pass, and ClearData starts the count again.
    if (++m_iCurrentNum > MostSharePasses) return;
    for (const Row& row : m_ListShareLoadInfo) SetLoadResource(type, *row);
}

void CLoadOrderManager::OnStarCreateResources(ELoadResourceType type) {
    if (m_DicDeleteResource.empty()) return Logger::LogError("没有读取预加载表");
    if (type == ELoadResourceType::TypeNone) return;
    auto rows = m_DicDeleteResource.find(m_currentSceneID);
    if (rows != m_DicDeleteResource.end()) {
        for (const Row& row : rows->second) SetLoadResource(type, *row);
    }
    // Nothing was queued in either pass, so no build will end later and the caller is told now.
    if (!m_isResourcesLoadState) m_OnInitObjectEventHandler();
}

// Decides whether the row belongs to this pass. For example, TypeCommonUI lets a panel through and
// drops an effect, while TypeCommonOtherResource does the opposite, so the two passes together
// take each shared row once.
void CLoadOrderManager::SetLoadResource(ELoadResourceType type, const CLoadOrderInfo& row) {
    bool isForPanels = row.Type == RESOURCES_TYPE_PANELNAME || row.Type == RESOURCES_TYPE_Head;
    bool isPlot = row.Type == RESOURCES_TYPE_PLOT;
    switch (type) {
        case ELoadResourceType::TypeCommonUI:
            if (!isForPanels) return;
            break;
        case ELoadResourceType::TypeCommonOtherResource:
            if (isForPanels) return;
            break;
        case ELoadResourceType::TypeScenePlot:
            if (!isPlot) return;
            break;
        // Takes all but the plots, then falls through so that groups are unfolded in the same way
        // as for TypeSceneAllResource.
        case ELoadResourceType::TypeSceneOtherResource:
            if (isPlot) return;
            [[fallthrough]];
        case ELoadResourceType::TypeSceneAllResource:
            if (row.Type == RESOURCES_TYPE_MODELRE) return QueueGroup(row);
            break;
        default:
            return;
    }
    Queue({row.Id, row.Mapdate, row.Type, row.Num});
}

void CLoadOrderManager::QueueGroup(const CLoadOrderInfo& row) {
    auto group = m_AllGroupLoadInfo.find(row.Num);
    if (group == m_AllGroupLoadInfo.end()) return Logger::LogError("不存在的组数据内容");
    // The members keep the row's Id and scene but bring their own type and number. A row with Id
    // 12 and members 301 and 302 gives the keys "12|301" and "12|302", so each can be finished on
    // its own.
    for (const auto& member : group->second) Queue({row.Id, row.Mapdate, member->Type, member->Num});
}

void CLoadOrderManager::Queue(const CloadInfo& info) {
    m_isResourcesLoadState = true;
    // The queue gets its own copy on the heap, because OnCreateResources may change the type and
    // the object has to last until the build has ended.
    CreationQueue()->AddLoadResource(std::make_shared<CloadInfo>(info),
                                     CSceneResourceLoad::ELoadType::TypeAdvancedLoadResource,
                                     CSceneResourceLoad::ELoadState::TypeStart);
}

void CLoadOrderManager::OnCreateResources(const std::shared_ptr<CloadInfo>& currentInfo) {
    CloadInfo& info = *currentInfo;
    switch (info.Type) {
        case RESOURCES_TYPE_SOUND:
            if (auto sound = RowFor<CGameAudio>(info, "音乐")) {
                // Sounds have no pool, so the resource manager loads them directly. They end in
                // the same callback as the builds, with the same kind of parameter.
                std::string name = sound->ResourceNameOne();
                Ioo::ResourceManager()->LoadResource(
                    "AllPrefabs/" + name, {this, &CLoadOrderManager::CreateResourcesFinish}, Param(currentInfo, name));
            }
            break;
        case RESOURCES_TYPE_EFFECTS:
            if (auto effect = RowFor<EffectInfo>(info, "特效")) Build(currentInfo, effect->EffectName);
            break;
        case RESOURCES_TYPE_PLAYER:
        case RESOURCES_TYPE_NPC:
        case RESOURCES_TYPE_Head:
            if (auto model = RowFor<CModelResInfo>(info, "玩家模型")) {
                // The row of the model names its pool.
                info.Type = model->IsPlayerResource() ? RESOURCES_TYPE_PLAYER : RESOURCES_TYPE_NPC;
                Build(currentInfo, model->ResourceName);
            }
            break;
        case RESOURCES_TYPE_PANELNAME:
            if (auto panel = RowFor<CPanelNameInfo>(info, "面板")) Build(currentInfo, panel->ResourcePath());
            break;
        case RESOURCES_TYPE_BULLET:
            Build(currentInfo, Constant<std::string>(info.Num));
            break;
        case RESOURCES_TYPE_ITEM:
            if (auto model = RowFor<CModelResInfo>(info, "道具")) Build(currentInfo, model->ResourceName);
            break;
        case RESOURCES_TYPE_PLOT:
            if (auto clip = RowFor<CFilmres>(info, "剧情")) {
                // The asset has the name of its folder: "a/b" gives the name "b" and the path
                // "a/b/b". Without a slash rfind returns npos, adding 1 wraps it to 0, and the
                // whole string is the name.
                std::string name = clip->PlotClipName.substr(clip->PlotClipName.rfind('/') + 1);
                Build(currentInfo, clip->PlotClipName + "/" + name, name);
            }
            break;
    }
}

std::shared_ptr<CHandleParam> CLoadOrderManager::Param(const std::shared_ptr<CloadInfo>& info,
                                                       const std::string& assetName) {
    auto param = std::make_shared<CHandleParam>();
    param->AssetName = assetName;
    // The type is copied at this moment, so any change to it has to come before. SystemObj keeps
    // the request itself, from which CreateResourcesFinish takes the key and the scene.
    param->resourcesType = info->Type;
    param->SystemObj = info;
    return param;
}

void CLoadOrderManager::Build(const std::shared_ptr<CloadInfo>& info, const std::string& path,
                              const std::string& assetName) {
    // PoolOf returns null for a kind without a pool, so a new kind that is built here needs an
    // entry there first. The callback can run before BuildObj returns, namely when the path is
    // empty or the template is already loaded.
    PoolOf(info->Type)->BuildObj(path, {this, &CLoadOrderManager::CreateResourcesFinish}, Param(info, assetName));
}

void CLoadOrderManager::CreateResourcesFinish(const Ref<engine::Object>& prefabObj, const engine::Value& param) {
    ++m_currentLoadCount;
    auto built = param.GetRecord<CHandleParam>();
    if (!built) return;
    if (auto info = built->SystemObj.GetRecord<CloadInfo>()) {
        // The queue is told before the object is looked at, so a build that ended with null counts
        // as finished as well and does not hold up the queue.
        CreationQueue()->FinishLoadResource(CSceneResourceLoad::ELoadType::TypeAdvancedLoadResource, info->GetKey(),
                                            CSceneResourceLoad::ELoadState::TypeCreateFinish);
        // Remembers the name for IsShareResources, which the pools ask when they are cleared. A
        // repeated name is only logged; its object is still parked below.
        if (info->Mapdate == ShareType && !m_DicShareObject.insert(built->AssetName).second) {
            Logger::LogError(
                engine::Format("CreateResourcesFinish:::::m_DicShareObject repeat {0}::::currentObj.AssetName:::{1}",
                               prefabObj, built->AssetName));
        }
    }
    if (prefabObj)
        ReleaseResourceObject(built->resourcesType, prefabObj, built->AssetName);
    else
        Logger::LogError(
            fmt::format("无效的对象 + m_currentLoadCount{}{}继续加载下一个", built->AssetName, m_currentLoadCount));
}

// Hands a finished object to the place where later users look for it. The instance was given out
// by the pool as one in use, and releasing it makes it idle.
void CLoadOrderManager::ReleaseResourceObject(int type, const Ref<engine::Object>& object, const std::string& name) {
    if (type == RESOURCES_TYPE_SOUND) {
        if (auto* clip = dynamic_cast<engine::Asset*>(object.get())) clip->Name = name;
        Ioo::MusicManager()->AddAudioClip(name, object);
        return;
    }
    Ref<SceneObject> instance = dynamic_cast<SceneObject*>(object.get());
    auto pool = PoolOf(type);
    if (!instance || !pool) return;
    // The name must be set before the release, because the pool files the idle instance under the
    // name it has then. Panels keep the name that they were built with.
    if (type != RESOURCES_TYPE_PANELNAME) instance->Name = name;
    pool->ReleaseObj(instance);
}

// The pools call this from ReleaseObj, so parking an instance leads back into this class.
void CLoadOrderManager::SetObjectParent(const Ref<SceneObject>& object, LOAD_RESOURCES_TYPE type) {
    if (!object) return;
    object->Placement().SetParent(type == RESOURCES_TYPE_PANELNAME ? Ioo::PanelManager()->GuiCamera()
                                                                   : GetBrObjTypeParent(type));
}

Ref<Transform> CLoadOrderManager::GetBrObjTypeParent(LOAD_RESOURCES_TYPE type) {
    // The root and the holders are made on first need and made again if they have gone.
    if (!m_ObjectParent) m_ObjectParent = SceneObject::Create("BeforeHandObject");
    Transform& root = m_ObjectParent->Placement();
    // Repeated on each call, since the root may have been created before the manager existed.
    if (Ioo::Manager()) root.SetParent(&Ioo::Manager()->Placement());
    Ref<SceneObject> holder = m_ObjectParent->Find(HolderName(type));
    if (!holder) holder = SceneObject::Create(HolderName(type), &root);
    return &holder->Placement();
}

void CLoadOrderManager::SetRoleInfo(int level, int classId) {
    m_iCurrentLevel = level;
    m_iCurrentProID = classId;
    // The rows in memory were chosen for the old level and class, so they are dropped and the next
    // OnSetResourcesData reads them anew.
    ClearData();
}

// Forgets the rows, the shared names and the count of shared passes, so both shared passes can run
// again. Instances that already lie in the pools are not touched.
void CLoadOrderManager::ClearData() {
    m_iCurrentNum = 0;
    m_InitData = false;
    m_DicDeleteResource.clear();
    m_ListShareLoadInfo.clear();
    m_AllGroupLoadInfo.clear();
    m_DicShareObject.clear();
}
