#include "exposed.h"

#include <cmath>

#include "assets/asset_manager.h"
#include "assets/resource_manager.h"
#include "audio/music_manage.h"
#include "core/bit_util.h"
#include "core/bootstrap.h"
#include "core/close_object.h"
#include "core/config_file.h"
#include "core/constants.h"
#include "core/debug_panel.h"
#include "core/delay.h"
#include "core/dont_destroy_objs.h"
#include "core/draw_gizmo.h"
#include "core/event_dispatcher.h"
#include "core/file_tool.h"
#include "core/full_screen_option.h"
#include "core/game_manager.h"
#include "core/game_object_state.h"
#include "core/game_version.h"
#include "core/generators.h"
#include "core/gm_manager.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "core/performance_manager.h"
#include "core/player_setting_manager.h"
#include "core/pool_manage.h"
#include "core/splash_view.h"
#include "core/time_manager.h"
#include "core/timer.h"
#include "core/util.h"
#include "effects/particle_effect.h"
#include "engine/animation/simple_animation.h"
#include "engine/base/date_time.h"
#include "engine/base/integers.h"
#include "engine/members/describe.h"
#include "engine/particles/particle_system.h"
#include "engine/widgets/label.h"
#include "engine/widgets/slider.h"
#include "net/network_manager.h"
#include "net/notice_manager.h"
#include "sdk/sdk_interface.h"
#include "tables/records/alta_info.h"
#include "tables/records/role_date_info.h"
#include "tables/records/skill_date.h"
#include "tables/records/skill_main.h"
#include "tables/records/skill_name.h"
#include "tables/records/txt_info.h"
#include "ui/panel_manager.h"
#include "ui/widgets/ui_list_view.h"
#include "world/scene_manager.h"

using engine::Describe;
using engine::Ref;
using engine::SceneObject;
using engine::Takes;
using Text = const std::string&;

static void ExposeConstants() {
    Describe<Constants>("Constants")
        .OfTheRun<&Constants::IsTestUser>("IsTestUser")
        .OfTheRun<&Constants::IsUpdateAsset>("IsUpdateAsset")
        .OfTheRun<&Constants::RegionalId>("RegionalId")
        .OfTheRun<&Constants::ProgramVersion>("ProgramVersion")
        .OfTheRun<&Constants::BuildVersion>("BuildVersion")
        .OfTheRun<&Constants::GrowBuildVersion>("GrowBuildVersion")
        .OfTheRun<&Constants::IsDebug>("IsDebug")
        .OfTheRun<&Constants::ABDownloadable>("ABDownloadable")
        .OfTheRun<&Constants::IsSwitchBackground>("IsSwitchBackground")
        .OfTheRun<&Constants::BackgroundMaxNum>("BackgroundMaxNum")
        .OfTheRun<&Constants::IsClientCalcDamage>("IsClientCalcDamage")
        .OfTheRun<&Constants::SocketUrl>("SocketUrl")
        .OfTheRun<&Constants::SocketAddress>("SocketAddress")
        .OfTheRun<&Constants::SocketPort>("SocketPort")
        .OfTheRun<&Constants::SocketIps>("SocketIps")
        .OfTheRun<&Constants::WebBundleSpeed>("WebBundleSpeed")
        .OfTheRun<&Constants::MessageTitle>("MessageTitle")
        .OfTheRun<&Constants::MessageTexts>("MessageTexts")
        .OfTheRun<&Constants::ConfigFile>("ConfigFile")
        .OfTheRun<&Constants::IsOriginalLanguage>("IsOriginalLanguage")
        .OfTheRun<&Constants::IsS8Resolution>("IsS8Resolution")
        .OfTheRun<&Constants::ISIos10Resolution>("ISIos10Resolution")
        .OfTheRun<&Constants::IsLGResolution>("IsLGResolution")
        .OfTheRun<&Constants::IsShowPingValue>("IsShowPingValue")
        .OfTheRun<&Constants::Platform>("Platform")
        .OfTheRun<&Constants::branch>("branch")
        .OfTheRun<&Constants::RegionSuffix>("RegionSuffix")
        .OfTheRun<&Constants::IsExaminePkg>("IsExaminePkg")
        .OfTheRun<&Constants::twChannelId>("twChannelId")
        .OfTheRun<&Constants::m_ShowVersion>("m_ShowVersion")
        .Property<[] { return Constants::Instance().ShowVersion(); },
                  [](bool show) { Constants::Instance().SetShowVersion(show); }>("ShowVersion");
    Describe<ConfigFile>("ConfigFile")
        .Hidden()
        .Field<&ConfigFile::Regional>("Regional")
        .Field<&ConfigFile::ProgramVersion>("ProgramVersion")
        .Field<&ConfigFile::IsDebug>("IsDebug")
        .Field<&ConfigFile::LogType>("LogType")
        .Field<&ConfigFile::IsSwitchBackground>("IsSwitchBackground")
        .Field<&ConfigFile::BackgroundMaxNum>("BackgroundMaxNum")
        .Field<&ConfigFile::SocketUrl>("SocketUrl")
        .Field<&ConfigFile::SocketIps>("SocketIps")
        .Field<&ConfigFile::TestSocketUrl>("TestSocketUrl")
        .Field<&ConfigFile::MessageTextInfoList>("MessageTextInfoList")
        .Field<&ConfigFile::MessageTextInfoDic>("MessageTextInfoDic")
        .Field<&ConfigFile::LoadTipInfoList>("LoadTipInfoList")
        .Field<&ConfigFile::LoadTipInfoDic>("LoadTipInfoDic")
        .Method<&ConfigFile::RefreshFileLists>("RefreshFileLists")
        .Method<&ConfigFile::SaveToFile>("SaveToFile")
        .Method<&ConfigFile::SaveToTextWriter>("SaveToTextWriter");
    Describe<LoadTipInfo>("LoadTipInfo")
        .Hidden()
        .Field<&LoadTipInfo::Type>("Type")
        .Field<&LoadTipInfo::Content>("Content");
    Describe<MessageTextInfo>("MessageTextInfo")
        .Hidden()
        .Field<&MessageTextInfo::Type>("Type")
        .Field<&MessageTextInfo::Title>("Title")
        .Field<&MessageTextInfo::Content>("Content")
        .Field<&MessageTextInfo::ButtonType>("ButtonType")
        .Field<&MessageTextInfo::LeftButton>("LeftButton")
        .Field<&MessageTextInfo::RightButton>("RightButton");
}

