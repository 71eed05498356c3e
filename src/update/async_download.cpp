/*
 * Brings the resources from the installed version to the one the zone asks for, patch by patch.
 * DoWork picks the chain of patches, OnValidated starts or asks the player, and the download
 * routine fetches a patch and waits until Apply has marked it. Errors, also those from workers,
 * arrive as an event that fills the shared signals. Update turns them into a message, and the
 * player's answer comes back through ContinueDownload, Close or StopDownload. Complete waits for
 * IsDone before it removes the object and reports the end.
 */
#include "update/async_download.h"

#include "assets/asset_path.h"
#include "core/constants.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/logger.h"
#include "core/tools/utility_tools.h"
#include "engine/files/file.h"
#include "engine/objects/scene_object.h"
#include "update/async_dynamic_background.h"
#include "update/async_merge_file.h"
#include "update/async_zip.h"
#include "update/download_manager.h"

using engine::File;
using engine::Ref;

void CAsyncDownload::DownloadLatestContentCore(const std::string& versionPath, int curVersion,
                                               const GameZoneInfo& gameZoneInfo, int threadCount,
                                               const Callback& callback) {
    auto& running = engine::Single<Ref<CAsyncDownload>>();
    // The zone list may come again at any time; two updates would write to the same files.
    if (running) return;
    running = engine::SceneObject::Create("AsyncDownload")->Add<CAsyncDownload>();
    running->m_VersionPath = versionPath;
    running->m_CurVersion = curVersion;
    running->m_GameZoneInfo = gameZoneInfo;
    running->m_ThreadCount = threadCount;
    running->m_Callback = callback;
    running->DoWork();
}

void CAsyncDownload::Awake() {
    Host().Survive();
    // Captures the shared signals and not the component, so a late worker can still write to them.
    // Error is stored before IsError, since Update reads Error as soon as it sees IsError.
    m_OnDownloadError = [signals = m_Signals](DownloadError error) {
        signals->Error = error;
        signals->IsStop = true;
        signals->IsError = true;
    };
    EventDispatcher::AddEventListener<DownloadError>(Events::DownloadEvent::DownloadError, m_OnDownloadError);
}

void CAsyncDownload::Start() {
    StartRoutine(Complete());
}

void CAsyncDownload::OnDestroy() {
    StopDownload();
    if (m_AsyncDynamicBackground) m_AsyncDynamicBackground->Close();
    EventDispatcher::RemoveEventListener<DownloadError>(Events::DownloadEvent::DownloadError, m_OnDownloadError);
}

void CAsyncDownload::DoWork() {
    const GameZoneInfo& zone = m_GameZoneInfo;
    for (const auto& [name, version] : {std::pair("curFormulaVersion", zone.CurFormulaVersion),
                                        {"lowFormulaVersion", zone.LowFormulaVersion},
                                        {"curResourceVersion", zone.CurResourceVersion},
                                        {"lowResourceVersion", zone.LowResourceVersion}})
        Logger::LogStep(fmt::format("{} : {}", name, version), engine::LogKind::Warning);
    // Returns without setting IsDone, so Complete goes on waiting and the callback is not run. A
    // program version of 3 with a lowest version of 4 ends here, before any patch is looked up.
    if (Constants::Instance().ProgramVersion < zone.LowFormulaVersion) {
        Logger::LogWarning("当前程序版本号过低，请您更新最新程序！！！");
        EventDispatcher::TriggerEvent(Events::GameVersionUpdateEvent::UpdateGamePack, LET_VersionError);
        return;
    }
    // The run may have ended between the last patch and the removal of its archive, which only takes room.
    engine::Guarded([&] { File::Delete(CDownloadManager::GetCompressionFilePath(m_CurVersion)); });
    m_RealDownVersions = CVersionManager::Instance()->GetRealDownVersions(m_CurVersion, zone.CurResourceVersion);
    // Without a patch to fetch, the lowest resource version decides: at version 5 a lowest of 7 is
    // an error, while a lowest of 4 means that the update is done.
    if (!m_RealDownVersions.empty()) {
        ValidateAssetVersion({this, &CAsyncDownload::OnValidated});
    } else if (m_CurVersion < zone.LowResourceVersion) {
        Logger::LogWarning(
            fmt::format("没有获取到服务器中可以下载的地址！！！当前平台：{} 最低版本号：{} 最高版本号：{}",
                        AssetPath::Platform, m_CurVersion, zone.CurResourceVersion));
        EventDispatcher::TriggerEvent(Events::DownloadEvent::DownloadError, DE_DownloadPathError);
    } else {
        IsDone = true;
    }
}

