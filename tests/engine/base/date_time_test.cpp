#include "engine/base/date_time.h"

#include <gtest/gtest.h>

namespace engine {

TEST(DateTime, CountsTicksSinceTheYearOne) {
    EXPECT_EQ(DateTime(1, 1, 1).Ticks(), 0);
    EXPECT_EQ(DateTime(1970, 1, 1).Ticks(), 621355968000000000);
    EXPECT_EQ(DateTime::FromUnixSeconds(951782400), DateTime(2000, 2, 29));
    EXPECT_EQ(DateTime(9999, 12, 31, 23, 59, 59) - DateTime(9999, 12, 31), TimeSpan::FromSeconds(86399));
    EXPECT_EQ(DateTime(2018, 3, 5, 13, 0, 0).DayOfWeek(), 1);
    EXPECT_EQ(DateTime(2018, 3, 5, 13, 7, 2).Date(), DateTime(2018, 3, 5));
    EXPECT_THROW(DateTime(2019, 2, 29), std::out_of_range);
    EXPECT_THROW(DateTime::FromUnixSeconds(INT64_MIN), std::out_of_range);
    EXPECT_THROW(DateTime::FromUnixSeconds(INT64_MAX), std::out_of_range);
    EXPECT_THROW(DateTime() - TimeSpan{1}, std::out_of_range);
}

TEST(DateTime, FollowsAPattern) {
    DateTime time = DateTime(2018, 3, 5, 0, 7, 9) + TimeSpan{1'234'567};
    const struct {
        const char* pattern;
        const char* text;
    } cases[] = {
        {"dd-MM-yyyy_hh-mm-ss", "05-03-2018_12-07-09"},
        {"HH:mm:ss.fff", "00:07:09.123"},
        {"y/M/d H:m:s", "18/3/5 0:7:9"},
        {"ddd d MMMM", "Mon 5 March"},
        {"yyyy年M月d日", "2018年3月5日"},
        {"'day' dd 'open", "day 05 open"},
        {"", ""},
    };
    for (const auto& c : cases) EXPECT_EQ(time.ToText(c.pattern), c.text);
    EXPECT_EQ(DateTime(2018, 3, 5, 13, 0, 0).ToText("h tt"), "1 tt");
    EXPECT_EQ(time.ToText(), "2018-03-05 00:07:09");
}

TEST(DateTime, IsReadFromItsShortForm) {
    EXPECT_EQ(DateTime::Parse("2018-03-05 23:07:09"), DateTime(2018, 3, 5, 23, 7, 9));
    for (const char* wrong : {"", "2018-3-5 23:07:09", "2018-03-05", "2018-02-30 00:00:00", "2018-03-05 24:00:00",
                              "2018/03/05 23:07:09", "+018-03-05 23:07:09"}) {
        EXPECT_EQ(DateTime::Parse(wrong), std::nullopt) << wrong;
    }
}

TEST(DateTime, TheDevicesClockCanBeSet) {
    {
        DateTimeOverride clock(DateTime(2018, 3, 5, 1, 0, 0), TimeSpan::FromHours(8));
        EXPECT_EQ(DateTime::Now(), DateTime(2018, 3, 5, 1, 0, 0));
        EXPECT_EQ(DateTime::UtcNow(), DateTime(2018, 3, 4, 17, 0, 0));
    }
    EXPECT_GT(DateTime::UtcNow(), DateTime(2020, 1, 1));
    EXPECT_LE(std::abs((DateTime::Now() - DateTime::UtcNow()).TotalHours()), 14.1);
}

}  // namespace engine
