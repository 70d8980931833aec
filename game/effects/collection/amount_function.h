#pragma once

#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// Gives the new amount.
using AmountFunction = Callback<Quad(
    EffectKey* key, const EffectKeyQueryParams& query, IEffectOwner* owner, Quad amount, ActiveCampaignData* campaign)>;

// Key is none only when an attack's bonus asks, owner is whose collection is asked.
using StackFunction = AmountFunction;

}
