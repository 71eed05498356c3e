/*
 * Builds the long-lived managers on one object and leads the start-up to the login scene. Awake
 * sets up the log, the engine and the managers, then waits for the event that the downloads have
 * succeeded. From there InitUI, InitLogin, InitAnimation and InitOK follow one another, the last
 * three as callbacks from NextStep that are handed to the loading queue. InitOK starts routines
 * that load the login scene and announce the end of the start-up. The steps share m_Turn, which
 * makes late or repeated callbacks do nothing.
 */
#include "shell/game_manager.h"

#include "assets/asset_manager.h"
#include "assets/resource_manager.h"
#include "audio/music_manage.h"
#include "audio/voice_manager.h"
#include "combat/buffer_property_pool.h"
#include "core/constants.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/ioo.h"
#include "core/log_file.h"
#include "core/logger.h"
#include "core/time_manager.h"
#include "core/tools/util.h"
#include "engine/base/date_time.h"
#include "engine/input/input.h"
#include "engine/input/screen.h"
#include "engine/physics/physics.h"
#include "engine/widgets/slider.h"
#include "models/animation/animator_extend_manage.h"
#include "net/network_manager.h"
#include "net/notice_manager.h"
#include "sdk/login_manager.h"
#include "sdk/sdk_manager.h"
#include "shell/debug/debug_util.h"
#include "shell/messages/handlers.h"
#include "shell/performance_manager.h"
#include "tables/find.h"
#include "tables/records/table_define.h"
#include "ui/panel_manager.h"
#include "ui/ui_lua_manager.h"
#include "world/creation/load_order_manager.h"
#include "world/creation/pool_manage.h"
#include "world/creation/scene_resource_load.h"
#include "world/main_player_info.h"
#include "world/scene_manager.h"

using engine::EndOfFrame;
using engine::Single;
using Bar = CLoadProgress::ECompnentType;
using Kind = CSceneResourceLoad::ELoadType;
using Speed = CSceneResourceLoad::ELoadSpeedLevel;

namespace {

// What the login scene and the selection of roles need stands under this id in the tables.
constexpr int RoleSceneId = 64999;

// The start-up calls it with rising fractions: 0.8, 0.9, 0.99 and at last 1.
void ReportProgress(float progress) {
    EventDispatcher::TriggerEvent(Events::AssetLoadEvent::Load, progress);
}

}  // namespace

// The shell registers itself before Init makes the managers. The listener comes last because
// InitUI uses the scene manager and the Lua manager, which Init creates.
void GameManager::Awake() {
    Ioo::SetManager(this);
    Host().Survive();
    InitLog();
    InitConfig();
    Init();
    EventDispatcher::AddEventListener(Events::AssetDownloadEvent::DownloadSucceed,
                                      {this, &GameManager::OnDownloadSucceed});
}

void GameManager::InitLog() {
    // Added before InitConfig and Init, so that what the engine logs during them is received too.
    engine::App::Get().Log().AddReceiver(&HandleLog);
    StrFileName = engine::DateTime::Now().ToText("dd-MM-yyyy_hh-mm-ss") + "Log.txt";
}

void GameManager::InitConfig() {
    engine::App& app = engine::App::Get();
    Single<engine::Screen>().NeverSleeps = true;
    app.Clock.TargetFrameRate = CConstDefine::GamePFS;
    int player = app.LayerNumber("Player"), monster = app.LayerNumber("Monster"), item = app.LayerNumber("Item");
    auto& physics = Single<engine::Physics>();
    // Players pass through one another and through monsters, and monsters pass through items.
    // Player against item is left as it is.
    physics.IgnoreLayers(player, player);
    physics.IgnoreLayers(player, monster);
    physics.IgnoreLayers(monster, item);
    Const::Instance().configDic = {};
}

