#pragma once

#include <atomic>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "assets/asset_manifest.h"
#include "assets/game_zone_info.h"
#include "core/config_file.h"
#include "engine/base/callback.h"
#include "engine/objects/component.h"
#include "update/download_error.h"
#include "update/version_manager.h"

class CAsyncDynamicBackground;
class CDownloadManager;

// One update of the resources, on an object of its own: finds the patches that the chosen zone asks for, lets the
// update screen ask the player where needed, and brings one patch after the other. What an interrupted update has left
// on the device is used.
class CAsyncDownload final : public engine::Component {
 public:
    using Callback = engine::Callback<bool>;

    // The callback gets true at the end, unless the player had a say in it: then the end is told by an event. While one
    // update is under way no second one starts beside it.
    static void DownloadLatestContentCore(const std::string& versionPath, int curVersion,
                                          const GameZoneInfo& gameZoneInfo, int threadCount, const Callback& callback);

    // The player's answers: agrees, or wants to try again; declines what is left; and the end of all transfers.
    void ContinueDownload();
    void Close();
    void StopDownload();

    // Makes the manifest of an unpacked patch the one in use. Null when there is none; throws when it can't be used.
    static CAssetManifest::Pointer RefreshManifest();

    // Changes the screen's picture during the update, if somebody wants that.
    engine::Ref<CAsyncDynamicBackground> m_AsyncDynamicBackground;

    void Awake() override;
    void Start() override;
    void Update() override;
    void OnDestroy() override;

 private:
    // Set by the workers, which may outlive this.
    struct Signals {
        std::atomic<DownloadError> Error = DE_None;
        std::atomic<bool> IsError = false, IsStop = false;
    };

    void DoWork();
    void ValidateAssetVersion(const engine::Callback<int64_t>& callback);
    void OnValidated(int64_t length);
    void DownloadLatestContentCore();
    engine::Routine IDownloadLatestContentCore();
    engine::Routine Complete();

    void RemoveApplied();
    void StartPatch(const std::shared_ptr<VersionInfo>& patch);
    // Puts an unpacked patch to use. False when the patch turns out to be useless.
    bool Apply(const std::shared_ptr<VersionInfo>& patch);
    void RaiseQuestion(LoadErrorType kind, int64_t length);

    bool IsDone = false;
    bool IsBegin = true;
    bool Is4GNet = false;
    std::string m_VersionPath;
    int m_CurVersion = 0;
    GameZoneInfo m_GameZoneInfo;
    int m_ThreadCount = 0;
    Callback m_Callback;
    std::vector<std::shared_ptr<CDownloadManager>> m_DownloadManagers;
    // The patches that are left, and those of them that have been applied.
    CVersionManager::Versions m_RealDownVersions, m_RemoveVersions;
    engine::Routine m_Download;
    std::shared_ptr<Signals> m_Signals = std::make_shared<Signals>();
    engine::Callback<DownloadError> m_OnDownloadError;
};
