/*
 * Keeps one award on display until it is acknowledged, and holds the callback that reports this.
 */
#pragma once

#include "engine/display/forward.h"
#include "game/dialogs/message_dialog.h"

namespace game
{

// Tells that something was awarded, and shows it.
class GenericAwardPopup : public MessageDialog
{
public:
    explicit GenericAwardPopup(engine::Drawable* parentClip);
    void Show(std::string_view message, std::string_view okText, std::int32_t iconID, std::string_view reward,
        std::string_view subDescription, Callback<void()> closed, const PrettyBoxOptions& options);
    // Leaving counts as pressing OK, so the callback runs on this way out as well.
    void Leave() override { ClickedOK(); }
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    void ClickedOK();

    Ref<FancyIconDisplay> rewardDisplay;
    Ref<engine::DrawableButton> okButton;
    // Replaced by each Show, and run just before hiding.
    Callback<void()> callback;
};

}
