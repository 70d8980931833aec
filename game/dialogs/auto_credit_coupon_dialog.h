/*
 * Declares a dialog whose claim is answered by the server some time after the click, which is why
 * it keeps state between Show and ShowChest.
 */
#pragma once

#include "engine/ui/dialogs/dialog.h"
#include "game/battle/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace game
{

// Free items of the newsletter wait to be claimed.
class AutoCreditCouponDialog : public engine::Dialog
{
public:
    explicit AutoCreditCouponDialog(engine::Drawable* parentClip);
    void Show(OstvarsGameController* controller, std::int32_t count);
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    void ClaimItems();
    void ShowChest(const Json& answer);

    Ref<FancyIconDisplay> card;
    // Weak, so that waiting for an answer doesn't keep the controller alive.
    Weak<OstvarsGameController> controller;
};

}
