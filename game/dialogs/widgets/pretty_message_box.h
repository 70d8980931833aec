#pragma once

#include "engine/display/forward.h"
#include "game/dialogs/message_dialog.h"

namespace game
{

// A message with one or two answers, and sometimes a box to tick. GameDialogs::ShowPrettyMessageBox shows it.
class PrettyMessageBox : public MessageDialog
{
public:
    explicit PrettyMessageBox(engine::Drawable* parentClip);
    // A button without a text is left out. The callback is called before the box hides.
    void Show(std::string_view message, std::string_view okText, std::string_view closeText,
        Callback<void(bool ok)> answered, const PrettyBoxOptions& options);
    void Leave() override { Answer(false); }
    engine::GamepadElements GetAllGamepadElements() const override { return {}; } // A and B answer
    // A box without a close button can't be closed by the gamepad.
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    void EnsureCheckbox();
    void ClickedOK() { Answer(true); }
    void ClickedCancel() { Answer(false); }
    void Answer(bool ok);
    void CheckboxClicked();

    Ref<engine::DrawableButton> okButton;
    Ref<engine::DrawableButton> cancelButton;
    Ref<TitledCheckbox> checkbox; // none before a box had one
    Callback<void(bool)> callback;
    Callback<void(bool)> checkboxCallback;
};

}
