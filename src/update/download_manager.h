#pragma once

#include <chrono>
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/routines/routine.h"
#include "update/download_thread.h"
#include "update/version_manager.h"

// Brings one patch: downloads its archive in several pieces side by side, and has them merged and unpacked. Pieces of
// an earlier try are completed. Ends with its last reference; failures go over the event bus.
class CDownloadManager final : public engine::Referable {
 public:
    // The time-out is in milliseconds, for each answer and each block.
    CDownloadManager(const std::string& url, const VersionInfo& versionInfo, int threadCount, int timeout);
    ~CDownloadManager() { DownloadEnd(); }

    // The callback comes when the patch is unpacked.
    void DownloadFile(const engine::Callback<bool>& callback);
    void DownloadEnd();

    // The archive of the patch that leads to this version, on its way.
    static std::string GetCompressionFilePath(int highVersion);

    // The address at the end of at most 10 redirects; the last one reached when a redirect fails. Waits for the
    // answers, so only worker threads call it. Aborting the client ends the wait.
    static std::string GetRedirectUrl(const std::string& url, engine::HttpClient client = {});
    // The file's size in bytes; failures are thrown. Waits for the answer, so only worker threads call it.
    static int64_t GetDownLoadFileSize(const std::string& url, engine::HttpClient client = {});

 private:
    struct Search;
    static engine::Routine Await(engine::Ref<CDownloadManager> manager, std::shared_ptr<Search> search);
    void OnFound(const Search& search);
    void StartThread(const DownloadInfo& piece);
    void OnDownFile(const DownloadInfo& info);
    void OnProgress(int index, float value);
    float GetProgressValue() const;
    void Merge();

    const std::string m_Url;
    const std::string m_Path;
    const VersionInfo m_VersionInfo;
    const int m_ThreadCount;
    const std::chrono::milliseconds m_Timeout;
    int64_t m_TotalLength = 0;
    // How many pieces are complete, and how far each has come.
    int m_ThreadIndex = 0;
    std::vector<float> m_Progress;
    engine::Callback<bool> m_Callback;
    engine::HttpClient m_Client;
    // The threads by address and index.
    std::map<std::string, engine::Ref<CDownloadThread>> m_DownloadThreads;
};
