#pragma once

#include <memory>
#include <string>

#include "engine/base/callback.h"
#include "engine/base/date_time.h"
#include "engine/base/value.h"

class CPanelManager;
namespace engine {
class LuaFunction;
}

// A countdown: what shows its remaining time, and what happens at its end.
class CTimeBaseInfo : public std::enable_shared_from_this<CTimeBaseInfo> {
 public:
    NAMED_ENUM(EShowType, TypeNone, TypeNumberOne, TypeNumberTwo, TypeNumberThree, TypeNumberFour, TypeNumberFive,
               TypeNumberSix, TypeNumberSeven, TypeNumberEight, TypeNumberNine, TypeNumberTen, TypeNumberEleven);

    // Unique among all countdowns.
    std::string EventName;
    // When the countdown ends, on the server's clock.
    engine::DateTime DateTimeOver;
    // How the text looks, an EShowType.
    int ShowType = EShowType::TypeNone;
    // The panel that shows it: no text while it is closed. 0 for none.
    engine::Ref<CPanelManager> PanelMng;
    int PanelID = 0;

    engine::Callback<const std::string&> UpdateTime;
    engine::Callback<const std::string&, const engine::Value&> UpdateTimeTwo;
    engine::Callback<> OverTime;
    // The second argument of UpdateTimeTwo.
    engine::Value HandleUpdateParameter;
    // The argument of the script's function that hears of the end.
    engine::Value OverParameter;

    void SetOverTimeBySecond(int iTime);
    // Seconds too, but since 1970.
    void SetOverTimeByTicks(int64_t ticks);

    // The functions of scripts.
    void SetUpdateEvent(engine::Callback<const std::string&> f) { UpdateTime = std::move(f); }
    // Called only while there is a second argument.
    void SetUpdateTwoEvent(engine::Callback<const std::string&, const engine::Value&> f);
    void SetOverEvent(const std::shared_ptr<engine::LuaFunction>& f);

    // Shows the remaining time.
    void SetTimeText(engine::TimeSpan span);

 private:
    void SetTextInfo();
    std::string TextOf(engine::TimeSpan span) const;
    std::string LargestUnits(engine::TimeSpan span) const;

    // The units, empty until the first text.
    std::string m_strDayText, m_strHourText, m_strMinuteText, m_strSecond;
    std::string m_strHour2ndText, m_strMinute2ndText, m_strSecond2nd;
};
