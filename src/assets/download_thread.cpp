#include "assets/download_thread.h"

#include "assets/download_error.h"
#include "assets/download_manager.h"
#include "assets/worker_threads.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/logger.h"
#include "engine/base/format.h"
#include "engine/files/file.h"
#include "engine/objects/scene_object.h"

using engine::FileStream;
using engine::HttpError;
using engine::HttpResponse;
using engine::HttpStatus;

engine::Ref<CDownloadThread> CDownloadThread::Download(const std::string& url, const std::string& path, int64_t start,
                                                       int64_t end, int index, Milliseconds timeout,
                                                       const Callback& callback,
                                                       const ProgressCallback& progressCallback) {
    Logger::LogError(fmt::format("Download Start : {}=>{}", index, url));
    auto thread = engine::SceneObject::Create("DownloadThread")->Add<CDownloadThread>();
    thread->m_Piece = {url, path, 0, index, start, end};
    thread->m_Timeout = timeout;
    thread->m_Callback = callback;
    thread->m_ProgressCallback = progressCallback;
    thread->DownLoad();
    return thread;
}

void CDownloadThread::DownLoad() {
    m_Transfer = std::make_shared<Transfer>();
    WorkerThreads::Start(m_Piece.Path, [piece = m_Piece, timeout = m_Timeout, transfer = m_Transfer] {
        StartDownLoad(piece, timeout, *transfer);
    });
}

void CDownloadThread::Close() {
    if (!m_IsEnd) engine::Destroy(&Host());
}

void CDownloadThread::OnPause(bool paused) {
    if (!paused) return;
    m_Transfer->IsPause = true;
    Logger::LogError("资源下载时暂停游戏!");
    EventDispatcher::TriggerEvent(Events::DownloadEvent::DownloadError, DE_DownloadError);
    engine::DestroyNow(&Host());
}

void CDownloadThread::OnDestroy() {
    m_Transfer->IsStop = true;
    m_Transfer->Client.Abort();
    Logger::LogError(fmt::format("Download End : {}:{}=>{}", m_Piece.Index, m_Transfer->Status.load(), m_Piece.Url));
}

engine::Routine CDownloadThread::Report() {
    m_ProgressCallback(m_Piece.Index, 0);
    for (bool ended = false; !ended;) {
        co_await engine::EndOfFrame();
        ended = m_Transfer->Status != 0;
        m_ProgressCallback(m_Piece.Index, m_Transfer->Progress);
    }
    co_await engine::EndOfFrame();
    m_IsEnd = true;
    engine::Destroy(&Host());
    m_Piece.Status = m_Transfer->Status;
    m_Callback(m_Piece);
}

// What is missing of the piece. Servers that know no ranges send the whole file, which will do if nothing else was
// asked for.
static HttpResponse Request(const DownloadInfo& piece, int64_t have, std::chrono::milliseconds timeout,
                            engine::HttpClient& client) {
    std::string url = CDownloadManager::GetRedirectUrl(piece.Url, client);
    Logger::LogError("m_Url : " + piece.Url);
    Logger::LogError("url : " + url);
    int64_t first = piece.Start + have;
    HttpResponse response = client.GetRange(url, first, piece.End, timeout);
    bool isWhole = first == 0 && response.Length() == piece.End + 1;
    if (response.Status() != HttpStatus::PartialContent && !isWhole) {
        throw HttpError(engine::HttpFailure::Other,
                        fmt::format("expected the bytes {} to {}, found an answer without a range", first, piece.End));
    }
    return response;
}

void CDownloadThread::StartDownLoad(const DownloadInfo& piece, Milliseconds timeout, Transfer& transfer) {
    try {
        FileStream file(piece.Path, FileStream::Mode::OpenOrCreate);
        const int64_t total = piece.End - piece.Start + 1;
        int64_t have = file.Length();
        std::string code = "null";
        if (have < total) {
            HttpResponse response = Request(piece, have, timeout, transfer.Client);
            code = engine::EnumName(response.Status());
            uint8_t block[64 << 10];
            // More than the piece is an error, and no reason to fill the disk.
            while (!transfer.IsStop && have <= total) {
                size_t count = response.Read(block);
                if (count == 0) break;
                file.Write(std::span(block, count));
                have += int64_t(count);
                transfer.Progress = float(have) / float(total);
            }
        }
        file.Close();
        if (have == total) {
            transfer.Progress = 1;
            transfer.Status = 1;
            return;
        }
        Logger::LogError(fmt::format("CDownloadThread : 资源下载错误 ：{} CODE : {}", piece.Url, code));
        Logger::LogError(
            engine::Format("CDownloadThread : 资源下载错误 : IsStop->{0}, IsPause->{1}, fileLength->{2}, "
                           "downloadedSize->{3}",
                           transfer.IsStop.load(), transfer.IsPause.load(), have, total));
        // Else no later try could succeed either.
        if (have > total) engine::File::Delete(piece.Path);
    } catch (const HttpError& error) {
        transfer.Status = -1;
        Logger::LogError(fmt::format("CDownloadThread : WebException Message -> {} {}  url : {}",
                                     engine::EnumName(error.Kind), int(error.Kind), piece.Url));
    } catch (const std::exception& error) {
        transfer.Status = -1;
        Logger::LogError(fmt::format("CDownloadThread : 资源下载错误：{} 异常：{}", piece.Url, error.what()));
    }
    // Whoever stops a transfer knows; a late error would only stop the next try.
    if (!transfer.IsStop) EventDispatcher::TriggerEvent(Events::DownloadEvent::DownloadError, DE_DownloadError);
}
