#pragma once

#include "engine/foundation/quad.h"
#include "game/battle/forward.h"
#include "game/effects/forward.h"

namespace game
{

// The damage that abilities add to each click on an enemy: so many seconds of the party's.
engine::Quad PartyShareOfClicks(ActiveCampaignData&, const EffectKeyQueryParams&);

// What a click deals, including that share. Where the adventure makes clicks harmless, it is nothing.
engine::Quad ClickDamageWithShare(ActiveCampaignData&);

}
