#pragma once

#include "game/dialogs/framed_dialog.h"

namespace game
{

class ScrollingTextBox;

// The terms of service, to read again.
// Nothing in the game makes one yet.
class PolicyDialog : public FramedDialog
{
public:
    explicit PolicyDialog(engine::Drawable* parentClip);
    void Show();
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 value) override;

private:
    Ref<ScrollingTextBox> terms;
};

}
