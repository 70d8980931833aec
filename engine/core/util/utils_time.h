#pragma once

#include "base/clock.h"
#include "base/date.h"

// Local and server time, and texts for durations.
namespace engine::Utils
{

constexpr std::int32_t OneMinuteInSeconds = 60;
constexpr std::int32_t OneHourInSeconds = 3600;
constexpr std::int32_t OneDayInSeconds = 86400;
constexpr std::int32_t OneWeekInSeconds = 604800;
constexpr std::int32_t OneYearInSeconds = 31536000;

// The system's clock in milliseconds and seconds, for measuring differences. It jumps when the system time is changed.
inline std::int64_t GetTimer()
{
    return base::Clock::Now();
}
inline std::uint32_t NowTime()
{
    return static_cast<std::uint32_t>(GetTimer() / 1000);
}

// Estimates the server's clock from the last time it sent.
void InitializeServerTime(std::uint32_t serverTimeInSeconds);
std::uint32_t NowTimeServer();

std::int64_t NowTimeUnix(); // seconds since 1970, UTC
double GetCurrentEpochTime(); // with their fraction
void LogTime(std::string_view name); // writes to the log, with the milliseconds since the last call
base::Date GetDateTimeFromEpochTime(std::int64_t epochTime); // in local time
base::Date PacificTime(); // UTC-8 all year

// Reads "2024-12-18 20:00:00". Returns the year 1 if invalid.
base::Date ServerDateStringToDateTime(std::string_view date);
base::Date DefinitionDateToDateTime(std::string_view date); // the same; "2024-12-18" is its first second
std::string DateTimeToFormattedString(const base::Date& date, bool useInternationalStandard = false);

// All of these show negative times as 0.
std::string FormatCountdown(float timeRemaining, bool padHours = true); // 05, 01:05, 01:00:05
std::string FormatFixedSizeCountdown(float timeRemaining, bool alwaysShowHours = true); // 00:01:05
std::string FormatTimeAsTimer(std::int32_t timeSeconds); // 01: 05

// The smallest unit to show.
enum class TimeResolution : std::uint8_t { Days, Hours, Minutes, Seconds };

// "1 day 0 hours 5 minutes" or "1d 0h 5m": units from the largest one needed to `maxRes`, at most `maxDivisions` of
// them.
std::string FormatTime2(std::int32_t timeInSeconds, TimeResolution maxRes = TimeResolution::Seconds,
    bool useAbbreviations = false, std::optional<std::int32_t> maxDivisions = {});
// Always shows seconds below a minute.
std::string FormatTime(std::int64_t seconds, bool showSeconds = true, bool abrv = false);

// "Friday Dec 18th", in the server's time zone.
std::string TimeUntilToWeekdayMonthDay(float timeUntil);
const std::string& MonthPrefix(std::int32_t month);

// The words of the player's language.
struct TimeStrings {
    std::string day = "day", hour = "hour", minute = "minute", second = "second";
    std::string dayPlur = "days", hourPlur = "hours", minutePlur = "minutes", secondPlur = "seconds";
    std::string dayAbr = "d", hourAbr = "h", minuteAbr = "m", secondAbr = "s";
};
void SetTimeStrings(TimeStrings strings);
void SetWeekdayStrings(std::array<std::string, 7> sundayToSaturday);
void SetMonthPrefixes(std::array<std::string, 12> januaryToDecember);

}
