#include "update/on_demand/web_bundle_manager.h"

#include <algorithm>

#include "assets/asset_manager.h"
#include "assets/asset_path.h"
#include "core/constants.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/logger.h"
#include "engine/assets/asset_store.h"
#include "engine/files/file.h"
#include "engine/log/log.h"
#include "engine/network/request.h"
#include "update/on_demand/web_bundle_thread.h"

using engine::Ref;
using State = WebBundleInfo::State;
using Info = std::shared_ptr<WebBundleInfo>;
using Notice = Events::DownloadEvent;

namespace {

// Attempts after the first one; then the bundle is given up.
constexpr int MaxRetry = 3;
constexpr int SecondsBetweenAttempts = 5;
// Ends the names of files that are not complete.
constexpr std::string_view PartialMark = "_temp";

struct FirstManager {
    Ref<CWebBundleManager> Manager;
};

std::string FileOf(const std::string& name) {
    return AssetPath::WebBundlePath() + "/" + name;
}
std::string PartialFileOf(const std::string& hash) {
    return FileOf(hash) + std::string(PartialMark);
}

bool IsPlainFileName(const std::string& name) {
    return !name.empty() && name != "." && name != ".." && name.find_first_of("/\\") == name.npos;
}

// Gives the complete file its name.
bool TakePartialFile(const std::string& hash) try {
    if (engine::File::Exists(PartialFileOf(hash))) engine::File::Rename(PartialFileOf(hash), FileOf(hash));
    return true;
} catch (const engine::FileError& error) {
    Logger::LogError(error.what());
    return false;
}

// A package may list bundles without bringing them along.
bool IsInPackage(const std::string& name) {
    return engine::File::Exists(AssetPath::GetAssetBundlePath(name));
}

void Append(std::vector<std::string>& list, const std::string& hash) {
    if (std::find(list.begin(), list.end(), hash) == list.end()) list.push_back(hash);
}

}  // namespace

Ref<CWebBundleManager> CWebBundleManager::Instance() {
    return engine::Single<FirstManager>().Manager;
}

void CWebBundleManager::Awake() {
    Ref<CWebBundleManager>& first = engine::Single<FirstManager>().Manager;
    if (!first) first = this;
    EventDispatcher::AddEventListener<>(Events::AssetDownloadEvent::DownloadSucceed,
                                        {this, &CWebBundleManager::OnDownloadSucceed});
    engine::Single<engine::AssetStore>().BundleDamaged += {this, &CWebBundleManager::OnDamaged};
}

void CWebBundleManager::OnDamaged(const std::string& path) {
    const std::string folder = FileOf("");
    if (path.starts_with(folder)) Renew(path.substr(folder.size()));
}

void CWebBundleManager::Renew(const std::string& hash) {
    const Info* found = m_Bundles.TryGet(hash);
    if (!found || (*found)->state != State::Downloaded) return;
    const Info info = *found;
    engine::Guarded([&] { engine::File::Delete(FileOf(hash)); });
    info->state = State::NoDownload;
    info->downloadBytes = 0;
    CountDownloaded();
    Append(m_LoadingBundles, hash);
    constexpr float SoonAgain = 60;
    float now = engine::App::Get().Clock.RealTime();
    if (info->renewedAt && now - *info->renewedAt < SoonAgain) return;
    info->renewedAt = now;
    DownloadBundle(info->bundleInfo, nullptr);
}

void CWebBundleManager::OnDestroy() {
    if (m_Thread) m_Thread->Stop();
}

void CWebBundleManager::OnDownloadSucceed() {
    EventDispatcher::RemoveEventListener<>(Events::AssetDownloadEvent::DownloadSucceed,
                                           {this, &CWebBundleManager::OnDownloadSucceed});
    if (Constants::Instance().IsUpdateAsset) Init();
}

void CWebBundleManager::Init() {
    if (std::exchange(m_IsInitRequested, true)) return;
    engine::Request::Start(AssetPath::ManifestPathSAUri(), {this, &CWebBundleManager::OnPackageManifest});
}