static void ExposeConst() {
    Describe<Const>("Const")
        .OfTheRun<&Const::UpdateMode>("UpdateMode")
        .OfTheRun<&Const::UsePbc>("UsePbc")
        .OfTheRun<&Const::UsePbLua>("UsePbLua")
        .OfTheRun<&Const::UseCJson>("UseCJson")
        .OfTheRun<&Const::BetaMode>("BetaMode")
        .OfTheRun<&Const::DebugMode>("DebugMode")
        .OfTheRun<&Const::InnerNetMode>("InnerNetMode")
        .OfTheRun<&Const::TimerInterval>("TimerInterval")
        .OfTheRun<&Const::luaScripts>("luaScripts")
        .OfTheRun<&Const::UserId>("UserId")
        .OfTheRun<&Const::AppName>("AppName")
        .OfTheRun<&Const::AppPrefix>("AppPrefix")
        .OfTheRun<&Const::ResDirectory>("ResDirectory")
        .OfTheRun<&Const::WebUrl>("WebUrl")
        .OfTheRun<&Const::loadingLevel>("loadingLevel")
        .OfTheRun<&Const::loadingPanel>("loadingPanel")
        .OfTheRun<&Const::loadingAudio>("loadingAudio")
        .OfTheRun<&Const::loadingState>("loadingState")
        .OfTheRun<&Const::zlsPort>("zlsPort")
        .OfTheRun<&Const::ngsPort>("ngsPort")
        .OfTheRun<&Const::DicSkillDamage>("DicSkillDamage")
        .OfTheRun<&Const::configDic>("configDic")
        .OfTheRun<&Const::m_GoldIdList>("m_GoldIdList")
        .OfTheRun<&Const::m_BattleModeDic>("m_BattleModeDic")
        .OfTheRun<&Const::m_vZoneInfo>("m_vZoneInfo")
        .OfTheRun<&Const::m_vZoneLineInfo>("m_vZoneLineInfo")
        .OfTheRun<&Const::m_vZoneInfoSize>("m_vZoneInfoSize")
        .OfTheRun<&Const::m_vZoneLineInfoSize>("m_vZoneLineInfoSize")
        .OfTheRun<&Const::version_file>("version_file")
        .OfTheRun<&Const::server_version_url>("server_version_url")
        .OfTheRun<&Const::server_version>("server_version")
        .OfTheRun<&Const::uid>("uid")
        .OfTheRun<&Const::sid>("sid")
        .OfTheRun<&Const::ClientState>("ClientState")
        .OfTheRun<&Const::playerData>("playerData")
        .OfTheRun<&Const::list>("list")
        .Property<[] { return Const::Instance().BattleModeDic(); }>("BattleModeDic");
}

