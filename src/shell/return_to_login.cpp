// The game shell around a login: the selection of roles, and the ways back.
//
// A return shows the change-loading panel, clears all that belongs to the player, loads what the login needs, and then
// the login scene. Whatever it calls may begin another return, which starts over with a panel and a picture of its own.
#include "actors/slow_motion.h"
#include "assets/asset_manager.h"
#include "assets/resource_manager.h"
#include "audio/music_manage.h"
#include "audio/voice_manager.h"
#include "core/constants.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "core/time_manager.h"
#include "core/tools/util.h"
#include "engine/base/text.h"
#include "engine/preferences/preferences.h"
#include "engine/rendering/texture.h"
#include "engine/widgets/label.h"
#include "engine/widgets/picture.h"
#include "engine/widgets/progress_bar.h"
#include "net/candgs_msg.h"
#include "net/net_work_client.h"
#include "net/network_manager.h"
#include "sdk/login_manager.h"
#include "sdk/sdk_manager.h"
#include "shell/game_manager.h"
#include "ui/3d_scene_ui_manager.h"
#include "ui/load_prompt_manager.h"
#include "ui/panel_jump_manager.h"
#include "ui/panel_manager.h"
#include "world/creation/pool_manage.h"
#include "world/creation/scene_resource_load.h"
#include "world/main_player_info.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

using engine::EndOfFrame;
using engine::Ref;
using engine::Single;

namespace {

// Nobody tells when a panel can't be had, so that a return waits only so many seconds.
constexpr float LongestWaitForPanel = 10;
// In seconds. A player who changes the role has nothing to touch while the server sends the list.
constexpr float LongestWaitForRoles = 30;
// The last value of `connectionState`.
constexpr int RolesAreKnown = 4;

void HidePanels(std::initializer_list<int> panels) {
    for (int panel : panels) Ioo::PanelManager()->DisablePanel(panel, -1, true);
}

// The first of these panels that is open gets its function called, if it has one. False when none is open.
bool LeaveOpenPanel(std::initializer_list<std::pair<int, const char*>> panels) {
    for (auto [panel, function] : panels) {
        if (!Ioo::PanelManager()->IsOpenPanel(panel)) continue;
        if (function) LuaScriptMgr::Instance().CallLuaFunction(function);
        return true;
    }
    return false;
}

void SwitchLoginCameraOff() {
    if (auto cameras = LoginManager::Instance()) cameras->SetLoginCameraOff();
}

}  // namespace

void GameManager::OnLoginClick() {
    CheckOpenSelectRolePanel();
    Constants::Instance().SetShowVersion(false);
}

void GameManager::OnListRoleOK(int number) {
    // The list belongs to the account that the player is leaving.
    if (!HasLoginServer() && m_backState != BACKSTATE::NONE && m_backState != BACKSTATE::CHANGEROLE) return;
    roleNum = number;
    connectionState = RolesAreKnown;
    CheckOpenSelectRolePanel();
}

void GameManager::CheckOpenSelectRolePanel() {
    if (!m_SceneStartLoaded || connectionState != RolesAreKnown) return;
    // The next start asks for the server's configuration in this name.
    auto& preferences = Single<engine::Preferences>();
    preferences.SetText("BootstrapUserName", preferences.GetText("AccountName"));
    auto mine = m_Turn.Join();
    luaMgr().CallLuaFunction("CreateAndSelectRoleScene.Init");
    // The scripts may have turned back to the login.
    if (!mine) return;
    StopRoutine(m_RoleSelection);
    m_RoleSelection = StartRoutine(InitCreateAndSelectRole());
}

void GameManager::LoginSceneShut() {
    m_SceneStartLoaded = false;
    // The scripts may have chosen a role while its figure was still being dressed.
    StopRoutine(m_RoleSelection);
}

bool GameManager::EnterWorld() {
    if (HasLoginServer()) m_HasLeftWorld = false;
    return !m_HasLeftWorld;
}

void GameManager::AfterReturn(const engine::Callback<>& action) {
    if (m_backState == BACKSTATE::NONE)
        action();
    else
        m_AfterReturn.push_back(action);
}

