#pragma once

#include "engine/ui/dialogs/dialog.h"
#include "game/names.h"

namespace game
{

class RedistributeDef;

// Offers to take back feats of a hero, and shows what the player gets for them.
class RedistributeDialog : public engine::Dialog
{
public:
    explicit RedistributeDialog(engine::Drawable* parentClip);
    void Show(RedistributeDef&);
};

}
