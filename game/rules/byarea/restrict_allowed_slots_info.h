#pragma once

#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

class RestrictAllowedSlotsInfo : public base::Object
{
public:
    std::vector<FormationSlot*> GetAllowedSlots(OstvarsGameController&, Hero&) const;
};

}
