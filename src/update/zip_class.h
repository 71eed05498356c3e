#pragma once

#include <map>
#include <string>

#include "engine/base/date_time.h"

// Packs files into zip archives. In all paths here a "//" stands between a folder and a name. What fails is thrown.
class CZipClass {
 public:
    // The level is 0 to 9. The archive's folder is made if it is missing; so is the suffix ".zip".
    static void ZipFile(const std::string& FileToZip, std::string ZipedFile, int CompressionLevel);
    // Every file below the folder, under its name alone: names may come more than once. Without a name the archive lies
    // beside the folder.
    static void ZipDir(const std::string& DirToZip, std::string ZipedFile, int CompressionLevel);

    // Every file below the folder with the time of its last change.
    using Files = std::map<std::string, engine::DateTime>;
    static Files GetAllFies(const std::string& dir);

 private:
    static void GetAllDirFiles(const std::string& dir, Files& files);
};

// Unpacks zip archives.
class CUnZipClass {
 public:
    // False without an archive; other failures are thrown. Without a name the folder is that of the archive, without
    // its suffix.
    static bool UnZip(const std::string& zipFilePath, std::string unZipDir);
};
