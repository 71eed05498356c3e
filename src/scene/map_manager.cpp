#include "scene/map_manager.h"

#include "actors/agent_monster.h"
#include "actors/agent_player.h"
#include "assets/asset_manager.h"
#include "assets/resource_manager.h"
#include "combat/skills/attack_manager.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "core/tools/mathfx.h"
#include "engine/navigation/navigation_agent.h"
#include "engine/rendering/render_settings.h"
#include "engine/rendering/texture.h"
#include "engine/widgets/picture.h"
#include "scene/radar_map.h"
#include "scene/scene_tools.h"
#include "tables/data_table_manager.h"
#include "tables/find.h"
#include "tables/records/model_res_info.h"
#include "tables/records/monster_info.h"
#include "tables/records/table_define.h"
#include "world/monster_attribute.h"
#include "world/scene_manager.h"

namespace {

// Beyond an NPC's talking distance.
constexpr float TalkingMargin = 0.5f;

engine::Ref<engine::Material>& CurrentSkybox() {
    return engine::Single<engine::RenderSettings>().Skybox;
}

}  // namespace

CMapManager::CMapManager() {
    DataTableManager& tables = DataTableManager::Instance();
    tables.OnFinishLoadTable += {this, &CMapManager::SetReflectSceneID};
    // The manager may be made after the tables have come, and then hears of none.
    if (tables.GetTable(CTableDefine::TableName)) SetReflectSceneID();
}

CMapManager::~CMapManager() = default;

void CMapManager::ClearData() {
    m_Scene.End();
    ForgetWalkGrid();
    ReleaseLoadedAssets();
    ClearCombinedMaterials();
    m_WantedSkies.clear();
}

// Each asset is given back once, however many scenes follow.
void CMapManager::ReleaseLoadedAssets() {
    auto pictures = std::exchange(m_TexSceneMaps, {});
    auto skies = std::exchange(m_DicDynamicMaterial, {});
    auto assets = Ioo::AssetBundleManager();
    if (!assets) return;
    for (const auto& [path, picture] : pictures) {
        if (picture) assets->UnloadAsset(path, picture);
    }
    for (const auto& [path, material] : skies) {
        if (material) assets->UnloadAsset(path, material);
    }
}

engine::Ref<AgentPlayer> CMapManager::AgentMain() {
    return Ioo::MainPlayer();
}

void CMapManager::SetReflectSceneID() {
    m_iReflectSceneID = Constant<int>(CTableDefine::EDefineContentID::TypeReflectSceneID);
}

bool CMapManager::IsReflectScene() const {
    auto scene = Ioo::SceneManager();
    return scene && scene->SceneID == m_iReflectSceneID;
}

void CMapManager::SetReflectLayer(const Ref<SceneObject>& current, int iLayer) const {
    if (current) current->SetLayer(IsReflectScene() ? CLayerMaskConst::Get().terrainLayer : iLayer);
}

engine::Ref<AgentMonster> CMapManager::FindTurningNpc(const AgentPlayer& player, const Vector3& point,
                                                      bool onGround) const {
    const Vector3 goal = player.TargetPos != Vector3::Zero ? player.TargetPos : point;
    auto distance = [&](const Ref<AgentMonster>& npc) { return Mathfx::SqrDistance(npc->Position(), goal); };
    engine::Ref<AgentMonster> nearest;
    for (const auto& [crid, object] : *Ioo::SceneManager()->Objects.CreateSceneObjs) {
        auto npc = engine::As<AgentMonster>(object);
        if (!Agent::IsRotation(npc) || npc->IsHidden() || !npc->BaseAttribute()->ModelResInfo) continue;
        float reach = float(npc->BaseAttribute()->ModelResInfo->NPCDistance) + TalkingMargin;
        float squared =
            onGround ? Mathfx::SqrDistance(npc->Position(), point) : (npc->Position() - point).SquaredLength();
        if (squared < reach * reach && (!nearest || distance(npc) < distance(nearest))) nearest = npc;
    }
    return nearest;
}

void CMapManager::SetNPCMove() {
    auto player = AgentMain();
    auto npc = player ? FindTurningNpc(*player, player->Position(), false) : nullptr;
    if (npc) npc->AttackManager->UpdateNPCDir((player->Position() - npc->Position()).Normalized());
}

void CMapManager::SetAutoPathStopDistance() {
    auto player = AgentMain();
    if (!player || !player->SelfMainPlayer || !player->UpdateNPCDirection || !player->NavMeshAgent) return;
    if (auto npc = FindTurningNpc(*player, player->TargetPos, true))
        player->NavMeshAgent->StoppingDistance = npc->BaseAttribute()->ModelResInfo->NPCDistance;
}

