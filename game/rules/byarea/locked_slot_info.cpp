/*
 * Turns JSON data into a rule that locks or unlocks a list of slots.
 */
#include "game/rules/byarea/locked_slot_info.h"

#include "engine/foundation/safe_read.h"

namespace game
{

LockedSlotInfo::LockedSlotInfo(const Json& details)
    : MinAreaChange(details),
      Locked(SafeRead::Bool(details, "locked"_sym)),
      LockedSlots(SafeRead::ListInt(details, "slots"_sym))
{
}

}
