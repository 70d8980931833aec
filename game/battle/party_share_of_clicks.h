#pragma once

#include "engine/foundation/quad.h"
#include "game/battle/forward.h"
#include "game/effects/forward.h"

namespace game
{

// The party's damage a second, of which some abilities deal a share.
engine::Quad PartyDamagePerSecond(const ActiveCampaignData&);

// What abilities add to each click on an enemy: the party's damage of some seconds.
engine::Quad PartyShareOfClicks(ActiveCampaignData&, const EffectKeyQueryParams&);

// What a click deals, including that share. It is 0 where the adventure makes clicks harmless.
engine::Quad ClickDamageWithShare(ActiveCampaignData&);

}
