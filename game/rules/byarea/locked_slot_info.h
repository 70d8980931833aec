#pragma once

#include "game/names.h"
#include "game/rules/change_by_area.h"

namespace game
{

class LockedSlotInfo : public MinAreaChange
{
public:
    bool Locked = false;
    std::vector<std::int32_t> LockedSlots;
};

}
