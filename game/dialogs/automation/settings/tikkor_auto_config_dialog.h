#pragma once

#include "game/battle/forward.h"
#include "game/dialogs/framed_dialog.h"

namespace game
{

// What a core does for its party by itself. It saves the core when it closes.
class TikkorAutoConfigDialog : public FramedDialog
{
public:
    explicit TikkorAutoConfigDialog(engine::Drawable* parentClip);
    void Show(OstvarsGameController* controller, std::int32_t coreID);
    Callback<void()> HideAction; // of the opener, who sets it after Show; for one showing
};

}
