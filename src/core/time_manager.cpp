/*
 * Keeps a server clock running between the times it is told, and drives the countdowns from it.
 * SetCurrentTime sets the clock; Update gathers unscaled frame time and moves it by whole seconds,
 * first reporting a new minute and then passing the countdowns. These are kept by EventName in
 * m_DicAllTimeInfo. ClearData ends countdowns, messages and waiting script calls, but leaves the
 * clock.
 */
#include "core/time_manager.h"

#include "core/ioo.h"
#include "core/logger.h"
#include "core/time_base_info.h"
#include "engine/base/integers.h"
#include "engine/base/ref.h"
#include "engine/base/text.h"
#include "engine/objects/app.h"
#include "net/candgs_msg.h"
#include "net/network_manager.h"
#include "shell/game_manager.h"
#include "ui/panel_manager.h"

using engine::DateTime;
using engine::TimeSpan;

void CTimeManager::Start() {
    m_gameMng = Ioo::GameManager();
    m_PanelMng = Ioo::PanelManager();
    m_NetMng = Ioo::NetworkManager();
}

// A backlog of 3.4 seconds shrinks to 0.4. Setting the clock does not call m_OnPassMinute, even
// when it lands in another minute.
DateTime CTimeManager::SetCurrentTime(int64_t seconds) {
    // The seconds that the clock still had to catch up are part of the time that it is told.
    m_fLocalTime -= std::floor(m_fLocalTime);
    return m_CurDateTime = DateTime::FromUnixSeconds(seconds);
}

int CTimeManager::GetCurrentSeconds() const {
    return engine::ToInt32(m_CurDateTime.SinceUnixEpoch().TotalSeconds());
}

int64_t CTimeManager::GetCurrentMilliSeconds() const {
    return m_CurDateTime.SinceUnixEpoch().Ticks / TimeSpan::PerMillisecond;
}

int64_t CTimeManager::GetTodayZeroTimestamp() const {
    return m_CurDateTime.Date().SinceUnixEpoch().Ticks / TimeSpan::PerSecond;
}

std::string CTimeManager::FormatTime(int seconds, const std::string& format) const {
    return DateTime::FromUnixSeconds(seconds).ToText(format);
}

// One second a frame at most: after a long frame the clock catches up step by step, and no countdown misses one.
void CTimeManager::Update() {
    m_fLocalTime += engine::App::Get().Clock.UnscaledDelta();
    // Starting from 0, a frame of 3.5 seconds leaves 2.5, and the next two short frames take one
    // second each.
    if (!(m_fLocalTime > 1)) return;
    m_fLocalTime -= 1;
    int minute = m_CurDateTime.Minute();
    m_CurDateTime = m_CurDateTime + TimeSpan::FromSeconds(1);
    if (m_CurDateTime.Minute() != minute) m_OnPassMinute(m_CurDateTime.Hour(), m_CurDateTime.Minute());
    AdvanceCountdowns();
}

void CTimeManager::AdvanceCountdowns() {
    m_ListTimeInfo.clear();
    for (const auto& [name, info] : m_DicAllTimeInfo) m_ListTimeInfo.emplace_back(name, info);
    // Countdowns that the callbacks add or remove count from the next second; only ClearData ends the pass.
    for (size_t i = 0; i < m_ListTimeInfo.size(); ++i) {
        // Copied, because a callback may call ClearData, which empties the list under the loop.
        auto [name, info] = m_ListTimeInfo[i];
        // An end equal to the clock is over, so no text of zero is sent from here.
        if (info->DateTimeOver > m_CurDateTime) {
            info->SetTimeText(info->DateTimeOver - m_CurDateTime);
            continue;
        }
        // The name may be another countdown's by now.
        if (GetTimeTask(name) == info) m_DicAllTimeInfo.Remove(name);
        // Comes after the removal, so that the callback can add a new countdown of the same name.
        info->OverTime();
    }
    m_ListTimeInfo.clear();
}

void CTimeManager::AddTimeTask(const std::shared_ptr<CTimeBaseInfo>& info) {
    engine::Need(info).PanelMng = m_PanelMng;
    if (!m_DicAllTimeInfo.Add(info->EventName, info)) {
        Logger::LogError("m_DicAllTimeInfo ContainsKey  AddTimeTask:::::fail:::" + info->EventName);
        return;
    }
    // The first text comes at once and not with the next second. SetTimeText reads PanelMng, so
    // that has to be set before.
    info->SetTimeText(info->DateTimeOver - m_CurDateTime);
}

std::shared_ptr<CTimeBaseInfo> CTimeManager::GetTimeTask(const std::string& eventName) const {
    auto* info = m_DicAllTimeInfo.TryGet(eventName);
    return info ? *info : nullptr;
}

// A repeated call starts nothing twice, since each message is first checked for a pending call.
// Real time keeps them going while game time is slowed or stopped.
void CTimeManager::OnRefreshTime() {
    constexpr bool RealTime = true;
    if (!IsCallPending(&CTimeManager::SendServerMessage)) {
        Logger::Log("OnRefreshTime::::::");
        CallRepeating(&CTimeManager::SendServerMessage, 0, 60, RealTime);
    }
    if (!IsCallPending(&CTimeManager::SendRequestPingMessage)) {
        Logger::Log("SendRequestPingMessage::::::");
        CallRepeating(&CTimeManager::SendRequestPingMessage, 0, 3, RealTime);
    }
}

void CTimeManager::SendServerMessage() {
    m_NetMng->SendPingTimeTest();
}

void CTimeManager::SendRequestPingMessage() {
    auto buffer = std::make_shared<ByteBuffer>();
    buffer->WriteUShort(GMI_CTOS_REQUEST_PING);
    buffer->WriteInt64(DateTime::Now().Ticks());
    m_NetMng->SendMessage(buffer);
}

// The full name is built now, so the later call does not need the panel: Bag(Clone) with OnShow
// gives Bag.OnShow.
void CTimeManager::CallLuaFuncAfterTime(const engine::Ref<engine::SceneObject>& panelObj,
                                        const std::string& luaMethodName, float duration) {
    if (!panelObj) return Logger::LogError("CallLuaFuncAfterTime:::panelObj is null");
    if (!m_gameMng) return Logger::LogError("CallLuaFuncAfterTime:::gameManager is null");
    // Panels are named after their templates.
    StartRoutine(CallLater(engine::ReplaceAll(panelObj->Name + "." + luaMethodName, "(Clone)", ""), duration));
}

// Takes the name by value, since a reference could dangle during the wait. m_gameMng may be gone
// by then too, so it is checked again.
engine::Routine CTimeManager::CallLater(std::string luaFuncName, float duration) {
    co_await engine::Seconds(duration);
    if (m_gameMng)
        m_gameMng->luaMgr().CallLuaFunction(luaFuncName);
    else
        Logger::LogError("CallLuaFuncAfterTimeInvoke:::gameManager is null");
}

void CTimeManager::ClearData() {
    m_DicAllTimeInfo.Clear();
    m_ListTimeInfo.clear();
    CancelCalls();
    StopRoutines();
}
