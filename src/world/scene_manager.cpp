#include "world/scene_manager.h"

#include "actors/agent_monster.h"
#include "actors/agent_player.h"
#include "actors/drop_manager.h"
#include "behaviour/auto_fight_manager.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "effects/effect_manager.h"
#include "effects/particle_info.h"
#include "effects/particle_manager.h"
#include "engine/base/format.h"
#include "engine/cameras/camera.h"
#include "features/dungeon_manager.h"
#include "features/individuation_manager.h"
#include "features/player_setting_manager.h"
#include "models/look/equip_effect_manager.h"
#include "models/player_wing.h"
#include "models/ride_mount_manager.h"
#include "net/broadcast_msg_manager.h"
#include "net/byte_buffer.h"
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
#include "world/command_records.h"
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
    MakeNew(DicNoDeleteObj);
    MakeNew(m_SceneRoleAttributes);
    MakeNew(BossAgentWaitList);
    MakeNew(NeedRefreshHudDic);
    MakeNew(CreateObjs);
    MakeNew(CreateSceneObjs);
    MakeNew(TestCreateSceneObjs);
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
    if (m_UserInfo) m_UserInfo->Update();
}

void CSceneManager::LateUpdate() {
    if (ParticleMng) ParticleMng->LateUpdate();
    if (PoolMng) PoolMng->UpdateReleasePool(m_IsInGame);
}

const std::shared_ptr<CLoadOrderManager>& CSceneManager::LoadOrderMng() {
    if (!m_CLoadOrderManager) MakeNew(m_CLoadOrderManager);
    return m_CLoadOrderManager;
}

const std::shared_ptr<CMapManager>& CSceneManager::GetMapManager() {
    if (!m_MapManager) MakeNew(m_MapManager);
    return m_MapManager;
}

const std::shared_ptr<CDungeonManager>& CSceneManager::GetDungeonManager() const {
    return m_UserInfo->DungeonManager;
}

const Ref<AgentPlayer>& CSceneManager::AgentMainPlayer() const {
    return m_UserInfo->GetCurPlayer();
}

void CSceneManager::SetIsInGame(bool isInGame) {
    m_IsInGame = isInGame;
    auto broadcasts = m_UserInfo ? m_UserInfo->BroadcastMsgManager : nullptr;
    if (!broadcasts) return;
    if (isInGame)
        broadcasts->StartCheck();
    else
        broadcasts->StopCheck();
}

void CSceneManager::AddSceneObj(int CRID, const Ref<CDynamicObject>& object) {
    auto last = GetSceneObj(uint32_t(CRID));
    if (last == object) last = nullptr;
    CreateSceneObjs->Remove(CRID);
    CreateSceneObjs->Set(CRID, object);
    bool isNewBody = bool(last);
    if (isNewBody) {
        object->TakeOver(*last);
        for (const auto& pool : {PoolMng->Player, PoolMng->Npc, PoolMng->SpdItem}) pool->Disown(&last->Host());
        engine::DestroyNow(&last->Host());
    }
    CreateBrObjectManager->OnEntered(object);
    TestCreateSceneObjs->Remove(CRID);
    m_SceneResLoad->FinishLoadResource(CSceneResourceLoad::ELoadType::TypeScene, std::to_string(CRID),
                                       CSceneResourceLoad::ELoadState::TypeCreateFinish);

    // Its commands are newer than the walk on which it was announced.
    auto agent = engine::As<Agent>(object);
    bool walks = agent && (engine::As<AgentMonster>(object) || engine::As<AgentPlayer>(object));
    if (walks && !isNewBody && agent->BaseAttribute()->IsAutoMove())
        agent->SendTo({agent->BaseAttribute()->VecTargetPos, agent->Position()});
    if (auto monster = engine::As<AgentMonster>(object)) m_UserInfo->MissionManager->OnAppeared(*monster);
    DealWithBuff(CRID);
    if (CRID == m_UserInfo->RoleAttribute->CRID) GreetMainPlayer(isNewBody);
}

void CSceneManager::GreetMainPlayer(bool isNewBody) {
    if (m_UserInfo->IsShowLeaderIcon)
        m_UserInfo->CreateLeaderEffect();
    else
        m_UserInfo->CloseLeaderEffect();
    auto mainPlayer = AgentMainPlayer();
    auto autoFight = m_UserInfo->AutoAttackManager;
    if (!mainPlayer || !autoFight) return;
    bool fightsOn = mainPlayer->BaseAttribute()->IsAutoFight;
    // What one body has handed on to the next says nothing about later scenes.
    if (isNewBody) mainPlayer->BaseAttribute()->IsAutoFight = false;
    if (fightsOn) return autoFight->AutoFightOK();
    // A journey that leads through this scene goes on.
    std::vector<int> route = *m_UserInfo->TransferIds;
    autoFight->AutoFightNO();
    *m_UserInfo->TransferIds = route;
}

