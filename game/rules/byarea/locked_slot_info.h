/*
 * Data of an area-bound change that locks or unlocks its whole list of slots.
 */
#pragma once

#include "game/names.h"
#include "game/rules/change_by_area.h"

namespace game
{

class LockedSlotInfo : public MinAreaChange
{
public:
    explicit LockedSlotInfo(const Json&);

    bool Locked = false; // false: unlocks them
    std::vector<std::int32_t> LockedSlots;
};

}
