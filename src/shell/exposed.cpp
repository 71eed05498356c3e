/*
 * Describes the shell's classes to the engine, with the names and members by which they can be
 * reached from outside C++. ExposeShell is the one entry point and runs a static function for each
 * group: the locator, the game masters' commands, the game shell with its performance manager, and
 * the components of scenes. Each chain begins with the class and its name and goes on with its
 * base and members. Members are given as template arguments, so renaming or removing one in its
 * class stops the build here instead of failing at run time.
 */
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
    // The managers are listed with their getters alone. AssetBundleManager has a setter too and
    // therefore gets a Property call of its own.
    Describe<Ioo>("Ioo")
        .OfTheRun<&Ioo::m_itemCount>()
        .Properties<&Ioo::Manager, &Ioo::GameManager, &Ioo::PanelManager, &Ioo::ResourceManager, &Ioo::TimerManager,
                    &Ioo::MusicManager, &Ioo::SceneManager, &Ioo::NetworkManager, &Ioo::PerformanceManager>()
        .Property<&Ioo::AssetBundleManager, &Ioo::SetAssetBundleManager>()
        .Methods<&Ioo::SetManager, &Ioo::DestroyAllManager>();
}

static void ExposeGmManager() {
    // The list of typed commands is read-only from outside and changes through AddData and
    // ClearData. The table of commands is private to the class, so it is reached through
    // Client_createCommand and CMD_GetCommandIDByName.
    Describe<GmManager>("GmManager")
        .Hidden()
        .ReadOnly<&GmManager::m_input>()
        .Methods<&GmManager::Client_createCommand, &GmManager::CMD_GetCommandIDByName,
                 &GmManager::Client_Gm_Local_Function, &GmManager::AddData, &GmManager::ClearData,
                 &GmManager::SerializeServerGmReturnInfo>();
}

static void ExposeGameShell() {
    // Of the loading steps only InitOK is listed; those before it are begun from C++. The same
    // goes for roleNum, IsStarted, EnterWorld and AfterReturn, which this chain leaves out, so a
    // script that needs one of them needs an entry here first. luaMgr is a method that returns a
    // reference, but it is described as a property without a setter.
    Describe<GameManager>("GameManager")
        .Base<engine::Component>()
        .Transient<&GameManager::connectionState, &GameManager::StrFileName, &GameManager::UISliderLoadProgress,
                   &GameManager::CreateSuccessed, &GameManager::UpdateData>()
        .ReadOnly<&GameManager::NoticeManager>()
        .Property<&GameManager::luaMgr>()
        .Methods<&GameManager::InitOK, &GameManager::OnLoginClick, &GameManager::OnListRoleOK,
                 &GameManager::LoginSceneShut, &GameManager::CheckOpenSelectRolePanel, &GameManager::GetBackState,
                 &GameManager::ChangeAccount, &GameManager::ChangeRoleClick, &GameManager::RestartNetWork,
                 &GameManager::OnSDKLogout>();
    // Lists three switches for picture effects; the chain names no fields.
    Describe<CPerformanceManager>("CPerformanceManager")
        .Hidden()
        .Base<engine::Component>()
        .Methods<&CPerformanceManager::IsSupportImageEffect, &CPerformanceManager::SetGlowEffect,
                 &CPerformanceManager::OpenDepthOfField>();
}

// The components that scenes and templates carry.
static void ExposeComponents() {
    // Start reads m_objs once, so objects put into the list after that are not kept alive by it.
    Describe<CDontDestroyObjs>("CDontDestroyObjs")
        .Hidden()
        .Base<engine::Component>()
        .Field<&CDontDestroyObjs::m_objs>();
    // OnShowVersion is the listener for the version event, and through this entry it can be called
    // directly as well.
    Describe<GameVersion>("GameVersion")
        .Hidden()
        .Base<engine::Component>()
        .Field<&GameVersion::m_VersionLabel>()
        .Method<&GameVersion::OnShowVersion>();
    // Some of these classes have no members to list. Their entries give the name and the base, and
    // the work is done in overridden methods such as Start and Update.
    Describe<GlobalGenerator>("GlobalGenerator").Hidden().Base<engine::Component>();
    Describe<UpdateGenerator>("UpdateGenerator").Hidden().Base<engine::Component>();
    Describe<CSplashView>("CSplashView").Hidden().Base<engine::Component>().Method<&CSplashView::LoadNextScene>();
    Describe<CBootstrap>("CBootstrap").Hidden().Base<engine::Component>();
    Describe<FullScreenOption>("FullScreenOption").Hidden().Base<engine::Component>();
    Describe<CCloseObject>("CCloseObject")
        .Hidden()
        .Base<engine::Component>()
        .Methods<&CCloseObject::SetFalse, &CCloseObject::SetTrue, &CCloseObject::ClearData>();
    Describe<DrawGizmo>("DrawGizmo")
        .Hidden()
        .Base<engine::Component>()
        .Fields<&DrawGizmo::Draw, &DrawGizmo::UseBoxCollider, &DrawGizmo::Color, &DrawGizmo::Gizmo, &DrawGizmo::Radius,
                &DrawGizmo::Size>();
    Describe<DebugPanel>("DebugPanel")
        .Hidden()
        .Base<engine::Component>()
        .Fields<&DebugPanel::m_AllTab, &DebugPanel::m_ErrorTab, &DebugPanel::m_AssertTab, &DebugPanel::m_WarningTab,
                &DebugPanel::m_LogTab, &DebugPanel::m_ExceptionTab, &DebugPanel::m_List, &DebugPanel::m_ClearButton,
                &DebugPanel::m_DisableLogButton, &DebugPanel::m_TestButton, &DebugPanel::m_GMButton,
                &DebugPanel::m_CloseButton>();
}

// A new group needs a call here, as the functions above are static and nothing else can reach
// them.
void ExposeShell() {
    ExposeIoo();
    ExposeGmManager();
    ExposeGameShell();
    ExposeComponents();
    // The scripts look for the log console among the utilities.
    Describe<Util>().Methods<&DebugUtil::OpenLog, &DebugUtil::OpenLogPanel>();
}
