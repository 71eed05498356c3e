#include "exposed.h"

#include <cmath>

#include "core/config_file.h"
#include "core/constants.h"
#include "core/delay.h"
#include "core/event_dispatcher.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "core/time_manager.h"
#include "core/timer.h"
#include "core/tools/bit_util.h"
#include "core/tools/file_tool.h"
#include "core/tools/util.h"
#include "engine/base/date_time.h"
#include "engine/base/integers.h"
#include "engine/members/describe.h"
#include "engine/widgets/label.h"
#include "tables/records/alta_info.h"
#include "tables/records/role_date_info.h"
#include "tables/records/skill_date.h"
#include "tables/records/skill_main.h"
#include "tables/records/skill_name.h"
#include "tables/records/txt_info.h"
#include "ui/panel_manager.h"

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
        .Method<&ConfigFile::SaveToTextWriter>("SaveToTextWriter")
        .Method<&ConfigFile::ParseOrNull>("ParseOrNull")
        .Method<&ConfigFile::LoadConfig>("LoadConfig");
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
        .Text<[](const DateTime& self) { return self.ToText(); }>()
        .Method<[](const DateTime& self, Text pattern) { return self.ToText(pattern); }>("ToString",
                                                                                         {"yyyy-MM-dd HH:mm:ss"})
        .Method<[](const DateTime& self, const DateTime& earlier) { return self - earlier; }>("Subtract")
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
        .Method<[](int seconds) { return TimeSpan::FromSeconds(seconds); }>("FromSeconds")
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

void ExposeCore() {
    ExposeConstants();
    ExposeConst();
    ExposeLogger();
    ExposeTimer();
    ExposeDates();
    ExposeTime();
    ExposeUtil();
    ExposeTools();
    Describe<Delay>("Delay").Hidden().Base<engine::Component>().Field<&Delay::delayTime>("delayTime");
}
