#include "exposed.h"

#include <cmath>

#include "core/config_file.h"
#include "core/constants.h"
#include "core/delay.h"
#include "core/event_dispatcher.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "core/time_base_info.h"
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
        .OfTheRun<&Constants::IsTestUser, &Constants::IsUpdateAsset, &Constants::RegionalId, &Constants::ProgramVersion,
                  &Constants::BuildVersion, &Constants::GrowBuildVersion, &Constants::IsDebug,
                  &Constants::ABDownloadable, &Constants::IsSwitchBackground, &Constants::BackgroundMaxNum,
                  &Constants::IsClientCalcDamage, &Constants::SocketUrl, &Constants::SocketAddress,
                  &Constants::SocketPort, &Constants::SocketIps, &Constants::WebBundleSpeed, &Constants::MessageTitle,
                  &Constants::MessageTexts, &Constants::ConfigFile, &Constants::IsOriginalLanguage,
                  &Constants::IsS8Resolution, &Constants::ISIos10Resolution, &Constants::IsLGResolution,
                  &Constants::IsShowPingValue, &Constants::Platform, &Constants::branch, &Constants::RegionSuffix,
                  &Constants::IsExaminePkg, &Constants::twChannelId, &Constants::m_ShowVersion>()
        .Property<[] { return Constants::Instance().ShowVersion(); },
                  [](bool show) { Constants::Instance().SetShowVersion(show); }>("ShowVersion");
    Describe<ConfigFile>("ConfigFile")
        .Hidden()
        .Fields<&ConfigFile::Regional, &ConfigFile::ProgramVersion, &ConfigFile::IsDebug, &ConfigFile::LogType,
                &ConfigFile::IsSwitchBackground, &ConfigFile::BackgroundMaxNum, &ConfigFile::SocketUrl,
                &ConfigFile::SocketIps, &ConfigFile::TestSocketUrl, &ConfigFile::MessageTextInfoList,
                &ConfigFile::MessageTextInfoDic, &ConfigFile::LoadTipInfoList, &ConfigFile::LoadTipInfoDic>()
        .Methods<&ConfigFile::RefreshFileLists, &ConfigFile::SaveToFile, &ConfigFile::SaveToTextWriter,
                 &ConfigFile::ParseOrNull, &ConfigFile::LoadConfig>();
    Describe<LoadTipInfo>("LoadTipInfo").Hidden().Fields<&LoadTipInfo::Type, &LoadTipInfo::Content>();
    Describe<MessageTextInfo>("MessageTextInfo")
        .Hidden()
        .Fields<&MessageTextInfo::Type, &MessageTextInfo::Title, &MessageTextInfo::Content,
                &MessageTextInfo::ButtonType, &MessageTextInfo::LeftButton, &MessageTextInfo::RightButton>();
}

static void ExposeConst() {
    Describe<Const>("Const")
        .OfTheRun<&Const::UpdateMode, &Const::UsePbc, &Const::UsePbLua, &Const::UseCJson, &Const::BetaMode,
                  &Const::DebugMode, &Const::InnerNetMode, &Const::TimerInterval, &Const::luaScripts, &Const::UserId,
                  &Const::AppName, &Const::AppPrefix, &Const::ResDirectory, &Const::WebUrl, &Const::loadingLevel,
                  &Const::loadingPanel, &Const::loadingAudio, &Const::loadingState, &Const::zlsPort, &Const::ngsPort,
                  &Const::DicSkillDamage, &Const::configDic, &Const::m_GoldIdList, &Const::m_BattleModeDic,
                  &Const::m_vZoneInfo, &Const::m_vZoneLineInfo, &Const::m_vZoneInfoSize, &Const::m_vZoneLineInfoSize,
                  &Const::version_file, &Const::server_version_url, &Const::server_version, &Const::uid, &Const::sid,
                  &Const::ClientState, &Const::playerData, &Const::list>()
        .Property<[] { return Const::Instance().BattleModeDic(); }>("BattleModeDic");
}

