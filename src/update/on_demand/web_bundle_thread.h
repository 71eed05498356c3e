#pragma once

#include <chrono>
#include <cstdint>
#include <memory>
#include <string>

#include "core/scheduler.h"
#include "engine/base/callback.h"

// The transfer of one on-demand bundle, on a thread of its own. It goes on where the partial file ends.
class CWebBundleThread : public engine::Referable {
 public:
    using Milliseconds = std::chrono::milliseconds;
    using Callback = engine::Callback<const std::string&, bool>;             // hash, whether the file is complete
    using ProgressCallback = engine::Callback<const std::string&, int64_t>;  // hash, bytes in the file

    // Nothing is called any more once it is stopped. Any of these may drop the transfer.
    CWebBundleThread(const std::string& hash, const std::string& url, const std::string& path, int64_t length,
                     Milliseconds timeout, const Callback& callback, const ProgressCallback& progressCallback);
    ~CWebBundleThread() { Stop(); }

    void Start();
    void Stop();
    // Puts off the first request.
    void Sleep(Milliseconds delay) { m_SleepMilliseconds = delay; }

    const std::string& Hash() const { return m_Hash; }
    // True until the download ends or is stopped.
    bool IsLoading() const { return m_IsLoading; }

 private:
    // What the thread needs, and what it tells.
    struct Transfer;
    static void Download(Transfer& transfer);
    static void Receive(Transfer& transfer);
    void StartThread();
    void Update();

    const std::string m_Hash;
    Milliseconds m_SleepMilliseconds{};
    Callback m_Callback;
    ProgressCallback m_ProgressCallback;
    std::shared_ptr<Transfer> m_Transfer;
    int64_t m_LastDownloadBytes = 0;
    bool m_IsLoading = false;
    Scheduler::Proxy m_Tasks;
};
