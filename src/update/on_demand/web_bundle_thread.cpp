#include "update/on_demand/web_bundle_thread.h"

#include <atomic>
#include <thread>

#include "core/constants.h"
#include "core/logger.h"
#include "engine/base/guard.h"
#include "engine/files/file.h"
#include "engine/network/http.h"
#include "update/download_manager.h"
#include "update/worker_threads.h"

using engine::FileStream;
using std::chrono::steady_clock;

// The limit in bytes per second.
static int64_t SpeedLimit() {
    int megabytes = Constants::Instance().WebBundleSpeed;
    return int64_t(megabytes > 0 ? megabytes : 2) << 20;
}

struct CWebBundleThread::Transfer {
    std::string Url, LocalPath;
    int64_t Length;
    Milliseconds Timeout;

    engine::HttpClient Client;
    // The answer did not say how long it is, so that only its end tells whether it was the bundle.
    bool IsDoubtful = false;
    std::atomic<bool> IsStop = false, IsEnd = false;
    std::atomic<int64_t> DownloadBytes = 0;
    std::atomic<int64_t> SpeedLimit = ::SpeedLimit();
};

CWebBundleThread::CWebBundleThread(const std::string& hash, const std::string& url, const std::string& path,
                                   int64_t length, Milliseconds timeout, const Callback& callback,
                                   const ProgressCallback& progressCallback)
    : m_Hash(hash),
      m_Callback(callback),
      m_ProgressCallback(progressCallback),
      m_Transfer(std::make_shared<Transfer>()) {
    m_Transfer->Url = url;
    m_Transfer->LocalPath = path;
    m_Transfer->Length = length;
    m_Transfer->Timeout = timeout;
}

void CWebBundleThread::Start() {
    if (std::exchange(m_IsLoading, true)) return;
    m_Tasks.Timeout({this, &CWebBundleThread::StartThread}, int(m_SleepMilliseconds.count()) + 110);
    m_Tasks.Interval({this, &CWebBundleThread::Update}, 100);
}

void CWebBundleThread::StartThread() {
    WorkerThreads::Start(m_Transfer->LocalPath, [transfer = m_Transfer] { Download(*transfer); });
}

void CWebBundleThread::Stop() {
    if (!std::exchange(m_IsLoading, false)) return;
    m_Tasks.Destroy();
    m_Transfer->IsStop = true;
    m_Transfer->Client.Abort();
}

void CWebBundleThread::Update() {
    m_Transfer->SpeedLimit = SpeedLimit();
    bool isEnd = m_Transfer->IsEnd;
    int64_t bytes = m_Transfer->DownloadBytes;
    engine::Ref<CWebBundleThread> self = this;
    std::string hash = m_Hash;
    if (std::exchange(m_LastDownloadBytes, bytes) != bytes) m_ProgressCallback(hash, bytes);
    if (!isEnd || !self || !m_IsLoading) return;
    m_IsLoading = false;
    m_Tasks.Destroy();
    m_Callback(hash, bytes == m_Transfer->Length);
}

void CWebBundleThread::Download(Transfer& transfer) {
    try {
        if (!transfer.IsStop) Receive(transfer);
    } catch (const std::exception& error) {
        if (!transfer.IsStop) Logger::LogError(fmt::format("资源下载错误：{} 异常：{}", transfer.Url, error.what()));
    }
    // A file like this would make each later attempt fail.
    int64_t have = transfer.DownloadBytes;
    if (have > transfer.Length || (have < transfer.Length && transfer.IsDoubtful)) {
        engine::Guarded([&] { engine::File::Delete(transfer.LocalPath); });
        transfer.DownloadBytes = 0;
    }
    transfer.IsEnd = true;
}

void CWebBundleThread::Receive(Transfer& transfer) {
    FileStream file(transfer.LocalPath, FileStream::Mode::OpenOrCreate);
    int64_t have = file.Length();
    transfer.DownloadBytes = have;
    if (have < transfer.Length) {
        std::string url = CDownloadManager::GetRedirectUrl(transfer.Url, transfer.Client);
        engine::HttpResponse response = transfer.Client.GetRange(url, have, transfer.Length, transfer.Timeout);
        bool isRange = response.Status() == engine::HttpStatus::PartialContent;
        int64_t whole = isRange ? response.WholeLength() : response.Length();
        // An error page, say. The next attempt would take it for the start of the bundle.
        if (whole != -1 && whole != transfer.Length)
            throw std::runtime_error(fmt::format("expected {} bytes, found an answer of {}", transfer.Length, whole));
        transfer.IsDoubtful = whole == -1 && !isRange;
        if (!isRange) {
            // The server sends the whole file.
            file = FileStream(transfer.LocalPath, FileStream::Mode::Create);
            transfer.DownloadBytes = have = 0;
        }
        const auto start = steady_clock::now();
        int64_t received = 0;
        uint8_t block[8192];
        // More than the bundle is an error, and no reason to fill the disk.
        while (have <= transfer.Length && !transfer.IsStop) {
            size_t count = response.Read(block);
            if (count == 0) break;
            file.Write(std::span(block, count));
            have += int64_t(count);
            received += int64_t(count);
            transfer.DownloadBytes = have;
            double seconds = std::chrono::duration<double>(steady_clock::now() - start).count();
            if (double(received) > double(transfer.SpeedLimit) * seconds)
                std::this_thread::sleep_for(Milliseconds(100));
        }
    }
    // Without this, a power cut could leave a bundle that counts as complete and is not.
    if (have == transfer.Length) file.Sync();
    file.Close();
    if (!transfer.IsStop && have != transfer.Length) Logger::LogError("资源下载错误 ：" + transfer.Url);
}
