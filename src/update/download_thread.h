#pragma once

#include <atomic>
#include <chrono>
#include <cstdint>
#include <memory>
#include <string>

#include "engine/base/callback.h"
#include "engine/network/http.h"
#include "engine/objects/component.h"

// What became of one piece of an archive.
struct DownloadInfo {
    std::string Url, Path;
    // 1: it is complete; -1: the server or the disk failed.
    int Status;
    int Index;
    // The first and the last byte, and how many the whole archive has.
    int64_t Start, End, Whole;
};

// Downloads one piece of an archive on a thread of its own, into its own file. What the file holds already is not
// fetched again.
class CDownloadThread final : public engine::Component {
 public:
    using Milliseconds = std::chrono::milliseconds;
    using Callback = engine::Callback<const DownloadInfo&>;
    using ProgressCallback = engine::Callback<int, float>;  // index, 0 to 1

    // The callback comes once, when the piece is complete or has failed; not when the transfer ended too early.
    static engine::Ref<CDownloadThread> Download(const DownloadInfo& piece, Milliseconds timeout,
                                                 const Callback& callback, const ProgressCallback& progressCallback);
    void DownLoad();
    void Close();

    void Start() override { StartRoutine(Report()); }
    void OnPause(bool paused) override;
    void OnDestroy() override;

 private:
    // What thread and component share, anew for each transfer.
    struct Transfer {
        engine::HttpClient Client;
        std::atomic<bool> IsStop = false, IsPause = false;
        std::atomic<float> Progress = 0;
        std::atomic<int> Status = 0;
    };
    static void StartDownLoad(const DownloadInfo& piece, Milliseconds timeout, Transfer& transfer);
    engine::Routine Report();

    DownloadInfo m_Piece{};
    Milliseconds m_Timeout{};
    std::shared_ptr<Transfer> m_Transfer = std::make_shared<Transfer>();
    bool m_IsEnd = false;
    Callback m_Callback;
    ProgressCallback m_ProgressCallback;
};
