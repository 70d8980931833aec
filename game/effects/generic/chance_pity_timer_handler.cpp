/*
 * Counts failed rolls in a row and forces a success: with a `chance_pity_timer` of 3, the third
 * miss returns true and resets the count.
 */
#include "game/effects/generic/chance_pity_timer_handler.h"

#include "engine/foundation/safe_read.h"

namespace game
{

bool ChancePityTimerHandler::CheckPityTimerAndDecrement(bool hit)
{
    const bool forced = !hit && ++misses >= SafeRead::Int(Data(), "chance_pity_timer"_sym);
    if (hit || forced)
        misses = 0;
    return forced;
}

}