Ref<CDynamicObject> CSceneManager::GetSceneObj(uint32_t CRID) const {
    const auto* object = CreateSceneObjs->TryGet(int(CRID));
    return object ? *object : nullptr;
}

void CSceneManager::DestroySceneObj(uint8_t dieType, int CRID) {
    if (UIBuffManager && CRID != m_UserInfo->RoleAttribute->CRID) UIBuffManager->ForgetBuffs(CRID);
    if (!CreateSceneObjs->Contains(CRID)) {
        RememberRemoval(CRID);
    } else if (auto object = GetSceneObj(uint32_t(CRID))) {
        object->DestroyBrObj(dieType, CRID);
    }
}

void CSceneManager::DestroySceneObj(int CRID) {
    if (CreateSceneObjs->Contains(CRID)) {
        auto object = GetSceneObj(uint32_t(CRID));
        CreateSceneObjs->Remove(CRID);
        if (object) ReturnToPool(object);
        // Its next shape.
        CreateBrObjectManager->BreakOff(CRID);
        if (CRID == m_UserInfo->RoleAttribute->CRID)
            Logger::LogStep("Main Agent Player's CRID Removed From SceneManger.CreateSceneObjs Dictionary!!!");
    } else {
        RememberRemoval(CRID);
    }
    std::erase(*CreateObjs, CRID);
    TestCreateSceneObjs->Remove(CRID);
}

bool CSceneManager::MakeRoomFor(int CRID) {
    bool wasTakenAway = DicNoDeleteObj->Remove(CRID);
    if (wasTakenAway) CreateBrObjectManager->BreakOff(CRID);
    // It may still lie there.
    auto dying = engine::As<Agent>(GetSceneObj(uint32_t(CRID)));
    if (dying && dying->IsCallPending(&Agent::OnRelease)) DestroySceneObj(CRID);
    // While its object lives the record will be refused.
    if (std::ranges::count(*CreateObjs, CRID) != 0) return false;
    AgentManager->ForgetWhatRecordTells(CRID);
    m_DicAllCreateUnFinish.Remove(CRID);
    return wasTakenAway;
}

void CSceneManager::KeepCommand(int CRID, const ByteBuffer& body, int start) {
    bool isComing = IsHereOrComing(CRID) || std::ranges::find(*CreateObjs, CRID) != CreateObjs->end();
    if (!isComing || DicNoDeleteObj->Contains(CRID)) return;
    auto command = std::make_shared<ByteBuffer>(body.Buffer());
    command->Postion = start;
    auto& kept = m_DicAllCreateUnFinish[CRID];
    auto kindOf = [](const ByteBuffer& kept) { return kept.Buffer()[size_t(kept.Postion) + sizeof CRID]; };
    // Whoever walks on is done with his skills, and with what hit him.
    if (kindOf(*command) == NUCL_MOVE) {
        std::erase_if(kept, [&](const auto& earlier) {
            int kind = kindOf(*earlier);
            return kind == NUCL_USE_LGS_ITEM || kind == NUCL_BEAT_BACK || kind == NUCL_BEATACK || kind == NUCL_GRAB;
        });
    }
    kept.push_back(command);
    if (kept.size() > MostKeptCommands) kept.pop_front();
    if (auto overdue = FindOverdue(m_DicAllCreateUnFinish)) m_DicAllCreateUnFinish.Remove(*overdue);
}

void CSceneManager::DealWithBuff(int CRID) {
    auto* kept = m_DicAllCreateUnFinish.TryGet(CRID);
    if (!kept) return;
    const auto commands = std::exchange(*kept, {});
    m_DicAllCreateUnFinish.Remove(CRID);
    for (const auto& command : commands) {
        if (GetSceneObj(uint32_t(CRID))) ClientReceiveUpDateCmd(command);
    }
}

void CSceneManager::RememberRemoval(int CRID) {
    m_DicAllCreateUnFinish.Remove(CRID);
    DicNoDeleteObj->Add(CRID, false);
    auto overdue = FindOverdue(*DicNoDeleteObj);
    if (!overdue) return;
    DicNoDeleteObj->Remove(*overdue);
    std::erase(*CreateObjs, *overdue);
    TestCreateSceneObjs->Remove(*overdue);
}

