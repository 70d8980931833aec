/*
 * Converts between seconds since 1970 and calendar fields, and writes those fields by a pattern.
 * The day arithmetic is left to std::chrono, with DayOf as the way in. No time zone is applied: a
 * caller who wants local time must add the offset before FromSeconds. ToSeconds, Weekday and
 * Format don't check the fields, so doubtful ones should pass IsValid first.
 */
#include "base/date.h"

#include <chrono>

namespace base
{

namespace
{

constexpr std::string_view months[] = {"January", "February", "March", "April", "May", "June", "July", "August",
    "September", "October", "November", "December"};
constexpr std::string_view weekdays[] = {"Sunday", "Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday"};

constexpr std::int64_t secondsOfADay = 86400;
constexpr std::int64_t firstSecond = -62135596800; // of the year 1
constexpr std::int64_t lastSecond = 253402300799; // of the year 9999

std::chrono::year_month_day DayOf(const Date& date)
{
    return {std::chrono::year(date.year), std::chrono::month(static_cast<unsigned>(date.month)),
        std::chrono::day(static_cast<unsigned>(date.day))};
}

}

Date Date::FromSeconds(std::int64_t seconds)
{
    // Keeps the year within the four digits that IsValid accepts; times outside become the nearest
    // end.
    seconds = std::clamp(seconds, firstSecond, lastSecond);
    // Division rounds towards zero, so it is done from the year 1, where nothing is negative.
    // Second -1 thus falls on day -1 with a rest of 86399: 23:59:59 on 31 December 1969.
    const std::int64_t days = (seconds - firstSecond) / secondsOfADay + firstSecond / secondsOfADay;
    const auto rest = static_cast<std::int32_t>(seconds - days * secondsOfADay);
    const std::chrono::year_month_day day{std::chrono::sys_days(std::chrono::days(days))};
    return {static_cast<int>(day.year()), static_cast<std::int32_t>(static_cast<unsigned>(day.month())),
        static_cast<std::int32_t>(static_cast<unsigned>(day.day())), rest / 3600, rest / 60 % 60, rest % 60};
}

std::int64_t Date::ToSeconds() const
{
    return std::chrono::sys_days(DayOf(*this)).time_since_epoch().count() * secondsOfADay + hour * 3600 + minute * 60
        + second;
}

bool Date::IsValid() const
{
    const auto within
        = [](std::int32_t value, std::int32_t least, std::int32_t most) { return value >= least && value <= most; };
    // The plain ranges come first because chrono's month and day can't hold every integer, so a
    // large one might pass as a valid one. ok() then refuses days such as 30 February.
    return within(year, 1, 9999) && within(month, 1, 12) && within(day, 1, 31) && DayOf(*this).ok()
        && within(hour, 0, 23) && within(minute, 0, 59) && within(second, 0, 59);
}

std::int32_t Date::Weekday() const
{
    // Counts from Sunday as 0, the order of the weekdays table.
    return static_cast<std::int32_t>(std::chrono::weekday(std::chrono::sys_days(DayOf(*this))).c_encoding());
}

std::string Date::Format(std::string_view pattern) const
{
    std::string text;
    const auto number = [&](std::int32_t value, std::size_t digits) {
        const std::string written = std::to_string(value);
        // Pads with zeros but never cuts: 5 in two digits is "05", 2024 in three is "2024".
        text.append(digits - std::min(digits, written.size()), '0').append(written);
    };
    const auto name = [&](std::string_view whole, bool cut) { text += cut ? whole.substr(0, 3) : whole; };
    while (!pattern.empty()) {
        const char letter = pattern[0];
        // A run of one letter is one field, and its length picks the form: for March, M gives "3",
        // MM "03", MMM "Mar" and MMMM "March". Letters without a meaning are copied, but there is
        // no way to quote the others.
        const std::size_t length = std::min(pattern.find_first_not_of(letter), pattern.size());
        pattern.remove_prefix(length);
        if (letter == 'y')
            number(length > 2 ? year : year % 100, length);
        else if (letter == 'M' && length > 2)
            name(months[month - 1], length == 3);
        else if (letter == 'M')
            number(month, length);
        else if (letter == 'd' && length > 2)
            name(weekdays[Weekday()], length == 3);
        else if (letter == 'd')
            number(day, length);
        else if (letter == 'H')
            number(hour, length);
        else if (letter == 'h')
            number(hour % 12 == 0 ? 12 : hour % 12, length);
        else if (letter == 'm')
            number(minute, length);
        else if (letter == 's')
            number(second, length);
        else if (letter == 't')
            text.append(hour < 12 ? "AM" : "PM", std::min<std::size_t>(length, 2));
        else
            text.append(length, letter);
    }
    return text;
}

}
