// Dates and times in ticks of 100 ns, as the servers and scripts count them.
#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

struct TimeSpan {
    static constexpr int64_t PerMillisecond = 10'000, PerSecond = 10'000'000;
    static constexpr int64_t PerMinute = 60 * PerSecond, PerHour = 60 * PerMinute, PerDay = 24 * PerHour;

    int64_t Ticks = 0;

    static constexpr TimeSpan FromSeconds(int64_t seconds) { return {seconds * PerSecond}; }
    static constexpr TimeSpan FromHours(int64_t hours) { return {hours * PerHour}; }

    constexpr double TotalDays() const { return double(Ticks) / PerDay; }
    constexpr double TotalHours() const { return double(Ticks) / PerHour; }
    constexpr double TotalMinutes() const { return double(Ticks) / PerMinute; }
    constexpr double TotalSeconds() const { return double(Ticks) / PerSecond; }
    constexpr double TotalMilliseconds() const { return double(Ticks) / PerMillisecond; }
    // The parts that a clock shows beside the whole days.
    constexpr int Hours() const { return int(Ticks / PerHour % 24); }
    constexpr int Minutes() const { return int(Ticks / PerMinute % 60); }
    constexpr int Seconds() const { return int(Ticks / PerSecond % 60); }

    friend constexpr auto operator<=>(const TimeSpan&, const TimeSpan&) = default;
};

// A calendar date and time of the years 1 to 9999, without a time zone: ticks since the start of the year 1. What lies
// outside throws std::out_of_range.
class DateTime {
 public:
    constexpr DateTime() = default;
    explicit DateTime(int64_t ticks);
    DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);
    // Seconds since the start of 1970.
    static DateTime FromUnixSeconds(int64_t seconds);
    // The text has the form "2018-03-05 09:07:00".
    static std::optional<DateTime> Parse(std::string_view text);

    // What the device's clock shows, in its time zone.
    static DateTime Now();
    static DateTime UtcNow();

    constexpr int64_t Ticks() const { return m_Ticks; }
    int Year() const;
    int Month() const;
    int Day() const;
    int Hour() const { return TimeOfDay().Hours(); }
    int Minute() const { return TimeOfDay().Minutes(); }
    int Second() const { return TimeOfDay().Seconds(); }
    // Sunday is 0.
    int DayOfWeek() const { return int((m_Ticks / TimeSpan::PerDay + 1) % 7); }
    // The start of the day.
    DateTime Date() const { return DateTime(m_Ticks - m_Ticks % TimeSpan::PerDay); }
    TimeSpan TimeOfDay() const { return {m_Ticks % TimeSpan::PerDay}; }
    TimeSpan SinceUnixEpoch() const;

    // The letters d, M, y, H, h (12 hours), m, s and f stand for their parts, repeated for more digits; the rest, and
    // what stands between quotes, is copied.
    std::string ToText(std::string_view pattern = "yyyy-MM-dd HH:mm:ss") const;

    friend DateTime operator+(DateTime a, TimeSpan b);
    friend DateTime operator-(DateTime a, TimeSpan b) { return a + TimeSpan{-b.Ticks}; }
    friend constexpr TimeSpan operator-(DateTime a, DateTime b) { return {a.m_Ticks - b.m_Ticks}; }
    friend constexpr auto operator<=>(const DateTime&, const DateTime&) = default;

 private:
    int64_t m_Ticks = 0;
};

// For tests: while an override lives, the device's clock stands at this local time.
class DateTimeOverride {
 public:
    explicit DateTimeOverride(DateTime local, TimeSpan aheadOfUtc = {});
    ~DateTimeOverride();
    DateTimeOverride(const DateTimeOverride&) = delete;
};

}  // namespace engine
