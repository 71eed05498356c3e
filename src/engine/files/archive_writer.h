// Writes a zip archive, entry after entry.
#pragma once

#include <cstdint>
#include <span>
#include <string>

#include "engine/files/file_stream.h"

namespace engine {

class ArchiveWriter {
 public:
    // Levels are 0 (not packed) to 9 (smallest). The folder must exist.
    ArchiveWriter(const std::string& path, int level);
    // An archive that was not closed is incomplete and is deleted.
    ~ArchiveWriter();
    ArchiveWriter(const ArchiveWriter&) = delete;
    ArchiveWriter& operator=(const ArchiveWriter&) = delete;

    // Entries carry the time of their writing. Without it the same content gives the same bytes.
    bool Dated = true;

    // The following writes go to this entry. Names may repeat; a folder's name ends in "/".
    void BeginEntry(const std::string& name);
    void Write(std::span<const uint8_t> bytes);
    void Close();

 private:
    void Check(int result) const;

    std::string m_Path;
    int m_Level;
    void* m_File;
};

}  // namespace engine
