/*
 * Opens the purchase confirmations and decides how a familiar is offered for sale. OfferFamiliar
 * sends the player to the shop or to a gem confirmation, and buys only after a yes.
 */
#include "game/defs/items/familiar_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/confirm_purchase_dialog.h"
#include "game/dialogs/confirm_purchase_familiar.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/open_dialog.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_familiar_handler.h"

namespace game
{

using engine::UseLayer;

ConfirmPurchaseDialog& GameDialogs::ShowConfirmPurchaseDialog(std::int32_t iconID, std::string_view name, Cost* cost,
    Callback<void(bool, std::int32_t count)> answered, std::int32_t amount, std::int32_t maxItems)
{
    return OpenDialog<ConfirmPurchaseDialog>(
        UseLayer::Dialogs, iconID, name, cost, std::move(answered), amount, maxItems);
}

ConfirmPurchaseFamiliar& GameDialogs::ShowConfirmPurchaseFamiliarDialog(FamiliarDef& familiar,
    std::optional<std::int32_t> startX, std::optional<std::int32_t> startY, Callback<void(bool)> answered)
{
    return OpenDialog<ConfirmPurchaseFamiliar>(UseLayer::Dialogs, familiar, startX, startY, std::move(answered));
}

// Gems win when both ways are possible: premium only opens the shop, gems or both open the
// confirmation, and neither does nothing.
void GameDialogs::OfferFamiliar(FamiliarDef& familiar, OstvarsGameController& controller, Vector2 from)
{
    if (familiar.IsPremiumPurchase() && !familiar.IsGemPurchase())
        ShowPackInShopDialog("familiar_dialog_premium_item", &controller,
            OstvarsGameDataSet::Instance().GetPremiumItemDefByID(familiar.PremiumItemID()));
    // Also ends the call after the shop was opened above, since that branch requires that gems are
    // not accepted.
    if (!familiar.IsGemPurchase())
        return;
    UserFamiliarHandler& owned = UserData::Instance().FamiliarHandler();
    // The position is cut to whole numbers, so 12.9 becomes 12. The callback keeps the ID, not the
    // familiar, so it does not depend on that reference later.
    ShowConfirmPurchaseFamiliarDialog(
        familiar, std::int32_t(from.x), std::int32_t(from.y), Bind(&owned, [&owned, id = familiar.ID](bool yes) {
            if (yes)
                owned.BuyFamiliar(id, {});
        }));
}

}