static void ExposeIoo() {
    Describe<Ioo>("Ioo")
        .OfTheRun<&Ioo::m_itemCount>("m_itemCount")
        .Method<&Ioo::SetManager>("SetManager")
        .Property<&Ioo::Manager>("Manager")
        .Property<&Ioo::GameManager>("GameManager")
        .Property<&Ioo::PanelManager>("PanelManager")
        .Property<&Ioo::ResourceManager>("ResourceManager")
        .Property<&Ioo::TimerManager>("TimerManager")
        .Property<&Ioo::MusicManager>("MusicManager")
        .Property<&Ioo::SceneManager>("SceneManager")
        .Property<&Ioo::NetworkManager>("NetworkManager")
        .Property<&Ioo::PerformanceManager>("PerformanceManager")
        .Property<&Ioo::AssetBundleManager, &Ioo::SetAssetBundleManager>("AssetBundleManager")
        .Method<&Ioo::DestroyAllManager>("DestroyAllManager");
}

static void ExposeLogger() {
    using Context = const Logger::Context&;
    Describe<Logger>("Logger")
        .Property<&Logger::logLevel, &Logger::SetLogLevel>("logLevel")
        .Property<&Logger::logEnabled, &Logger::SetLogEnabled>("logEnabled")
        .Property<&Logger::logFileName, &Logger::SetLogFileName>("logFileName")
        .Method<Takes<Text>(&Logger::Log)>("Log")
        .Method<Takes<Text>(&Logger::LogWarning)>("LogWarning")
        .Method<Takes<Text>(&Logger::LogError)>("LogError")
        // The flag means nothing.
        .Method<[](Text text, bool /*showInClient*/) { Logger::LogError(text); }>("LogError")
        .Method<Takes<Text, Context>(&Logger::Log)>("Log")
        .Method<Takes<Text, Context>(&Logger::LogWarning)>("LogWarning")
        .Method<Takes<Text, Context>(&Logger::LogError)>("LogError")
        .Method<&Logger::WriteLocalFile>("WriteLocalFile")
        .Method<&Logger::LogCallback>("LogCallback");
    using Table = const std::shared_ptr<engine::LuaTable>&;
    Describe<LuaEventDispatcher>("LuaEventDispatcher")
        .Method<&LuaEventDispatcher::AddEventListener>("AddEventListener")
        .Method<&LuaEventDispatcher::RemoveEventListener>("RemoveEventListener")
        .Method<Takes<Text>(&LuaEventDispatcher::TriggerEvent)>("TriggerEvent")
        .Method<Takes<Text, Table>(&LuaEventDispatcher::TriggerEvent)>("TriggerEvent")
        .Method<&LuaEventDispatcher::TriggerByteBufferEvent>("TriggerByteBufferEvent");
}

static void ExposeTimer() {
    Describe<Timer::TimerProc>("Timer.TimerProc")
        .Hidden()
        .Field<&Timer::TimerProc::duration>("duration")
        .Field<&Timer::TimerProc::time>("time")
        .Field<&Timer::TimerProc::loop>("loop")
        .Field<&Timer::TimerProc::beScale>("beScale")
        .Field<&Timer::TimerProc::Call>("Call")
        .Method<&Timer::TimerProc::SubTime>("SubTime");
    Describe<Timer>("Timer")
        .Base<engine::Component>()
        .Property<&Timer::Instance>("Instance")
        .Method<&Timer::AddTimer>("AddTimer", {false})
        .Method<&Timer::ResetTimer>("ResetTimer")
        // What is no timer does no harm.
        .Method<[](Timer& self, const engine::Value& proc) {
            if (auto timer = proc.GetRecord<Timer::TimerProc>()) self.StopTimer(timer);
        }>("StopTimer")
        .Method<&Timer::StopAllTimer>("StopAllTimer")
        .Method<&Timer::Yield>("Yield")
        .Method<&Timer::WaitEndOfFrame>("WaitEndOfFrame")
        .Method<&Timer::OnUpdate>("OnUpdate");
}