bool CSceneManager::IsHereOrComing(int CRID) const {
    return CreateSceneObjs->Contains(CRID) || CreateBrObjectManager->IsComing(CRID) ||
           m_SceneResLoad->GetResourceData(CSceneResourceLoad::ELoadType::TypeScene, std::to_string(CRID));
}

void CSceneManager::ReturnToPool(const Ref<CDynamicObject>& object) {
    // Its next life must not grow on.
    if (object == bossObj) bossObj = nullptr;
    Ref<engine::SceneObject> instance = &object->Host();
    if (object->IsItem()) {
        PoolMng->SpdItem->ReleaseObj(instance);
    } else if (auto player = engine::As<AgentPlayer>(object)) {
        if (player->PlayerWingOpen) player->PlayerWingOpen->InitWingState(false);
        PoolMng->Player->ReleaseObj(instance);
        if (player && player->RideMountManager) player->RideMountManager->DestroyObj();
    } else {
        PoolMng->Npc->ReleaseObj(instance);
    }
    if (object) object->ReleaseResource();
}

Ref<AgentPlayer> CSceneManager::GetPlayerByGlobalId(int globalId) const {
    // A negative id is nobody's.
    if (globalId <= 0) return nullptr;
    for (const auto& [crid, object] : *CreateSceneObjs) {
        auto player = engine::As<AgentPlayer>(object);
        if (player && player->RoleAttribute && player->RoleAttribute->GlobalDBID == uint32_t(globalId)) return player;
    }
    return nullptr;
}

const std::shared_ptr<std::vector<std::shared_ptr<RoleAttribute>>>& CSceneManager::SceneRoleAttributes() {
    m_SceneRoleAttributes->clear();
    for (const auto& [crid, object] : *CreateSceneObjs) {
        auto player = engine::As<AgentPlayer>(object);
        if (player && player->RoleAttribute) m_SceneRoleAttributes->push_back(player->RoleAttribute);
    }
    return m_SceneRoleAttributes;
}

std::unordered_map<int, std::vector<Ref<AgentMonster>>> CSceneManager::PetsByMaster() const {
    std::unordered_map<int, std::vector<Ref<AgentMonster>>> pets;
    for (const auto& [crid, object] : *CreateSceneObjs) {
        auto monster = engine::As<AgentMonster>(object);
        if (monster) pets[int(monster->BaseAttribute()->MasterCRID)].push_back(monster);
    }
    return pets;
}

void CSceneManager::DealMonsterExclamation(int monsterID, bool isShow, int type) {
    for (int crid : CreateSceneObjs->Keys()) {
        auto monster = engine::As<AgentMonster>(GetSceneObj(uint32_t(crid)));
        if (monster && monster->ExcelId == monsterID) monster->DealExclamation(isShow, type);
    }
}

void CSceneManager::ReleaseSceneData() {
    m_UserInfo->RoleAttribute->CRID = -1;
    for (int crid : CreateSceneObjs->Keys()) {
        if (auto object = GetSceneObj(uint32_t(crid))) engine::DestroyNow(&object->Host());
    }
    DicNoDeleteObj->Clear();
    m_DicAllCreateUnFinish.Clear();
    CreateSceneObjs->Clear();
    CreateObjs->clear();
    TestCreateSceneObjs->Clear();
    m_SceneResLoad->ClearLoadResource(CSceneResourceLoad::ELoadType::TypeScene);
    CreateBrObjectManager->ForgetRequests();
    m_UserInfo->CapturePetList->clear();
    m_UserInfo->UserAreaMask = CMainPlayerInfo::NoAreaMask;
    if (m_UserInfo->DropManager) m_UserInfo->DropManager->Clear();
    if (m_UserInfo->PlaneManager) m_UserInfo->PlaneManager->Clear();
    if (auto films = m_UserInfo->GetMoviePlotManager) {
        films->BreakOff();
        films->Clear();
    }
    if (auto moves = m_UserInfo->GetMoveCameraManager) moves->BreakOff();
    ShownCameras::Get().EndScene();
    GetMapManager()->ClearData();
    AgentManager->ClearAgent();
    NeedRefreshHudDic->Clear();
}

void CSceneManager::ClearData() {
    SetIsInGame(false);
    isAlreadyInGame = CurrentSceneWaitMainPlayerFinish = false;
    needCreatePlayerRevive = false;
    ReleaseSceneData();
    // What waits for an object of this visit must not reach one of the next.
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
    if (m_UserInfo && m_UserInfo->PlayerSettingManager && m_MainCamera)
        m_UserInfo->PlayerSettingManager->UpdateCameraEffect(&m_MainCamera->Host());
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
    if (auto monster = engine::As<AgentMonster>(GetSceneObj(CRID))) monster->DisablePetCaptureTrigger();
}
