#pragma once

#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// Asks the server whether the skin is sold, and the player whether he wants it for its gems. Told once it is his.
void OfferSkinForGems(HeroSkinDef& skin, Callback<void()> bought);

}
