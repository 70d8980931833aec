/*
 * Reads local and server time, parses dates and writes durations as text. One TimeTexts instance
 * holds the replaceable words, the server offset and the last logged time. Server time follows the
 * local clock until InitializeServerTime has set the offset. Formatters read the words at each
 * call, so newly set ones apply from the next call on. Negative durations are shown as zero by the
 * countdown, timer and unit formatters.
 */
#include "engine/core/util/utils_time.h"

#include "base/log.h"
#include "base/number.h"
#include "base/singleton.h"
#include "base/text.h"
#include "engine/foundation/utils_number.h"

namespace engine::Utils
{

namespace
{

// State shared by the functions below. The weekdays start with Sunday and the months with January,
// and lookups rely on that order.
struct TimeTexts : base::Object, base::Singleton<TimeTexts> {
    TimeStrings units;
    std::array<std::string, 7> weekdays{"Sunday", "Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday"};
    std::array<std::string, 12> months{
        "Jan", "Feb", "Mar", "Apr", "May", "June", "July", "Aug", "Sept", "Oct", "Nov", "Dec"};
    std::uint32_t serverTimeOffset = 0; // may overflow, which is intended
    std::int64_t lastTime = 0; // time of the last LogTime
};

std::string TwoDigits(std::int32_t number)
{
    // Meant for numbers from 0 up: the zero would land before a minus sign.
    return base::Concat(number <= 9 ? "0" : "", number);
}

struct Clock {
    std::int32_t hours, minutes, seconds;