void GameManager::Init() {
    Logger::Log("初始化摄像机完成");
    CSDKManager::RegisterLogoutCallback({this, &GameManager::OnSDKLogout});

    // Each manager finds those that are added before it.
    const Object shell = &Host();
    Util::Add<CPanelManager>(shell);
    Util::Add<ResourceManager>(shell);
    Util::Add<CMusicManage>(shell);
    Util::Add<CTimeManager>(shell);
    auto network = Util::Add<NetworkManager>(shell);
    // The handlers have to be in place before the connection is requested, or an early answer
    // would find none.
    network->Handlers = AllMessageHandlers();
    network->SendConnectZLS();
    Logger::LogStep("SendConnect");
    Util::Add<CSceneManager>(shell);
    Util::Add<UILuaManager>(shell);
    Util::Add<CPerformanceManager>(shell);
    // Unlike its neighbours this is a plain shared object and no component, so the shell owns it
    // through its member.
    NoticeManager = std::make_shared<CNoticeManager>();
    Util::Add<CVoiceManager>(shell);
    CAnimatorExtendManage::Instance();
    Logger::Log("初始化各管理器完成");
}

void GameManager::Update() {
    const auto& input = Single<engine::Input>();
    // Acts on the release of the key, so holding it down does not repeat the request.
    if (input.WentUp(engine::Key::Back)) Ioo::PanelManager()->DealEscapeEvent();

    // Testers open the console with all fingers of a hand.
    if (input.Touches().size() != 5 || !Constants::Instance().IsTestUser) return;
    m_LogOpenTime += engine::App::Get().Clock.Delta();
    if (m_LogOpenTime <= 5) return;
    // Counting begins at zero again, so a hand that stays on the screen opens the panel once more
    // after another five seconds.
    m_LogOpenTime = 0;
    DebugUtil::OpenLogPanel();
}

// Tells the scripts about both pausing and resuming. An exception from them is logged and stops
// here, so that a faulty script does not disturb the engine's own handling.
void GameManager::OnPause(bool paused) {
    try {
        luaMgr().CallLuaFunction("Event.DispatchEvent", {"OnApplicationPause", paused});
    } catch (const std::exception& error) {
        engine::LogError(error.what());
    }
}

// The scene manager, its pool and the panel manager are tested because they may not exist at this
// point. The two singletons are reached directly.
void GameManager::OnDestroy() {
    auto scene = Ioo::SceneManager();
    if (scene && scene->PoolMng) scene->PoolMng->Shutdown(true);
    CBufferPropertyPool::Instance().Shutdown();
    if (auto panels = Ioo::PanelManager()) panels->Shutdown();
    CAnimatorExtendManage::Instance().Shutdown();
}

void GameManager::OnDownloadSucceed() {
    // Removed before the first step, so a second download event does not run the start-up again.
    EventDispatcher::RemoveEventListener(Events::AssetDownloadEvent::DownloadSucceed,
                                         {this, &GameManager::OnDownloadSucceed});
    InitUI();
}

// Calls the step once, and never when something else has begun meanwhile. Whoever is asked to call it may do so inside
// the request, later, or again when the player is in the world.
engine::Callback<> GameManager::NextStep(void (GameManager::*step)()) {
    // The turn begins when the callback is made, not when it is called, so a return to the login
    // in between makes it void.
    return [this, step, mine = m_Turn.Begin()] {
        if (!mine) return;
        // Ended before the step runs. The step may ask NextStep for a turn of its own, which an
        // End after the call would destroy at once.
        m_Turn.End();
        (this->*step)();
    };
}

void GameManager::InitUI() {
    Logger::Log("InitUI");
    // The next step is registered before the pools and Lua start, so loading that ends during
    // those calls still finds its callback.
    Ioo::SceneManager()->GetSceneResLoadMng()->SetLoadProgress(
        {Bar::TypeProgressBar, 0.15f, nullptr, Kind::TypeUIPrefab, NextStep(&GameManager::InitLogin)},
        Speed::TypeSingleFile);
    CBufferPropertyPool::Instance().Startup();
    Ioo::SceneManager()->PoolMng->Startup();
    Host().Get<UILuaManager>()->InitLua();
}

