#pragma once

#include "game/dialogs/confirm_purchase_dialog.h"

namespace game
{

// For a familiar, whose price is in gems.
class ConfirmPurchaseFamiliar : public ConfirmPurchaseDialog
{
public:
    using ConfirmPurchaseDialog::ConfirmPurchaseDialog;
    // With both coordinates it grows out of that point.
    void Show(FamiliarDef&, std::optional<std::int32_t> startX, std::optional<std::int32_t> startY,
        Callback<void(bool yes)> answered);
};

}
