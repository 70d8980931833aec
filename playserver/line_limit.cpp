/*
 * Counts lines within a minute that begins with an admitted line, and refuses the rest.
 */
#include "playserver/line_limit.h"

#include "base/text.h"

namespace playserver
{

bool LineLimit::Admits(std::string& line)
{
    const auto now = std::chrono::steady_clock::now();
    if (!since || now - *since >= std::chrono::minutes(1)) {
        since = now;
        written = 0;
    }
    if (written == most) {
        ++leftOut;
        return false;
    }
    ++written;
    // leftOut outlives the minute: after three refusals the next admitted line ends in "(and 3
    // others since the last line)", and the count is 0 again.
    if (leftOut > 0)
        line += base::Concat(" (and ", std::exchange(leftOut, 0), " others since the last line)");
    return true;
}

}