static void ExposeDates() {
    using engine::DateTime;
    using engine::TimeSpan;
    Describe<DateTime>("DateTime")
        .Hidden()
        .Property<&DateTime::Now>("Now")
        .Property<&DateTime::UtcNow>("UtcNow")
        .Property<&DateTime::Ticks>("Ticks")
        .Property<&DateTime::Year>("Year")
        .Property<&DateTime::Month>("Month")
        .Property<&DateTime::Day>("Day")
        .Property<&DateTime::Hour>("Hour")
        .Property<&DateTime::Minute>("Minute")
        .Property<&DateTime::Second>("Second")
        .Property<&DateTime::DayOfWeek>("DayOfWeek")
        .Method<[](const DateTime& self, Text pattern) { return self.ToText(pattern); }>("ToText",
                                                                                         {"yyyy-MM-dd HH:mm:ss"});
    Describe<TimeSpan>("TimeSpan")
        .Hidden()
        .Field<&TimeSpan::Ticks>("Ticks")
        .Property<&TimeSpan::TotalDays>("TotalDays")
        .Property<&TimeSpan::TotalHours>("TotalHours")
        .Property<&TimeSpan::TotalMinutes>("TotalMinutes")
        .Property<&TimeSpan::TotalSeconds>("TotalSeconds")
        .Property<&TimeSpan::Hours>("Hours")
        .Property<&TimeSpan::Minutes>("Minutes")
        .Property<&TimeSpan::Seconds>("Seconds");
}

static void ExposeTime() {
    using Info = CTimeBaseInfo;
    Describe<CTimeManager>("CTimeManager")
        .Base<engine::Component>()
        .Transient<&CTimeManager::m_OnPassMinute>("m_OnPassMinute")
        .Method<&CTimeManager::SetCurrentTime>("SetCurrentTime")
        .Method<&CTimeManager::GetCurrentTime>("GetCurrentTime")
        .Method<&CTimeManager::GetCurrentWeekDay>("GetCurrentWeekDay")
        .Method<&CTimeManager::GetCurrentSeconds>("GetCurrentSeconds")
        .Method<&CTimeManager::GetCurrentMilliSeconds>("GetCurrentMilliSeconds")
        .Method<&CTimeManager::GetTodayZeroTimestamp>("GetTodayZeroTimestamp")
        .Method<&CTimeManager::SetTime>("SetTime")
        .Method<&CTimeManager::GetTime>("GetTime")
        .Method<&CTimeManager::FormatTime>("FormatTime")
        .Method<&CTimeManager::GetCurrentClientTime>("GetCurrentClientTime")
        .Method<&CTimeManager::AddTimeTask>("AddTimeTask")
        .Method<&CTimeManager::RemoveTimeTask>("RemoveTimeTask")
        .Method<&CTimeManager::GetTimeTask>("GetTimeTask")
        .Method<&CTimeManager::OnRefreshTime>("OnRefreshTime")
        .Method<&CTimeManager::CallLuaFuncAfterTime>("CallLuaFuncAfterTime")
        .Method<&CTimeManager::ClearData>("ClearData");
    Describe<Info>("CTimeBaseInfo")
        .Constructor<>()
        .Field<&Info::EventName>("EventName")
        .Field<&Info::DateTimeOver>("DateTimeOver")
        .Field<&Info::ShowType>("ShowType")
        .Field<&Info::PanelMng>("PanelMng")
        .Field<&Info::PanelID>("PanelID")
        .Field<&Info::UpdateTime>("UpdateTime")
        .Field<&Info::UpdateTimeTwo>("UpdateTimeTwo")
        .Field<&Info::OverTime>("OverTime")
        .Field<&Info::HandleUpdateParameter>("HandleUpdateParameter")
        .Field<&Info::OverParameter>("OverParameter")
        .Method<&Info::SetOverTimeBySecond>("SetOverTimeBySecond")
        .Method<&Info::SetOverTimeByTicks>("SetOverTimeByTicks")
        .Method<&Info::SetUpdateEvent>("SetUpdateEvent")
        .Method<&Info::SetUpdateTwoEvent>("SetUpdateTwoEvent")
        .Method<&Info::SetOverEvent>("SetOverEvent")
        .Method<&Info::SetTimeText>("SetTimeText");
}

// Lua has one kind of number, so that the bounds themselves tell which form is meant.
static double RandomForScripts(double min, double max) {
    if (min != std::trunc(min) || max != std::trunc(max)) return Util::Random(float(min), float(max));
    return Util::Random(engine::ToInt32(min), engine::ToInt32(max));
}

