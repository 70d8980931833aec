#include "game/dialogs/confirm_purchase_dialog.h"
#include "game/dialogs/confirm_purchase_familiar.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/open_dialog.h"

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

}