void GameManager::InitLogin() {
    Logger::Log("InitLogin");
    LoadRoleScene(UISliderLoadProgress, &GameManager::InitAnimation);
}

// Creates what the login scene and the selection of roles need, and goes on.
void GameManager::LoadRoleScene(const engine::Ref<engine::Slider>& bar, void (GameManager::*next)()) {
    // The queue, the load order and the direct call below share this one callback. Whichever calls
    // it first ends the turn, and the others then do nothing.
    engine::Callback<> step = NextStep(next);
    auto scene = Ioo::SceneManager();
    auto queue = scene->GetSceneResLoadMng();
    queue->SetLoadProgress({Bar::TypeSlider, 0.2f, bar, Kind::TypeAdvancedLoadResource, step}, Speed::TypeVeryHight);
    scene->LoadOrderMng()->OnSetResourcesData(RoleSceneId, step, CLoadOrderManager::ELoadResourceType::TypeNone,
                                              CLoadOrderManager::ELoadResourceType::TypeSceneAllResource);
    // The tables may name none.
    if (queue->GetResourceData(Kind::TypeAdvancedLoadResource).empty()) step();
}

void GameManager::InitAnimation() {
    Logger::Log("InitAnimation");
    auto queue = Ioo::SceneManager()->GetSceneResLoadMng();
    engine::Callback<> next = NextStep(&GameManager::InitOK);
    queue->SetLoadProgress({Bar::TypeProgressBar, 0.2f, UISliderLoadProgress, Kind::TypeAnimationRes, next},
                           Speed::TypeVeryHight);
    // Has to stand between registering the progress and the test below, which is meaningful only
    // after Startup has had its chance to queue animations.
    CAnimatorExtendManage::Instance().Startup();
    // There may be none to wait for.
    if (queue->GetResourceData(Kind::TypeAnimationRes).empty()) next();
}

void GameManager::InitOK() {
    StartRoutine(OnInitOK());
}

engine::Routine GameManager::OnInitOK() {
    ReportProgress(0.8f);
    Ioo::User()->InitMng();
    // Ends the frame so that the reported progress can be drawn before the next piece of work.
    co_await EndOfFrame();
    PlayLoginMusic();
    ReportProgress(0.9f);
    co_await EndOfFrame();
    Constants::Instance().SetShowVersion(true);
    StartRoutine(Load("scene_start"));
}

void GameManager::PlayLoginMusic() {
    auto music = Row<CTableDefine>(CTableDefine::LoginMusicID);
    // Without a row in the table the login stays silent and the start-up goes on.
    if (music) Ioo::MusicManager()->LoadMusic(music->GetIntContent());
}

engine::Routine GameManager::Load(std::string sceneName) {
    ReportProgress(0.99f);
    engine::Routine loading = Ioo::AssetBundleManager()->LoadSceneAsync(sceneName, engine::SceneMode::Single);
    co_await loading;
    OnLoginSceneLoaded();
    if (auto cameras = LoginManager::Instance()) cameras->SetLoginCameraShow();
    ReportProgress(1);
    // Set before the event, so that listeners who ask IsStarted get true.
    m_IsStarted = true;
    EventDispatcher::TriggerEvent(Events::GameManagerEvent::Startup);
    // The scene that was left is unloaded after the new one is in place and its listeners have
    // run.
    Ioo::AssetBundleManager()->UnLoadLastScene();
    CSDKManager::EventHook("enter-login-view");
    ShowNoticePanel();
}

void GameManager::ShowNoticePanel() {
    if (NoticeManager->IsShow()) Ioo::PanelManager()->CreatePanel(ENUM_NOTICE_PANEL, true);
}
