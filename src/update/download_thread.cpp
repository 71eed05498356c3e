#include "update/download_thread.h"

#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/logger.h"
#include "engine/base/format.h"
#include "engine/files/file.h"
#include "engine/objects/scene_object.h"
#include "update/download_error.h"
#include "update/download_manager.h"
#include "update/worker_threads.h"

using engine::FileStream;
using engine::HttpError;
using engine::HttpResponse;
using engine::HttpStatus;

engine::Ref<CDownloadThread> CDownloadThread::Download(const DownloadInfo& piece, Milliseconds timeout,
                                                       const Callback& callback,
                                                       const ProgressCallback& progressCallback) {
    Logger::LogStep(fmt::format("Download Start : {}=>{}", piece.Index, piece.Url));
    auto thread = engine::SceneObject::Create("DownloadThread")->Add<CDownloadThread>();
    thread->m_Piece = piece;
    thread->m_Piece.Status = 0;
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
    Logger::LogStep("资源下载时暂停游戏!");
    EventDispatcher::TriggerEvent(Events::DownloadEvent::DownloadError, DE_DownloadError);
    engine::DestroyNow(&Host());
}

void CDownloadThread::OnDestroy() {
    m_Transfer->IsStop = true;
    m_Transfer->Client.Abort();
    Logger::LogStep(fmt::format("Download End : {}:{}=>{}", m_Piece.Index, m_Transfer->Status.load(), m_Piece.Url));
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

// Asks for the missing part of the piece.
static HttpResponse Request(const DownloadInfo& piece, int64_t have, std::chrono::milliseconds timeout,
                            engine::HttpClient& client) {
    std::string url = CDownloadManager::GetRedirectUrl(piece.Url, client);
    Logger::LogStep("m_Url : " + piece.Url);
    Logger::LogStep("url : " + url);
    int64_t first = piece.Start + have;
    HttpResponse response = client.GetRange(url, first, piece.End, timeout);
    // Servers that know no ranges send the whole, which will do if nothing less was asked for. In an archive of another
    // length the pieces would begin elsewhere.
    bool isRange = response.Status() == HttpStatus::PartialContent;
    int64_t whole = isRange ? response.WholeLength() : response.Length();
    bool isWanted = isRange || (first == 0 && piece.End + 1 == piece.Whole);
    if (isWanted && (whole == piece.Whole || whole == -1)) return response;
    throw HttpError(engine::HttpFailure::Other,
                    fmt::format("expected the bytes {} to {} of {}, found an answer {} of {}", first, piece.End,
                                piece.Whole, isRange ? "with a range" : "without one", whole));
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
        // A piece that is too long would make each later try fail.
        if (have > total) engine::File::Delete(piece.Path);
    } catch (const HttpError& error) {
        transfer.Status = -1;
        Logger::LogError(fmt::format("CDownloadThread : WebException Message -> {} {}  url : {}",
                                     engine::EnumName(error.Kind), int(error.Kind), piece.Url));
        if (error.Kind == engine::HttpFailure::Other) Logger::LogError(error.what());
    } catch (const std::exception& error) {
        transfer.Status = -1;
        Logger::LogError(fmt::format("CDownloadThread : 资源下载错误：{} 异常：{}", piece.Url, error.what()));
    }
    // A stopped transfer tells no error: a late one would stop the next try.
    if (!transfer.IsStop) EventDispatcher::TriggerEvent(Events::DownloadEvent::DownloadError, DE_DownloadError);
}
