// The settings that the whole client and the scripts share.
//
// What a class of the game would keep in a changing static variable is a member of the one object that the run has of
// it, so that every run starts afresh: C++ writes Constants::Instance().SocketUrl, scripts write Constants.SocketUrl
// (Describe::OfTheRun in the folder's exposed.cpp).
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/enum_names.h"
#include "engine/base/ordered_map.h"
#include "engine/base/value.h"
#include "engine/objects/app.h"

struct CCTOSUseUpDataSkillDamage;
class ConfigFile;

// The region that the client was built for.
NAMED_ENUM(Regional, R_CN = 1, R_KR, R_TW);

// The settings of the run: from the configuration files, the manifest, the server's configuration and the device.
// Those that nothing else mentions are there for the scripts.
class Constants {
 public:
    static Constants& Instance() { return engine::Single<Constants>(); }

    bool IsTestUser = false;
    // Whether resources are updated and loaded from bundles.
    bool IsUpdateAsset = true;
    // The three numbers of the version that players see.
    int RegionalId = 1;
    Regional GetRegional() const { return Regional(RegionalId); }
    int ProgramVersion = 1;
    int64_t BuildVersion = 1;
    int64_t GrowBuildVersion = 1;
    bool IsDebug = true;
    bool ABDownloadable = true;
    bool IsSwitchBackground = false;
    int BackgroundMaxNum = 0;
    // Whether the client works out the damage of bullets itself.
    bool IsClientCalcDamage = false;
    std::string SocketUrl;
    // The login server.
    std::string SocketAddress;
    int SocketPort = 0;
    // The addresses of the zone-list server, each with its port.
    std::vector<std::string> SocketIps;
    int WebBundleSpeed = 2;
    std::string MessageTitle;
    std::vector<std::string> MessageTexts;
    std::shared_ptr<::ConfigFile> ConfigFile;
    // Whether texts are shown in the edition's own language; else in the other one.
    bool IsOriginalLanguage = true;
    // Whether the screen is of a shape that some panels have templates for.
    bool IsS8Resolution = false;
    bool ISIos10Resolution = false;
    bool IsLGResolution = true;
    bool IsShowPingValue = false;
    std::string Platform = "android";
    std::string branch = "tw";
    std::string RegionSuffix = "_tw";
    bool IsExaminePkg = false;
    int twChannelId = 1;

    bool m_ShowVersion = false;
    bool ShowVersion() const { return m_ShowVersion; }
    // Tells the version label, also when nothing changes.
    void SetShowVersion(bool show);
};

// Values that the scripts share with each other, and a few that the client leaves for them.
class Const {
 public:
    static Const& Instance() { return engine::Single<Const>(); }

    bool UpdateMode = true;
    bool UsePbc = true, UsePbLua = true, UseCJson = true;
    bool BetaMode = false;
    bool DebugMode = true, InnerNetMode = true;
    float TimerInterval = 0.3f;
    std::shared_ptr<std::vector<std::string>> luaScripts;
    std::string UserId;
    std::string AppName = "kestrune";
    std::string AppPrefix = AppName + "_";
    std::string ResDirectory = "com.quennet.kestrune/";
    std::string WebUrl;
    engine::Value loadingLevel, loadingPanel;  // texts, nil at first
    int loadingAudio = 1001;
    int loadingState = 0;
    int zlsPort = 5585, ngsPort = 5595;
    // Reports of damage that bullets have yet to send, by the number of the skill's damage. Null until the first one.
    std::shared_ptr<engine::OrderedMap<int, std::shared_ptr<CCTOSUseUpDataSkillDamage>>> DicSkillDamage;
    engine::OrderedMap<std::string, std::string> configDic;
    std::vector<int> m_GoldIdList = {30001, 30002, 30003, 30004, 30005};
    using BattleModes = engine::OrderedMap<int16_t, int>;
    std::shared_ptr<BattleModes> m_BattleModeDic;
    // The zone list as text.
    std::string m_vZoneInfo, m_vZoneLineInfo;
    int m_vZoneInfoSize = 0, m_vZoneLineInfoSize = 0;
    std::string version_file = "version_android.txt";
    std::string server_version_url = "http://192.168.1.100/Kestrune/Android/";
    std::string server_version, uid, sid;
    int ClientState = 0;
    engine::Value playerData, list;  // whatever the scripts put there

    // A new map at every read.
    std::shared_ptr<BattleModes> BattleModeDic();
};

// Values that never change.
struct CConstDefine {
    static constexpr const char* GameManagerStr = "GameManager";
    static constexpr const char* ResourcePrefabStr = "Prefabs/";
    static constexpr const char* UIRoot2DName = "UIRoot(2D)";
    static constexpr float PackTime = 0.25f;
    static constexpr float AnimationFPS = 30;
    static constexpr int RoleCultivateMaxLevel = 11;
    static constexpr int WingHuanHuaMaxId = 0;
    static constexpr int RenderSortingOrder = 3;
    static constexpr int UIDragDistance = 4;
    static constexpr const char* SceneUIStoneObjStr = "SceneUINeedShow/Models";
    static constexpr const char* SceneUIBackgroundPath = "SceneUINeedShow/Background/UI_beijing02";
    static constexpr float BossHudShowDistance = 16;
    static constexpr float SummonStandDistance = 2;
    static constexpr float SummonMinDistance = 1.5f;
    static constexpr float SummonMaxDistance = 3;
    static constexpr float SummonBlinkDistance = 15;
    static constexpr int GamePFS = 30;
};