static void ExposeUtil() {
    using Object = const Ref<SceneObject>&;
    using Transform = const Ref<engine::Transform>&;
    Describe<Util>("Util")
        .Method<&Util::Int>("Int")
        .Method<&Util::Long>("Long")
        .Method<&Util::Float>("Float")
        .Method<&RandomForScripts>("Random")
        .Method<&Util::Uid>("Uid")
        .Method<&Util::GetTime>("GetTime")
        .Method<&Util::GetIPStrFromUint>("GetIPStrFromUint")
        .Method<&Util::IsNumeric>("IsNumeric")
        .Method<&Util::IsNumber>("IsNumber")
        .Method<&Util::GetSplitStringByOne>("GetSplitStringByOne")
        .Method<&Util::GetSplitStringByTwo>("GetSplitStringByTwo")
        .Method<&Util::GetSplitStringByThead>("GetSplitStringByThead")
        .Method<&Util::GetStringWidth>("GetStringWidth")
        .Method<&Util::Log>("Log")
        .Method<&Util::LogWarning>("LogWarning")
        .Method<&Util::LogError>("LogError")
        .Method<&Util::LuaLog>("LuaLog")
        .Method<&Util::OpenLog>("OpenLog")
        .Method<&Util::OpenLogPanel>("OpenLogPanel")
        .Method<&Util::Encode>("Encode")
        .Method<&Util::Decode>("Decode")
        .Method<&Util::HashToMD5Hex>("HashToMD5Hex")
        .Method<&Util::md5>("md5")
        .Method<&Util::md5file>("md5file")
        .Method<&Util::Compress>("Compress")
        .Method<&Util::Decompress>("Decompress")
        .Method<&Util::CompressFile>("CompressFile")
        .Method<&Util::DecompressFile>("DecompressFile")
        .Method<&Util::GetFileText>("GetFileText")
        .Method<&Util::GetKey>("GetKey")
        .Method<&Util::GetInt>("GetInt")
        .Method<&Util::HasKey>("HasKey")
        .Method<&Util::SetInt>("SetInt")
        .Method<&Util::GetString>("GetString")
        .Method<&Util::SetString>("SetString")
        .Method<&Util::RemoveData>("RemoveData")
        .Method<Takes<Object, Text>(&Util::Child)>("Child")
        .Method<Takes<Transform, Text>(&Util::Child)>("Child")
        .Method<Takes<Object, Text>(&Util::Peer)>("Peer")
        .Method<Takes<Transform, Text>(&Util::Peer)>("Peer")
        .Method<&Util::ClearChild>("ClearChild")
        .Method<&Util::IsNull>("IsNull")
        .Property<&Util::NetAvailable>("NetAvailable")
        .Property<&Util::IsWifi>("IsWifi")
        .Property<&Util::Is4GNet>("Is4GNet")
        .Method<&Util::PhoneVibrate>("PhoneVibrate")
        .Method<&Util::CopyToClipboard>("CopyToClipboard")
        .Method<&Util::PasteFromClipboard>("PasteFromClipboard")
        .Method<&Util::ClearMemory>("ClearMemory")
        .Method<&Util::Vibrate>("Vibrate")
        .Method<&Util::SetLabelOverflow>("SetLabelOverflow")
        .Method<&Util::SetSpriteFlip>("SetSpriteFlip")
        .Method<&Util::GetRoleData>("GetRoleData")
        .Method<&Util::GetTxtData>("GetTxtData")
        .Method<&Util::GetSkillMainData>("GetSkillMainData")
        .Method<&Util::GetSkillNameData>("GetSkillNameData")
        .Method<&Util::GetSkillLvUpData>("GetSkillLvUpData")
        .Method<&Util::GetSkillDateData>("GetSkillDateData")
        .Method<&Util::GetAltaInfoData>("GetAltaInfoData");
}

