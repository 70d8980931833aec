#pragma once

#include "engine/display/forward.h"
#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/names.h"

namespace game
{

// Stands in place of the price of what was free and has been taken.
std::string TakenText();

// A button that takes a pack without a price, for a purchase display. Hidden for packs that cost money or were taken.
void PrepareTakeButton(engine::DrawableButton& button, const PremiumItemDef& pack);

// For its click. `taken` isn't called after a failure: the button works again.
void TakePack(engine::DrawableButton& button, PremiumItemDef& pack, Callback<void(const ChestLootList&)> taken);

}
