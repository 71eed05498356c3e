#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "assets/asset_manifest.h"
#include "engine/base/date_time.h"
#include "engine/objects/component.h"

class CWebBundleThread;
namespace engine {
class Request;
}

// An on-demand bundle and how far it has come.
struct WebBundleInfo {
    NAMED_ENUM(State, None, NoDownload, Downloading, Downloaded, DownloadError);

    // Attempts that failed since the last success, or since it was given up.
    int retry = 0;
    // When the last attempt failed.
    engine::DateTime errorTime;
    std::shared_ptr<BundleInfo> bundleInfo;
    // While it is being fetched it keeps the state that it had.
    State state = State::None;
    // How many bytes are on the disk.
    int64_t downloadBytes = 0;
    // When the bundle was last fetched anew, because its complete file could not be read.
    std::optional<float> renewedAt;

    const std::string& hash() const { return bundleInfo->Hash; }
    int intState() const { return state; }
    int64_t totalBytes() const { return bundleInfo->Length; }
    // 1 once it is complete, 0 before.
    float progress() const { return downloadBytes >= totalBytes() ? 1.0f : 0.0f; }
};

// Fetches the bundles that neither the package nor an update brings, one at a time: those that somebody asks for, and
// all others while the background pass is running.
class CWebBundleManager final : public engine::Component {
 public:
    using Bundle = std::shared_ptr<BundleInfo>;

    // The first one of the run.
    static engine::Ref<CWebBundleManager> Instance();

    // The size of all bundles that are fetched on demand, and how much of it is on the disk.
    int64_t BundlesSize = 0;
    int64_t DownloadSize = 0;
    // By hash.
    engine::OrderedMap<std::string, std::shared_ptr<WebBundleInfo>> m_Bundles;
    // The bundle that was fetched last, or is being fetched.
    std::shared_ptr<WebBundleInfo> CurrentInfo;

    void Awake() override;
    void OnDestroy() override;

    // Fetches this one before all others. The callback gets false at once for one that is not fetched on demand, and
    // true when it is there; it never comes when the bundle is given up. A later request for the same bundle replaces
    // it.
    void DownloadBundle(const Bundle& bundle, const engine::Callback<bool>& callback);
    // The background pass. It takes up again what was given up.
    void StartDownload();
    void StopDownload();

    // Null for a bundle that is not fetched on demand.
    std::shared_ptr<WebBundleInfo> GetInfo(const Bundle& bundle) const;
    bool IsWebBundle(const Bundle& bundle) const;
    bool Contains(const Bundle& bundle) const { return GetInfo(bundle) != nullptr; }
    bool IsDownload(const Bundle& bundle) const;
    // A file that is of no use goes, and is fetched anew at once. When the new one is of no use either, the server's
    // own is likely to be damaged: it is fetched only when it is asked for.
    void Renew(const std::string& hash);

    // Whether all of them are on the disk.
    bool IsComplete() const { return DownloadSize >= BundlesSize; }
    // Whether the background pass is running.
    bool IsLoading() const { return m_Started; }
    int GetLoadingCount() const { return int(m_PreloadingBundles.size() + m_LoadingBundles.size()); }
    int GetErrorCount() const { return int(m_ErrorBundles.size()); }

 private:
    using Hashes = std::vector<std::string>;

    // Learns which bundles there are, once the resources are up to date.
    void OnDownloadSucceed();
    void Init();
    void OnPackageManifest(engine::Request& request);
    void InitBundles(const CAssetManifest* package);
    void UpdateLocalBundles();
    // Whether the file belongs to a bundle.
    bool TakeLocalFile(const std::string& name);
    void CountDownloaded();

    void OnDamaged(const std::string& path);
    void DownloadBundles();
    void OnBundleProgress(const std::string& hash, int64_t bytes);
    void OnBundleDownload(const std::string& hash, bool success);
    void Complete(const std::shared_ptr<WebBundleInfo>& info);
    void CountFailure(const std::shared_ptr<WebBundleInfo>& info);
    // Takes the bundle out of all lists.
    void Forget(const std::string& hash);

    bool m_IsInitRequested = false;
    bool m_Started = false;
    // The bundles that were asked for, those that the background pass fetches, and those that were given up.
    Hashes m_PreloadingBundles, m_LoadingBundles, m_ErrorBundles;
    engine::OrderedMap<std::string, engine::Callback<bool>> m_Callbacks;
    std::shared_ptr<CWebBundleThread> m_Thread;
};
