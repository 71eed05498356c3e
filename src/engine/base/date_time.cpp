#include "engine/base/date_time.h"

#include <array>
#include <atomic>
#include <chrono>
#include <ctime>
#include <stdexcept>

#include <fmt/format.h>

namespace engine {

using namespace std::chrono;

constexpr int64_t DaysBefore1970 = 719162;
constexpr int64_t UnixEpoch = DaysBefore1970 * TimeSpan::PerDay;
constexpr int64_t End = 3652059 * TimeSpan::PerDay;

// Logs read the time on any thread.
static std::atomic<bool> s_Overridden = false;
static std::atomic<int64_t> s_Local, s_AheadOfUtc;

static year_month_day CalendarDay(int64_t ticks) {
    return sys_days(days(ticks / TimeSpan::PerDay - DaysBefore1970));
}

static std::optional<int64_t> TicksOf(int year, int month, int day, int hour, int minute, int second) {
    year_month_day date{std::chrono::year(year), std::chrono::month(month), std::chrono::day(day)};
    bool isTime = hour >= 0 && hour < 24 && minute >= 0 && minute < 60 && second >= 0 && second < 60;
    if (year < 1 || year > 9999 || !date.ok() || !isTime) return {};
    return UnixEpoch + sys_days(date).time_since_epoch().count() * TimeSpan::PerDay + hour * TimeSpan::PerHour +
           minute * TimeSpan::PerMinute + second * TimeSpan::PerSecond;
}

DateTime::DateTime(int64_t ticks) : m_Ticks(ticks) {
    if (ticks < 0 || ticks >= End) throw std::out_of_range(fmt::format("no date has {} ticks", ticks));
}

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second) {
    auto ticks = TicksOf(year, month, day, hour, minute, second);
    if (!ticks) {
        throw std::out_of_range(
            fmt::format("there is no date {}-{}-{} {}:{}:{}", year, month, day, hour, minute, second));
    }
    m_Ticks = *ticks;
}

DateTime DateTime::FromUnixSeconds(int64_t seconds) {
    // The seconds are checked first: the ticks of a wild number would overflow.
    constexpr int64_t Limit = End / TimeSpan::PerSecond;
    if (seconds < -Limit || seconds > Limit) {
        throw std::out_of_range(fmt::format("no date lies {} seconds from 1970", seconds));
    }
    return DateTime(UnixEpoch + seconds * TimeSpan::PerSecond);
}

std::optional<DateTime> DateTime::Parse(std::string_view text) {
    constexpr std::string_view Form = "0000-00-00 00:00:00";
    if (text.size() != Form.size()) return {};
    std::array<int, 6> parts{};
    size_t part = 0;
    for (size_t i = 0; i < Form.size(); ++i) {
        if (Form[i] != '0') {
            if (text[i] != Form[i]) return {};
            ++part;
        } else {
            if (text[i] < '0' || text[i] > '9') return {};
            parts[part] = parts[part] * 10 + (text[i] - '0');
        }
    }
    auto ticks = std::apply(TicksOf, parts);
    return ticks ? std::optional(DateTime(*ticks)) : std::nullopt;
}

DateTime DateTime::Now() {
    if (s_Overridden) return DateTime(s_Local);
    time_t now = time(nullptr);
    tm local{};
    localtime_r(&now, &local);
    return UtcNow() + TimeSpan::FromSeconds(local.tm_gmtoff);
}

DateTime DateTime::UtcNow() {
    if (s_Overridden) return DateTime(s_Local - s_AheadOfUtc);
    auto since1970 =
        duration_cast<duration<int64_t, std::ratio<1, TimeSpan::PerSecond>>>(system_clock::now().time_since_epoch());
    return DateTime(UnixEpoch + since1970.count());
}

int DateTime::Year() const {
    return int(CalendarDay(m_Ticks).year());
}
int DateTime::Month() const {
    return int(unsigned(CalendarDay(m_Ticks).month()));
}
int DateTime::Day() const {
    return int(unsigned(CalendarDay(m_Ticks).day()));
}
TimeSpan DateTime::SinceUnixEpoch() const {
    return {m_Ticks - UnixEpoch};
}

DateTime operator+(DateTime a, TimeSpan b) {
    int64_t sum;
    if (__builtin_add_overflow(a.m_Ticks, b.Ticks, &sum)) throw std::out_of_range("no date lies that far away");
    return DateTime(sum);
}

// The text of one part of a pattern: a letter, repeated.
static std::string PartText(const DateTime& time, char letter, int repeats) {
    constexpr const char* Days[] = {"Sunday", "Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday"};
    constexpr const char* Months[] = {"January", "February", "March",     "April",   "May",      "June",
                                      "July",    "August",   "September", "October", "November", "December"};
    auto name = [&](std::string_view full) { return std::string(repeats == 3 ? full.substr(0, 3) : full); };
    auto number = [&](int value) { return fmt::format("{:0{}}", value, std::min(repeats, 2)); };
    switch (letter) {
        case 'd':
            return repeats > 2 ? name(Days[time.DayOfWeek()]) : number(time.Day());
        case 'M':
            return repeats > 2 ? name(Months[time.Month() - 1]) : number(time.Month());
        case 'y':
            return repeats > 2 ? fmt::format("{:0{}}", time.Year(), repeats) : number(time.Year() % 100);
        case 'H':
            return number(time.Hour());
        case 'h':
            return number((time.Hour() + 11) % 12 + 1);
        case 'm':
            return number(time.Minute());
        case 's':
            return number(time.Second());
        case 'f':
            return fmt::format("{:07}", time.Ticks() % TimeSpan::PerSecond).substr(0, repeats);
        default:
            return std::string(repeats, letter);
    }
}

std::string DateTime::ToText(std::string_view pattern) const {
    std::string text;
    size_t next = 0;
    while (next < pattern.size()) {
        char letter = pattern[next];
        if (letter == '\'' || letter == '"') {
            size_t end = std::min(pattern.find(letter, next + 1), pattern.size());
            text += pattern.substr(next + 1, end - next - 1);
            next = end + 1;
        } else {
            size_t end = std::min(pattern.find_first_not_of(letter, next), pattern.size());
            text += PartText(*this, letter, int(end - next));
            next = end;
        }
    }
    return text;
}

DateTimeOverride::DateTimeOverride(DateTime local, TimeSpan aheadOfUtc) {
    s_Local = local.Ticks();
    s_AheadOfUtc = aheadOfUtc.Ticks;
    s_Overridden = true;
}
DateTimeOverride::~DateTimeOverride() {
    s_Overridden = false;
}

}  // namespace engine
