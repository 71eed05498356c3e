// Whole files and folders. Everything here works on any thread, and throws a FileError when it fails.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/date_time.h"
#include "engine/files/file_stream.h"

namespace engine {

// Reading, Exists and Length also take a path that leads into an archive: "/app/package.zip!assets/manifest".
struct File {
    static bool Exists(const std::string& path);
    static int64_t Length(const std::string& path);
    // In UTC.
    static DateTime LastWriteTime(const std::string& path);

    static std::vector<uint8_t> ReadBytes(const std::string& path);
    static std::string ReadText(const std::string& path);
    // Nothing when there is no such file.
    static std::optional<std::vector<uint8_t>> TryReadBytes(const std::string& path);
    static std::optional<std::string> TryReadText(const std::string& path);

    // Writing makes the folders that are missing.
    static void WriteBytes(const std::string& path, std::span<const uint8_t> bytes);
    static void WriteText(const std::string& path, std::string_view text, bool byteOrderMark = false);
    static void AppendBytes(const std::string& path, std::span<const uint8_t> bytes);
    static void AppendText(const std::string& path, std::string_view text);
    // Whatever ends the process meanwhile, the file holds either the old text or the new one.
    static void ReplaceText(const std::string& path, std::string_view text);

    // The renamed file takes the place of one that has the new name already.
    static void Rename(const std::string& from, const std::string& to);
    static void Copy(const std::string& from, const std::string& to, bool overwrite);
    // True when there was such a file.
    static bool Delete(const std::string& path);
};

struct Folder {
    struct Entry {
        std::string Name;
        bool IsFolder;
    };

    static bool Exists(const std::string& path);
    // With all missing parents.
    static void Create(const std::string& path);
    // Deletes the folder with all that is in it. True when there was one.
    static bool Delete(const std::string& path);
    // Sorted by name.
    static std::vector<Entry> List(const std::string& path);
    // Makes the folder if it is missing, and keeps it from others who ask for it, until this process ends. False when
    // somebody has it. What can't be kept, as on some network drives, is free for all. A folder in which this process
    // can't work is an error.
    static bool Claim(const std::string& path);
};

// Text as files hold it: without its byte-order mark, and with U+FFFD for what is not UTF-8.
std::string DecodeText(std::span<const uint8_t> bytes);

}  // namespace engine
