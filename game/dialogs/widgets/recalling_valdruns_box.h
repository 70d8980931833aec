#pragma once

#include "engine/display/forward.h"
#include "game/dialogs/message_dialog.h"

namespace game
{

// Stays until the opener hides it. The button only says that the player doesn't want to wait.
class RecallingValdrunsBox : public MessageDialog
{
public:
    explicit RecallingValdrunsBox(engine::Drawable* parentClip);
    void Show(std::string_view message, std::string_view cancelText, Callback<void()> cancelled,
        const PrettyBoxOptions& options);
    void Leave() override { ClickedCancel(); }
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    void ClickedCancel();

    Ref<engine::DrawableButton> cancelButton;
    Callback<void()> callback;
};

}
