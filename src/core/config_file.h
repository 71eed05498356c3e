#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/ordered_map.h"

// What the update screen has to say.
enum LoadErrorType {
    LET_None,
    LET_ZlsError,
    LET_VersionError,
    LET_ZoneError,
    LET_MustDownload,
    LET_SelectDownload,
    LET_Download4GNet,
    LET_DownloadNetError,
    LET_DownloadPathError,
    LET_DownloadError,
    LET_DownloadWriteError,
    LET_AssetInitError1,
    LET_AssetInitError2,
};

// What the update screen is busy with.
enum LoadTipType { LTT_Detection = 1, LTT_Download, LTT_UnZip, LTT_Load };

// A message box of the update screen.
struct MessageTextInfo {
    int Type = 0;
    std::string Title;
    // "{0}" stands for the size of the download.
    std::string Content;
    // 1 has a left and a right button, 2 a right one only.
    int ButtonType = 0;
    std::string LeftButton, RightButton;
};

struct LoadTipInfo {
    int Type = 0;
    std::string Content;
};

// The configuration that the application is shipped with: lines of a key, a full-width colon and a value.
class ConfigFile {
 public:
    static constexpr const char* ConfigFileName = "Config.bytes";

    // Shown as the first number of the version.
    int Regional = 0;
    int ProgramVersion = 0;
    // Debug mode, until the server's configuration is known.
    bool IsDebug = false;
    // The log level in debug mode.
    int LogType = 0;
    // Whether the update screen changes its pictures, and how many it has.
    bool IsSwitchBackground = false;
    int BackgroundMaxNum = 0;
    std::string SocketUrl;
    // The addresses of the zone-list server, each with its port.
    std::vector<std::string> SocketIps;
    // Testers can ask for this address instead of SocketUrl.
    std::string TestSocketUrl;
    // Filled while reading; then the maps take over.
    std::vector<MessageTextInfo> MessageTextInfoList;
    std::vector<LoadTipInfo> LoadTipInfoList;
    engine::OrderedMap<LoadErrorType, MessageTextInfo> MessageTextInfoDic;
    engine::OrderedMap<LoadTipType, std::string> LoadTipInfoDic;

    // Null when the text is cut short. Throws for a value that is none, for a field without its record, and for two
    // records of one type.
    static std::shared_ptr<ConfigFile> ParseOrNull(std::string_view text);
    // From the package's folder; null when the file is missing or cut short.
    static std::shared_ptr<ConfigFile> LoadConfig();
    void RefreshFileLists();
    void SaveToFile(const std::string& folder) const;
    void SaveToTextWriter(const std::string& path) const;
    // Despite its name, whether the two differ. Without a first one they do, with only the first they don't.
    static bool IsCounterpart(const ConfigFile* a, const ConfigFile* b);
};
