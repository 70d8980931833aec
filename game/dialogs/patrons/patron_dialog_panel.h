#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// A page of the patron dialog. The dialog calls Init, Show and Layout, in this order, whenever something has changed.
class PatronDialogPanel : public engine::Drawable
{
public:
    virtual void Init(OstvarsGameController* party, PatronDef& shown)
    {
        controller = party;
        patron = &shown;
    }
    virtual void Show() = 0;
    virtual void Hide() { }
    virtual void Layout(std::int32_t width, std::int32_t height) = 0;

protected:
    OstvarsGameController* controller = nullptr;
    PatronDef* patron = nullptr;
};

}
