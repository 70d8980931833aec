#pragma once

#include "engine/display/node/display_tree.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class PatronDialogPanel : public engine::Drawable
{
public:
    virtual void Init(OstvarsGameController*, PatronDef&);
    virtual void Show() = 0;
    virtual void Hide();
    virtual void Layout(std::int32_t width, std::int32_t height) = 0;

protected:
    OstvarsGameController* controller = nullptr;
    PatronDef* patron = nullptr;
};

}
