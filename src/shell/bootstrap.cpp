/*
 * Drives the start-up as a chain of callbacks, so no step blocks a frame. Awake creates the asset
 * manager, Start puts up the first screens and requests the package's configuration, and the
 * answers lead through the choice of a manifest and the request to the server to loading the scene
 * "Global". What each step learns is left in Constants, where the next one reads it, so their
 * order matters. The Startup event finally removes the update screen and this component's own
 * object.
 */
#include "shell/bootstrap.h"

#include "assets/asset_manager.h"
#include "assets/asset_path.h"
#include "assets/async_www.h"
#include "core/config_file.h"
#include "core/constants.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "core/tools/util.h"
#include "engine/assets/asset_store.h"
#include "engine/assets/instantiate.h"
#include "engine/base/text.h"
#include "engine/files/data_roots.h"
#include "engine/files/file.h"
#include "engine/network/address.h"
#include "engine/preferences/preferences.h"
#include "engine/widgets/label.h"
#include "net/server_config.h"
#include "net/zone_manager.h"
#include "sdk/sdk_manager.h"
#include "shell/debug/debug_util.h"
#include "shell/debug/frame_rate_counter.h"
#include "update/async_download.h"

using engine::Single;

void CBootstrap::Awake() {
    Constants::Instance().SetShowVersion(false);
    // The object has to outlast the change to "Global", because OnStartup still has the update
    // screen to remove.
    Host().Survive();
    EventDispatcher::AddEventListener(Events::GameManagerEvent::Startup, {this, &CBootstrap::OnStartup});
    UtilityTools::AddComponent<CZoneManager>();
    // Added before the asset manager exists, so that messages from its creation on are collected
    // too.
    engine::App::Get().Log().AddReceiver(&DebugUtil::OnReceivedLogMessage);
    m_AssetBundleMng = engine::SceneObject::Create("AssetManager")->Add<CAssetManager>();
    Ioo::SetAssetBundleManager(m_AssetBundleMng);
}

void CBootstrap::Start() {
    // The root comes first: AddToRoot leaves an object where it is as long as there is no root.
    LoadUIRoot();
    LoadDownloadUI();
    LoadGameVersion();
    GetLocalConfig({this, &CBootstrap::OnLocalConfig});
}

void CBootstrap::OnDestroy() {
    EventDispatcher::RemoveEventListener(Events::GameManagerEvent::Startup, {this, &CBootstrap::OnStartup});
}

void CBootstrap::LoadUIRoot() {
    m_UIRoot2D = m_AssetBundleMng->InstantiateFromLoad("Prefabs/UIRoot(2D)");
}

void CBootstrap::LoadDownloadUI() {
    m_DownloadUI = engine::Instantiate(engine::LoadBuiltIn<engine::SceneObject>("Prefabs/UnzibAndUpdate"));
    // Gives the copy its template's name again: "UnzibAndUpdate(Clone)" becomes "UnzibAndUpdate".
    m_DownloadUI->Name = engine::ReplaceAll(m_DownloadUI->Name, "(Clone)", "");
    AddToRoot(m_DownloadUI);
}

void CBootstrap::LoadGameVersion() {
    m_GameVersion = m_AssetBundleMng->InstantiateFromLoad("Prefabs/GameVersion");
    AddToRoot(m_GameVersion);
}

void CBootstrap::AddToRoot(const Object& object) {
    if (object && m_UIRoot2D) object->Placement().SetParent(&m_UIRoot2D->Placement(), engine::Attaching::Reset);
}

void CBootstrap::GetLocalConfig(const ConfigCallback& callback) {
    std::string url = engine::FileAddress(Single<engine::DataRoots>().Shipped) + "/" + ConfigFile::ConfigFileName;
    // The answer comes after this method has returned, so the address and the callback are
    // captured by value.
    CAsyncWWW::WhenDone(url, [url, callback](engine::Request& www) {
        if (!www.Error().empty()) {
            Logger::LogError("DownloadConfig is Error!==> " + url + ":::www.error:::" + www.Error());
            return callback(nullptr);
        }
        // A text that can't be parsed gives null, which is stored and passed on like a failed
        // request, and OnLocalConfig stops there.
        std::shared_ptr<ConfigFile> config = ConfigFile::ParseOrNull(www.Text());
        Constants::Instance().ConfigFile = config;
        callback(config);
    });
}

void CBootstrap::OnLocalConfig(const std::shared_ptr<ConfigFile>& config) {
    if (!config) return;
    EventDispatcher::TriggerEvent(Events::AssetLoadEvent::Detection, 0.01f);
    // Without asset updates no manifest is read, and BuildVersion keeps the value it already had.
    if (!Constants::Instance().IsUpdateAsset) return InitConfig(config);
    GetManifest({engine::Ref(this), [this, config](const std::shared_ptr<CAssetManifest>& manifest) {
                     m_AssetBundleMng->LKGManifest = manifest;
                     // Must be set before InitConfig, which leads to GetServerConfig, where the
                     // build version becomes part of the address.
                     Constants::Instance().BuildVersion = manifest->BuildVersion;
                     InitConfig(config);
                 }});
}

// The start-up ends here, so that the player must hear what to do.
static void ReportDamagedPackage() {
    Logger::LogError("当前游戏包中没有资源数据信息！！！！");
    // The empty reference stands for the download, as none is involved in this error.
    EventDispatcher::TriggerEvent(Events::GameVersionUpdateEvent::DownloadError, LET_AssetInitError2,
                                  engine::Ref<CAsyncDownload>());
}

