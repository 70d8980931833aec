/*
 * Declares a dialog that is given a title and a callback when shown, and hands over the entered
 * text when the player confirms.
 */
#pragma once

#include "engine/display/forward.h"
#include "engine/ui/dialogs/dialog.h"
#include "game/names.h"

namespace game
{

// Asks for one line of text.
// Nothing in the game makes one yet.
class SingleLineInputBox : public engine::Dialog
{
public:
    explicit SingleLineInputBox(engine::Drawable* parentClip);
    void Show(std::string_view title, Callback<void(std::string_view entered)> done);
    void FinishSlide() override;
    void Hide(bool instant = false) override;

private:
    void Confirm();
    // Leaves without calling the callback.
    void Close() { Hide(); }

    Ref<engine::Drawable> frame;
    Ref<engine::Drawable> title;
    Ref<engine::TextField> field;
    Ref<engine::DrawableButton> okButton;
    Ref<engine::DrawableButton> closeButton;
    // Replaced at each Show.
    Callback<void(std::string_view)> callback;
};

}
