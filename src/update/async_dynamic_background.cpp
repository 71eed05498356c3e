/*
 * Loads the pictures for the update screen and has a worker thread offer one of them by event
 * after each interval. DoWork asks for the pictures, and the arrival of the last one starts the
 * thread through SwitchBackground. The promise m_Running controls that thread: replacing it tells
 * the thread to end. Close puts the default picture back, and OnDestroy unloads the bundles that
 * were opened.
 */
#include "update/async_dynamic_background.h"

#include "assets/asset_path.h"
#include "core/constants.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/logger.h"
#include "engine/assets/asset_store.h"
#include "engine/files/file.h"
#include "engine/objects/scene_object.h"
#include "update/worker_threads.h"

engine::Ref<CAsyncDynamicBackground> CAsyncDynamicBackground::StartSwitchBackground() {
    auto background = engine::SceneObject::Create("AsyncDynamicBackground")->Add<CAsyncDynamicBackground>();
    background->DoWork();
    return background;
}

void CAsyncDynamicBackground::Awake() {
    Host().Survive();
}

void CAsyncDynamicBackground::DoWork() {
    Init();
    LoadAssetBundleCreateOrLoadAssetAsyncCoroutine(
        m_DefaultTexturePath, {engine::Ref(this), [this](const Texture& texture) { m_DefaultTexture = texture; }});
    for (const std::string& path : m_TexturePaths) {
        LoadAssetBundleCreateOrLoadAssetAsyncCoroutine(path, {engine::Ref(this), [this](const Texture& texture) {
                                                                  if (texture) m_Textures.push_back(texture);
                                                                  // Failed loads count too, so a missing picture does
                                                                  // not hold up the start. With one path the first
                                                                  // arrival makes 1 == 1 and starts the thread;
                                                                  // without paths this is never reached.
                                                                  if (++m_Arrivals == m_TexturePaths.size())
                                                                      SwitchBackground();
                                                              }});
    }
}

// Whatever the configured number says, there is one picture.
void CAsyncDynamicBackground::Init() {
    const Constants& constants = Constants::Instance();
    if (constants.IsSwitchBackground && constants.BackgroundMaxNum >= 1) m_TexturePaths = {"UI_Loading_000"};
}

// Path and callback are taken by value because the routine can outlive the caller's arguments. A
// bundle file that exists but does not open gives null; the built-in picture is not tried then.
engine::Routine CAsyncDynamicBackground::ILoadAssetBundleCreateOrLoadAssetAsync(std::string path, Callback callback) {
    std::string bundleName = AssetPath::GetAssetBundleName("AllPrefabs/Textures/LoadingPrompt/" + path);
    std::string file = AssetPath::GetLocalFilePath(bundleName);
    if (engine::File::Exists(file)) {
        auto opening = engine::Bundle::OpenAsync(file);
        co_await opening;
        engine::Ref<engine::Bundle> bundle = opening->Result();
        if (!bundle) co_return callback(nullptr);
        m_AssetBundles.push_back(bundle);
        auto loading = bundle->LoadAsync<engine::Texture>(path);
        co_await loading;
        callback(loading->Result());
    } else {
        auto loading = engine::LoadBuiltInAsync<engine::Texture>("Textures/LoadingPrompt/" + path);
        co_await loading;
        callback(loading->Result());
    }
}

void CAsyncDynamicBackground::SwitchBackground() {
    // Dropping the old promise makes its future ready, so a thread from an earlier call ends
    // instead of going on beside the new one.
    m_Running = {};
    auto stopped = std::make_shared<std::future<void>>(m_Running.get_future());
    WorkerThreads::Start("AsyncDynamicBackground", [textures = m_Textures, interval = Interval, stopped] {
        StartSwitch(textures, interval, *stopped);
    });
}

void CAsyncDynamicBackground::StartSwitch(const std::vector<Texture>& textures, std::chrono::milliseconds interval,
                                          const std::future<void>& stopped) {
    // A timeout means that the promise still stands. The first event thus comes after a full
    // interval, and two pictures go out in the order 0, 1, 0, 1.
    for (size_t i = 0; !textures.empty() && stopped.wait_for(interval) == std::future_status::timeout; ++i) {
        EventDispatcher::TriggerEvent(Events::GameVersionUpdateEvent::SwitchBackground, textures[i % textures.size()]);
    }
}

void CAsyncDynamicBackground::Stop() {
    m_Running = {};
}

void CAsyncDynamicBackground::Close() {
    Stop();
    if (m_DefaultTexture) {
        EventDispatcher::TriggerEvent(Events::GameVersionUpdateEvent::SwitchBackground, m_DefaultTexture);
    }
    engine::Destroy(&Host());
}

// Resuming needs an earlier pause: a first call with false must not start the thread before the
// pictures have arrived.
void CAsyncDynamicBackground::OnPause(bool paused) {
    if (paused)
        Stop();
    else if (m_IsPause)
        SwitchBackground();
    m_IsPause = paused;
}

void CAsyncDynamicBackground::OnDestroy() {
    Logger::LogStep("CAsyncDynamicBackground OnDestroy");
    Stop();
    for (const auto& bundle : m_AssetBundles) {
        if (!bundle) continue;
        Logger::LogStep("UnloadBundles:::Name:::" + bundle->Name);
        bundle->Unload(true);
    }
    engine::UnloadUnusedAssets();
}
