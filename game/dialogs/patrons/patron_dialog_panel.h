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
    // Consoles show all pages in one column, so there each is as high as its contents. 0: any height will do.
    virtual std::int32_t FullHeight() const { return 0; }

protected:
    OstvarsGameController* controller = nullptr;
    PatronDef* patron = nullptr;
};

}
