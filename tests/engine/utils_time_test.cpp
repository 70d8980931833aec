/*
 * Checks the texts for times and dates and the two clocks behind them. FixedClock replaces the
 * time source, so results don't depend on when the tests run, and a test moves time on by adding
 * milliseconds to it. Time strings, language and server time are set through shared state, so
 * within a test the checks before such a call see the old setting and those after it the new one.
 */
#include "base/log.h"
#include "engine/core/util/utils_time.h"
#include "engine/foundation/engine_settings.h"

#include <gtest/gtest.h>

using namespace engine;

namespace
{

struct FixedClock {
    // Static because the clock takes a function without captures, which can't reach an object. It
    // counts milliseconds.
    static inline std::int64_t now = 0;
    explicit FixedClock(const base::Date& date)
    {
        now = date.ToSeconds() * 1000;
        base::Clock::Set([] { return now; });
    }
    // Takes the function away again, or the tests that follow would stand still at this date.
    ~FixedClock() { base::Clock::Set(nullptr); }
};

TEST(TimeText, WritesCountdowns)
{
    struct {
        float time;
        const char *padded, *bare, *fixed;
    } const cases[] = {{0, "00", "00", "00:00:00"}, {5.9f, "05", "05", "00:00:05"}, {60, "01:00", "01:00", "00:01:00"},
        {3599, "59:59", "59:59", "00:59:59"}, {3605, "01:00:05", "1:00:05", "01:00:05"},
        {36000, "10:00:00", "10:00:00", "10:00:00"}, {-65, "00", "00", "00:00:00"}};
    for (const auto& c : cases) {
        EXPECT_EQ(Utils::FormatCountdown(c.time), c.padded);
        EXPECT_EQ(Utils::FormatCountdown(c.time, false), c.bare);
        EXPECT_EQ(Utils::FormatFixedSizeCountdown(c.time), c.fixed);
    }
    EXPECT_EQ(Utils::FormatFixedSizeCountdown(65, false), "01:05");
    EXPECT_EQ(Utils::FormatTimeAsTimer(5), "00: 05");
    EXPECT_EQ(Utils::FormatTimeAsTimer(600), "10: 00");
}

TEST(TimeText, WordsDurations)
{
    using enum Utils::TimeResolution;
    EXPECT_EQ(Utils::FormatTime2(90061), "1 day 1 hour 1 minute 1 second");
    // Once a unit is shown, the smaller ones follow down to the resolution, even at 0.
    EXPECT_EQ(Utils::FormatTime2(3600), "1 hour 0 minutes 0 seconds");
    EXPECT_EQ(Utils::FormatTime2(125, Seconds, true), "2m 5s");
    EXPECT_EQ(Utils::FormatTime2(90000, Seconds, false, 2), "1 day 1 hour");
    EXPECT_EQ(Utils::FormatTime2(86400, Hours), "1 day 0 hours");
    // With no unit left to show, by limit or by resolution, the text falls back to "0 seconds".
    EXPECT_EQ(Utils::FormatTime2(86400, Seconds, false, 0), "0 seconds");
    EXPECT_EQ(Utils::FormatTime2(30, Minutes), "0 seconds");
    EXPECT_EQ(Utils::FormatTime2(-5), "0 seconds");
    EXPECT_EQ(Utils::FormatTime(59, false), "59 seconds");
    EXPECT_EQ(Utils::FormatTime(119, false), "1 minute");
    Utils::TimeStrings german;
    // The other words keep their defaults. 200000 / 86400 is 2.3, and the rest is dropped at this
    // resolution.
    german.dayPlur = "Tage";
    Utils::SetTimeStrings(german);
    EXPECT_EQ(Utils::FormatTime2(200000, Days), "2 Tage");
}

TEST(Clocks, FollowTheServerAndItsCalendar)
{
    const FixedClock clock({2026, 12, 18, 3, 0, 0}); // still the 17th where the server stands
    EXPECT_EQ(Utils::TimeUntilToWeekdayMonthDay(0), "Thursday Dec 17th");
    EXPECT_EQ(Utils::TimeUntilToWeekdayMonthDay(4 * 86400), "Monday Dec 21st");
    EXPECT_EQ(Utils::TimeUntilToWeekdayMonthDay(HUGE_VALF), "Tuesday Jan 4th"); // no overflow
    EngineSettings::Instance().LanguageID = 2;
    // This language leaves out the English ending of the day.
    EXPECT_EQ(Utils::TimeUntilToWeekdayMonthDay(0), "Thursday Dec 17");
    EXPECT_EQ(Utils::MonthPrefix(13), "Mon");
    Utils::InitializeServerTime(100);
    // Five seconds pass on the local clock, and the server time, which started at 100, moves with
    // it. NowTimeUnix doesn't know of the 100 and gives the local date.
    FixedClock::now += 5000;
    EXPECT_EQ(Utils::NowTimeServer(), 105u);
    EXPECT_EQ(Utils::NowTimeUnix(), base::Date({2026, 12, 18, 3, 0, 5}).ToSeconds());
}

TEST(Clocks, ReadServerDates)
{
    const base::Date date{2024, 2, 29, 20, 5, 9};
    EXPECT_EQ(Utils::ServerDateStringToDateTime("2024-02-29 20:05:09"), date);
    EXPECT_EQ(Utils::DateTimeToFormattedString(date), "Feb 29, 2024 8:05 PM");
    EXPECT_EQ(Utils::DateTimeToFormattedString(date, true), "2024-02-29 20:05");
    // One character short counts as no date and is silent, while text of full length that can't be
    // read leaves a warning.
    EXPECT_EQ(Utils::ServerDateStringToDateTime("2024-02-29 20:05:0"), base::Date());
    EXPECT_TRUE(base::Log::TakeWarnings().empty());
    for (const char* none : {"2023-02-29 20:05:09", "2024-xx-29 20:05:09"}) {
        EXPECT_EQ(Utils::ServerDateStringToDateTime(none), base::Date());
        EXPECT_EQ(base::Log::TakeWarnings().size(), 1u);
    }
}

}
