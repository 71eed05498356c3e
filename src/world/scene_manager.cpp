#include "world/scene_manager.h"

#include "actors/agent_monster.h"
#include "actors/agent_player.h"
#include "actors/drop_manager.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "effects/effect_manager.h"
#include "effects/particle_info.h"
#include "effects/particle_manager.h"
#include "engine/cameras/camera.h"
#include "features/dungeon_manager.h"
#include "features/individuation_manager.h"
#include "features/player_setting_manager.h"
#include "models/look/equip_effect_manager.h"
#include "net/broadcast_msg_manager.h"
#include "scene/cameras/move_camera_manager.h"
#include "scene/cameras/shown_cameras.h"
#include "scene/map_manager.h"
#include "scripting/lua_script_mgr.h"
#include "story/films/movie_plot_manager.h"
#include "tables/find.h"
#include "tables/records/dungeon_info.h"
#include "tables/records/pet_skill.h"
#include "tables/records/scene_camera.h"
#include "tables/records/table_define.h"
#include "ui/hud/ui_buff_manager.h"
#include "ui/panel_manager.h"
#include "world/agent_manager.h"
#include "world/creation/dynamic_object_manage.h"
#include "world/creation/load_order_manager.h"
#include "world/creation/pool_manage.h"
#include "world/creation/scene_resource_load.h"
#include "world/main_player_info.h"
#include "world/plane_manager.h"
#include "world/role_attribute.h"

using engine::Ref;

namespace {

template <class T>
void MakeNew(std::shared_ptr<T>& member) {
    member = std::make_shared<T>();
}

}  // namespace

CSceneManager::CSceneManager() {
    MakeNew(BossAgentWaitList);
}

CSceneManager::~CSceneManager() = default;

void CSceneManager::Awake() {
    PoolMng = std::make_shared<CPoolManage>();
    m_UserInfo = std::make_shared<CMainPlayerInfo>(*this);
    CreateBrObjectManager = std::make_shared<CDynamicObjectManage>(*this);
    MakeNew(m_CLoadOrderManager);
    AgentManager = std::make_shared<::AgentManager>(*this);
    MakeNew(IndividuationMng);
    MakeNew(m_MapManager);
    m_SceneResLoad = Host().Add<CSceneResourceLoad>();
    m_PanelMng = Ioo::PanelManager();
    MakeNew(ParticleMng);
    MakeNew(EquipEffectMng);
    UIBuffManager = Host().Add<::UIBuffManager>();
    EffectManager = Host().Add<CEffectManager>();
}

void CSceneManager::Update() {
    m_UserInfo->Update();
}

void CSceneManager::LateUpdate() {
    ParticleMng->LateUpdate();
    PoolMng->UpdateReleasePool(m_IsInGame);
}

const std::shared_ptr<CLoadOrderManager>& CSceneManager::LoadOrderMng() {
    if (!m_CLoadOrderManager) MakeNew(m_CLoadOrderManager);
    return m_CLoadOrderManager;
}

const std::shared_ptr<CDungeonManager>& CSceneManager::GetDungeonManager() const {
    return m_UserInfo->DungeonManager;
}

const Ref<AgentPlayer>& CSceneManager::AgentMainPlayer() const {
    return m_UserInfo->GetCurPlayer();
}

void CSceneManager::SetIsInGame(bool isInGame) {
    m_IsInGame = isInGame;
    if (isInGame)
        m_UserInfo->BroadcastMsgManager->StartCheck();
    else
        m_UserInfo->BroadcastMsgManager->StopCheck();
}

void CSceneManager::ReleaseSceneData() {
    m_UserInfo->RoleAttribute->CRID = -1;
    Objects.Clear();
    m_SceneResLoad->ClearLoadResource(CSceneResourceLoad::ELoadType::TypeScene);
    CreateBrObjectManager->ForgetRequests();
    m_UserInfo->CapturePetList->clear();
    m_UserInfo->UserAreaMask = CMainPlayerInfo::NoAreaMask;
    m_UserInfo->DropManager->Clear();
    m_UserInfo->PlaneManager->Clear();
    m_UserInfo->GetMoviePlotManager->BreakOff();
    m_UserInfo->GetMoviePlotManager->Clear();
    m_UserInfo->GetMoveCameraManager->BreakOff();
    ShownCameras::Get().EndScene();
    m_MapManager->ClearData();
    AgentManager->ClearAgent();
}

