#pragma once

#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// Asks the server whether the skin is sold, and the player whether he wants it for its gems. `done` comes with the
// answer to the purchase: after a refusal the price may be another.
void OfferSkinForGems(HeroSkinDef& skin, Callback<void(bool bought)> done);

}
