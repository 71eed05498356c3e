/*
 * Packs a single file or a whole folder tree into a zip archive, and unpacks archives into a
 * folder. The folder walk joins paths with "//", and packing names an entry by what stands behind
 * the last one, so that the tree is flattened. Unpacking takes the entries in order, checks each
 * name before it touches the disk, makes the entry's folder and copies the data block by block.
 */
#include "update/zip_class.h"

#include <filesystem>
#include <stdexcept>

#include "core/logger.h"
#include "engine/files/archive.h"
#include "engine/files/archive_writer.h"
#include "engine/files/file.h"

using engine::File;
using engine::FileStream;
using engine::Folder;

namespace {

constexpr const char* Separator = "//";

// The part of the path behind the last separator.
std::string NameOf(const std::string& path) {
    // Both slashes are skipped: "a//b.txt" gives "b.txt". Single slashes do not count, so
    // "a/b.txt" comes back whole.
    size_t separator = path.rfind(Separator);
    return separator == path.npos ? path : path.substr(separator + 2);
}

void AddSuffix(std::string& archive) {
    if (!archive.ends_with(".zip")) archive += ".zip";
}

// Blocks of 2048 bytes.
template <class Input, class Output>
void Copy(Input& input, Output& output) {
    // The last block is mostly not full, so only the bytes that were read are written. A count of
    // 0 ends the loop.
    uint8_t block[2048];
    while (size_t count = input.Read(block)) output.Write(std::span(block, count));
}

}  // namespace

void CZipClass::ZipFile(const std::string& FileToZip, std::string ZipedFile, int CompressionLevel) {
    if (!File::Exists(FileToZip)) throw std::runtime_error("文件：" + FileToZip + "没有找到！");
    if (ZipedFile.empty()) ZipedFile = std::filesystem::path(FileToZip).stem();
    AddSuffix(ZipedFile);
    size_t separator = ZipedFile.rfind(Separator);
    // Without a separator there is no folder to make, so the name is refused before anything is
    // written.
    if (separator == ZipedFile.npos) {
        throw std::invalid_argument("expected an archive as folder//name, found " + ZipedFile);
    }
    Folder::Create(ZipedFile.substr(0, separator));
    engine::ArchiveWriter archive(ZipedFile, CompressionLevel);
    archive.BeginEntry(NameOf(FileToZip));
    FileStream input(FileToZip, FileStream::Mode::Read);
    Copy(input, archive);
    archive.Close();
}

void CZipClass::ZipDir(const std::string& DirToZip, std::string ZipedFile, int CompressionLevel) {
    if (ZipedFile.empty()) ZipedFile = DirToZip + ".zip";
    AddSuffix(ZipedFile);
    // The files are listed before the archive is there, since it may lie in the folder.
    const Files files = GetAllFies(DirToZip);
    engine::ArchiveWriter archive(ZipedFile, CompressionLevel);
    for (const auto& [path, time] : files) {
        archive.BeginEntry(NameOf(path));
        // Unlike in ZipFile, each file is held in memory as a whole.
        archive.Write(File::ReadBytes(path));
    }
    archive.Close();
}

CZipClass::Files CZipClass::GetAllFies(const std::string& dir) {
    if (!Folder::Exists(dir)) {
        throw std::runtime_error("目录:" + std::filesystem::absolute(dir).string() + "没有找到!");
    }
    Files files;
    GetAllDirFiles(dir, files);
    return files;
}

void CZipClass::GetAllDirFiles(const std::string& dir, Files& files) {
    for (const Folder::Entry& entry : Folder::List(dir)) {
        // The whole path is the key, so that equal names in different folders stay apart in the
        // map.
        std::string path = dir + Separator + entry.Name;
        if (entry.IsFolder)
            GetAllDirFiles(path, files);
        else
            files[path] = File::LastWriteTime(path);
    }
}

bool CUnZipClass::UnZip(const std::string& zipFilePath, std::string unZipDir) {
    if (zipFilePath.empty()) {
        Logger::LogError("zipFilePath is null!!!");
        return false;
    }
    if (!File::Exists(zipFilePath)) {
        Logger::LogError("zipFilePath (" + zipFilePath + ") is not entity!!!");
        return false;
    }
    if (unZipDir.empty()) {
        std::string suffix = std::filesystem::path(zipFilePath).extension();
        // "res//a.zip" becomes "res//a", and the separator is added below.
        unZipDir = zipFilePath.substr(0, zipFilePath.size() - suffix.size());
    }
    if (!unZipDir.ends_with(Separator)) unZipDir += Separator;
    Folder::Create(unZipDir);
    Logger::LogStep("======================>" + std::to_string(File::Length(zipFilePath)));

    engine::Archive archive(zipFilePath);
    int64_t read = 0;
    int count = 0;
    for (const engine::ArchiveEntry& entry : archive.Entries()) {
        read += entry.CompressedLength;
        Logger::LogStep(fmt::format("Name: {}=>{}=>{}=>{}", read, ++count, entry.CompressedLength, entry.Length));
        // Thrown before anything is made for this entry; the entries before it stay unpacked.
        if (entry.LeadsOut()) throw engine::FileError(zipFilePath, entry.Name + " leads out of the folder");
        // Up to and including the last slash: "a/b/c.txt" gives "a/b/". Without a slash npos + 1
        // wraps to 0, which leaves the target folder itself.
        Folder::Create(unZipDir + entry.Name.substr(0, entry.Name.rfind('/') + 1));
        if (entry.IsFolder || entry.Name.empty()) continue;
        FileStream output(unZipDir + entry.Name, FileStream::Mode::Create);
        engine::ArchiveStream input = archive.Open(entry);
        Copy(input, output);
        output.Close();
    }
    return true;
}
