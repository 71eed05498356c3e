#include "update/download_manager.h"

#include <numeric>

#include "assets/asset_path.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/logger.h"
#include "core/tools/utility_tools.h"
#include "engine/base/enum_names.h"
#include "engine/files/file.h"
#include "update/async_merge_file.h"
#include "update/async_zip.h"
#include "update/download_error.h"
#include "update/worker_threads.h"

using engine::HttpClient;

// Finds out where the archive lies and how long it is, on a thread, since the screen must go on.
struct CDownloadManager::Search final : engine::Operation {
    bool Done() const override { return IsDone; }

    std::string Url;
    int64_t Length = 0;
    std::exception_ptr Failure;
    std::atomic<bool> IsDone = false;
};

CDownloadManager::CDownloadManager(const std::string& url, const VersionInfo& versionInfo, int threadCount, int timeout)
    : m_Url(url),
      m_Path(AssetPath::DownAssetsPath()),
      m_VersionInfo(versionInfo),
      m_ThreadCount(threadCount),
      m_Timeout(timeout),
      m_Progress(size_t(threadCount)) {}

void CDownloadManager::DownloadFile(const engine::Callback<bool>& callback) {
    m_Callback = callback;
    auto search = std::make_shared<Search>();
    WorkerThreads::Start(m_Url, [url = m_Url, client = m_Client, search] {
        try {
            search->Url = GetRedirectUrl(url, client);
            search->Length = GetDownLoadFileSize(search->Url, client);
        } catch (const std::exception&) {
            search->Failure = std::current_exception();
        }
        search->IsDone = true;
    });
    UtilityTools::StartCoroutine(Await(this, search));
}

void CDownloadManager::DownloadEnd() {
    m_Client.Abort();
    for (const auto& [key, thread] : m_DownloadThreads) {
        if (thread) thread->Close();
    }
    m_DownloadThreads.clear();
}

engine::Routine CDownloadManager::Await(engine::Ref<CDownloadManager> manager, std::shared_ptr<Search> search) {
    co_await search;
    if (!manager) co_return;
    try {
        if (search->Failure) std::rethrow_exception(search->Failure);
        manager->OnFound(*search);
    } catch (const std::exception& error) {
        Logger::LogError(fmt::format("资源下载错误：{} 异常：{}", manager->m_Url, error.what()));
        EventDispatcher::TriggerEvent(Events::DownloadEvent::DownloadError, DE_DownloadError);
    }
}

void CDownloadManager::OnFound(const Search& search) {
    Logger::LogStep("m_Url : " + m_Url);
    Logger::LogStep("url : " + search.Url);
    m_TotalLength = search.Length;
    if (m_TotalLength <= 0) {
        Logger::LogWarning("当前下载所下载地址的资源不存在！ " + m_Url);
        EventDispatcher::TriggerEvent(Events::DownloadEvent::DownloadError, DE_DownloadPathError);
        return;
    }
    if (m_TotalLength > INT32_MAX)
        throw std::runtime_error(fmt::format("expected at most {} bytes, found {}", INT32_MAX, m_TotalLength));
    const int64_t length = (m_TotalLength + m_ThreadCount - 1) / m_ThreadCount;
    for (int i = 0; i < m_ThreadCount; ++i) {
        std::string path = CAsyncMergeFile::GetFileChipPath(m_Path, m_VersionInfo.HighVersion, i);
        int64_t start = i * length, end = std::min(start + length, m_TotalLength) - 1;
        if (start <= end) {
            StartThread({search.Url, path, 0, i, start, end, m_TotalLength});
        } else {
            // There are fewer bytes than threads.
            engine::File::WriteBytes(path, {});
            ++m_ThreadIndex;
            m_Progress[size_t(i)] = 1;
        }
    }
}

static std::string KeyOf(const DownloadInfo& piece) {
    return piece.Url + std::to_string(piece.Index);
}

void CDownloadManager::StartThread(const DownloadInfo& piece) {
    m_DownloadThreads[KeyOf(piece)] = CDownloadThread::Download(piece, m_Timeout, {this, &CDownloadManager::OnDownFile},
                                                                {this, &CDownloadManager::OnProgress});
}

void CDownloadManager::OnDownFile(const DownloadInfo& info) {
    if (info.Status == 1) {
        if (++m_ThreadIndex == m_ThreadCount) Merge();
        return;
    }
    auto thread = m_DownloadThreads.find(KeyOf(info));
    if (thread != m_DownloadThreads.end() && thread->second)
        thread->second->DownLoad();
    else
        StartThread(info);
}

void CDownloadManager::OnProgress(int index, float value) {
    m_Progress[size_t(index)] = value;
    EventDispatcher::TriggerEvent(Events::AssetLoadEvent::Download, GetProgressValue(), m_TotalLength);
}

float CDownloadManager::GetProgressValue() const {
    return std::accumulate(m_Progress.begin(), m_Progress.end(), 0.0f) / float(m_ThreadCount);
}

void CDownloadManager::Merge() {
    EventDispatcher::TriggerEvent(Events::AssetLoadEvent::MergeFile, 0.1f);
    std::string archive = GetCompressionFilePath(m_VersionInfo.HighVersion);
    auto unpack = [archive, output = AssetPath::PersistentDataPath(), callback = m_Callback](bool) {
        CAsyncZip::Decompress(archive, output, callback);
    };
    CAsyncMergeFile::MergeFileChip(archive, m_Path, m_VersionInfo.HighVersion, m_ThreadCount, unpack);
}

std::string CDownloadManager::GetCompressionFilePath(int highVersion) {
    return AssetPath::DownAssetsPath() + "/" + std::to_string(highVersion) + AssetPath::CompressionFormat;
}

std::string CDownloadManager::GetRedirectUrl(const std::string& url, HttpClient client) {
    constexpr int MostRedirects = 10;
    std::string result = url;
    try {
        for (int redirects = 0; !result.empty(); ++redirects) {
            engine::HttpResponse response = client.Get(result);
            Logger::LogStep(fmt::format("GetRedirectUrl -> response code : {} {}", engine::EnumName(response.Status()),
                                        int(response.Status())));
            std::string location = response.Location();
            if (location.empty()) break;
            if (redirects == MostRedirects) {
                throw engine::HttpError(engine::HttpFailure::Other,
                                        fmt::format("expected at most {} redirects, found more", MostRedirects));
            }
            result = location;
            Logger::LogStep("重定向成功 URL:" + result);
        }
    } catch (const engine::HttpError& error) {
        Logger::LogError(std::string("下载地址重定向失败: ") + error.what());
    }
    return result;
}

int64_t CDownloadManager::GetDownLoadFileSize(const std::string& url, HttpClient client) {
    return client.GetLength(url);
}