static void ExposeTools() {
    using Bits = BitUtil;
    Describe<Bits>("BitUtil")
        .Method<&Bits::IntAnd>("IntAnd")
        .Method<Takes<int, int>(&Bits::IntOr)>("IntOr")
        .Method<Takes<int, int>(&Bits::IntXor)>("IntXor")
        .Method<Takes<int>(&Bits::IntNot)>("IntNot")
        .Method<&Bits::IntLeft>("IntLeft")
        .Method<&Bits::IntRight>("IntRight")
        .Method<&Bits::IntSet>("IntSet")
        .Method<Takes<int, uint8_t, bool>(&Bits::IntOr)>("IntOr")
        .Method<Takes<int, uint8_t, bool>(&Bits::IntXor)>("IntXor")
        .Method<&Bits::UIntAnd>("UIntAnd")
        .Method<Takes<uint32_t, uint32_t>(&Bits::UIntOr)>("UIntOr")
        .Method<Takes<uint32_t, uint32_t>(&Bits::UIntXor)>("UIntXor")
        .Method<Takes<uint32_t>(&Bits::IntNot)>("IntNot")
        .Method<&Bits::UIntLeft>("UIntLeft")
        .Method<&Bits::UIntRight>("UIntRight")
        .Method<&Bits::UIntSet>("UIntSet")
        .Method<Takes<uint32_t, uint8_t, bool>(&Bits::UIntOr)>("UIntOr")
        .Method<Takes<uint32_t, uint8_t, bool>(&Bits::UIntXor)>("UIntXor")
        .Method<&Bits::Print>("Print");
    using engine::FileStream;
    Describe<FileStream>("FileStream")
        .Hidden()
        .Method<Takes<std::string_view>(&FileStream::Write)>("Write")
        .Method<&FileStream::Close>("Close");
    Describe<FileTool>("FileTool")
        .Method<&FileTool::MakeDirs>("MakeDirs")
        .Method<&FileTool::ReadBytes>("ReadBytes")
        .Method<&FileTool::ReadString>("ReadString")
        .Method<&FileTool::WriteBytes>("WriteBytes")
        .Method<&FileTool::WriteString>("WriteString")
        .Method<Takes<Text, Text>(&FileTool::AppendString)>("AppendString")
        .Method<Takes<Text>(&FileTool::AppendString)>("AppendString")
        .Method<&FileTool::CopyFile>("CopyFile")
        .Method<&FileTool::DeleteFile>("DeleteFile");
}

static void ExposeGmManager() {
    Describe<GmManager>("GmManager")
        .Hidden()
        .ReadOnly<&GmManager::m_input>("m_input")
        .Method<&GmManager::Client_createCommand>("Client_createCommand")
        .Method<&GmManager::CMD_GetCommandIDByName>("CMD_GetCommandIDByName")
        .Method<&GmManager::Client_Gm_Local_Function>("Client_Gm_Local_Function")
        .Method<&GmManager::AddData>("AddData")
        .Method<&GmManager::ClearData>("ClearData")
        .Method<&GmManager::SerializeServerGmReturnInfo>("SerializeServerGmReturnInfo");
}

static void ExposeShell() {
    Describe<GameManager>("GameManager")
        .Base<engine::Component>()
        .Transient<&GameManager::connectionState>("connectionState")
        .Transient<&GameManager::StrFileName>("StrFileName")
        .Transient<&GameManager::UISliderLoadProgress>("UISliderLoadProgress")
        .Transient<&GameManager::CreateSuccessed>("CreateSuccessed")
        .Transient<&GameManager::UpdateData>("UpdateData")
        .ReadOnly<&GameManager::NoticeManager>("NoticeManager")
        .Property<&GameManager::luaMgr>("luaMgr")
        .Method<&GameManager::InitOK>("InitOK")
        .Method<&GameManager::OnLoginClick>("OnLoginClick")
        .Method<&GameManager::OnListRoleOK>("OnListRoleOK")
        .Method<&GameManager::LoginSceneShut>("LoginSceneShut")
        .Method<&GameManager::CheckOpenSelectRolePanel>("CheckOpenSelectRolePanel")
        .Method<&GameManager::GetBackState>("GetBackState")
        .Method<&GameManager::ChangeAccount>("ChangeAccount")
        .Method<&GameManager::ChangeRoleClick>("ChangeRoleClick")
        .Method<&GameManager::RestartNetWork>("RestartNetWork")
        .Method<&GameManager::OnSDKLogout>("OnSDKLogout");
    Describe<CPerformanceManager>("CPerformanceManager")
        .Hidden()
        .Base<engine::Component>()
        .Method<&CPerformanceManager::IsSupportImageEffect>("IsSupportImageEffect")
        .Method<&CPerformanceManager::SetGlowEffect>("SetGlowEffect")
        .Method<&CPerformanceManager::OpenDepthOfField>("OpenDepthOfField");
}

// A stored setting is a plain property to the scripts.
using Settings = CPlayerSettingManager;
template <auto Setting>
struct Stored;
template <class T, StoredSetting<T> Settings::*Setting>
struct Stored<Setting> {
    static T Get(const Settings& settings) { return settings.*Setting; }
    static void Set(Settings& settings, T value) { settings.*Setting = value; }
    static void Expose(Describe<Settings>& settings, const char* name) { settings.Property<&Get, &Set>(name); }
};

