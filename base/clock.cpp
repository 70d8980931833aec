#include "base/clock.h"

#include <chrono>

namespace base
{

std::int64_t Clock::System()
{
    using namespace std::chrono;
    return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

}
