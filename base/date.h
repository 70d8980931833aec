#pragma once

#include "base/forward.h"

namespace base
{

// A calendar date with a time of day. UTC, unless it was shifted to another time zone.
struct Date {
    std::int32_t year = 1;
    std::int32_t month = 1;
    std::int32_t day = 1;
    std::int32_t hour = 0;
    std::int32_t minute = 0;
    std::int32_t second = 0;

    // Seconds since 1970. Values outside the years 1 to 9999 are limited to that range.
    static Date FromSeconds(std::int64_t seconds);
    std::int64_t ToSeconds() const;
    Date operator+(std::int64_t seconds) const { return FromSeconds(ToSeconds() + seconds); }

    // False for dates and times that don't exist. The other methods need a valid date.
    bool IsValid() const;
    std::int32_t Weekday() const; // 0 is Sunday
    friend auto operator<=>(const Date&, const Date&) = default;

    // Patterns such as "yyyy-MM-dd HH:mm", "MMM d, yyyy h:mm tt" or "dddd, MMMM d, yyyy", with English names. Other
    // characters are copied.
    std::string Format(std::string_view pattern) const;
};

}
