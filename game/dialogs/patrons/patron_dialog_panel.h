#pragma once

#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/dialog_panel.h"
#include "game/names.h"

namespace game
{

// A page of the patron dialog. The dialog calls Init, Show and Layout, in this order, whenever something has changed.
class PatronDialogPanel : public DialogPanel
{
public:
    virtual void Init(OstvarsGameController* party, PatronDef& shown)
    {
        controller = party;
        patron = &shown;
    }

protected:
    OstvarsGameController* controller = nullptr;
    PatronDef* patron = nullptr;
};

}
