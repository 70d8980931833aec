#pragma once

#include "engine/display/forward.h"
#include "game/dialogs/message_dialog.h"

namespace game
{

// Asks what to do with the heroes of a saved formation who stand in another party.
class LoadFormationRecallMessageBox : public MessageDialog
{
public:
    explicit LoadFormationRecallMessageBox(engine::Drawable* parentClip);
    void Show(std::string_view message, Callback<void()> recall, Callback<void()> skip);
    engine::GamepadElements GetAllGamepadElements() const override { return {}; }

private:
    void ClickedRecall() { Answer(onRecall); }
    void ClickedSkip() { Answer(onSkip); }
    void ClickedCancel() { Hide(); }
    void Answer(const Callback<void()>& answer);

    Ref<engine::DrawableButton> recallButton;
    Ref<engine::DrawableButton> skipButton;
    Ref<engine::DrawableButton> cancelButton;
    Callback<void()> onRecall;
    Callback<void()> onSkip;
};

}
