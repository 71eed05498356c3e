#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/files/file_stream.h"

// Whole files. Writing makes the folders that are missing. What fails throws.
struct FileTool {
    // The folder itself, or the one that the file is in.
    static void MakeDirs(const std::string& path, bool isFile);
    // Nothing when there is no such file.
    static std::optional<std::vector<uint8_t>> ReadBytes(const std::string& path);
    static std::optional<std::string> ReadString(const std::string& path);
    static void WriteBytes(const std::string& path, const std::vector<uint8_t>& bytes);
    static void WriteString(const std::string& path, const std::string& text);
    static void AppendString(const std::string& path, const std::string& text);
    // A stream that writes to the file's end.
    static std::shared_ptr<engine::FileStream> AppendString(const std::string& path);
    // Without a source nothing happens.
    static void CopyFile(const std::string& source, const std::string& destination, bool overwrite);
    static void DeleteFile(const std::string& path);
};

struct DirectoryTool {
    // Leaves the folder itself.
    static void Clear(const std::string& path);
    // Copies the folder with all that is in it. Without a source nothing happens.
    static void Copy(const std::string& source, const std::string& destination, bool overwrite = false);
};
