/*
 * Turns the time that a countdown has left into text and passes it to the callbacks. SetTimeText
 * leads the way: it stops while the panel is closed, fills in missing unit words, formats by
 * ShowType, and then calls UpdateTime and UpdateTimeTwo. The end is announced through OverTime,
 * which SetOverEvent can bind to a script's function.
 */
#include "core/time_base_info.h"

#include "core/ioo.h"
#include "core/time_manager.h"
#include "engine/lua/lua_value.h"
#include "tables/find.h"
#include "tables/records/table_define.h"
#include "ui/panel_manager.h"

using engine::TimeSpan;

// Counts from the server clock at this call; a later correction of the clock does not move the
// end.
void CTimeBaseInfo::SetOverTimeBySecond(int iTime) {
    DateTimeOver = Ioo::TimerManager()->GetCurrentTime() + TimeSpan::FromSeconds(iTime);
}

void CTimeBaseInfo::SetOverTimeByTicks(int64_t ticks) {
    DateTimeOver = engine::DateTime::FromUnixSeconds(ticks);
}

void CTimeBaseInfo::SetUpdateTwoEvent(engine::Callback<const std::string&, const engine::Value&> f) {
    UpdateTimeTwo = [f = std::move(f)](const std::string& text, const engine::Value& parameter) {
        if (!parameter.IsNil()) f(text, parameter);
    };
}

// The countdown itself keeps this callback, so a strong reference in it would keep the object
// alive for ever. The object must already belong to a shared_ptr here, or the callback does
// nothing. OverParameter is read at the end, so it may be set later.
void CTimeBaseInfo::SetOverEvent(const std::shared_ptr<engine::LuaFunction>& f) {
    OverTime = nullptr;
    if (!f) return;
    OverTime = [self = weak_from_this(), f] {
        auto info = self.lock();
        if (info)
            f->Call(info->OverParameter.IsNil() ? engine::Value::List() : engine::Value::List{info->OverParameter});
    };
}

void CTimeBaseInfo::SetTimeText(TimeSpan span) {
    // Only a panel that exists and is closed holds the text back; without one the callbacks still
    // run.
    if (PanelMng && PanelMng->IsExistsPanel(PanelID) && !PanelMng->IsOpenPanel(PanelID)) return;
    SetTextInfo();
    // A countdown that is over already shows zero.
    std::string text = TextOf({std::max<int64_t>(span.Ticks, 0)});
    UpdateTime(text);
    UpdateTimeTwo(text, HandleUpdateParameter);
}

void CTimeBaseInfo::SetTextInfo() {
    // A word whose table row is missing stays empty and is looked up again at the next text.
    auto fill = [](std::string& text, int id) {
        if (!text.empty()) return;
        if (auto row = RowIfAny<CTableDefine>(id)) text = row->GetTextContent();
    };
    fill(m_strDayText, CTableDefine::TypeDay);
    fill(m_strHourText, CTableDefine::TypeHour);
    fill(m_strMinuteText, CTableDefine::TypeMinute);
    fill(m_strSecond, CTableDefine::TypeSecond);
    fill(m_strHour2ndText, CTableDefine::TypeHour2nd);
    fill(m_strMinute2ndText, CTableDefine::TypeMinute2nd);
    fill(m_strSecond2nd, CTableDefine::TypeSecond2nd);
}

std::string CTimeBaseInfo::TextOf(TimeSpan span) const {
    // These are whole totals, while minute and second are remainders: 3725 seconds give hours 1,
    // minutes 62, minute 2 and second 5.
    const int64_t hours = span.Ticks / TimeSpan::PerHour, minutes = span.Ticks / TimeSpan::PerMinute;
    const int minute = span.Minutes(), second = span.Seconds();
    const std::string seconds = engine::Value(span.TotalSeconds()).ToText();
    std::string text;
    switch (ShowType) {
        case EShowType::TypeNumberOne:
            return seconds + m_strSecond;
        case EShowType::TypeNumberTwo:
            if (minutes >= 1) text = fmt::format("{}{}", minutes, m_strMinuteText);
            return text + fmt::format("{}{}", second, m_strSecond);
        case EShowType::TypeNumberThree:
            if (hours >= 1) text = fmt::format("{}{}", hours, m_strHourText);
            // Tests the total, so that 3605 seconds keep their 0 minutes between the hour and the
            // 5 seconds.
            if (minutes >= 1) text += fmt::format("{}{}", minute, m_strMinuteText);
            return text + fmt::format("{}{}", second, m_strSecond);
        case EShowType::TypeNumberFour:
            if (hours >= 1) text = fmt::format("{:02}:", hours);
            return text + fmt::format("{:02}:{:02}", minute, second);
        case EShowType::TypeNumberFive:
        case EShowType::TypeNumberSeven:
            return seconds;
        case EShowType::TypeNumberSix:
            // The two fields change their meaning at one hour: 3725 seconds give 01:02 as hours
            // and minutes, 125 seconds give 02:05 as minutes and seconds.
            return hours >= 1 ? fmt::format("{:02}:{:02}", hours, minute) : fmt::format("{:02}:{:02}", minute, second);
        case EShowType::TypeNumberEight:
            return fmt::format("{:02}:{:02}", minute + 60 * hours, second);
        case EShowType::TypeNumberNine:
            if (span.TotalDays() >= 1) return fmt::format("{}{}", int(span.TotalDays()), m_strDayText);
            if (hours >= 1) return fmt::format("{}{}", hours, m_strHourText);
            if (minutes >= 1) return fmt::format("{}{}", minutes, m_strMinuteText);
            return span.Ticks > 0 ? seconds + m_strSecond : "";
        case EShowType::TypeNumberTen:
            return minutes >= 1 ? fmt::format("{}{}", minutes, m_strMinute2ndText)
                                : fmt::format("{}{}", second, m_strSecond2nd);
        case EShowType::TypeNumberEleven:
            return LargestUnits(span);
        default:
            return "";
    }
}

// The largest unit and one below it; nothing under a minute.
std::string CTimeBaseInfo::LargestUnits(TimeSpan span) const {
    const int64_t days = span.Ticks / TimeSpan::PerDay, hours = span.Ticks / TimeSpan::PerHour,
                  minutes = span.Ticks / TimeSpan::PerMinute;
    const std::string minute = fmt::format("{}{}", span.Minutes(), m_strMinuteText);
    const std::string second = span.Seconds() > 0 ? fmt::format("{}{}", span.Seconds(), m_strSecond) : "";
    if (days >= 1) {
        // A day without full hours shows minutes instead, even when there are 0 of them.
        std::string rest = span.Hours() > 0 ? fmt::format("{}{}", span.Hours(), m_strHourText) : minute;
        return fmt::format("{}{}{}", days, m_strDayText, rest);
    }
    // An hour without full minutes shows seconds: 3605 seconds give 1 hour and 5 seconds, and 3600
    // only the hour, because second is empty at 0.
    if (hours >= 1) return fmt::format("{}{}{}", hours, m_strHourText, span.Minutes() > 0 ? minute : second);
    return minutes >= 1 ? fmt::format("{}{}{}", minutes, m_strMinuteText, second) : "";
}
