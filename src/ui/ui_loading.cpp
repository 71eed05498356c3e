#include "ui/ui_loading.h"

#include "assets/asset_manager.h"
#include "audio/music_manage.h"
#include "behaviour/auto_fight_manager.h"
#include "behaviour/point_fly_manager.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "core/time_manager.h"
#include "core/tools/utility_tools.h"
#include "engine/assets/asset_store.h"
#include "engine/base/format.h"
#include "engine/widgets/event_listener.h"
#include "engine/widgets/slider.h"
#include "features/items/use_medicine_manager.h"
#include "net/network_manager.h"
#include "scene/cameras/move_camera_manager.h"
#include "scripting/lua_script_mgr.h"
#include "sdk/sdk_manager.h"
#include "shell/game_manager.h"
#include "story/films/movie_plot_event.h"
#include "tables/find.h"
#include "tables/records/map_info.h"
#include "tables/records/table_define.h"
#include "ui/3d_scene_ui_manager.h"
#include "ui/load_prompt_manager.h"
#include "ui/panel_jump_manager.h"
#include "ui/panel_manager.h"
#include "world/creation/load_order_manager.h"
#include "world/creation/scene_resource_load.h"
#include "world/main_player_info.h"
#include "world/scene_manager.h"

using engine::Format;
using engine::Ref;
using LoadType = CSceneResourceLoad::ELoadType;
using SpeedLevel = CSceneResourceLoad::ELoadSpeedLevel;

namespace {

Ref<CUILoading>& Current() {
    return engine::Single<Ref<CUILoading>>();
}

int TickCount() {
    return int(engine::App::Get().Clock.TickCount());
}

}  // namespace

void CUILoading::CutShort() {
    if (auto loading = Current(); loading && !loading->m_bIsUncovered) engine::DestroyNow(&loading->Host());
}

void CUILoading::Abandon() {
    // Ended at once, since the event that the loading waits for may come in this very frame.
    if (auto loading = Current()) engine::DestroyNow(&loading->Host());
}

CMainPlayerInfo& CUILoading::User() const {
    return *m_SceneMng->UserInfo();
}

void CUILoading::Begin(const engine::Routine& step) {
    m_Step = step;
    UtilityTools::StartCoroutine(step);
}

void CUILoading::SetBar(float value) {
    if (slider) slider->SetValue(value);
}

void CUILoading::AddToBar(float share) {
    if (slider) slider->SetValue(slider->Value() + share);
}

void CUILoading::Awake() {
    CutShort();
    Current() = this;
    m_SceneMng = Ioo::SceneManager();
    m_PanelMng = Ioo::PanelManager();
    // While this scene was on its way the player may have turned back to the login, or been sent elsewhere.
    if (!User().LoadPromptManager->HandOver()) return engine::Destroy(&Host());
    Ioo::TimerManager()->OnRefreshTime();
    Host().Survive();
    InitUILoading();
    CSDKManager::HideSDKUI();
    EventDispatcher::AddEventListener<std::shared_ptr<ByteBuffer>>(MoviePlotEvent::Awake,
                                                                   {this, &CUILoading::OnPlotAwake});
    EventDispatcher::AddEventListener<>(Events::UIEvent::DeleteLoadingUI, {this, &CUILoading::OnDeleteLoadingUI});
    m_fLoadCheckNetWorkConnectTime =
        Constant<float>(CTableDefine::TypeLoadCheckNetWorkConnect, m_fLoadCheckNetWorkConnectTime);
}

void CUILoading::OnDestroy() {
    UtilityTools::StopCoroutine(m_Step);
    EventDispatcher::RemoveEventListener<std::shared_ptr<ByteBuffer>>(MoviePlotEvent::Awake,
                                                                      {this, &CUILoading::OnPlotAwake});
    EventDispatcher::RemoveEventListener<>(Events::UIEvent::DeleteLoadingUI, {this, &CUILoading::OnDeleteLoadingUI});
}

void CUILoading::InitUILoading() {
    Object panel = m_PanelMng->GetPanel(ENUM_PANEL_LOADING);
    if (!panel)
        return Logger::LogError("m_ObjectUILoading is null panel Id Is" + std::to_string(int(ENUM_PANEL_LOADING)));
    m_NetworkPanel = panel->Find("NetworkPanel");
    if (m_NetworkPanel)
        m_NetworkPanel->SetActive(false);
    else
        Logger::LogError("NetworkPanel does not exist");
    if (Object button = panel->Find("NetworkPanel/Button_OK"))
        engine::EventListener::Of(button)->Click = {{this, &CUILoading::OnRestartButtonClick}};
    else
        Logger::LogError("NetworkPanel/Button_OK does not exist");
    if (auto found = panel->GetInChildren<engine::Slider>(true)) slider = found;
    SetBar(0.01f);
    Placement().SetParent(m_PanelMng->GuiCamera());
    Placement().SetLocalScale(engine::Vector3::One);
    Begin(ClearData());
}

