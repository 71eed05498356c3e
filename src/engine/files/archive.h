// Zip archives: bundles, patches and the application package.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/files/file_stream.h"

namespace engine {

struct ArchiveEntry {
    std::string Name;
    bool IsFolder = false;
    int64_t Length = 0;
    int64_t CompressedLength = 0;
    // Where the archive's directory lists the entry.
    uint64_t Position = 0, Index = 0;

    // Whether the name would lead out of the folder that the archive is unpacked into.
    bool LeadsOut() const;
};

// The data of one entry, unpacked block by block.
class ArchiveStream {
 public:
    ArchiveStream(ArchiveStream&&) noexcept;
    ~ArchiveStream();

    // How many bytes were read: 0 at the end. Damage shows by then at the latest.
    size_t Read(std::span<uint8_t> block);

 private:
    friend class Archive;
    struct State;
    explicit ArchiveStream(std::unique_ptr<State> state);

    std::unique_ptr<State> m_State;
};

// An archive open for reading, by several threads if need be. Copies share it.
class Archive {
 public:
    // The path may lead into another archive. Protected archives can't be read, so a password is an error.
    explicit Archive(const std::string& path, std::string_view password = {});
    // The name is for the error texts.
    Archive(std::vector<uint8_t> bytes, const std::string& name);

    // In the archive's order; a name may come more than once.
    const std::vector<ArchiveEntry>& Entries() const;
    // The first of exactly that name, or null.
    const ArchiveEntry* Find(std::string_view name) const;

    ArchiveStream Open(const ArchiveEntry& entry) const;
    std::vector<uint8_t> Read(const ArchiveEntry& entry) const;

 private:
    friend class ArchiveStream;
    struct State;

    std::shared_ptr<const State> m_State;
};

// The two halves of a path like "/app/package.zip!assets/manifest".
struct PackagePath {
    Archive Package;
    std::string Name;

    // Nothing when the path leads into no archive.
    static std::optional<PackagePath> Parse(const std::string& path);
};

}  // namespace engine