void CWebBundleManager::OnPackageManifest(engine::Request& request) {
    std::shared_ptr<CAssetManifest> package;
    if (request.Error().empty())
        package = CAssetManifest::ParseOrNull(request.Text());
    else
        Logger::LogError(fmt::format("DownloadManifest is Error!==> {}, {}", request.Address, request.Error()));
    InitBundles(package.get());
    UpdateLocalBundles();
}

void CWebBundleManager::InitBundles(const CAssetManifest* package) {
    m_Bundles.Clear();
    std::shared_ptr<CAssetManifest> manifest = Host().Get<CAssetManager>()->LKGManifest;
    if (!manifest) return;
    for (const auto& [name, entry] : manifest->AllAssetBundles) {
        if (!IsWebBundle(entry)) continue;
        const Bundle* inPackage = package ? package->AllAssetBundles.TryGet(name) : nullptr;
        if (inPackage && (*inPackage)->Hash == entry->Hash && IsInPackage(name)) {
            entry->TakeFromPackage();
        } else if (!IsPlainFileName(entry->Hash)) {
            Logger::LogError(
                fmt::format("Expected a file name as the hash of the bundle {}, found \"{}\"", name, entry->Hash));
        } else if (!m_Bundles.Contains(entry->Hash)) {
            (m_Bundles[entry->Hash] = std::make_shared<WebBundleInfo>())->bundleInfo = entry;
            BundlesSize += entry->Length;
        }
    }
}

void CWebBundleManager::UpdateLocalBundles() {
    auto start = std::chrono::steady_clock::now();
    // The folder is made only now, since the start-up empties the folder of the downloads for a newer package.
    engine::Folder::Create(AssetPath::WebBundlePath());
    for (const auto& file : engine::Folder::List(AssetPath::WebBundlePath())) {
        if (!file.IsFolder && !TakeLocalFile(file.Name)) engine::File::Delete(FileOf(file.Name));
    }
    for (const auto& [hash, info] : m_Bundles) {
        if (info->state != State::None) continue;
        info->state = State::NoDownload;
        m_LoadingBundles.push_back(hash);
    }
    std::stable_sort(m_LoadingBundles.begin(), m_LoadingBundles.end(), [this](const auto& a, const auto& b) {
        return m_Bundles[a]->bundleInfo->Priority > m_Bundles[b]->bundleInfo->Priority;
    });
    CountDownloaded();
    auto time = std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::steady_clock::now() - start);
    engine::LogText(fmt::format("CWebBundleManager, 读取本地文件列表时间:{}毫秒", time.count()));
}

bool CWebBundleManager::TakeLocalFile(const std::string& name) {
    bool isPartial = name.ends_with(PartialMark);
    std::string hash = isPartial ? name.substr(0, name.size() - PartialMark.size()) : name;
    const Info* found = m_Bundles.TryGet(hash);
    if (!found || (isPartial && (*found)->state != State::None)) return false;
    WebBundleInfo& info = **found;
    info.state = isPartial ? State::Downloading : State::Downloaded;
    info.downloadBytes = isPartial ? engine::File::Length(FileOf(name)) : info.totalBytes();
    if (isPartial) m_LoadingBundles.push_back(hash);
    return true;
}

void CWebBundleManager::CountDownloaded() {
    DownloadSize = 0;
    for (const auto& [hash, info] : m_Bundles) DownloadSize += info->downloadBytes;
}

void CWebBundleManager::DownloadBundle(const Bundle& bundle, const engine::Callback<bool>& callback) {
    Init();
    Info info = GetInfo(bundle);
    if (!info || info->state == State::Downloaded) return callback(info != nullptr);
    m_Callbacks.Set(info->hash(), callback);
    Append(m_PreloadingBundles, info->hash());
    if (m_Thread && m_Thread->IsLoading() && m_Thread->Hash() == info->hash()) return;
    if (m_Thread) m_Thread->Stop();
    DownloadBundles();
}

void CWebBundleManager::StartDownload() {
    Init();
    if (m_Started) return;
    m_Started = true;
    for (const std::string& hash : std::exchange(m_ErrorBundles, {})) Append(m_LoadingBundles, hash);
    DownloadBundles();
}

