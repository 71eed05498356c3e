#include "exposed.h"

#include "assets/asset_manager.h"
#include "assets/resource_manager.h"
#include "audio/music_manage.h"
#include "core/ioo.h"
#include "core/time_manager.h"
#include "core/tools/util.h"
#include "engine/members/describe.h"
#include "engine/widgets/label.h"
#include "engine/widgets/slider.h"
#include "net/network_manager.h"
#include "net/notice_manager.h"
#include "sdk/sdk_interface.h"
#include "shell/bootstrap.h"
#include "shell/debug/close_object.h"
#include "shell/debug/debug_panel.h"
#include "shell/debug/debug_util.h"
#include "shell/debug/draw_gizmo.h"
#include "shell/debug/gm_manager.h"
#include "shell/dont_destroy_objs.h"
#include "shell/full_screen_option.h"
#include "shell/game_manager.h"
#include "shell/game_version.h"
#include "shell/generators.h"
#include "shell/performance_manager.h"
#include "shell/splash_view.h"
#include "ui/panel_manager.h"
#include "ui/widgets/ui_list_view.h"
#include "world/scene_manager.h"

using engine::Describe;

// The locator hands out the shell's components.
static void ExposeIoo() {
    Describe<Ioo>("Ioo")
        .OfTheRun<&Ioo::m_itemCount>("m_itemCount")
        .Method<&Ioo::SetManager>("SetManager")
        .Property<&Ioo::Manager>("Manager")
        .Property<&Ioo::GameManager>("GameManager")
        .Property<&Ioo::PanelManager>("PanelManager")
        .Property<&Ioo::ResourceManager>("ResourceManager")
        .Property<&Ioo::TimerManager>("TimerManager")
        .Property<&Ioo::MusicManager>("MusicManager")
        .Property<&Ioo::SceneManager>("SceneManager")
        .Property<&Ioo::NetworkManager>("NetworkManager")
        .Property<&Ioo::PerformanceManager>("PerformanceManager")
        .Property<&Ioo::AssetBundleManager, &Ioo::SetAssetBundleManager>("AssetBundleManager")
        .Method<&Ioo::DestroyAllManager>("DestroyAllManager");
}

static void ExposeGmManager() {
    Describe<GmManager>("GmManager")
        .Hidden()
        .ReadOnly<&GmManager::m_input>("m_input")
        .Method<&GmManager::Client_createCommand>("Client_createCommand")
        .Method<&GmManager::CMD_GetCommandIDByName>("CMD_GetCommandIDByName")
        .Method<&GmManager::Client_Gm_Local_Function>("Client_Gm_Local_Function")
        .Method<&GmManager::AddData>("AddData")
        .Method<&GmManager::ClearData>("ClearData")
        .Method<&GmManager::SerializeServerGmReturnInfo>("SerializeServerGmReturnInfo");
}

static void ExposeGameShell() {
    Describe<GameManager>("GameManager")
        .Base<engine::Component>()
        .Transient<&GameManager::connectionState>("connectionState")
        .Transient<&GameManager::StrFileName>("StrFileName")
        .Transient<&GameManager::UISliderLoadProgress>("UISliderLoadProgress")
        .Transient<&GameManager::CreateSuccessed>("CreateSuccessed")
        .Transient<&GameManager::UpdateData>("UpdateData")
        .ReadOnly<&GameManager::NoticeManager>("NoticeManager")
        .Property<&GameManager::luaMgr>("luaMgr")
        .Method<&GameManager::InitOK>("InitOK")
        .Method<&GameManager::OnLoginClick>("OnLoginClick")
        .Method<&GameManager::OnListRoleOK>("OnListRoleOK")
        .Method<&GameManager::LoginSceneShut>("LoginSceneShut")
        .Method<&GameManager::CheckOpenSelectRolePanel>("CheckOpenSelectRolePanel")
        .Method<&GameManager::GetBackState>("GetBackState")
        .Method<&GameManager::ChangeAccount>("ChangeAccount")
        .Method<&GameManager::ChangeRoleClick>("ChangeRoleClick")
        .Method<&GameManager::RestartNetWork>("RestartNetWork")
        .Method<&GameManager::OnSDKLogout>("OnSDKLogout");
    Describe<CPerformanceManager>("CPerformanceManager")
        .Hidden()
        .Base<engine::Component>()
        .Method<&CPerformanceManager::IsSupportImageEffect>("IsSupportImageEffect")
        .Method<&CPerformanceManager::SetGlowEffect>("SetGlowEffect")
        .Method<&CPerformanceManager::OpenDepthOfField>("OpenDepthOfField");
}