void CSceneManager::ClearData() {
    SetIsInGame(false);
    isAlreadyInGame = CurrentSceneWaitMainPlayerFinish = false;
    needCreatePlayerRevive = false;
    ReleaseSceneData();
    // Properties that wait for an object of this visit must not reach one of the next visit.
    AgentManager->AgentPropBuffs->Clear();
    CurrentSelectAgent = nullptr;
    SceneID = ActivityID = NextActivityId = -1;
    NextScenceId = -1;
    SceneType = EMapType::NONE;
    OpenPanelSendByServer = nullptr;
    DungeonOrActOverTime = -1;
    EquipEffectMng->Clear();
    LoadOrderMng()->ClearData();
    ParticleMng->ClearData();
    CurrentBossAgent = nullptr;
    BossAgentWaitList->clear();
    CurSelectAlliedPlayerId = 0;
}

void CSceneManager::SetMainCamera() {
    auto find = [](const char* tag, Ref<engine::Camera>& camera) {
        auto object = engine::FindTagged(tag);
        if (!object) return;
        camera = object->Get<engine::Camera>();
        if (!camera) Logger::LogError("m_MainCamera init failed  no componet camera " + object->Describe());
    };
    find("MainCamera", m_MainCamera);
    find("UI(2D)", m_UICamera);
    if (m_MainCamera) m_UserInfo->PlayerSettingManager->UpdateCameraEffect(&m_MainCamera->Host());
}

void CSceneManager::SetCullDistances(std::initializer_list<std::pair<const char*, float>> layers, float farPlane) {
    for (const auto& [name, distance] : layers) {
        int layer = engine::App::Get().LayerNumber(name);
        if (layer >= 0) m_MainCamera->LayerCullDistances[size_t(layer)] = distance;
    }
    m_MainCamera->Far = farPlane;
}

void CSceneManager::SetCameraLayerCullDistanceGround(const std::shared_ptr<CSceneCamera>& row) {
    if (!row || !m_MainCamera) return;
    SetCullDistances({{"Scene_Grass", row->SceneGrass},
                      {"Scene_Occlusion", row->SceneOcclusion},
                      {"Scene_Thing", row->SceneThing},
                      {"TerrainObj", row->TerrainObj},
                      {"Scene_Far", row->SceneFar}},
                     row->Far);
    EventDispatcher::TriggerEvent(Events::CameraEvent::LayerCullChange);
}

void CSceneManager::SetCameraLayerCullDistanceFly(const std::shared_ptr<CSceneCamera>& row) {
    if (!row || !m_MainCamera) return;
    SetCullDistances({{"Scene_Grass", row->SceneGrassFly},
                      {"Scene_Occlusion", row->SceneOcclusionFly},
                      {"Scene_Thing", row->SceneThingFly},
                      {"TerrainObj", row->TerrainObjFly},
                      {"Scene_Far", row->SceneFarFly}},
                     row->FarFly);
}

void CSceneManager::OnSetMainCameraLeayer(const std::string& layerName, bool isShow) {
    if (m_MainCamera) m_MainCamera->SetDraws(engine::App::Get().LayerNumber(layerName), isShow);
}

void CSceneManager::OnScenePlayDungeonEffectByDungeonType(int dungeonType, int /*posX*/, int /*posY*/) {
    auto mainPlayer = AgentMainPlayer();
    if (!mainPlayer) return Logger::LogError("not player object");
    ParticleMng->BuildParticle(EffectOn(mainPlayer->Transform, Constant<int>(dungeonType),
                                        ENUM_SING_PLACE::SING_PLACE_SOLE_CENTER,
                                        ENUM_ASS_OBJ_TYPE::ASS_OBJ_TYPE_NO_ALLWAY));
}

void CSceneManager::OnIsPlayPlot(int activityId) {
    auto dungeon = Row<CDungeonInfo>(activityId);
    if (dungeon && dungeon->ChapterEnterId != 0) m_UserInfo->MoviePlotID = dungeon->ChapterEnterId;
}

bool CSceneManager::IsInEatChickenScene() const {
    try {
        auto answer = LuaScriptMgr::Instance().CallLuaFunction("EatChickenManager.IsInEatChickenScene");
        return answer && !answer->empty() && answer->front().ToBool();
    } catch (const std::exception& error) {
        Logger::LogError(error.what());
        return false;
    }
}

void CSceneManager::InitPetCaptureData() {
    for (const auto& [id, row] : Rows<CPetCapture>()) m_AllPetCaptureMonsterIDs.insert(row->Id);
}

void CSceneManager::DisablePetCaptureCollider(uint32_t CRID) {
    if (auto monster = engine::As<AgentMonster>(Objects.GetSceneObj(CRID))) monster->DisablePetCaptureTrigger();
}
