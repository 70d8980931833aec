/*
 * Buys a skin for gems in steps that wait for each other: the shop is loaded, the player confirms,
 * the purchase is sent. Loot that isn't empty counts as success.
 */
#include "game/dialogs/hero/hero_skin_offer.h"

#include "engine/ui/dialogs/dialog.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_shop_handler.h"
#include "game/user/features/user_hero_handler.h"

namespace game
{

void OfferSkinForGems(HeroSkinDef& skin, Callback<void(bool bought)> done)
{
    UserHeroHandler& heroes = UserData::Instance().HeroHandler();
    const auto answered = Bind(&heroes, [&heroes, &skin, done](bool yes) {
        if (yes) // an empty answer is a refusal
            heroes.BuyHeroSkin(skin.ID, Bind(&heroes, [done](const ChestLootList& loot) { done(!loot.empty()); }));
    });
    UserData::Instance().ShopHandler().GetShop(Bind(&heroes, [&skin, answered](bool isLoaded) {
        if (engine::DialogManager::Instance().IsOpen("ConfirmPurchaseDialog"_sym))
            return; // of a double click
        // If the shop didn't load or doesn't have the item, it ends here: no question appears and
        // done isn't called. The same holds for a refusal, so callers mustn't wait for done.
        if (isLoaded && UserData::Instance().ShopHandler().GetItem(skin.GetShopItemKey()))
            GameDialogs::Instance().ShowConfirmPurchaseDialog(
                skin.BaseGraphicID(), skin.Name, &skin.GetCost(), answered);
    }));
}

}