engine::Routine GameManager::InitCreateAndSelectRole() {
    if (roleNum == 0) {
        co_await EndOfFrame();
        Ioo::PanelManager()->CreatePanel(ENUM_PANEL_CREATEROLE, true);
        HidePanels({ENUM_PANEL_WAITDONE, ENUM_PANEL_SELECTROLE, ENUM_PANEL_COMEINGAME, ENUM_PANEL_ONLOGIN});
        luaMgr().CallLuaFunction("CreateAndSelectRoleScene.CreateRoleStart");
        SwitchLoginCameraOff();
        co_return;
    }

    // The scripts are dressing the models of the roles, and get about ten seconds for it.
    constexpr int MostFrames = 300;
    bool dressed = false;
    for (int frame = 0; frame < MostFrames && !dressed; ++frame) {
        engine::LuaResults answer = luaMgr().CallLuaFunction("CreateAndSelectRoleScene.EquipChangeCompleted");
        if (!answer || answer->empty()) break;
        dressed = engine::LowerCase(answer->front().ToText()) == "true";
        co_await EndOfFrame();
    }
    Single<engine::Preferences>().SetInt("CreateRoleIndex", 0);
    if (CreateSuccessed)
        HidePanels({ENUM_PANEL_SELECTROLE});
    else
        Ioo::PanelManager()->CreatePanel(ENUM_PANEL_SELECTROLE, true);
    HidePanels({ENUM_PANEL_WAITDONE, ENUM_PANEL_COMEINGAME, ENUM_PANEL_ONLOGIN});
    luaMgr().CallLuaFunction("CreateAndSelectRoleScene.SelectRoleStart");
    SwitchLoginCameraOff();
}

void GameManager::ChangeAccount() {
    ReturnToLogin(BACKSTATE::CHANGEACCOUNT);
}

void GameManager::ChangeRoleClick() {
    ReturnToLogin(BACKSTATE::CHANGEROLE);
}

void GameManager::RestartNetWork() {
    HidePanels({ENUM_PANEL_WAITDONE, ENUM_PANEL_MESSAGETEXTBOX});
    if (LeaveOpenPanel(
            {{ENUM_PANEL_SELECTROLE, "SelectRole.OnBackClick"}, {ENUM_PANEL_CREATEROLE, "CreateRole.OnBackToLogin"}}))
        return;
    ReturnToLogin(BACKSTATE::RESTARTNETWORK);
}

void GameManager::OnSDKLogout(const std::shared_ptr<CSDKResultData>& result) {
    bool loggedOut = result && result->result;
    Logger::LogStep(std::string("LuaGameManager.OnSDKLogout:") + (loggedOut ? "True" : "False"));
    if (!loggedOut) return;
    HidePanels({ENUM_PANEL_WAITDONE, ENUM_PANEL_MESSAGETEXTBOX});
    if (LeaveOpenPanel({{ENUM_PANEL_SELECTSERVER, "SelectServer.OnBackClick"},
                        {ENUM_PANEL_COMEINGAME, "ComeInGame.OnBackClick"},
                        {ENUM_PANEL_ONLOGIN, nullptr},
                        {ENUM_PANEL_SELECTROLE, "SelectRole.OnBackClick"},
                        {ENUM_PANEL_CREATEROLE, "CreateRole.OnBackClick"},
                        {ENUM_PANEL_LOADING, nullptr}}))
        return;
    if (Ioo::SceneManager()->isInGame())
        ReturnToLogin(BACKSTATE::SDKLOGOUT);
    else
        Logger::LogError("未处理的SDK登出的情况");
}

void GameManager::ReturnToLogin(BACKSTATE reason) {
    // The start-up ends at the login anyway; cut short, it would never end.
    if (!m_IsStarted) return;
    m_backState = reason;
    m_SceneStartLoaded = m_IsPanelAwaited = false;
    m_AfterReturn.clear();
    ForgetRoles();
    StopRoutines();
    m_Turn.End();
    // The clip of a boss may have slowed or stopped it.
    EndSlowMotion();
    Ioo::User()->LoadPromptManager->Abandon();
    CreateChangeLoadingPanel();
}

void GameManager::ForgetRoles() {
    connectionState = roleNum = 0;
    m_HasLeftWorld = true;
}

void GameManager::CreateChangeLoadingPanel() {
    m_loadText.clear();
    // Four times in ten the picture that the application brings along, without a tip.
    if (engine::App::Get().Random.Range(0, 10) >= 6) {
        StartRoutine(AwaitPicture(LoadingPicture::BuiltIn()));
        return;
    }
    std::string path;
    const CMainPlayerInfo& player = *Ioo::User();
    player.LoadPromptManager->GetLoadPromptInfo(player.RoleAttribute->Level, m_loadText, path);
    StartRoutine(AwaitPicture(path.empty() ? nullptr : LoadingPicture::Of(path)));
}

