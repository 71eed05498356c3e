#include "engine/files/file_stream.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <system_error>

namespace engine {

namespace {

// Repeats a call that a signal has interrupted.
template <typename Call>
auto Uninterrupted(Call call) {
    auto result = call();
    while (result == -1 && errno == EINTR) result = call();
    return result;
}

int Open(const std::string& path, FileStream::Mode mode) {
    int flags = O_CLOEXEC;
    switch (mode) {
        case FileStream::Mode::Read:
            flags |= O_RDONLY;
            break;
        case FileStream::Mode::Create:
            flags |= O_RDWR | O_CREAT | O_TRUNC;
            break;
        case FileStream::Mode::OpenOrCreate:
            flags |= O_RDWR | O_CREAT;
            break;
        case FileStream::Mode::Append:
            flags |= O_RDWR | O_CREAT | O_APPEND;
            break;
    }
    return Uninterrupted([&] { return open(path.c_str(), flags, 0666); });
}

}  // namespace

FileStream::FileStream(const std::string& path, Mode mode) : FileStream(path, Open(path, mode)) {
    if (m_Handle == -1) Fail();
    if (mode == Mode::OpenOrCreate) Seek(Length());
}

std::optional<FileStream> FileStream::TryOpen(const std::string& path) {
    FileStream stream(path, Open(path, Mode::Read));
    if (stream.m_Handle != -1) return stream;
    if (errno == ENOENT || errno == ENOTDIR) return std::nullopt;
    stream.Fail();
}

FileStream::FileStream(FileStream&& other) noexcept
    : m_Path(std::move(other.m_Path)), m_Handle(std::exchange(other.m_Handle, -1)) {}

FileStream& FileStream::operator=(FileStream&& other) noexcept {
    std::swap(m_Path, other.m_Path);
    std::swap(m_Handle, other.m_Handle);
    return *this;
}

FileStream::~FileStream() {
    if (m_Handle != -1) close(m_Handle);
}

size_t FileStream::Read(std::span<uint8_t> block) {
    auto count = Uninterrupted([&] { return read(m_Handle, block.data(), block.size()); });
    if (count == -1) Fail();
    return count;
}

size_t FileStream::ReadAt(int64_t position, std::span<uint8_t> block) const {
    auto count = Uninterrupted([&] { return pread(m_Handle, block.data(), block.size(), position); });
    if (count == -1) Fail();
    return count;
}

void FileStream::Write(std::span<const uint8_t> bytes) {
    while (!bytes.empty()) {
        auto count = Uninterrupted([&] { return write(m_Handle, bytes.data(), bytes.size()); });
        if (count == -1) Fail();
        bytes = bytes.subspan(count);
    }
}

void FileStream::Write(std::string_view text) {
    Write({reinterpret_cast<const uint8_t*>(text.data()), text.size()});
}

int64_t FileStream::Length() const {
    struct stat status;
    if (fstat(m_Handle, &status) == -1) Fail();
    return status.st_size;
}

int64_t FileStream::Position() const {
    auto position = lseek(m_Handle, 0, SEEK_CUR);
    if (position == -1) Fail();
    return position;
}

void FileStream::Seek(int64_t position) {
    if (lseek(m_Handle, position, SEEK_SET) == -1) Fail();
}

void FileStream::Sync() {
    if (fsync(m_Handle) == -1) Fail();
}

void FileStream::Close() {
    if (m_Handle != -1 && close(std::exchange(m_Handle, -1)) == -1) Fail();
}

void FileStream::Fail() const {
    throw FileError(m_Path, std::generic_category().message(errno));
}

}  // namespace engine
