// Files read and written piece by piece.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>

namespace engine {

// What every file and archive operation throws.
class FileError : public std::runtime_error {
 public:
    FileError(const std::string& path, const std::string& reason)
        : std::runtime_error(path + ": " + reason), Path(path), Reason(reason) {}

    std::string Path, Reason;
};

class FileStream {
 public:
    enum class Mode {
        Read,
        Create,        // empties a file that is there
        OpenOrCreate,  // keeps the content and goes to its end
        Append,        // every write goes to the end, also between other writers
    };

    // The folder must exist.
    FileStream(const std::string& path, Mode mode);
    // For reading; nothing when there is no such file.
    static std::optional<FileStream> TryOpen(const std::string& path);
    FileStream(FileStream&& other) noexcept;
    FileStream& operator=(FileStream&& other) noexcept;
    ~FileStream();

    // How many bytes were read: 0 at the end.
    size_t Read(std::span<uint8_t> block);
    // Leaves the position alone, so several threads may read at the same time.
    size_t ReadAt(int64_t position, std::span<uint8_t> block) const;
    void Write(std::span<const uint8_t> bytes);
    void Write(std::string_view text);

    int64_t Length() const;
    int64_t Position() const;
    // Also past the end: what is written there leaves a gap that reads as zeros.
    void Seek(int64_t position);

    // Waits until the disk has everything.
    void Sync();
    // Reports what the file system could not write; the destructor can't.
    void Close();

 private:
    FileStream(const std::string& path, int handle) : m_Path(path), m_Handle(handle) {}
    [[noreturn]] void Fail() const;

    std::string m_Path;
    int m_Handle = -1;
};

}  // namespace engine