// Those that scenes and templates carry.
static void ExposeComponents() {
    Describe<CDontDestroyObjs>("CDontDestroyObjs")
        .Hidden()
        .Base<engine::Component>()
        .Field<&CDontDestroyObjs::m_objs>("m_objs");
    Describe<GameVersion>("GameVersion")
        .Hidden()
        .Base<engine::Component>()
        .Field<&GameVersion::m_VersionLabel>("m_VersionLabel")
        .Method<&GameVersion::OnShowVersion>("OnShowVersion");
    Describe<GlobalGenerator>("GlobalGenerator").Hidden().Base<engine::Component>();
    Describe<UpdateGenerator>("UpdateGenerator").Hidden().Base<engine::Component>();
    Describe<CSplashView>("CSplashView")
        .Hidden()
        .Base<engine::Component>()
        .Method<&CSplashView::LoadNextScene>("LoadNextScene");
    Describe<CBootstrap>("CBootstrap").Hidden().Base<engine::Component>();
    Describe<FullScreenOption>("FullScreenOption").Hidden().Base<engine::Component>();
    Describe<CCloseObject>("CCloseObject")
        .Hidden()
        .Base<engine::Component>()
        .Method<&CCloseObject::SetFalse>("SetFalse")
        .Method<&CCloseObject::SetTrue>("SetTrue")
        .Method<&CCloseObject::ClearData>("ClearData");
    Describe<DrawGizmo>("DrawGizmo")
        .Hidden()
        .Base<engine::Component>()
        .Field<&DrawGizmo::Draw>("Draw")
        .Field<&DrawGizmo::UseBoxCollider>("UseBoxCollider")
        .Field<&DrawGizmo::Color>("Color")
        .Field<&DrawGizmo::Gizmo>("Gizmo")
        .Field<&DrawGizmo::Radius>("Radius")
        .Field<&DrawGizmo::Size>("Size");
    Describe<DebugPanel>("DebugPanel")
        .Hidden()
        .Base<engine::Component>()
        .Field<&DebugPanel::m_AllTab>("m_AllTab")
        .Field<&DebugPanel::m_ErrorTab>("m_ErrorTab")
        .Field<&DebugPanel::m_AssertTab>("m_AssertTab")
        .Field<&DebugPanel::m_WarningTab>("m_WarningTab")
        .Field<&DebugPanel::m_LogTab>("m_LogTab")
        .Field<&DebugPanel::m_ExceptionTab>("m_ExceptionTab")
        .Field<&DebugPanel::m_List>("m_List")
        .Field<&DebugPanel::m_ClearButton>("m_ClearButton")
        .Field<&DebugPanel::m_DisableLogButton>("m_DisableLogButton")
        .Field<&DebugPanel::m_TestButton>("m_TestButton")
        .Field<&DebugPanel::m_GMButton>("m_GMButton")
        .Field<&DebugPanel::m_CloseButton>("m_CloseButton");
}

void ExposeShell() {
    ExposeIoo();
    ExposeGmManager();
    ExposeGameShell();
    ExposeComponents();
    // The scripts look for the log console among the utilities.
    Describe<Util>().Method<&DebugUtil::OpenLog>("OpenLog").Method<&DebugUtil::OpenLogPanel>("OpenLogPanel");
}
