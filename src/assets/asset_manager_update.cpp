// How the bundle manager keeps its resources current.
#include "assets/asset_manager.h"
#include "assets/asset_path.h"
#include "assets/async_www.h"
#include "core/constants.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/logger.h"
#include "update/async_download.h"

// Takes the address and zone of a chosen server and runs one resource update for them, whose end
// is announced by DownloadSucceed. A routine starts the download and waits frame by frame on two
// flags: its own, set once the new manifest's bundles are in use, and m_DownloadFinish, set when
// OnDownloadFinish ends the update instead. Both ways adopt the manifest first and hand its
// bundles to SaveAssetData next. VersionPath and the zone must be stored before the routine
// starts, as the download reads them.
void CAssetManager::OnConnectZLS(const std::string& versionPath, const GameZoneInfo& gameZoneInfo) {
    VersionPath = versionPath;
    m_CurGameZoneInfo = gameZoneInfo;
    Logger::Log("VersionPath : " + versionPath);
    StartRoutine(DownloadLatestContent());
}

engine::Routine CAssetManager::DownloadLatestContent() {
    // Shared with the callback, which may still hold it after OnDownloadFinish has ended this
    // routine. With updates switched off it starts out true, so the event is raised without a
    // wait.
    auto done = std::make_shared<bool>(!Constants::Instance().IsUpdateAsset);
    if (!*done) LoadLatestContent([done](bool) { *done = true; });
    while (!*done && !m_DownloadFinish) co_await engine::EndOfFrame();
    // OnDownloadFinish raises the event itself, so a second one is avoided here.
    if (m_DownloadFinish) co_return;
    m_DownloadFinish = true;
    EventDispatcher::TriggerEvent(Events::AssetDownloadEvent::DownloadSucceed);
}

void CAssetManager::LoadLatestContent(const engine::Callback<bool>& callback) {
    TryLoadingUsingManifest(LKGManifest, {engine::Ref(this), [this, callback](bool success) {
                                              if (!success) return Logger::LogError("游戏资源获取失败！！！！！");
                                              // Must come first, since the next line passes on the
                                              // LKGManifest that this sets.
                                              SaveManifest();
                                              SaveAssetData(LKGManifest, callback);
                                          }});
}

void CAssetManager::TryLoadingUsingManifest(const std::shared_ptr<CAssetManifest>& manifest,
                                            const engine::Callback<bool>& callback) {
    if (!manifest) return callback(false);
    int version = int(manifest->BuildVersion);
    Constants::Instance().BuildVersion = version;
    Constants::Instance().SetShowVersion(true);
    CAsyncDownload::DownloadLatestContentCore(VersionPath, version, m_CurGameZoneInfo, m_ThreadCount, callback);
}

void CAssetManager::OnDownloadFinish(bool /*finish*/) {
    Logger::LogStep("资源下载完成");
    SaveManifest();
    SaveAssetData(LKGManifest, [this](bool) {
        m_DownloadFinish = true;
        EventDispatcher::TriggerEvent(Events::AssetDownloadEvent::DownloadSucceed);
    });
}

void CAssetManager::SaveManifest() {
    // A manifest that can't be used stays where it is.
    std::shared_ptr<CAssetManifest> manifest;
    engine::Guarded([&] { manifest = CAsyncDownload::RefreshManifest(); });
    // If this is null as well, LKGManifest keeps its former value.
    if (!manifest) manifest = CAssetManifest::ReadOrNull(AssetPath::ManifestPathLKG());
    if (manifest) LKGManifest = manifest;
}

void CAssetManager::DownloadManifest(const std::string& manifestURI, const ManifestCallback& callback) {
    CAsyncWWW::WhenDone(manifestURI, [manifestURI, callback](engine::Request& www) {
        std::shared_ptr<CAssetManifest> manifest;
        if (www.Error().empty())
            engine::Guarded([&] { manifest = CAssetManifest::ParseOrNull(www.Text()); });
        else
            Logger::LogError("DownloadManifest is Error!==> " + manifestURI + ":::www.error:::" + www.Error());
        // Reached after a failed request too, then with null.
        callback(manifest);
    });
}
