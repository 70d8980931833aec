#pragma once

#include "game/dialogs/message_dialog.h"

namespace game
{

// The notice for testers of an unreleased build.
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
