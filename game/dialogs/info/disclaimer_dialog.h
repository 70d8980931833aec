#pragma once

#include "game/dialogs/message_dialog.h"

namespace game
{

// What testers are told of a build that isn't released.
// Nothing in the game makes one yet.
class DisclaimerDialog : public MessageDialog
{
public:
    explicit DisclaimerDialog(engine::Drawable* parentClip);
    void Show();

private:
    void Close() { Hide(); }

    Ref<engine::DrawableButton> closeButton;
};

}