    explicit Clock(float time)
    {
        // Hours aren't limited to a day: 90061 seconds become 25 hours, 1 minute and 1 second.
        const std::int32_t t = std::max(base::ToInt32(time), 0);
        hours = t / OneHourInSeconds;
        minutes = t % OneHourInSeconds / OneMinuteInSeconds;
        seconds = t % OneMinuteInSeconds;
    }
};

}

void InitializeServerTime(std::uint32_t serverTimeInSeconds)
{
    // Unsigned wrapping cancels out when the offset is added again. Server 100 and local 150 store
    // 4294967246; at local 160 the sum wraps to 110.
    TimeTexts::Instance().serverTimeOffset = serverTimeInSeconds - NowTime();
}

std::uint32_t NowTimeServer()
{
    return NowTime() + TimeTexts::Instance().serverTimeOffset;
}

std::int64_t NowTimeUnix()
{
    // The clock counts milliseconds. Integer division drops the fraction that GetCurrentEpochTime
    // keeps.
    return base::Clock::Now() / 1000;
}

double GetCurrentEpochTime()
{
    return static_cast<double>(base::Clock::Now()) / 1000;
}

void LogTime(std::string_view name)
{
    std::int64_t& lastTime = TimeTexts::Instance().lastTime;
    const std::int64_t now = GetTimer();
    // Logs the time since the previous call, whatever its name was. A stored 0 means there was
    // none, so the first call logs 0.
    base::Log::Info(base::Concat(name, ' ', lastTime == 0 ? 0 : now - lastTime));
    lastTime = now;
}

base::Date GetDateTimeFromEpochTime(std::int64_t epochTime)
{
    // Adds the local offset at that very moment, so the date's fields read as local time.
    return base::Date::FromSeconds(epochTime + base::Clock::LocalOffset(epochTime));
}

base::Date PacificTime()
{
    // Eight hours behind UTC all year, without daylight saving.
    return base::Date::FromSeconds(NowTimeUnix() - 8 * OneHourInSeconds);
}

base::Date ServerDateStringToDateTime(std::string_view date)
{
    // The length of "2024-12-18 00:00:00". Other lengths give a default date without a warning.
    if (date.size() != 19)
        return {};
    // Fields are taken by position and the separators aren't checked, so a "T" before the hours
    // works like a blank. A field that doesn't parse becomes -1.
    const auto field = [&](std::size_t at, std::size_t length) {
        return static_cast<std::int32_t>(base::ParseInteger(date.substr(at, length)).value_or(-1));
    };
    const base::Date result{field(0, 4), field(5, 2), field(8, 2), field(11, 2), field(14, 2), field(17, 2)};
    if (result.IsValid())
        return result;
    base::Log::Warning(base::Concat("no date: ", date));
    return {};
}

base::Date DefinitionDateToDateTime(std::string_view date)
{
    // The literal serves only for its length. A date without a time means midnight.
    const bool isDay = date.size() == std::string_view("2024-12-18").size();
    return ServerDateStringToDateTime(isDay ? base::Concat(date, " 00:00:00") : std::string(date));
}

std::string DateTimeToFormattedString(const base::Date& date, bool useInternationalStandard)
{
    return date.Format(useInternationalStandard ? "yyyy-MM-dd HH:mm" : "MMM d, yyyy h:mm tt");
}

// Leaves out leading units that are 0: 5 seconds give "05", 65 give "01:05" and 3600 give
// "1:00:00", or "01:00:00" with padHours.
std::string FormatCountdown(float timeRemaining, bool padHours)
{
    const Clock t(timeRemaining);
    std::string text;
    if (t.hours > 0)
        text = base::Concat(padHours ? TwoDigits(t.hours) : std::to_string(t.hours), ':');
    if (t.hours > 0 || t.minutes > 0)
        text += base::Concat(TwoDigits(t.minutes), ':');
    return text + TwoDigits(t.seconds);
}

std::string FormatFixedSizeCountdown(float timeRemaining, bool alwaysShowHours)
{
    const Clock t(timeRemaining);
    // Minutes are written even if they are 0, so 5 seconds give "00:05".
    return base::Concat(t.hours > 0 || alwaysShowHours ? TwoDigits(t.hours) + ":" : "", TwoDigits(t.minutes), ':',
        TwoDigits(t.seconds));
}

std::string FormatTimeAsTimer(std::int32_t timeSeconds)
{
    const std::int32_t t = std::max(timeSeconds, 0);
    // Minutes run on past an hour: 3700 seconds give "61: 40".
    return base::Concat(TwoDigits(t / OneMinuteInSeconds), ": ", TwoDigits(t % OneMinuteInSeconds));
}

std::string FormatTime2(
    std::int32_t timeInSeconds, TimeResolution maxRes, bool useAbbreviations, std::optional<std::int32_t> maxDivisions)
{
    const TimeStrings& words = TimeTexts::Instance().units;
    struct Unit {
        std::int32_t seconds;
        const std::string &one, &many, &abbreviation;
    };
    // Ordered from large to small. The value of `maxRes` is used as the index of the last unit, so
    // both orders must agree.
    const Unit units[] = {{OneDayInSeconds, words.day, words.dayPlur, words.dayAbr},
        {OneHourInSeconds, words.hour, words.hourPlur, words.hourAbr},
        {OneMinuteInSeconds, words.minute, words.minutePlur, words.minuteAbr},
        {1, words.second, words.secondPlur, words.secondAbr}};
    std::string text;
    const auto write = [&](std::int32_t count, const Unit& unit) {
        if (!text.empty())
            text += ' ';
        text += std::to_string(count);
        if (useAbbreviations)
            text += unit.abbreviation;
        else
            text.append(" ").append(count == 1 ? unit.one : unit.many);
    };
    std::int32_t rest = std::max(timeInSeconds, 0), written = 0;
    for (std::size_t i = 0; i <= static_cast<std::size_t>(maxRes); ++i) {
        const std::int32_t count = rest / units[i].seconds;
        rest %= units[i].seconds;
        // Leading zeros are skipped, but once a unit is written, later zeros are written too and
        // count towards the limit. 3605 seconds give 1 hour, 0 minutes and 5 seconds, or just the
        // first two with maxDivisions 2.
        if ((count >= 1 || written > 0) && written < maxDivisions.value_or(4)) {
            write(count, units[i]);
            ++written;
        }
    }
    // Keeps the text from being empty, for example for 30 seconds at a resolution of minutes,
    // which are written as 0 seconds.
    if (written == 0)
        write(0, units[3]);
    return text;
}

std::string FormatTime(std::int64_t seconds, bool showSeconds, bool abrv)
{
    // Limited before narrowing, so that huge values don't wrap.
    const auto time = static_cast<std::int32_t>(std::clamp<std::int64_t>(
        seconds, std::numeric_limits<std::int32_t>::min(), std::numeric_limits<std::int32_t>::max()));
    // Below a minute seconds are shown regardless of `showSeconds`; otherwise 45 seconds would
    // read as 0.
    return FormatTime2(time, seconds < 60 || showSeconds ? TimeResolution::Seconds : TimeResolution::Minutes, abrv);
}

std::string TimeUntilToWeekdayMonthDay(float timeUntil)
{
    const base::Date date = PacificTime() + base::ToInt32(timeUntil);
    return base::Concat(TimeTexts::Instance().weekdays[static_cast<std::size_t>(date.Weekday())], ' ',
        MonthPrefix(date.month), ' ', date.day, GetNumericSuffix(date.day));
}

const std::string& MonthPrefix(std::int32_t month)
{
    // Static because a reference is returned, which has to outlive the call.
    static const std::string unknown = "Mon";
    return month >= 1 && month <= 12 ? TimeTexts::Instance().months[static_cast<std::size_t>(month - 1)] : unknown;
}

void SetTimeStrings(TimeStrings strings)
{
    TimeTexts::Instance().units = std::move(strings);
}

void SetWeekdayStrings(std::array<std::string, 7> sundayToSaturday)
{
    TimeTexts::Instance().weekdays = std::move(sundayToSaturday);
}

void SetMonthPrefixes(std::array<std::string, 12> januaryToDecember)
{
    TimeTexts::Instance().months = std::move(januaryToDecember);
}

}
