#pragma once

#include "update/async_step.h"

namespace engine {
class Archive;
class ArchiveStream;
}  // namespace engine

// Unpacks the archive of a patch over the resources.
class CAsyncZip final : public AsyncStep {
 public:
    CAsyncZip() : AsyncStep("解压资源时暂停游戏!") {}

    // The callback comes only after success. The manifest of the patch is there as "newmanifest" once all else is.
    static void Decompress(const std::string& inputPath, const std::string& outputPath,
                           const engine::Callback<bool>& callback);

 private:
    struct Paths {
        std::string Archive, Output, Downloads;
    };
    static bool UnzipFile(const Paths& paths, const Flags& flags);
    static void Unpack(const engine::Archive& archive, const Paths& paths, const Flags& flags);
    static bool CopyEntry(engine::ArchiveStream entry, const std::string& target, const Flags& flags);
    void DeleteInput() override;

    std::string m_InputPath;
};