// Called with the number of bytes of the chain that the device has already.
void CAsyncDownload::OnValidated(int64_t length) {
    int64_t remaining = CVersionManager::Instance()->VersionLength() - length;
    // A chain of 100 bytes with 100 on the device leaves 0 and goes on without a question. With
    // bytes missing, version 5 and a newest version of 8, a lowest of 7 raises LET_MustDownload
    // and a lowest of 4 LET_SelectDownload.
    if (remaining <= 0) {
        DownloadLatestContentCore();
    } else if (m_CurVersion < m_GameZoneInfo.LowResourceVersion) {
        RaiseQuestion(LET_MustDownload, remaining);
    } else if (m_CurVersion >= m_GameZoneInfo.CurResourceVersion) {
        IsDone = true;
    } else {
        Logger::LogStep("可更新也可不更新的资源！！！", engine::LogKind::Warning);
        RaiseQuestion(LET_SelectDownload, remaining);
    }
}

void CAsyncDownload::RaiseQuestion(LoadErrorType kind, int64_t length) {
    EventDispatcher::TriggerEvent(Events::GameVersionUpdateEvent::Download, kind, length, Ref(this));
}

// Clearing IsBegin makes Complete tell the end by event instead of the callback. The leftovers are
// looked at again, as an archive that is complete by now only needs unpacking; the byte count is
// ignored.
void CAsyncDownload::ContinueDownload() {
    IsBegin = false;
    m_Signals->IsStop = false;
    m_Signals->IsError = false;
    ValidateAssetVersion({Ref(this), [this](int64_t) { DownloadLatestContentCore(); }});
}

void CAsyncDownload::Close() {
    IsDone = true;
    IsBegin = false;
}

void CAsyncDownload::StopDownload() {
    m_Signals->IsStop = true;
    m_DownloadManagers.clear();
    StopRoutine(m_Download);
}

// Apply only marks a patch; it leaves the list here. The download routine learns that a patch is
// ready by finding it in m_RemoveVersions, so clearing that can leave a running routine waiting.
// DownloadLatestContentCore therefore starts a new one afterwards.
void CAsyncDownload::RemoveApplied() {
    for (const auto& patch : m_RemoveVersions) std::erase(m_RealDownVersions, patch);
    m_RemoveVersions.clear();
}

// Looks for what an interrupted update has left of the next patch. The callback gets how many bytes that is, once an
// archive that is complete has been unpacked.
void CAsyncDownload::ValidateAssetVersion(const engine::Callback<int64_t>& callback) {
    RemoveApplied();
    if (m_RealDownVersions.empty()) return callback(0);
    const std::shared_ptr<VersionInfo> patch = m_RealDownVersions.front();
    const std::string folder = AssetPath::DownAssetsPath(),
                      archive = CDownloadManager::GetCompressionFilePath(patch->HighVersion);
    // Concerns the next patch alone. With three threads, pieces of 10, 10 and 5 bytes and no
    // archive, the callback gets 25. An archive without pieces is unpacked directly; one with
    // pieces beside it is first built again from them.
    const int64_t pieces = CAsyncMergeFile::GetTotalLength(folder, patch->HighVersion, m_ThreadCount);
    if (!File::Exists(archive)) {
        // A folder that can't be written shows as soon as the download begins.
        if (pieces <= 0) engine::Guarded([&] { AsyncStep::ClearDownAssets(folder); });
        return callback(pieces);
    }
    engine::Callback<bool> unpacked(Ref(this), [=, this](bool) {
        // After a failed Apply the callback is not run, since the error event has been raised
        // already.
        if (Apply(patch)) callback(patch->Size);
    });
    engine::Callback<bool> unpack = [=, output = AssetPath::PersistentDataPath()](bool) {
        CAsyncZip::Decompress(archive, output, unpacked);
    };
    if (pieces <= 0)
        unpack(true);
    else
        CAsyncMergeFile::MergeFileChip(archive, folder, patch->HighVersion, m_ThreadCount, unpack);
}

// A missing manifest counts as success and the version still advances; only an exception makes the
// patch fail. It then stays unmarked, so the download routine does not move on to the next one.
bool CAsyncDownload::Apply(const std::shared_ptr<VersionInfo>& patch) {
    try {
        RefreshManifest();
    } catch (const std::exception& error) {
        Logger::LogError(error.what());
        EventDispatcher::TriggerEvent(Events::DownloadEvent::DownloadError, DE_AssetInitError2);
        return false;
    }
    Constants::Instance().BuildVersion = patch->HighVersion;
    m_RemoveVersions.push_back(patch);
    return true;
}

