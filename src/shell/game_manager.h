#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/enum_names.h"
#include "engine/base/round.h"
#include "engine/base/value.h"
#include "engine/objects/component.h"
#include "scripting/lua_script_mgr.h"
#include "ui/loading_picture.h"

class CNoticeManager;
struct CSDKResultData;
namespace engine {
class ProgressBar;
class Slider;
}  // namespace engine

// The game shell: one component for the whole run, on the object that carries all long-lived managers. It makes them,
// loads what the login needs once the resources are up to date, opens the selection of roles after a login, and brings
// the player back to the login from anywhere.
class GameManager : public engine::Component {
    using Object = engine::Ref<engine::SceneObject>;

 public:
    // Why the player returns to the login.
    NAMED_ENUM(BACKSTATE, NONE, CHANGEACCOUNT, CHANGEROLE, RESTARTNETWORK, SDKLOGOUT);

    // How far the login is: 1 with a zone-list server, 2 with the zone list, 3 with the login server, 4 with the list
    // of roles. A return to the login begins at 0 again. Scripts may log in anew while it goes on.
    int connectionState = 0;
    bool HasLoginServer() const { return connectionState >= 3; }
    // The number of roles in the list.
    int roleNum = 0;
    // The name of the run's log file.
    std::string StrFileName;
    // The bar that shows how far the loading has come.
    engine::Ref<engine::Slider> UISliderLoadProgress;
    // The scripts have created a role since the last login.
    bool CreateSuccessed = false;
    // Only scripts use this.
    bool UpdateData = false;
    std::shared_ptr<CNoticeManager> NoticeManager;
    LuaScriptMgr& luaMgr() { return LuaScriptMgr::Instance(); }

    void Awake() override;
    void Update() override;
    void OnPause(bool paused) override;
    void OnDestroy() override;

    // The loading steps, each begun by the one before.
    void OnDownloadSucceed();
    void InitUI();
    void InitLogin();
    void InitAnimation();
    void InitOK();

    // The player has pressed the login button; the server has sent the list of roles.
    void OnLoginClick();
    void OnListRoleOK(int number);
    // Opens the selection of roles when both the login scene and the list of roles are there.
    void CheckOpenSelectRolePanel();
    // The login scene is being left.
    void LoginSceneShut();

    // The start-up is over: the login scene has been there.
    bool IsStarted() const { return m_IsStarted; }
    // The ways back to the login. One may begin in the middle of another and takes its place.
    void ChangeAccount();
    void ChangeRoleClick();
    // The connection is lost.
    void RestartNetWork();
    void OnSDKLogout(const std::shared_ptr<CSDKResultData>& result);
    int GetBackState() const { return m_backState; }
    // The player returns to the login, or has returned and no game server has been named since: messages that lead from
    // scene to scene are void.
    bool HasLeftWorld() const { return m_HasLeftWorld || m_backState != BACKSTATE::NONE; }
    // Notes that the login server has named a game server. False if the player has not logged in since the last return.
    bool EnterWorld();
    // Runs the action at once, or once the player is back at the login: a return clears away all that was set before.
    // Another return makes the action void.
    void AfterReturn(const engine::Callback<>& action);

 private:
    void InitLog();
    void InitConfig();
    void Init();
    engine::Routine OnInitOK();
    engine::Routine Load(std::string sceneName);
    void PlayLoginMusic();
    void ShowNoticePanel();

    engine::Routine InitCreateAndSelectRole();
    engine::Callback<> NextStep(void (GameManager::*step)());
    void LoadRoleScene(const engine::Ref<engine::Slider>& bar, void (GameManager::*next)());

    void ReturnToLogin(BACKSTATE reason);
    void ForgetRoles();
    void CreateChangeLoadingPanel();
    engine::Routine AwaitPicture(LoadingPicture::Held picture);
    void ShowChangeLoadingPanel();
    void CreateLoadingFinish(const Object& panel);
    void DoWithoutPanel();
    engine::Routine FakeLoadPro();
    engine::Routine AfterCreateLoadingFinish();
    void InitLogicData();
    void CreateLoginPanels();
    void AfterCreate();
    void ShowLogin();
    engine::Routine LoadScene(std::string sceneName);
    void OnLoginSceneLoaded();
    engine::Routine AfterLoadingSceneCheck();
    engine::Routine AwaitRoles();

    // The login scene is there.
    bool m_SceneStartLoaded = false;
    bool m_HasLeftWorld = false;
    bool m_IsStarted = false;
    engine::Routine m_RoleSelection;
    // For how long five fingers have been on the screen.
    float m_LogOpenTime = 0;
    // Each new return ends the turn, so that late answers to an earlier one are not listened to any more.
    engine::Round m_Turn{this};

    BACKSTATE m_backState = BACKSTATE::NONE;
    std::vector<engine::Callback<>> m_AfterReturn;
    // The current return waits for its panel.
    bool m_IsPanelAwaited = false;
    // The change-loading panel's: its picture, the tip and the bar.
    LoadingPicture::Held m_loadPic;
    std::string m_loadText;
    engine::Ref<engine::ProgressBar> m_loadProBar;
    engine::Routine m_FakeLoadPro;
};