static void ExposeLogger() {
    using Context = const Logger::Context&;
    Describe<Logger>("Logger")
        .Property<&Logger::logLevel, &Logger::SetLogLevel>()
        .Property<&Logger::logEnabled, &Logger::SetLogEnabled>()
        .Property<&Logger::logFileName, &Logger::SetLogFileName>()
        .Methods<Takes<Text>(&Logger::Log), Takes<Text>(&Logger::LogWarning), Takes<Text>(&Logger::LogError)>()
        // The flag means nothing.
        .Method<[](Text text, bool /*showInClient*/) { Logger::LogError(text); }>("LogError")
        .Methods<Takes<Text, Context>(&Logger::Log), Takes<Text, Context>(&Logger::LogWarning),
                 Takes<Text, Context>(&Logger::LogError), &Logger::WriteLocalFile, &Logger::LogCallback>();
    using Table = const std::shared_ptr<engine::LuaTable>&;
    Describe<LuaEventDispatcher>("LuaEventDispatcher")
        .Methods<&LuaEventDispatcher::AddEventListener, &LuaEventDispatcher::RemoveEventListener,
                 Takes<Text>(&LuaEventDispatcher::TriggerEvent), Takes<Text, Table>(&LuaEventDispatcher::TriggerEvent),
                 &LuaEventDispatcher::TriggerByteBufferEvent>();
}

static void ExposeTimer() {
    Describe<Timer::TimerProc>("Timer.TimerProc")
        .Hidden()
        .Fields<&Timer::TimerProc::duration, &Timer::TimerProc::time, &Timer::TimerProc::loop,
                &Timer::TimerProc::beScale, &Timer::TimerProc::Call>()
        .Method<&Timer::TimerProc::SubTime>();
    Describe<Timer>("Timer")
        .Base<engine::Component>()
        .Property<&Timer::Instance>()
        .Method<&Timer::AddTimer>("AddTimer", {false})
        .Method<&Timer::ResetTimer>()
        // Scripts may pass anything, and only a timer is stopped.
        .Method<[](Timer& self, const engine::Value& proc) {
            if (auto timer = proc.GetRecord<Timer::TimerProc>()) self.StopTimer(timer);
        }>("StopTimer")
        .Methods<&Timer::StopAllTimer, &Timer::Yield, &Timer::WaitEndOfFrame, &Timer::OnUpdate>();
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
        .Properties<&DateTime::Now, &DateTime::UtcNow, &DateTime::Ticks, &DateTime::Year, &DateTime::Month,
                    &DateTime::Day, &DateTime::Hour, &DateTime::Minute, &DateTime::Second, &DateTime::DayOfWeek>()
        .Method<[](const DateTime& self, Text pattern) { return self.ToText(pattern); }>("ToText",
                                                                                         {"yyyy-MM-dd HH:mm:ss"});
    Describe<TimeSpan>("TimeSpan")
        .Method<[](int seconds) { return TimeSpan::FromSeconds(seconds); }>("FromSeconds")
        .Field<&TimeSpan::Ticks>()
        .Properties<&TimeSpan::TotalDays, &TimeSpan::TotalHours, &TimeSpan::TotalMinutes, &TimeSpan::TotalSeconds,
                    &TimeSpan::Hours, &TimeSpan::Minutes, &TimeSpan::Seconds>();
}

