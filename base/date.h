#pragma once

#include "base/forward.h"

namespace base
{

// A day and a time of day as a calendar and a clock on the wall show them, in whatever zone: UTC unless it was shifted.
struct Date {
    std::int32_t year = 1;
    std::int32_t month = 1;
    std::int32_t day = 1;
    std::int32_t hour = 0;
    std::int32_t minute = 0;
    std::int32_t second = 0;

    // Seconds since the beginning of 1970. What lies outside the years 1 to 9999 becomes their end.
    static Date FromSeconds(std::int64_t seconds);
    std::int64_t ToSeconds() const;
    Date operator+(std::int64_t seconds) const { return FromSeconds(ToSeconds() + seconds); }

    // Whether there is such a day and such a time. Only then do the others make sense.
    bool IsValid() const;
    std::int32_t Weekday() const; // 0 is Sunday
    friend auto operator<=>(const Date&, const Date&) = default;

    // "yyyy-MM-dd HH:mm", "MMM d, yyyy h:mm tt", "dddd, MMMM d, yyyy": English names; other letters stand for
    // themselves.
    std::string Format(std::string_view pattern) const;
};

}