static void ExposePlayerSettings() {
    Describe<Settings> settings("CPlayerSettingManager");
    Stored<&Settings::GameQuality>::Expose(settings, "GameQuality");
    Stored<&Settings::HideOtherPlayer>::Expose(settings, "HideOtherPlayer");
    Stored<&Settings::ShowTeamPlayer>::Expose(settings, "ShowTeamPlayer");
    Stored<&Settings::ShowSociatyPlayer>::Expose(settings, "ShowSociatyPlayer");
    Stored<&Settings::IsOpenMusic>::Expose(settings, "IsOpenMusic");
    Stored<&Settings::IsOpenMusicEffect>::Expose(settings, "IsOpenMusicEffect");
    Stored<&Settings::IsOpenMusicVolume>::Expose(settings, "IsOpenMusicVolume");
    Stored<&Settings::IsOpenMusicEffectVolume>::Expose(settings, "IsOpenMusicEffectVolume");
    Stored<&Settings::AutoAttack>::Expose(settings, "AutoAttack");
    Stored<&Settings::AutoResolve>::Expose(settings, "AutoResolve");
    Stored<&Settings::IsFrientChat>::Expose(settings, "IsFrientChat");
    Stored<&Settings::IsSystemMessage>::Expose(settings, "IsSystemMessage");
    Stored<&Settings::SameScreenPlayerNum>::Expose(settings, "SameScreenPlayerNum");
    Stored<&Settings::SameScreenPlayer>::Expose(settings, "SameScreenPlayer");
    Stored<&Settings::IsShowWing>::Expose(settings, "IsShowWing");
    Stored<&Settings::IsShowTeamPlayer>::Expose(settings, "IsShowTeamPlayer");
    Stored<&Settings::IsShowSociatyPlayer>::Expose(settings, "IsShowSociatyPlayer");
    Stored<&Settings::CameraType>::Expose(settings, "CameraType");
    settings.Field<&Settings::IsCloseFrientInvite>("IsCloseFrientInvite")
        .Field<&Settings::IsCloseTeamInvite>("IsCloseTeamInvite")
        .Field<&Settings::IsNotAddSociatyInvite>("IsNotAddSociatyInvite")
        .Method<&Settings::GetCurrentModileSetting>("GetCurrentModileSetting")
        .Method<&Settings::GetCurrentLevel>("GetCurrentLevel")
        .Method<&Settings::IsClearResource>("IsClearResource")
        .Method<&Settings::IsIOSLow>("IsIOSLow")
        .Method<&Settings::IsAutoAttack>("IsAutoAttack")
        .Method<engine::Takes<int, bool>(&Settings::SetCameraEffect)>("SetCameraEffect")
        .Method<&Settings::OnSetQuality>("OnSetQuality")
        .Method<&Settings::SetShadowQuality>("SetShadowQuality")
        .Method<&Settings::SetShadowHighState>("SetShadowHighState")
        .Method<&Settings::UpdateCameraEffect>("UpdateCameraEffect")
        .Method<&Settings::UpdateSetsameScreenPlayer>("UpdateSetsameScreenPlayer")
        .Method<&Settings::SetSettingValue>("SetSettingValue")
        .Method<&Settings::ClearData>("ClearData");
}

static void ExposePools() {
    using Pool = CNewSpawnPool;
    Describe<Pool>("CNewSpawnPool")
        .Hidden()
        .ReadOnly<&Pool::poolName>("poolName")
        .ReadOnly<&Pool::AssetPath>("AssetPath")
        .Method<&Pool::BuildObj>("BuildObj", {engine::Vector3(), engine::Quaternion()})
        .Method<&Pool::ReleaseObj>("ReleaseObj")
        .Method<&Pool::DestroyObject>("DestroyObject")
        .Method<&Pool::ClearReleaseObject>("ClearReleaseObject")
        .Method<&Pool::Destroy>("Destroy")
        .Method<&Pool::GetCurrentPrefabNum>("GetCurrentPrefabNum")
        .Method<&Pool::GetAllPrefabNum>("GetAllPrefabNum");
    Describe<CPoolManage>("CPoolManage")
        .Hidden()
        .ReadOnly<&CPoolManage::UI>("UI")
        .ReadOnly<&CPoolManage::Particle>("Particle")
        .ReadOnly<&CPoolManage::Bullet>("Bullet")
        .ReadOnly<&CPoolManage::Npc>("Npc")
        .ReadOnly<&CPoolManage::Player>("Player")
        .ReadOnly<&CPoolManage::SpdItem>("SpdItem")
        .ReadOnly<&CPoolManage::Plot>("Plot")
        .ReadOnly<&CPoolManage::MapEffect>("MapEffect")
        .Property<&CPoolManage::PlayerSetting>("PlayerSetting")
        .Method<&CPoolManage::UpdateReleasePool>("UpdateReleasePool")
        .Method<&CPoolManage::Shutdown>("Shutdown");
}