engine::Routine CUILoading::ClearData() {
    Logger::Log(Format("ClearData::::::{0}", Object(&Host())));
    User().AutoAttackManager->StopAutoFightEffect();
    co_await engine::EndOfFrame();
    Ioo::MusicManager()->ClearData();
    User().PointFlyManager->Clear();
    engine::UnloadUnusedAssets();
    m_PanelMng->M_3dSceneUIManager->SceneUIInit({this, &CUILoading::Create3DUI});
    EventDispatcher::TriggerEvent(Events::SceneEvent::SceneUnload);
}

void CUILoading::Create3DUI() {
    Logger::Log(Format("Create3DUI::::::{0}", Object(&Host())));
    AddToBar(0.1f);
    OnBeforehandLoad();
}

void CUILoading::OnBeforehandLoad() {
    Logger::Log("OnBeforehandLoad::::::TypeAdvancedLoadResource::");
    auto queue = m_SceneMng->GetSceneResLoadMng();
    engine::Callback<> next(this, &CUILoading::LoadSceneResource);
    queue->SetLoadProgress(
        {CLoadProgress::ECompnentType::TypeSlider, 0.65f, slider, LoadType::TypeAdvancedLoadResource, next},
        SpeedLevel::TypeVeryHight);
    m_SceneMng->LoadOrderMng()->OnSetResourcesData(m_SceneMng->SceneID, nullptr,
                                                   CLoadOrderManager::ELoadResourceType::TypeCommonUI,
                                                   CLoadOrderManager::ELoadResourceType::TypeScenePlot);
    // The tables may name nothing for this scene, or for any.
    queue->ContinueIfEmpty(LoadType::TypeAdvancedLoadResource);
}

void CUILoading::LoadSceneResource() {
    Logger::Log("LoadSceneResource::::::" + std::to_string(m_SceneMng->SceneID));
    auto row = Row<MapInfo>(m_SceneMng->SceneID);
    User().UseMedManager->CurrentSceneMapInfo = row;
    if (!row) return;
    Logger::Log("LoadSceneResource:::start:::LoadMusic:::" + std::to_string(row->SceneMusic));
    Ioo::MusicManager()->LoadMusic(row->SceneMusic);
    Logger::Log("LoadSceneResource:::start:::LoadScene:::" + row->CreateFileName);
    Begin(Load(row->CreateFileName));
}

engine::Routine CUILoading::Load(std::string strSceneName) {
    Logger::Log(Format("{0}:::LoadLevelAsync:::start:::{1}:::async::false", TickCount(), strSceneName));
    auto bundles = Ioo::AssetBundleManager();
    // The scene before the empty one may not have been given back yet; loading another scene would lose track of it.
    bundles->UnLoadLastScene();
    engine::Routine loading = bundles->LoadSceneAsync(strSceneName, engine::SceneMode::Single);
    co_await loading;
    if (engine::ActiveSceneName() != strSceneName) {
        // The scene's download was declined or has failed: there is nothing to stand in.
        Ioo::GameManager()->RestartNetWork();
        co_return;
    }
    bundles->UnLoadLastScene();
    SetBar(0.76f);
    Logger::Log(Format("{0}::::LoadLevelAsync:::end:::{1}", TickCount(), strSceneName));
    m_SceneMng->SetMainCamera();
    AfterLoadedScene();
}

void CUILoading::AfterLoadedScene() {
    Logger::Log(Format("{0}::::AfterLoadedScene::::::start::", TickCount()));
    m_PanelMng->M_3dSceneUIManager->GetRenderSetting();
    SendLoadScene();
    AddToBar(0.02f);
    Logger::Log(Format("{0}::::AfterLoadedScene::::::end::", TickCount()));
}

