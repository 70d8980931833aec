#pragma once

#include "base/clock.h"
#include "base/date.h"

// The clocks of this machine and of the server, and times as the player reads them.
namespace engine::Utils
{

constexpr std::int32_t OneMinuteInSeconds = 60;
constexpr std::int32_t OneHourInSeconds = 3600;
constexpr std::int32_t OneDayInSeconds = 86400;
constexpr std::int32_t OneWeekInSeconds = 604800;
constexpr std::int32_t OneYearInSeconds = 31536000;

// Milliseconds and seconds of the machine's clock. Only differences between two readings mean something. It is none of
// those that are put forward in summer.
inline std::int64_t GetTimer()
{
    return base::Clock::Now();
}
inline std::uint32_t NowTime()
{
    return static_cast<std::uint32_t>(GetTimer() / 1000);
}

// The server's clock, known since it last told its time.
void InitializeServerTime(std::uint32_t serverTimeInSeconds);
std::uint32_t NowTimeServer();

std::int64_t NowTimeUnix(); // seconds since 1970, UTC
double GetCurrentEpochTime(); // with their fraction
void LogTime(std::string_view name); // to the log, with the milliseconds since the last call
base::Date GetDateTimeFromEpochTime(std::int64_t epochTime); // as the clocks here show it
base::Date PacificTime(); // eight hours behind UTC all year

// Of "2024-12-18 20:00:00"; the first moment of year 1 when it is none.
base::Date ServerDateStringToDateTime(std::string_view date);
std::string DateTimeToFormattedString(const base::Date& date, bool useInternationalStandard = false);

// A time that is over reads as 0 in all of these.
std::string FormatCountdown(float timeRemaining, bool padHours = true); // 05, 01:05, 01:00:05
std::string FormatFixedSizeCountdown(float timeRemaining, bool alwaysShowHours = true); // 00:01:05
std::string FormatTimeAsTimer(std::int32_t timeSeconds); // 01: 05

// The finest unit that a text names.
enum class TimeResolution : std::uint8_t { Days, Hours, Minutes, Seconds };

// "1 day 0 hours 5 minutes", "1d 0h 5m": from the largest unit that there is down to `maxRes`, at most `maxDivisions`
// of them.
std::string FormatTime2(std::int32_t timeInSeconds, TimeResolution maxRes = TimeResolution::Seconds,
    bool useAbbreviations = false, std::optional<std::int32_t> maxDivisions = {});
// Below a minute it always shows seconds.
std::string FormatTime(std::int64_t seconds, bool showSeconds = true, bool abrv = false);

// "Friday Dec 18th": the day in the server's part of the world.
std::string TimeUntilToWeekdayMonthDay(float timeUntil);
const std::string& MonthPrefix(std::int32_t month);

// The words in the player's language.
struct TimeStrings {
    std::string day = "day", hour = "hour", minute = "minute", second = "second";
    std::string dayPlur = "days", hourPlur = "hours", minutePlur = "minutes", secondPlur = "seconds";
    std::string dayAbr = "d", hourAbr = "h", minuteAbr = "m", secondAbr = "s";
};
void SetTimeStrings(TimeStrings strings);
void SetWeekdayStrings(std::array<std::string, 7> sundayToSaturday);
void SetMonthPrefixes(std::array<std::string, 12> januaryToDecember);

}
