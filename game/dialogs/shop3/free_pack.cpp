/*
 * Texts and button logic for shop items that cost nothing. PrepareTakeButton sets the button up
 * for a pack, and TakePack handles its click; between them, the button's enabled state tells
 * whether another request may start.
 */
#include "game/dialogs/shop3/free_pack.h"

#include "engine/display/drawable_button.h"
#include "game/defs/items/premium_item_def.h"
#include "game/game_text.h"
#include "game/user/account/shop_item_def.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_shop_handler.h"
#include "game/user/features/user_package_deals_handler.h"

namespace game
{

std::string TakenText()
{
    return game::Text("free_pack_taken"_sym, "Taken");
}

std::string TakeText()
{
    return game::Text("take_free_pack"_sym, "Take It");
}

bool IsAwaitedGift(const ShopItemDef& item)
{
    // The wait counts for items of type free_claim alone; at zero the gift can be claimed.
    return item.Type == "free_claim" && UserData::Instance().ShopHandler().TimeToFreeClaim() > 0;
}

std::string AwaitedGiftText()
{
    return game::Text("free_item_later"_sym, "Free later");
}

void PrepareTakeButton(engine::DrawableButton& button, const PremiumItemDef& pack)
{
    button.SetVisible(pack.IsFree() && !pack.IsPurchased());
    // A pack that was taken leaves the button disabled, so it must be enabled again for the next
    // one.
    button.SetEnabled(true);
    button.SetButtonText(TakeText(), "Zhavarr18");
}

void TakePack(engine::DrawableButton& button, PremiumItemDef& pack, Callback<void(const ChestLootList&)> taken)
{
    // A disabled button stops a second click while the first request is still running.
    if (!pack.IsFree() || pack.IsPurchased() || !button.Enabled())
        return;
    button.SetEnabled(false);
    UserData::Instance().PackageDealsHandler().TakeFreePack(
        pack, Bind(&button, [&button, taken](bool success, const ChestLootList& loot) {
            if (success)
                taken(loot);
            else
                button.SetEnabled(true);
        }));
}

}
