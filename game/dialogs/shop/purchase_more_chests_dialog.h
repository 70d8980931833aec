/*
 * Declares a yes-or-no dialog that can be reused for one chest type after another, as Show
 * replaces what it displays. ShouldShow is static, so it can be asked before a dialog exists.
 */
#pragma once

#include "engine/ui/dialogs/dialog.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

class ChestPityTimerDisplay;

// A pack of chests is empty, and the shop has more of them.
class PurchaseMoreChestsDialog : public engine::Dialog
{
public:
    explicit PurchaseMoreChestsDialog(engine::Drawable* parentClip);
    static bool ShouldShow(const ChestTypeDef&);
    void Show(ChestTypeDef&);

    // Nothing here can be selected with the stick; presses reach the two buttons through
    // OnGamepadOwnerButton.
    engine::GamepadElements GetAllGamepadElements() const override { return {}; }
    engine::IGamepadElement* GetDefaultGamepadElement() const override { return nullptr; }
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    // Reads the heights of the texts, so they have to be set before.
    void Layout();
    void YesClicked();
    void NoClicked() { Hide(); }

    Ref<engine::Drawable> background;
    Ref<engine::UniformScaledGraphic> chestGraphic;
    Ref<engine::Drawable> titleText;
    Ref<engine::Drawable> text;
    Ref<ChestPityTimerDisplay> pityTimerDisplay;
    Ref<engine::Drawable> pityText;
    Ref<engine::DrawableButton> yesButton;
    Ref<engine::DrawableButton> noButton;
    // Set by Show and read by YesClicked. Not owned; null until the first Show.
    ChestTypeDef* chestDef = nullptr;
};

}
