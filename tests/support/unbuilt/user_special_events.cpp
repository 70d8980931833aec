/*
 * Reports that no Emergence event is active, by returning null.
 */
#include "game/user/features/user_special_events.h"

#include "tests/support/unbuilt/unbuilt.h"

namespace game
{

UNBUILT SpecialEventHandler* UserSpecialEvents::GetActiveEmergenceEvent() const
{
    return nullptr;
}

}