static void ExposeTime() {
    using Info = CTimeBaseInfo;
    Describe<CTimeManager>("CTimeManager")
        .Base<engine::Component>()
        .Transient<&CTimeManager::m_OnPassMinute>()
        .Methods<&CTimeManager::SetCurrentTime, &CTimeManager::GetCurrentTime, &CTimeManager::GetCurrentWeekDay,
                 &CTimeManager::GetCurrentSeconds, &CTimeManager::GetCurrentMilliSeconds,
                 &CTimeManager::GetTodayZeroTimestamp, &CTimeManager::SetTime, &CTimeManager::GetTime,
                 &CTimeManager::FormatTime, &CTimeManager::GetCurrentClientTime, &CTimeManager::AddTimeTask,
                 &CTimeManager::RemoveTimeTask, &CTimeManager::GetTimeTask, &CTimeManager::OnRefreshTime,
                 &CTimeManager::CallLuaFuncAfterTime, &CTimeManager::ClearData>();
    Describe<Info>("CTimeBaseInfo")
        .Constructor<>()
        .Fields<&Info::EventName, &Info::DateTimeOver, &Info::ShowType, &Info::PanelMng, &Info::PanelID,
                &Info::UpdateTime, &Info::UpdateTimeTwo, &Info::OverTime, &Info::HandleUpdateParameter,
                &Info::OverParameter>()
        .Methods<&Info::SetOverTimeBySecond, &Info::SetOverTimeByTicks, &Info::SetUpdateEvent, &Info::SetUpdateTwoEvent,
                 &Info::SetOverEvent, &Info::SetTimeText>();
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
        .Properties<&Util::NetAvailable, &Util::IsWifi, &Util::Is4GNet>()
        .Methods<&Util::Int, &Util::Long, &Util::Float, &Util::Uid, &Util::GetTime, &Util::GetIPStrFromUint,
                 &Util::IsNumeric, &Util::IsNumber, &Util::GetSplitStringByOne, &Util::GetSplitStringByTwo,
                 &Util::GetSplitStringByThead, &Util::GetStringWidth, &Util::Log, &Util::LogWarning, &Util::LogError,
                 &Util::LuaLog, &Util::Encode, &Util::Decode, &Util::HashToMD5Hex, &Util::md5, &Util::md5file,
                 &Util::Compress, &Util::Decompress, &Util::CompressFile, &Util::DecompressFile, &Util::GetFileText,
                 &Util::GetKey, &Util::GetInt, &Util::HasKey, &Util::SetInt, &Util::GetString, &Util::SetString,
                 &Util::RemoveData, Takes<Object, Text>(&Util::Child), Takes<Transform, Text>(&Util::Child),
                 Takes<Object, Text>(&Util::Peer), Takes<Transform, Text>(&Util::Peer), &Util::ClearChild,
                 &Util::IsNull, &Util::PhoneVibrate, &Util::CopyToClipboard, &Util::PasteFromClipboard,
                 &Util::ClearMemory, &Util::Vibrate, &Util::SetLabelOverflow, &Util::SetSpriteFlip, &Util::GetRoleData,
                 &Util::GetTxtData, &Util::GetSkillMainData, &Util::GetSkillNameData, &Util::GetSkillLvUpData,
                 &Util::GetSkillDateData, &Util::GetAltaInfoData>()
        .Method<&RandomForScripts>("Random");
}

static void ExposeTools() {
    using Bits = BitUtil;
    Describe<Bits>("BitUtil")
        .Methods<&Bits::IntAnd, Takes<int, int>(&Bits::IntOr), Takes<int, int>(&Bits::IntXor),
                 Takes<int>(&Bits::IntNot), &Bits::IntLeft, &Bits::IntRight, &Bits::IntSet,
                 Takes<int, uint8_t, bool>(&Bits::IntOr), Takes<int, uint8_t, bool>(&Bits::IntXor), &Bits::UIntAnd,
                 Takes<uint32_t, uint32_t>(&Bits::UIntOr), Takes<uint32_t, uint32_t>(&Bits::UIntXor),
                 Takes<uint32_t>(&Bits::IntNot), &Bits::UIntLeft, &Bits::UIntRight, &Bits::UIntSet,
                 Takes<uint32_t, uint8_t, bool>(&Bits::UIntOr), Takes<uint32_t, uint8_t, bool>(&Bits::UIntXor),
                 &Bits::Print>();
    using engine::FileStream;
    Describe<FileStream>("FileStream")
        .Hidden()
        .Methods<Takes<std::string_view>(&FileStream::Write), &FileStream::Close>();
    Describe<FileTool>("FileTool")
        .Methods<&FileTool::MakeDirs, &FileTool::ReadBytes, &FileTool::ReadString, &FileTool::WriteBytes,
                 &FileTool::WriteString, Takes<Text, Text>(&FileTool::AppendString),
                 Takes<Text>(&FileTool::AppendString), &FileTool::CopyFile, &FileTool::DeleteFile>();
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
    Describe<Delay>("Delay").Hidden().Base<engine::Component>().Field<&Delay::delayTime>();
}
