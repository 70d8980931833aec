#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/forward.h"
#include "game/dialogs/message_dialog.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// A question, or a notice if there is no text for "no". It may have a title and an icon, and may answer itself with
// "yes" after some time.
class GenericConfirmationDialog : public MessageDialog
{
public:
    explicit GenericConfirmationDialog(engine::Drawable* parentClip);
    void Show(std::string_view body, const ConfirmationOptions& options);
    void Hide(bool instant = false) override;
    void Leave() override; // a notice counts as read
    void Update(float elapsed) override;
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    void SetTitle(std::string_view to);
    void ClickedConfirm() { Answer(confirm); }
    void ClickedCancel() { Answer(cancel); }
    void Answer(const Callback<void()>& answer);

    Ref<engine::Drawable> titleBox;
    Ref<engine::Drawable> title;
    Ref<engine::UniformScaledGraphic> icon;
    Ref<ResponseButtonsHolder> buttons;
    Ref<engine::Drawable> holdText; // below "yes"
    engine::SimpleTimer dismissTimer;
    Callback<void()> confirm;
    Callback<void()> cancel;
    bool instantHide = false;
};

}
