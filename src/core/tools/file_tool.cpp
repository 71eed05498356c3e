#include "core/tools/file_tool.h"

#include <filesystem>

#include "engine/files/file.h"

using engine::File;
using engine::Folder;

void FileTool::MakeDirs(const std::string& path, bool isFile) {
    std::string folder = isFile ? std::filesystem::path(path).parent_path().string() : path;
    if (!folder.empty()) Folder::Create(folder);
}

std::optional<std::vector<uint8_t>> FileTool::ReadBytes(const std::string& path) {
    return File::TryReadBytes(path);
}

std::optional<std::string> FileTool::ReadString(const std::string& path) {
    return File::TryReadText(path);
}

void FileTool::WriteBytes(const std::string& path, const std::vector<uint8_t>& bytes) {
    File::WriteBytes(path, bytes);
}

void FileTool::WriteString(const std::string& path, const std::string& text) {
    File::WriteText(path, text);
}

void FileTool::AppendString(const std::string& path, const std::string& text) {
    File::AppendText(path, text);
}

std::shared_ptr<engine::FileStream> FileTool::AppendString(const std::string& path) {
    MakeDirs(path, true);
    return std::make_shared<engine::FileStream>(path, engine::FileStream::Mode::Append);
}

void FileTool::CopyFile(const std::string& source, const std::string& destination, bool overwrite) {
    if (!File::Exists(source)) return;
    MakeDirs(destination, true);
    File::Copy(source, destination, overwrite);
}

void FileTool::DeleteFile(const std::string& path) {
    File::Delete(path);
}

void DirectoryTool::Clear(const std::string& path) {
    if (!Folder::Exists(path)) return;
    for (const Folder::Entry& entry : Folder::List(path)) {
        std::string child = path + "/" + entry.Name;
        if (entry.IsFolder)
            Folder::Delete(child);
        else
            File::Delete(child);
    }
}

void DirectoryTool::Copy(const std::string& source, const std::string& destination, bool overwrite) {
    if (!Folder::Exists(source)) return;
    // Listed first: the destination may lie inside the source.
    std::vector<Folder::Entry> entries = Folder::List(source);
    Folder::Create(destination);
    for (const Folder::Entry& entry : entries) {
        std::string from = source + "/" + entry.Name, to = destination + "/" + entry.Name;
        if (entry.IsFolder)
            Copy(from, to, overwrite);
        else
            FileTool::CopyFile(from, to, overwrite);
    }
}
