#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/date_time.h"
#include "engine/base/ordered_map.h"
#include "engine/objects/scene_object.h"

class CPanelManager;
class CTimeBaseInfo;
class GameManager;
class NetworkManager;

// Knows what time it is on the server, between its answers too. Runs the countdowns that panels show, and sends the
// messages that keep the connection alive.
class CTimeManager final : public engine::Component {
 public:
    using PassMinute = engine::Multicast<int, int>;
    // Told of every new minute: its hour and minute.
    PassMinute m_OnPassMinute;

    void Start() override;
    void Update() override;

    // The server's time, in seconds since 1970. Before the first call the clock stands in the year 1.
    engine::DateTime SetCurrentTime(int64_t seconds);
    engine::DateTime GetCurrentTime() const { return m_CurDateTime; }
    // Sunday is 0.
    int GetCurrentWeekDay() const { return m_CurDateTime.DayOfWeek(); }
    // All three count from 1970.
    int GetCurrentSeconds() const;
    int64_t GetCurrentMilliSeconds() const;
    // When the day began.
    int64_t GetTodayZeroTimestamp() const;

    // The moment in ticks of 100 ns since the year 1. The clock stays as it is.
    int64_t SetTime(int64_t seconds) const { return engine::DateTime::FromUnixSeconds(seconds).Ticks(); }
    // The date of these seconds, as in "2018-3-5".
    std::string GetTime(int64_t seconds) const { return engine::DateTime::FromUnixSeconds(seconds).ToText("yyyy-M-d"); }
    std::string FormatTime(int seconds, const std::string& format) const;
    // The device's own.
    engine::DateTime GetCurrentClientTime() const { return engine::DateTime::Now(); }

    // The first countdown of a name stays; another is an error.
    void AddTimeTask(const std::shared_ptr<CTimeBaseInfo>& info);
    void RemoveTimeTask(const std::string& eventName) { m_DicAllTimeInfo.Remove(eventName); }
    std::shared_ptr<CTimeBaseInfo> GetTimeTask(const std::string& eventName) const;

    // Starts the messages that keep the connection alive. They go on until ClearData.
    void OnRefreshTime();
    // Calls a function of the panel's script after some seconds of game time.
    void CallLuaFuncAfterTime(const engine::Ref<engine::SceneObject>& panelObj, const std::string& luaMethodName,
                              float duration);
    // Back at the login: no countdowns, no calls.
    void ClearData();
    void OnPassMinute(int /*hour*/, int /*minute*/) {}

 private:
    void AdvanceCountdowns();
    void SendServerMessage();
    void SendRequestPingMessage();
    engine::Routine CallLater(std::string luaFuncName, float duration);

    engine::DateTime m_CurDateTime;
    // Real time since the clock last moved.
    float m_fLocalTime = 0;
    engine::OrderedMap<std::string, std::shared_ptr<CTimeBaseInfo>> m_DicAllTimeInfo;
    // The countdowns of the second that is being passed.
    std::vector<std::pair<std::string, std::shared_ptr<CTimeBaseInfo>>> m_ListTimeInfo;
    engine::Ref<GameManager> m_gameMng;
    engine::Ref<CPanelManager> m_PanelMng;
    engine::Ref<NetworkManager> m_NetMng;
};