void CUILoading::SendLoadScene() {
    if (m_SceneMng->NeedToLoadNextScene()) {
        m_SceneMng->SetIsInGame(true);
        Begin(SetDeleteObject());
        return Logger::Log("SendLoadScene:::::::m_SceneMng.NeedToLoadNextScene()::::::");
    }
    m_bLoadUIExecute = false;
    Logger::Log("SendLoadScene:::::::create::::::");
    engine::Callback<> next(this, &CUILoading::LoadResourceUI);
    m_SceneMng->GetSceneResLoadMng()->SetLoadProgress(
        {CLoadProgress::ECompnentType::TypeSlider, 0.1f, slider, LoadType::TypeScene, next},
        SpeedLevel::TypeSingleFile);
    Logger::Log(Format("SendLoadScene:::::::start::::::{0}::::m_SceneMng.ScenceServerLogicId:::::{1}",
                       m_SceneMng->SceneID, m_SceneMng->ScenceServerLogicId));
    m_SceneMng->ReleaseSceneData();
    m_PanelMng->DestroyAllPanelsExcepts({ENUM_PANEL_LOADING});
    // The panels are cleared first: one that the message opens, such as that of a lost connection, is to stay.
    Ioo::NetworkManager()->SendEnterRoomReturn(int16_t(m_SceneMng->SceneID), m_SceneMng->ScenceServerLogicId);
    AddToBar(0.02f);
    Logger::Log(
        Format("SendLoadScene:::::::end::::::{0}::::m_SceneMng.ScenceServerLogicId:::::{1}:::m_SceneMng."
               "UserInfo::::False",
               m_SceneMng->SceneID, m_SceneMng->ScenceServerLogicId));
    User().MainPlayerFinish = next;
    CallAfter(&CUILoading::CheckNetWorkState, m_fLoadCheckNetWorkConnectTime);
    m_SceneMng->CurrentSceneWaitMainPlayerFinish = true;
}

engine::Routine CUILoading::SetDeleteObject() {
    bool hasFilm = User().MoviePlotID >= 1;
    m_SceneMng->CurrentSceneWaitMainPlayerFinish = false;
    SetBar(0.98f);
    Logger::Log(Format("SetDeleteObject:::::::{0}", slider ? slider->Value() : 0));
    if (!m_SceneMng->isInGame()) {
        m_SceneMng->SetIsInGame(true);
        CallLua("Event.DispatchEvent", {"OnEnterScene"});
    }
    User().GetMoveCameraManager->SetSceneMoveType();
    co_await engine::Seconds(0.15f);
    SetBar(1);
    Logger::Log("SetDeleteObject::::ENUMPANELID.ENUM_PANEL_LOADING:slider.value  is 1:::::");
    co_await engine::Seconds(0.15f);

    m_bIsUncovered = true;
    User().LoadPromptManager->ClearData();
    if (!CheckLoadNextScene()) {
        Logger::Log("SetDeleteObject::::CheckLoadNextScene:::::");
        co_await engine::Seconds(1);
        User().AfterLoadScene();
    }
    constexpr int WaitPlotMaxIndex = 1000;
    while (IsPlayPlot) {
        hasFilm = hasFilm || User().MoviePlotID >= 1;
        if (++WaitPlotIndex <= WaitPlotMaxIndex)
            co_await engine::EndOfFrame();
        else
            IsPlayPlot = false;
    }
    Logger::Log("SetDeleteObject::::WaitPlotIndex:::::" + std::to_string(WaitPlotIndex));
    WaitPlotIndex = 0;
    // A film's end has already begun what follows it, and the player may have chosen otherwise since.
    if (!hasFilm) LetPlayerGoOn();
    Leave();
}

bool CUILoading::CheckLoadNextScene() {
    if (!m_SceneMng->isAlreadyInGame || !m_SceneMng->isInGame() || !m_SceneMng->NeedToLoadNextScene()) return false;
    m_SceneMng->LoadNextScene();
    return true;
}

void CUILoading::CheckNetWorkState() {
    if (!m_NetworkPanel) return;
    Logger::LogStep(
        Format("{0}CheckNetWorkState:::::::m_NetworkPanelTrans::::::", engine::App::Get().Clock.RealTime()));
    m_NetworkPanel->SetActive(true);
}

void CUILoading::OnRestartButtonClick(Object /*go*/) {
    m_PanelMng->JumpMng->CannotFinishLoadingClear();
    if (m_NetworkPanel) m_NetworkPanel->SetActive(false);
    engine::Destroy(&Host());
    Ioo::GameManager()->ChangeAccount();
}

void CUILoading::OnPlotAwake(std::shared_ptr<ByteBuffer> /*buffer*/) {
    if (m_PanelMng->IsOpenPanel(ENUM_PANEL_LOADING)) IsPlayPlot = true;
}

void CUILoading::OnDeleteLoadingUI() {
    if (m_PanelMng->IsOpenPanel(ENUM_PANEL_LOADING)) IsPlayPlot = false;
}
