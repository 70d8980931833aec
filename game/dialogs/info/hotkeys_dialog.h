#pragma once

#include "engine/ui/dialogs/dialog.h"
#include "game/names.h"

namespace game
{

class HotkeysDialog : public engine::Dialog
{
public:
    explicit HotkeysDialog(engine::Drawable* parentClip);
    void Show() { ShowDialog(); }

private:
    void Close() { Hide(); }
};

}