void CMapManager::SetMapIcon(const std::string& strMapResourePath, const std::string& /*strMaskPath*/,
                             const Ref<SceneObject>& /*objectMapParent*/, const Ref<SceneObject>& objectMapIcon,
                             const engine::Callback<>& OverEvent) {
    SetOverEvent(OverEvent);
    auto picture = objectMapIcon ? objectMapIcon->Get<engine::Picture>() : nullptr;
    if (!picture) {
        std::string name = objectMapIcon ? objectMapIcon->Name : "";
        return Logger::LogError("objectMapIcon have not compont UITexture which name is " + name);
    }
    auto param = std::make_shared<CHandleParam>();
    param->AssetName = "Main";
    param->EngineObject = picture;
    LoadMapPicture(strMapResourePath + ".png", {this, &CMapManager::SetIconInfo}, param);
}

void CMapManager::LoadForScene(const std::string& path, const LoadResObjHandle& done,
                               const std::shared_ptr<CHandleParam>& param) {
    auto answer = [this, path, done, mine = m_Scene.Join()](const Ref<engine::Object>& loaded,
                                                            const std::shared_ptr<CHandleParam>& asked) {
        if (mine) return done(loaded, asked);
        bool isInUse = m_TexSceneMaps.Contains(path) || m_DicDynamicMaterial.Contains(path);
        if (loaded && !isInUse) Ioo::AssetBundleManager()->UnloadAsset(path, loaded);
    };
    Ioo::ResourceManager()->LoadResource(path, {Ref(this), answer}, param);
}

void CMapManager::LoadMapPicture(const std::string& path, const LoadResObjHandle& done,
                                 const std::shared_ptr<CHandleParam>& param) {
    Ref<CMapManager> self = this;
    auto keep = [self, path, done](const Ref<engine::Object>& loaded, const std::shared_ptr<CHandleParam>& asked) {
        if (loaded) self->m_TexSceneMaps.Set(path, loaded);
        done(loaded, asked);
    };
    LoadForScene(path, {self, keep}, param);
}

void CMapManager::SetIconInfo(const Ref<engine::Object>& loaded, const std::shared_ptr<CHandleParam>& param) {
    auto texture = engine::As<engine::Texture>(loaded);
    auto picture = param && texture ? engine::As<engine::Picture>(param->EngineObject) : nullptr;
    if (picture && param->AssetName == "Main") picture->SetTexture(texture);
    if (picture && param->AssetName == "Mask" && picture->Material()) {
        picture->Material()->SetTexture("_Mask", texture);
        param->CallBackH(param->SystemObj.GetObject<engine::Object>(), picture->Material());
    }
    AfterSetMapIcon();
}

void CMapManager::SetMatrialInfo(const Ref<engine::Object>& loaded, const engine::Value& material) {
    auto object = engine::As<SceneObject>(loaded);
    if (auto radar = object ? object->Get<CRadarMap>() : nullptr)
        radar->SetMapMaterial(material.GetObject<engine::Material>());
}

void CMapManager::TakeSky(SkyUser user, const std::string& path) {
    if (m_WantedSkies.empty()) m_MatSkyBox = CurrentSkybox();
    if (path.empty()) {
        m_WantedSkies.erase(user);
        return ShowSky();
    }
    auto param = std::make_shared<CHandleParam>();
    param->AssetName = m_WantedSkies[user] = path + ".mat";
    LoadForScene(param->AssetName, {this, &CMapManager::SetMateral}, param);
}

void CMapManager::ShowSky() {
    if (m_WantedSkies.empty()) {
        CurrentSkybox() = m_MatSkyBox;
    } else if (const auto* sky = m_DicDynamicMaterial.TryGet(m_WantedSkies.begin()->second)) {
        // Until the wanted sky has come, the last one stays.
        CurrentSkybox() = *sky;
    }
}

void CMapManager::SetMateral(const Ref<engine::Object>& loaded, const std::shared_ptr<CHandleParam>& param) {
    std::string path = param ? param->AssetName : "";
    auto sky = engine::As<engine::Material>(loaded);
    if (!sky) return Logger::LogError("SetMateral::do not find resource:::" + path);
    m_DicDynamicMaterial.Set(path, sky);
    // Nobody may want it any more, and the scene's own sky may have changed since.
    if (!m_WantedSkies.empty()) ShowSky();
}
