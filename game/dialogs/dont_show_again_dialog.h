#pragma once

#include "game/dialogs/message_dialog.h"

namespace game
{

// A question with a box to tick, so that it isn't asked again. The opener stores that. Consoles have no such box, and
// always the answers "Yep" and "Nope".
class DontShowAgainDialog : public MessageDialog
{
public:
    explicit DontShowAgainDialog(engine::Drawable* parentClip);
    // With a point it grows out of it, and stays around it.
    void Show(std::string_view body, std::optional<std::int32_t> x, std::optional<std::int32_t> y,
        Callback<void(bool yes)> answered, Callback<void(bool checked)> toggled, std::string_view okText,
        std::string_view cancelText);
    void Leave() override { Answer(false); }
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    void ClickedOK() { Answer(true); }
    void ClickedCancel() { Answer(false); }
    void Answer(bool yes);
    void ClickedToggle();

    Ref<TitledCheckbox> toggle;
    Ref<ResponseButtonsHolder> buttons;
    Callback<void(bool)> onAnswer;
    Callback<void(bool)> onToggle;
};

}
