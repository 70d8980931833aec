#pragma once

#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

// Heroes may only stand next to certain heroes, or next to nobody.
class RestrictAllowedSlotsInfo : public base::Object
{
public:
    explicit RestrictAllowedSlotsInfo(const Json&);

    std::vector<FormationSlot*> GetAllowedSlots(OstvarsGameController&, const Hero&) const;

private:
    std::vector<std::int32_t> nextToHeroIDs;
    bool nextToNoHero = false;
};

}
