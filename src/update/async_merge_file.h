#pragma once

#include <cstdint>
#include <vector>

#include "update/async_step.h"

namespace engine {
class FileStream;
}

// Joins the pieces of a patch that were downloaded side by side into its archive.
class CAsyncMergeFile final : public AsyncStep {
 public:
    CAsyncMergeFile() : AsyncStep("资源片段合并时暂停!") {}

    // The pieces lie in the folder under the patch's version. They are only merged when all are there: else they are
    // what is left of a merge that was complete. The callback gets true in any case.
    static void MergeFileChip(const std::string& filePath, const std::string& fileChipPath, int64_t highVersion,
                              int threadCount, const engine::Callback<bool>& callback);

    static std::string GetFileChipPath(const std::string& fileChipPath, int64_t highVersion, int index);
    // The length of the pieces that are there.
    static int64_t GetTotalLength(const std::string& fileChipPath, int64_t highVersion, int threadCount);

 private:
    struct Files {
        std::string Archive, Folder;
        std::vector<std::string> Pieces;
    };
    static void MergeFile(const Files& files, const Flags& flags);
    static void Append(engine::FileStream& archive, const std::string& piece, const Flags& flags);
    void DeleteInput() override;

    Files m_Files;
};
