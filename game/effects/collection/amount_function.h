#pragma once

#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// Turns a key's amount into another one. `owner` is whose collection is asked. `key` is none only when an attack asks
// for its bonus.
using AmountFunction = Callback<Quad(
    EffectKey* key, const EffectKeyQueryParams& query, IEffectOwner* owner, Quad amount, ActiveCampaignData* campaign)>;

// Gives the number of stacks instead.
using StackFunction = AmountFunction;

}