// What was downloaded for an older package must not be taken for a part of the new one.
static bool DropDownloads() {
    bool isDone = false;
    engine::Guarded([&] {
        engine::Folder::Delete(AssetPath::PersistentDataPath());
        engine::Folder::Create(AssetPath::PersistentDataPath());
        // Reached only when both folder calls went through; a failure in either leaves false for
        // the caller.
        isDone = true;
    });
    return isDone;
}

void CBootstrap::GetManifest(const ManifestCallback& callback) {
    CAssetManager::DownloadManifest(AssetPath::ManifestPathSAUri(),
                                    [callback](const std::shared_ptr<CAssetManifest>& packed) {
                                        if (!packed) return ReportDamagedPackage();
                                        auto downloaded = CAssetManifest::ReadOrNull(AssetPath::ManifestPathLKG());
                                        // Only a strictly higher build wins. With 12 downloaded
                                        // and 10 packed the downloads are used; with 10 and 10
                                        // they are deleted and the packed manifest is taken.
                                        if (downloaded && downloaded->BuildVersion > packed->BuildVersion)
                                            return callback(downloaded);
                                        // If the old files can't be removed the start-up ends with
                                        // the error, rather than running the package beside them.
                                        if (downloaded && !DropDownloads()) return ReportDamagedPackage();
                                        callback(packed);
                                    });
}

void CBootstrap::InitConfig(const std::shared_ptr<ConfigFile>& config) {
    Constants& constants = Constants::Instance();
    // DebugUtil::SetTestSocket switches this preference between 0 and 1. It is read here only, so
    // a change in the console doesn't affect the running session.
    bool isTest = Single<engine::Preferences>().GetInt("DebugTestSocket") == 1;
    constants.SocketUrl = isTest ? config->TestSocketUrl : config->SocketUrl;
    constants.RegionalId = config->Regional;
    constants.ProgramVersion = config->ProgramVersion;
    // Hidden since Awake; by now the program version is known, and the build version too if a
    // manifest was chosen.
    constants.SetShowVersion(true);
    constants.IsDebug = config->IsDebug;
    if (constants.IsDebug) Logger::SetLogLevel(config->LogType);
    constants.IsSwitchBackground = config->IsSwitchBackground;
    constants.BackgroundMaxNum = config->BackgroundMaxNum;
    // Provisional: OnServerConfig replaces these if the server sends a list that isn't empty.
    constants.SocketIps = config->SocketIps;
    GetServerConfig({this, &CBootstrap::OnServerConfig});
}

void CBootstrap::GetServerConfig(const ServerCallback& callback) {
    const Constants& constants = Constants::Instance();
    std::string userName = Single<engine::Preferences>().GetText("BootstrapUserName");
    // For Android, program version 1.4, build 37, channel abc and user Tom the address ends in
    // "/2-1.4-37-abc-Tom". The name is escaped because a character such as "/" in it would change
    // the path.
    std::string url = fmt::format("{}/{}-{}-{}-{}-{}", constants.SocketUrl, int(m_Platform), constants.ProgramVersion,
                                  constants.BuildVersion, CSDKManager::channelName(), engine::EscapeName(userName));
    Logger::Log("url : " + url);
    CAsyncWWW::WhenDone(url, [url, callback](engine::Request& www) {
        // Stays null if the request fails or the answer can't be parsed. The callback is called in
        // either case, so the start-up goes on without the server.
        std::shared_ptr<ServerConfig> config;
        if (www.Error().empty()) {
            Logger::Log(www.Text());
            // An answer of another form is none.
            engine::Guarded([&] { config = ServerConfig::ParseOrNull(www.Text()); });
        } else {
            Logger::LogError("GetServerConfig is Error!==> " + url + ":::www.error:::" + www.Error());
        }
        callback(config);
    });
}

void CBootstrap::OnServerConfig(const std::shared_ptr<ServerConfig>& config) {
    Constants& constants = Constants::Instance();
    if (config) {
        // The server's word replaces the package's: IsDebug from the local configuration is lost
        // as soon as an answer arrives, and is kept only without one.
        constants.IsTestUser = constants.IsDebug = config->TestUser == 1;
        if (!config->SocketIps.empty()) constants.SocketIps = config->SocketIps;
        if (constants.IsDebug) Logger::SetLogLevel(config->LogLevel);
    }
    // Comes after both sources have been weighed, so for ordinary players logging ends here, while
    // test users keep it.
    Logger::SetLogEnabled(constants.IsDebug);
    if (constants.IsDebug) UtilityTools::AddComponent<FrameRateCounter>();
    LoadGlobalScene();
}

void CBootstrap::LoadGlobalScene() {
    m_AssetBundleMng->LoadScene("Global");
}

void CBootstrap::OnStartup() {
    UtilityTools::StartCoroutine(IPlayVideo(this));
}

// Static and given a reference instead of using this: the coroutine keeps its own copy of the
// reference and can check after the wait whether the component still exists.
engine::Routine CBootstrap::IPlayVideo(engine::Ref<CBootstrap> bootstrap) {
    // Lets the current frame finish before the update screen disappears.
    co_await engine::EndOfFrame();
    if (!bootstrap) co_return;
    if (Object screen = bootstrap->m_DownloadUI) {
        // Nobody else uses the font of the tips.
        if (auto tip = Util::Get<engine::Label>(screen, "ProgressTip")) engine::UnloadAsset(tip->OutlineFont());
        engine::Destroy(screen);
    }
    // Leads to OnDestroy, which removes the listener. The asset manager sits on an object of its
    // own and stays.
    engine::Destroy(&bootstrap->Host());
}