// Those that scenes and templates carry.
static void ExposeComponents() {
    Describe<CDontDestroyObjs>("CDontDestroyObjs")
        .Hidden()
        .Base<engine::Component>()
        .Field<&CDontDestroyObjs::m_objs>("m_objs");
    Describe<Delay>("Delay").Hidden().Base<engine::Component>().Field<&Delay::delayTime>("delayTime");
    Describe<GameVersion>("GameVersion")
        .Hidden()
        .Base<engine::Component>()
        .Field<&GameVersion::m_VersionLabel>("m_VersionLabel");
    Describe<GlobalGenerator>("GlobalGenerator").Hidden().Base<engine::Component>();
    Describe<UpdateGenerator>("UpdateGenerator").Hidden().Base<engine::Component>();
    Describe<CSplashView>("CSplashView").Hidden().Base<engine::Component>();
    Describe<CBootstrap>("CBootstrap").Hidden().Base<engine::Component>();
    Describe<FullScreenOption>("FullScreenOption").Hidden().Base<engine::Component>();
    Describe<CGameObjectState>("CGameObjectState")
        .Hidden()
        .Base<engine::Component>()
        .Field<&CGameObjectState::m_bStateShow>("m_bStateShow")
        .Field<&CGameObjectState::m_fShowTime>("m_fShowTime")
        .Field<&CGameObjectState::m_bStateDestroy>("m_bStateDestroy")
        .Field<&CGameObjectState::m_fDestroyTime>("m_fDestroyTime")
        .Field<&CGameObjectState::m_bStateHide>("m_bStateHide")
        .Field<&CGameObjectState::m_fHideTime>("m_fHideTime")
        .Field<&CGameObjectState::m_ParticleEffect>("m_ParticleEffect")
        .Field<&CGameObjectState::m_Animation>("m_Animation")
        .Field<&CGameObjectState::m_ParticleSystem>("m_ParticleSystem");
    Describe<CCloseObject>("CCloseObject").Hidden().Base<engine::Component>();
    Describe<DrawGizmo>("DrawGizmo")
        .Hidden()
        .Base<engine::Component>()
        .Field<&DrawGizmo::Draw>("Draw")
        .Field<&DrawGizmo::UseBoxCollider>("UseBoxCollider")
        .Field<&DrawGizmo::Color>("Color")
        .Field<&DrawGizmo::Gizmo>("Gizmo")
        .Field<&DrawGizmo::Radius>("Radius")
        .Field<&DrawGizmo::Size>("Size");
    Describe<DebugPanel>("DebugPanel")
        .Hidden()
        .Base<engine::Component>()
        .Field<&DebugPanel::m_AllTab>("m_AllTab")
        .Field<&DebugPanel::m_ErrorTab>("m_ErrorTab")
        .Field<&DebugPanel::m_AssertTab>("m_AssertTab")
        .Field<&DebugPanel::m_WarningTab>("m_WarningTab")
        .Field<&DebugPanel::m_LogTab>("m_LogTab")
        .Field<&DebugPanel::m_ExceptionTab>("m_ExceptionTab")
        .Field<&DebugPanel::m_List>("m_List")
        .Field<&DebugPanel::m_ClearButton>("m_ClearButton")
        .Field<&DebugPanel::m_DisableLogButton>("m_DisableLogButton")
        .Field<&DebugPanel::m_TestButton>("m_TestButton")
        .Field<&DebugPanel::m_GMButton>("m_GMButton")
        .Field<&DebugPanel::m_CloseButton>("m_CloseButton");
}

void ExposeCore() {
    ExposeConstants();
    ExposeConst();
    ExposeIoo();
    ExposeLogger();
    ExposeTimer();
    ExposeDates();
    ExposeTime();
    ExposeUtil();
    ExposeTools();
    ExposeGmManager();
    ExposePlayerSettings();
    ExposePools();
    ExposeShell();
    ExposeComponents();
}