// Without a picture the panel is shown at once.
engine::Routine GameManager::AwaitPicture(LoadingPicture::Held picture) {
    auto& clock = engine::App::Get().Clock;
    float begin = clock.Now();
    while (picture && !picture->Texture && clock.Now() - begin < LoadingPicture::LongestWait)
        co_await engine::NextFrame();
    if (picture && picture->Texture) m_loadPic = picture;
    ShowChangeLoadingPanel();
}

void GameManager::ShowChangeLoadingPanel() {
    m_IsPanelAwaited = true;
    if (Object panel = Ioo::PanelManager()->GetPanel(ENUM_PANEL_CHANGELOADINGPANEL)) {
        Ioo::PanelManager()->CreatePanel(ENUM_PANEL_CHANGELOADINGPANEL, true);
        return CreateLoadingFinish(panel);
    }
    RestartCall(&GameManager::DoWithoutPanel, LongestWaitForPanel);
    CPanelManager::Queue(std::make_shared<CPanelManager::PanelData>(
        ENUM_PANEL_CHANGELOADINGPANEL, false, nullptr, -1,
        CPanelManager::PanelData::EventHandleCreateFinish(this, &GameManager::CreateLoadingFinish)));
}

void GameManager::CreateLoadingFinish(const Object& panel) {
    if (!panel) return DoWithoutPanel();
    // An earlier return may have asked for the same panel.
    if (!std::exchange(m_IsPanelAwaited, false)) return;

    m_loadProBar = Util::Get<engine::ProgressBar>(panel, "ProgressBar");
    if (m_loadProBar) m_loadProBar->SetValue(0);
    if (auto message = Util::Get<engine::Label>(panel, "Message")) message->SetText(m_loadText);
    auto background = Util::Get<engine::Picture>(panel, "LoadingBackground");
    if (background && m_loadPic && m_loadPic->Texture) background->SetTexture(m_loadPic->Texture);

    // The routines start before the panel's scripts run, since these may begin another return.
    StartRoutine(AfterCreateLoadingFinish());
    m_FakeLoadPro = StartRoutine(FakeLoadPro());
    panel->SetActive(true);
    CSDKManager::HideSDKUI();
}

// Goes on when the panel can't be had, or not in time.
void GameManager::DoWithoutPanel() {
    if (!std::exchange(m_IsPanelAwaited, false)) return;
    Logger::LogError("切换角色UI加载失败!!!!");
    StartRoutine(AfterCreateLoadingFinish());
}

engine::Routine GameManager::FakeLoadPro() {
    while (true) {
        co_await engine::FixedStep();
        if (m_loadProBar) m_loadProBar->SetValue(m_loadProBar->Value() + 0.1f);
    }
}

engine::Routine GameManager::AfterCreateLoadingFinish() {
    co_await engine::Seconds(0.1f);
    auto mine = m_Turn.Join();
    if (m_backState == BACKSTATE::CHANGEACCOUNT && CSDKManager::isLogined()) CSDKManager::Logout(nullptr, {});
    // The SDK may have begun another return at once.
    if (mine) InitLogicData();
}

void GameManager::InitLogicData() {
    auto mine = m_Turn.Join();
    CreateSuccessed = false;
    auto panels = Ioo::PanelManager();
    panels->DestroyAllPanelsExcepts({ENUM_PANEL_CHANGELOADINGPANEL});
    auto scene = Ioo::SceneManager();
    scene->UserInfo()->LoadPromptManager->ClearData();
    panels->JumpMng->ClearData();
    panels->M_3dSceneUIManager->SceneUIInit(nullptr);
    Ioo::MusicManager()->ClearData();
    Ioo::ResourceManager()->ClearData();
    scene->PoolMng->Shutdown(true);
    PlayLoginMusic();
    Ioo::TimerManager()->ClearData();
    scene->ClearData();
    scene->UserInfo()->ClearData();
    luaMgr().CallLuaFunction("LuaGameManager.ClearLogicData");
    if (auto voice = CVoiceManager::Instance()) voice->Quit();
    if (mine) LoadRoleScene(nullptr, &GameManager::CreateLoginPanels);
}

