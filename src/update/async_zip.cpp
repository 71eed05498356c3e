#include "update/async_zip.h"

#include <filesystem>

#include "assets/asset_path.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/logger.h"
#include "engine/files/archive.h"
#include "engine/files/file.h"
#include "update/worker_threads.h"

using engine::ArchiveEntry;
using engine::File;
using engine::FileError;

// Every start reads the manifest into the memory.
static constexpr int64_t LongestManifest = 64 << 20;

void CAsyncZip::Decompress(const std::string& inputPath, const std::string& outputPath,
                           const engine::Callback<bool>& callback) {
    auto step = engine::SceneObject::Create("AsyncDecompress")->Add<CAsyncZip>();
    step->m_Callback = callback;
    step->m_InputPath = inputPath;
    Paths paths{inputPath, outputPath, AssetPath::DownAssetsPath()};
    WorkerThreads::Start(inputPath, [paths, flags = step->m_Flags] { flags->IsDone = UnzipFile(paths, *flags); });
}

bool CAsyncZip::UnzipFile(const Paths& paths, const Flags& flags) {
    try {
        if (paths.Archive.empty() || paths.Output.empty()) {
            throw FileError(paths.Archive, "expected an archive and a folder to unpack it into, found an empty path");
        }
        Unpack(engine::Archive(paths.Archive), paths, flags);
    } catch (const std::exception& error) {
        // Errors carry no stack trace, which would stand at the end.
        Logger::LogError(fmt::format("UnZip is Error:{}/n", error.what()));
        Fail(paths.Downloads);
        return false;
    }
    Logger::LogStep("UnZip id Finish!!!!!!");
    return true;
}

void CAsyncZip::Unpack(const engine::Archive& archive, const Paths& paths, const Flags& flags) {
    // A file is replaced as a whole, so that a stop or a full disk never leaves half a one.
    const std::string draft = paths.Archive + ".entry", manifestDraft = paths.Archive + ".manifest";
    const float length = float(File::Length(paths.Archive));
    engine::Folder::Create(paths.Output);
    int64_t read = 0;
    bool hasManifest = false;
    for (const ArchiveEntry& entry : archive.Entries()) {
        if (flags.IsStop) return;
        read += entry.CompressedLength;
        EventDispatcher::TriggerEvent(Events::AssetLoadEvent::UnZip, float(read) / length);
        if (entry.Name.empty()) continue;
        if (entry.LeadsOut()) throw FileError(paths.Archive, "the entry " + entry.Name + " leads out of the folder");
        const auto place = std::filesystem::path(entry.Name).lexically_normal();
        const bool isManifest = place == "manifest";
        if (!isManifest && (*place.begin() == "manifest" || *place.begin() == "newmanifest"))
            throw FileError(paths.Archive, "the entry " + entry.Name + " is in the way of the manifests");
        if (isManifest && entry.Length > LongestManifest)
            throw FileError(paths.Archive, fmt::format("expected a manifest of at most {} bytes, found {}",
                                                       LongestManifest, entry.Length));
        const std::string target = paths.Output + "/" + entry.Name;
        if (entry.IsFolder) {
            engine::Folder::Create(target);
            continue;
        }
        hasManifest |= isManifest;
        if (!CopyEntry(archive.Open(entry), isManifest ? manifestDraft : draft, flags)) return;
        if (!isManifest) File::Rename(draft, target);
    }
    if (hasManifest) File::Rename(manifestDraft, paths.Output + "/newmanifest");
}

// False when it was stopped.
bool CAsyncZip::CopyEntry(engine::ArchiveStream entry, const std::string& target, const Flags& flags) {
    engine::FileStream output(target, engine::FileStream::Mode::Create);
    uint8_t block[64 << 10];
    while (size_t count = entry.Read(block)) {
        if (flags.IsStop) return false;
        output.Write(std::span(block, count));
    }
    // Without this, a power cut could leave a manifest that names files which never reached the disk.
    output.Sync();
    output.Close();
    return true;
}

void CAsyncZip::DeleteInput() {
    File::Delete(m_InputPath);
}
