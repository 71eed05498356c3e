#include "engine/files/file.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>
#include <filesystem>

#include "engine/base/text.h"
#include "engine/files/archive.h"

namespace fs = std::filesystem;

namespace engine {

namespace {

std::span<const uint8_t> AsBytes(std::string_view text) {
    return {reinterpret_cast<const uint8_t*>(text.data()), text.size()};
}

// The C++ library's own errors become ours.
template <typename Call>
auto Guard(const std::string& path, Call call) {
    try {
        return call();
    } catch (const fs::filesystem_error& error) {
        throw FileError(path, error.code().message());
    }
}

void MakeFolderOf(const std::string& path) {
    auto folder = fs::path(path).parent_path();
    if (!folder.empty()) Folder::Create(folder);
}

FileStream OpenWithFolders(const std::string& path, FileStream::Mode mode) {
    MakeFolderOf(path);
    return FileStream(path, mode);
}

void WriteAndClose(FileStream stream, std::span<const uint8_t> bytes) {
    stream.Write(bytes);
    stream.Close();
}

const ArchiveEntry* FindFile(const PackagePath& path) {
    const ArchiveEntry* entry = path.Package.Find(path.Name);
    return entry && !entry->IsFolder ? entry : nullptr;
}

}  // namespace

bool File::Exists(const std::string& path) {
    std::error_code error;
    fs::file_status status = fs::status(path, error);
    if (fs::exists(status)) return !fs::is_directory(status);
    auto inner = PackagePath::Parse(path);
    return inner && FindFile(*inner);
}

int64_t File::Length(const std::string& path) {
    if (auto inner = PackagePath::Parse(path)) {
        if (const ArchiveEntry* entry = FindFile(*inner)) return entry->Length;
    }
    return Guard(path, [&] { return int64_t(fs::file_size(path)); });
}

DateTime File::LastWriteTime(const std::string& path) {
    auto time = Guard(path, [&] { return std::chrono::file_clock::to_sys(fs::last_write_time(path)); });
    using Ticks = std::chrono::duration<int64_t, std::ratio<1, TimeSpan::PerSecond>>;
    return DateTime::FromUnixSeconds(0) + TimeSpan{duration_cast<Ticks>(time.time_since_epoch()).count()};
}

std::optional<std::vector<uint8_t>> File::TryReadBytes(const std::string& path) {
    if (auto inner = PackagePath::Parse(path)) {
        const ArchiveEntry* entry = FindFile(*inner);
        return entry ? std::optional(inner->Package.Read(*entry)) : std::nullopt;
    }
    auto stream = FileStream::TryOpen(path);
    if (!stream) return std::nullopt;
    // One byte more than the length, so that the read that finds the end needs no more room.
    std::vector<uint8_t> bytes(stream->Length() + 1);
    size_t size = 0;
    while (size_t count = stream->Read(std::span(bytes).subspan(size))) {
        size += count;
        if (size == bytes.size()) bytes.resize(size * 2);
    }
    bytes.resize(size);
    return bytes;
}

std::optional<std::string> File::TryReadText(const std::string& path) {
    auto bytes = TryReadBytes(path);
    return bytes ? std::optional(DecodeText(*bytes)) : std::nullopt;
}

std::vector<uint8_t> File::ReadBytes(const std::string& path) {
    auto bytes = TryReadBytes(path);
    if (!bytes) throw FileError(path, "there is no such file");
    return std::move(*bytes);
}

std::string File::ReadText(const std::string& path) {
    return DecodeText(ReadBytes(path));
}

void File::WriteBytes(const std::string& path, std::span<const uint8_t> bytes) {
    WriteAndClose(OpenWithFolders(path, FileStream::Mode::Create), bytes);
}

void File::WriteText(const std::string& path, std::string_view text, bool byteOrderMark) {
    auto stream = OpenWithFolders(path, FileStream::Mode::Create);
    if (byteOrderMark) stream.Write("\xEF\xBB\xBF");
    WriteAndClose(std::move(stream), AsBytes(text));
}

void File::AppendBytes(const std::string& path, std::span<const uint8_t> bytes) {
    WriteAndClose(OpenWithFolders(path, FileStream::Mode::Append), bytes);
}

void File::AppendText(const std::string& path, std::string_view text) {
    AppendBytes(path, AsBytes(text));
}

void File::ReplaceText(const std::string& path, std::string_view text) {
    static std::mutex drafts;
    std::lock_guard lock(drafts);
    std::string draft = path + ".new";
    auto stream = OpenWithFolders(draft, FileStream::Mode::Create);
    stream.Write(text);
    stream.Sync();
    stream.Close();
    Rename(draft, path);
}

void File::Rename(const std::string& from, const std::string& to) {
    Guard(from + " to " + to, [&] { fs::rename(from, to); });
}

void File::Copy(const std::string& from, const std::string& to, bool overwrite) {
    auto options = overwrite ? fs::copy_options::overwrite_existing : fs::copy_options::none;
    MakeFolderOf(to);
    Guard(from + " to " + to, [&] { fs::copy_file(from, to, options); });
}

bool File::Delete(const std::string& path) {
    std::error_code error;
    bool isDeleted = fs::remove(path, error);
    // Below a file there is none.
    if (error && error != std::errc::not_a_directory) throw FileError(path, error.message());
    return isDeleted;
}

bool Folder::Exists(const std::string& path) {
    std::error_code error;
    return fs::is_directory(path, error);
}

void Folder::Create(const std::string& path) {
    Guard(path, [&] { fs::create_directories(path); });
}

bool Folder::Delete(const std::string& path) {
    return Guard(path, [&] { return fs::remove_all(path) > 0; });
}

std::vector<Folder::Entry> Folder::List(const std::string& path) {
    std::vector<Entry> entries;
    Guard(path, [&] {
        for (const auto& entry : fs::directory_iterator(path)) {
            entries.push_back({entry.path().filename(), entry.is_directory()});
        }
    });
    std::sort(entries.begin(), entries.end(), [](const Entry& a, const Entry& b) { return a.Name < b.Name; });
    return entries;
}

bool Folder::Claim(const std::string& path) {
    Create(path);
    int handle = open(path.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (handle == -1 || access(path.c_str(), W_OK | X_OK) == -1) throw FileError(path, std::strerror(errno));
    return flock(handle, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

std::string DecodeText(std::span<const uint8_t> bytes) {
    std::string_view text(reinterpret_cast<const char*>(bytes.data()), bytes.size());
    if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
    return ValidText(text);
}

}  // namespace engine
