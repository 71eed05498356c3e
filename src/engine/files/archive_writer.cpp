#include "engine/files/archive_writer.h"

#include <minizip/zip.h>
#include <unistd.h>

#include <ctime>

namespace engine {

ArchiveWriter::ArchiveWriter(const std::string& path, int level) : m_Path(path), m_Level(level) {
    if (level < 0 || level > 9) throw FileError(path, fmt::format("the level must be 0 to 9, not {}", level));
    m_File = zipOpen64(path.c_str(), APPEND_STATUS_CREATE);
    if (!m_File) throw FileError(path, "the archive can't be created");
}

ArchiveWriter::~ArchiveWriter() {
    if (!m_File) return;
    zipClose(m_File, nullptr);
    unlink(m_Path.c_str());
}

void ArchiveWriter::BeginEntry(const std::string& name) {
    time_t now = time(nullptr);
    tm local;
    localtime_r(&now, &local);
    zip_fileinfo info{};
    info.tmz_date = {uInt(local.tm_sec),  uInt(local.tm_min), uInt(local.tm_hour),
                     uInt(local.tm_mday), uInt(local.tm_mon), uInt(local.tm_year + 1900)};
    if (!Dated) info.tmz_date = {0, 0, 0, 1, 0, 1980};
    constexpr uLong Utf8Names = 1 << 11;
    Check(zipOpenNewFileInZip4_64(m_File, name.c_str(), &info, nullptr, 0, nullptr, 0, nullptr,
                                  m_Level == 0 ? 0 : Z_DEFLATED, m_Level, 0, -MAX_WBITS, DEF_MEM_LEVEL,
                                  Z_DEFAULT_STRATEGY, nullptr, 0, 0, Utf8Names, 0));
}

void ArchiveWriter::Write(std::span<const uint8_t> bytes) {
    if (bytes.size() > INT32_MAX) throw FileError(m_Path, "a block of 2 GB or more is too large for the archive");
    Check(zipWriteInFileInZip(m_File, bytes.data(), bytes.size()));
}

void ArchiveWriter::Close() {
    int result = zipClose(std::exchange(m_File, nullptr), nullptr);
    if (result != ZIP_OK) unlink(m_Path.c_str());
    Check(result);
}

void ArchiveWriter::Check(int result) const {
    if (result != ZIP_OK) throw FileError(m_Path, fmt::format("the archive can't be written (error {})", result));
}

}  // namespace engine
