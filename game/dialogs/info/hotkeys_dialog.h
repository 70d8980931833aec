/*
 * Opens a hotkey table that the constructor has already built and sized.
 */
#pragma once

#include "game/dialogs/framed_dialog.h"
#include "game/names.h"

namespace game
{

class HotkeysDialog : public FramedDialog
{
public:
    explicit HotkeysDialog(engine::Drawable* parentClip);
    void Show() { ShowDialog(); }
};

}