void CWebBundleManager::StopDownload() {
    if (m_Thread) m_Thread->Stop();
    m_Started = false;
}

void CWebBundleManager::DownloadBundles() {
    // When the current download ends, the next bundle is picked.
    if (m_Thread && m_Thread->IsLoading()) return;
    const Hashes& candidates = m_PreloadingBundles.empty() ? m_LoadingBundles : m_PreloadingBundles;
    if (candidates.empty()) {
        m_Started = false;
        return;
    }
    const std::string& hash = candidates.front();
    CurrentInfo = m_Bundles[hash];
    Ref<CAssetManager> assets = Host().Get<CAssetManager>();
    std::string url = fmt::format("{}/{}/{}/{}/{}", assets->VersionPath, AssetPath::Platform,
                                  assets->LKGManifest->BuildVersion, AssetPath::AssetBundleWebPath, hash);
    m_Thread = std::make_shared<CWebBundleThread>(
        hash, url, PartialFileOf(hash), CurrentInfo->totalBytes(), std::chrono::seconds(30),
        CWebBundleThread::Callback(this, &CWebBundleManager::OnBundleDownload),
        CWebBundleThread::ProgressCallback(this, &CWebBundleManager::OnBundleProgress));
    if (CurrentInfo->retry > 0) {
        auto seconds = int64_t((engine::DateTime::Now() - CurrentInfo->errorTime).TotalSeconds());
        if (seconds >= 0 && seconds < SecondsBetweenAttempts)
            m_Thread->Sleep(std::chrono::seconds(SecondsBetweenAttempts - seconds));
    }
    m_Thread->Start();
}

void CWebBundleManager::OnBundleProgress(const std::string& hash, int64_t bytes) {
    Info info = m_Bundles[hash];
    info->downloadBytes = bytes;
    CountDownloaded();
    EventDispatcher::TriggerEvent(Notice::WebBundleDownloadProgress, info);
}

void CWebBundleManager::OnBundleDownload(const std::string& hash, bool success) {
    Info info = m_Bundles[hash];
    if (success && TakePartialFile(hash))
        Complete(info);
    else
        CountFailure(info);
    if (m_Started || !m_PreloadingBundles.empty()) DownloadBundles();
    if (IsComplete()) EventDispatcher::TriggerEvent(Notice::WebBundleDownloadFinish);
}

void CWebBundleManager::Complete(const Info& info) {
    const std::string& hash = info->hash();
    Forget(hash);
    info->state = State::Downloaded;
    info->retry = 0;
    info->downloadBytes = info->totalBytes();
    CountDownloaded();
    EventDispatcher::TriggerEvent(Notice::WebBundleDownloaded, info);
    if (auto* waiting = m_Callbacks.TryGet(hash)) {
        engine::Callback<bool> callback = *waiting;
        m_Callbacks.Remove(hash);
        callback(true);
    }
    Logger::LogStep("Bundle Done!");
}

void CWebBundleManager::CountFailure(const Info& info) {
    info->errorTime = engine::DateTime::Now();
    if (++info->retry <= MaxRetry) return;
    info->retry = 0;
    Forget(info->hash());
    m_ErrorBundles.push_back(info->hash());
    info->state = State::DownloadError;
    EventDispatcher::TriggerEvent(Notice::WebBundleDownloadError, info);
}

void CWebBundleManager::Forget(const std::string& hash) {
    for (Hashes* list : {&m_PreloadingBundles, &m_LoadingBundles, &m_ErrorBundles}) std::erase(*list, hash);
    // A listener that hears of the last bundle may begin another pass at once.
    if (GetLoadingCount() == 0) m_Started = false;
}

Info CWebBundleManager::GetInfo(const Bundle& bundle) const {
    const Info* info = bundle ? m_Bundles.TryGet(bundle->Hash) : nullptr;
    return info ? *info : nullptr;
}

bool CWebBundleManager::IsWebBundle(const Bundle& bundle) const {
    return bundle && bundle->DownloadMode == BundleDownloadMode::Web;
}

bool CWebBundleManager::IsDownload(const Bundle& bundle) const {
    Info info = GetInfo(bundle);
    return info && info->state == State::Downloaded;
}
