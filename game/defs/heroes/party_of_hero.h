#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"

namespace game
{

// The battle that keeps the effect keys of what belongs to this hero: that of his party. For no hero, and for one who
// is in no party, it is the one on the screen: chests show their cards on the map, too.
ActiveCampaignData& PartyOf(const Hero* hero);

}
