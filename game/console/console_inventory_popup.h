#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

// What the party holds. UIController adds and places it; it removes itself.
class ConsoleInventoryPopup : public engine::Drawable
{
public:
    ConsoleInventoryPopup();
    void Init(OstvarsGameController&);
    void Layout();
    void Show();
    void Hide();
};

}
