/*
 * Numbers moments from 1 upwards, so a default Moment, 0, precedes them.
 */
#include "engine/network/moment.h"

namespace engine
{

Moment Moment::OfAnswer;

Moment Moment::Now()
{
    static std::uint64_t last = 0;
    Moment now;
    now.number = ++last;
    return now;
}

}
