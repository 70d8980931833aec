#pragma once

#include "engine/ui/dialogs/dialog.h"
#include "game/names.h"

namespace game
{

// "Your gold was doubled", with both amounts. A click beside it closes it.
// Nothing in the game makes one yet.
class GoldDoubledMessage : public engine::Dialog
{
public:
    explicit GoldDoubledMessage(engine::Drawable* parentClip);
    void Show(double gold);

private:
    Ref<engine::Drawable> text;
};

}