void GameManager::CreateLoginPanels() {
    engine::Callback<> next = NextStep(&GameManager::AfterCreate);
    std::vector<int> panels;
    bool areThere = true;
    if (auto answer = luaMgr().CallLuaFunction("LuaGameManager.InitPanels")) {
        for (const engine::Value& value : *answer) {
            if (auto panel = engine::TryParse<int>(value.ToText())) panels.push_back(*panel);
        }
    }
    for (int panel : panels) {
        if (Ioo::PanelManager()->IsExistsPanel(panel))
            HidePanels({panel});
        else
            areThere = false;
    }
    if (areThere) return next();
    Ioo::SceneManager()->GetSceneResLoadMng()->SetLoadProgress(
        {CLoadProgress::ECompnentType::TypeHasNoProgressBar, 0, nullptr, CSceneResourceLoad::ELoadType::TypeUIPrefab,
         next},
        CSceneResourceLoad::ELoadSpeedLevel::TypeSingleFile);
    for (int panel : panels) Ioo::PanelManager()->CreatePanel(panel, false);
}

void GameManager::AfterCreate() {
    if (m_backState == BACKSTATE::NONE) return;
    StartRoutine(LoadScene("scene_start"));
    bool logsOut = m_backState == BACKSTATE::CHANGEACCOUNT || m_backState == BACKSTATE::SDKLOGOUT;
    // Over a lost connection the logout would only make the scripts ask once more what to do, and over a new one it
    // would end the new login.
    if (logsOut && !HasLoginServer() && NetWorkClient::Instance().IsConnected()) {
        auto logout = std::make_shared<ByteBuffer>();
        logout->WriteUShort(E_CTON_LOGOUT);
        Ioo::NetworkManager()->SendMessage(logout);
    }
    // A player who only changes the role sees neither the version nor the login again.
    if (m_backState != BACKSTATE::CHANGEROLE) ShowLogin();
}

void GameManager::ShowLogin() {
    Constants::Instance().SetShowVersion(true);
    Ioo::PanelManager()->CreatePanel(ENUM_PANEL_ONLOGIN, true);
}

engine::Routine GameManager::LoadScene(std::string sceneName) {
    auto bundles = Ioo::AssetBundleManager();
    // A return that was cut short while it loaded the scene has left the one before.
    bundles->UnLoadLastScene();
    engine::Routine loading = bundles->LoadSceneAsync(sceneName, engine::SceneMode::Single);
    co_await loading;
    OnLoginSceneLoaded();
    bundles->UnLoadLastScene();
    StartRoutine(AfterLoadingSceneCheck());
}

void GameManager::OnLoginSceneLoaded() {
    m_SceneStartLoaded = true;
    Ioo::PanelManager()->M_3dSceneUIManager->GetRenderSetting();
}

// A list of roles that comes from now on opens the selection itself. None will come without a connection, or from a
// silent server.
engine::Routine GameManager::AwaitRoles() {
    const NetWorkClient& server = NetWorkClient::Instance();
    if (server.IsConnected()) {
        CheckOpenSelectRolePanel();
        // Without a list the scripts may lead the player straight into a world.
        auto& clock = engine::App::Get().Clock;
        const float begin = clock.Now();
        while (connectionState != RolesAreKnown && m_HasLeftWorld && server.IsConnected() &&
               clock.Now() - begin < LongestWaitForRoles)
            co_await engine::NextFrame();
        if (connectionState == RolesAreKnown || !m_HasLeftWorld) co_return;
    }
    if (m_backState != BACKSTATE::NONE) m_backState = BACKSTATE::RESTARTNETWORK;
    ForgetRoles();
    ShowLogin();
}

engine::Routine GameManager::AfterLoadingSceneCheck() {
    StopRoutine(m_FakeLoadPro);
    if (m_loadProBar) m_loadProBar->SetValue(1);
    if (m_backState == BACKSTATE::CHANGEROLE)
        StartRoutine(AwaitRoles());
    else
        CheckOpenSelectRolePanel();
    co_await engine::Seconds(0.1f);
    auto mine = m_Turn.Join();
    HidePanels({ENUM_PANEL_CHANGELOADINGPANEL});
    // Hiding the panel calls scripts. A return that they begin takes over the panel and its picture.
    if (!mine) co_return;
    m_loadPic = nullptr;
    m_loadProBar = nullptr;
    m_loadText.clear();
    m_backState = BACKSTATE::NONE;
    for (const auto& action : std::exchange(m_AfterReturn, {})) engine::Guarded(action);
}
