/*
 * Joins the pieces of a download into one archive on a worker thread. MergeFileChip creates the
 * step and gives the thread a copy of the file names and a share in the flags, so the thread needs
 * nothing of the component itself. IsDone says that the thread is through, after a caught failure
 * or a stop as well.
 */
#include "update/async_merge_file.h"

#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/logger.h"
#include "engine/files/file.h"
#include "update/worker_threads.h"

using engine::File;
using engine::FileStream;

void CAsyncMergeFile::MergeFileChip(const std::string& filePath, const std::string& fileChipPath, int64_t highVersion,
                                    int threadCount, const engine::Callback<bool>& callback) {
    auto step = engine::SceneObject::Create("AsyncMergeFile")->Add<CAsyncMergeFile>();
    step->m_Callback = callback;
    step->m_Files = {filePath, fileChipPath, {}};
    for (int i = 0; i < threadCount; ++i) step->m_Files.Pieces.push_back(GetFileChipPath(fileChipPath, highVersion, i));
    WorkerThreads::Start(filePath, [files = step->m_Files, flags = step->m_Flags] {
        MergeFile(files, *flags);
        flags->IsDone = true;
    });
}

std::string CAsyncMergeFile::GetFileChipPath(const std::string& fileChipPath, int64_t highVersion, int index) {
    return fmt::format("{}/{}-{}", fileChipPath, highVersion, index);
}

int64_t CAsyncMergeFile::GetTotalLength(const std::string& fileChipPath, int64_t highVersion, int threadCount) {
    int64_t total = 0;
    for (int i = 0; i < threadCount; ++i) {
        std::string piece = GetFileChipPath(fileChipPath, highVersion, i);
        // A missing piece counts as 0: pieces of 10 and 5 bytes with a third one absent give 15.
        if (File::Exists(piece)) total += File::Length(piece);
    }
    return total;
}

void CAsyncMergeFile::MergeFile(const Files& files, const Flags& flags) {
    // Checked before the archive is opened for writing, so a missing piece leaves an existing
    // archive as it is.
    if (!std::ranges::all_of(files.Pieces, File::Exists)) return;
    try {
        FileStream archive(files.Archive, FileStream::Mode::Create);
        for (size_t i = 0; i < files.Pieces.size() && !flags.IsStop; ++i) {
            // Told before the copying: the last of four pieces announces 1.0 while it is still to
            // be written.
            EventDispatcher::TriggerEvent(Events::AssetLoadEvent::MergeFile, float(i + 1) / float(files.Pieces.size()));
            Append(archive, files.Pieces[i], flags);
        }
        archive.Close();
    } catch (const std::exception&) {
        Logger::LogError("下载资源片段合并失败！：");
        Fail(files.Folder);
    }
}

void CAsyncMergeFile::Append(FileStream& archive, const std::string& piece, const Flags& flags) {
    FileStream input(piece, FileStream::Mode::Read);
    // A stop reads as the end of the piece, so at most the block in hand, up to 65536 bytes, is
    // still written.
    uint8_t block[64 << 10];
    while (size_t count = flags.IsStop ? 0 : input.Read(block)) archive.Write(std::span(block, count));
}

void CAsyncMergeFile::DeleteInput() {
    for (const std::string& piece : m_Files.Pieces) File::Delete(piece);
}
