/*
 * Declares the shop's dialog, a frame around a Shop3Panel: the panel answers for gamepad elements
 * and for leaving, while the dialog looks after the backdrop, the screen size and the party's
 * pause.
 */
#pragma once

#include "engine/ui/dialogs/dialog.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace game
{

class Shop3Panel;
class ShopBackground;

// The shop over the whole screen. The party rests meanwhile.
class Shop3Dialog : public engine::Dialog
{
public:
    explicit Shop3Dialog(engine::Drawable* parentClip);
    void Show(OpenChestDialog* chests, Symbol category, std::string_view itemKey);
    // Does nothing if the dialog isn't active or is already closing, so repeated calls do no harm.
    void Hide(bool instant = false) override;
    void Leave() override; // the item first
    void FinishHide() override;
    void ResolutionChanged(std::int32_t width, std::int32_t height) override;
    Shop3Panel& Panel() const { return *panel; }

    engine::GamepadElements GetAllGamepadElements() const override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override;
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    void ShowFinished();
    void Layout();
    void CategoryChanged(ShopCategoryDef* category);
    // The hidden callback runs when the closing has finished, not when this returns, unless the
    // closing is instant.
    void PanelWantsToHide(bool instant, Callback<void()> hidden);

    Ref<ShopBackground> background;
    Ref<engine::Drawable> counter; // behind the panel's buttons
    // Holds a row of equal pieces; Layout adds more as the screen gets wider.
    Ref<engine::Drawable> awning;
    Ref<Shop3Panel> panel;
    // True from ShowFinished until Hide, so that Hide resumes the party just when this dialog has
    // paused it.
    bool pausesParty = false;
};

}
