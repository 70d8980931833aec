/*
 * Reads the system's wall clock in milliseconds and asks localtime_r for the zone's offset, which
 * is 0 if that fails.
 */
#include "base/clock.h"

#include <chrono>
#include <ctime>

namespace base
{

std::int64_t Clock::System()
{
    using namespace std::chrono;
    return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

std::int64_t Clock::LocalOffset(std::int64_t seconds)
{
    const std::time_t time = seconds;
    std::tm local = {};
    return localtime_r(&time, &local) ? local.tm_gmtoff : 0;
}

}
