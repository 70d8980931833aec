#pragma once

#include "game/battle/forward.h"
#include "game/dialogs/framed_dialog.h"

namespace engine
{
class ConsoleButton;
}

namespace game
{

class CardHeroHolder;

// A sample with a hero's portrait and a gamepad's prompt: for trying out widgets in a dialog.
class TestingDialog : public FramedDialog
{
public:
    explicit TestingDialog(engine::Drawable* parentClip);
    void Show(OstvarsGameController*);

private:
    Ref<CardHeroHolder> portraitHolder;
    Ref<engine::ConsoleButton> testConsoleButton;
};

}