CAssetManifest::Pointer CAsyncDownload::RefreshManifest() {
    auto text = File::TryReadText(AssetPath::ManifestPathDLC());
    if (!text) return nullptr;
    auto manifest = CAssetManifest::ParseOrNull(*text);
    if (!manifest) throw std::runtime_error(AssetPath::ManifestPathDLC() + ": the manifest is cut short");
    // Saved before the downloaded copy is deleted, so a run that ends in between leaves that copy
    // for a later call.
    manifest->SaveToFile(AssetPath::ManifestPathLKG());
    File::Delete(AssetPath::ManifestPathDLC());
    return manifest;
}

void CAsyncDownload::DownloadLatestContentCore() {
    RemoveApplied();
    if (m_RealDownVersions.empty()) {
        IsDone = true;
        return;
    }
    // Asks once per update. The flag is set before the event, so when the player agrees and
    // ContinueDownload leads back here, the download goes ahead.
    if (!Is4GNet && UtilityTools::Is4GNet()) {
        Is4GNet = true;
        Logger::LogWarning("当前适用流量下载！！！！");
        EventDispatcher::TriggerEvent(Events::DownloadEvent::DownloadError, DE_Download4GNet);
        return;
    }
    IsDone = false;
    m_Signals->IsStop = false;
    m_Signals->Error = DE_None;
    m_DownloadManagers.clear();
    // The player may have agreed twice.
    StopRoutine(m_Download);
    m_Download = StartRoutine(IDownloadLatestContentCore());
}

engine::Routine CAsyncDownload::IDownloadLatestContentCore() {
    // A copy, because RemoveApplied may shorten the list while this routine is suspended.
    const CVersionManager::Versions patches = m_RealDownVersions;
    for (const auto& patch : patches) {
        // The step that stopped the update has told why; this is not a successful end.
        if (m_Signals->IsStop) co_return;
        // The wait below ends once Apply has marked the patch. An error does not end it: the
        // routine keeps waiting until StopRoutine drops it, on a retry or a stop.
        StartPatch(patch);
        while (std::ranges::count(m_RemoveVersions, patch) == 0) co_await engine::EndOfFrame();
    }
    if (m_AsyncDynamicBackground) m_AsyncDynamicBackground->Close();
    co_await engine::NextFrame();
    IsDone = true;
}

void CAsyncDownload::StartPatch(const std::shared_ptr<VersionInfo>& patch) {
    constexpr int Timeout = 30000;
    std::string url = fmt::format("{}/{}/{}-{}/{}{}", m_VersionPath, AssetPath::Platform, patch->LowVersion,
                                  patch->HighVersion, AssetPath::CompressionFileName, AssetPath::CompressionFormat);
    m_DownloadManagers.push_back(std::make_shared<CDownloadManager>(url, *patch, m_ThreadCount, Timeout));
    m_DownloadManagers.back()->DownloadFile({Ref(this), [this, patch](bool) { Apply(patch); }});
}

engine::Routine CAsyncDownload::Complete() {
    while (!IsDone) co_await engine::EndOfFrame();
    engine::Destroy(&Host());
    if (IsBegin)
        m_Callback(true);
    else
        EventDispatcher::TriggerEvent(Events::DownloadEvent::DownloadFinish, true);
}

void CAsyncDownload::Update() {
    if (!m_Signals->IsError.exchange(false)) return;
    struct Message {
        LoadErrorType Kind;
        const char* Text;
    };
    static const std::map<DownloadError, Message> messages = {
        {DE_Download4GNet, {LET_Download4GNet, "当前适用流量下载！！！！"}},
        {DE_DownloadPathError, {LET_DownloadPathError, "当前所下载地址的资源不存在！！！！"}},
        {DE_DownloadError, {LET_DownloadError, "资源下载异常！！！！"}},
        {DE_WriteError, {LET_DownloadWriteError, "手机磁盘已满！！！！"}},
        {DE_AssetInitError1, {LET_AssetInitError1, "资源数初始化失败！！！！"}},
        {DE_AssetInitError2, {LET_AssetInitError2, "资源数初始化失败！！！！"}},
    };
    auto found = messages.find(m_Signals->Error);
    Message message{LET_DownloadNetError, "请检查网络！！！！"};
    // Without a network the cause is replaced: DE_WriteError then shows as LET_DownloadNetError,
    // otherwise as LET_DownloadWriteError. With a network, an error that the table lacks, such as
    // DE_None, shows nothing.
    if (UtilityTools::NetAvailable()) {
        if (found == messages.end()) return;
        message = found->second;
    }
    Logger::LogError(message.Text);
    EventDispatcher::TriggerEvent(Events::GameVersionUpdateEvent::DownloadError, message.Kind, Ref(this));
}
