#pragma once

#include "engine/display/forward.h"
#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// Stands in place of the price of what was free and has been taken.
std::string TakenText();

// On the button that takes what is free.
std::string TakeText();

// Whether it is the shop's gift, and the player has to wait for the next one. The first one must be waited for, too.
bool IsAwaitedGift(const ShopItemDef& item);

// Stands in place of the price of an awaited gift.
std::string AwaitedGiftText();

// A button that takes a pack without a price, for a purchase display. Hidden for packs that cost money or were taken.
void PrepareTakeButton(engine::DrawableButton& button, const PremiumItemDef& pack);

// For its click. `taken` isn't called after a failure: the button works again.
void TakePack(engine::DrawableButton& button, PremiumItemDef& pack, Callback<void(const ChestLootList&)> taken);

}
