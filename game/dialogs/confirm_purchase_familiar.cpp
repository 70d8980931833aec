/*
 * Offers a single familiar through the inherited dialog, calling Fill rather than the base Show so
 * that GrowFrom can set the starting point before the dialog opens.
 */
#include "game/dialogs/confirm_purchase_familiar.h"

#include "game/defs/cost.h"
#include "game/defs/items/familiar_def.h"

namespace game
{

void ConfirmPurchaseFamiliar::Show(FamiliarDef& familiar, std::optional<std::int32_t> startX,
    std::optional<std::int32_t> startY, Callback<void(bool yes)> answered)
{
    Ref<Cost> price;
    // A cost of 0 or less leaves the price null, which hides the price row.
    if (familiar.GemCost() > 0) {
        price = New<Cost>();
        price->Type = CostType::Gems;
        price->Amount = familiar.GemCost();
    }
    // A maximum of 1 means no slider, so the count can be dropped from the answer.
    Fill(familiar.GraphicID, familiar.Name, price,
        Bind(this, [answered = std::move(answered)](bool yes, std::int32_t) { answered(yes); }), 1, 1);
    GrowFrom(startX, startY);
    ShowDialog();
}

}
